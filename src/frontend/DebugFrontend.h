#pragma once
#include <cstdint>
#include <vector>

#include "frontend/drawing/View2DPainter.h"

namespace tessor {

// Draws a plain list of drawables over the whole screen, to look at them without a view.
// Not used by the planner.
class DebugFrontend {
 public:
  std::vector<Ref<IUiAdapterShape>> CurrentShapes;  // in pixels with y down
  Ref<IResourcesProvider> ResourcesProvider;        // needed for pictures only

  static Float3 Transform(float x, float y);  // converts to screen pixels with y up
  bool ViewContainsShape(const IUiAdapterShape& shape) const;
  Ref<IUiAdapterShape> GetShapeById(std::int64_t id) const;  // raises an InvalidOperationError for an unknown id

  void Update();                    // call after CurrentShapes has changed
  void Draw() { _painter.Draw(); }  // call inside OnRendered

 private:
  View2DPainter _painter;
};

}  // namespace tessor
