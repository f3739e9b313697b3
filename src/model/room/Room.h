#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

struct Aperture;
struct Binding;
struct Ceiling;
struct Floor;
struct IIndicator;
struct Mural;
struct RoofBevel;
struct RoomObject;
struct Wall;

// The room that is planned: flat lists of everything in it. User edits change it only through commands.
struct Room {
  explicit Room(Distance wallHeight);
  ~Room();

  std::string RoomName = "DefaultRoom";
  std::string RoomDescription;
  Distance WallHeight;
  std::vector<Ref<Wall>> Walls;
  std::vector<Ref<Aperture>> Apertures;
  std::vector<Ref<Mural>> Murals;
  std::vector<Ref<RoofBevel>> RoofBevels;
  std::vector<Ref<RoomObject>> Objects;
  Ref<tessor::Floor> Floor;
  Ref<tessor::Ceiling> Ceiling;
  std::vector<Ref<Binding>> Bindings;       // which element follows which
  std::vector<Ref<IIndicator>> Indicators;  // relations derived by the update pass
};

}  // namespace tessor
