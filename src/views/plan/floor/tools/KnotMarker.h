#pragma once
#include "math/measurements/Distance2.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// A square around a knot of walls that keeps its size on the screen.
class KnotMarker {
 public:
  KnotMarker(const Brush& brush, const Pen& pen);

  const Ref<UiAdapterShape<PolygonShape>>& Shape() const { return _shape; }
  void Place(Distance2 location, float zoom);

  static Brush KnotBrush();
  static Pen KnotPen();

 private:
  Ref<UiAdapterShape<PolygonShape>> _shape;
};

}  // namespace tessor
