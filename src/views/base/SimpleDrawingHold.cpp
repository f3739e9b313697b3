/*
 * Forwards a hold to the view only when its state changes, starting from off.
 */
#include "views/base/SimpleDrawingHold.h"

#include <utility>

#include "views/base/View2DBase.h"

namespace tessor {

void SimpleDrawingHold::Set(bool isHeld) {
  if (std::exchange(_isHeld, isHeld) != isHeld) _view.SetSimpleDrawingMode(isHeld);
}

}  // namespace tessor
