#include "views/output/PrintHelper.h"

#include "model/DistanceFormatter.h"
#include "views/View2DBase.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/wallfloor/ZoomOffsetHelper.h"

namespace tessor::PrintHelper {

TemporaryDpi FitToPaper(View2DBase& view) {
  ZoomOffsetHelper::FrameAll(view, false, 1.2f);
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
