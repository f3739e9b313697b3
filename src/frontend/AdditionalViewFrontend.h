#pragma once
#include <functional>

#include "engine/Component.h"
#include "engine/graphics/Texture.h"
#include "frontend/drawing/View2DPainter.h"

namespace tessor {

// Renders an off-screen view into pictures. Its scene object has a camera of its own, which is switched off.
class AdditionalViewFrontend : public engine::Component {
 public:
  View2DPainter Painter;

  void SetAdditionalView(Ref<View2DBase> view) { Painter.Show(std::move(view)); }
  // Calls `done` before it returns. The callback may destroy this component.
  void RenderPreviewTexture(Float2 size, const std::function<void(Ref<engine::Texture>)>& done);

  void OnRendered() override { Painter.Draw(); }
};

}  // namespace tessor
