/*
 * Builds a framework and a view that tests drive by hand, one frame at a time. A frame moves the
 * clock on, raises the pending updates, advances the animations and then lets the view tick and
 * transform its shapes. Changes that a view queues therefore show only after a call of Frame,
 * while input goes straight to the view.
 */
#pragma once
#include <utility>

#include "commands/updates/UpdatesManager.h"
#include "model/project/Framework.h"
#include "utility/Clock.h"
#include "views/animations/Animator.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/base/View2DBase.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"

// Fixtures that give views their surroundings without a front end, beginning with a clock that the test sets.
namespace tessor {

struct SetClock : ITimeProvider {
  TimePoint Now() const override { return Time; }
  TimePoint Time;
};

// A view on which a test puts drawables of its own.
class PlainView : public View2DBase {
 public:
  PlainView(tessor::Framework& framework, IUiAdapter* uiAdapter, Tools staticBehaviors = {},
            const CoordinateSpace2d& plane = {})
      : View2DBase(framework, uiAdapter), _staticBehaviors(std::move(staticBehaviors)), _plane(plane) {}

  const Ref<SimpleDrawingLayer2D> Drawing = New<SimpleDrawingLayer2D>("drawing");

  CoordinateSpace2d GetCoordinateSpace() const override { return _plane; }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override { return _staticBehaviors; }

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override { return Drawing; }
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override { return {}; }

  Tools _staticBehaviors;
  CoordinateSpace2d _plane;
};

// A framework with a view of 1000 × 800 pixels, at a scale of 1 cm to the pixel.
template <class TView>
struct StageOf {
  template <class... Args>
  explicit StageOf(Args&&... args) : View(MakeView<TView>(Framework, nullptr, std::forward<Args>(args)...)) {
    View->SetPixelSize({1000, 800});
    View->SetWorkArea({{0, 0}, {1000, 800}});
  }
  ~StageOf() { View->Deactivate(); }

  // The clock moves first, so that the rest of the frame sees the new time. The default of 16
  // becomes 0.016 seconds before it is cast to the clock's own unit.
  void Frame(double milliseconds = 16) {
    Clock->Time += std::chrono::duration_cast<TimePoint::duration>(Seconds(milliseconds / 1000));
    Framework.UpdatesManager->UpdateConnectorsAndRaiseEvents(Framework.Room());
    Framework.Animator->UpdateAnimations();
    View->OnTick();
    View->TransformShapes();
  }

  FrontendMouseEvent MouseAt(Float2 pixel, MouseButton pressed = MouseButton::None, float scrollDelta = 0) const {
    return {{pressed, pressed, scrollDelta}, pixel, View};
  }

  // The order of these three matters: the framework is built with the clock and the view with the
  // framework, and they are destroyed in reverse.
  const Ref<SetClock> Clock = New<SetClock>();
  tessor::Framework Framework{Clock};
  const Ref<TView> View;
};

// Spelling out the parameter types lets a test pass a braced list of tools, from which the
// forwarding constructor of the base could not deduce a type.
struct ViewStage : StageOf<PlainView> {
  explicit ViewStage(Tools staticBehaviors = {}, const CoordinateSpace2d& plane = {})
      : StageOf(std::move(staticBehaviors), plane) {}
};

}  // namespace tessor
