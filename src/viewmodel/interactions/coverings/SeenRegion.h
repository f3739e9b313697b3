#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/primitives/LineSegment.h"
#include "model/derived/RegionFrame.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructionFace;
struct CoordinateSpace2d;
struct Room;
struct SurfaceRegion;

// A region as far as it is seen: a rectangle that sticks out of its surface ends at the edge of that. So people read
// and type the size that they see.
class SeenRegion {
 public:
  SeenRegion(const Room& room, const Ref<ConstructionFace>& face, const SurfaceRegion& region);

  Distance2 Size() const;
  // The change of the region's placement that gives it a new size. A side on an edge of the surface stays there. If
  // both or none are on one, the underside stays, and on the floor the middle. Where the surface would end before the
  // region does, the region moves back, and if it finds no room there either, it ends at both edges.
  AffineTransform Resize(Distance2 size) const;

 private:
  struct Side {
    float Place;    // where the region is seen to end
    bool IsOnEdge;  // of the surface
    float Reach;    // where the surface ends
  };
  enum class Anchor { First, Last, Middle };
  // The region along one of its own axes. Places and reaches are distances from its middle M, in mm, towards the side
  // to which they belong. Here, the region sticks out of its surface at the first side:
  //
  //   surface             |-------------------------------|
  //   region        |------------M------------|
  //   First.Place         |<-----|
  //   First.Reach         |<-----|
  //   Last.Place                 |----------->|
  //   Last.Reach                 |----------------------->|
  struct Extent {
    float Length() const { return First.Place + Last.Place; }
    // The part of a typed length for which there is room.
    float Fit(float length) const;
    // How far the middle of the region moves along the axis when it gets another length.
    float GetShift(float newLength) const;

    Side First, Last;
    Anchor Staying;
  };

  Extent Measure(Float2 axis, const CoordinateSpace2d& plane, const std::vector<LineSegment>& edges) const;
  Side FindSide(Float2 direction, const std::vector<LineSegment>& edges) const;

  const RegionFrame _frame;
  const bool _isRectangle;
  Extent _width, _height;
};

}  // namespace tessor
