#include "frontend/ui/sidebrowser/SidebrowserFilters.h"

#include <algorithm>
#include <map>
#include <optional>

#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {

namespace {

std::string SubcategoryOf(const ICatalogItem& item) {
  const auto* object = dynamic_cast<const RoomObjectInfo*>(&item);
  return object ? object->Data->Metadata->Subcategory.ToLocalizedString() : "";
}

const Tile::TileMetadata* TileOf(const ICatalogItem& item) {
  const auto* tile = dynamic_cast<const TileInfo*>(&item);
  return tile ? tile->Metadata.get() : nullptr;
}
std::string SizeOf(const ICatalogItem& item) { return TileOf(item) ? TileOf(item)->FormatFull : ""; }
std::string ColourOf(const ICatalogItem& item) {
  return TileOf(item) ? TileOf(item)->ColorName.ToLocalizedString() : "";
}
std::string SurfaceOf(const ICatalogItem& item) {
  return TileOf(item) ? TileOf(item)->Surface.ToLocalizedString() : "";
}

// 30x60 as 30 and 60; none for any other text.
std::optional<std::vector<double>> ReadSizes(const std::string& text) {
  std::vector<double> sizes;
  const std::string lower = ToLower(text);
  for (std::size_t begin = 0; begin <= lower.size();) {
    const std::size_t end = std::min(lower.find('x', begin), lower.size());
    const auto size = NumberText::ReadDouble(std::string_view(lower).substr(begin, end - begin));
    if (!size) return {};
    sizes.push_back(*size);
    begin = end + 1;
  }
  return sizes;
}

}  // namespace

const SidebrowserTabFilterCollection& GetFilters(UiTab tab) {
  static const SidebrowserTabFilterCollection none, searchOnly{true};
  static const std::map<UiTab, SidebrowserTabFilterCollection> filters = {
      {UiTab::Sani, {true, {{"Kind", SubcategoryOf}}}},
      {UiTab::Tile, {true, {{"Size", SizeOf}, {"Colour", ColourOf}, {"Surface", SurfaceOf}}}},
      {UiTab::Joint, searchOnly},
      {UiTab::Material, searchOnly}};
  const auto found = filters.find(tab);
  return found == filters.end() ? none : found->second;
}

std::string SearchIndexOf(const ICatalogItem& item) { return item.SearchIndexString(); }

bool ItemPassesFilter(const ICatalogItem& item, const FilterSelection& filter) {
  const std::string value = ToLower(filter.FilterTarget(item)), wanted = ToLower(filter.Data);
  if (Trim(wanted).empty()) return true;
  return filter.IsStrictFilter ? value == wanted : value.find(wanted) != std::string::npos;
}

bool ItemPassesFilters(const ICatalogItem& item, const std::vector<FilterSelection>& filters) {
  const auto showsAll = [](const FilterSelection& filter) {
    return Trim(filter.Data).empty() || ToLower(filter.Data) == "all";
  };
  if (std::ranges::all_of(filters, showsAll)) return true;
  return std::ranges::all_of(filters, [&](const FilterSelection& each) { return ItemPassesFilter(item, each); });
}

std::vector<std::string> CreateFilteringData(const std::vector<Ref<ICatalogItem>>& items, ItemMember target) {
  std::vector<std::string> values;
  for (const Ref<ICatalogItem>& item : items) {
    const std::string value = target(*item);
    if (!Trim(value).empty()) values.push_back(value);
  }
  std::ranges::sort(values, [](const auto& a, const auto& b) { return CompareText(a, b) < 0; });
  values.erase(std::unique(values.begin(), values.end()), values.end());
  if (std::ranges::all_of(values, [](const std::string& value) { return ReadSizes(value).has_value(); }))
    std::ranges::stable_sort(values, {}, [](const std::string& value) { return *ReadSizes(value); });
  return values;
}

}  // namespace tessor
