/*
 * Tells whether a rectangle's shorter side is below Settings::MinimumBlockSize; a side of exactly
 * that length passes.
 */
#include "views/constraints/RectangleSizeConstraint.h"

#include <algorithm>

#include "model/settings/Settings.h"

namespace tessor {

bool RectangleSizeConstraint::ConstrainBlock(const RectangularObjectEditInfo& info) {
  return std::min(info.Size.X, info.Size.Y) < Settings::MinimumBlockSize;
}

}  // namespace tessor
