#include "commands/updates/StoredCoverings.h"

#include "commands/updates/FaceRelations.h"
#include "commands/updates/UpdateSafely.h"
#include "model/derived/Surfaces.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/TileStarts.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// Whether most of what the face adds to the faces of this covering was laid with it.
bool WasLaidOver(const Area& laid, const ConstructionFace& source, const ConstructionFace& face,
                 const Surfaces::Faces& group) {
  Area added = Surfaces::Carry(face.Area, face, source);
  for (const Ref<ConstructionFace>& other : group)
    if (other.get() != &face && AreCoveredAlike(*other->BackgroundRegion, *source.BackgroundRegion))
      added.Subtract(Surfaces::Carry(other->Area, *other, source));
  const double size = added.CalculateArea();
  added.Intersect(laid);
  constexpr double tooSmall = 100;  // mm²
  return size > tooSmall && added.CalculateArea() > size / 2;
}

}  // namespace

void RestoreStoredCoverings(const FaceRelations& relations) {
  for (const std::vector<size_t>& indices : relations.Groups) {
    const auto group = SelectArray(indices, [&](size_t face) { return relations.Faces[face].Face; });
    for (const Ref<ConstructionFace>& source : group) {
      const Area laid = source->BackgroundRegion->OriginalArea;
      if (As<EmptyRegion>(source->BackgroundRegion) || laid.IsEmpty()) continue;
      for (const Ref<ConstructionFace>& face : group)
        UpdateSafely(*face, [&] {
          if (face == source || Surfaces::IsBareReveal(*face) || !WasLaidOver(laid, *source, *face, group)) return;
          if (!AreCoveredAlike(*face->BackgroundRegion, *source->BackgroundRegion))
            face->BackgroundRegion = Surfaces::CoverLike(*source->BackgroundRegion, *face->BackgroundRegion);
          TileStarts::StartLike(*source, *face);
        });
    }
  }
}

}  // namespace tessor
