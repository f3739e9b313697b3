#pragma once
#include <functional>
#include <span>
#include <vector>

#include "frontend/drawing/ShapeCache.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct IResourcesProvider;
namespace engine {
class Font;
}

// The font and the icon with which texts are drawn.
struct DrawingTools {
  Ref<engine::Font> DynamicFont;
  Ref<const engine::Material> EditDimensionIcon;  // beside texts that can be edited
};

// Turns drawables, which are in the view's pixels with y down, into triangles in the ShapeCache.
class ShapeRenderer : private IUiAdapterShapesVisitor {
 public:
  // Returns the provider of pictures. It is called only when a picture has to be loaded.
  using Resources = std::function<IResourcesProvider&()>;
  ShapeRenderer(ShapeCache& cache, const DrawingTools& tools, Float2 viewSize, Resources resources);
  // If rendering the shape throws, the error is logged and the shape is removed from the cache.
  void Render(IUiAdapterShape& shape);

 private:
  void Accept(UiAdapterShape<AreaShape>& shape) override;
  void Accept(UiAdapterShape<PolygonShape>& shape) override;
  void Accept(UiAdapterShape<Pie>& shape) override;
  void Accept(UiAdapterShape<Path>& shape) override;
  void Accept(UiAdapterShape<BatchShape>& shape) override;
  void Accept(UiAdapterShape<Image>& shape) override;
  void Accept(UiAdapterShape<LineShape>& shape) override;
  void Accept(UiAdapterShape<Text>& shape) override;
  void Accept(UiAdapterShape<TheGridShape>& shape) override;
  void Accept(EmptyShape& shape) override;

  void Fill(std::span<const Float2> outline, Float4 colour);
  void FillTriangles(std::span<const Float2> corners, Float4 colour);
  void StrokeLine(Float2 start, Float2 end, const Pen& pen);
  void StrokeRings(const Geom2D::RingCollection& rings, const Pen& pen, bool isSnapped);
  void StrokePolygon(std::span<const Float2> outline, const Pen& pen);
  void AddEditing(UiAdapterShape<Text>& shape, Float2 centre, Float2 size);
  void AddQuad(const Quad& corners, Float4 colour);
  void AddTexturedQuad(TexturedPiece& piece, const Quad& corners, Float4 colour, const Quad& texture);
  engine::Vertex MakeVertex(Float2 pixel, Float4 colour, Float2 textureCoordinate = {}) const;

  ShapeCache& _cache;
  const DrawingTools& _tools;
  Resources _resources;
  Float2 _viewSize;
  CachedShape* _target = nullptr;
};

}  // namespace tessor
