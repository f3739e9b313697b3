#pragma once
#include <string_view>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

class PictureLoader;
class View2DBase;

// Draws a floor plan or wall plan onto a page of the report.
namespace RoomPlan {

// Draws all that the view shows, as large as the margins allow. The margins follow the screen density, as the view
// does.
void DrawRoom(const engine::PdfPage& page, Float2 pageSize, const View2DBase& view, PictureLoader& pictures);

// Maps the plane of a view to a page, in points.
struct PageScale {
  float Scale = 0;
  Float2 Offset = {};
  Float2 ToPage(Float2 point) const { return point * Scale + Offset; }
};

// These draw marks on a plan. Positions are in the plane of the view, radii in points; outlines are stroked with the
// page's pen. A text starts half its width left of the point, and turns clockwise.
void DrawText(engine::PdfPage& page, const PageScale& scale, const engine::PdfFont& font, std::string_view text,
              Float2 point, int degrees);
void DrawEllipse(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radiusX, float radiusY);
void DrawCircle(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radius);

}  // namespace RoomPlan

}  // namespace tessor
