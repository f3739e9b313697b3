#pragma once
#include "views/3d/tools/SelectionFollower3D.h"

namespace tessor {

// Marks the point from which the selected region is tiled, on the floor and on the inner sides of walls.
class RegionEditBehavior3D : public SelectionFollower3D {
 public:
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _overlay; }

 private:
  void Refresh() override;

  const Ref<SimpleDrawingLayer3D> _overlay = New<SimpleDrawingLayer3D>("tiling start");
};

}  // namespace tessor
