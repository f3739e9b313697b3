/*
 * Builds the mesh for the overlapped part of a face. For a mural it first works out, slope by
 * slope, which part of that area lies above the roof. An upright face simply loses this part,
 * while the top of a block has it laid down onto the slope instead. Level faces are compared with
 * the roof in plan, upright ones through a section along their own plane. The remaining flat area
 * and the lowered pieces are joined into one mesh at the end.
 */
#include "views/3d/presentation/HiddenPart.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/constraints/LowRoof.h"

namespace tessor {
namespace {

using Geom2D::AreaTools::FromPolygonPoints;

// The part of an upright plane that lies above the surface.
Area GetSectionAbove(const RoofSurface& surface, const CoordinateSpace2d& plane) {
  // The plane must be upright: for a level one the normal has no direction in plan, and there
  // would be no line to follow.
  const Float2 start = plane.OriginNative.XY(), along = plane.Normal.XY().Normalize().CwOrt();
  // A line has no area to intersect with the footprint, so it is widened to a strip that reaches
  // `Unseen` to either side and `FarAway` to both ends.
  const Float2 aside = along.CwOrt() * Tolerances::Unseen, end = along * FarAway;
  Area covered = FromPolygonPoints(
      std::vector{start - end - aside, start + end - aside, start + end + aside, start - end + aside});
  covered.Intersect(surface.Footprint);
  Area above;
  // A footprint that is not convex can cross the line several times. Each crossing gives its own
  // ring and so its own piece.
  for (const auto& ring : Geom2D::RingTools::ShapeToRings(covered, 1)) {
    const std::vector<Float2> corners = ring.Points.ToZelcraftPointCollection();
    const auto wayOf = [&](Float2 corner) { return Float2::Dot(corner - start, along); };
    // Only the way along the line counts. Rebuilding both ends from it drops the sideways offset
    // of the strip, so they lie on the plane again.
    const auto [first, last] = std::ranges::minmax(corners, {}, wayOf);
    const Float2 from = start + along * wayOf(first), to = start + along * wayOf(last);
    above.Add(FromPolygonPoints(std::vector{plane.Project(Float3(from, surface.HeightAt(from))),
                                            plane.Project(Float3(to, surface.HeightAt(to))),
                                            plane.Project(Float3(to, FarAway)), plane.Project(Float3(from, FarAway))}));
  }
  return above;
}

TriangleMesh LowerTo(const RoofSurface& surface, const TriangleMesh& mesh) {
  // Only the height changes. The normals remain those of the level face.
  return mesh.Transform([&](const Float3& point) { return Float3(point.XY(), surface.HeightAt(point.XY())); },
                        [](const Float3& normal) { return normal; });
}

}  // namespace

TriangleMesh MakeHiddenPart(const ConstructionFace& face, const Room& room) {
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const auto makeMesh = [&](const Area& area) {
    return Face3dBuilder::ToMesh(area, Settings::DefaultAreaFlatness, plane);
  };
  const auto mural = As<Mural>(face.Parent.Get());
  if (!mural) return makeMesh(face.OverlapArea);

  const bool isLevel = std::abs(plane.Normal.Z) > 0.5f;
  const BoxObjectPositionInfo& box = *mural->Position;
  // `Location` is the middle of the block: with a middle at 500 mm and a height of 1000 mm, the
  // underside is at 0 and the top at 1000.
  const float underside = (box.Location.Z - box.Scale.Z * 0.5f).ToMM();
  const bool isTop = isLevel && plane.OriginNative.Z > box.Location.Z.ToMM();
  Area below = face.OverlapArea;
  std::vector<TriangleMesh> parts;
  for (const RoofSlope& slope : RoofBevelHelper::CalculateCuttedBevels(room)) {
    const RoofSurface& surface = slope.Front;
    const auto findRoofBelow = [&](float height) {
      return Geom2D::AreaTools::ReprojectAreaFromSource(GetLowPart(surface.Footprint, surface, height),
                                                        CoordinateSpace2d::XYSpace(), plane);
    };
    // For a level face, "above" is where the roof is lower than the face; for an upright one, it
    // is everything over the section line.
    Area above = isLevel ? findRoofBelow(plane.OriginNative.Z) : GetSectionAbove(surface, plane);
    below.Subtract(above);
    if (!isTop) continue;
    above.Intersect(face.OverlapArea);
    above.Subtract(findRoofBelow(underside));  // where the roof passes below a hanging block, it cuts nothing
    // With a block from 0 to 1000 mm and a roof at 700 mm over part of it, that part of the top is
    // drawn at 700 mm.
    parts.push_back(LowerTo(surface, makeMesh(above)));
  }
  parts.push_back(makeMesh(below));
  return TriangleMesh::Combine(parts);
}

}  // namespace tessor
