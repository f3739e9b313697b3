#include "commands/core/RegionShift.h"

#include "model/elements/ConstructionFace.h"

namespace tessor {

void RegionShift::Add(const ConstructionFace& face, const Geom2D::Vector2D& shift) {
  for (const Ref<SurfaceRegion>& region : face.Regions())
    _regions.push_back({region, AffineTransform::MultiplyTransform(region->Transform, 1, 1, 0, shift),
                        region->OriginalArea.Translate(shift.X, shift.Y)});
}

void RegionShift::Exchange() {
  for (PlacedRegion& placed : _regions) {
    std::swap(placed.Region->Transform, placed.Transform);
    std::swap(placed.Region->OriginalArea, placed.OriginalArea);
  }
}

}  // namespace tessor
