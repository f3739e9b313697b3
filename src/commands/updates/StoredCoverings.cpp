#include "commands/updates/StoredCoverings.h"

#include <algorithm>

#include "commands/updates/FaceRelations.h"
#include "commands/updates/TileStarts.h"
#include "commands/updates/UpdateSafely.h"
#include "commands/updates/UsualStart.h"
#include "model/derived/Surfaces.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

// A face whose covering was laid over another one.
struct LaidOver {
  Ref<ConstructionFace> Leader, Face;
  bool LookedOtherwise;  // the other face had another covering, or tiles that start elsewhere
};

class StoredCoverings {
 public:
  StoredCoverings(const Room& room, const FaceRelations& relations) : _room(room), _relations(relations) {}

  void Restore() {
    std::vector<LaidOver> hidden;
    for (const std::vector<size_t>& group : _relations.Groups) {
      const std::vector<LaidOver> laidOver = Spread(group);
      // Today the faces of a surface are covered alike. Otherwise one face led its whole plane, and hid the others.
      if (std::ranges::any_of(laidOver, &LaidOver::LookedOtherwise))
        hidden.insert(hidden.end(), laidOver.begin(), laidOver.end());
    }
    for (const LaidOver& laid : hidden) UpdateSafely(*laid.Face, [&] { RestoreAreas(laid.Face, *laid.Leader); });
  }

 private:
  const Ref<ConstructionFace>& Face(size_t face) const { return _relations.Faces[face].Face; }

  std::vector<LaidOver> Spread(const std::vector<size_t>& group) const {
    std::vector<LaidOver> laidOver;
    for (const size_t leader : group) {
      const Ref<ConstructionFace>& source = Face(leader);
      const Area laid = source->BackgroundRegion->OriginalArea;
      if (As<EmptyRegion>(source->BackgroundRegion) || laid.IsEmpty()) continue;
      for (const size_t other : group) {
        const Ref<ConstructionFace>& face = Face(other);
        // A bare reveal goes with the wall that it continues anyway, but with no other reveal.
        const bool goesWithWall = Surfaces::IsBareReveal(*face) && !Surfaces::IsReveal(*source);
        if (other == leader || goesWithWall) continue;
        UpdateSafely(*face, [&] {
          if (WasLaidOver(laid, *source, other, group)) laidOver.push_back({source, face, LayOver(*face, *source)});
        });
      }
    }
    return laidOver;
  }

  // Whether most of what the face adds to the faces of this covering was laid with it.
  bool WasLaidOver(const Area& laid, const ConstructionFace& source, size_t face,
                   const std::vector<size_t>& group) const {
    Area added = Surfaces::Carry(Face(face)->Area, *Face(face), source);
    const auto subtract = [&](size_t other) {
      added.Subtract(Surfaces::Carry(Face(other)->Area, *Face(other), source));
    };
    for (const size_t other : group)
      if (other != face && HaveSameCovering(*Face(other)->BackgroundRegion, *source.BackgroundRegion)) subtract(other);
    std::ranges::for_each(_relations.Cutouts[face], subtract);  // nothing was laid over its openings
    const double size = added.CalculateArea();
    added.Intersect(laid);
    constexpr double tooSmall = 100;  // mm²
    return size > tooSmall && added.CalculateArea() > size / 2;
  }

  // Lays the covering of `source` on the face as well. Returns whether the face looked otherwise.
  static bool LayOver(ConstructionFace& face, const ConstructionFace& source) {
    const bool isSame = HaveSameCovering(*face.BackgroundRegion, *source.BackgroundRegion);
    if (!isSame) face.BackgroundRegion = Surfaces::CopyCovering(*source.BackgroundRegion, *face.BackgroundRegion);
    const Distance2 start = face.BackgroundRegion->StartingPointOffset;
    TileStarts::AlignTiles(face, source);
    const bool isTiled = bool(As<TiledSurfaceRegion>(face.BackgroundRegion));
    return !isSame ||
           (isTiled && !start.EpsilonEquals(face.BackgroundRegion->StartingPointOffset, Distance::FromMM(1)));
  }

  // Nobody has seen the areas of a face while another one led. Bare ones would now be holes in the tiles, and those
  // that were drawn again on the leader are left out as well. The others are laid as new ones, below the leader's.
  void RestoreAreas(const Ref<ConstructionFace>& face, const ConstructionFace& leader) const {
    for (const Ref<SurfaceRegion>& area : face->Regions()) {
      Area left = area->OriginalArea;
      for (const Ref<SurfaceRegion>& above : leader.Regions()) {
        const Area outline = Surfaces::Carry(above->OriginalArea, leader, *face);
        if (Surfaces::HaveAPartInCommon(left, outline)) left.Subtract(outline);
      }
      if (As<EmptyRegion>(area) || left.CalculateArea() < area->OriginalArea.CalculateArea() / 2) {
        face->RemoveRegion(*area);
        continue;
      }
      area->OriginalArea = area->FinalArea = left;
      if (const Ref<BaseTilingSchema> tiles = GetSchema(*area))
        area->StartingPointOffset =
            GetTilingPlace(*area).StartingAt(GetUsualStart(_room, *area, face, *tiles)).StartingPointOffset;
    }
  }

  const Room& _room;
  const FaceRelations& _relations;
};

}  // namespace

void RestoreStoredCoverings(const Room& room, const FaceRelations& relations) {
  StoredCoverings(room, relations).Restore();
}

}  // namespace tessor
