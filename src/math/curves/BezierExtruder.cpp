/*
 * Builds the side walls of an extruded area as one mesh. The overload with two distances turns
 * them into planes and hands over to the other one. That one flattens each curve into straight
 * parts, carries both ends of each part along the extrusion direction onto the two planes, and
 * joins the four points into two triangles.
 */
#include "math/curves/BezierExtruder.h"

#include "math/curves/BezierTools.h"
#include "math/primitives/Intersect.h"

namespace tessor::BezierExtruder {

TriangleMesh Extrude(const Shapes2::Area& area, const CoordinateSpace2d& baseSpace, float bezierLinearizationEpsilon,
                     float bottomClipPlane, float topClipPlane) {
  return Extrude(area, baseSpace, bezierLinearizationEpsilon, baseSpace.Normal,
                 baseSpace.Shift(bottomClipPlane).ToPlane(), baseSpace.Shift(topClipPlane).ToPlane());
}

TriangleMesh Extrude(const Shapes2::Area& area, const CoordinateSpace2d& baseSpace, float bezierLinearizationEpsilon,
                     const Float3& extrudeDirection, const Plane& bottomClipPlane, const Plane& topClipPlane) {
  std::vector<Float3> points, normals;
  std::vector<int32_t> indices;
  auto carryTo = [&](const Plane& plane, const Float2& point) {
    const auto hit = Intersect::s(plane, LineN<Float3>(baseSpace.ToGlobalSpace(point), extrudeDirection));
    if (!hit) throw ArgumentError("No intersection with clipping plane.");
    return *hit;
  };

  for (const auto& curve : area.GetSegments())
    for (const auto& part : BezierTools::LinearizeMaxWidth(curve, bezierLinearizationEpsilon)) {
      const Float3 bottom = carryTo(bottomClipPlane, part.Start), top = carryTo(topClipPlane, part.Start);
      const Float3 nextTop = carryTo(topClipPlane, part.End), nextBottom = carryTo(bottomClipPlane, part.End);
      // Taken from the curve rather than the flat part, so neighbouring parts have the same normal
      // where they meet.
      const Float3 normal = baseSpace.ToGlobalSpaceNormal(BezierTools::CalculateNormal(*curve, part.StartT));
      const Float3 nextNormal = baseSpace.ToGlobalSpaceNormal(BezierTools::CalculateNormal(*curve, part.EndT));
      // Swapped planes or a reversed direction would turn the quad over, so its winding is tested
      // against the normal and both triangles are flipped if they oppose it.
      const bool facesNormal = Float3::Dot(Float3::Cross(top - bottom, nextBottom - bottom), normal) > 0;

      const int32_t first = (int32_t)points.size();
      points.insert(points.end(), {bottom, top, nextTop, nextBottom});
      normals.insert(normals.end(), {normal, normal, nextNormal, nextNormal});
      for (int corner : facesNormal ? std::array{0, 1, 2, 0, 2, 3} : std::array{0, 2, 1, 0, 3, 2})
        indices.push_back(first + corner);
    }
  return {points, normals, indices};
}

}  // namespace tessor::BezierExtruder
