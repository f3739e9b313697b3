/*
 * Keeps the elevation of one wall in step with the room, the selection and the zoom. Events don't
 * draw: they note changed elements in a set or mark the length line or the tiling as stale, and
 * `OnTick` then redraws once, however many events came in between. This class decides which
 * elements are shown, and the drawing layer holds their shapes. Selecting something that belongs
 * to another wall switches to that wall. `OnInitialised` has to run before ticks and selection
 * changes, since it makes the dimension lines they use.
 */
#include "views/plan/wall/WallView.h"

#include <algorithm>

#include "commands/updates/UpdatesManager.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "utility/OfType.h"
#include "views/base/Events.h"
#include "views/constraints/AperturePlacementHelper.h"
#include "views/dimensions/ApertureDimensionsHelper.h"
#include "views/dimensions/BlockDimensionsHelper.h"
#include "views/dimensions/DimensionDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/wall/WallViewDrawingLayer.h"
#include "views/wallfloor/EntityHighlightBehavior.h"
#include "views/wallfloor/EntitySelectBehavior2D.h"
#include "views/wallfloor/WallSwitchingBehavior.h"
#include "views/wallfloor/ZoomOffsetBehavior.h"

namespace tessor {

WallView::WallView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter), _drawingLayer(New<WallViewDrawingLayer>("Wall view drawing layer")) {}

Ref<IDrawingLayer2D> WallView::MakeViewDrawingLayer() { return _drawingLayer; }

Tools WallView::GetStaticBehaviors() {
  return {New<EntitySelectBehavior2D>(), New<ZoomOffsetBehavior>(), New<WallSwitchingBehavior>()};
}

Ref<EntityHighlightBehaviorBase> WallView::GetHighlightBehavior() {
  return New<EntityHighlightBehavior>(HighlightTable::ForElevation());
}

void WallView::OnInitialised() {
  _dimensionDrawer = New<DimensionDrawer>(*this);
  _dimensionsOfSelection = _dimensionDrawer->AddLines(DimensionRank::View);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
  // Only the length line is built for a given zoom, so the elements needn't be redrawn.
  AddSubscription(SubscribeTo(*this, ZoomChanged(), [this](float) { _isLengthStale = true; }));
  AddSubscription(SubscribeTo(*this, Framework.SelectionManager->SelectionChanged(), [this] { OnSelectionChanged(); }));
  FollowRoom();
  ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& busEvent) {
    const auto* change = dynamic_cast<const DrawTilesInFloorOrWallView*>(&busEvent);
    if (!change) return;
    // Switching the tiling off marks it as stale too: the next tick then draws an empty list,
    // which removes the tiles.
    _isTilingShown = change->Item;
    _isTilingStale = true;
  });
}

void WallView::FollowRoom() {
  IUpdatesManager& updates = *Framework.UpdatesManager;
  const auto on = [this](auto& event, auto handler) { AddSubscription(SubscribeTo(*this, event, handler)); };
  const auto follow = [&](auto& elements) {
    // Notes elements of other walls as well. `RefreshShapes` passes over those that aren't shown
    // here.
    const auto note = [this](const Ref<ModelObject>& element) { _changedElements.insert(element); };
    AddSubscription(SubscribeToChanges(*this, elements, note));
  };
  follow(updates.Wall());
  follow(updates.RoofBevel());
  follow(updates.Mural());
  follow(updates.Aperture());
  follow(updates.RoomObject());
  on(updates.Wall().Added(), [this](const Ref<tessor::Wall>&) { KeepWallOfRoom(); });
  on(updates.Wall().Removed(), [this](const Ref<tessor::Wall>&) { KeepWallOfRoom(); });
  on(updates.RoomInvalidated(), [this] {
    KeepWallOfRoom();
    // The plane depends on the room as well as on the wall, so noting the wall has everything
    // redrawn even if the same wall stays.
    _changedElements.insert(_wall);
  });
  on(updates.ConstructionFace().Invalidated(), [this](const Ref<ConstructionFace>& face) {
    _isTilingStale = true;  // its tiles may be those of the next wall in line
    if (_wall && face == _wall->FrontFace) _changedElements.insert(_wall);
  });
}

void WallView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

CoordinateSpace2d WallView::GetCoordinateSpace() const {
  const Room& room = Framework.Room();
  if (_wall) return WallExtensions::GetWallFrontFaceCoordinateSpace(*_wall, room);
  // Without a wall, callers still get a valid plane: a level one at the wall height, with x along
  // the room's X axis and y against its Y axis.
  return {Distance3(Distance::Zero, Distance::Zero, room.WallHeight), Float3::UnitX(), -Float3::UnitY()};
}

Distance3 WallView::GetCenter() const {
  // The middle of the area's bounding rectangle, which for a wall with a sloping top differs from
  // the centre of its area.
  const auto bounds = AreaShape(_wall->FrontFace->Area, {}, {}).GetBoundingRect();
  return GetCoordinateSpace().ToGlobalSpace(Distance2::FromMM(bounds.GetCenter()));
}

bool WallView::Shows(const ModelObject& element) const {
  return _wall && RoomExtensions::IsInElevationOf(*_wall, element, Framework.Room());
}

std::vector<Ref<TiledSurfaceRegion>> WallView::GetTiledRegions() const {
  if (!_wall) return {};
  return OfType<TiledSurfaceRegion>(Surfaces::GetRegions(Framework.Room(), _wall->FrontFace));
}

Distance WallView::GetUsualSill(const ConstructiveAperture& opening, Distance height) const {
  if (!_wall) return Distance::Zero;
  const Distance available = AperturableHelper::GetAperturable(_wall)->AperturableHeight();
  // Turns a height above the floor into a distance from the top: a wall height of 2500 and a
  // mounting height of 900 give 1600.
  return Framework.Room().WallHeight -
         AperturePlacementHelper::GetApertureMountingHeight(opening.OpeningType, height, available);
}

void WallView::ChangeWall(Ref<tessor::Wall> newWall) {
  _wall = std::move(newWall);
  // A null wall is noted too. It keeps the set from being empty, so the next tick runs
  // `RefreshShapes`, which then removes the old wall's shapes and its length.
  _changedElements.insert(_wall);
  _isTilingStale = true;
  _wallChanged.Send();
}

// If the shown wall isn't in the room, or none is shown, switches to the room's last wall.
void WallView::KeepWallOfRoom() {
  const auto& walls = Framework.Room().Walls;
  if (_wall && std::ranges::count(walls, _wall)) return;
  // When the last wall goes, this changes to null once. With no wall shown and none in the room it
  // does nothing, so listeners aren't told again.
  if (_wall || !walls.empty()) ChangeWall(walls.empty() ? Ref<tessor::Wall>() : walls.back());
}

void WallView::OnSelectionChanged() {
  // The old lines go at once. Noting the selection below makes the next tick measure the new one,
  // even if none of the elements has changed.
  _dimensionsOfSelection->ClearDimensions();
  const auto selection = Framework.SelectionManager->Selection();
  _changedElements.insert(selection);
  if (!selection || Shows(*selection)) return;
  const auto wall = RoomExtensions::FindWallOf(selection, Framework.Room());
  // An element that belongs to no wall leaves the view as it is.
  if (!wall || wall == _wall) return;
  ChangeWall(wall);
  FrameAll(true);
}

void WallView::OnTick() {
  // The shapes come before the base class's tick, so that it runs with the elevation up to date.
  // Each flag is cleared as it is read, so a mark set during the drawing holds for the next tick.
  if (!_changedElements.empty()) RefreshShapes();
  if (std::exchange(_isLengthStale, false)) _drawingLayer->DrawLength(_wall.get(), Framework.Room(), Zoom());
  if (std::exchange(_isTilingStale, false))
    _drawingLayer->DrawTiling(_isTilingShown ? GetTiledRegions() : std::vector<Ref<TiledSurfaceRegion>>());
  View2DBase::OnTick();
}

void WallView::RefreshShapes() {
  const Room& room = Framework.Room();
  // Emptied before the drawing starts, so that an element noted meanwhile stays for the next tick
  // and isn't lost.
  const auto changed = std::exchange(_changedElements, {});
  const bool hasWallChanged = changed.contains(_wall);
  WallViewDrawingLayer& layer = *_drawingLayer;
  // Must precede every `Refresh`, as the layer projects the elements into this plane.
  layer.Space = GetCoordinateSpace();

  std::vector<Ref<ModelObject>> shown;
  const auto show = [&](const auto& element) {
    shown.push_back(element);
    // The last condition is for elements that come into view without a change of their own, such
    // as a tap whose basin was moved to this wall.
    if (hasWallChanged || changed.contains(element) || !layer.IsDrawn(element)) layer.Refresh(element);
  };
  const auto showThoseAtWall = [&](const auto& elements) {
    for (const auto& element : elements)
      if (Shows(*element)) show(element);
  };
  if (_wall) {
    show(_wall);
    const std::vector<Ref<ModelObject>> boxes = RoomExtensions::GetBoxesAt(room, *_wall);
    std::ranges::for_each(OfType<Mural>(boxes), show);
    std::ranges::for_each(OfType<RoomObject>(boxes), show);
  }
  // Without a wall `Shows` is false for every element, so `shown` stays empty and all shapes are
  // removed below.
  showThoseAtWall(room.RoofBevels);
  showThoseAtWall(room.Apertures);
  layer.RemoveAllBut(shown);
  if (hasWallChanged) layer.DrawLength(_wall.get(), room, Zoom());

  // Has to follow the drawing, because `Measure` returns nothing for an element that isn't drawn.
  // A selection that has left the wall thus loses its lines here.
  if (const auto selection = Framework.SelectionManager->Selection())
    _dimensionsOfSelection->SetDrawnParameters(Measure(selection));
  ToolManager().RefreshHighlight();
}

std::vector<DimensionParameters> WallView::Measure(const Ref<ModelObject>& element) const {
  // Elements are drawn only while a wall is shown, so this check also covers the uses of `_wall`
  // further down.
  if (!_drawingLayer->IsDrawn(element)) return {};
  if (const auto object = As<RoomObject>(element)) return MeasureBox(*object->Position, object->Data->DimensioningType);
  if (const auto mural = As<Mural>(element)) return MeasureBox(*mural->Position, DimensioningType::Sides);
  const auto aperture = As<Aperture>(element);
  // A selected wall or slope gets no lines of its own.
  if (!aperture) return {};
  const Room& room = Framework.Room();
  return ApertureDimensionsHelper::GetWallViewDimensionParameters(
      GetCoordinateSpace(), WallDrawer::GetWallViewTopWallSegment(*_wall, room),
      WallDrawer::GetWallViewLeftWallSegment(*_wall, room), *aperture, room);
}

std::vector<DimensionParameters> WallView::MeasureBox(const BoxObjectPositionInfo& box, DimensioningType type) const {
  const Room& room = Framework.Room();
  return BlockDimensionsHelper::GetWallViewDimensionParameters(
      GetCoordinateSpace(), WallDrawer::GetWallViewTopWallSegment(*_wall, room),
      WallDrawer::GetWallViewLeftWallSegment(*_wall, room), box, type);
}

}  // namespace tessor
