/*
 * Stands in for a dimension drawer where nothing is to be drawn: updating does nothing and the
 * drawing layer is an empty one. The registry is a real one, though, so a shape that is added to
 * it can be found by its element.
 */
#pragma once
#include "views/dimensions/DimensionedShapes.h"
#include "views/dimensions/IDimensionDrawer.h"

namespace tessor {

// For views without dimensions.
class HiddenDimensions : public IDimensionDrawer {
 public:
  DimensionRegistry& GetAllShapes() override { return _shapes; }
  Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const override {
    if (const auto shape = _shapes.Find(element)) return shape;
    throw InvalidOperationError("The element has no dimensions.");
  }
  void SetDrawnParameters(const std::vector<DimensionParameters>&) override {}
  void UpdateDimensions() override {}
  void ClearDimensions() override {}
  Ref<IDrawingLayer2D> GetDrawingLayer() override { return EmptyDrawingLayer<IUiAdapterShape>::Instance(); }
  void Deactivate() override {}

 private:
  DimensionRegistry _shapes;
};

}  // namespace tessor
