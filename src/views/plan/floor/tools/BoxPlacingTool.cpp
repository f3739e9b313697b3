/*
 * Carries a preview box with the pointer and looks for a place for it in the room at each move.
 * The pointer's position goes through FindPosition, the result is written into the box itself, and
 * the outline and the dimensions are then brought up to date. The snapping points and the
 * constraint come from the same search, so that snapping works on the box where it would stand.
 * Place acts on the outcome of the last move.
 */
#include "views/plan/floor/tools/BoxPlacingTool.h"

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "views/base/Events.h"
#include "views/constraints/Constraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

// `_wanted` is a copy, because each move overwrites the box's own position, and the size and
// height that were asked for must outlast that.
BoxPlacingTool::BoxPlacingTool(const Ref<IBoxPositionedItem>& box, const RectangularDimensionShape& dimensions,
                               const Ref<UiAdapterShape<PolygonShape>>& outline)
    : PlacingTool(true), _box(box), _wanted(*box->Position), _dimensions(dimensions), _outline(outline) {
  Preview->AddItem(_outline);
  RegisterSnapping(WallSnappingFactory([this] { return Context().Room().Walls; }));
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] { return GetMuralsToSnapTo(Context().Room()); }));
}

void BoxPlacingTool::OnActivate() {
  PlacingTool::OnActivate();
  const Distance2 middle = RoomExtensions::GetTopViewRoomCentroid(Context().Room()).XY();
  MoveBox(middle, middle);
}

void BoxPlacingTool::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  MoveBox(snapped, unsnapped);
  _outline->Change()->Path = Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(Position()));
  ShowDimensions(_dimensions);
}

// Asked for each time, as undo can change the room while the tool is in hand.
BoxSpace BoxPlacingTool::GetSpace() const {
  return BoxSpace(Context().Room(), As<Mural>(_box) ? Roof::Cuts : Roof::Stops);
}

// A box that fits nowhere is shown at the pointer.
void BoxPlacingTool::MoveBox(Distance2 snapped, Distance2 unsnapped) {
  const auto position = FindPosition(snapped, unsnapped);
  _fits = position.has_value();
  *_box->Position =
      position.value_or(BoxObjectPositionInfo{{unsnapped, _wanted.Location.Z}, Position().Rotation, _wanted.Scale});
}

// The search starts from the unsnapped point, and the snap offset is added to the place that it
// finds. With the pointer at x = 1000, snapped to 1040, and a place found at 1200, the box lands
// at 1240. The height is then set back to the wanted one and clamped for the new place.
std::optional<BoxObjectPositionInfo> BoxPlacingTool::FindPosition(Distance2 snapped, Distance2 unsnapped) const {
  BoxObjectPositionInfo wanted = _wanted;
  wanted.Location = {unsnapped, _wanted.Location.Z};
  wanted.Rotation = Position().Rotation;
  // Free movement skips the search: the box goes to the snapped point, turned like the nearest
  // wall, whether it fits or not. Without a wall it keeps its rotation.
  if (FreeMovement.IsChosen()) {
    if (const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), unsnapped))
      wanted.Rotation = WallExtensions::Angle(*wall);
    wanted.Location = {snapped, _wanted.Location.Z};
    return wanted;
  }
  const BoxSpace space = GetSpace();
  auto position = BoxPlacing::FindPlace(Context().Room(), space, wanted);
  if (!position) return position;
  position->Location = {position->Location.XY() + snapped - unsnapped, _wanted.Location.Z};
  return space.ClampHeight(*position);
}

std::vector<Distance2> BoxPlacingTool::GetSnappingPoints(const PointEventPosition& pointer) {
  // Passing the same point twice makes the snap offset zero.
  const auto position = FindPosition(pointer.World2DPosition, pointer.World2DPosition);
  return position ? BoxObjectPositionedItemDrawer::GetTopViewPolygon(*position) : std::vector<Distance2>();
}

Ref<IConstraint> BoxPlacingTool::GetConstraint(const PointEventPosition& pointer) {
  const Distance2 place = pointer.World2DPosition;
  auto onFloor = FreeMovement.IsChosen() ? std::optional<BoxObjectPositionInfo>() : FindPosition(place, place);
  if (!onFloor) return EmptyConstraint::Instance();
  // Z is the middle of the box, so this stands it on the floor: a height of 800 gives 400.
  onFloor->Location.Z = onFloor->Scale.Z / 2;
  return GetSpace().ConstrainSnapping(*onFloor, place);
}

// With free movement the box is created where it is, even if the last search failed.
bool BoxPlacingTool::Place() {
  const bool isRefused = !_fits && !FreeMovement.IsChosen();
  if (isRefused)
    PushEvent(NoRoomEvent());
  else
    Create();
  return !isRefused;
}

}  // namespace tessor
