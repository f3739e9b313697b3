/*
 * Builds two chains of dimension lines for an opening in its wall's elevation, one along the top
 * edge and one up the left edge. Corners in space are projected onto the wall and dropped onto the
 * edges to get the drawn points. The labels are worked out separately, from the opening's own
 * measures or in its own plane.
 */
#include "views/dimensions/ApertureDimensionsHelper.h"

#include "math/primitives/LineN.h"
#include "math/primitives/Segment.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Bindings.h"
#include "model/text/DistanceFormatter.h"
#include "views/dimensions/DimensionedShapes.h"

namespace tessor {

std::vector<DimensionParameters> ApertureDimensionsHelper::GetWallViewDimensionParameters(
    const CoordinateSpace2d& wallSpace, const Segment& topSegment, const Segment& leftSegment, const Aperture& aperture,
    const Room& room) {
  const Distance mountingHeight = BindingHelper::GetPlaceInHost(aperture, room).MountingHeight;
  // The nearest point is sought on the endless line through the edge, so a point beyond the edge's
  // end isn't pulled back to it.
  const auto getFoot = [&](const Segment& edge, Float3 point) {
    return LineN<Float2>::FromPoints(edge.Start.ToMM(), edge.End.ToMM()).GetNearestPoint(wallSpace.Project(point));
  };
  const auto between = [](Float2 first, Float2 second) { return Distance::FromMM(Float2::Distance(first, second)); };
  const CoordinateSpace2d front = aperture.FrontHalfCoordinateSpace();
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(aperture);

  const Float2 start = topSegment.Start.ToMM(), end = topSegment.End.ToMM();
  const Float2 left = getFoot(topSegment, front.OriginNative), right = getFoot(topSegment, corners.RightTopFront);
  // The mounting height is followed from the sill along the opening's own plane, so in a slope the
  // base lies down the slope and not straight below.
  const Float2 base = getFoot(leftSegment, corners.LeftBottomFront + front.DirectionX * mountingHeight.ToMM());
  const Float2 sill = getFoot(leftSegment, corners.LeftBottomFront), head = getFoot(leftSegment, front.OriginNative);
  Float2 top = leftSegment.End.ToMM();
  // In a slope the chain ends at the upper edge of the slope's face, whose smallest y is its top.
  if (const auto slope = BindingExtensions::GetParentOfType<RoofBevel>(aperture, room)) {
    const ConstructionFace& face = *slope->FrontFace;
    const Float2 upperEnd(0, float(face.Area.GetBounds().MinY()));
    top = getFoot(leftSegment, face.CoordinateSpace->ToGlobalSpace(upperEnd));
  }
  // Both ends are carried from the elevation into the opening's plane before measuring. In a roof
  // at 45°, 1000 mm in the drawing are about 1414 mm along the slope; in an upright wall the two
  // agree.
  const Distance aboveHead = between(front.ReprojectPoint(head, wallSpace), front.ReprojectPoint(top, wallSpace));
  return {PointsToDimensionParameters(start, left, between(start, left)),
          PointsToDimensionParameters(left, right, aperture.Scale.X),
          PointsToDimensionParameters(right, end, between(right, end)),
          PointsToDimensionParameters(base, sill, mountingHeight),
          PointsToDimensionParameters(sill, head, aperture.Scale.Z),
          PointsToDimensionParameters(head, top, aboveHead)};
}

DimensionParameters ApertureDimensionsHelper::PointsToDimensionParameters(Float2 first, Float2 second,
                                                                          Distance distance) {
  LineDimensionedShape line;
  line.Point1 = Distance2::FromMM(first);
  line.Point2 = Distance2::FromMM(second);
  DimensionParameters parameters = MakeDimensionParameters(line);
  // Set after the conversion, so that the label shows `distance` and not the gap between the
  // points.
  parameters.Text = DistanceFormatter::GetCurrentUnitsDimensionString(distance, false);
  return parameters;
}

}  // namespace tessor
