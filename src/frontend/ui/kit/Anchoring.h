#pragma once
#include <functional>
#include <vector>

#include "engine/ui/Tween.h"
#include "engine/ui/Widget.h"

namespace tessor {

// Widgets are placed when they are shown. While something slides, those tied to it have to follow in every frame.
class UIWidgetIterator : public engine::Component {
 public:
  static UIWidgetIterator& Instance();  // of the present scene

  void SetOnUpdateAnchors();  // all widgets of the scene follow
  void SetOnEnableAnchors();  // until this was called as often

 private:
  int _slides = 0;
  std::vector<engine::Alive<engine::Widget>> _following;  // others always do
};

// Lets all widgets follow their anchors for a while, after the layout has changed.
class UIAnchorHelper : public engine::Component {
 public:
  static UIAnchorHelper& Instance();  // of the present scene

  // While one update runs, another call is ignored, and its `onDone` is never called. The delay is in seconds.
  void UpdateAnchorsAcrossFrames(std::function<void()> onDone, double timeDelay);

 private:
  Routine FollowAnchors(std::function<void()> onDone, double timeDelay);

  engine::RoutineHandle _update;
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
