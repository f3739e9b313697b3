/*
 * Collects the area of a mural's face that lies above the roof, as a union over all slopes in the
 * coordinates of the face. Upright faces are cut by a section along their plane, level ones by
 * comparing heights in plan. The result is not clipped to the face, so it can reach far beyond its
 * outline.
 */
#include "views/3d/presentation/PartAboveRoof.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/LowRoof.h"

namespace tessor {
namespace {

using Geom2D::AreaTools::FromPolygonPoints;

// The part of an upright plane that lies above the surface.
Area GetSectionAbove(const RoofSurface& surface, const CoordinateSpace2d& plane) {
  const Float2 start = plane.OriginNative.XY(), along = plane.Normal.XY().Normalize().CwOrt();
  // The line in which the plane stands is widened to a very thin strip, because an area is needed
  // to intersect with the footprint.
  const Float2 aside = along.CwOrt() * Tolerances::Unseen, end = along * FarAway;
  Area covered = FromPolygonPoints(
      std::vector{start - end - aside, start + end - aside, start + end + aside, start - end + aside});
  covered.Intersect(surface.Footprint);
  Area above;
  // Each crossing of the footprint yields one piece, bounded below by the straight line between
  // the roof heights at its two ends and above by `FarAway`.
  for (const auto& ring : Geom2D::RingTools::ShapeToRings(covered, 1)) {
    const std::vector<Float2> corners = ring.Points.ToZelcraftPointCollection();
    const auto wayOf = [&](Float2 corner) { return Float2::Dot(corner - start, along); };
    const auto [first, last] = std::ranges::minmax(corners, {}, wayOf);
    const Float2 from = start + along * wayOf(first), to = start + along * wayOf(last);
    above.Add(FromPolygonPoints(std::vector{plane.Project(Float3(from, surface.HeightAt(from))),
                                            plane.Project(Float3(to, surface.HeightAt(to))),
                                            plane.Project(Float3(to, FarAway)), plane.Project(Float3(from, FarAway))}));
  }
  return above;
}

}  // namespace

Area GetPartAboveRoof(const ConstructionFace& face, const Room& room) {
  Area above;
  // Faces of other constructions get an empty area.
  if (!As<Mural>(face.Parent.Get())) return above;
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const bool isLevel = std::abs(plane.Normal.Z) > 0.5f;
  for (const RoofSlope& slope : RoofBevelHelper::CalculateCuttedBevels(room)) {
    const RoofSurface& surface = slope.Front;
    if (!isLevel) {
      above.Add(GetSectionAbove(surface, plane));
      continue;
    }
    // The comparison is made in plan, so the result has to be carried over from the XY plane into
    // the coordinates of the face.
    const Area low = GetLowPart(surface.Footprint, surface, plane.OriginNative.Z);
    above.Add(Geom2D::AreaTools::ReprojectAreaFromSource(low, CoordinateSpace2d::XYSpace(), plane));
  }
  return above;
}

}  // namespace tessor
