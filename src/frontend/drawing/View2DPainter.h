#pragma once
#include <cstdint>
#include <optional>
#include <span>

#include "frontend/drawing/Renderer2D.h"
#include "frontend/drawing/ShapeRenderer.h"
#include "utility/Ref.h"

namespace tessor {

class View2DBase;

// Draws a 2D view after a camera of the platform layer has rendered.
class View2DPainter {
 public:
  void Show(Ref<View2DBase> view);  // null shows nothing
  const Ref<View2DBase>& View() const { return _view; }
  void Update();  // caches the view's changed drawables; call after each TransformShapes
  void Draw();    // call inside OnRendered
  // The editable text at a pixel of the view, or null.
  Ref<UiAdapterShape<Text>> TryGetClickedText(Float2 point) const { return _cache.TryGetClickedText(point); }

  // Not used by the planner:
  // Shows a snapshot of these drawables instead of a view. They are in the pixels of a view of size `viewSize`.
  void Show(std::span<const Ref<IUiAdapterShape>> shapes, Float2 viewSize, ShapeRenderer::Resources resources);

 private:
  Ref<View2DBase> _view;
  std::optional<std::int64_t> _drawnIteration;
  ShapeCache _cache;
  Renderer2D _renderer = Renderer2DFactory::Instance().GetRenderer2D();
};

}  // namespace tessor
