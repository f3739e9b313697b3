#pragma once
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "model/room/Bindings.h"
#include "model/room/RoomsMaker.h"

// The small rooms of tests/data/rooms. They are written line by line, in mm and degrees:
//   height 2500
//   closed                           or open
//   corner 0 0 150                   counterclockwise with y up; the thickness of the wall that starts here, if not 150
//   slope 1 1000 45                  on the first wall: its start below the wall's top, and its angle
//   block 2500 2000 400 300 2500 30  its centre in the plan, its size and its turn; it stands on the floor
namespace tessor {

inline Ref<Room> LoadRoom(const std::string& name) {
  Ref<Room> room = New<Room>(Distance::FromMM(2500));
  RoomsMaker::Outline outline = RoomsMaker::Outline::Closed;
  std::vector<Distance2> corners;
  std::vector<float> thicknesses;
  std::vector<std::pair<size_t, Ref<RoofBevel>>> slopes;

  std::ifstream file("tests/data/rooms/" + name + ".room");
  if (!file) throw IoError("There is no recorded room of this name: " + name);
  for (std::string text; std::getline(file, text);) {
    std::istringstream line(text);
    std::string word;
    line >> word;
    if (word.empty() || word == "#") continue;

    std::vector<float> values;
    for (float value; line >> value;) values.push_back(value);
    if (word == "height") {
      room->WallHeight = Distance::FromMM(values.at(0));
    } else if (word == "open") {
      outline = RoomsMaker::Outline::Open;
    } else if (word == "corner") {
      corners.push_back(Distance2::FromMM(values.at(0), values.at(1)));
      thicknesses.push_back(values.size() > 2 ? values[2] : 150);
    } else if (word == "slope") {
      const Ref<RoofBevel> slope = New<RoofBevel>();
      slope->DistanceFromWallTop = Distance::FromMM(values.at(1));
      slope->Angle = Angle::FromDegrees(values.at(2));
      slopes.emplace_back(size_t(values.at(0)), slope);
    } else if (word == "block") {
      const Distance3 size = Distance3::FromMM(values.at(2), values.at(3), values.at(4));
      RoomsMaker::AddBlock(*room, size, Distance3::FromMM(values[0], values[1], values[4] / 2),
                           Angle::FromDegrees(values.at(5)), {});
    }
  }

  const std::vector<Ref<Wall>> walls = RoomsMaker::AddWalls(*room, corners, outline);
  for (size_t i = 0; i < walls.size(); i++) walls[i]->Thickness = Distance::FromMM(thicknesses[i]);
  for (const auto& [wall, slope] : slopes) {
    room->RoofBevels.push_back(slope);
    room->Bindings.push_back(
        New<Binding>(New<WallBindingParent>(walls.at(wall - 1)), New<RoofBevelBindingChild>(slope)));
  }
  return room;
}

// The names of all rooms in tests/data/rooms, for tests that must hold in every room.
inline std::vector<std::string> RecordedRooms() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator("tests/data/rooms"))
    names.push_back(file.path().stem().string());
  std::ranges::sort(names);
  return names;
}

}  // namespace tessor
