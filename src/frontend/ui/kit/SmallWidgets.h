#pragma once
#include "engine/SceneObject.h"

namespace tessor {

// Shows `Target` for `EnabledTimeframe` seconds, then hides it.
class TimedObjectEnabler : public engine::Component {
 public:
  engine::Alive<engine::SceneObject> Target = {};
  double EnabledTimeframe = 0;  // seconds
  bool StartsOnActivation = true;

  void StartTimeframe();  // restarts the timer if it is already running
  void StopTimeframe();

  void OnEnabled() override;
  void OnDisabled() override { StopTimeframe(); }

 private:
  Routine HideLater();
};

// Not used by the planner:
// Resamples the texture of the Picture on the same object to its size on the screen, whenever it is enabled.
class DynamicTextureScaler : public engine::Component {
 public:
  int ScalingMultipier = 1;

  void ScaleToCurrentResolution();
  void OnEnabled() override { ScaleToCurrentResolution(); }
};

// Opens a link of the Label on the same object in the web browser when the link is clicked.
class ClickableLink : public engine::Component {
 public:
  void OnCreated() override;
  void OnClick() override;
};

}  // namespace tessor
