/*
 * Creates a room with its own new floor and ceiling.
 */
#include "model/Room.h"

#include "model/Aperture.h"
#include "model/Bindings.h"
#include "model/FloorAndCeiling.h"
#include "model/Indicators.h"
#include "model/Mural.h"
#include "model/RoofBevel.h"
#include "model/RoomObject.h"
#include "model/Wall.h"

namespace tessor {

// The qualified names are needed because the members Floor and Ceiling hide the types of the same
// name.
Room::Room(Distance wallHeight)
    : WallHeight(wallHeight), Floor(New<tessor::Floor>()), Ceiling(New<tessor::Ceiling>()) {}

Room::~Room() = default;

}  // namespace tessor
