#pragma once
#include "views/base/IView.h"
#include "views/base/ToolBehavior.h"
#include "views/drawers/WallOutlines.h"
#include "views/drawing/IZoomChangeNotifier.h"

namespace tessor {

// Draws the outlines of the room's walls in a plan, and keeps them up to date.
class WallOutlineBehavior : public ToolBehaviorBase2D<IZoomChangeNotifier> {
 public:
  explicit WallOutlineBehavior(Distance strokeThickness) : _outlines(New<WallOutlines>(strokeThickness)) {}

  void OnActivate() override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _outlines; }

 private:
  const Ref<WallOutlines> _outlines;
};

}  // namespace tessor
