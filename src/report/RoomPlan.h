#pragma once
#include <string_view>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

class PictureLoader;
class View2DBase;

// A page with a plan.
namespace RoomPlan {

// Draws all that the view shows, as large as the margins allow. They follow the screen density, as the view does.
void DrawRoom(const engine::PdfPage& page, Float2 pageSize, const View2DBase& view, PictureLoader& pictures);

// From the plane of a view to the points of a page.
struct PageScale {
  float Scale = 0;
  Float2 Offset = {};
  Float2 ToPage(Float2 point) const { return point * Scale + Offset; }
};

// Marks on a plan. Their places are in the plane of the view; radii are in points of the page, and outlines are stroked
// with its pen. A text starts half its width left of the point, and turns clockwise.
void DrawText(engine::PdfPage& page, const PageScale& scale, const engine::PdfFont& font, std::string_view text,
              Float2 point, int degrees);
void DrawEllipse(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radiusX, float radiusY);
void DrawCircle(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radius);

}  // namespace RoomPlan

}  // namespace tessor
