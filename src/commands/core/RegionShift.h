#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

class ConstructionFace;

// New places for the areas that are drawn on some faces, for when a face grows at the side from which they are counted.
// Their last former place is shifted along, so that the update pass sees areas that lie where they lay. What that pass
// does to the areas is undone, too, also if the shift is zero.
class RegionShift {
 public:
  void Add(const ConstructionFace& face, const Geom2D::Vector2D& shift);
  void Add(const Ref<SurfaceRegion>& region, const Geom2D::Vector2D& shift);
  // For a face of this width that is seen from the other side afterwards.
  void AddMirrored(const ConstructionFace& face, Distance width);
  void Exchange();  // moves the areas there or back

 private:
  struct PlacedRegion {
    Ref<SurfaceRegion> Region;
    RegionPlacement Placement;
    std::vector<FormerPlace> FormerPlaces;
    Distance2 StartingPointOffset;
    std::optional<TileStart> Start;
  };
  std::vector<PlacedRegion> _regions;
};

}  // namespace tessor
