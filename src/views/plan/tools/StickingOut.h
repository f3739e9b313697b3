#pragma once
#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"

namespace tessor {

// Whether the box is more than 1 mm outside the outline. Snapping to a slanted wall can leave a box a fraction of a
// millimetre inside that wall, and the walls must still constrain such a box when it is dragged next.
inline bool SticksOutNoticeably(const RectangularObjectConstraintHelper& outline, BoxObjectPositionInfo box) {
  box.Scale = box.Scale - Distance3::FromMM(2, 2, 2);
  return outline.SticksOut(box);
}

}  // namespace tessor
