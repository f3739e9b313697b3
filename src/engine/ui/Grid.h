#pragma once
#include "engine/Component.h"
#include "math/vectors/Float2.h"

namespace tessor::engine {

// Places the active children of its object in rows, columns or a stack, from the top left of its widget, or from the
// object's position when it has none. It does so once at its start; after that, whoever changes the children asks.
class Grid : public Component {
 public:
  Float2 Cell{0, 0}, Gap{0, 0};  // cell 0: the child's own size, with all that is on it
  int Columns = 1;               // 0: one row
  void Layout();                 // at once, then the grids above

  void OnStarted() override { Layout(); }
};

}  // namespace tessor::engine
