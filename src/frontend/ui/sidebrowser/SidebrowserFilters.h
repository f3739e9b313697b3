#pragma once
#include <string>
#include <vector>

#include "model/catalogue/CatalogItems.h"
#include "viewmodel/UiEnums.h"

// By what the entries of the side browser can be narrowed down.
namespace tessor {

using ItemMember = std::string (*)(const ICatalogItem&);  // in the user's language; empty: the item has none

struct SidebrowserTabFilter {
  std::string Name;  // a key
  ItemMember FilterTarget;
};

struct SidebrowserTabFilterCollection {
  bool ContainsSearchField = false;
  std::vector<SidebrowserTabFilter> Filters = {};
};
const SidebrowserTabFilterCollection& GetFilters(UiTab tab);

struct FilterSelection {
  ItemMember FilterTarget;
  std::string Data;     // empty: passes everything
  bool IsStrictFilter;  // the whole value, not a part of it
};

std::string SearchIndexOf(const ICatalogItem& item);
// Upper and lower case are the same.
bool ItemPassesFilter(const ICatalogItem& item, const FilterSelection& filter);
bool ItemPassesFilters(const ICatalogItem& item, const std::vector<FilterSelection>& filters);
// The different values among the items. Sizes like 30x60 are in the order of their numbers, all else in that of the
// alphabet.
std::vector<std::string> CreateFilteringData(const std::vector<Ref<ICatalogItem>>& items, ItemMember target);

}  // namespace tessor
