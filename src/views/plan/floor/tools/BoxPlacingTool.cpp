#include "views/plan/floor/tools/BoxPlacingTool.h"

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "views/constraints/Constraint.h"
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
  _walls = RectangularObjectConstraintHelper::ForPlan(room);
  _box->Position->Location = {RoomExtensions::GetTopViewRoomCentroid(room).XY(), _height};
}

void BoxPlacingTool::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  *_box->Position = GetPositionAt(snapped, unsnapped);
  _outline->Change()->Path = Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(Position()));
  ShowDimensions(_dimensions);
}

BoxObjectPositionInfo BoxPlacingTool::GetPositionAt(Distance2 snapped, Distance2 unsnapped) const {
  BoxObjectPositionInfo position = Position();
  position.Location.Z = _height;
  if (const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), unsnapped))
    position.Rotation = WallExtensions::Angle(*wall);
  if (_walls && !FreeMovement) return _walls->CalculateFinalPosition(position, snapped, unsnapped, true);
  position.Location = {snapped, _height};
  return position;
}

std::vector<Distance2> BoxPlacingTool::GetSnappingPoints(const PointEventPosition& pointer) {
  return BoxObjectPositionedItemDrawer::GetTopViewPolygon(
      GetPositionAt(pointer.World2DPosition, pointer.World2DPosition));
}

Ref<IConstraint> BoxPlacingTool::GetConstraint(const PointEventPosition& pointer) {
  if (!_walls) return EmptyConstraint::Instance();
  const Distance2 place = pointer.World2DPosition;
  return _walls->ConstrainSnapping(GetPositionAt(place, place), place);
}

}  // namespace tessor
