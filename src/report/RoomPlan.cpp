/*
 * Turns the shapes of a view into drawing calls on a PDF page, in two steps. Take sorts the
 * shapes, measures them, starts loading their pictures and finds the largest scale that fits. Draw
 * runs later, when the pictures are there, and sends a ShapeIterator over the sorted shapes, which
 * maps their points to the page. The caller chooses the scale between the two steps, so that
 * several plans can share a factor.
 */
#include "report/RoomPlan.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "geometry/shapes/tools/RingTools.h"
#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "report/PictureLoader.h"
#include "report/ReportFonts.h"
#include "utility/EnumerableExtensions.h"
#include "views/base/ShapeBoundsCalculator.h"
#include "views/base/View2DBase.h"
#include "views/drawing/AnchorPointHelper.h"
#include "views/output/PrintHelper.h"

namespace tessor {

namespace {

using engine::PdfPoint;
using RoomPlan::PageScale;

constexpr float ThinnestLine = 0.3f;  // in points; a thinner line can't be seen on paper

int Round(Angle angle) { return int(std::lround(angle.ToDegrees())); }

// Shapes of a higher order are drawn later and cover the others. The PDF has no transparent fills, so a mural comes
// before the objects and openings in it. Unlike on the screen, objects lie under the walls, and all texts on top.
int GetDrawOrder(const Ref<IUiAdapterShape>& shape) {
  using enum ZIndexHint;
  // The position in this list is the order: a mural gets 0, a dimension 9, and a text 10, which is
  // above them all. A hint that isn't listed gets -1 and is drawn first, beneath the rest.
  constexpr std::array Order{Mural, RoomObject, Wall, RoofBevel, Aperture, Gizmo, Grid, Region, Tile, Dimension};
  if (dynamic_cast<const Text*>(shape->Shape())) return int(Order.size());
  const auto place = std::ranges::find(Order, shape->ZIndexHint());
  return place == Order.end() ? -1 : int(place - Order.begin());
}

// An arc of an ellipse on the page, as cubic curves of a quarter turn at most. 0° points to -y, 90° to +x.
std::vector<PdfPoint> MakeArc(Float2 centre, Float2 radii, Angle startAngle, Angle endAngle) {
  const float start = startAngle.ToRadians(), sweep = endAngle.ToRadians() - start;
  // Dividing by 91 instead of 90 degrees keeps a rounding error from adding a piece: a full turn
  // gives 3.96 and so 4 pieces. If the end isn't after the start, there are no pieces and the path
  // stays empty.
  const int pieces = int(std::ceil(sweep / Angle::FromDegrees(91).ToRadians()));
  // The handle is the distance of a control point from its end of the curve, on a circle of radius
  // 1. For a quarter turn it is 4 * tan(22.5°) / 3, about 0.552.
  const float step = sweep / float(pieces), handle = 4 * std::tan(step / 4) / 3;
  const auto at = [&](Float2 direction) { return centre + Float2::Modulate(direction, radii); };

  std::vector<PdfPoint> path;
  for (int i = 0; i < pieces; i++) {
    const float from = start + step * float(i), to = from + step;
    const Float2 first(std::sin(from), -std::cos(from)), last(std::sin(to), -std::cos(to));
    // Later pieces begin where the one before ended, so four pieces make 1 + 4 * 3 = 13 points.
    if (path.empty()) path.push_back({at(first)});
    // Swapping the coordinates like this gives the direction in which the arc runs. At 0° the
    // point is (0, -1) and the direction (1, 0), so a quarter turn has its first control point at
    // (0.552, -1). The radii are applied afterwards, which stretches the circle to an ellipse.
    path.push_back({at(first + Float2(-first.Y, first.X) * handle), true});
    path.push_back({at(last - Float2(-last.Y, last.X) * handle), true});
    path.push_back({at(last)});
  }
  return path;
}

class ShapeIterator : public IUiAdapterShapesVisitor {
 public:
  ShapeIterator(const engine::PdfPage& page, const PageScale& scale, PictureLoader& pictures)
      : _page(page), _scale(scale), _pictures(pictures) {}

  void Accept(UiAdapterShape<AreaShape>& shape) override {
    const AreaShape& area = *shape.Shape();
    const auto rings = Geom2D::RingTools::ShapeToRingCollection(area.Area, Settings::DefaultAreaFlatness);
    DrawRings(rings.ToZelcraftRingPointCollection(), area);
  }

  void Accept(UiAdapterShape<PolygonShape>& shape) override {
    const PolygonShape& polygon = *shape.Shape();
    std::vector<std::vector<Float2>> rings = polygon.Holes;
    // The outline and its holes go into one fill together. Filled one by one, the holes would be
    // painted too.
    rings.push_back(polygon.Path);
    DrawRings(rings, polygon);
  }

  void Accept(UiAdapterShape<Path>& shape) override {
    DrawLine(ToPage(shape.Shape()->Points), shape.Shape()->Pen, false);
  }

  void Accept(UiAdapterShape<BatchShape>& shape) override {
    const BatchShape& batch = *shape.Shape();
    std::vector<std::vector<PdfPoint>> triangles;
    // Three corners in a row make a triangle, so their number must be a multiple of three, or the
    // iterator would step past the end.
    for (auto corner = batch.Triangles.begin(); corner != batch.Triangles.end(); corner += 3)
      triangles.push_back(ToPage({corner, corner + 3}));
    Fill(triangles, batch.Brush);
    // These are joints. Between small tiles they are thinner, or a large floor would be nothing but joints.
    constexpr float LargestShare = 0.05f;  // of the tile's side
    for (auto end = batch.Lines.begin(); end != batch.Lines.end(); end += 2) {
      const float side = Float2::Distance(end[0], end[1]) * _scale.Scale;
      // A side of 50 mm at a scale of 0.05 is 2.5 points long, which lowers the minimum from 0.3
      // to 0.125 points. From 6 points on, the usual minimum holds.
      DrawLine(ToPage({end, end + 2}), batch.Pen, false, std::min(ThinnestLine, side * LargestShare));
    }
  }

  // A sector is filled only if its colour is opaque; otherwise just its arc is drawn.
  void Accept(UiAdapterShape<Pie>& shape) override {
    const Pie& pie = *shape.Shape();
    const Float2 radii = Float2(pie.RadiusX, pie.RadiusY) * _scale.Scale;
    std::vector<PdfPoint> path = MakeArc(_scale.ToPage(pie.Location), radii, pie.StartDegree, pie.EndDegree);
    if (path.empty()) return;
    if (pie.Brush.Color.A() == 1) {
      // The centre turns the arc into a sector, as the fill joins the last point to the first.
      path.push_back({_scale.ToPage(pie.Location)});
      _page.BrushColour = pie.Brush.Color.ToArgb(true);
      _page.Fill(path);
    } else {
      DrawLine(path, pie.Pen, false);
    }
  }

  void Accept(UiAdapterShape<Image>& shape) override {
    const Image& image = *shape.Shape();
    // The location is the middle of the image, while the page wants a corner.
    const Float2 size = image.Scale * _scale.Scale, corner = _scale.ToPage(image.Location) - size * 0.5f;
    const int degrees = Round(image.Rotation);
    if (const engine::PdfPicture* picture = _pictures.Find(image.Texture)) _page.Image(*picture, corner, size, degrees);
  }

  void Accept(UiAdapterShape<Text>& shape) override {
    const Text& text = *shape.Shape();
    const engine::PdfFont font = ReportFonts::Regular(float(text.Size) * PrintHelper::TextSizeUnit * _scale.Scale);
    constexpr float DigitHeight = 0.72f;  // as a share of the font size; the texts of plans are numbers
    // Half the width and height of the text, turned from points back into the plane of the view,
    // where the base point lies. At a scale of 0.1, a text 20 points wide has a half width of 100
    // mm.
    const Float2 half = Float2(font.Width(text.TheText), font.Size * DigitHeight) * (0.5f / _scale.Scale);
    const Float2 start = AnchorPointHelper::CalculateAnchorPointForAnchorPoint(
        text.BasePointPosition, text.BasePoint, half.X, half.Y, BasePointPosition::BottomLeft);
    // The start is found as if the text were level, and is then turned around the base point
    // together with the text.
    const Float2 baseline = _scale.ToPage(RotateAround(start, text.BasePoint, text.Rotation));
    // The halo has to come first, or it would cover the text.
    _page.Halo(font, text.TheText, baseline, -Round(text.Rotation));
    _page.Text(font, text.TheText, baseline, -Round(text.Rotation));
  }

  void Accept(UiAdapterShape<TheGridShape>&) override {}
  // An exception from here ends the drawing of the whole report, and PdfRoomOutput::Compile passes
  // it to onError.
  void Accept(UiAdapterShape<LineShape>&) override { throw NotImplementedError(); }
  void Accept(EmptyShape&) override { throw NotImplementedError(); }

 private:
  std::vector<PdfPoint> ToPage(const std::vector<Float2>& points) const {
    return SelectArray(points, [this](const Float2& point) { return PdfPoint{_scale.ToPage(point)}; });
  }

  void DrawRings(const std::vector<std::vector<Float2>>& rings, const IFilledShape& look) {
    const auto paths = SelectArray(rings, [this](const std::vector<Float2>& ring) { return ToPage(ring); });
    // The outlines follow the fill, which would otherwise cover the inner half of their width.
    Fill(paths, look.Brush);
    for (const std::vector<PdfPoint>& path : paths) DrawLine(path, look.Pen, true);
  }

  void Fill(const std::vector<std::vector<PdfPoint>>& paths, const Brush& brush) {
    if (brush.Color == Colors::Empty) return;
    _page.BrushColour = brush.Color.ToArgb(true);
    _page.Fill(paths);
  }

  void DrawLine(const std::vector<PdfPoint>& path, const Pen& pen, bool close, float thinnest = ThinnestLine) {
    // Without this check, the minimum width would make a line visible that has no width.
    if (pen.Width <= 0) return;
    _page.Path(path, pen.Color.ToArgb(true), std::max(pen.Width * _scale.Scale, thinnest), false, close);
  }

  // A copy, so that changing BrushColour leaves the caller's page object as it was.
  engine::PdfPage _page;
  PageScale _scale;
  PictureLoader& _pictures;
};

}  // namespace

RoomPlan::TakenPlan RoomPlan::Take(const View2DBase& view, Float2 pageSize, PictureLoader& pictures) {
  std::vector<Ref<IUiAdapterShape>> shapes = view.VisibleShapes();
  // Within one draw order, lower shapes come first. The sort is stable, so shapes that are equal
  // in both keep the order of the view.
  std::ranges::stable_sort(
      shapes, {}, [](const Ref<IUiAdapterShape>& shape) { return std::pair(GetDrawOrder(shape), shape->Height()); });
  ShapeBoundsCalculator calculator;
  for (const Ref<IUiAdapterShape>& shape : shapes) {
    shape->Visit(calculator);
    if (const auto* image = dynamic_cast<const Image*>(shape->Shape())) pictures.Load(image->Texture);
  }
  const auto [leftTop, rightBottom] = PrintHelper::GetPlanMargins();
  const Float2 available = pageSize - leftTop - rightBottom;
  const BoundingBoxN<Float2> bounds = calculator.BoundBox();
  const Float2 size = bounds.GetDimensions();
  // Shapes of 5000 by 4000 mm on 500 by 700 points allow 0.1 and 0.175, so the width decides with
  // 0.1.
  const float largest = std::min(available.X / size.X, available.Y / size.Y);
  // Shapes without any extent give no finite scale. It becomes 0, by which PdfRoomOutput::AddPlans
  // drops the plan.
  return {std::move(shapes), bounds.GetCenter(), leftTop + available * 0.5f, view.Zoom(),
          std::isfinite(largest) ? largest : 0};
}

void RoomPlan::Draw(const engine::PdfPage& page, const TakenPlan& plan, float scale, PictureLoader& pictures) {
  // The offset brings the middle of the shapes to the middle of the available area. With a centre
  // at 2500, a scale of 0.1 and a page centre at 300 it is 50, and 2500 * 0.1 + 50 is 300 again.
  ShapeIterator iterator(page, {scale, plan.PageCenter - plan.Center * scale}, pictures);
  for (const Ref<IUiAdapterShape>& shape : plan.Shapes) shape->Visit(iterator);
}

void RoomPlan::DrawText(engine::PdfPage& page, const PageScale& scale, const engine::PdfFont& font,
                        std::string_view text, Float2 point, int degrees) {
  page.Text(font, text, scale.ToPage(point) - Float2(font.Width(text) / 2, 0), -degrees);
}

void RoomPlan::DrawEllipse(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radiusX, float radiusY) {
  // Only the centre goes through the scale, so a mark keeps its size on paper however large the
  // plan is drawn.
  page.Stroke(MakeArc(scale.ToPage(centre), {radiusX, radiusY}, Angle::Zero, Angle::FromDegrees(360)));
}

void RoomPlan::DrawCircle(engine::PdfPage& page, const PageScale& scale, Float2 centre, float radius) {
  DrawEllipse(page, scale, centre, radius, radius);
}

}  // namespace tessor
