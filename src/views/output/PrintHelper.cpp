#include "views/output/PrintHelper.h"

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
  constexpr float MillimetresPerPoint = 25.4f / 72;
  const auto [leftTop, rightBottom] = GetPlanMargins();
  return CoordinateSpaceConverter::PixelToScreen(view.PixelSize()).ToMM() -
         (leftTop + rightBottom) * MillimetresPerPoint;
}

TemporaryDpi UseTextSizeOfPaper(const View2DBase& view) {
  // Dimensions measure their texts in pixels, so one pixel has to cover `TextSizeUnit` of the room.
  const float zoomOfTexts = Settings::ScreenPixelSize / Distance::FromMM(TextSizeUnit);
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

}  // namespace tessor::PrintHelper
