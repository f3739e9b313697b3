#pragma once
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct SurfaceRegion;

// New places for the areas that are drawn on some faces, for when a face grows at the side from which they are counted.
class RegionShift {
 public:
  void Add(const ConstructionFace& face, const Geom2D::Vector2D& shift);
  // For a face of this width that is seen from the other side afterwards.
  void AddMirrored(const ConstructionFace& face, Distance width);
  void Exchange();  // moves the areas there or back

 private:
  struct PlacedRegion {
    Ref<SurfaceRegion> Region;
    AffineTransform Transform;
    Area OriginalArea;
  };
  std::vector<PlacedRegion> _regions;
};

}  // namespace tessor
