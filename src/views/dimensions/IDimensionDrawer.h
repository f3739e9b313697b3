#pragma once
#include <vector>

#include "utility/Ref.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

class DimensionRegistry;
struct DimensionParameters;
struct DimensionedShapeBase;
struct ModelObject;

// Shows the dimensions of a view: those of the selected element, or what a tool hands it.
struct IDimensionDrawer {
  virtual ~IDimensionDrawer() = default;

  // What can be measured. Views fill it when they make their shapes; tools don't add their previews.
  virtual DimensionRegistry& GetAllShapes() = 0;
  // Raises an InvalidOperationError for an element without one.
  virtual Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const = 0;

  // What is shown from the next update on. Lines shorter than the smallest dimension are left out.
  virtual void SetDrawnParameters(const std::vector<DimensionParameters>& lines) = 0;
  virtual void UpdateDimensions() = 0;
  virtual void ClearDimensions() = 0;         // at once
  virtual void SetHidden(bool isHidden) = 0;  // hidden lines are kept, and go on following the selection

  virtual Ref<IDrawingLayer2D> GetDrawingLayer() = 0;
  virtual void Deactivate() = 0;  // with its view; once more does no harm
};

}  // namespace tessor
