#include "views/dimensions/ApertureDimensionsHelper.h"

#include "math/primitives/LineN.h"
#include "math/primitives/Segment.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/text/DistanceFormatter.h"
#include "views/dimensions/DimensionedShapes.h"

namespace tessor {

std::vector<DimensionParameters> ApertureDimensionsHelper::GetWallViewDimensionParameters(
    const CoordinateSpace2d& wallSpace, const Segment& topSegment, const Segment& leftSegment,
    const Aperture& aperture) {
  const auto getFoot = [&](const Segment& edge, Float3 point) {
    return LineN<Float2>::FromPoints(edge.Start.ToMM(), edge.End.ToMM()).GetNearestPoint(wallSpace.Project(point));
  };
  const auto between = [](Float2 first, Float2 second) { return Distance::FromMM(Float2::Distance(first, second)); };
  const CoordinateSpace2d front = aperture.FrontHalfCoordinateSpace();
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(aperture);

  const Float2 start = topSegment.Start.ToMM(), end = topSegment.End.ToMM();
  const Float2 left = getFoot(topSegment, front.OriginNative), right = getFoot(topSegment, corners.RightTopFront);
  const Float2 base = getFoot(leftSegment, corners.LeftBottomFront + front.DirectionX * aperture.MountingHeight.ToMM());
  const Float2 sill = getFoot(leftSegment, corners.LeftBottomFront), head = getFoot(leftSegment, front.OriginNative);
  const Float2 ceiling = leftSegment.End.ToMM();
  const Distance aboveHead = between(front.ReprojectPoint(head, wallSpace), front.ReprojectPoint(ceiling, wallSpace));
  return {PointsToDimensionParameters(start, left, between(start, left)),
          PointsToDimensionParameters(left, right, aperture.Scale.X),
          PointsToDimensionParameters(right, end, between(right, end)),
          PointsToDimensionParameters(base, sill, aperture.MountingHeight),
          PointsToDimensionParameters(sill, head, aperture.Scale.Z),
          PointsToDimensionParameters(head, ceiling, aboveHead)};
}

DimensionParameters ApertureDimensionsHelper::PointsToDimensionParameters(Float2 first, Float2 second,
                                                                          Distance distance) {
  LineDimensionedShape line;
  line.Point1 = Distance2::FromMM(first);
  line.Point2 = Distance2::FromMM(second);
  DimensionParameters parameters = MakeDimensionParameters(line);
  parameters.Text = DistanceFormatter::GetCurrentUnitsDimensionString(distance, false);
  return parameters;
}

}  // namespace tessor
