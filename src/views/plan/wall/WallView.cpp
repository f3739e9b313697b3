#include "views/plan/wall/WallView.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "views/base/Events.h"
#include "views/dimensions/DimensionDrawer.h"
#include "views/drawers/TilingDrawer.h"
#include "views/drawing/FindShape.h"
#include "views/plan/WatchElements.h"
#include "views/plan/wall/ElevationDimensions.h"
#include "views/plan/wall/ElevationDrawer.h"
#include "views/wallfloor/EntityHighlightBehavior.h"
#include "views/wallfloor/EntitySelectBehavior2D.h"
#include "views/wallfloor/WallSwitchingBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"
#include "views/wallfloor/ZoomOffsetHelper.h"

namespace tessor {

WallView::WallView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _elementLayer(New<SimpleDrawingLayer2D>("Wall view elements")),
      _tilingLayer(New<SimpleDrawingLayer2D>("Wall view tiling")) {}

Ref<IDrawingLayer2D> WallView::MakeViewDrawingLayer() {
  return New<CompositeDrawingLayer2D>(std::vector<Ref<IDrawingLayer2D>>{_elementLayer, _tilingLayer});
}

Tools WallView::GetStaticBehaviors() {
  return {New<EntitySelectBehavior2D>(), New<ZoomOffsetBehavior>(), New<WallSwitchingBehavior>()};
}

Ref<EntityHighlightBehaviorBase> WallView::GetHighlightBehavior() {
  return New<EntityHighlightBehavior>(HighlightTable::ForElevation());
}

void WallView::OnInitialised() {
  _dimensionDrawer = New<DimensionDrawer>(*this);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
  AddSubscription(SubscribeTo(*this, ZoomChanged(), [this](float) { _areElementsStale = true; }));
  IUpdatesManager& updates = *Framework.UpdatesManager;
  const auto on = [this](auto& event, auto handler) { AddSubscription(SubscribeTo(*this, event, handler)); };
  on(updates.Wall().Added(), [this](const Ref<Wall>&) { KeepWallOfRoom(); });
  on(updates.Wall().Removed(), [this](const Ref<Wall>&) { KeepWallOfRoom(); });
  on(updates.RoomInvalidated(), [this] { KeepWallOfRoom(); });
  on(updates.ConstructionFace().Invalidated(), [this](const Ref<ConstructionFace>& face) {
    if (_wall && face == _wall->FrontFace) _areElementsStale = _isTilingStale = true;
  });
  on(Framework.SelectionManager->SelectionChanged(), [this] { OnSelectionChanged(); });
  WatchElements(*this, [this] { _areElementsStale = true; });
  ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& busEvent) {
    const auto* change = dynamic_cast<const DrawTilesInFloorOrWallView*>(&busEvent);
    if (!change) return;
    _isTilingShown = change->Item;
    _isTilingStale = true;
  });
}

void WallView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

CoordinateSpace2d WallView::GetCoordinateSpace() const {
  const Room& room = Framework.Room();
  if (_wall) return WallExtensions::GetWallFrontFaceCoordinateSpace(*_wall, room);
  return {Distance3(Distance::Zero, Distance::Zero, room.WallHeight), Float3::UnitX(), -Float3::UnitY()};
}

Distance3 WallView::GetCenter() const {
  const auto bounds = AreaShape(_wall->FrontFace->Area, {}, {}).GetBoundingRect();
  return GetCoordinateSpace().ToGlobalSpace(Distance2::FromMM(bounds.GetCenter()));
}

void WallView::ChangeWall(Ref<Wall> newWall) {
  _wall = std::move(newWall);
  DrawElements();
  _isTilingStale = true;
  _wallChanged.Send();
}

// The last wall takes the place of one that has gone.
void WallView::KeepWallOfRoom() {
  const auto& walls = Framework.Room().Walls;
  if (_wall && std::ranges::count(walls, _wall)) return;
  if (_wall || !walls.empty()) ChangeWall(walls.empty() ? Ref<Wall>() : walls.back());
}

void WallView::OnSelectionChanged() {
  _dimensionDrawer->ClearDimensions();
  _areElementsStale = true;
  const auto wall = Framework.SelectionManager->GetSelection<Wall>();
  if (!wall || wall == _wall) return;
  ChangeWall(wall);
  ZoomOffsetHelper::FrameAll(*this, true, 1.2f);
}

void WallView::OnTick() {
  if (std::exchange(_areElementsStale, false)) DrawElements();
  if (std::exchange(_isTilingStale, false)) DrawTiling();
  View2DBase::OnTick();
}

void WallView::DrawElements() {
  _elementLayer->Clear();
  if (_wall) {
    _elementLayer->AddItems(ElevationDrawer::DrawWall(_wall, Framework.Room()));
    _elementLayer->AddItems(
        Dimension2D(ElevationDimensions::MeasureWall(*_wall, Framework.Room()), Zoom()).GetShapes());
  }
  ShowDimensions();
  ToolManager().RefreshHighlight();
}

// Without a selection, the lines are those of a tool.
void WallView::ShowDimensions() {
  const auto selection = Framework.SelectionManager->Selection();
  if (!selection) return;
  const auto drawn = IUIAdapterShapeExtensions::FindShape<IFilledShape>(_elementLayer->Items(), *selection);
  std::vector<DimensionParameters> lines;
  if (drawn && selection != _wall) {
    const auto object = As<RoomObject>(selection);
    lines = ElevationDimensions::MeasurePlace(*_wall, Framework.Room(), drawn->Shape()->GetBoundingRect(),
                                              object ? object->Data->DimensioningType : DimensioningType::Sides);
  }
  _dimensionDrawer->SetDrawnParameters(lines);
  _dimensionDrawer->UpdateDimensions();
}

void WallView::DrawTiling() {
  _tilingLayer->Clear();
  if (_wall && _isTilingShown)
    _tilingLayer->AddItems(
        TilingDrawer::DrawTiling(ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*_wall->FrontFace)));
}

}  // namespace tessor
