#include "views/plan/region/RegionView.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/dimensions/DimensionDrawer.h"
#include "views/drawers/TilingDrawer.h"
#include "views/drawing/GridDrawingLayer.h"
#include "views/plan/region/Linings.h"
#include "views/wallfloor/EntityHighlightBehavior.h"
#include "views/wallfloor/EntitySelectBehavior2D.h"
#include "views/wallfloor/WallSwitchingBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"

namespace tessor {
namespace {

Float4 GetFill(const SurfaceRegion& region) {
  const bool isTextured = dynamic_cast<const TexturedSurfaceRegion*>(&region);
  return isTextured ? Settings::TexturedRegionFillColor : Settings::ConstructionFillColor;
}

// The selected region is drawn whole; any other region only where no higher one covers it.
Ref<IUiAdapterShape> MakeOutline(const Ref<SurfaceRegion>& region, float height, bool isSelected) {
  const std::vector<Ref<IShapeTag>> tags = {New<PickableShapeTag>(region, Settings::RegionPickTolerance, height),
                                            New<RegionShapeTag>(region)};
  if (isSelected)
    return MakeDrawable(
        AreaShape(region->OriginalArea, {Settings::RegionSelectedFillColor}, {Settings::RegionSelectedStrokeColor}),
        ZIndexHint::RegionHighlight, tags);
  return MakeDrawable(AreaShape(region->FinalArea, {GetFill(*region)}, {Settings::RegionStrokeColor}),
                      ZIndexHint::Region, tags);
}

}  // namespace

RegionView::RegionView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _outlineLayer(New<SimpleDrawingLayer2D>("Region view regions")),
      _tilingLayer(New<SimpleDrawingLayer2D>("Region view tiles")),
      _liningLayer(New<SimpleDrawingLayer2D>("Region view lining")) {}

Ref<IDrawingLayer2D> RegionView::MakeViewDrawingLayer() {
  return New<CompositeDrawingLayer2D>(std::vector<Ref<IDrawingLayer2D>>{_outlineLayer, _tilingLayer, _liningLayer});
}

Ref<GridDrawingLayer> RegionView::GetGridDrawingLayer() {
  return New<GridDrawingLayer>(Settings::LargeGridColorRegionView, Settings::SmallGridColorRegionView);
}

Tools RegionView::GetStaticBehaviors() {
  return {New<EntitySelectBehavior2D>(), New<ZoomOffsetBehavior>(), New<WallSwitchingBehavior>()};
}

Ref<EntityHighlightBehaviorBase> RegionView::GetHighlightBehavior() {
  return New<EntityHighlightBehavior>(HighlightTable::ForRegions());
}

void RegionView::SortHitTestResult(std::vector<HitTestResult2D>& results) const {
  std::ranges::stable_sort(results, HitTestResultZHeightComparer);
}

void RegionView::OnInitialised() {
  _dimensionDrawer = New<DimensionDrawer>(*this);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
  IUpdatesManager& updates = *Framework.UpdatesManager;
  const auto on = [this](auto& event, auto handler) { AddSubscription(SubscribeTo(*this, event, handler)); };
  on(updates.ConstructionFace().Invalidated(), [this](const Ref<ConstructionFace>& face) {
    if (face == _face) DrawRegions();
  });
  const auto onOwnerInvalidated = [this](const Ref<ModelObject>& owner) {
    if (owner == _faceOwner) DrawRegions();
  };
  on(updates.Floor().Invalidated(), onOwnerInvalidated);
  on(updates.Wall().Invalidated(), onOwnerInvalidated);
  on(updates.Wall().Removed(), [this](const Ref<tessor::Wall>& wall) { OnWallRemoved(wall); });
  on(updates.RoomInvalidated(), [this] { OnRoomInvalidated(); });
  on(Framework.SelectionManager->SelectionChanged(), [this] { OnSelectionChanged(); });
  on(updates.RoomChanged(), [this] { _isLiningStale = true; });
  _selectedRegion = Framework.SelectionManager->GetSelection<SurfaceRegion>();
}

void RegionView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

void RegionView::SetFace(Ref<ConstructionFace> face, Ref<Construction> faceOwner) {
  _face = std::move(face);
  _faceOwner = std::move(faceOwner);
  _isLiningStale = true;
  DrawRegions();
  _faceChanged.Send();
}

Ref<tessor::Wall> RegionView::Wall() const { return As<tessor::Wall>(_faceOwner); }

void RegionView::OnWallRemoved(const Ref<tessor::Wall>& wall) {
  if (_faceOwner && (wall == _faceOwner || RoomExtensions::IsEmpty(Framework.Room()))) SetFace({}, {});
}

void RegionView::OnRoomInvalidated() {
  if (_faceOwner && !RoomExtensions::Contains(Framework.Room(), *_faceOwner)) return SetFace({}, {});
  DrawRegions();
}

void RegionView::OnSelectionChanged() {
  const ISelectionManager& selectionManager = *Framework.SelectionManager;
  if (const auto wall = selectionManager.GetSelection<tessor::Wall>(); wall && !As<Floor>(_faceOwner)) {
    SetFace(wall->FrontFace, wall);
    FrameAll(true);
  }
  const auto previous = std::exchange(_selectedRegion, selectionManager.GetSelection<SurfaceRegion>());
  for (const auto& region : {previous, _selectedRegion})
    if (_outlines.contains(region)) DrawOutline(region);
  ToolManager().RefreshHighlight();
}

void RegionView::HideRegion(const Ref<SurfaceRegion>& region) {
  if (!_face) return;
  if (region == _face->BackgroundRegion) throw InvalidOperationError("Can't hide background region!");
  if (!_face->ContainsRegion(*region) || std::ranges::count(_hiddenRegions, region)) return;
  _hiddenRegions.push_back(region);
  DrawRegions();
}

void RegionView::UnhideRegion(const Ref<SurfaceRegion>& region) {
  if (!std::erase(_hiddenRegions, region)) throw InvalidOperationError("Region is not hidden!");
  DrawRegions();
}

void RegionView::UnhideAllRegions() {
  _hiddenRegions.clear();
  DrawRegions();
}

void RegionView::SetSimpleDrawingMode(bool value) {
  const bool wasSimple = SimpleDrawingMode();
  View2DBase::SetSimpleDrawingMode(value);
  if (SimpleDrawingMode() != wasSimple) _isTilingStale = true;
}

void RegionView::OnTick() {
  if (std::exchange(_isLiningStale, false)) DrawLining();
  if (std::exchange(_isTilingStale, false)) DrawTiling();
  View2DBase::OnTick();
}

void RegionView::DrawRegions() {
  _outlineLayer->Clear();
  _outlines.clear();
  for (const auto& region : RegionsOfType<SurfaceRegion>())
    if (!std::ranges::count(_hiddenRegions, region)) DrawOutline(region);
  _isTilingStale = true;
  ToolManager().RefreshHighlight();
}

// The outline is replaced, not edited, because removing a highlight would restore the old drawable's colours.
void RegionView::DrawOutline(const Ref<SurfaceRegion>& region) {
  Ref<IUiAdapterShape>& outline = _outlines[region];
  if (outline) _outlineLayer->RemoveItem(outline);
  outline = MakeOutline(region, float(_face->GetRegionZIndex(*region)), region == _selectedRegion);
  _outlineLayer->AddItem(outline);
}

void RegionView::DrawTiling() {
  // Most joints are far narrower than a pixel: without a line the tiles would be one patch of colour.
  constexpr Float4 JointColor = Colors::WithAlpha(Colors::White, 0.6f);
  _tilingLayer->Clear();
  for (const auto& [region, outline] : _outlines) {
    const auto tiled = As<TiledSurfaceRegion>(region);
    if (!tiled) continue;
    if (SimpleDrawingMode()) {
      _tilingLayer->AddItems(TilingDrawer::DrawJoints(*tiled, Settings::TileGridColor, ZIndexHint::Region));
    } else {
      _tilingLayer->AddItems(TilingDrawer::DrawTiles(*tiled));
      _tilingLayer->AddItems(TilingDrawer::DrawJoints(*tiled, JointColor, ZIndexHint::Tile));
    }
  }
}

void RegionView::DrawLining() {
  _liningLayer->Clear();
  if (const auto wall = Wall())
    _liningLayer->AddItems(Linings::WallLining(*wall, Framework.Room()));
  else if (_faceOwner)
    _liningLayer->AddItems(Linings::FloorLining(Framework.Room()));
}

}  // namespace tessor
