#include "model/room/RoomsMaker.h"

#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

Ref<Room> MakeRoom(std::initializer_list<Distance2> corners, RoomsMaker::Outline outline) {
  Ref<Room> room = New<Room>(Settings::DefaultWallHeight);
  RoomsMaker::AddWalls(*room, corners, outline);
  return room;
}

void Place(Room& room, const Ref<Mural>& mural, const BoxObjectPositionInfo& position) {
  mural->Position = New<BoxObjectPositionInfo>(position);
  room.Murals.push_back(mural);
}

}  // namespace

std::vector<Ref<Wall>> RoomsMaker::AddWalls(Room& room, std::span<const Distance2> corners, Outline outline) {
  const bool isClosed = outline == Outline::Closed;
  std::vector<Ref<Wall>> walls(isClosed ? corners.size() : corners.size() - 1);
  for (Ref<Wall>& wall : walls) {
    wall = New<Wall>();
    wall->Thickness = Settings::DefaultWallThickness;
  }
  for (size_t i = 1; i < walls.size(); i++)
    WallTools::SetWalls(WallTools::MakeKnotAt<WallKnot2>(corners[i]), walls[i - 1], walls[i]);
  if (isClosed) {
    WallTools::SetWalls(WallTools::MakeKnotAt<WallKnot2>(corners.front()), walls.back(), walls.front());
  } else {
    WallTools::AttachStartKnot(walls.front(), WallTools::MakeKnotAt<WallKnot1>(corners.front()));
    WallTools::AttachEndKnot(walls.back(), WallTools::MakeKnotAt<WallKnot1>(corners.back()));
  }
  room.Walls.insert(room.Walls.end(), walls.begin(), walls.end());
  return walls;
}

Ref<Room> RoomsMaker::MakeTShapeRoom(Distance barLength, Distance barDepth, Distance stemOffset, Distance stemLength,
                                     Distance stemWidth) {
  const Distance zero, stemStart = stemOffset, stemEnd = stemOffset + stemWidth, depth = barDepth + stemLength;
  return MakeRoom({{zero, zero},
                   {barLength, zero},
                   {barLength, barDepth},
                   {stemEnd, barDepth},
                   {stemEnd, depth},
                   {stemStart, depth},
                   {stemStart, barDepth},
                   {zero, barDepth}},
                  Outline::Closed);
}

Ref<Room> RoomsMaker::MakeRectangle(Distance width, Distance height) {
  const Distance zero;
  return MakeRoom({{zero, height}, {zero, zero}, {width, zero}, {width, height}}, Outline::Closed);
}

Ref<Room> RoomsMaker::MakeCShapeRoom() {
  const Distance near = Distance::FromM(1), far = Distance::FromM(2);
  return MakeRoom({{near, near}, {far, near}, {far, far}, {near, far}}, Outline::Open);
}

void RoomsMaker::AddBlock(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                          Ref<const MuralMetadata> metadata) {
  Place(room, New<Block>(std::move(metadata)), {location, rotation, dimensions});
}

void RoomsMaker::AddFreeMural(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                              Ref<const MuralMetadata> metadata, Area shape, const CoordinateSpace2d& space) {
  Place(room, New<FreeMural>(std::move(metadata), std::move(shape), space), {location, rotation, dimensions});
}

}  // namespace tessor
