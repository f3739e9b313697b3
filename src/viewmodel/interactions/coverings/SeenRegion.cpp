#include "viewmodel/interactions/coverings/SeenRegion.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <utility>

#include "math/numbers/Range.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// An edge of the surface as far as it lies before or behind a side of the region. `direction` leads to that side, along
// one of the region's own axes; the places are measured in it from the middle of the region.
struct EdgePart {
  Range<float> Places;
  bool RunsAlongSide;  // nearly: rooms are out of square
};

std::optional<EdgePart> GetPartAt(const RegionFrame& frame, Float2 direction, const LineSegment& edge) {
  constexpr float slant = 0.4f;                           // the sine of 23°
  constexpr float fromCorner = 2 * Tolerances::Touching;  // what only meets an end of the side lies beside it
  const Float2 along = direction.CwOrt();
  const float half = std::abs(Float2::Dot(frame.Size, along)) / 2;
  Float2 start = frame.ToOwnAxes(edge.Start - frame.Center), end = frame.ToOwnAxes(edge.End - frame.Center);
  if (Float2::Dot(start, along) > Float2::Dot(end, along)) std::swap(start, end);
  const float first = Float2::Dot(start, along), last = Float2::Dot(end, along);
  if (last < fromCorner - half || first > half - fromCorner) return {};

  const auto getPlace = [&](float at) {
    const float share = (at - first) / std::max(last - first, Tolerances::Rounding);
    return Float2::Dot(Float2::Lerp(start, end, std::clamp(share, 0.0f, 1.0f)), direction);
  };
  const auto [least, most] = std::minmax({getPlace(-half), getPlace(half)});
  return EdgePart{{least, most}, std::abs(Float2::Dot(end - start, direction)) < slant * edge.Length()};
}

// A turned rectangle has rounded corners, so it is known by its size: nothing else fills its frame.
bool IsRectangle(const SurfaceRegion& region) {
  constexpr double least = 0.9999;
  const AffineTransform& placement = region.Transform;
  return region.OriginalArea.CalculateArea() > least * placement.Width() * placement.Height();
}

// 1 for a direction that leads up, -1 for one that leads down, 0 on the floor and askew.
int GetRise(Float2 direction, const CoordinateSpace2d& plane) {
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
  const int rise = GetRise(_frame.FromOwnAxes(axis), plane);
  return {first, last, rise > 0 ? Anchor::First : rise < 0 ? Anchor::Last : Anchor::Middle};
}

SeenRegion::Side SeenRegion::FindSide(Float2 direction, const std::vector<LineSegment>& edges) const {
  const float place = std::abs(Float2::Dot(_frame.Size, direction)) / 2;
  float reach = -place;
  bool isOnEdge = false;
  for (const LineSegment& edge : edges)
    if (const auto part = GetPartAt(_frame, direction, edge)) {
      const auto& [least, most] = part->Places;
      reach = std::max(reach, most);
      isOnEdge |= part->RunsAlongSide && least - Tolerances::Touching < place && place < most + Tolerances::Touching;
    }
  if (!_isRectangle) return {place, isOnEdge, std::numeric_limits<float>::infinity()};
  const bool sticksOut = reach > -place && reach < place;
  return sticksOut ? Side{reach, true, reach} : Side{place, isOnEdge, reach};
}

float SeenRegion::Extent::GetShift(float newLength) const {
  const float half = newLength / 2;
  const float wanted = Staying == Anchor::First  ? half - First.Place
                       : Staying == Anchor::Last ? Last.Place - half
                                                 : (Last.Place - First.Place) / 2;
  const float least = half - First.Reach, most = Last.Reach - half;
  return least <= most ? std::clamp(wanted, least, most) : wanted;
}

Distance2 SeenRegion::Size() const { return Distance2::FromMM(_width.Length(), _height.Length()); }

AffineTransform SeenRegion::Resize(Distance2 size) const {
  Geom2D::Vector2D scale(1, 1);
  Float2 shift;
  const auto resize = [](const Extent& seen, double present, float length, double& scale, float& shift) {
    if (std::abs(length - seen.Length()) < Tolerances::Rounding) return;  // keeps what isn't seen
    scale = length / present;
    shift = seen.GetShift(length);
  };
  resize(_width, _frame.Size.X, size.X.ToMM(), scale.X, shift.X);
  resize(_height, _frame.Size.Y, size.Y.ToMM(), scale.Y, shift.Y);
  return AffineTransform::CreateTransform(scale.X, scale.Y, 0, Geom2D::Vector2D(_frame.FromOwnAxes(shift)));
}

}  // namespace tessor
