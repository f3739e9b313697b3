#pragma once
#include "views/constraints/FlatBox.h"

namespace tessor::RectangleSizeConstraint {

// Whether the rectangle is too small to be taken hold of in the plan.
bool ConstrainBlock(const RectangularObjectEditInfo& info);

}  // namespace tessor::RectangleSizeConstraint
