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
struct DrawRun;

// The textured triangles of a drawable: the glyphs of a text, or a picture.
struct TexturedPiece {
  Ref<const engine::Material> Material;
  std::vector<engine::Vertex> Triangles;
  bool IsDownloaded = false;  // the texture comes from a download, and is null until that has finished
};

// A text whose value can be edited, with its hit box in pixels with y down.
struct EditableText {
  Ref<UiAdapterShape<Text>> Shape;
  Quad Outline;
};

// The picture of an image drawable. The token keeps it in memory.
struct PictureDownload {
  Ref<const ITextureDescriptor> Descriptor;
  Ref<IDownloadToken> Token;
  Ref<engine::Material> Material;  // has no texture until the download has finished
};

// The cached geometry of one drawable, in pixels with y up.
struct CachedShape {
  std::vector<engine::Vertex> Triangles;  // untextured; drawn before Pieces
  Ref<const DrawRun> OwnRun;              // takes over Triangles if they are too many to be batched with others
  std::vector<TexturedPiece> Pieces;
  std::optional<EditableText> Editable;
  PictureDownload Picture;
  TriangleCache Fill;
  int ZIndex = 0;
  std::uint64_t Version = 0;  // unique in the cache, and renewed at every update
};

// The triangles of consecutive drawables that share a material, batched into one draw call.
struct DrawRun {
  Ref<const engine::Material> Material;
  engine::VertexList Triangles;
  std::vector<std::uint64_t> Contents;  // the CachedShape::Version of each drawable in the run
  bool IsDownloaded = false;

  bool WaitsForPicture() const { return IsDownloaded && !Material->MainTexture; }
};

// Caches the triangles of a view's drawables by id, and batches them into DrawRuns. Unchanged runs stay on the GPU.
class ShapeCache {
 public:
  // Returns the emptied entry of a new or changed drawable, for the caller to fill.
  CachedShape& ShapeUpdated(std::int64_t id, int zIndex);
  void ShapeRemoved(std::int64_t id);
  void Clear();

  void RebuildOrder();  // call after changes, to bring Shapes() up to date
  const std::vector<Ref<const DrawRun>>& Shapes() const { return _runs; }
  Ref<UiAdapterShape<Text>> TryGetClickedText(Float2 point) const;  // null if no editable text is at the point

 private:
  std::unordered_map<std::int64_t, CachedShape> _shapes;
  std::vector<Ref<const DrawRun>> _runs;
  std::uint64_t _lastVersion = 0;
  bool _requiresOrderRebuild = false;
};

}  // namespace tessor
