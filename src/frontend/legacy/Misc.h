#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/primitives/Plane.h"
#include "math/vectors/Float4.h"

// Legacy geometry helpers for points, triangles, polygons and meshes.
// Not used by the planner.
namespace tessor::ReferenceCode::Misc {

// Brings an angle in degrees into the range 0 to 360. Negative angles are mirrored: -90 gives 90.
float NormalizeAngle(float angle);

Float3 BuildNormal(const Float3& a, const Float3& b, const Float3& c);
constexpr Float3 ClearY(const Float3& v) { return {v.X, 0, v.Z}; }
constexpr Float2 FromXY(const Float3& v) { return {v.X, v.Y}; }
constexpr Float2 FromXZ(const Float3& v) { return {v.X, v.Z}; }
constexpr Float4 ToVec4(const Float3& v, float w) { return {v.X, v.Y, v.Z, w}; }
float Max(const Float3& v);
float Min(const Float3& v);

float Compute2DPolygonArea(std::span<const Float2> polygon);  // positive for counterclockwise points
Float2 Compute2DPolygonCentroid(std::span<const Float2> polygon);

// The distance from `point` to the line through a and b, or with `clamp` to the segment between them.
float DistanceToVector(const Float3& point, const Float3& a, const Float3& b, bool clamp);
Float3 ProjectOnVector(const Float3& point, const Float3& vertex, const Float3& direction);
float ProjectOnVectorVal(const Float3& point, const Float3& vertex, const Float3& direction);
float ProjectOnVectorValAB(const Float3& point, const Float3& a, const Float3& b);

int IntegerDivisionRoundUp(int dividend, int divisor);  // raises an ArgumentError on division by zero or overflow
bool IsOverlapping1D(float minA, float maxA, float minB, float maxB);
bool IsPointInCircle2d(const Float2& point, const Float2& center, float radius);
bool IsPointInTriangle2d(const Float2& point, const Float2& a, const Float2& b, const Float2& c);  // edges count
bool IsPointInQuad2d(const Float2& point, const Float2& a, const Float2& b, const Float2& c, const Float2& d);
bool IsPointInTriangle(const Float3& point, const Float3& a, const Float3& b, const Float3& c);
bool NearlyEqual(float a, float b, float epsilon);  // `epsilon` is relative; only 0 is nearly equal to 0
bool WhithinTollerance(float a, float b, float tolerance);
bool SameSide(const Float3& a, const Float3& b, const Float3& compared, const Float3& tested);
bool SameSide(const Float2& a, const Float2& b, const Float2& compared, const Float2& tested);

void RemoveColinearVertices(std::vector<Float3>& vertices);
// Two triangles from four corners in any order.
std::vector<Float3> Triangulate(Float3 a, Float3 b, Float3 c, Float3 d);

// The result of SplitTriangle: the triangles in front of and behind the plane Normal * p = D. SplitTriangle returns
// nothing if the plane doesn't cut the triangle in two.
struct SplitParts {
  std::vector<Float3> Front, Back;
};
std::optional<SplitParts> SplitTriangle(const Float3& a, const Float3& b, const Float3& c, const Plane& plane);

// Extrudes a flat mesh into a solid, by `distance` in the direction opposite to its first normal.
void ExtrudePlanarMesh(std::vector<Float3>& vertices, std::vector<int>& indices, std::vector<Float3>& normals,
                       float distance);

}  // namespace tessor::ReferenceCode::Misc
