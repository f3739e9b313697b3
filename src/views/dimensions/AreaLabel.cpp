/*
 * Makes the text that states a floor's area and finds a place for it. The area is checked first,
 * so the search for a place runs only on a floor that has one. Both public functions share this
 * path and differ in the smallest area they accept.
 */
#include "views/dimensions/AreaLabel.h"

#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "model/derived/FloorExtensions.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"

namespace tessor {
namespace {

// The floor's centroid, or the place farthest from the walls if that is in a wall or close to one, as in a narrow L.
Float2 FindPlace(const std::vector<Float2>& floor) {
  constexpr float EnoughSpace = 300;  // mm to the nearest wall
  constexpr int Steps = 40;
  const auto getSpace = [&](Float2 place) {
    // A place outside the floor counts as having no space, so it can't win.
    return PolygonTools::ContainsPoint(floor, place) ? GetNearestPoint(floor, place).DistanceTo(place) : 0;
  };
  Float2 best = PolygonTools::ComputeCentroid(floor);
  float most = getSpace(best);
  if (most >= EnoughSpace) return best;
  const auto bounds = BoundingBoxN<Float2>::FromPoints(floor);
  // The grid leaves out the border of the bounding box. A floor of 8000 by 4000 mm is sampled
  // every 200 by 100 mm, at 39 × 39 places.
  const Float2 step = bounds.GetDimensions() / Steps;
  for (int row = 1; row < Steps; row++)
    for (int column = 1; column < Steps; column++) {
      const Float2 place = bounds.Minimum + Float2(step.X * float(column), step.Y * float(row));
      const float space = getSpace(place);
      // Among equals the earlier place stays, and the centroid stays if no sample has more space.
      if (space <= most) continue;
      most = space;
      best = place;
    }
  return best;
}

std::optional<Text> MakeFrom(const Room& room, float smallestArea) {
  const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(room);
  const float area = PolygonTools::GetArea(floor);
  // Zero is tested by itself because Make passes 0 as the limit, which an empty floor would not
  // fall below.
  if (area == 0 || area < smallestArea) return std::nullopt;
  Text label;
  label.TheText = DistanceFormatter::GetCurrentUnitsAreaString(Distance::FromNativeUnits(area), true);
  label.Size = Settings::AreaDimensionTextSize;
  label.BasePoint = FindPlace(floor);
  label.BasePointPosition = BasePointPosition::Middle;
  return label;
}

}  // namespace

std::optional<Text> AreaLabel::Make(const Room& room) { return MakeFrom(room, 0); }
std::optional<Text> AreaLabel::MakeForScreen(const Room& room) { return MakeFrom(room, 2'000'000); }

}  // namespace tessor
