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

  // The registry of the elements that can be measured. Tools don't add their previews to it.
  virtual DimensionRegistry& GetAllShapes() = 0;
  // Raises an InvalidOperationError for an element that has no shape in the registry.
  virtual Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const = 0;

  // Sets the lines that the next `UpdateDimensions` shows. Lines below `Settings::MinimumDimensionSize` are left out.
  virtual void SetDrawnParameters(const std::vector<DimensionParameters>& lines) = 0;
  virtual void UpdateDimensions() = 0;
  virtual void ClearDimensions() = 0;         // takes effect without `UpdateDimensions`
  virtual void SetHidden(bool isHidden) = 0;  // hidden lines are kept, and go on following the selection

  virtual Ref<IDrawingLayer2D> GetDrawingLayer() = 0;
  virtual void Deactivate() = 0;  // called when the view is deactivated; safe to call twice
};

}  // namespace tessor
