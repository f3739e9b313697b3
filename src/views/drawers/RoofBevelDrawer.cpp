/*
 * Builds a roof slope's face as a quadrilateral on one side line of the wall that carries it. Each
 * public function first finds that wall, then passes a different side line to the same
 * construction, so the two results are shifted alike and differ only in the line they start from.
 */
#include "views/drawers/RoofBevelDrawer.h"

#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "utility/Errors.h"

namespace tessor::RoofBevelDrawer {

namespace {

Ref<Wall> GetWall(const RoofBevel& bevel, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(bevel, room);
  // Without a parent binding the wall stays null, as it does if the binding's parent belongs to
  // something other than a wall; both cases end in the error below.
  const Ref<Wall> wall = binding ? As<Wall>(binding->Parent->DataModelParent()) : Ref<Wall>();
  if (!wall) throw InvalidOperationError("The roof slope stands on no wall.");
  return wall;
}

// The slope's face above `side`, which is the inner or the outer side of the wall.
std::vector<Distance3> GetFace(const RoofBevel& bevel, const Room& room, const Wall& wall, const LineSegment& side) {
  const Float3 intoRoom = WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room).Normal;
  // Only the upper corners get this shift, so the lower edge stays on the side line.
  const Distance3 depth = Distance3::FromMM(intoRoom * bevel.Depth().ToMM());
  const Distance2 start = Distance2::FromMM(side.Start), end = Distance2::FromMM(side.End);
  const Distance foot = bevel.GetMountingHeight(room.WallHeight);
  return {
      {start, foot}, Distance3(start, room.WallHeight) + depth, Distance3(end, room.WallHeight) + depth, {end, foot}};
}

}  // namespace

std::vector<Distance3> GetFrontFacePolygon(const RoofBevel& bevel, const Room& room) {
  const Ref<Wall> wall = GetWall(bevel, room);
  return GetFace(bevel, room, *wall, WallExtensions::GetInternalSegmentInNativeUnits(*wall));
}

std::vector<Distance3> GetBackFacePolygon(const RoofBevel& bevel, const Room& room) {
  const Ref<Wall> wall = GetWall(bevel, room);
  return GetFace(bevel, room, *wall, GetOuterSide(*wall));
}

}  // namespace tessor::RoofBevelDrawer
