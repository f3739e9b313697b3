#pragma once
#include "math/measurements/Distance3.h"

namespace tessor {

// Rounds the size of an element to whole millimetres. While the planner shows inches, it rounds to 32nds of an inch
// instead if that is nearer: otherwise 56" would read 55 31/32" as soon as it is typed.
Distance RoundSize(Distance size);
Distance3 RoundSize(Distance3 size);

}  // namespace tessor
