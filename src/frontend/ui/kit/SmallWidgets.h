#pragma once
#include "engine/SceneObject.h"

namespace tessor {

// Shows an object for a while.
class TimedObjectEnabler : public engine::Component {
 public:
  engine::Alive<engine::SceneObject> Target = {};
  double EnabledTimeframe = 0;  // seconds
  bool StartsOnActivation = true;

  void StartTimeframe();  // from its beginning, also while one runs
  void StopTimeframe();

  void OnEnabled() override;
  void OnDisabled() override { StopTimeframe(); }

 private:
  Routine HideLater();
};

// On a picture: resamples its texture to the pixels that it has on the screen, whenever it is shown.
class DynamicTextureScaler : public engine::Component {
 public:
  int ScalingMultipier = 1;

  void ScaleToCurrentResolution();
  void OnEnabled() override { ScaleToCurrentResolution(); }
};

// On a label with links: a click on one opens it in the web browser.
class ClickableLink : public engine::Component {
 public:
  void OnCreated() override;
  void OnClick() override;
};

}  // namespace tessor
