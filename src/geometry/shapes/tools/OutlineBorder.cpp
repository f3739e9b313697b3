/*
 * Turns a segment and its offset copy into a closed strip, and gives the lines by which that copy
 * can be extended at either end. A strip is built once, on the first request, and then kept. The
 * shape of the whole border is not derived from the parts here but has to be set first.
 */
#include "geometry/shapes/tools/OutlineBorder.h"

#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/ShapeTools.h"

namespace tessor::Geom2D {

const Area& OutlineBorderPart::GetShape() const {
  // A CornerPart gets its shape on construction, so it never reaches BuildPartShape, which would
  // ask it for an original it doesn't have.
  if (!_shape) _shape = BuildPartShape();
  return *_shape;
}

Area OutlineBorderPart::BuildPartShape() const {
  GeneralPath strip;
  // The original runs backwards so that the outline goes round the strip. For an original from (0,
  // 0) to (10, 0) and a copy 2 away, the corners are (10, 0), (0, 0), (0, 2) and (10, 2); without
  // the reversal the connecting sides would cross.
  strip.Append(*GetReversedOriginal(), false);
  strip.Append(*Outline, true);
  strip.ClosePath();
  return Area(strip);
}

// The line that extends Outline backwards beyond its start: the tangent there for a single curve, and the chord of the
// first segment for a path.
StreightLine2D OutlineBorderPart::GetAdjoiningLineAtBeginning() const {
  if (const auto quad = As<QuadCurve2D>(Outline)) return {quad->GetCtrlPt(), quad->GetP1()};
  if (const auto cubic = As<CubicCurve2D>(Outline)) return {cubic->GetCtrlP1(), cubic->GetP1()};
  const auto pieces = ShapeTools::GetSeparatedShapes(*Outline);
  if (pieces.empty()) return {};
  const auto first = As<ShapePart>(pieces.front());
  return {first->GetP2(), first->GetP1()};
}

// The second point is the outline's end, so the line's direction leads away from the segment, as
// it does at the beginning.
StreightLine2D OutlineBorderPart::GetAdjoiningLineAtEnd() const {
  if (const auto quad = As<QuadCurve2D>(Outline)) return {quad->GetCtrlPt(), quad->GetP2()};
  if (const auto cubic = As<CubicCurve2D>(Outline)) return {cubic->GetCtrlP2(), cubic->GetP2()};
  const auto pieces = ShapeTools::GetSeparatedShapes(*Outline);
  if (pieces.empty()) return {};
  const auto last = As<ShapePart>(pieces.back());
  return {last->GetP1(), last->GetP2()};
}

const Shape& OutlineBorder::GetShape() const {
  if (!_shape) throw ArgumentError("Outline was not calculated.");
  return *_shape;
}

}  // namespace tessor::Geom2D
