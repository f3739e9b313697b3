#pragma once
#include <span>

#include "math/meshes/TriangleMesh.h"
#include "math/vectors/Angle.h"

namespace tessor {
struct CoordinateSpace2d;
struct LineSegment;
struct OrientedBoundingBox;
}  // namespace tessor

// Meshes that don't come from the room: boxes, handles, strips along outlines, and extruded lines. All in millimetres.
// Direction vectors aren't normalised unless said otherwise, so a longer one stretches the mesh. `right`, `up` and the
// main direction must be ordered like x, y and z, or the solid is inside out.
namespace tessor::MeshBuilder {

// Boxes.
TriangleMesh BuildCuboid(float minX, float minY, float minZ, float maxX, float maxY, float maxZ);
// A box of this size with its centre at the origin.
TriangleMesh BuildCuboid(float x, float y, float z);
TriangleMesh BuildCuboid(const OrientedBoundingBox& box);
// The 12 triangles of a box whose corners are in the order of OrientedBoundingBox::GetVertices.
std::vector<int32_t> GetDefaultCubeIndices();
// A box whose near face has its middle at `start`. size.X lies along `direction`, size.Y along `right`, size.Z along
// `up`.
TriangleMesh BuildCube(const Float3& start, const Float3& direction, const Float3& right, const Float3& up,
                       const Float3& size);

// Handles. These meshes are cached: calls with the same arguments share their arrays.

// A pyramid whose base has its middle at `start`. size.X lies along `right`, size.Y along `up`, size.Z along
// `direction`.
TriangleMesh BuildPyramide(const Float3& start, const Float3& direction, const Float3& up, const Float3& right,
                           const Float3& size);
// An arrow whose shaft (`size`) and head (`headSize`) are measured as in BuildPyramide. The lengths of the directions
// don't count.
TriangleMesh BuildArrowMesh(const Float3& start, const Float3& vector, const Float3& right, const Float3& up,
                            const Float3& size, const Float3& headSize);
// A curved arrow around the z axis. `direction` is the vector from the axis to the arc's point at angle 0. `size` is
// that of the head; the shaft has a third of its width and height.
TriangleMesh BuildSectorArrow(const Angle& startAngle, const Angle& angle, const Float3& direction, const Float3& size,
                              int partsCount);
// A band around an axis through the origin; `angleStartPoint` lies at the angle 0.
TriangleMesh BuildCircleSector(const Angle& startAngle, const Angle& endAngle, const Float3& axis,
                               const Float3& angleStartPoint, const Float2& radiusXY, int partsCount);

// A sphere with texture coordinates. Its rings always lie around the y axis; `upVector` only places the two poles.
TriangleMesh BuildSphere(float radius, const Float3& upVector, int verticalSegments, int horizontalSegments);

// Closed strips along an outline. Their width grows with the distance from the camera, so that they look the same from
// everywhere.

// A strip that stands upright on the outline's plane.
TriangleMesh BuildBorder(std::span<const Float3> path, const Float3& cameraPosition, const Float3& planeNormal);
// A strip that lies flat on the plane, outside an outline that runs counterclockwise.
TriangleMesh BuildStrokeOnPath(const Float3& cameraPosition, std::span<const Float2> path,
                               const CoordinateSpace2d& plane);

// Flat faces.

// Takes the corners in their order round the quadrilateral.
TriangleMesh MakeQuadrilateral(const Float3& p1, const Float3& p2, const Float3& p3, const Float3& p4);
// Takes two opposite sides, p1 to p2 and p3 to p4, which run in the same direction.
TriangleMesh Rectangle(const Float3& p1, const Float3& p2, const Float3& p3, const Float3& p4);
// The face that a line sweeps when it moves by `length` along `direction`, which must have length 1.
TriangleMesh ExtrudeSegment(const Float3& start, const Float3& end, const Float3& direction, float length);
// The faces of ExtrudeSegment for every side of a polygon.
TriangleMesh ExtrudePolygon(std::span<const Float3> polygon, const Float3& direction, float length);
// An upright face below a line of the floor.
TriangleMesh ExtrudeSegmentZDown(const LineSegment& segment, float height);

// Not used by the planner:
TriangleMesh MakeQuadrilateral(std::span<const Float3> points);
// Takes exactly four corners, and these in their order round the rectangle.
TriangleMesh Rectangle(std::span<const Float3> points);
// Upright faces on a line of the floor: above the floor (ZUp), or half above and half below.
TriangleMesh ExtrudeSegmentZUp(const LineSegment& segment, float height);
TriangleMesh ExtrudeSegmentZTopDown(const LineSegment& segment, float height);
TriangleMesh ExtrudeSegments(std::span<const LineSegment> segments, float height);
// Joins the outlines corner by corner, beginning with the first corner of polygon1 and the corner of polygon2 nearest
// to it. Both must have the same number of corners.
TriangleMesh BuildPassBetweenTwoPolygons(std::span<const Float3> polygon1, std::span<const Float3> polygon2);
// Joins each corner of firstPath with the nearest corners of secondPath, whose number may differ.
TriangleMesh FillMeshBetweenTwoPolygons(std::span<const Float3> firstPath, std::span<const Float3> secondPath);
// Sweeps the closed profile `form` along a closed path. At each corner of the path the profile's x axis points to the
// inside.
TriangleMesh BuildMeshOnPathWithForm(std::span<const Float2> form, std::span<const Float3> path);

}  // namespace tessor::MeshBuilder
