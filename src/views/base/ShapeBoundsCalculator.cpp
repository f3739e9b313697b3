/*
 * Gathers points of the visited drawables in one cloud, from which the bounds are made. Each
 * `Accept` that measures a shape takes either its own points or the corners of its bounding
 * rectangle, and passes them through `Add`, which drops background objects. The cloud is never
 * emptied, so each set of shapes needs its own calculator.
 */
#include "views/base/ShapeBoundsCalculator.h"

namespace tessor {

void ShapeBoundsCalculator::Add(const IShape& shape, const std::vector<Float2>& points) {
  if (!shape.BackgroundObject) _pointCloud.insert(_pointCloud.end(), points.begin(), points.end());
}

void ShapeBoundsCalculator::AddBounds(const IShape& shape) {
  const auto bounds = shape.GetBoundingRect();
  // Two opposite corners are enough, since a box around them covers the whole rectangle.
  Add(shape, {bounds.Minimum, bounds.Maximum});
}

void ShapeBoundsCalculator::Accept(UiAdapterShape<AreaShape>& shape) {
  // An empty area has its bounds at the origin, which must not be counted.
  if (!shape.Shape()->Area.IsEmpty()) AddBounds(*shape.Shape());
}
void ShapeBoundsCalculator::Accept(UiAdapterShape<PolygonShape>& shape) { Add(*shape.Shape(), shape.Shape()->Path); }
void ShapeBoundsCalculator::Accept(UiAdapterShape<Pie>& shape) { AddBounds(*shape.Shape()); }
void ShapeBoundsCalculator::Accept(UiAdapterShape<Path>& shape) { Add(*shape.Shape(), shape.Shape()->Points); }
void ShapeBoundsCalculator::Accept(UiAdapterShape<BatchShape>& shape) { AddBounds(*shape.Shape()); }
void ShapeBoundsCalculator::Accept(UiAdapterShape<Image>& shape) { AddBounds(*shape.Shape()); }
void ShapeBoundsCalculator::Accept(EmptyShape&) { throw NotImplementedError(); }

}  // namespace tessor
