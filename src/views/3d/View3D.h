#pragma once
#include "views/3d/Camera.h"
#include "views/ViewBase.h"

namespace tessor {

// The room in 3D.
class View3D : public ViewBase {
 public:
  const Ref<tessor::Camera> Camera = New<tessor::Camera>();

 protected:
  using ViewBase::ViewBase;
};

}  // namespace tessor
