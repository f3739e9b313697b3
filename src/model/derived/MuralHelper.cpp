/*
 * Works out the plan shape of corner murals and the silhouettes of murals in general. A corner
 * mural's size is first cut to the lengths of the room's two sides, the resulting legs span a
 * triangle at the knot, and its sides are searched for the one facing the room. Silhouettes are
 * joined from the mural's faces, so those need their areas and planes set beforehand.
 */
#include "model/derived/MuralHelper.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/WallTools.h"

namespace tessor::MuralHelper {
namespace {

// From a corner along one of its two walls, and on along those in line with it, up to where the side of the room ends.
Distance GetLengthOfSide(const WallKnot2& corner, Ref<Wall> wall) {
  Distance length = WallExtensions::Length(*wall);
  auto knot = As<WallKnot2>(WallTools::GetAnotherKnot(*wall, corner));
  // The walk ends at a corner that turns, at a knot that is no WallKnot2, or back at the starting
  // corner; without that last test a closed run of straight knots would loop forever. Walls of
  // 2000 and 1500 mm in line give 3500 mm.
  while (knot && knot.get() != &corner && WallTools::IsStraight(*knot)) {
    wall = WallTools::GetAnotherWall(*knot, *wall);
    length += WallExtensions::Length(*wall);
    knot = As<WallKnot2>(WallTools::GetAnotherKnot(*wall, *knot));
  }
  return length;
}

}  // namespace

std::vector<LineSegment> GetSideSegments(const Area& muralShape) {
  using Geom2D::PathIteratorSeg;
  std::vector<LineSegment> sides;
  Float2 first, last;
  const auto goTo = [&](Float2 point) {
    // Closing a path that has already returned to its start would otherwise add a side of zero
    // length.
    if (point != last) sides.emplace_back(last, point);
    last = point;
  };
  for (const auto path = muralShape.GetPathIterator(nullptr); !path->IsDone(); path->Next()) {
    double coords[6] = {};
    const PathIteratorSeg kind = path->CurrentSegment(coords);
    const Float2 point{float(coords[0]), float(coords[1])};
    if (kind == PathIteratorSeg::MoveTo)
      first = last = point;
    else if (kind == PathIteratorSeg::LineTo)
      goTo(point);
    else if (kind == PathIteratorSeg::Close)
      goTo(first);
    else
      throw NotImplementedError("Murals have straight sides.");
  }
  return sides;
}

Float2 GetCornerLegs(const CornerMural& mural, const WallKnot2& corner) {
  const Distance before = GetLengthOfSide(corner, corner.PreviousWall);
  const Distance after = GetLengthOfSide(corner, corner.NextWall);
  const Distance3 size = mural.Position->Scale;
  // A size of 1000 mm on a side of 700 mm gives a leg of 700 mm.
  return Distance2(std::min(size.X, before), std::min(size.Y, after)).ToMM();
}

CornerOutline GetCornerOutline(const CornerMural& mural, const WallKnot2& corner) {
  const Float2 knot = corner.Location.ToNativeUnits(), legs = GetCornerLegs(mural, corner);
  // The previous wall runs towards the knot, hence the minus. With the knot at (0, 0), wall
  // directions (1, 0) and (0, 1), and legs of 800 and 600, the points are (0, 0), (-800, 0) and
  // (0, 600), and the center is (-400, 300).
  const Float2 points[] = {knot, knot - WallTools::GetDirection(*corner.PreviousWall.Get()) * legs.X,
                           knot + WallTools::GetDirection(*corner.NextWall.Get()) * legs.Y};
  const Float2 center = BoundingBoxN<Float2>::FromPoints(points).GetCenter();
  const Area triangle = WallTools::IsStraight(corner)
                            ? Area()
                            : Geom2D::AreaTools::FromPolygonPoints(points).Translate(-center.X, -center.Y);

  const std::vector<LineSegment> sides = GetSideSegments(triangle);
  // Both legs touch the knot, so their nearer ends are about 0 away from it, while the front
  // side's nearer end is a whole leg away: 600 for legs of 800 and 600. An empty triangle has no
  // sides, which makes the index 0.
  const auto front = std::ranges::max_element(sides, {}, [&](const LineSegment& side) {
    return std::min(side.Start.DistanceTo(knot - center), side.End.DistanceTo(knot - center));
  });
  return {center, triangle, size_t(front - sides.begin())};
}

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count) {
  std::vector<Ref<ConstructionFace>> faces(count);
  for (Ref<ConstructionFace>& face : faces) face = New<ConstructionFace>(mural, true);
  return faces;
}

bool HasCasing(const ModelObject& object, const Room& room) {
  return !BindingExtensions::GetBoundChildren<SanitaryMural>(object, room).empty();
}

Area GetDrawableArea(const Mural& mural, const CoordinateSpace2d& plane) {
  constexpr double SmallestVisible = 1;  // mm²; a face that projects to less is seen edge-on
  Area joined;
  for (const Ref<ConstructionFace>& face : mural.AllFaces()) {
    const CoordinateSpace2d source = face->CoordinateSpace.value_or(CoordinateSpace2d());
    const Area seen = Geom2D::AreaTools::ReprojectAreaOnTarget(face->Area, source, plane);
    // The limit applies to each face by itself; an upright face, for example, projects to almost
    // nothing in the floor view and is left out.
    if (seen.CalculateArea() > SmallestVisible) joined.Add(seen);
  }
  return joined;
}

Area GetFloorViewDrawableArea(const Mural& mural) { return GetDrawableArea(mural, CoordinateSpace2d::XYSpace()); }

}  // namespace tessor::MuralHelper
