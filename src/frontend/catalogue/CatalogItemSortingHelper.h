#pragma once
#include <optional>
#include <string>
#include <vector>

#include "model/catalogue/CatalogService.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

enum class SortingOrder { Ascending = 0, Descending = 1 };

// How the items of one tab of the side browser are sorted: by a field of their metadata, such as "FormatWidth" of
// "Tile.TileMetadata".
struct SidebrowserSortingConfigurationValue {
  UiTab Tab;
  std::string MemberType, MemberName;
  tessor::SortingOrder SortingOrder = tessor::SortingOrder::Ascending;
};
using SortingRule = std::optional<SidebrowserSortingConfigurationValue>;  // none: as the catalogue lists them

namespace CatalogItemSortingHelper {

SortingRule RuleOf(UiTab tab, const std::vector<SidebrowserSortingConfigurationValue>& rules);  // the first for it
// Equal items keep their order, and so do all if they have no such field. Texts go by their English form.
ICatalogService::Items Sort(const SortingRule& rule, ICatalogService::Items items);

}  // namespace CatalogItemSortingHelper
}  // namespace tessor
