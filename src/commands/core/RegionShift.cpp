/*
 * Holds for each added region a second placement, with the former places and start that go with
 * it, and swaps these with the region's own on each exchange. Regions must be added while they
 * still lie at their old places, since the new ones are worked out from those at once.
 */
#include "commands/core/RegionShift.h"

#include <memory>

#include "geometry/Convert.h"
#include "model/elements/ConstructionFace.h"

namespace tessor {
namespace {

RegionPlacement Shift(const RegionPlacement& placement, const Geom2D::Vector2D& shift) {
  return {placement.OriginalArea.Translate(shift.X, shift.Y),
          AffineTransform::MultiplyTransform(placement.Transform, 1, 1, 0, shift)};
}

// Works on a copy and follows Origin by recursion, making a new const object for each place behind
// it, so that other holders of the old ones see no change.
FormerPlace Shift(FormerPlace place, const Geom2D::Vector2D& shift) {
  place.Placement = Shift(place.Placement, shift);
  if (place.Below) place.Below->Start = place.Below->Start + shift;
  for (std::vector<LineSegment>& edges : place.Edges)
    for (LineSegment& edge : edges) edge = edge.Shift(ToZelcraftVector(shift));
  if (place.Origin) place.Origin = std::make_shared<const FormerPlace>(Shift(*place.Origin, shift));
  return place;
}

}  // namespace

void RegionShift::Add(const ConstructionFace& face, const Geom2D::Vector2D& shift) {
  for (const Ref<SurfaceRegion>& region : face.Regions()) Add(region, shift);
}

void RegionShift::Add(const Ref<SurfaceRegion>& region, const Geom2D::Vector2D& shift) {
  PlacedRegion placed{region, *region, region->FormerPlaces, region->StartingPointOffset, region->Start};
  // Without a shift the entry equals the region as it is, so the first exchange alters nothing and
  // the second restores this state.
  if (shift != Geom2D::Vector2D()) {
    placed.Placement = Shift(*region, shift);
    // The others are still those at which the face had these edges.
    if (!region->FormerPlaces.empty()) placed.FormerPlaces.push_back(Shift(region->FormerPlaces.back(), shift));
  }
  _regions.push_back(std::move(placed));
}

void RegionShift::AddMirrored(const ConstructionFace& face, Distance width) {
  for (const Ref<SurfaceRegion>& region : face.Regions()) {
    const AffineTransform& place = region->Transform;
    // Each x becomes width - x. On a face 3000 wide, an area from 200 to 700 is flipped to -700 to
    // -200 and then moved to 2300 to 2800.
    _regions.push_back({region,
                        {region->OriginalArea.Scale(-1, 1).Translate(width.ToMM(), 0),
                         AffineTransform::CreateTransform(place.Width(), place.Height(), -place.Angle(),
                                                          {width.ToMM() - place.OffsetX(), place.OffsetY()})},
                        {},
                        region->StartingPointOffset,
                        {}});
  }
}

void RegionShift::Exchange() {
  for (PlacedRegion& placed : _regions) {
    // The template argument limits the swap to the RegionPlacement part of the region.
    std::swap<RegionPlacement>(*placed.Region, placed.Placement);
    std::swap(placed.Region->FormerPlaces, placed.FormerPlaces);
    std::swap(placed.Region->StartingPointOffset, placed.StartingPointOffset);
    std::swap(placed.Region->Start, placed.Start);
  }
}

}  // namespace tessor
