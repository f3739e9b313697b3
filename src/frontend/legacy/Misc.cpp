/*
 * Computes areas, projections, containment tests and mesh changes from plain points, without any
 * state between calls. The polygon functions share one walk over the sides, and the distance and
 * projection functions all rest on ProjectOnVectorVal. SplitTriangle combines Crossing, which
 * finds where the sides meet the plane, with Triangulate, which fills the four-cornered part.
 * Triangulate in turn uses SameSide to put its corners in order.
 */
#include "frontend/legacy/Misc.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>

#include "frontend/legacy/HelperOld.h"

namespace tessor::ReferenceCode {
namespace {

// Calls `add(point, next point, their cross product)` for each side.
template <class Add>
void ForEachSide(std::span<const Float2> polygon, Add add) {
  // The modulo joins the last point to the first, so callers must not repeat the first point at
  // the end.
  for (std::size_t i = 0; i < polygon.size(); ++i) {
    const Float2 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
    add(a, b, Float2::ScalarCross(a, b));
  }
}

// The point where the segment from a to b crosses the plane, if it does so between its ends.
std::optional<Float3> Crossing(const Float3& a, const Float3& b, const Plane& plane) {
  const Float3 way = b - a;
  const float approach = Float3::Dot(plane.Normal, way);
  if (approach == 0) return {};
  const float share = (plane.D - Float3::Dot(plane.Normal, a)) / approach;
  // Strict limits leave out the ends, so a plane through a corner gets no hit there, and
  // SplitTriangle then returns nothing.
  if (!(share > 0 && share < 1)) return {};
  return a + way * share;
}

}  // namespace

// Keeps the fraction of a full turn: 450 is 1.25 turns and gives 90. Exactly 360 stays 360, but
// 720 gives 0.
float Misc::NormalizeAngle(float angle) {
  if (!(angle < 0 || angle > 360)) return angle;
  const float turns = std::abs(angle / 360);
  return (turns - std::trunc(turns)) * 360;
}

// The factors are in the opposite order to the usual (b - a) x (c - a), so counterclockwise points
// in the XY plane give a normal along -Z.
Float3 Misc::BuildNormal(const Float3& a, const Float3& b, const Float3& c) {
  return Float3::Cross(c - a, b - a).Normalize();
}

float Misc::Max(const Float3& v) { return std::max({v.X, v.Y, v.Z}); }
float Misc::Min(const Float3& v) { return std::min({v.X, v.Y, v.Z}); }

float Misc::Compute2DPolygonArea(std::span<const Float2> polygon) {
  float doubled = 0;
  ForEachSide(polygon, [&](const Float2&, const Float2&, float cross) { doubled += cross; });
  return doubled / 2;
}

// Weights each side by its cross product. The signed area cancels the sign for clockwise points;
// it must not be 0.
Float2 Misc::Compute2DPolygonCentroid(std::span<const Float2> polygon) {
  Float2 sum;
  ForEachSide(polygon, [&](const Float2& a, const Float2& b, float cross) { sum += (a + b) * cross; });
  return sum / (6 * Compute2DPolygonArea(polygon));
}

float Misc::DistanceToVector(const Float3& point, const Float3& a, const Float3& b, bool clamp) {
  float along = ProjectOnVectorValAB(point, a, b);
  // For a segment from (0, 0, 0) to (10, 0, 0) and the point (13, 4, 0), `along` drops from 13 to
  // 10, and the distance becomes 5 instead of 4.
  if (clamp) along = std::clamp(along, 0.f, (b - a).Length());
  return (point - (a + (b - a).Normalize() * along)).Length();
}

Float3 Misc::ProjectOnVector(const Float3& point, const Float3& vertex, const Float3& direction) {
  return vertex + direction * ProjectOnVectorVal(point, vertex, direction);
}

// The result is a length only if `direction` has length 1, which ProjectOnVectorValAB ensures by
// normalizing.
float Misc::ProjectOnVectorVal(const Float3& point, const Float3& vertex, const Float3& direction) {
  return Float3::Dot(direction, point - vertex);
}

float Misc::ProjectOnVectorValAB(const Float3& point, const Float3& a, const Float3& b) {
  return ProjectOnVectorVal(point, a, (b - a).Normalize());
}

int Misc::IntegerDivisionRoundUp(int dividend, int divisor) {
  if (divisor == 0) throw ArgumentError("Nothing can be divided by zero.");
  if (divisor == -1 && dividend == std::numeric_limits<int>::min()) throw ArgumentError("The quotient is too large.");
  const bool isPositive = (dividend > 0) == (divisor > 0);
  // Division truncates towards zero, which already rounds negative quotients up: 7 / 2 needs the
  // extra 1 to give 4, while -7 / 2 is -3 as it stands.
  return dividend / divisor + (dividend % divisor != 0 && isPositive);
}

bool Misc::IsOverlapping1D(float minA, float maxA, float minB, float maxB) {
  return minA < minB ? !(maxA < minB) : !(maxB < minA);
}

bool Misc::IsPointInCircle2d(const Float2& point, const Float2& center, float radius) {
  return (point - center).LengthSquared() < radius * radius;
}

bool Misc::IsPointInTriangle2d(const Float2& point, const Float2& a, const Float2& b, const Float2& c) {
  // The point is inside if it lies on the same side of all three edges. Accepting either sign
  // makes the winding irrelevant.
  const float sides[] = {Float2::ScalarCross(a - c, point - c), Float2::ScalarCross(b - a, point - a),
                         Float2::ScalarCross(c - b, point - b)};
  return std::ranges::all_of(sides, [](float side) { return side <= 0; }) ||
         std::ranges::all_of(sides, [](float side) { return side >= 0; });
}

bool Misc::IsPointInQuad2d(const Float2& point, const Float2& a, const Float2& b, const Float2& c, const Float2& d) {
  return IsPointInTriangle2d(point, a, b, d) || IsPointInTriangle2d(point, b, c, d);
}

bool Misc::IsPointInTriangle(const Float3& point, const Float3& a, const Float3& b, const Float3& c) {
  // Solves point = a + u * (c - a) + w * (b - a). An offset from the triangle's plane doesn't
  // affect the result. Edges through a count as inside, the edge from b to c doesn't.
  const Float3 e0 = c - a, e1 = b - a, e2 = point - a;
  const float d00 = Float3::Dot(e0, e0), d01 = Float3::Dot(e0, e1), d02 = Float3::Dot(e0, e2);
  const float d11 = Float3::Dot(e1, e1), d12 = Float3::Dot(e1, e2);
  const float scale = 1 / (d00 * d11 - d01 * d01);
  const float u = (d11 * d02 - d01 * d12) * scale, w = (d00 * d12 - d01 * d02) * scale;
  return u >= 0 && w >= 0 && u + w < 1;
}

bool Misc::NearlyEqual(float a, float b, float epsilon) {
  if (a == b) return true;
  if (a == 0 || b == 0) return false;
  return std::abs(a - b) / (std::abs(a) + std::abs(b)) < epsilon;
}

bool Misc::WhithinTollerance(float a, float b, float tolerance) { return a - tolerance <= b && b <= a + tolerance; }

bool Misc::SameSide(const Float3& a, const Float3& b, const Float3& compared, const Float3& tested) {
  return Float3::Dot(Float3::Cross(b - a, compared - a), Float3::Cross(b - a, tested - a)) >= 0;
}

bool Misc::SameSide(const Float2& a, const Float2& b, const Float2& compared, const Float2& tested) {
  return SameSide(Float3(a, 0), Float3(b, 0), Float3(compared, 0), Float3(tested, 0));
}

void Misc::RemoveColinearVertices(std::vector<Float3>& vertices) {
  for (std::size_t i = 0; i + 2 < vertices.size();) {
    const Float3 next = (vertices[i + 1] - vertices[i]).Normalize(), last = (vertices[i + 2] - vertices[i]).Normalize();
    // The limit corresponds to about 0.08 degrees. After a removal `i` stays, so that the next
    // point is tested from the same start.
    if (Float3::Dot(next, last) > 0.999999f) {
      vertices.erase(vertices.begin() + std::ptrdiff_t(i) + 1);
    } else {
      ++i;
    }
  }
}

// Swaps corners until a-b and a-d are sides and not diagonals, so that a, b, c, d runs around the
// outline and a-c can divide it. This assumes a flat, convex quad. The parameters are copies, so
// the caller's corners keep their order.
std::vector<Float3> Misc::Triangulate(Float3 a, Float3 b, Float3 c, Float3 d) {
  if (!SameSide(a, b, c, d)) HelperOld::Swap(a, d);
  if (!SameSide(a, d, b, c)) HelperOld::Swap(a, b);
  return {a, b, c, a, c, d};
}

std::optional<Misc::SplitParts> Misc::SplitTriangle(const Float3& a, const Float3& b, const Float3& c,
                                                    const Plane& plane) {
  const std::array corners{a, b, c};
  std::vector<Float3> hits;
  for (std::size_t i = 0; i < 3; ++i)
    if (const auto hit = Crossing(corners[i], corners[(i + 1) % 3], plane)) hits.push_back(*hit);
  if (hits.size() != 2) return {};

  SplitParts parts;
  for (const Float3& corner : corners) (plane.IsFront(corner) ? parts.Front : parts.Back).push_back(corner);
  // With both lists filled, one holds a single corner and the other two, which the accesses to
  // `pair` below rely on.
  if (parts.Front.empty() || parts.Back.empty()) return {};
  auto& single = parts.Front.size() == 1 ? parts.Front : parts.Back;
  auto& pair = parts.Front.size() == 1 ? parts.Back : parts.Front;
  single.insert(single.end(), hits.begin(), hits.end());
  pair = Triangulate(hits[0], hits[1], pair[0], pair[1]);
  return parts;
}

void Misc::ExtrudePlanarMesh(std::vector<Float3>& vertices, std::vector<int>& indices, std::vector<Float3>& normals,
                             float distance) {
  const int count = int(vertices.size());
  const Float3 direction = -normals.at(0);
  for (int i = 0; i < count; ++i) {
    vertices.push_back(vertices[std::size_t(i)] + direction * distance);
    normals.push_back(direction);
  }
  // Running backwards reverses the winding, so the copy faces the other way: with 4 vertices, the
  // triangle 0, 1, 2 adds 6, 5, 4.
  for (std::size_t i = indices.size(); i-- > 0;) indices.push_back(indices[i] + count);

  // Joins each vertex to the next one, so the original vertices must follow the outline in order.
  // Every wall gets six vertices of its own, which lets it have a flat normal.
  for (int i = 0; i < count; ++i) {
    const int next = i + 1 == count ? 0 : i + 1;
    std::vector<Float3> side;
    for (const int corner : {count + next, count + i, i, next, count + next, i})
      side.push_back(vertices[std::size_t(corner)]);
    const Float3 normal = -BuildNormal(side[0], side[1], side[2]);
    for (const Float3& corner : side) {
      indices.push_back(int(vertices.size()));
      vertices.push_back(corner);
      normals.push_back(normal);
    }
  }
}

}  // namespace tessor::ReferenceCode
