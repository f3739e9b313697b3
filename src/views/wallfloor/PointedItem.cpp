/*
 * Filters the hits twice, first by `counts` and then by the type of the topmost one left, before
 * comparing heights.
 */
#include "views/wallfloor/PointedItem.h"

#include <algorithm>

namespace tessor {

Ref<IPickableItem> FindPointedItem(std::vector<HitTestResult2D> results,
                                   const std::function<bool(const IPickableItem&)>& counts) {
  std::erase_if(results, [&](const HitTestResult2D& result) {
    return !result.HasItem() || (counts && !counts(*result.DatamodelItem));
  });
  if (results.empty()) return {};
  const IPickableItem& topmost = *results.back().DatamodelItem;
  std::erase_if(results, [&](const HitTestResult2D& result) {
    const IPickableItem& item = *result.DatamodelItem;
    return typeid(item) != typeid(topmost);
  });
  // The sort is stable, so among items of equal height the topmost stays last and is picked.
  std::ranges::stable_sort(results, HitTestResultZHeightComparer);
  return results.back().DatamodelItem;
}

}  // namespace tessor
