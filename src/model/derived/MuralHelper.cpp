#include "model/derived/MuralHelper.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"

namespace tessor::MuralHelper {

std::vector<LineSegment> GetSideSegments(const Area& muralShape) {
  using Geom2D::PathIteratorSeg;
  std::vector<LineSegment> sides;
  Float2 first, last;
  const auto goTo = [&](Float2 point) {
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

std::vector<Ref<ConstructionFace>> CreateEmptyFaces(Mural& mural, int count) {
  std::vector<Ref<ConstructionFace>> faces;
  for (int i = 0; i < count; i++) faces.push_back(New<ConstructionFace>(mural, true));
  return faces;
}

Area GetDrawableArea(const Mural& mural, const CoordinateSpace2d& plane) {
  constexpr double SmallestVisible = 1;  // mm²: smaller ones are seen edge-on
  const bool isSanitary = dynamic_cast<const SanitaryMural*>(&mural);
  Area joined;
  for (const Ref<ConstructionFace>& face : mural.AllFaces()) {
    const Area& area = isSanitary ? face->BackgroundRegion->OriginalArea : face->Area;
    const CoordinateSpace2d source = face->CoordinateSpace.value_or(CoordinateSpace2d());
    const Area seen = Geom2D::AreaTools::ReprojectAreaOnTarget(area, source, plane);
    if (seen.CalculateArea() > SmallestVisible) joined.Add(seen);
  }
  return joined;
}

}  // namespace tessor::MuralHelper
