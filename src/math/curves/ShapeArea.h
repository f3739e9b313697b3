#pragma once
#include "math/curves/Bezier.h"

namespace tessor::Shapes2 {

// A region of the plane that curves enclose: closed loops, one after another. With y up the inside lies on the right of
// each loop, so that a clockwise one is an outline and a counterclockwise one a hole.
// Not used by the planner.
class Area {
 public:
  Area() = default;
  explicit Area(std::vector<Ref<const IBezier>> beziers) : _beziers(std::move(beziers)) {}
  const std::vector<Ref<const IBezier>>& GetSegments() const { return _beziers; }

 private:
  std::vector<Ref<const IBezier>> _beziers;
};

// The box around the control points. Both its corners are (0, 0) for an area without segments.
BoundingBoxN<Float2> GetBounds(const Area& area);

// Draws a loop with a pen.
class AreaBuilder {
 public:
  void MoveTo(const Float2& vector) { _current = vector; }
  void LineTo(const Float2& vector) { Draw({vector}); }
  void QuadraticTo(const Float2& control, const Float2& end) { Draw({control, end}); }
  void CubicTo(const Float2& control1, const Float2& control2, const Float2& end) { Draw({control1, control2, end}); }
  // Closes the loop with a line back to its start. A loop without a segment stays open.
  void Close();
  // The area of what has been drawn so far.
  Area Build() const { return Area(_curves); }

 private:
  Float2 RequirePen() const;
  void Draw(std::vector<Float2> points);

  std::vector<Ref<const IBezier>> _curves;
  std::optional<Float2> _current;
  bool _closed = false;
};

}  // namespace tessor::Shapes2
