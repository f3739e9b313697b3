#pragma once
#include <memory>

#include "utility/Ref.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

class DimensionLines;
class DimensionRegistry;
enum class DimensionRank;
struct DimensionedShapeBase;
struct ModelObject;

// Shows the dimensions of a view: those of the selected element, or what a tool measures.
struct IDimensionDrawer {
  virtual ~IDimensionDrawer() = default;

  // The registry of the elements that can be measured. Tools don't add their previews to it.
  virtual DimensionRegistry& GetAllShapes() = 0;
  // Raises an InvalidOperationError for an element that has no shape in the registry.
  virtual Ref<DimensionedShapeBase> GetShapeForObject(const ModelObject& element) const = 0;

  // Lines for a new owner, who has none at first.
  virtual std::unique_ptr<DimensionLines> AddLines(DimensionRank rank) = 0;

  virtual Ref<IDrawingLayer2D> GetDrawingLayer() = 0;
  virtual void Deactivate() = 0;  // called when the view is deactivated; safe to call twice
};

}  // namespace tessor
