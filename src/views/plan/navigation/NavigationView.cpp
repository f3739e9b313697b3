#include "views/plan/navigation/NavigationView.h"

#include <cmath>

#include "commands/updates/UpdatesManager.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/plan/navigation/ActiveWallHighlightBehavior.h"
#include "views/plan/navigation/View3DCameraMoveBehavior.h"
#include "views/wallfloor/EntityHighlightBehavior.h"
#include "views/wallfloor/EntitySelectBehavior2D.h"
#include "views/wallfloor/WallOutlineBehavior.h"

namespace tessor {
namespace {

FloorViewDrawingLayer::ToleranceSet GetTolerances() {
  return {Settings::NavigationViewRoofBevelPickTolerance,  Settings::NavigationViewWallPickTolerance,
          Settings::NavigationViewBlockPickTolerance,      Settings::NavigationViewAperturePickTolerance,
          Settings::NavigationViewRoomObjectPickTolerance, Settings::NavigationViewRegionPickTolerance};
}

// On hand-held devices only walls can be selected in the small plan: other elements are too small for a finger.
class EntitySelectBehavior : public EntitySelectBehavior2D {
  bool CanSelect(const IPickableItem& item) const override {
    return item.IsSelectable() && (!Settings::IsHandHeldDevice || dynamic_cast<const Wall*>(&item));
  }
};

}  // namespace

NavigationView::NavigationView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _drawingLayer(New<FloorViewDrawingLayer>(GetTolerances(), "Navigation view drawing layer")) {}

Ref<IDrawingLayer2D> NavigationView::MakeViewDrawingLayer() { return _drawingLayer; }

Tools NavigationView::GetStaticBehaviors() {
  // The camera behaviour must come after the select behaviour: selection is then still locked when the camera's marker
  // is released, so that nothing below the marker gets selected.
  return {New<EntitySelectBehavior>(), New<View3DCameraMoveBehavior>(),
          New<WallOutlineBehavior>(Settings::WallStrokeThickness), New<ActiveWallHighlightBehavior>()};
}

Ref<EntityHighlightBehaviorBase> NavigationView::GetHighlightBehavior() {
  HighlightTable table = HighlightTable::ForPlan();
  // The camera marker is registered as a handle whose highlight does nothing, so that the elements below the marker
  // aren't highlighted while the pointer is on it.
  table.Handles.emplace(typeid(PickableCameraWrapper), [](const auto&...) {});
  return New<EntityHighlightBehavior>(std::move(table));
}

void NavigationView::OnInitialised() {
  IUpdatesManager& updates = *Framework.UpdatesManager;
  AddSubscription(SubscribeTo(*this, updates.RoomInvalidated(), [this] { RecreateShapes(); }));
  Follow(updates.Wall());
  Follow(updates.RoomObject());
  Follow(updates.Mural());
  Follow(updates.Aperture());
}

template <class T>
void NavigationView::Follow(ICollectionUpdates<T>& updates) {
  const auto refresh = [this](const Ref<T>& item) {
    _drawingLayer->Refresh(item);
    UpdateZoom();
  };
  AddSubscription(SubscribeTo(*this, updates.Added(), refresh));
  AddSubscription(SubscribeTo(*this, updates.Invalidated(), refresh));
  AddSubscription(SubscribeTo(*this, updates.Removed(), [this](const Ref<T>& item) {
    _drawingLayer->Remove(item);
    UpdateZoom();
  }));
}

void NavigationView::RecreateShapes() {
  const Room& room = Framework.Room();
  _drawingLayer->RemoveAll();
  _drawingLayer->Refresh(room.Walls);
  _drawingLayer->Refresh(room.Murals);
  _drawingLayer->Refresh(room.Objects);
  _drawingLayer->Refresh(room.Apertures);
  ToolManager().RefreshHighlight();
  UpdateZoom();
}

// The 3D camera's marker keeps its size on the screen, so how much of the plan it covers depends on the zoom that is
// sought. Framing what is drawn a few times finds it.
void NavigationView::FrameNow(bool animate, float additionalScale) {
  constexpr int MostTimes = 10;
  constexpr float SamePart = 0.002f;
  for (int i = 0; i < MostTimes; ++i) {
    const float before = Zoom();
    View2DBase::FrameNow(animate, additionalScale);
    if (std::abs(Zoom() / before - 1) < SamePart) return;
  }
}

}  // namespace tessor
