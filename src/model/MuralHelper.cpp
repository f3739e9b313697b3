/*
 * Breaks a mural's outline into straight sides, makes blank faces that belong to the mural, and
 * projects its faces onto the XY plane for the floor plan.
 */
#include "model/MuralHelper.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "model/ConstructionFace.h"
#include "model/Mural.h"

namespace tessor::MuralHelper {

std::vector<LineSegment> GetSideSegments(const Area& muralShape) {
  using Geom2D::PathIteratorSeg;
  std::vector<LineSegment> sides;
  Float2 first, last;
  const auto goTo = [&](Float2 point) {
    // Drops sides without length. A path (0,0), (4,0), (4,3), (0,0) that is then closed gives
    // three sides, since Close finds the pen already at the start.
    if (point != last) sides.emplace_back(last, point);
    last = point;
  };
  for (const auto path = muralShape.GetPathIterator(nullptr); !path->IsDone(); path->Next()) {
    double coords[6] = {};
    const PathIteratorSeg kind = path->CurrentSegment(coords);
    const Float2 point{float(coords[0]), float(coords[1])};
    // Starts a new ring without a side leading to it. The start is remembered because Close
    // carries no point of its own.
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

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count) {
  std::vector<Ref<ConstructionFace>> faces;
  for (int i = 0; i < count; i++) faces.push_back(New<ConstructionFace>(mural, true));
  return faces;
}

std::vector<Area> GetFloorViewDrawableArea(const Mural& mural) {
  const bool isSanitary = dynamic_cast<const SanitaryMural*>(&mural);
  std::vector<Area> areas;
  for (const Ref<ConstructionFace>& face : mural.AllFaces()) {
    const Area& area = isSanitary ? face->BackgroundRegion->OriginalArea : face->Area;
    // A face without a coordinate space is treated as lying in the default one.
    const CoordinateSpace2d plane = face->CoordinateSpace.value_or(CoordinateSpace2d());
    areas.push_back(Geom2D::AreaTools::ReprojectAreaOnTarget(area, plane, CoordinateSpace2d::XYSpace()));
  }
  return areas;
}

}  // namespace tessor::MuralHelper
