#pragma once
#include "views/base/IView.h"
#include "views/base/ToolBehavior.h"
#include "views/drawers/WallOutlines.h"
#include "views/drawing/IZoomChangeNotifier.h"

namespace tessor {

// Keeps the contours of the room's walls in a plan.
class WallOutlineBehavior : public ToolBehaviorBase2D<IZoomChangeNotifier> {
 public:
  explicit WallOutlineBehavior(Distance strokeThickness) : _outlines(New<WallOutlines>(strokeThickness)) {}

  void OnActivate() override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _outlines; }

 private:
  const Ref<WallOutlines> _outlines;
};

}  // namespace tessor
