#pragma once
#include <functional>

#include "utility/Ref.h"

namespace tessor {

class RegionView;
struct SurfaceRegion;
class ToolBehaviorBase;

namespace RegionSnapping {

// Lets a tool snap the region that it draws or reshapes: first to where the surface ends and to the sides of other
// regions, then to the joints of tiles, and last to the grid. So what is let go at a wall touches it.
// `getView` is called only once the tool is active. `getReshaped` returns null for a new region.
void Register(ToolBehaviorBase& tool, const std::function<const RegionView&()>& getView,
              const std::function<Ref<SurfaceRegion>()>& getReshaped, const std::function<bool()>& isApplicable = {});

}  // namespace RegionSnapping

}  // namespace tessor
