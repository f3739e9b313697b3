#pragma once
#include "views/3d/ToolBehavior3D.h"

namespace tessor {

// Shows something at the selected element. What it shows is brought up to date once a frame, after the selection, the
// room or the camera has changed.
class SelectionFollower3D : public ToolBehaviorBase3D {
 public:
  void OnActivate() override;
  void OnTick() override;

 private:
  virtual void Refresh() = 0;

  bool _isStale = true;
};

}  // namespace tessor
