/*
 * Measures how much of a region is seen on its surface and works out the scaling and shift that
 * give it a typed size. The constructor looks from the region's middle towards each of its four
 * sides and notes where the region and the surface end. Resize then treats the two axes
 * separately: it limits the length to the room there is, and moves the middle so that the right
 * side stays in place.
 */
#include "viewmodel/interactions/coverings/SeenRegion.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// 1 for a direction that leads up, -1 for one that leads down, 0 on the floor and askew.
int GetRise(Float2 direction, const CoordinateSpace2d& plane) {
  // Slightly more than the cosine of 45 degrees, so an exact diagonal counts as askew. On a floor
  // `upwards` is zero, and both comparisons fail.
  constexpr float diagonal = 0.71f;
  const Float2 upwards(plane.DirectionX.Z, plane.DirectionY.Z);
  const float rise = Float2::Dot(direction, upwards), least = diagonal * upwards.Length();
  return (rise > least) - (rise < -least);
}

}  // namespace

SeenRegion::SeenRegion(const Room& room, const Ref<ConstructionFace>& face, const SurfaceRegion& region)
    : _frame(region.Transform), _isRectangle(IsRectangle(region)) {
  const auto edges = Surfaces::GetEdges(Surfaces::GetSurface(room, face), *face);
  _width = Measure(Float2::UnitX(), *face->CoordinateSpace, edges);
  _height = Measure(Float2::UnitY(), *face->CoordinateSpace, edges);
}

SeenRegion::Extent SeenRegion::Measure(Float2 axis, const CoordinateSpace2d& plane,
                                       const std::vector<LineSegment>& edges) const {
  const Side first = FindSide(-axis, edges), last = FindSide(axis, edges);
  if (first.IsOnEdge != last.IsOnEdge) return {first, last, first.IsOnEdge ? Anchor::First : Anchor::Last};
  // If the axis leads up, the first side is the underside and stays.
  const int rise = GetRise(_frame.FromOwnAxes(axis), plane);
  return {first, last, rise > 0 ? Anchor::First : rise < 0 ? Anchor::Last : Anchor::Middle};
}

SeenRegion::Side SeenRegion::FindSide(Float2 direction, const std::vector<LineSegment>& edges) const {
  constexpr float fromCorner = 2 * Tolerances::Touching;  // what only meets an end of the side lies beside it
  const float place = _frame.GetPlace(direction);
  // Starts at the opposite side. If no edge is found, it stays there and the region doesn't count
  // as sticking out.
  float reach = -place;
  bool isOnEdge = false;
  for (const LineSegment& edge : edges)
    if (const auto part = _frame.GetPartAt(direction, edge, fromCorner)) {
      const auto& [least, most] = part->Places;
      reach = std::max(reach, most);
      isOnEdge |= part->RunsAlongSide && least - Tolerances::Touching < place && place < most + Tolerances::Touching;
    }
  // With an endless reach, neither Fit nor GetShift limits a region that isn't a rectangle.
  if (!_isRectangle) return {place, isOnEdge, std::numeric_limits<float>::infinity()};
  const bool sticksOut = reach > -place && reach < place;
  return sticksOut ? Side{reach, true, reach} : Side{place, isOnEdge, reach};
}

float SeenRegion::Extent::Fit(float length) const {
  const float room = First.Reach + Last.Reach;
  return room > 0 ? std::min(length, room) : length;  // a region beside its surface has none
}

float SeenRegion::Extent::GetShift(float newLength) const {
  const float half = newLength / 2;
  // With 400 and 600 mm seen on either side and the first one staying, a new length of 1400 moves
  // the middle by 700 - 400 = 300.
  const float wanted = Staying == Anchor::First  ? half - First.Place
                       : Staying == Anchor::Last ? Last.Place - half
                                                 : (Last.Place - First.Place) / 2;
  const float least = half - First.Reach, most = Last.Reach - half;
  // Rounding can put `least` just above `most` when the region fills all the room, and std::clamp
  // needs ordered bounds.
  return least <= most + Tolerances::Rounding ? std::clamp(wanted, std::min(least, most), most) : wanted;
}

Distance2 SeenRegion::Size() const { return Distance2::FromMM(_width.Length(), _height.Length()); }

AffineTransform SeenRegion::Resize(Distance2 size) const {
  Geom2D::Vector2D scale(1, 1);
  Float2 shift;
  const auto resize = [](const Extent& seen, double present, float typed, double& scale, float& shift) {
    const float length = seen.Fit(typed);
    if (std::abs(length - seen.Length()) < Tolerances::Rounding) return;  // keeps what isn't seen
    // The scale refers to the full size, not the seen one: a region 1200 wide, of which 1000 is
    // seen, gets 1400 / 1200 for a typed 1400.
    scale = length / present;
    shift = seen.GetShift(length);
  };
  resize(_width, _frame.Size.X, size.X.ToMM(), scale.X, shift.X);
  resize(_height, _frame.Size.Y, size.Y.ToMM(), scale.Y, shift.Y);
  return AffineTransform::CreateTransform(scale.X, scale.Y, 0, Geom2D::Vector2D(_frame.FromOwnAxes(shift)));
}

}  // namespace tessor
