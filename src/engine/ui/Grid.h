#pragma once
#include "engine/Component.h"
#include "math/vectors/Float2.h"

namespace tessor::engine {

// Places the active children of its object in rows, columns or a stack, from the top left of its widget, or from the
// object's position when it has none. The grid lays itself out once, in OnStarted; whoever changes the children later
// must call Layout.
class Grid : public Component {
 public:
  Float2 Cell{0, 0}, Gap{0, 0};  // a cell size of 0 takes the children's Widget::Bounds
  int Columns = 1;               // 0 puts all children in one row
  void Layout();                 // places the children now, then lays out the enclosing grids

  void OnStarted() override { Layout(); }
};

}  // namespace tessor::engine
