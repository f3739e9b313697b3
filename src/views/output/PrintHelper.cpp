#include "views/output/PrintHelper.h"

#include "model/text/DistanceFormatter.h"
#include "views/base/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor::PrintHelper {

Float2 GetPrintableSize(const View2DBase& view) {
  // The margins of a plan are as many points wide as their settings are pixels.
  constexpr float MillimetresPerPoint = 25.4f / 72;
  const Distance2 margins(Settings::PdfLeftBorder + Settings::PdfRightBorder,
                          Settings::PdfTopBorder + Settings::PdfBottomBorder);
  return CoordinateSpaceConverter::PixelToScreen(view.PixelSize()).ToMM() -
         CoordinateSpaceConverter::ScreenToPixel(margins) * MillimetresPerPoint;
}

TemporaryDpi UseTextSizeOfPaper(const View2DBase& view) {
  // On paper, a text that is one pixel high covers a centimetre of the room.
  const float zoomOfTexts = CoordinateSpaceConverter::GetScaleForOneCmPerPixel();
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
