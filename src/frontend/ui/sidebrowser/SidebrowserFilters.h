#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "model/catalogue/CatalogItems.h"
#include "viewmodel/UiEnums.h"

// The filters that narrow down the entries of the side browser.
namespace tessor {

// A field or a property of a catalogue record.
struct ItemMember {
  std::string Owner, Name;  // the names of the type that has the member, and of the member
  bool IsProperty = false;
  // Returns the member's value in the user's language, or an empty string if the item has none.
  std::string (*Read)(const ICatalogItem&) = nullptr;
  bool operator==(const ItemMember&) const = default;
};

// The member of a catalogue item that a filter compares.
struct CustomMemberInfo {
  std::string MemberName;
  // The path from the catalogue item to the object that has the member, such as "Data.Metadata"; empty for the item's
  // own members.
  std::string NestingPath;
  ItemMember MemberInfo;
  bool operator==(const CustomMemberInfo&) const = default;

  // Not used by the planner:
  std::string ToJson() const;
  // Returns nullopt if `text` is blank or names no known member.
  static std::optional<CustomMemberInfo> FromJson(std::string_view text);
};

namespace SidebrowserHelper {
inline std::string GetMemberValue(const CustomMemberInfo& target, const ICatalogItem& item) {
  return target.MemberInfo.Read(item);
}
}  // namespace SidebrowserHelper

enum class SidebrowserDisplayFilterType { Dropdown = 0 };

struct SidebrowserTabFilter {
  std::string FilterNameLocalizationKey;
  CustomMemberInfo FilterTarget;
  // If set, this filter's drop-down and all that follow it in the header list only the values of items that pass the
  // other drop-downs' filters.
  bool ChainFilter = true;
  SidebrowserDisplayFilterType DisplayType = SidebrowserDisplayFilterType::Dropdown;
};

struct SidebrowserTabFilterCollection {
  bool ContainsSearchField = false;
  std::vector<SidebrowserTabFilter> Filters = {};
};
const SidebrowserTabFilterCollection& GetFilters(UiTab tab);

struct FilterSelection {
  CustomMemberInfo FilterTarget;
  std::string Data;     // the value to look for; if empty, every item passes
  bool IsStrictFilter;  // the whole value must match; otherwise each word must occur in it
};

CustomMemberInfo SearchIndexTarget();  // the member that the search field filters by
// The comparison ignores case.
bool ItemPassesFilter(const ICatalogItem& item, const FilterSelection& filter);
bool ItemPassesFilters(const ICatalogItem& item, const std::vector<FilterSelection>& filters);
// The distinct values of `target` among the items, for a drop-down. Sizes like 30x60 are sorted by their numbers, all
// other values alphabetically.
std::vector<std::string> CreateFilteringData(const std::vector<Ref<ICatalogItem>>& items,
                                             const CustomMemberInfo& target);

}  // namespace tessor
