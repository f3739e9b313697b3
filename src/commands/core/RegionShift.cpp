#include "commands/core/RegionShift.h"

#include "model/elements/ConstructionFace.h"

namespace tessor {

void RegionShift::Add(const ConstructionFace& face, const Geom2D::Vector2D& shift) {
  for (const Ref<SurfaceRegion>& region : face.Regions())
    _regions.push_back({region, AffineTransform::MultiplyTransform(region->Transform, 1, 1, 0, shift),
                        region->OriginalArea.Translate(shift.X, shift.Y)});
}

void RegionShift::AddMirrored(const ConstructionFace& face, Distance width) {
  for (const Ref<SurfaceRegion>& region : face.Regions()) {
    const AffineTransform& place = region->Transform;
    _regions.push_back({region,
                        AffineTransform::CreateTransform(place.Width(), place.Height(), -place.Angle(),
                                                         {width.ToMM() - place.OffsetX(), place.OffsetY()}),
                        region->OriginalArea.Scale(-1, 1).Translate(width.ToMM(), 0)});
  }
}

void RegionShift::Exchange() {
  for (PlacedRegion& placed : _regions) {
    std::swap(placed.Region->Transform, placed.Transform);
    std::swap(placed.Region->OriginalArea, placed.OriginalArea);
  }
}

}  // namespace tessor
