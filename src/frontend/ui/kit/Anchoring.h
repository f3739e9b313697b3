#pragma once
#include <functional>
#include <vector>

#include "engine/ui/Tween.h"
#include "engine/ui/Widget.h"

namespace tessor {

// Switches all widgets of the scene to updating their anchors in every frame, and back. Normally a widget is placed
// only when it is enabled, but while a panel slides, the widgets anchored to it have to follow.
class UIWidgetIterator : public engine::Component {
 public:
  static UIWidgetIterator& Instance();  // the current scene's; throws if it has none

  void SetOnUpdateAnchors();  // from now on, all widgets update their anchors in every frame
  void SetOnEnableAnchors();  // undoes one SetOnUpdateAnchors; the calls nest

 private:
  int _slides = 0;
  // The widgets that SetOnUpdateAnchors has switched, for SetOnEnableAnchors to switch back.
  std::vector<engine::Alive<engine::Widget>> _following;
};

// Lets all widgets follow their anchors for a while, after the layout has changed.
class UIAnchorHelper : public engine::Component {
 public:
  static UIAnchorHelper& Instance();  // the current scene's; throws if it has none

  // While one update runs, another call is ignored, and its `onDone` is never called. The delay is in seconds.
  void UpdateAnchorsAcrossFrames(std::function<void()> onDone, double timeDelay);

 private:
  Routine FollowAnchors(std::function<void()> onDone, double timeDelay);

  engine::RoutineHandle _update;
};

// The handle of a side panel: a press slides the panel off the screen, the next one back.
class DraggableSidebar : public engine::Component {
 public:
  bool State = true;  // true while the panel is expanded
  engine::Alive<engine::Widget> Target = {}, ArrowTarget = {};

  // The edge of the panel that the handle is attached to. The panel slides away towards its other edge.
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
