/*
 * Keeps a plan drawing in step with the room. The handlers set up in FollowRoom pass changes of
 * walls, room objects, murals and apertures on to one FloorViewDrawingLayer, which holds the
 * shapes; when the whole room is invalidated, RecreateShapes builds them afresh. Tiling goes its
 * own way: an event on the tool manager's bus switches it on or off, and RefreshTiling redraws it
 * from the floor. OnInitialised must run before Deactivate, because it makes the dimension drawer
 * that Deactivate calls.
 */
#include "views/plan/floor/FloorView.h"

#include "commands/updates/UpdatesManager.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/dimensions/FloorDimensionDrawer.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/wallfloor/EntityHighlightBehavior.h"
#include "views/wallfloor/EntitySelectBehavior2D.h"
#include "views/wallfloor/WallOutlineBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"

namespace tessor {

FloorView::FloorView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _drawingLayer(New<FloorViewDrawingLayer>(FloorViewDrawingLayer::ToleranceSet::FromSettings(),
                                               "Floor view drawing layer")) {}

void FloorView::OnInitialised() {
  FollowRoom();
  ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& busEvent) {
    // An event of another type makes the cast null and is ignored. The flag is stored, so that
    // later changes of the floor know whether tiles are wanted.
    const auto* change = dynamic_cast<const DrawTilesInFloorOrWallView*>(&busEvent);
    if (!change) return;
    _drawTiling = change->Item;
    RefreshTiling();
  });
  _dimensionDrawer = New<FloorDimensionDrawer>(Framework, *this);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
}

void FloorView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

void FloorView::ShowBoundedObjects() { _drawingLayer->ShowBoundObjects(true); }
void FloorView::HideBoundedObjects() { _drawingLayer->ShowBoundObjects(false); }

Tools FloorView::GetStaticBehaviors() {
  return {New<EntitySelectBehavior2D>(), New<ZoomOffsetBehavior>(),
          New<WallOutlineBehavior>(Settings::WallStrokeThickness)};
}

Ref<IDrawingLayer2D> FloorView::MakeViewDrawingLayer() { return _drawingLayer; }

Ref<EntityHighlightBehaviorBase> FloorView::GetHighlightBehavior() {
  return New<EntityHighlightBehavior>(HighlightTable::ForPlan());
}

void FloorView::FollowRoom() {
  IUpdatesManager& updates = *Framework.UpdatesManager;
  FloorViewDrawingLayer& layer = *_drawingLayer;
  const auto on = [this](auto& event, auto handler) { AddSubscription(SubscribeTo(*this, event, handler)); };
  // The two generic lambdas pick the layer's overload by the type of the element, so one pair
  // serves walls, objects, murals and apertures. They hold a reference to the layer, which
  // `_drawingLayer` keeps alive as long as the view.
  const auto refresh = [&layer](const auto& item) { layer.Refresh(item); };
  const auto remove = [&layer](const auto& item) { layer.Remove(item); };
  const auto updateArea = [this, &layer](const Ref<Wall>&) { layer.UpdateAreaDimension(Framework.Room()); };
  const auto refreshRoofBevels = [this, &layer](const Ref<RoofBevel>&) { layer.RefreshRoofBevels(Framework.Room()); };

  on(updates.RoomInvalidated(), [this] { RecreateShapes(); });
  on(updates.Wall().Added(), refresh);
  on(updates.Wall().Removed(), remove);
  on(updates.Wall().Invalidated(), refresh);
  AddSubscription(SubscribeToChanges(*this, updates.Wall(), updateArea));
  AddSubscription(SubscribeToChanges(*this, updates.RoofBevel(), refreshRoofBevels));
  on(updates.RoomObject().Added(), refresh);
  on(updates.RoomObject().Removed(), remove);
  on(updates.RoomObject().Invalidated(), refresh);
  on(updates.Mural().Added(), refresh);
  on(updates.Mural().Removed(), remove);
  on(updates.Mural().Invalidated(), refresh);
  on(updates.Aperture().Added(), refresh);
  on(updates.Aperture().Removed(), remove);
  on(updates.Aperture().Invalidated(), refresh);
  on(updates.ConstructionFace().Invalidated(), [this](const Ref<ConstructionFace>& face) {
    // The tiles drawn here lie on the floor's face, so a change of another face needs no redraw.
    if (face == Framework.Room().Floor->Face) RefreshTiling();
  });
  on(updates.Floor().Invalidated(), [this](const Ref<Floor>&) { RefreshTiling(); });
}

void FloorView::RecreateShapes() {
  const Room& room = Framework.Room();
  // Emptying the layer first makes the calls below create new shapes instead of changing old ones.
  // The tiling outlasts this and isn't redrawn. The highlight comes last, when the new shapes are
  // there to take it.
  _drawingLayer->RemoveAll();
  _drawingLayer->Refresh(room.Walls);
  _drawingLayer->Refresh(room.Murals);
  _drawingLayer->Refresh(room.Objects);
  _drawingLayer->Refresh(room.Apertures);
  _drawingLayer->RefreshRoofBevels(room);
  _drawingLayer->UpdateAreaDimension(room);
  ToolManager().RefreshHighlight();
}

void FloorView::RefreshTiling() {
  // DrawTiling overwrites the layer's list of tile shapes, so the old ones have to be taken off
  // before it runs. With the flag off, the removal is all that happens.
  _drawingLayer->RemoveTiling();
  if (_drawTiling) _drawingLayer->DrawTiling(*Framework.Room().Floor);
}

}  // namespace tessor
