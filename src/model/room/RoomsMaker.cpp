/*
 * Turns lists of corner points into walls joined by knots, appends them to a room, and places
 * murals in it. The outline makers work out their corners and hand them to AddOutline, which lets
 * AddWalls build and link the walls before AssingRegions sets their thickness. The overloads that
 * return a room start from an empty one and then do the same work as those that take a room.
 */
#include "model/room/RoomsMaker.h"

#include "model/elements/Mural.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

Ref<Room> MakeEmptyRoom() { return New<Room>(Settings::DefaultWallHeight); }

// AssingRegions goes over the whole room, so walls that were there before this outline get the
// default thickness back too.
void AddOutline(Room& room, std::initializer_list<Distance2> corners, RoomsMaker::Outline outline) {
  RoomsMaker::AddWalls(room, corners, outline);
  RoomsMaker::AssingRegions(room);
}

// The mural gets a position object of its own, as the callers below pass a temporary.
void Place(Room& room, const Ref<Mural>& mural, const BoxObjectPositionInfo& position) {
  mural->Position = New<BoxObjectPositionInfo>(position);
  room.Murals.push_back(mural);
}

}  // namespace

// Makes the walls first and the knots after, since a joint links two walls. Each wall runs from
// the corner with its own index to the following one, so the order of the corners sets the
// direction of the walls. An open outline needs at least two corners, as its first and last wall
// are used below.
std::vector<Ref<Wall>> RoomsMaker::AddWalls(Room& room, std::span<const Distance2> corners, Outline outline) {
  const bool isClosed = outline == Outline::Closed;
  // With 4 corners, a closed outline has 4 walls and an open one 3.
  std::vector<Ref<Wall>> walls(isClosed ? corners.size() : corners.size() - 1);
  for (Ref<Wall>& wall : walls) {
    wall = New<Wall>();
    wall->Thickness = Settings::DefaultWallThickness;
  }
  // The first corner is left out, as its kind of knot depends on the outline. So is the last
  // corner of an open one.
  for (size_t i = 1; i < walls.size(); i++)
    WallTools::SetWalls(WallTools::MakeKnotAt<WallKnot2>(corners[i]), walls[i - 1], walls[i]);
  if (isClosed) {
    // The last wall ends where the first one starts, so they share this joint.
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
  const Ref<Room> room = MakeEmptyRoom();
  MakeTShapeRoom(*room, barLength, barDepth, stemOffset, stemLength, stemWidth);
  return room;
}

// With a bar of 6 by 2, a stemOffset of 2, a stemLength of 3 and a stemWidth of 1, the stem runs
// from x = 2 to x = 3 and reaches y = 5. It stays within the bar's length only if stemOffset +
// stemWidth is at most barLength.
void RoomsMaker::MakeTShapeRoom(Room& room, Distance barLength, Distance barDepth, Distance stemOffset,
                                Distance stemLength, Distance stemWidth) {
  const Distance zero, stemStart = stemOffset, stemEnd = stemOffset + stemWidth, depth = barDepth + stemLength;
  AddOutline(room,
             {{zero, zero},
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
  const Ref<Room> room = MakeEmptyRoom();
  MakeRectangle(*room, width, height);
  return room;
}

void RoomsMaker::MakeRectangle(Room& room, Distance width, Distance height) {
  const Distance zero;
  // The first wall runs along x = 0 from y = height to the origin, and the one that closes the
  // outline lies on y = height.
  AddOutline(room, {{zero, height}, {zero, zero}, {width, zero}, {width, height}}, Outline::Closed);
}

Ref<Room> RoomsMaker::MakeRectangleCm(float width, float height) {
  return MakeRectangle(Distance::FromCM(width), Distance::FromCM(height));
}

void RoomsMaker::MakeRectangleCm(Room& room, float width, float height) {
  MakeRectangle(room, Distance::FromCM(width), Distance::FromCM(height));
}

Ref<Room> RoomsMaker::MakeCShapeRoom() {
  const Ref<Room> room = MakeEmptyRoom();
  MakeCShapeRoom(*room);
  return room;
}

void RoomsMaker::MakeCShapeRoom(Room& room) {
  const Distance near = Distance::FromM(1), far = Distance::FromM(2);
  // Three sides of a square of 1 m, with the open side at x = 1 m.
  AddOutline(room, {{near, near}, {far, near}, {far, far}, {near, far}}, Outline::Open);
}

Ref<Room> RoomsMaker::MakeCorner(Ref<Wall>& wall1, Ref<Wall>& wall2) {
  const Ref<Room> room = MakeEmptyRoom();
  MakeCorner(*room, Distance2::Zero, Distance2::Zero, Distance2::Zero);
  // The indexes hold because the room is new: its first wall ends at the middle knot, where the
  // second starts.
  wall1 = room->Walls[0];
  wall2 = room->Walls[1];
  return room;
}

void RoomsMaker::MakeCorner(Room& room, Distance2 start, Distance2 middle, Distance2 end) {
  AddOutline(room, {start, middle, end}, Outline::Open);
}

void RoomsMaker::AssingRegions(Room& room) {
  for (const Ref<Wall>& wall : room.Walls) wall->Thickness = Settings::DefaultWallThickness;
}

void RoomsMaker::AddBlock(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                          Ref<const MuralMetadata> metadata) {
  // Location and dimensions have the same type, so swapping them would still compile: the
  // parameters begin with the dimensions, the position with the location.
  Place(room, New<Block>(std::move(metadata)), {location, rotation, dimensions});
}

void RoomsMaker::AddFreeMural(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                              Ref<const MuralMetadata> metadata, Area shape, const CoordinateSpace2d& space) {
  Place(room, New<FreeMural>(std::move(metadata), std::move(shape), space), {location, rotation, dimensions});
}

}  // namespace tessor
