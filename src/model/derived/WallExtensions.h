#pragma once
#include <optional>
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineN.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

// What follows from a wall's knots and thickness. The line from knot to knot is the wall's inner side, where the room
// is; the body lies to the right of it, with y up. Native units are mm. The wall's neighbours in its chain are found by
// model/room/WallChain.h, and the outlines of its faces, which depend on the whole room, by WallHelper.h.
namespace tessor {

struct BoxObjectPositionInfo;
struct Room;
struct Wall;
struct WallKnot;

namespace WallExtensions {

tessor::Angle Angle(const Wall& wall);
Distance Length(const Wall& wall);
// Where the wall would end if it were that long.
Distance2 EndKnotLocationForLength(const Wall& wall, Distance length);

LineSegment GetInternalSegmentInNativeUnits(const Wall& wall);
// The wall's outer side, mitred with its neighbours.
LineSegment GetExternalSegmentInNativeUnits(const Wall& wall);
// The endless lines on which the two sides lie. They raise an UnknownAlgorithmProblemException for a wall without a
// length.
LineN<Float2> GetInternalLineNative(const Wall& wall);
// The centre of the wall's body, ignoring its mitred corners.
Float2 GetCenterInNativeUnits(const Wall& wall);

// The distance from the wall's inner side.
Distance DistanceTo(const Wall& wall, Distance2 point);
Distance DistanceTo(const Wall& wall, const BoxObjectPositionInfo& position);
// The distance from the line halfway between the wall's inner and outer side.
Distance DistanceFromMidLineTo(const Wall& wall, Distance2 point);

// The walls joined to this wall; the neighbour at StartKnot comes first.
std::vector<Ref<Wall>> GetNeighborWalls(const Wall& wall);

// Where a knot goes when the wall is dragged by delta and keeps its angle: along the neighbouring wall, or square to
// the wall at an open end. Returns nullopt if the neighbour is in line with the wall.
std::optional<Distance2> GetOrthogonalMove(const Wall& wall, const WallKnot& movingKnot, Distance2 delta);

// The planes of the faces, each with its normal out of the body. Front and back start at the upper left corner as one
// sees it, with y down.
CoordinateSpace2d GetWallFrontFaceCoordinateSpace(const Wall& wall, const Room& room);
CoordinateSpace2d GetWallBackFaceCoordinateSpace(const Wall& wall, const Room& room);

// Not used by the planner:
LineN<Float2> GetExternalLine(const Wall& wall);
CoordinateSpace2d GetWallTopFaceCoordinateSpace(const Wall& wall, const Room& room);
CoordinateSpace2d GetWallBottomFaceCoordinateSpace(const Wall& wall, const Room& room);

}  // namespace WallExtensions

}  // namespace tessor
