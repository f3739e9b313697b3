#pragma once
#include <vector>

#include "math/primitives/Distance2Rectangle.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Computes the bounds of the drawables that it visits, leaving out texts, grids, infinite lines and background objects.
class ShapeBoundsCalculator : public IUiAdapterShapesVisitor {
 public:
  void Accept(UiAdapterShape<AreaShape>& shape) override;
  void Accept(UiAdapterShape<PolygonShape>& shape) override;
  void Accept(UiAdapterShape<Pie>& shape) override;
  void Accept(UiAdapterShape<Path>& shape) override;
  void Accept(UiAdapterShape<BatchShape>& shape) override;
  void Accept(UiAdapterShape<Image>& shape) override;
  void Accept(UiAdapterShape<LineShape>&) override {}
  void Accept(UiAdapterShape<Text>&) override {}
  void Accept(UiAdapterShape<TheGridShape>&) override {}
  void Accept(EmptyShape&) override;

  // The box is unbounded if no drawable was measured.
  BoundingBoxN<Float2> BoundBox() const { return BoundingBoxN<Float2>::FromPoints(_pointCloud); }
  tessor::Distance2Rectangle Distance2Rectangle() const { return tessor::Distance2Rectangle::FromNative(BoundBox()); }

 private:
  void Add(const IShape& shape, const std::vector<Float2>& points);
  void AddBounds(const IShape& shape);

  std::vector<Float2> _pointCloud;
};

}  // namespace tessor
