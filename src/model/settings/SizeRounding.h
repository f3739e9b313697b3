#pragma once
#include "math/measurements/Distance3.h"

namespace tessor {

// Elements measure whole millimetres. While the planner shows inches, whole 32nds of an inch will do as well, whichever
// is nearer: else 56" would read 55 31/32" as soon as it is typed.
Distance RoundSize(Distance size);
Distance3 RoundSize(Distance3 size);

}  // namespace tessor
