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

// A bar, and a stem on its side at larger y that starts after stemOffset.
Ref<Room> MakeTShapeRoom(Distance barLength, Distance barDepth, Distance stemOffset, Distance stemLength,
                         Distance stemWidth);
Ref<Room> MakeRectangle(Distance width = Distance::FromCM(400), Distance height = Distance::FromCM(300));
// Three walls, open to one side.
Ref<Room> MakeCShapeRoom();

void AddBlock(Room& room, Distance3 dimensions, Distance3 location, Angle rotation, Ref<const MuralMetadata> metadata);
void AddFreeMural(Room& room, Distance3 dimensions, Distance3 location, Angle rotation,
                  Ref<const MuralMetadata> metadata, Area shape, const CoordinateSpace2d& space);

}  // namespace RoomsMaker

}  // namespace tessor
