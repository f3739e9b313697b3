#pragma once
#include "engine/Component.h"
#include "math/Float2.h"

namespace tessor::engine {

// Places the active children of its object in rows, columns or a stack.
class Grid : public Component {
 public:
  Float2 Cell{0, 0}, Gap{0, 0};  // cell 0: the child's own size
  int Columns = 1;               // 0: one row
  void Layout();                 // at once, then the grids above
};

}  // namespace tessor::engine
