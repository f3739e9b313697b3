/*
 * Turns drawables measured in millimetres of the world into copies measured in pixels. `ToPixels`
 * visits the drawables one after another; the `Accept` for each kind reads the shape, converts its
 * places and lengths, and appends the result to `_pixelShapes`, which `ToPixels` then hands over.
 * Each visited drawable yields exactly one entry, so the result has the order and length of the
 * input. The originals are read through `Shape()`, not `Change()`, so a conversion tells no
 * listener to draw anew.
 */
#include "views/drawing/ViewZoomOffsetHelper.h"

#include <utility>

#include "geometry/shapes/AffineTransform.h"
#include "math/primitives/LineExtensions.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/GridHelper.h"

namespace tessor {

// `_worldView` reaches from the offset to the world position of the pixel `viewPixelSize`, in mm.
// Lines are clipped to it and grid lines are counted within it.
ViewZoomOffsetHelper::ViewZoomOffsetHelper(Distance2 offset, Float2 viewPixelSize, float scale, Distance gridLineStep)
    : _offset(offset),
      _scale(scale),
      _gridLineStep(gridLineStep.ToMM()),
      _worldView(offset.ToMM(), CoordinateSpaceConverter::PixelToWorld(viewPixelSize, scale, offset).ToMM()) {}

ViewZoomOffsetHelper::Shapes ViewZoomOffsetHelper::ToPixels(const Shapes& shapes) {
  for (const auto& shape : shapes) shape->Visit(*this);
  // Leaves `_pixelShapes` empty for the next call, which would otherwise return these copies
  // again.
  return std::exchange(_pixelShapes, {});
}

template <class TShape>
void ViewZoomOffsetHelper::Add(TShape shape, const IUiAdapterShape& source) {
  // The copy keeps the id because `newId` stays false. It doesn't take over the listeners, so a
  // `Touch` on it doesn't reach those of the original.
  _pixelShapes.push_back(New<UiAdapterShape<TShape>>(std::move(shape), source));
}

Float2 ViewZoomOffsetHelper::WorldToPixel(Float2 pointMm) const {
  return CoordinateSpaceConverter::WorldMmToPixel(pointMm, _scale, _offset);
}

std::vector<Float2> ViewZoomOffsetHelper::WorldToPixel(const std::vector<Float2>& pointsMm) const {
  return CoordinateSpaceConverter::WorldMmToPixel(pointsMm, _scale, _offset);
}

// A length is only scaled. The offset matters for points alone.
float ViewZoomOffsetHelper::WorldToPixel(float lengthMm) const {
  return CoordinateSpaceConverter::WorldDistanceMmToPixelDistance(lengthMm, _scale);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<AreaShape>& shape) {
  AreaShape copy = *shape.Shape();
  // The transform scales about the world's zero point and then shifts by the pixel where that
  // point lies. With 0.5 pixels per mm and an origin of (100, 50), the point (200, 40) lands at
  // (200, 70).
  const Float2 origin = WorldToPixel(Float2());
  const double pixelsPerMm = WorldToPixel(1.f);
  copy.Area = copy.Area.TransformSingle({pixelsPerMm, 0, 0, pixelsPerMm, origin.X, origin.Y});
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<PolygonShape>& shape) {
  PolygonShape copy = *shape.Shape();
  copy.Path = WorldToPixel(copy.Path);
  for (auto& hole : copy.Holes) hole = WorldToPixel(hole);
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<Pie>& shape) {
  Pie copy = *shape.Shape();
  copy.Location = WorldToPixel(copy.Location);
  copy.RadiusX = WorldToPixel(copy.RadiusX);
  copy.RadiusY = WorldToPixel(copy.RadiusY);
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<Path>& shape) {
  Path copy = *shape.Shape();
  copy.Points = WorldToPixel(copy.Points);
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<BatchShape>& shape) {
  const BatchShape& batch = *shape.Shape();
  // Built from the brush and the pen alone, so that the two point lists aren't copied just to be
  // overwritten.
  BatchShape copy(batch.Brush, batch.Pen);
  copy.Triangles = WorldToPixel(batch.Triangles);
  copy.Lines = WorldToPixel(batch.Lines);
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<Image>& shape) {
  Image copy = *shape.Shape();
  copy.Location = WorldToPixel(copy.Location);
  // The scale is converted like a length, so the image grows with the zoom: 2 becomes 1 at 0.5
  // pixels per mm.
  copy.Scale = {WorldToPixel(copy.Scale.X), WorldToPixel(copy.Scale.Y)};
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<LineShape>& shape) {
  const LineShape& line = *shape.Shape();
  if (const auto visible = GetRectangleIntersection(line.Line, _worldView, 0.001f)) {
    // The clipped line becomes a `Path` of two points, so a visitor of the copies meets it as a
    // `Path`, not as a `LineShape`.
    Add(Path({WorldToPixel(visible->Start), WorldToPixel(visible->End)}, line.Pen), shape);
  } else {
    // Keeps an entry with the line's id in the result, though there is nothing to draw.
    _pixelShapes.push_back(New<EmptyShape>(shape));
  }
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<Text>& shape) {
  Text copy = *shape.Shape();
  copy.BasePoint = WorldToPixel(copy.BasePoint);
  Add(std::move(copy), shape);
}

void ViewZoomOffsetHelper::Accept(UiAdapterShape<TheGridShape>& shape) {
  constexpr float closestLines = 3;  // the least spacing of grid lines in pixels; denser ones would turn the view grey
  // The limit is passed in mm, like the step: at 0.01 pixels per mm, 3 pixels are 300 mm.
  const float step = GridHelper::GetCoarserStep(_gridLineStep, closestLines / WorldToPixel(1.0f), 1);
  TheGridShape copy = *shape.Shape();
  // Start, counts and big-line offsets are worked out in mm; only the first lines and the step are
  // turned into pixels. A vertical line has a fixed X, so X values set the vertical lines and Y
  // values the horizontal ones.
  const Float2 start(GridHelper::GetGridLinesStart(_worldView.Minimum.X, step),
                     GridHelper::GetGridLinesStart(_worldView.Minimum.Y, step));
  const Float2 firstLines = WorldToPixel(start);
  copy.LinesStep = WorldToPixel(step);
  copy.FirstVerticalLineOffset = firstLines.X;
  copy.FirstHorizontalLineOffset = firstLines.Y;
  copy.VerticalLines = GridHelper::GetLinesCount(start.X, _worldView.Maximum.X, step);
  copy.HorizontalLines = GridHelper::GetLinesCount(start.Y, _worldView.Maximum.Y, step);
  copy.VerticalBigLineOffset = GridHelper::GetBigLinesOffset(start.X, step);
  copy.HorizontalBigLineOffset = GridHelper::GetBigLinesOffset(start.Y, step);
  Add(std::move(copy), shape);
}

// Without geometry there is nothing to convert, so the result shares this very object with the
// input.
void ViewZoomOffsetHelper::Accept(EmptyShape& shape) { _pixelShapes.push_back(shape.shared_from_this()); }

}  // namespace tessor
