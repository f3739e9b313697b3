#pragma once
#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct Wall;

// A view that shows one wall and can go on to others.
struct IShownWall {
  virtual ~IShownWall() = default;
  virtual Ref<tessor::Wall> Wall() const = 0;  // or none
  virtual EventOut<>& WallChanged() = 0;
};

}  // namespace tessor
