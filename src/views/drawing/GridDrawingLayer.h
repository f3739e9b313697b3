#pragma once
#include "math/vectors/Float4.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

// The grid behind a view.
class GridDrawingLayer : public SimpleDrawingLayer2D {
 public:
  GridDrawingLayer(Float4 largeGridColor, Float4 smallGridColor);

  // Not used by the planner:
  // Marks the grid as changed, so that it is drawn anew.
  void Refresh();

 private:
  Ref<IUiAdapterShape> _gridShape;
};

}  // namespace tessor
