#pragma once
#include <optional>

#include "views/drawing/Shapes.h"

namespace tessor {

struct Room;

// The area of a room's floor as a text in the floor's middle, or where it has the most space. The caller chooses its
// colour.
namespace AreaLabel {

std::optional<Text> Make(const Room& room);           // empty for a room without a floor
std::optional<Text> MakeForScreen(const Room& room);  // also empty for a floor below 2 m², which has no space for it

}  // namespace AreaLabel

}  // namespace tessor
