/*
 * Builds a room with a new floor and ceiling of its own and otherwise empty lists.
 */
#include "model/room/Room.h"

#include "model/elements/Aperture.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Indicators.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"

namespace tessor {

Room::Room(Distance wallHeight)
    : WallHeight(wallHeight), Floor(New<tessor::Floor>()), Ceiling(New<tessor::Ceiling>()) {}

// The header only forward-declares the element types; their headers are included here, where the
// lists are destroyed.
Room::~Room() = default;

}  // namespace tessor
