/*
 * Computes the bounds of an area and chains pen strokes into a loop, each curve starting where the
 * last one ended.
 */
#include "math/curves/ShapeArea.h"

namespace tessor::Shapes2 {

BoundingBoxN<Float2> GetBounds(const Area& area) {
  if (area.GetSegments().empty()) return {};
  BoundingBoxN<Float2> bounds = area.GetSegments().front()->GetBounds();
  for (const auto& segment : area.GetSegments()) bounds = bounds.Combine(segment->GetBounds());
  return bounds;
}

Float2 AreaBuilder::RequirePen() const {
  if (_closed) throw InvalidOperationError("area closed");
  if (!_current) throw InvalidOperationError("call moveTo first");
  return *_current;
}

void AreaBuilder::Draw(std::vector<Float2> points) {
  // RequirePen throws before anything has changed, so a refused stroke leaves the builder as it
  // was.
  points.insert(points.begin(), RequirePen());
  _current = points.back();
  _curves.push_back(Bezier::Make(points));
}

void AreaBuilder::Close() {
  RequirePen();
  if (_curves.empty()) return;
  LineTo(_curves.front()->GetControlPoints().front());
  // From here on RequirePen refuses every further stroke, even after another MoveTo.
  _current.reset();
  _closed = true;
}

}  // namespace tessor::Shapes2
