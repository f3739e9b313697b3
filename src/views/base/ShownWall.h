#pragma once
#include "math/numbers/Range.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct Wall;

// A view that shows one wall at a time and can switch to another wall.
struct IShownWall {
  virtual ~IShownWall() = default;
  virtual Ref<tessor::Wall> Wall() const = 0;  // null if no wall is shown
  virtual EventOut<>& WallChanged() = 0;
  // From where to where what is shown reaches, in mm along the x axis of the view.
  virtual Range<float> ShownWidth() const;
};

}  // namespace tessor
