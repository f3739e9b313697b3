#include "views/dimensions/AreaLabel.h"

#include "math/polygons/PolygonTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"

namespace tessor {
namespace {

std::optional<Text> MakeFrom(const Room& room, float smallestArea) {
  const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(room);
  const float area = PolygonTools::GetArea(floor);
  if (area == 0 || area < smallestArea) return std::nullopt;
  Text label;
  label.TheText = DistanceFormatter::GetCurrentUnitsAreaString(Distance::FromNativeUnits(area), true);
  label.Size = Settings::AreaDimensionTextSize;
  label.BasePoint = PolygonTools::ComputeCentroid(floor);
  label.BasePointPosition = BasePointPosition::Middle;
  return label;
}

}  // namespace

std::optional<Text> AreaLabel::Make(const Room& room) { return MakeFrom(room, 0); }
std::optional<Text> AreaLabel::MakeForScreen(const Room& room) { return MakeFrom(room, 2'000'000); }

}  // namespace tessor
