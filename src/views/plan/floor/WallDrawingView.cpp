/*
 * Shows the walls of the room and marks the one being drawn with its own fill. It uses the same
 * layer class as the floor view but feeds it nothing except walls. Updates of walls and changes of
 * the manipulated wall both end in Refresh, which sets path and fill together. OnInitialised has
 * to run before Deactivate, which needs the dimension drawer made there.
 */
#include "views/plan/floor/WallDrawingView.h"

#include "commands/updates/UpdatesManager.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/dimensions/FloorDimensionDrawer.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/wallfloor/WallOutlineBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"

namespace tessor {

WallDrawingView::WallDrawingView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _drawingLayer(
          New<FloorViewDrawingLayer>(FloorViewDrawingLayer::ToleranceSet::FromSettings(), "Wall drawing view")) {}

void WallDrawingView::OnInitialised() {
  IUpdatesManager& updates = *Framework.UpdatesManager;
  AddSubscription(SubscribeTo(*this, updates.RoomInvalidated(), [this] {
    _drawingLayer->RemoveAll();
    // The walls go through the view's own Refresh rather than the layer's, so the manipulated wall
    // gets its colour back on its new shape.
    for (const Ref<Wall>& wall : Framework.Room().Walls) Refresh(wall);
  }));
  const auto refresh = [this](const Ref<Wall>& wall) { Refresh(wall); };
  AddSubscription(SubscribeTo(*this, updates.Wall().Added(), refresh));
  AddSubscription(SubscribeTo(*this, updates.Wall().Invalidated(), refresh));
  AddSubscription(
      SubscribeTo(*this, updates.Wall().Removed(), [this](const Ref<Wall>& wall) { _drawingLayer->Remove(wall); }));
  _dimensionDrawer = New<FloorDimensionDrawer>(Framework, *this);
}

void WallDrawingView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

Tools WallDrawingView::GetStaticBehaviors() {
  return {New<WallOutlineBehavior>(Settings::WallStrokeThickness), New<ZoomOffsetBehavior>()};
}

Ref<IDrawingLayer2D> WallDrawingView::MakeViewDrawingLayer() { return _drawingLayer; }

// Null, as there is nothing to highlight in this view.
Ref<EntityHighlightBehaviorBase> WallDrawingView::GetHighlightBehavior() { return {}; }

void WallDrawingView::SetManipulatedWall(Ref<Wall> wall) {
  // The member is changed before the redraw, because Refresh compares against it: the previous
  // wall thereby returns to the normal fill and the new one gets the drawing colour. Either of
  // them may be null and is then skipped.
  const Ref<Wall> previous = std::exchange(_manipulatedWall, std::move(wall));
  if (previous == _manipulatedWall) return;
  for (const Ref<Wall>& changed : {previous, _manipulatedWall})
    if (changed) Refresh(changed);
}

void WallDrawingView::Refresh(const Ref<Wall>& wall) {
  // This has to come first: it draws a wall that is still unknown, and SetFill throws for one that
  // isn't drawn.
  _drawingLayer->Refresh(wall);
  _drawingLayer->SetFill(*wall,
                         wall == _manipulatedWall ? Settings::WallDrawFillColor : Settings::ConstructionFillColor);
}

}  // namespace tessor
