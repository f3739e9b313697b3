/*
 * Keeps the triangles of each drawable and joins neighbours in drawing order into runs that take
 * one draw call each. ShapeUpdated and ShapeRemoved only mark the order as outdated; RebuildOrder
 * then sorts the drawables by ZIndex, cuts them into runs and reuses every old run it finds with
 * the same material and versions. Versions stand for contents, so vertices are never compared.
 */
#include "frontend/drawing/ShapeCache.h"

#include <algorithm>
#include <span>
#include <utility>

#include "math/polygons/PolygonTools.h"

namespace tessor {
namespace {

// The size limit of a DrawRun: small enough that rebuilding a changed one is cheap, large enough that a plan needs few
// draw calls.
constexpr std::size_t MostVerticesInRun = 8000;

// One list of triangles in drawing order. It refers to data inside the cached shapes, so it must
// not outlive them or a change to them.
struct Part {
  const Ref<const engine::Material>& Material;
  const std::vector<engine::Vertex>& Triangles;
  std::uint64_t Version;
  bool IsDownloaded = false;
  const Ref<const DrawRun>* OwnRun = nullptr;
};

const Ref<const engine::Material>& PlainMaterial() {
  // One shared object, because runs are cut and recognised by comparing materials, and untextured
  // parts must compare as equal.
  static const Ref<const engine::Material> plain = New<engine::Material>(engine::Material{"2D/Colour"});
  return plain;
}

// Moves the untextured triangles of a drawable into a run of their own, which saves copying megabytes for a tiled
// floor.
void MoveToOwnRun(CachedShape& shape) {
  const auto run = New<DrawRun>();
  run->Material = PlainMaterial();
  run->Contents = {shape.Version};
  run->Triangles.Vertices = std::exchange(shape.Triangles, {});
  shape.OwnRun = run;
}

std::vector<Part> PartsInOrder(const std::unordered_map<std::int64_t, CachedShape>& shapes) {
  const Ref<const engine::Material>& plain = PlainMaterial();
  std::vector<std::pair<int, const CachedShape*>> order;
  order.reserve(shapes.size());
  for (const auto& [id, shape] : shapes) order.emplace_back(shape.ZIndex, &shape);
  std::ranges::sort(order, {}, &std::pair<int, const CachedShape*>::first);

  std::vector<Part> parts;
  parts.reserve(shapes.size());
  for (const auto& [zIndex, shape] : order) {
    // An own run goes first, in the place of the untextured triangles it took over, so the pieces
    // are still drawn on top.
    if (shape->OwnRun)
      parts.push_back({plain, shape->OwnRun->Triangles.Vertices, shape->Version, false, &shape->OwnRun});
    if (!shape->Triangles.empty()) parts.push_back({plain, shape->Triangles, shape->Version});
    for (const TexturedPiece& piece : shape->Pieces)
      parts.push_back({piece.Material, piece.Triangles, shape->Version, piece.IsDownloaded});
  }
  return parts;
}

// How many of the first `parts` (triangle lists of drawables) can be batched into one DrawRun: they must share a
// material and stay within MostVerticesInRun.
std::size_t LengthOfRun(std::span<const Part> parts) {
  std::size_t count = 0, vertices = 0;
  while (count < parts.size() && parts[count].Material == parts[0].Material) {
    vertices += parts[count].Triangles.size();
    // The first part is accepted whatever its size. Parts of 3000, 4000 and 2000 vertices give 2,
    // since the third would make 9000; a single part of 9000 gives 1.
    if (count > 0 && vertices > MostVerticesInRun) break;
    ++count;
  }
  return count;
}

Ref<const DrawRun> MakeRun(std::span<const Part> parts) {
  // An own run holds more than MostVerticesInRun, so LengthOfRun never joins it with other parts
  // and it can be returned whole.
  if (parts[0].OwnRun) return *parts[0].OwnRun;
  const auto run = New<DrawRun>();
  run->Material = parts[0].Material;
  run->IsDownloaded = parts[0].IsDownloaded;
  run->Contents.reserve(parts.size());
  for (const Part& part : parts) {
    run->Contents.push_back(part.Version);
    auto& vertices = run->Triangles.Vertices;
    vertices.insert(vertices.end(), part.Triangles.begin(), part.Triangles.end());
  }
  return run;
}

}  // namespace

// Picture and Fill are kept from the last update, so an unchanged picture isn't downloaded again.
// The returned reference stays valid when other drawables are added, but not once this one is
// removed.
CachedShape& ShapeCache::ShapeUpdated(std::int64_t id, int zIndex) {
  CachedShape& shape = _shapes[id];
  shape.Triangles.clear();
  shape.OwnRun = {};
  shape.Pieces.clear();
  shape.Editable.reset();
  shape.ZIndex = zIndex;
  shape.Version = ++_lastVersion;
  _requiresOrderRebuild = true;
  return shape;
}

void ShapeCache::ShapeRemoved(std::int64_t id) {
  if (_shapes.erase(id) > 0) _requiresOrderRebuild = true;
}

// _lastVersion goes on counting, so versions from before the clearing are not given out again.
void ShapeCache::Clear() {
  _shapes.clear();
  _runs.clear();
}

// Searches the shapes and not the runs, so an updated text can be found before RebuildOrder has
// run.
Ref<UiAdapterShape<Text>> ShapeCache::TryGetClickedText(Float2 point) const {
  for (const auto& [id, shape] : _shapes)
    if (shape.Editable && PolygonTools::ContainsPoint(shape.Editable->Outline, point)) return shape.Editable->Shape;
  return {};
}

void ShapeCache::RebuildOrder() {
  if (!std::exchange(_requiresOrderRebuild, false)) return;
  // Must come before PartsInOrder, whose parts refer to the vectors that are emptied here.
  for (auto& [id, shape] : _shapes)
    if (shape.Triangles.size() > MostVerticesInRun) MoveToOwnRun(shape);
  const std::vector<Part> parts = PartsInOrder(_shapes);
  const std::vector<Ref<const DrawRun>> before = std::exchange(_runs, {});
  // The search goes on behind the last run that was kept, as unchanged runs usually keep their
  // order. If A, B, C becomes A, X, C, A is kept, X is not found and is built, and C is still
  // found because `next` hasn't moved past it. A run that moved forward past a kept one is built
  // again.
  auto next = before.begin();
  for (std::span<const Part> rest(parts); !rest.empty();) {
    const std::span<const Part> run = rest.first(LengthOfRun(rest));
    rest = rest.subspan(run.size());
    const auto isSame = [&](const Ref<const DrawRun>& old) {
      return old->Material == run[0].Material && std::ranges::equal(old->Contents, run, {}, {}, &Part::Version);
    };
    const auto kept = std::find_if(next, before.end(), isSame);
    _runs.push_back(kept == before.end() ? MakeRun(run) : *kept);
    if (kept != before.end()) next = kept + 1;
  }
}

}  // namespace tessor
