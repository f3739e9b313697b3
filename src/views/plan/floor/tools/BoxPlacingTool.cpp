#include "views/plan/floor/tools/BoxPlacingTool.h"

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "views/constraints/Constraint.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

BoxPlacingTool::BoxPlacingTool(const Ref<IBoxPositionedItem>& box, const RectangularDimensionShape& dimensions,
                               const Ref<UiAdapterShape<PolygonShape>>& outline)
    : PlacingTool(true), _box(box), _height(box->Position->Location.Z), _dimensions(dimensions), _outline(outline) {
  Preview->AddItem(_outline);
  RegisterSnapping(WallSnappingFactory([this] { return Context().Room().Walls; }));
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] { return GetMuralsToSnapTo(Context().Room()); }));
}

void BoxPlacingTool::OnActivate() {
  PlacingTool::OnActivate();
  const Room& room = Context().Room();
  _space.emplace(room, As<Mural>(_box) ? Roof::Cuts : Roof::Holds);
  const Distance2 middle = RoomExtensions::GetTopViewRoomCentroid(room).XY();
  _box->Position->Location = {middle, _height};
  *_box->Position = GetPositionAt(middle, middle);
}

void BoxPlacingTool::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  *_box->Position = GetPositionAt(snapped, unsnapped);
  _outline->Change()->Path = Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(Position()));
  ShowDimensions(_dimensions);
}

std::optional<RectangularObjectConstraintHelper> BoxPlacingTool::GetWalls(Distance2 place, Angle rotation) const {
  if (!_space || FreeMovement) return std::nullopt;
  const std::vector<Distance2> outline = _space->GetOutline({{place, _height}, rotation, Position().Scale});
  if (outline.empty()) return std::nullopt;
  return RectangularObjectConstraintHelper(outline, CoordinateSpace2d::XYSpace());
}

BoxObjectPositionInfo BoxPlacingTool::GetPositionAt(Distance2 snapped, Distance2 unsnapped) const {
  BoxObjectPositionInfo position = Position();
  position.Location.Z = _height;
  if (const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), unsnapped))
    position.Rotation = WallExtensions::Angle(*wall);
  if (const auto walls = GetWalls(unsnapped, position.Rotation))
    return _space->HoldHeight(walls->CalculateFinalPosition(position, snapped, unsnapped, true));
  position.Location = {snapped, _height};
  return position;
}

std::vector<Distance2> BoxPlacingTool::GetSnappingPoints(const PointEventPosition& pointer) {
  return BoxObjectPositionedItemDrawer::GetTopViewPolygon(
      GetPositionAt(pointer.World2DPosition, pointer.World2DPosition));
}

Ref<IConstraint> BoxPlacingTool::GetConstraint(const PointEventPosition& pointer) {
  const Distance2 place = pointer.World2DPosition;
  const BoxObjectPositionInfo box = GetPositionAt(place, place);
  const auto walls = GetWalls(place, box.Rotation);
  return walls ? walls->ConstrainSnapping(box, place) : EmptyConstraint::Instance();
}

}  // namespace tessor
