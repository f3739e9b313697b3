/*
 * Draws one surface of a room with its regions, and keeps the drawing in step with the model and
 * the selection. OnInitialised subscribes to the events; those that touch the shown faces lead to
 * DrawRegions, which looks up the surface again, rebuilds the outlines and marks the tiling as
 * stale. OnTick then redraws what is stale. _face gives the plane of the drawing, while
 * _ownersFace keeps what SetFace was given, so that the plane can return to it. _outlines holds
 * just the regions that aren't hidden, and the tiling, the edges and the change of selection go by
 * it.
 */
#include "views/plan/region/RegionView.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "geometry/Convert.h"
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
Ref<IUiAdapterShape> MakeOutline(const Ref<SurfaceRegion>& region, const SurfaceRegion& asSeen, float height,
                                 bool isSelected) {
  // The tags hold the region itself, not `asSeen`, which may be a copy carried into the plane of
  // the view.
  const std::vector<Ref<IShapeTag>> tags = {New<PickableShapeTag>(region, Settings::RegionPickTolerance, height),
                                            New<RegionShapeTag>(region)};
  if (isSelected)
    return MakeDrawable(
        AreaShape(asSeen.OriginalArea, {Settings::RegionSelectedFillColor}, {Settings::RegionSelectedStrokeColor}),
        ZIndexHint::RegionHighlight, tags);
  return MakeDrawable(AreaShape(asSeen.FinalArea, {GetFill(*region)}, {Settings::RegionStrokeColor}),
                      ZIndexHint::Region, tags);
}

}  // namespace

RegionView::RegionView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _outlineLayer(New<SimpleDrawingLayer2D>("Region view regions")),
      _tilingLayer(New<SimpleDrawingLayer2D>("Region view tiles")),
      _edgeLayer(New<SimpleDrawingLayer2D>("Region view edges")),
      _liningLayer(New<SimpleDrawingLayer2D>("Region view lining")) {}

// The layers are separate so that each can be cleared and refilled by itself: the edges, for one,
// change with the selection while the tiles stay.
Ref<IDrawingLayer2D> RegionView::MakeViewDrawingLayer() {
  return New<CompositeDrawingLayer2D>(
      std::vector<Ref<IDrawingLayer2D>>{_outlineLayer, _tilingLayer, _edgeLayer, _liningLayer});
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

// Goes by the height that DrawOutline gives each region. Being stable, the sort leaves hits that
// compare as equal in the order in which they came.
void RegionView::SortHitTestResult(std::vector<HitTestResult2D>& results) const {
  std::ranges::stable_sort(results, HitTestResultZHeightComparer);
}

void RegionView::OnInitialised() {
  _dimensionDrawer = New<DimensionDrawer>(*this);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
  IUpdatesManager& updates = *Framework.UpdatesManager;
  const auto on = [this](auto& event, auto handler) { AddSubscription(SubscribeTo(*this, event, handler)); };
  // Looks through the whole surface and not just at _face, because the regions of its other faces
  // are drawn too.
  on(updates.ConstructionFace().Invalidated(), [this](const Ref<ConstructionFace>& face) {
    if (std::ranges::count(_surface, face)) DrawRegions();
  });
  // Takes the base type, so that one handler serves both floors and walls.
  const auto onOwnerInvalidated = [this](const Ref<ModelObject>& owner) {
    if (std::ranges::any_of(_surface, [&](const auto& face) { return face->Parent == owner.get(); })) DrawRegions();
  };
  on(updates.Floor().Invalidated(), onOwnerInvalidated);
  on(updates.Wall().Invalidated(), onOwnerInvalidated);
  on(updates.Wall().Removed(), [this](const Ref<tessor::Wall>& wall) { OnWallRemoved(wall); });
  on(updates.RoomInvalidated(), [this] { OnRoomInvalidated(); });
  on(Framework.SelectionManager->SelectionChanged(), [this] { OnSelectionChanged(); });
  on(updates.RoomChanged(), [this] { _isLiningStale = true; });
  // What was selected before the subscription raises no event here, so it is read once.
  _selectedRegion = Framework.SelectionManager->GetSelection<SurfaceRegion>();
}

// Needs OnInitialised to have run, which creates the dimension drawer.
void RegionView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

// Both members are set before SetPlane: with an old _ownersFace, DrawRegions would find it outside
// the new surface and move straight back to it.
void RegionView::SetFace(Ref<ConstructionFace> face, Ref<Construction> faceOwner) {
  _ownersFace = std::move(face);
  _faceOwner = std::move(faceOwner);
  SetPlane(_ownersFace);
}

// Leaves _ownersFace alone, as a move within the surface also comes through here. Listeners are
// told last, when the outlines already fit the new plane.
void RegionView::SetPlane(const Ref<ConstructionFace>& face) {
  _face = face;
  _isLiningStale = true;
  DrawRegions();
  _faceChanged.Send();
}

// Keeps what is seen in its place on the screen.
void RegionView::MoveToPlaneOf(const Ref<ConstructionFace>& face) {
  // The view offset is a point in the old plane, so it goes through global space into the new one.
  // This must happen before SetPlane replaces _face.
  const Distance2 corner = face->CoordinateSpace->Project(_face->CoordinateSpace->ToGlobalSpace(ViewOffset()));
  SetViewOffset(corner);
  SetPlane(face);
}

std::vector<Ref<SurfaceRegion>> RegionView::Regions() const {
  std::vector<Ref<SurfaceRegion>> regions;
  for (const Ref<ConstructionFace>& face : _surface) {
    // Only the first face adds its background, since the surface is shown with a single one. After
    // that the list is no longer empty.
    if (regions.empty()) regions.push_back(face->BackgroundRegion);
    const auto drawn = face->Regions();
    regions.insert(regions.end(), drawn.begin(), drawn.end());
  }
  return regions;
}

Ref<ConstructionFace> RegionView::FaceOf(const SurfaceRegion& region) const {
  const auto face = std::ranges::find_if(_surface, [&](const auto& each) { return each->ContainsRegion(region); });
  return face == _surface.end() ? Ref<ConstructionFace>() : *face;
}

Ref<ConstructionFace> RegionView::FaceAt(const Point2D& point) const {
  for (const Ref<ConstructionFace>& face : _surface) {
    // The point lies in the plane of _face, but the area of a face is given in that face's own
    // plane.
    const Float2 place = face->CoordinateSpace->Project(_face->CoordinateSpace->ToGlobalSpace(ToZelcraftPoint(point)));
    if (face->Area.Contains(place.X, place.Y)) return face;
  }
  return _face;
}

// Needs a shown face: without one, FaceAt returns null too, and both are dereferenced here.
Ref<ConstructionFace> RegionView::FaceFor(const Area& outline, const Point2D& middle) const {
  const Ref<ConstructionFace> face = FaceAt(middle);
  return Surfaces::GetFaceForTop(_surface, Surfaces::Carry(outline, *_face, *face), face);
}

// The region must lie on the surface, because the result of FaceOf is dereferenced unchecked.
// DrawTiling tests for this first.
Ref<SurfaceRegion> RegionView::AsSeen(const Ref<SurfaceRegion>& region) const {
  return Surfaces::Carry(region, *FaceOf(*region), *_face);
}

std::vector<Ref<SurfaceRegion>> RegionView::DrawnRegions() const {
  std::vector<Ref<SurfaceRegion>> drawn;
  for (const Ref<ConstructionFace>& face : _surface)
    for (const Ref<SurfaceRegion>& region : face->Regions()) drawn.push_back(AsSeen(region));
  return drawn;
}

std::vector<LineSegment> RegionView::Edges() const {
  return _face ? Surfaces::GetEdgesAndHiddenEnds(Framework.Room(), _surface, *_face) : std::vector<LineSegment>();
}

Ref<tessor::Wall> RegionView::Wall() const { return As<tessor::Wall>(_faceOwner); }

Range<float> RegionView::ShownWidth() const {
  if (!_face || _face->Area.IsEmpty()) return IShownWall::ShownWidth();
  // Spans the whole surface, so a neighbouring wall that is covered as one with this one widens
  // the range.
  const Rectangle2D bounds = Surfaces::GetBounds(Framework.Room(), _surface, *_face);
  return {float(bounds.MinX()), float(bounds.MaxX())};
}

// An empty room also clears the view when the floor is shown, whose owner is never equal to the
// removed wall.
void RegionView::OnWallRemoved(const Ref<tessor::Wall>& wall) {
  if (_faceOwner && (wall == _faceOwner || RoomExtensions::IsEmpty(Framework.Room()))) SetFace({}, {});
}

void RegionView::OnRoomInvalidated() {
  // Comes before any drawing, which would otherwise look up the surface of a face whose owner has
  // left the room.
  if (_faceOwner && !RoomExtensions::Contains(Framework.Room(), *_faceOwner)) return SetFace({}, {});
  DrawRegions();
}

void RegionView::OnSelectionChanged() {
  const ISelectionManager& selectionManager = *Framework.SelectionManager;
  // A selected wall replaces the shown one, but the floor stays in view. This comes first because
  // SetFace renews _surface, in which FaceOf searches below.
  if (const auto wall = selectionManager.GetSelection<tessor::Wall>(); wall && !As<Floor>(_faceOwner)) {
    SetFace(wall->FrontFace, wall);
    FrameAll(true);
  }
  // The new selection is stored before the redrawing below, which reads it. The previous one is
  // kept so that its outline can lose the highlight.
  const auto previous = std::exchange(_selectedRegion, selectionManager.GetSelection<SurfaceRegion>());
  const auto selectedFace = _selectedRegion ? FaceOf(*_selectedRegion) : Ref<ConstructionFace>();
  if (selectedFace && selectedFace != _face) MoveToPlaneOf(selectedFace);
  // Null, a hidden region and one of another surface have no entry in _outlines. Drawing them
  // would dereference null or bring a hidden region back.
  for (const auto& region : {previous, _selectedRegion})
    if (_outlines.contains(region)) DrawOutline(region);
  // The selected area has no edge line, so the lines change with the selection even if the tiles
  // don't.
  DrawEdges();
  ToolManager().RefreshHighlight();
}

void RegionView::HideRegion(const Ref<SurfaceRegion>& region) {
  if (!_face) return;
  if (region == _face->BackgroundRegion) throw InvalidOperationError("Can't hide background region!");
  // A second call for the same region changes nothing, so the list holds no region twice.
  if (!FaceOf(*region) || std::ranges::count(_hiddenRegions, region)) return;
  // SetFace doesn't clear this list: a region stays hidden through a change of face until it is
  // unhidden.
  _hiddenRegions.push_back(region);
  DrawRegions();
}

void RegionView::UnhideRegion(const Ref<SurfaceRegion>& region) {
  // std::erase returns the number of removed items, so zero means that the region wasn't in the
  // list.
  if (!std::erase(_hiddenRegions, region)) throw InvalidOperationError("Region is not hidden!");
  DrawRegions();
}

void RegionView::UnhideAllRegions() {
  _hiddenRegions.clear();
  DrawRegions();
}

void RegionView::SetSimpleDrawingMode(bool value) {
  // Read before the base class changes it, so that setting the same mode again doesn't cost a
  // redraw of the tiles.
  const bool wasSimple = SimpleDrawingMode();
  View2DBase::SetSimpleDrawingMode(value);
  if (SimpleDrawingMode() != wasSimple) _isTilingStale = true;
}

void RegionView::OnTick() {
  // The flag is cleared before the drawing, not after it, so that a change reported meanwhile is
  // kept for the next tick.
  if (std::exchange(_isLiningStale, false)) DrawLining();
  if (std::exchange(_isTilingStale, false)) DrawTiling();
  View2DBase::OnTick();
}

// May start itself again through MoveToPlaneOf, but only once: after that _face equals _ownersFace
// and the test below fails. The return is needed because that inner run has already drawn
// everything.
void RegionView::DrawRegions() {
  _surface = _face ? Surfaces::GetSurface(Framework.Room(), _face) : Surfaces::Faces();
  // When the surface is divided, the part of the shown wall stays in view.
  if (_face != _ownersFace && !std::ranges::count(_surface, _ownersFace)) return MoveToPlaneOf(_ownersFace);
  _outlineLayer->Clear();
  // Cleared along with the layer, because DrawOutline removes from the layer whatever drawable the
  // map still holds for a region.
  _outlines.clear();
  for (const auto& region : Regions())
    if (!std::ranges::count(_hiddenRegions, region)) DrawOutline(region);
  // Until the next tick the tiling layer still shows the tiles of the earlier outlines.
  _isTilingStale = true;
  ToolManager().RefreshHighlight();
}

// The outline is replaced, not edited, because removing a highlight would restore the old drawable's colours.
void RegionView::DrawOutline(const Ref<SurfaceRegion>& region) {
  // For a region that is new to the map this makes a null entry, which tells a first drawing from
  // a replacement.
  Ref<IUiAdapterShape>& outline = _outlines[region];
  if (outline) _outlineLayer->RemoveItem(outline);
  // The height comes from the face that holds the region, which need not be _face.
  const float height = float(FaceOf(*region)->GetRegionZIndex(*region));
  outline = MakeOutline(region, *AsSeen(region), height, region == _selectedRegion);
  _outlineLayer->AddItem(outline);
}

void RegionView::DrawTiling() {
  // Most joints are far narrower than a pixel: without a line the tiles would be one patch of colour.
  constexpr Float4 JointColor = Colors::WithAlpha(Colors::White, 0.6f);
  _tilingLayer->Clear();
  for (const auto& [region, outline] : _outlines) {
    // _outlines dates from the last DrawRegions. A region that has left its face since then has no
    // plane to be carried from, so it is taken as it is.
    const auto tiled = As<TiledSurfaceRegion>(FaceOf(*region) ? AsSeen(region) : region);
    if (!tiled) continue;
    if (SimpleDrawingMode()) {
      _tilingLayer->AddItems(TilingDrawer::DrawJoints(*tiled, Settings::TileGridColor, ZIndexHint::Region));
    } else {
      _tilingLayer->AddItems(TilingDrawer::DrawTiles(*tiled));
      _tilingLayer->AddItems(TilingDrawer::DrawJoints(*tiled, JointColor, ZIndexHint::Tile));
    }
  }
  DrawEdges();
}

// Draws the edges of the areas once more, over the tiles, whose joints would hide them. Of drawables of one kind, the
// newer lies on top, so this follows each drawing of the tiles. The selected area has a frame instead.
void RegionView::DrawEdges() {
  _edgeLayer->Clear();
  // Without tiles the strokes of the outlines are in plain view. The layer is cleared before this
  // test, so that the lines go when the last tiles do.
  if (_tilingLayer->Items().empty()) return;
  for (const Ref<ConstructionFace>& face : _surface)
    for (const Ref<SurfaceRegion>& area : face->Regions())
      if (area != _selectedRegion && _outlines.contains(area))
        _edgeLayer->AddItem(
            MakeDrawable(AreaShape(AsSeen(area)->FinalArea, {Colors::Empty}, {Settings::RegionStrokeColor}),
                         ZIndexHint::Tile, {New<SecondaryItemTag<SurfaceRegion>>(area)}));
}

void RegionView::DrawLining() {
  _liningLayer->Clear();
  // An owner without a face can still have its surroundings drawn: a wall then lends the plane of
  // its front. Any owner that isn't a wall is treated as the floor.
  if (const auto wall = Wall())
    _liningLayer->AddItems(Linings::WallLining(*wall, Framework.Room(), _face ? *_face : *wall->FrontFace));
  else if (_faceOwner)
    _liningLayer->AddItems(Linings::FloorLining(Framework.Room()));
}

}  // namespace tessor
