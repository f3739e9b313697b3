#pragma once
#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/graphics/ImmediateDrawing.h"
#include "engine/graphics/Material.h"
#include "frontend/drawing/TriangleCache.h"
#include "utility/Ref.h"
#include "views/drawing/ShapeOutliner.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

class IDownloadToken;

// What shows a texture: the glyphs of a text, a picture.
struct TexturedPiece {
  Ref<const engine::Material> Material;
  std::vector<engine::Vertex> Triangles;
  bool IsDownloaded = false;  // the material has no texture until the picture has come
};

// A text whose value can be typed in, and where clicks find it: pixels with y down.
struct EditableText {
  Ref<UiAdapterShape<Text>> Shape;
  Quad Outline;
};

// The picture of an image drawable. The token keeps it in memory.
struct PictureDownload {
  Ref<const ITextureDescriptor> Descriptor;
  Ref<IDownloadToken> Token;
  Ref<engine::Material> Material;  // without a texture until that has come
};

// All that one drawable draws, in pixels with y up.
struct CachedShape {
  std::vector<engine::Vertex> Triangles;  // in plain colours, below the pieces
  std::vector<TexturedPiece> Pieces;
  std::optional<EditableText> Editable;
  PictureDownload Picture;
  TriangleCache Fill;
  int ZIndex = 0;
  std::uint64_t Version = 0;  // no other content has the same one
};

// Triangles of neighbours in the order of drawing that one call draws.
struct DrawRun {
  Ref<const engine::Material> Material;
  engine::VertexList Triangles;
  std::vector<std::uint64_t> Contents;  // versions of the drawables
  bool IsDownloaded = false;

  bool WaitsForPicture() const { return IsDownloaded && !Material->MainTexture; }
};

// What a view's drawables draw, by their ids. Runs in which nothing has changed stay on the GPU.
class ShapeCache {
 public:
  // The entry of a new or changed drawable, to be filled anew.
  CachedShape& ShapeUpdated(std::int64_t id, int zIndex);
  void ShapeRemoved(std::int64_t id);
  void Clear();

  void RebuildOrder();  // after changes
  const std::vector<Ref<const DrawRun>>& Shapes() const { return _runs; }
  Ref<UiAdapterShape<Text>> TryGetClickedText(Float2 point) const;  // or none

 private:
  std::unordered_map<std::int64_t, CachedShape> _shapes;
  std::vector<Ref<const DrawRun>> _runs;
  std::uint64_t _lastVersion = 0;
  bool _requiresOrderRebuild = false;
};

}  // namespace tessor
