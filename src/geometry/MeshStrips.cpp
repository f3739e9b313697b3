// The meshes without an inside: strips along outlines, flat faces, and bands between two outlines.
#include <algorithm>

#include "geometry/MeshBuilder.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineSegment.h"

namespace tessor::MeshBuilder {

namespace {

// Adds the two triangles between a pair of points and the next pair.
void JoinPairs(std::vector<int32_t>& indices, int32_t first, int32_t second, int32_t nextFirst, int32_t nextSecond) {
  // With 0, 1, 2 and 3 this gives the triangles 0-1-2 and 1-3-2. They run through the shared edge
  // 1-2 in opposite directions, so both face the same side; another order of the arguments can
  // turn or cross them.
  indices.insert(indices.end(), {first, second, nextFirst, second, nextSecond, nextFirst});
}

// A triangle strip that is closed to a ring. `pairs` has two points for each corner of an outline, one on each border
// of the strip.
TriangleMesh BuildClosedStrip(std::vector<Float3> pairs) {
  std::vector<int32_t> indices;
  const auto count = static_cast<int32_t>(pairs.size());
  // The step of 2 moves on by one corner of the outline, and the remainder joins the last pair to
  // the first. Three corners make 6 points, so i = 4 joins the points 4 and 5 to 0 and 1.
  for (int32_t i = 0; i < count; i += 2) JoinPairs(indices, i, i + 1, (i + 2) % count, (i + 3) % count);
  return {std::move(pairs), std::move(indices)};
}

// At 5000 mm from the camera this is 5 mm. BuildBorder applies it to both sides of the outline,
// BuildStrokeOnPath to one.
float StripWidth(const Float3& cameraPosition, const Float3& point) { return cameraPosition.DistanceTo(point) / 1000; }

// Both sides handed to Rectangle run from Start to End, one at z1 and one at z2. Swapping the
// heights turns the face round, so for a positive height ExtrudeSegmentZDown faces the other way
// than ExtrudeSegmentZUp.
TriangleMesh BuildWall(const LineSegment& segment, float z1, float z2) {
  return Rectangle({segment.Start, z1}, {segment.End, z1}, {segment.Start, z2}, {segment.End, z2});
}

// Works on a copy and keeps the cyclic order, so the outline still runs the same way round. Of
// equally near points the first is taken.
std::vector<Float3> StartNearestTo(const Float3& point, std::span<const Float3> path) {
  std::vector<Float3> result(path.begin(), path.end());
  auto nearest = std::ranges::min_element(result, {}, [&](const Float3& p) { return p.DistanceTo(point); });
  // If C is the nearest of A, B, C, D, the result is C, D, A, B.
  std::rotate(result.begin(), nearest, result.end());
  return result;
}

}  // namespace

TriangleMesh BuildBorder(std::span<const Float3> path, const Float3& cameraPosition, const Float3& planeNormal) {
  std::vector<Float3> pairs;
  for (const Float3& point : path) {
    // The normal's length counts too: only with length 1 is each half of the strip exactly
    // StripWidth wide.
    const Float3 toSide = planeNormal * StripWidth(cameraPosition, point);
    pairs.insert(pairs.end(), {point + toSide, point - toSide});
  }
  return BuildClosedStrip(std::move(pairs));
}

TriangleMesh BuildStrokeOnPath(const Float3& cameraPosition, std::span<const Float2> path,
                               const CoordinateSpace2d& plane) {
  const std::vector<Float3> inner = plane.ToGlobalSpace(path);
  // The scaled outline only shows which way is outwards at each corner; its distance from the path
  // is normalised away below. Its points must match those of `path` index by index.
  const std::vector<Float3> outer = plane.ToGlobalSpace(PolygonTools::ScalePolygon(path, 10));
  std::vector<Float3> pairs;
  for (size_t i = 0; i < inner.size(); ++i) {
    const Float3 outwards = (outer[i] - inner[i]).Normalize();
    // One border stays on the outline itself and only the other moves, so the strip doesn't cover
    // the inside.
    pairs.insert(pairs.end(), {inner[i], inner[i] + outwards * StripWidth(cameraPosition, inner[i])});
  }
  return BuildClosedStrip(std::move(pairs));
}

TriangleMesh MakeQuadrilateral(const Float3& p1, const Float3& p2, const Float3& p3, const Float3& p4) {
  // The triangles share the diagonal from p1 to p3. Corners that aren't in order round the face
  // would make them overlap.
  return {std::vector{p1, p2, p3, p4}, std::vector<int32_t>{0, 1, 2, 0, 2, 3}};
}

TriangleMesh MakeQuadrilateral(std::span<const Float3> points) {
  // Points after the fourth are ignored.
  if (points.size() < 4) throw IndexOutOfRangeError();
  return MakeQuadrilateral(points[0], points[1], points[2], points[3]);
}

TriangleMesh Rectangle(std::span<const Float3> points) {
  if (points.size() != 4) throw ArgumentError("A rectangle has four corners.", "points");
  // The last two corners change places because the other overload wants its second side to run
  // like the first: A, B, C, D round the rectangle become the sides A to B and D to C.
  return Rectangle(points[0], points[1], points[3], points[2]);
}

TriangleMesh Rectangle(const Float3& p1, const Float3& p2, const Float3& p3, const Float3& p4) {
  // The diagonal runs from p1 to p4, since p3 lies next to p1 here. The face points the same way
  // as MakeQuadrilateral(p1, p2, p4, p3).
  return {std::vector{p1, p2, p3, p4}, std::vector<int32_t>{0, 3, 2, 0, 1, 3}};
}

TriangleMesh ExtrudeSegment(const Float3& start, const Float3& end, const Float3& direction, float length) {
  const Float3 way = direction * length;
  // The corners go out along one end of the line and back along the other. A negative length, or
  // swapped ends, turns the face round.
  return MakeQuadrilateral(start, start + way, end + way, end);
}

TriangleMesh ExtrudePolygon(std::span<const Float3> polygon, const Float3& direction, float length) {
  std::vector<TriangleMesh> sides;
  sides.reserve(polygon.size());
  // The last side leads back to the first corner: a triangle gives the sides 0-1, 1-2 and 2-0.
  for (size_t i = 0; i < polygon.size(); ++i)
    sides.push_back(ExtrudeSegment(polygon[i], polygon[(i + 1) % polygon.size()], direction, length));
  return TriangleMesh::Combine(sides);
}

TriangleMesh ExtrudeSegmentZUp(const LineSegment& segment, float height) { return BuildWall(segment, 0, height); }
TriangleMesh ExtrudeSegmentZDown(const LineSegment& segment, float height) { return BuildWall(segment, 0, -height); }
TriangleMesh ExtrudeSegmentZTopDown(const LineSegment& segment, float height) {
  return BuildWall(segment, -height / 2, height / 2);
}

TriangleMesh ExtrudeSegments(std::span<const LineSegment> segments, float height) {
  std::vector<TriangleMesh> walls;
  for (const LineSegment& segment : segments) walls.push_back(ExtrudeSegmentZTopDown(segment, height));
  return TriangleMesh::Combine(walls);
}

TriangleMesh BuildPassBetweenTwoPolygons(std::span<const Float3> polygon1, std::span<const Float3> polygon2) {
  // Fewer than two corners have no side to join. This also guards the access to polygon1[0].
  if (polygon1.size() < 2 || polygon2.size() < 2) return {};
  const std::vector<Float3> partners = StartNearestTo(polygon1[0], polygon2);
  std::vector<Float3> points;
  std::vector<int32_t> indices;
  // Each side gets four points of its own, so a corner is stored once for each side that meets
  // there. Four corners make 16 points and 24 indices.
  for (size_t i = 0; i < polygon1.size(); ++i) {
    const size_t next = (i + 1) % polygon1.size();
    const auto first = static_cast<int32_t>(points.size());
    // The points must go in as outline, partner, next outline, next partner, because JoinPairs
    // below counts on that order. The remainder keeps the partner's index within polygon2.
    for (size_t corner : {i, next}) points.insert(points.end(), {polygon1[corner], partners[corner % partners.size()]});
    JoinPairs(indices, first, first + 1, first + 2, first + 3);
  }
  return {std::move(points), std::move(indices)};
}

TriangleMesh FillMeshBetweenTwoPolygons(std::span<const Float3> firstPath, std::span<const Float3> secondPath) {
  if (firstPath.size() < 2 || secondPath.size() < 2) return {};
  std::vector<Float3> points(firstPath.begin(), firstPath.end());
  // Repeating the first point at the end closes the path without remainders in the loop. With 4
  // and 3 points, the first path takes the indices 0 to 4 and the second 5 to 8, so firstEnd is 4
  // and secondEnd is 8.
  points.push_back(firstPath[0]);
  const auto firstEnd = static_cast<int32_t>(points.size()) - 1;
  for (const Float3& point : StartNearestTo(firstPath[0], secondPath)) points.push_back(point);
  points.push_back(points[firstEnd + 1]);
  const auto secondEnd = static_cast<int32_t>(points.size()) - 1;

  // Each triangle advances along whichever path keeps the current points of the two paths closer together.
  std::vector<int32_t> indices;
  // Each round advances exactly one path by one point, so the loop ends after as many triangles as
  // both paths have points: 4 and 3 give 7.
  for (int32_t first = 0, second = firstEnd + 1; first < firstEnd || second < secondEnd;) {
    // The tests for the ends come before the distances, so neither path is read past its closing
    // point. At equal distances the second path advances.
    const bool isFirstNext =
        second == secondEnd || (first < firstEnd && points[first + 1].DistanceTo(points[second]) <
                                                        points[first].DistanceTo(points[second + 1]));
    // The triangle needs the old positions, so it is added before either one advances. Both kinds
    // of triangle keep the same winding.
    indices.insert(indices.end(), {first, second, isFirstNext ? first + 1 : second + 1});
    ++(isFirstNext ? first : second);
  }
  return {std::move(points), std::move(indices)};
}

TriangleMesh BuildMeshOnPathWithForm(std::span<const Float2> form, std::span<const Float3> path) {
  std::vector<Float3> points;
  std::vector<int32_t> indices;
  const size_t corners = form.size(), count = path.size();
  for (size_t i = 0; i < count; ++i) {
    // Adding `count` before taking 1 away keeps the unsigned index from wrapping below 0 at the
    // first corner.
    const Float3 back = path[(i + count - 1) % count] - path[i], ahead = path[(i + 1) % count] - path[i];
    // x points between the two neighbours and halves the angle only where both sides are equally
    // long. y is perpendicular to both sides.
    const Float3 x = (back + ahead).Normalize(), y = Float3::Cross(ahead, back).Normalize();
    for (const Float2& corner : form) points.push_back(path[i] + x * corner.X + y * corner.Y);
    for (size_t j = 0; j < corners; ++j) {
      // Every corner of the path owns a block of `corners` points. With a profile of 4 and a path
      // of 3, the last block starts at 8 and is joined to the one at 0. Indices may name points
      // that a later round adds.
      const size_t nextJ = (j + 1) % corners, here = i * corners, next = (i + 1) % count * corners;
      JoinPairs(indices, int32_t(here + j), int32_t(here + nextJ), int32_t(next + j), int32_t(next + nextJ));
    }
  }
  return {std::move(points), std::move(indices)};
}

}  // namespace tessor::MeshBuilder
