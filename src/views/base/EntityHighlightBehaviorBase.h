#pragma once
#include "views/base/ToolBehavior.h"

namespace tessor {

// Colours what lies under the pointer and what is selected.
class EntityHighlightBehaviorBase : public ToolBehavior2D {
 public:
  // Applies the highlight again, after the view has recreated its shapes.
  virtual void RefreshCachedHighlight() = 0;
};

}  // namespace tessor
