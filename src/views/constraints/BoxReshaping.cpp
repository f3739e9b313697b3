#include "views/constraints/BoxReshaping.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <optional>
#include <vector>

#include "math/numbers/Range.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"
#include "views/constraints/BoxSpace.h"

namespace tessor {
namespace {

using Box = BoxObjectPositionInfo;

// A wall at which a box stands.
struct Support {
  Ref<tessor::Wall> Wall;
  Float2 IntoRoom;
  float Begin;  // where the box begins in that direction
};

float GetBegin(const Box& box, Float2 direction) {
  float begin = std::numeric_limits<float>::infinity();
  for (const Distance2 corner : GetTopViewPolygon(box)) begin = std::min(begin, Float2::Dot(corner.ToMM(), direction));
  return begin;
}

// Whether the box stands in front of the wall and touches it. Beside the wall, it can only touch its end.
bool TouchesFrontOf(const Box& box, const Wall& wall) {
  constexpr float infinity = std::numeric_limits<float>::infinity(), play = Tolerances::Unseen;
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const Float2 along = WallTools::GetDirection(wall);
  Range<float> all{infinity, -infinity}, touching = all;
  for (const Distance2 corner : GetTopViewPolygon(box)) {
    const Float2 way = corner.ToMM() - side.Start;
    const float before = Float2::Dot(way, along.CwOrt()), place = Float2::Dot(way, along);
    if (before < -play) return false;
    all = {std::min(all.Min, place), std::max(all.Max, place)};
    if (before <= play) touching = {std::min(touching.Min, place), std::max(touching.Max, place)};
  }
  const float length = side.Length();
  return touching.Min < length + play && touching.Max > -play && all.Min < length - play && all.Max > play;
}

std::vector<Support> FindSupports(const Room& room, const Box& box) {
  std::vector<Support> supports;
  for (const Ref<Wall>& wall : room.Walls) {
    if (!TouchesFrontOf(box, *wall)) continue;
    const Float2 intoRoom = WallTools::GetDirection(*wall).CwOrt();
    supports.push_back({wall, intoRoom, GetBegin(box, intoRoom)});
  }
  return supports;
}

Box MoveBy(Box box, Float2 way) {
  constexpr float noise = 0.001f;  // mm
  const auto round = [](float length) { return std::abs(length) < noise ? 0 : length; };
  box.Location = box.Location + Distance3::FromMM(round(way.X), round(way.Y), 0);
  return box;
}

// The box with that size and angle, once for each corner that a size can leave in place: first the one at its back, and
// at its left or upper end in the plan.
std::vector<Box> ReshapeFreely(const Box& box, Distance2 size, Angle rotation) {
  const Float2 along = Rotate(Float2::UnitX(), box.Rotation);
  const bool startsLeft = std::abs(along.X) + Tolerances::Rounding > std::abs(along.Y) ? along.X > 0 : along.Y > 0;
  Box grown = box;
  grown.SetScaleX(size.X);
  const Distance2 alongWidth = grown.Location.XY() - box.Location.XY();
  grown.SetScaleY(size.Y);
  const Distance2 alongDepth = grown.Location.XY() - box.Location.XY() - alongWidth;
  grown.Rotation = rotation;

  std::vector<Box> all;
  for (const float back : {1, -1})
    for (const float left : {1, -1}) {
      const Distance2 way = alongDepth * back + alongWidth * (startsLeft ? left : -left);
      grown.Location = {box.Location.XY() + way, box.Location.Z};
      all.push_back(grown);
    }
  return all;
}

// The box, moved until it begins at one wall, or at two, where it did before.
Box PutAt(const Box& box, const Support& wall) {
  return MoveBy(box, wall.IntoRoom * (wall.Begin - GetBegin(box, wall.IntoRoom)));
}
Box PutAt(const Box& box, const Support& first, const Support& other) {
  const float far = first.Begin - GetBegin(box, first.IntoRoom), otherFar = other.Begin - GetBegin(box, other.IntoRoom);
  const Float2 way = (first.IntoRoom.CwOrt() * otherFar + other.IntoRoom.CcwOrt() * far) /
                     Float2::ScalarCross(first.IntoRoom, other.IntoRoom);
  return MoveBy(box, way);
}

// The box, moved along the wall to where there is room for it.
Box SlideAlong(const Wall& wall, const Box& box, const BoxSpace& space) {
  const auto places = space.FindPlacesAlong(wall, box, BoxSpace::Change::Sized);
  const Box moved = MoveBy(box, WallTools::GetDirection(wall) * BoxSpace::GetNearest(places, 0).GetNearest(0));
  return space.FindNearest(moved).value_or(moved);  // the places reach into the next wall by a millimetre
}

// Where the box still stands at two of these walls or, if that can't be, at one. Of several places the one nearest to
// `free`, and of equal ones the left or upper one. Empty if there is none in the space; null means that any will do.
std::optional<Box> FindPlaceAt(std::vector<Support> walls, const Box& free, const BoxSpace* space) {
  constexpr float across = 0.17f;  // the sine of some 10°
  const auto isInRoom = [&](const Box& place) { return !space || space->Contains(place); };
  if (walls.empty()) return isInRoom(free) ? std::optional(free) : std::nullopt;
  std::ranges::sort(walls, std::greater(), [](const Support& wall) { return wall.IntoRoom.X + wall.IntoRoom.Y; });

  std::optional<Box> nearest;
  const auto getWay = [&](const Box& place) { return place.Location.XY().DistanceTo(free.Location.XY()).ToMM(); };
  const auto offer = [&](const Box& place, const Support& wall, const Support& other) {
    if (!TouchesFrontOf(place, *wall.Wall) || !TouchesFrontOf(place, *other.Wall) || !isInRoom(place)) return;
    if (!nearest || getWay(place) < getWay(*nearest) - Tolerances::Unseen) nearest = place;
  };
  for (const Support& wall : walls)
    for (const Support& other : walls)
      if (Float2::ScalarCross(wall.IntoRoom, other.IntoRoom) > across) offer(PutAt(free, wall, other), wall, other);
  if (nearest) return nearest;
  for (const Support& wall : walls) {
    const Box place = PutAt(free, wall);
    offer(isInRoom(place) ? place : SlideAlong(*wall.Wall, place, *space), wall, wall);
  }
  return nearest;
}

// The place for the first of `free` that finds one at the walls, as FindPlaceAt does.
std::optional<Box> FindFirstPlace(const std::vector<Support>& walls, const std::vector<Box>& free,
                                  const BoxSpace* space) {
  for (const Box& each : free)
    if (const auto place = FindPlaceAt(walls, each, space)) return place;
  return std::nullopt;
}

// The sizes that a box may really have: people measure a niche, and what stands in it, to half a centimetre.
std::vector<Distance2> GetMisreadSizes(Distance2 size) {
  constexpr float most = 10;  // mm
  std::vector<Distance2> sizes{size - Distance2::FromMM(most, 0), size - Distance2::FromMM(0, most)};
  std::erase_if(sizes, [](Distance2 each) { return std::min(each.X, each.Y) <= Distance::Zero; });
  return sizes;
}

// The box with that size, in the corner or at the wall where it stands now, else around its middle.
Box Enlarge(Box box, Distance2 size, std::vector<Support> walls) {
  std::erase_if(walls, [&](const Support& wall) { return !TouchesFrontOf(box, *wall.Wall); });
  box.Scale = {size, box.Scale.Z};
  return FindPlaceAt(walls, box, nullptr).value_or(box);
}

// The boxes that this one may really be.
std::vector<Box> GetMisreadBoxes(const Box& box) {
  std::vector<Box> all;
  for (const Distance2 size : GetMisreadSizes(box.Scale.XY()))
    for (const Box& smaller : ReshapeFreely(box, size, box.Rotation)) all.push_back(smaller);
  return all;
}

// The space for a box that gets another shape. One that is in a wall by no more than a misreading is held in the room.
BoxSpace GetSpaceFor(const Room& room, Roof roof, const Box& box) {
  const BoxSpace space = BoxSpace::ForMovingFrom(room, roof, box);
  if (!space.StuckOut()) return space;
  for (const Box& smaller : GetMisreadBoxes(box))
    if (const BoxSpace held = BoxSpace::ForMovingFrom(room, roof, smaller); !held.StuckOut()) return held;
  return space;
}

}  // namespace

BoxObjectPositionInfo Reshape(const Room& room, Roof roof, const BoxObjectPositionInfo& box, Distance2 size,
                              Angle rotation) {
  const BoxSpace space = GetSpaceFor(room, roof, box);
  const bool isHeldInRoom = RoomExtensions::IsClosed(room) && !space.StuckOut();
  const std::vector<Support> walls = FindSupports(room, box);
  const std::vector<Box> free = ReshapeFreely(box, size, rotation);
  std::optional<Box> exact = FindFirstPlace(walls, free, isHeldInRoom ? &space : nullptr);
  const Box outside = FindPlaceAt(walls, free.front(), nullptr).value_or(free.front());
  if (!isHeldInRoom) return exact.value_or(outside);
  // Millimetres by which it is in a wall already are no reason to move it.
  const auto isInRoom = [&](const Box& place) { return space.Contains(place); };
  if (!isInRoom(box) && std::ranges::any_of(GetMisreadBoxes(outside), isInRoom)) return outside;
  if (!exact) exact = space.FindNearest(outside);

  const auto getWay = [&](const Box& place) { return place.Location.XY().DistanceTo(box.Location.XY()).ToMM(); };
  for (const Distance2 misread : GetMisreadSizes(size)) {
    const auto tight = FindFirstPlace(walls, ReshapeFreely(box, misread, rotation), &space);
    if (tight && (!exact || getWay(*tight) + BoxSpace::LeastGain <= getWay(*exact)))
      return Enlarge(*tight, size, walls);
  }
  return exact.value_or(outside);
}

}  // namespace tessor
