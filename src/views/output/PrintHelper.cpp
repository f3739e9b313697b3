/*
 * Turns page borders, zoom and wall geometry into the paper sizes, text scale and dimension lines
 * that the printed views share. The margins reduce the paper to its printable size, from which the
 * wall pages get their scale. Once a view has its zoom, the text density follows from it.
 */
#include "views/output/PrintHelper.h"

#include <algorithm>

#include "model/derived/ApertureExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/text/DistanceFormatter.h"
#include "views/base/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor::PrintHelper {

Margins GetPlanMargins() {
  const auto toPoints = [](Distance x, Distance y) { return Float2(x.ToCM(), y.ToCM()) * Settings::ScreenPixelsPerCm; };
  return {toPoints(Settings::PdfLeftBorder, Settings::PdfTopBorder),
          toPoints(Settings::PdfRightBorder, Settings::PdfBottomBorder)};
}

Float2 GetPrintableSize(const View2DBase& view) {
  // The margins are in points but the paper is in mm: a margin of 36 points takes 12.7 mm.
  constexpr float MillimetresPerPoint = 25.4f / 72;
  const auto [leftTop, rightBottom] = GetPlanMargins();
  return CoordinateSpaceConverter::PixelToScreen(view.PixelSize()).ToMM() -
         (leftTop + rightBottom) * MillimetresPerPoint;
}

TemporaryDpi UseTextSizeOfPaper(const View2DBase& view) {
  // Dimensions measure their texts in pixels, so one pixel has to cover `TextSizeUnit` of the room.
  const float zoomOfTexts = Settings::ScreenPixelSize / Distance::FromMM(TextSizeUnit);
  // The zoom is read only here, so set it before the call. At half of `zoomOfTexts`, the density
  // doubles.
  return TemporaryDpi(Settings::ScreenPixelsPerInch * zoomOfTexts / view.Zoom());
}

DimensionParameters MakeDimension(Distance2 start, Distance2 end, Distance offset) {
  DimensionParameters line;
  line.Text = DistanceFormatter::GetCurrentUnitsDimensionString(start.DistanceTo(end), false);
  line.Point1 = start;
  line.Point2 = end;
  line.DimensionOffset = offset;
  line.DimensionsColor = line.DimensionsTextColor = Settings::DimensionsPlanViewColor;
  return line;
}

std::vector<DimensionParameters> MeasureOpenings(const Wall& wall, const Room& room, Distance offset) {
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  std::vector<Float2> points;
  for (const Ref<Aperture>& aperture : BindingExtensions::GetBoundChildren<Aperture>(wall, room)) {
    const BlockCornerPoints corners = ApertureExtensions::GetCorners(*aperture);
    for (const Float3& edge : {corners.LeftTopFront, corners.RightTopFront})
      points.push_back(side.GetNearestPointOnLineSegment(edge.XY()));
  }
  // Without this, the wall's two ends alone would make a line of its whole length, and `PlanView`
  // takes an empty result as a wall without openings.
  if (points.empty()) return {};

  points.insert(points.end(), {side.Start, side.End});
  // Sorting mixes the ends with the openings' edges: an opening from 1000 to 1900 in a side of
  // 4000 gives lines of 1000, 900 and 2100.
  std::ranges::sort(points, {}, [&](Float2 point) { return Float2::Distance(side.Start, point); });
  std::vector<DimensionParameters> lines;
  for (std::size_t i = 1; i < points.size(); i++)
    lines.push_back(MakeDimension(Distance2::FromMM(points[i - 1]), Distance2::FromMM(points[i]), offset));
  return lines;
}

}  // namespace tessor::PrintHelper
