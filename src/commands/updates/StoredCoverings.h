#pragma once

namespace tessor {

struct FaceRelations;
struct Room;

// For a project that was just opened. In older ones, one face covered all others that touched it in its plane, whatever
// these had. Its stored covering still tells which. They get the same covering now, so that nothing looks different.
void RestoreStoredCoverings(const Room& room, const FaceRelations& relations);

}  // namespace tessor
