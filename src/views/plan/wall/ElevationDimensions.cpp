/*
 * Works out lengths and heights in a wall's elevation, in a plane where x runs along the wall and
 * y runs down from the top, so the floor lies at y = wall height. The functions keep no state.
 */
#include "views/plan/wall/ElevationDimensions.h"

#include <algorithm>

#include "model/derived/AperturableHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/products/ConstructiveAperture.h"
#include "model/room/Room.h"
#include "views/constraints/AperturePlacementHelper.h"
#include "views/dimensions/DimensionedShapes.h"

namespace tessor::ElevationDimensions {
namespace {

DimensionParameters Measure(Float2 from, Float2 to) {
  LineDimensionedShape line;
  line.Point1 = Distance2::FromMM(from);
  line.Point2 = Distance2::FromMM(to);
  return MakeDimensionParameters(line);
}

}  // namespace

DimensionParameters MeasureWall(const Wall& wall, const Room& room) {
  const float length = WallExtensions::Length(wall).ToMM(), floor = room.WallHeight.ToMM();
  return Measure({length, floor}, {0, floor});
}

std::vector<DimensionParameters> MeasurePlace(const Wall& wall, const Room& room, const BoundingBoxN<Float2>& frame,
                                              DimensioningType type) {
  std::vector<Float2> places = {frame.GetCenter()};
  if (type == DimensioningType::Sides) places = {frame.Minimum, frame.Maximum};
  std::vector<float> along = {0, WallExtensions::Length(wall).ToMM()}, down = {0, room.WallHeight.ToMM()};
  for (const Float2 place : places) {
    along.push_back(place.X);
    down.push_back(place.Y);
  }
  std::ranges::sort(along);
  // Sorted downwards, so the lines run from the floor up: at a wall height of 2500 and a middle at
  // 1000 they go from 2500 to 1000 and from 1000 to 0.
  std::ranges::sort(down, std::greater());

  // Neighbouring places share a line, so `Sides` gives three lines in each direction and the
  // middle gives two.
  std::vector<DimensionParameters> lines;
  for (size_t i = 1; i < along.size(); i++) lines.push_back(Measure({along[i - 1], 0}, {along[i], 0}));
  for (size_t i = 1; i < down.size(); i++) lines.push_back(Measure({0, down[i - 1]}, {0, down[i]}));
  return lines;
}

Distance GetUsualSill(const Ref<Wall>& wall, const Room& room, const ConstructiveAperture& opening, Distance height) {
  const Distance wallHeight = AperturableHelper::GetAperturable(wall)->AperturableHeight();
  // Mounting heights count up from the floor, while y counts down from the top, hence the
  // subtraction.
  return room.WallHeight - AperturePlacementHelper::GetApertureMountingHeight(opening.OpeningType, height, wallHeight);
}

}  // namespace tessor::ElevationDimensions
