/*
 * Reduces a wall's face to an outline in mm, against which the fronts of openings are tested and
 * moved. An empty outline means no limit: `Contains` is then true, the opening stays where it is,
 * and the ways are endless. The constructors alone decide whether there is an outline.
 */
#include "views/wallfloor/SpaceBelowRoof.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "commands/core/EditInfos.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Wall.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {
namespace {

// The opening without a hair's breadth at each edge. One that stands on the floor or at the wall's end would be held
// there otherwise.
std::vector<Float2> GetCore(const SpaceBelowRoof::Front& opening) {
  const Float2 hair(Tolerances::Touching);
  const auto corners = GetPolygon(SpaceBelowRoof::Front(opening.Minimum + hair, opening.Maximum - hair));
  return {corners.begin(), corners.end()};
}

}  // namespace

SpaceBelowRoof::SpaceBelowRoof(const ConstructionFace& face) {
  const auto wall = As<Wall>(face.Parent.Get());
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();
  // A face is cut if it has less area than its bounding rectangle. One of 4000 by 2500 that lacks
  // a triangle of 1000 by 1000 at a corner has 9,500,000 of 10,000,000.
  const bool isCut = bounds.Width * bounds.Height - face.Area.CalculateArea() > Tolerances::Unseen;
  if (wall && isCut) _outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall));
}

SpaceBelowRoof::SpaceBelowRoof(const ConstructionFace& face, const Front& present) : SpaceBelowRoof(face) {
  if (!Contains(present)) _outline.clear();
}

SpaceBelowRoof::Front SpaceBelowRoof::GetFront(const ApertureEditInfo& opening, const ConstructionFace& face) {
  const CoordinateSpace2d& frame = opening.CoordinateSpace;
  const Float3 start = frame.OriginNative;
  // `Size.Z` runs along the opening's `DirectionX` and `Size.X` along its `DirectionY`. The two
  // points are opposite corners, which `FromPoints` puts in order whichever way the face's axes
  // run.
  const Float3 end = start + frame.DirectionX * opening.Size.Z.ToMM() + frame.DirectionY * opening.Size.X.ToMM();
  return Front::FromPoints(std::vector{face.CoordinateSpace->Project(start), face.CoordinateSpace->Project(end)});
}

bool SpaceBelowRoof::Contains(const Front& opening) const {
  const auto isBelow = [this](Float2 corner) {
    return PolygonTools::ContainsPoint(_outline, corner, Tolerances::Unseen);
  };
  return _outline.empty() || std::ranges::all_of(GetPolygon(opening), isBelow);
}

std::optional<SpaceBelowRoof::Front> SpaceBelowRoof::FindNearest(const Front& opening) const {
  if (Contains(opening)) return opening;
  const auto middle = PolygonEnclosingConstraint::FindNearestPlace(GetPolygon(opening), _outline, opening.GetCenter());
  // The search yields only a middle, so the front is rebuilt around it with its old dimensions.
  return middle ? std::optional(Front::Inflate(*middle, opening.GetDimensions())) : std::nullopt;
}

std::optional<float> SpaceBelowRoof::FindShift(const Front& opening, Float2 direction) const {
  if (Contains(opening)) return 0;
  std::optional<float> shortest;
  // The sign gives the way to go, so the sizes are compared without it. For ways from -800 to -300
  // and from 200 to 900, the nearest shifts are -300 and 200, and 200 is returned.
  for (const Range<float> way : FindWays(opening, direction))
    if (const float shift = way.GetNearest(0); !shortest || std::abs(shift) < std::abs(*shortest)) shortest = shift;
  return shortest;
}

std::vector<Range<float>> SpaceBelowRoof::FindWays(const Front& opening, Float2 direction) const {
  constexpr float Everywhere = std::numeric_limits<float>::infinity();
  if (_outline.empty()) return {{-Everywhere, Everywhere}};
  // The ways are those of the smaller core, so at their ends the opening itself may pass the
  // outline by a hair's breadth.
  return PolygonEnclosingConstraint::FindWays(GetCore(opening), _outline, direction);
}

}  // namespace tessor
