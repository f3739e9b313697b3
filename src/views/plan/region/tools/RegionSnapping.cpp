/*
 * Registers the snapping shared by tools that draw or reshape regions. The regions to snap to are
 * looked up anew at each call, without the reshaped one, which would otherwise snap to itself.
 */
#include "views/plan/region/tools/RegionSnapping.h"

#include "views/base/ToolBehavior.h"
#include "views/plan/region/RegionView.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor {

void RegionSnapping::Register(ToolBehaviorBase& tool, const std::function<const RegionView&()>& getView,
                              const std::function<Ref<SurfaceRegion>()>& getReshaped,
                              const std::function<bool()>& isApplicable) {
  // Captured by copy, because the lambdas are called after `Register` has returned.
  const auto getOthers = [getView, getReshaped] {
    auto regions = getView().DrawnRegions();
    std::erase(regions, getReshaped());
    return regions;
  };
  // For a region that is reshaped, only the tiles around it count.
  const auto getTiles = [getView, getReshaped] {
    auto regions = getView().RegionsOfType<TiledSurfaceRegion>();
    if (const auto reshaped = getReshaped())
      std::erase_if(regions, [&](const Ref<TiledSurfaceRegion>& region) {
        // Comparing bounds is only a coarse test, so a region whose bounds overlap without
        // touching also counts.
        return region == reshaped || !region->FinalArea.GetBounds().Intersects(reshaped->FinalArea.GetBounds());
      });
    return regions;
  };
  // Registered in the reverse of the preference that the header states, so the order matters.
  tool.RegisterSnapping(GridSnappingFactory(isApplicable));
  tool.RegisterSnapping(TilingGridSnappingFactory(isApplicable, getTiles));
  tool.RegisterSnapping(RegionSnappingFactory(isApplicable, getOthers));
  tool.RegisterSnapping(EdgeSnappingFactory([getView] { return getView().Edges(); }, isApplicable));
}

}  // namespace tessor
