/*
 * Connects a tool to the snapping factories for floor tiles and wall offset lines, and supplies
 * the matching points of the object. Both halves share `IsCenteredOnTiles`, so the lines and the
 * points agree on whether the middle or the outline counts.
 */
#include "views/plan/floor/tools/ObjectSnapping.h"

#include <algorithm>

#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "views/base/ToolBehavior.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {
namespace {

std::vector<Ref<TiledSurfaceRegion>> GetTiles(const Room& room) {
  return ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*room.Floor->Face);
}

// The middle must lie within the final area of some tiled region of the floor; overlapping a
// region with a corner is not enough.
bool IsCenteredOnTiles(const RoomObject& object, const BoxObjectPositionInfo& position, const Room& room) {
  if (!IsLaidOutByMiddle(*object.Data)) return false;
  const Float2 middle = position.Location.XY().ToMM();
  return std::ranges::any_of(GetTiles(room), [&](const Ref<TiledSurfaceRegion>& region) {
    return region->FinalArea.Contains(middle.X, middle.Y);
  });
}

}  // namespace

void ObjectSnapping::Register(ToolBehavior2D& tool, const std::function<Ref<RoomObject>()>& getObject) {
  // `getObject` is copied into the lambdas and outlives this call, but the tool is held by
  // reference, so it must live as long as its factories.
  const auto getTiles = [&tool, getObject] {
    return getObject() ? GetTiles(tool.Context().Room()) : std::vector<Ref<TiledSurfaceRegion>>();
  };
  const auto getMiddle = [getObject] {
    const auto object = getObject();
    return object ? object->Position->Location.XY().ToMM() : Float2();
  };
  // Looks only at how the object is dimensioned, while `isCentered` below also requires it to
  // stand on tiles.
  const auto usesMiddles = [getObject] {
    const auto object = getObject();
    return object && IsLaidOutByMiddle(*object->Data);
  };
  for (const auto& factory : TileSnappingFactories(getTiles, getMiddle, usesMiddles)) tool.RegisterSnapping(factory);

  const auto getOutline = [getObject] {
    return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(*getObject()->Position));
  };
  const auto isCentered = [&tool, getObject] {
    const auto object = getObject();
    return object && IsCenteredOnTiles(*object, *object->Position, tool.Context().Room());
  };
  tool.RegisterSnapping(
      WallOffsetLinesSnappingFactory([&tool] { return tool.Context().Room().Walls; }, getOutline, isCentered));
}

std::vector<Distance2> ObjectSnapping::GetPoints(const RoomObject& object, const BoxObjectPositionInfo& position,
                                                 const Room& room) {
  // Judged at the given position and not at the object's own, as the caller asks about a place to
  // which the object has yet to move.
  if (IsCenteredOnTiles(object, position, room)) return {position.Location.XY()};
  return BoxObjectPositionedItemDrawer::GetTopViewPolygon(position);
}

}  // namespace tessor
