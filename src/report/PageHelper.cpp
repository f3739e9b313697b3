/*
 * Draws a picture in a corner of a PDF page and a line of text beside it. GetCorner places the
 * picture by the settings, and DrawWatermark scales it and fits the text into the width that
 * remains.
 */
#include "report/PageHelper.h"

#include <algorithm>

#include "model/settings/Settings.h"
#include "report/ReportFonts.h"

namespace tessor {

namespace {

// The upper left corner of the watermark. Here and in PartList, a length of 1 mm in Settings means 1 point on the page.
Float2 GetCorner(Float2 pageSize) {
  const float offset = Settings::WatermarkSafeZoneOffset.ToMM();
  // With a page width of 600, a maximum size of 60 and an offset of 10, the picture starts at 530.
  const float right = pageSize.X - Settings::WatermarkMaxSize.ToMM() - offset;
  const float bottom = pageSize.Y - Settings::WatermarkMaxSize.ToMM() - offset;
  switch (Settings::BrandPosition) {
    case WatermarkPosition::LeftBottom:
      return {offset, bottom};
    case WatermarkPosition::RightBottom:
      return {right, bottom};
    case WatermarkPosition::RightTop:
      return {right, offset};
    case WatermarkPosition::LeftTop:
      break;
  }
  // The upper left corner lines up with the page's left border instead of the offset.
  return {Settings::PdfLeftBorder.ToMM(), offset};
}

}  // namespace

void PageHelper::DrawWatermark(engine::PdfPage& page, Float2 pageSize, const engine::PdfPicture& image,
                               std::string_view text) {
  const Float2 corner = GetCorner(pageSize), pixels = image.Size();
  // The longer side gets the maximum size and the other keeps the proportion: with a maximum of
  // 60, 300 by 150 pixels become 60 by 30.
  const Float2 size = pixels * (Settings::WatermarkMaxSize.ToMM() / std::max(pixels.X, pixels.Y));
  page.Image(image, corner, size);

  const engine::PdfFont font = ReportFonts::Regular(float(Settings::PdfTableFontSize));
  const float gap = Settings::WatermarkSafeZoneOffset.ToMM();
  const bool isAtLeft = corner.X < pageSize.X / 2;
  const float left = isAtLeft ? corner.X + size.X + gap : gap, right = isAtLeft ? pageSize.X - gap : corner.X - gap;
  const std::string shown = font.Shorten(text, right - left);
  // Beside a picture on the right, the text ends at the gap, so its start depends on the shortened
  // width.
  page.Text(font, shown, {isAtLeft ? left : right - font.Width(shown), corner.Y + (size.Y + font.Height()) / 2});
}

}  // namespace tessor
