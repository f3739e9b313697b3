#include "commands/updates/Slits.h"

#include <algorithm>

#include "commands/updates/HalfSpace.h"
#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/numbers/Range.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

BoundingBoxN<Float2> GetFlatBounds(const Area& area) { return Geom2D::Convert::ToBoundingBox(area.GetBounds()); }

// How near the corners of a side come to another plane, and how far they stay from it.
Range<float> GetDistances(const SolidSide& side, const CoordinateSpace2d& other) {
  return HalfSpace::GetDistancesBefore(other, side.Plane, GetPolygon(GetFlatBounds(side.Outline)));
}

// Whether two sides look at each other, less than 23° from parallel, and come near enough for a slit. Those that touch
// all along leave none.
bool FaceEachOtherClosely(const SolidSide& side, const SolidSide& other) {
  constexpr float cosineOfTilt = 0.92f;
  if (Float3::Dot(side.Plane.Normal, other.Plane.Normal) > -cosineOfTilt || side.Outline.IsEmpty()) return false;
  const Range<float> distances = GetDistances(side, other.Plane);
  return distances.Min < WidestSlit && distances.Max > Tolerances::Touching;
}

// One that is exactly as deep as wide counts, too. The corner in which two slits meet is looked at from the mouth of
// each: what is its width from the one is its depth from the other, so that it counts from at least one of them.
bool IsDeeperThanWide(const Slit& slit) {
  const BoundingBoxN<Float2> bounds = GetFlatBounds(slit.Start.Outline);
  const Range<float> widths = GetDistances(slit.Start, slit.Behind);
  return widths.Max > Tolerances::Touching &&
         widths.Min < std::min(Width(bounds), Height(bounds)) + Tolerances::Touching;
}

}  // namespace

float Slit::GetWidth(Float2 point) const {
  return HalfSpace::GetDistanceBefore(Behind, Start.Plane.ToGlobalSpace(point)) /
         -Float3::Dot(Behind.Normal, Start.Plane.Normal);
}

float Slit::GetGreatestWidth() const {
  float width = 0;
  for (const Float2 corner : GetPolygon(GetFlatBounds(Start.Outline))) width = std::max(width, GetWidth(corner));
  return width;
}

std::vector<SolidSide> Slit::GetMouths() const {
  std::vector<SolidSide> mouths;
  for (const LineSegment& edge : MuralHelper::GetSideSegments(Start.Outline)) {
    const CoordinateSpace2d plane(Start.Plane.ToGlobalSpace(edge.Start),
                                  Start.Plane.ToGlobalSpaceNormal(edge.End - edge.Start), -Start.Plane.Normal);
    const std::vector<Float2> corners{
        {}, {edge.Length(), 0}, {edge.Length(), -GetWidth(edge.End)}, {0, -GetWidth(edge.Start)}};
    mouths.push_back({Geom2D::AreaTools::FromPolygonPoints(corners), plane});
  }
  return mouths;
}

std::vector<Slit> FindSlits(const SolidSide& side, const SolidSide& other) {
  if (!FaceEachOtherClosely(side, other)) return {};
  Area facing = Geom2D::AreaTools::ReprojectAreaOnTarget(other.Outline, other.Plane, side.Plane);
  facing.Intersect(side.Outline);
  facing.Intersect(HalfSpace::GetPartBehind(side.Plane, other.Plane.Shift(WidestSlit)));
  facing.Subtract(HalfSpace::GetPartBehind(side.Plane, other.Plane));
  std::vector<Slit> slits;
  for (const Area& part : facing.GetSplitCopy())
    if (const Slit slit{{part, side.Plane}, other.Plane}; IsDeeperThanWide(slit)) slits.push_back(slit);
  return slits;
}

}  // namespace tessor
