#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/primitives/BoundingBoxN.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

// Makes copies of drawables in pixels for a renderer, at a given zoom and offset. A copy has the id, the tags and the
// z-index of its original.
class ViewZoomOffsetHelper : private IUiAdapterShapesVisitor {
 public:
  using Shapes = std::vector<Ref<IUiAdapterShape>>;

  ViewZoomOffsetHelper(Distance2 offset, Float2 viewPixelSize, float scale, Distance gridLineStep);
  Shapes ToPixels(const Shapes& shapes);

 private:
  void Accept(UiAdapterShape<AreaShape>& shape) override;
  void Accept(UiAdapterShape<PolygonShape>& shape) override;
  void Accept(UiAdapterShape<Pie>& shape) override;
  void Accept(UiAdapterShape<Path>& shape) override;
  void Accept(UiAdapterShape<BatchShape>& shape) override;
  void Accept(UiAdapterShape<Image>& shape) override;
  void Accept(UiAdapterShape<LineShape>& shape) override;  // clips the line to the view; an EmptyShape if outside
  void Accept(UiAdapterShape<Text>& shape) override;
  void Accept(UiAdapterShape<TheGridShape>& shape) override;
  void Accept(EmptyShape& shape) override;

  template <class TShape>
  void Add(TShape shape, const IUiAdapterShape& source);
  Float2 WorldToPixel(Float2 pointMm) const;
  std::vector<Float2> WorldToPixel(const std::vector<Float2>& pointsMm) const;
  float WorldToPixel(float lengthMm) const;

  Distance2 _offset;
  float _scale;
  float _gridLineStep;
  BoundingBoxN<Float2> _worldView;  // what the view shows
  Shapes _pixelShapes;
};

}  // namespace tessor
