#pragma once

namespace tessor {

class RectangularObjectConstraintHelper;
struct BoxObjectPositionInfo;
struct Room;

// These ignore 1 mm on each side. Snapping to a slanted wall can leave a box a fraction of a millimetre inside that
// wall, and the walls must still constrain such a box when it is dragged next.
bool SticksOutNoticeably(const RectangularObjectConstraintHelper& outline, const BoxObjectPositionInfo& box);
// Whether the box is partly beyond the walls, under the floor, or above the ceiling or the roof slopes at its place.
bool SticksOutOfRoom(const Room& room, const BoxObjectPositionInfo& box);

}  // namespace tessor
