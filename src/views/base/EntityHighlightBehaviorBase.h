#pragma once
#include "views/base/ToolBehavior.h"

namespace tessor {

// Colours what lies under the pointer and what is selected.
class EntityHighlightBehaviorBase : public ToolBehavior2D {
 public:
  // After the view has made its shapes anew.
  virtual void RefreshCachedHighlight() = 0;
};

}  // namespace tessor
