#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/Construction.h"
#include "model/elements/SurfaceRegion.h"

namespace tessor {

// One flat side of a construction: an outline in its own plane, and the stack of regions that cover it.
class ConstructionFace : public ModelObject {
 public:
  static constexpr int64_t OnTop = -1;

  ConstructionFace(Construction& parent, bool canJoin);

  OwnerLink<Construction> Parent;
  Ref<SurfaceRegion> BackgroundRegion;  // covers what no other region does; it is the lowest, with z-order 0
  bool IsReverseIn3D = false;

  // Written by the update pass, in the plane's coordinates (mm). Of faces that are covered as one surface, the first
  // has the BackgroundArea and the VisibleArea of them all, and the others have no VisibleArea.
  tessor::Area Area;            // the face's outline
  tessor::Area BackgroundArea;  // what could be covered if nothing hid it: the face without its openings
  tessor::Area OverlapArea;     // what is hidden of the face
  tessor::Area VisibleArea;     // what is there to be covered, which the regions share as their FinalArea
  std::optional<CoordinateSpace2d> CoordinateSpace;  // a new face has none yet

  // Whether the face may be joined with adjacent faces in its plane, so that one tiling or material runs across them.
  bool CanJoin() const { return _canJoin; }

  // The regions from the bottom of the stack up, without BackgroundRegion.
  std::vector<Ref<SurfaceRegion>> Regions() const;
  void AddRegion(Ref<SurfaceRegion> region, int64_t zOrder = OnTop);
  void RemoveRegion(const SurfaceRegion& region);
  bool ContainsRegion(const SurfaceRegion& region) const;
  int64_t GetRegionZIndex(const SurfaceRegion& region) const;

  // Copies the face with all its regions. CanJoin is always true for the copy.
  Ref<ConstructionFace> Clone(Construction& newParent) const;

  // Not used by the planner:
  void RemoveAllRegions();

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

// The face's regions of type T: the background first, then the others from the bottom up.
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

// The corners of the bounds of the outline's first ring: (min, min), (max, min), (max, max), (min, max). Empty for a
// face without an outline.
std::vector<Distance2> GetFaceBackgroundBox(const ConstructionFace& face, double flatness);

}  // namespace ConstructionFaceExtensions

}  // namespace tessor
