#pragma once
#include <functional>

#include "engine/ui/Tween.h"
#include "engine/ui/Widget.h"

// Widgets are placed when they are shown. While something slides, those tied to it have to follow in every frame.
namespace tessor {

namespace UIWidgetIterator {
void SetOnUpdateAnchors();  // all widgets of the scene follow in every frame
void SetOnEnableAnchors();  // until then
}  // namespace UIWidgetIterator

// Lets all widgets follow for a while.
class UIAnchorHelper : public engine::Component {
 public:
  static UIAnchorHelper& Instance();  // of the present scene
  // Ignored while an earlier call still runs.
  void UpdateAnchorsAcrossFrames(std::function<void()> onDone, float seconds);

 private:
  Routine Update(std::function<void()> onDone, float seconds);
  bool _updateRunning = false;
};

// The handle of a side panel: a press slides the panel off the screen, the next one back.
class DraggableSidebar : public engine::Component {
 public:
  bool State = true;  // expanded
  engine::Alive<engine::Widget> Target = {}, ArrowTarget = {};

  // The handle is outside this edge of the panel, which moves until both its edges lie where the other one is tied.
  enum class Side { Left, Right };
  static DraggableSidebar& Build(engine::SceneObject& handle, engine::Widget& panel, Side side);

  void OnPress(bool down) override;
  engine::Tween& Slide() const;

 private:
  void OnTweenFinished();
  void RotateArrow();
  Routine Finish();
};

}  // namespace tessor
