/*
 * Binds a behaviour to its 3D view: activation rejects other views before the base class gets the
 * context.
 */
#include "views/3d/ToolBehavior3D.h"

#include "views/3d/View3D.h"

namespace tessor {

void ToolBehaviorBase3D::Activate(ToolContext& context) {
  _view = dynamic_cast<View3D*>(&context.WeakView);
  if (!_view) throw InvalidCastError("The tool belongs to another kind of view.");
  ToolBehaviorBase::Activate(context);
}

View3D& ToolBehaviorBase3D::View() const {
  Context();
  return *_view;
}

}  // namespace tessor
