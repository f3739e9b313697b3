#pragma once
#include <string_view>
#include <vector>

#include "engine/pdf/PdfDocument.h"
#include "utility/Ref.h"

namespace tessor {

class PictureLoader;
class View2DBase;
class IUiAdapterShape;

// Draws a floor plan or wall plan onto a page of the report.
namespace RoomPlan {

// All that a view showed when it was taken, and where it goes on a page.
struct TakenPlan {
  std::vector<Ref<IUiAdapterShape>> Shapes;  // in the order in which they are drawn
  Float2 Center, PageCenter;                 // the middle of the shapes, and where it comes to lie
  float Zoom;                                // of the view
  float LargestScale;                        // at which the shapes fit into the margins; not above 0 if there are none
};

// Starts to load the pictures that the view shows. The margins follow the screen density, as the view does.
TakenPlan Take(const View2DBase& view, Float2 pageSize, PictureLoader& pictures);
// Draws the plan once its pictures have arrived. The scale is in points to the millimetre.
void Draw(const engine::PdfPage& page, const TakenPlan& plan, float scale, PictureLoader& pictures);

// Maps the plane of a view to a page, in points.
struct PageScale {
  float Scale = 0;
  Float2 Offset = {};
  Float2 ToPage(Float2 point) const { return point * Scale + Offset; }
};

// Not used by the planner:
// These draw marks on a plan. Positions are in the plane of the view, radii in points; outlines are stroked with the
// page's pen. A text starts half its width left of the point, and turns clockwise.
void DrawText(engine::PdfPage& page, const PageScale& scale, const engine::PdfFont& font, std::string_view text,
              Float2 point, int degrees);
void DrawEllipse(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radiusX, float radiusY);
void DrawCircle(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radius);

}  // namespace RoomPlan

}  // namespace tessor
