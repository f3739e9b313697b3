/*
 * Keeps the cached triangles of a 2D view in step with it and draws them. Show chooses the view or
 * a fixed snapshot and empties the cache, Update brings the cache to the view's current iteration,
 * and Draw sends the cached runs to the renderer. A snapshot leaves the view null, so that Update
 * returns at once and does not disturb it.
 */
#include "frontend/drawing/View2DPainter.h"

#include "engine/services/Resources.h"
#include "frontend/drawing/Fonts.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

const DrawingTools& TextTools() {
  // Static because ShapeRenderer keeps a reference to the tools; they are made at the first call.
  static const DrawingTools tools = [] {
    const auto pencil = engine::Texture::DrawSvg(engine::Resource("pictures/EditDimensionIcon").value(), 32);
    return DrawingTools{Fonts::Regular(), New<engine::Material>(engine::Material{"2D/Texture", {1, 1, 1, 1}, pencil})};
  }();
  return tools;
}

}  // namespace

void View2DPainter::Show(Ref<View2DBase> view) {
  _view = std::move(view);
  _drawnIteration.reset();
  _cache.Clear();
}

void View2DPainter::Show(std::span<const Ref<IUiAdapterShape>> shapes, Float2 viewSize,
                         ShapeRenderer::Resources resources) {
  Show({});
  ShapeRenderer renderer(_cache, TextTools(), viewSize, std::move(resources));
  for (const auto& shape : shapes) renderer.Render(*shape);
  _cache.RebuildOrder();
}

void View2DPainter::Update() {
  if (!_view || _drawnIteration == _view->RenderIteration()) return;
  // The view's lists of changes reach back one iteration only. With 7 drawn, 8 needs just the
  // changes, but 9 needs everything again.
  const bool sawLastOne = _drawnIteration && *_drawnIteration + 1 == _view->RenderIteration();
  _drawnIteration = _view->RenderIteration();

  ShapeRenderer renderer(_cache, TextTools(), _view->PixelSize(),
                         [this]() -> IResourcesProvider& { return _view->ResourcesProvider(); });
  const auto render = [&](const View2DBase::Shapes& shapes) {
    for (const auto& shape : shapes) renderer.Render(*shape);
  };
  if (sawLastOne) {
    for (const auto& shape : _view->AllShapesRemoved()) _cache.ShapeRemoved(shape->Id());
    render(_view->AllNewShapes());
    render(_view->AllChangedShapes());
  } else {
    _cache.Clear();
    render(_view->TransformedVisibleShapes());
  }
  _cache.RebuildOrder();
}

void View2DPainter::Draw() {
  _renderer.PrepareRendering();
  for (const auto& run : _cache.Shapes())
    if (!run->WaitsForPicture()) _renderer.Triangles(run->Triangles, *run->Material);
  _renderer.FinalizeRendering();
}

}  // namespace tessor
