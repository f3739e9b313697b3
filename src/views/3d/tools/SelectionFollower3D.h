#pragma once
#include "views/3d/ToolBehavior3D.h"

namespace tessor {

// The base of the 3D behaviours that show something at the selected element. `Refresh` is called at most once a frame,
// after the selection, the room or the camera has changed.
class SelectionFollower3D : public ToolBehaviorBase3D {
 public:
  void OnActivate() override;
  void OnTick() override;

 private:
  virtual void Refresh() = 0;

  bool _isStale = true;
};

}  // namespace tessor
