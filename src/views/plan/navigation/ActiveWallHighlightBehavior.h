#pragma once
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"

namespace tessor {

struct Wall;

// Marks, in the small plan, the wall that the elevation or the region view shows.
class ActiveWallHighlightBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnEvent(const IEvent& busEvent) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _drawingLayer; }

 private:
  void Draw();

  const Ref<SimpleDrawingLayer2D> _drawingLayer = New<SimpleDrawingLayer2D>("active wall");
  Ref<Wall> _wall;  // null while no wall is active
};

}  // namespace tessor
