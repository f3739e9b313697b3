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
using SortingRule = std::optional<SidebrowserSortingConfigurationValue>;  // empty: keep the catalogue's order

namespace CatalogItemSortingHelper {

// Returns the first of the rules for `tab`, if there is one.
SortingRule RuleOf(UiTab tab, const std::vector<SidebrowserSortingConfigurationValue>& rules);
// A stable sort. If the rule names an unknown field, the order stays. Multilingual texts are compared in English.
ICatalogService::Items Sort(const SortingRule& rule, ICatalogService::Items items);

}  // namespace CatalogItemSortingHelper
}  // namespace tessor
