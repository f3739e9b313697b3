#pragma once
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"

namespace tessor {

// Shows the plan's origin and the directions of its axes.
// Not used by the planner.
class BasePointDrawingBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _drawingLayer; }

 private:
  void Draw();

  const Ref<SimpleDrawingLayer2D> _drawingLayer = New<SimpleDrawingLayer2D>("axes");
};

}  // namespace tessor
