#pragma once
#include <span>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "utility/Ref.h"

namespace tessor {

struct CoordinateSpace2d;
struct MuralMetadata;
struct Room;
struct Wall;

// Ready-made outlines of rooms. Their walls have the default height and thickness.
namespace RoomsMaker {

enum class Outline { Open, Closed };

// Adds walls from corner to corner, joined there, and for a closed outline one from the last corner to the first. For
// the room to be on their inner side, the corners run counterclockwise with y up.
std::vector<Ref<Wall>> AddWalls(Room& room, std::span<const Distance2> corners, Outline outline);

// Each of the following outlines has two overloads: one makes a new room, the other adds to the given room.

// A T-shaped room: a bar along x, and a stem on the bar's side at larger y that starts at x = stemOffset.
Ref<Room> MakeTShapeRoom(Distance barLength, Distance barDepth, Distance stemOffset, Distance stemLength,
                         Distance stemWidth);
void MakeTShapeRoom(Room& room, Distance barLength, Distance barDepth, Distance stemOffset, Distance stemLength,
                    Distance stemWidth);

// Gives every wall of the room the default thickness. All the Make functions above call this last.
void AssingRegions(Room& room);

// Not used by the planner:
Ref<Room> MakeRectangle(Distance width = Distance::FromCM(400), Distance height = Distance::FromCM(300));
void MakeRectangle(Room& room, Distance width = Distance::FromCM(400), Distance height = Distance::FromCM(300));
Ref<Room> MakeRectangleCm(float width, float height);
void MakeRectangleCm(Room& room, float width, float height);
// Three walls, open to one side.
Ref<Room> MakeCShapeRoom();
void MakeCShapeRoom(Room& room);
// Two joined walls. In a new room all three knots are at the origin, for the caller to place.
Ref<Room> MakeCorner(Ref<Wall>& wall1, Ref<Wall>& wall2);
void MakeCorner(Room& room, Distance2 start, Distance2 middle, Distance2 end);
void AddBlock(Room& room, Distance3 dimensions, Distance3 location, Angle rotation, Ref<const MuralMetadata> metadata);
void AddFreeMural(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                  Ref<const MuralMetadata> metadata, Area shape, const CoordinateSpace2d& space);

}  // namespace RoomsMaker

}  // namespace tessor
