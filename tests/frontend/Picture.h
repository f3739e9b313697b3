#pragma once
#include <string>

#include "../Picture.h"
#include "engine/Stage.h"
#include "frontend/drawing/View2DPainter.h"

namespace tessor {

// A window that shows one 2D view.
class PaintedStage {
 public:
  explicit PaintedStage(const Ref<View2DBase>& view);
  // Draws a frame of the view.
  Ref<engine::Texture> Picture();

  View2DPainter Painter;

 private:
  engine::Stage _stage;
};

// Paints `view` in a window and compares the result with a stored picture; see tests/Picture.h.
void ExpectPicture(const std::string& name, const Ref<View2DBase>& view);

}  // namespace tessor
