#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "model/catalogue/CatalogItems.h"
#include "viewmodel/UiEnums.h"

// By what the entries of the side browser can be narrowed down.
namespace tessor {

// A field or a property of a catalogue record.
struct ItemMember {
  std::string Owner, Name;  // of the record's type and of the member
  bool IsProperty = false;
  std::string (*Read)(const ICatalogItem&) = nullptr;  // in the user's language; empty: the item has none
  bool operator==(const ItemMember&) const = default;
};

// What a filter looks at.
struct CustomMemberInfo {
  std::string MemberName;
  std::string NestingPath;  // "Data.Metadata": from the item to the record; empty for the item's own members
  ItemMember MemberInfo;
  bool operator==(const CustomMemberInfo&) const = default;

  std::string ToJson() const;
  static std::optional<CustomMemberInfo> FromJson(std::string_view text);  // none: blank, or no member that is known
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
  bool ChainFilter = true;  // this drop-down and those after it offer only what goes with the values of the others
  SidebrowserDisplayFilterType DisplayType = SidebrowserDisplayFilterType::Dropdown;
};

struct SidebrowserTabFilterCollection {
  bool ContainsSearchField = false;
  std::vector<SidebrowserTabFilter> Filters = {};
};
const SidebrowserTabFilterCollection& GetFilters(UiTab tab);

struct FilterSelection {
  CustomMemberInfo FilterTarget;
  std::string Data;     // empty: passes everything
  bool IsStrictFilter;  // the whole value, not a part of it
};

CustomMemberInfo SearchIndexTarget();  // of the search field
// Upper and lower case are the same.
bool ItemPassesFilter(const ICatalogItem& item, const FilterSelection& filter);
bool ItemPassesFilters(const ICatalogItem& item, const std::vector<FilterSelection>& filters);
// The different values among the items. Sizes like 30x60 are in the order of their numbers, all else in that of the
// alphabet.
std::vector<std::string> CreateFilteringData(const std::vector<Ref<ICatalogItem>>& items,
                                             const CustomMemberInfo& target);

}  // namespace tessor
