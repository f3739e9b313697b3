#pragma once
#include <string>
#include <vector>

#include "model/AddWalls.h"
#include "model/RandomOutlines.h"
#include "model/RecordedRooms.h"

// Rooms with roof slopes, for tests that must hold under any roof. All are 2500 mm high.
namespace tessor {

struct SlopePlan {
  size_t Wall;  // the wall's index, from 0
  float MountingHeight = 1250, Degrees = 45;
};

inline Ref<RoofBevel> AddSlope(Room& room, const Ref<Wall>& wall, float drop, float degrees) {
  const Ref<RoofBevel> slope = New<RoofBevel>();
  slope->DistanceFromWallTop = Distance::FromMM(drop);
  slope->Angle = Angle::FromDegrees(degrees);
  room.RoofBevels.push_back(slope);
  room.Bindings.push_back(New<Binding>(New<WallBindingParent>(wall), New<RoofBevelBindingChild>(slope)));
  return slope;
}

inline Ref<Room> MakeRoofedRoom(const std::vector<Float2>& corners, const std::vector<SlopePlan>& slopes) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const std::vector<Ref<Wall>> walls = AddWalls(*room, corners, Outline::Closed);
  for (const auto& [wall, height, degrees] : slopes) AddSlope(*room, walls.at(wall), 2500 - height, degrees);
  return room;
}

// A room of 4000 × 3000 mm with a chimney breast in the first wall. Beyond it, that wall is set back by `setBack` mm.
inline std::vector<Float2> ChimneyRoom(float setBack) {
  return {{0, 0}, {1500, 0}, {1500, 400}, {2100, 400}, {2100, -setBack}, {4000, -setBack}, {4000, 3000}, {0, 3000}};
}

// A room of 4600 × 3500 mm with a partition, `width` mm wide, that stands 1300 mm out of the first wall.
inline std::vector<Float2> PartitionRoom(float width) {
  return {{0, 0}, {1800, 0}, {1800, 1300}, {1800 + width, 1300}, {1800 + width, 0}, {4600, 0}, {4600, 3500}, {0, 3500}};
}

// A random L, U, chimney or slanted room. Most are rotated, and half are out of square as in an old house. One in three
// has one and the same slope on its walls, as most real attics do.
inline Ref<Room> MakeRandomRoofedRoom(RandomOutlines& random) {
  std::vector<Float2> corners = random.Next();
  if (random.Below(2))
    for (Float2& corner : corners) corner = corner + random.Within(25);
  std::vector<SlopePlan> slopes;
  const bool areAlike = random.Below(3) == 0;
  for (size_t wall = 0; wall < corners.size(); wall++) {
    if (areAlike) slopes.push_back({wall});
    if (areAlike || random.Below(3)) continue;
    slopes.push_back(random.Below(2) ? SlopePlan{wall}
                                     : SlopePlan{wall, random.Between(300, 2200), random.Between(20, 70)});
  }
  return MakeRoofedRoom(corners, slopes);
}

struct RoofedRoom {
  std::string Name;
  Ref<tessor::Room> Room;
};

// The closed recorded rooms, those in which the roof once went wrong, and random ones.
inline std::vector<RoofedRoom> RoofedRooms(int randomCount) {
  std::vector<RoofedRoom> rooms;
  for (const std::string& name : RecordedRooms())
    if (name != "open-chain") rooms.push_back({name, LoadRoom(name)});
  const auto add = [&](std::string name, const std::vector<Float2>& corners, const std::vector<SlopePlan>& slopes) {
    rooms.push_back({std::move(name), MakeRoofedRoom(corners, slopes)});
  };
  add("partition of two walls", PartitionRoom(300), {});
  add("slope past that partition", PartitionRoom(300), {{0, 800, 35}});
  add("ridge within the wall of a projection", PartitionRoom(1000), {{0}});
  add("ridge along the face of a projection", PartitionRoom(1000), {{0, 1200}});
  add("wall set back", ChimneyRoom(20), {{0}});
  add("wall set back under a slope of its own", ChimneyRoom(250), {{0}, {4}});
  add("wing behind the wall's line", ChimneyRoom(2000), {{0}});
  add("hips around a chimney breast", ChimneyRoom(0), {{1}, {2}, {3}});
  add("slanted wall", {{0, 0}, {5500, 0}, {5500, 4400}, {1400, 4400}, {1400, 4900}, {100, 4900}},
      {{3, 1500, 40}, {4, 800, 50}});
  add("three slopes in a U",
      {{0, 0}, {3400, 0}, {3400, 3050}, {2200, 3050}, {2200, 1750}, {950, 1750}, {950, 3050}, {0, 3050}},
      {{2, 1250, 26}, {3, 950, 45}, {5, 1650, 41}});
  add("hip at 6°", {{-2497, -131}, {0, 0}, {2497, -131}, {2497, 4000}, {-2497, 4000}}, {{0, 900, 35}, {1, 1400, 55}});
  add("hip at 6°, the flatter slope above", {{-2497, -131}, {0, 0}, {2497, -131}, {2497, 4000}, {-2497, 4000}},
      {{0, 1600, 35}, {1, 1100, 55}});
  add("hip at 20°", {{-2462, -434}, {0, 0}, {2462, -434}, {2462, 4000}, {-2462, 4000}}, {{0, 1500, 45}, {1, 600, 30}});
  add("hip that outruns its slope", {{-3000, -315}, {-1000, -105}, {0, 0}, {3000, -315}, {3000, 4000}, {-3000, 4000}},
      {{1, 1600, 35}, {2, 1100, 55}});
  add("slopes that cut each other in pieces", {{0, 0}, {3600, 0}, {3600, 2500}, {1200, 2500}, {1200, 3400}, {0, 3400}},
      {{3, 1300, 40}, {4, 500, 30}});
  add("ridge within the opposite wall",
      {{0, 1750}, {2250, 1750}, {2250, 0}, {4950, 0}, {4950, 1750}, {5600, 1750}, {5600, 2950}, {0, 2950}}, {{0}});
  add("wall across the slope's line",
      {{-50, 20}, {1350, 0}, {1350, 450}, {2100, 450}, {2100, 0}, {4150, 0}, {4150, 3900}, {0, 3900}}, {{4}});

  add("equal slopes that meet in the middle of a T",
      {{0, 0}, {4000, 0}, {4000, 1000}, {3000, 1000}, {3000, 3000}, {1000, 3000}, {1000, 1000}, {0, 1000}},
      {{0}, {2}, {3}});
  add("slope that is almost level", {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0, 1250, 0.06f}});

  RandomOutlines random(1);
  for (int i = 0; i < randomCount; i++) rooms.push_back({"random " + std::to_string(i), MakeRandomRoofedRoom(random)});
  return rooms;
}

}  // namespace tessor
