/*
 * Chooses the face of a mural that lies nearest to a point as seen in a target plane, and a face
 * that looks the opposite way. CalculateFaces first drops the unsuitable faces and then compares
 * the rest by GetDistanceIn. These distances are measured within the target plane, so depth along
 * its normal doesn't count.
 */
#include "model/room/MuralConstructionFaceResolver.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/LineSegment.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::MuralConstructionFaceResolver {
namespace {

bool LooksTowards(const ConstructionFace& face, Float3 direction) {
  return face.CoordinateSpace && face.CoordinateSpace->Normal.EpsilonEquals(direction, 0.001f);
}

double GetDistanceIn(const CoordinateSpace2d& targetSpace, const ConstructionFace& face, Float2 point) {
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const Area seen = Geom2D::AreaTools::ReprojectAreaOnTarget(face.Area, plane, targetSpace);
  if (!seen.IsEmpty()) return seen.GetDistanceFromPoint(Geom2D::Point2D(point));

  // A face that is seen edge-on has no area, so the diagonal of its bounds stands for it.
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();
  // Seen from above, an upright rectangular face shrinks to a line, and the two ends of its
  // diagonal fall on the ends of that line.
  const auto project = [&](double x, double y) {
    return targetSpace.Project(plane.ToGlobalSpace(Float2(float(x), float(y))));
  };
  return LineSegment(project(bounds.MinX(), bounds.MinY()), project(bounds.MaxX(), bounds.MaxY())).DistanceTo(point);
}

}  // namespace

MuralData CalculateFaces(const Mural& mural, Distance3 point, const CoordinateSpace2d& targetSpace, bool findParallel) {
  std::vector<Ref<ConstructionFace>> candidates = mural.AllFaces();
  std::erase_if(candidates, [&](const Ref<ConstructionFace>& face) {
    const bool isParallel = LooksTowards(*face, targetSpace.Normal) || LooksTowards(*face, -targetSpace.Normal);
    // Faces without a coordinate space must go here, since GetDistanceIn and the search for the
    // opposite face dereference it.
    return !face->CoordinateSpace || (isParallel && !findParallel);
  });
  if (candidates.empty()) return {};

  const Float2 place = targetSpace.Project(point.ToNativeUnits());
  const Ref<ConstructionFace> nearest =
      Min2(candidates, [&](const Ref<ConstructionFace>& face) { return GetDistanceIn(targetSpace, *face, place); });
  // Only candidates are searched, so a face dropped by the filter above can't become the opposite
  // one either.
  for (const Ref<ConstructionFace>& face : candidates)
    if (LooksTowards(*face, -nearest->CoordinateSpace->Normal)) return {nearest, face};
  return {nearest, {}};
}

}  // namespace tessor::MuralConstructionFaceResolver
