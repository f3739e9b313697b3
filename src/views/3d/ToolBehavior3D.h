#pragma once
#include "views/3d/DrawingLayers3D.h"
#include "views/base/ToolBehavior.h"

namespace tessor {

class View3D;

// A behaviour of the 3D view.
class ToolBehaviorBase3D : public ToolBehaviorBase {
 public:
  void Activate(ToolContext& context) override;
  View3D& View() const;
  // The layer of objects that the behaviour adds to the scene.
  virtual Ref<IDrawingLayer3D> GetToolOverlay() { return EmptyDrawingLayer<SceneObject>::Instance(); }

 private:
  View3D* _view = nullptr;
};

}  // namespace tessor
