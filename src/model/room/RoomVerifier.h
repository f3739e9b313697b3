#pragma once

namespace tessor {

struct Room;

namespace RoomVerifier {

// Whether every wall has both knots and every joint both its walls in the room. Knots that point to wrong walls raise
// an InvalidOperationError.
bool VerifyWallsConnections(const Room& room);

}  // namespace RoomVerifier

}  // namespace tessor
