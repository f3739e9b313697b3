#pragma once
#include <utility>
#include <vector>

#include "commands/UpdatesManager.h"
#include "model/Framework.h"
#include "utility/Clock.h"
#include "views/EntityHighlightBehaviorBase.h"
#include "views/View2DBase.h"
#include "views/animations/Animator.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"

// What views need around them, without a front end.
namespace tessor {

struct SetClock : ITimeProvider {
  TimePoint Now() const override { return Time; }
  TimePoint Time;
};

template <class T>
struct SilentUpdates : ICollectionUpdates<T> {
  EventOut<const Ref<T>&>& Added() override { return _event; }
  EventOut<const Ref<T>&>& Invalidated() override { return _event; }
  EventOut<const Ref<T>&>& Removed() override { return _event; }
  void NotifyAdded(Ref<T>) override {}
  void NotifyInvalidated(Ref<T>) override {}
  void NotifyRemoved(Ref<T>) override {}

 private:
  Event<const Ref<T>&> _event;
};

// Keeps the change of tools and of the selection for the end of the frame, and knows of no other changes.
class FrameEnd : public IUpdatesManager {
 public:
  ICollectionUpdates<tessor::Floor>& Floor() override { return _floor; }
  ICollectionUpdates<tessor::Ceiling>& Ceiling() override { return _ceiling; }
  ICollectionUpdates<tessor::WallKnot>& WallKnot() override { return _wallKnot; }
  ICollectionUpdates<tessor::Wall>& Wall() override { return _wall; }
  ICollectionUpdates<tessor::RoofBevel>& RoofBevel() override { return _roofBevel; }
  ICollectionUpdates<tessor::Mural>& Mural() override { return _mural; }
  ICollectionUpdates<tessor::ConstructionFace>& ConstructionFace() override { return _constructionFace; }
  ICollectionUpdates<tessor::Aperture>& Aperture() override { return _aperture; }
  ICollectionUpdates<tessor::RoomObject>& RoomObject() override { return _roomObject; }
  EventOut<>& RoomInvalidated() override { return _roomInvalidated; }
  EventOut<>& ChangeSelection() override { return _changeSelection; }
  void SetChangesCommited(bool) override {}
  void InvalidateObject(const Ref<ModelObject>&) override {}
  void InvalidateRoom() override {}
  void InvalidateRoomImmidiate() override {}
  void ExecuteOnceOnFrameEnd(std::function<void()>) override {}

  void SelectionChanged() override { _isSelectionChanged = true; }
  void ReplaceBehaviors(std::function<void()> toolSwap) override { _toolSwap = std::move(toolSwap); }
  void UpdateConnectorsAndRaiseEvents(tessor::Room&) override {
    if (const auto toolSwap = std::exchange(_toolSwap, {})) toolSwap();
    if (std::exchange(_isSelectionChanged, false)) _changeSelection.Send();
  }

 private:
  SilentUpdates<tessor::Floor> _floor;
  SilentUpdates<tessor::Ceiling> _ceiling;
  SilentUpdates<tessor::WallKnot> _wallKnot;
  SilentUpdates<tessor::Wall> _wall;
  SilentUpdates<tessor::RoofBevel> _roofBevel;
  SilentUpdates<tessor::Mural> _mural;
  SilentUpdates<tessor::ConstructionFace> _constructionFace;
  SilentUpdates<tessor::Aperture> _aperture;
  SilentUpdates<tessor::RoomObject> _roomObject;
  Event<> _roomInvalidated, _changeSelection;
  bool _isSelectionChanged = false;
  std::function<void()> _toolSwap;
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

// A framework, and a view of 1000 × 800 pixels that shows 1 cm of the room in each.
struct ViewStage {
  explicit ViewStage(Tools staticBehaviors = {}, const CoordinateSpace2d& plane = {})
      : View(MakeView<PlainView>(Framework, nullptr, std::move(staticBehaviors), plane)) {
    View->SetPixelSize({1000, 800});
    View->SetWorkArea({{0, 0}, {1000, 800}});
  }
  ~ViewStage() { View->Deactivate(); }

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

  const Ref<SetClock> Clock = New<SetClock>();
  tessor::Framework Framework{"Tests", {}, New<FrameEnd>(), {}, Clock};
  const Ref<PlainView> View;
};

}  // namespace tessor
