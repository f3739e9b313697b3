#include "views/constraints/BoxPlacing.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "views/constraints/BoxSpace.h"

namespace tessor {
namespace {

// The best place found so far. Each candidate has a handicap in mm, by which it must be nearer than the others.
class NearestBox {
 public:
  explicit NearestBox(Distance2 wanted) : _wanted(wanted) {}
  void Offer(const std::optional<BoxObjectPositionInfo>& box, float handicap) {
    if (!box) return;
    const float distance = box->Location.XY().DistanceTo(_wanted).ToMM() + handicap;
    if (distance >= _distance) return;
    _distance = distance;
    Box = box;
  }
  bool IsWithin(float distance) const { return _distance <= distance; }

  std::optional<BoxObjectPositionInfo> Box;

 private:
  const Distance2 _wanted;
  float _distance = std::numeric_limits<float>::infinity();
};

constexpr float Across = 0.7f;  // the cosine of some 45°, by which walls count as running across one another

}  // namespace

Ref<Wall> BoxPlacing::FindWallAcross(const Room& room, const Wall& wall, Distance2 place) {
  std::vector<Ref<Wall>> walls = room.Walls;
  std::erase_if(walls, [&](const Ref<Wall>& other) {
    return std::abs(Float2::Dot(WallTools::GetDirection(*other), WallTools::GetDirection(wall))) > Across;
  });
  if (walls.empty()) return {};
  return std::ranges::min(walls, {}, [&](const Ref<Wall>& other) { return WallExtensions::DistanceTo(*other, place); });
}

std::optional<BoxObjectPositionInfo> BoxPlacing::FindPlace(const Room& room, const BoxSpace& space,
                                                           BoxObjectPositionInfo wanted) {
  constexpr float Worthwhile = 100;  // mm
  const Distance2 place = wanted.Location.XY();
  const Distance height = wanted.Location.Z;
  const Ref<Wall> behind = RoomExtensions::TryGetNearestWall(room, place);
  if (!behind) return wanted;
  // Where it could stand on the floor, it can be lowered far enough.
  wanted.Location.Z = wanted.Scale.Z / 2;

  NearestBox nearest(place);
  const auto offerAt = [&](const Wall& wall, float handicap) {
    BoxObjectPositionInfo box = wanted;
    box.Rotation = WallExtensions::Angle(wall);
    // Parallel to the wall on the other side, it still has its back to the one behind it.
    const bool isOpposite = Float2::Dot(WallTools::GetDirection(wall), WallTools::GetDirection(*behind)) < -Across;
    if (isOpposite) box.Rotation = box.Rotation + Angle::FromDegrees(180);
    nearest.Offer(space.FindNearest(box), handicap);
    if (nearest.IsWithin(handicap + Worthwhile)) return;
    BoxObjectPositionInfo half = box;
    half.Scale.X = box.Scale.X / 2;
    const auto found = space.FindNearest(half);
    if (!found) return;
    box.Location = found->Location;
    nearest.Offer(space.Shorten(box, wall), handicap + Worthwhile);
  };
  offerAt(*behind, 0);
  if (!nearest.IsWithin(Worthwhile)) {
    // What is deeper than wide would otherwise turn its side to a wall at which there is room for its back.
    const float deeper = std::max(0.0f, (wanted.Scale.Y - wanted.Scale.X).ToMM() / 2);
    if (const Ref<Wall> across = FindWallAcross(room, *behind, place)) offerAt(*across, Worthwhile + deeper);
  }
  if (!nearest.Box)  // it may still fit parallel to a wall that is out of square to these
    for (const Ref<Wall>& wall : room.Walls) offerAt(*wall, 0);
  if (!nearest.Box) {
    if (RoomExtensions::IsClosed(room)) return std::nullopt;
    nearest.Box = wanted;  // the room isn't drawn to its end yet
    nearest.Box->Rotation = WallExtensions::Angle(*behind);
  }
  nearest.Box->Location.Z = height;
  return space.ClampHeight(*nearest.Box);
}

}  // namespace tessor
