#include "views/drawing/Shapes.h"

namespace tessor {

BoundingBoxN<Float2> AreaShape::GetBoundingRect() const {
  const Rectangle2D bounds = Area.GetBounds();
  return {Float2(float(bounds.MinX()), float(bounds.MinY())), Float2(float(bounds.MaxX()), float(bounds.MaxY()))};
}

bool AreaShape::ContainsPoint(Float2 point, float tolerance) const {
  // The pointer is beside most areas, and asking an area itself takes long.
  if (!GetBoundingRect().GrowBy(tolerance).Contains(point)) return false;
  if (Area.Contains(point.X, point.Y)) return true;
  return tolerance != 0 &&
         Area.Intersects(point.X - tolerance, point.Y - tolerance, 2.0 * tolerance, 2.0 * tolerance);
}

}  // namespace tessor
