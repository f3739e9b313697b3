#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/Construction.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

// One surface of a construction: an outline in its own plane, and the stack of regions that cover it.
class ConstructionFace : public ModelObject {
 public:
  static constexpr int64_t OnTop = -1;

  ConstructionFace(Construction& parent, bool canJoin);

  OwnerLink<Construction> Parent;
  Ref<SurfaceRegion> BackgroundRegion;  // covers what no other region does; lies below all with z-order 0
  bool IsReverseIn3D = false;

  // Written by the update pass: the outline in the plane's coordinates (mm), what the background could cover of it and
  // of joined faces, the part of that under other faces, what shows of it before the regions are taken out, and the
  // plane itself, which a new face doesn't have yet.
  tessor::Area Area;
  tessor::Area BackgroundArea;
  tessor::Area OverlapArea;
  tessor::Area VisibleArea;
  std::optional<CoordinateSpace2d> CoordinateSpace;

  // Whether the face may be covered together with its neighbours in the same plane.
  bool CanJoin() const { return _canJoin; }

  // Bottom first, without the background.
  std::vector<Ref<SurfaceRegion>> Regions() const;
  void AddRegion(Ref<SurfaceRegion> region, int64_t zOrder = OnTop);
  void RemoveRegion(const SurfaceRegion& region);
  void RemoveAllRegions();
  bool ContainsRegion(const SurfaceRegion& region) const;
  int64_t GetRegionZIndex(const SurfaceRegion& region) const;

  // A joinable copy with copies of all regions.
  Ref<ConstructionFace> Clone(Construction& newParent) const;

 private:
  struct StackedRegion {
    int64_t ZOrder;
    Ref<SurfaceRegion> Region;
  };
  std::vector<StackedRegion> _regions;  // by ascending z-order
  int64_t _nextZOrder = 1;
  bool _canJoin;
};

namespace ConstructionFaceExtensions {

// The background and then the regions from the bottom up, as far as they are of this kind.
template <class T>
std::vector<Ref<T>> GetRegionsOfType(const ConstructionFace& face) {
  std::vector<Ref<T>> found;
  if (Ref<T> background = As<T>(face.BackgroundRegion)) found.push_back(background);
  for (const Ref<SurfaceRegion>& region : face.Regions())
    if (Ref<T> match = As<T>(region)) found.push_back(match);
  return found;
}

// The room element that the face belongs to: a face of an aperture's front half belongs to the aperture, one of its
// back half to none.
Ref<ModelObject> GetRoomElementTopLevelParent(const ConstructionFace& face);

// The corners of the first ring's bounds: (min, min), (max, min), (max, max), (min, max); none without a ring.
std::vector<Distance2> GetFaceBackgroundBox(const ConstructionFace& face, double flatness);

}  // namespace ConstructionFaceExtensions

}  // namespace tessor
