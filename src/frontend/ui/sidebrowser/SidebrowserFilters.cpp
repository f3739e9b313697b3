/*
 * Decides which catalogue items match the user's search text and drop-down choices, and which
 * values a drop-down offers. GetFilters gives a tab its filters, and each filter's target carries
 * a function that reads one text from an item, or an empty text if the item lacks it.
 * CreateFilteringData and ItemPassesFilter read items through that same function, so a value
 * picked from a drop-down is compared with the text it came from. The tables here are constant,
 * and the functions keep nothing between calls.
 */
#include "frontend/ui/sidebrowser/SidebrowserFilters.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>

#include "model/text/JsonValues.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {

namespace {

std::string SubcategoryOf(const ICatalogItem& item) {
  const auto* object = dynamic_cast<const RoomObjectInfo*>(&item);
  return object ? object->Data->Metadata->Subcategory.ToLocalizedString() : "";
}

// Null stands both for an item that isn't a tile and for a tile without metadata, so the readers
// below have to test for it. The metadata still belongs to the tile.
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

// People also search for the label below the picture.
std::string SearchIndexOf(const ICatalogItem& item) { return item.SearchIndexString() + " " + item.DisplayName(); }

const ItemMember SearchIndexMember{"ICatalogItem", "SearchIndexString", true, SearchIndexOf};
const ItemMember SubcategoryMember{"SaniMetadata", "Subcategory", false, SubcategoryOf};
const ItemMember SizeMember{"TileMetadata", "FormatFull", false, SizeOf};
const ItemMember ColourMember{"TileMetadata", "ColorName", false, ColourOf};
const ItemMember SurfaceMember{"TileMetadata", "Surface", false, SurfaceOf};

// The nesting path is only carried along as data: GetMemberValue calls the member's Read, which
// finds its own way through the item.
CustomMemberInfo TargetOf(const char* nestingPath, const ItemMember& member) {
  return {member.Name, nestingPath, member};
}
std::string KindOf(const ItemMember& member) { return member.IsProperty ? "p" : "f"; }

// Parses a size like "30x60" into 30 and 60; nullopt for any other text.
std::optional<std::vector<double>> ReadSizes(const std::string& text) {
  std::vector<double> sizes;
  const std::string lower = ToLower(text);
  // `begin` may equal the text's length, so that the empty part after a last "x" is read too:
  // "30x" has the parts "30" and "". For "30x60", `begin` is 0, then 3, then 6, which ends the
  // loop.
  for (std::size_t begin = 0; begin <= lower.size();) {
    const std::size_t end = std::min(lower.find('x', begin), lower.size());
    const auto size = NumberText::ReadDouble(std::string_view(lower).substr(begin, end - begin));
    if (!size) return {};
    sizes.push_back(*size);
    begin = end + 1;
  }
  return sizes;
}

// Writes sizes like "30 x 60" without blanks.
std::string JoinSizes(std::string text) {
  const auto isDigit = [&](std::size_t place) {
    return place < text.size() && text[place] >= '0' && text[place] <= '9';
  };
  // Starting at 1 keeps `x - 1` from wrapping around. In "30 x 60" the x is at 3 and its
  // neighbours at 1 and 5, so the three characters from 2 on become "x". A missing neighbour is
  // npos, which isDigit rejects.
  for (std::size_t x = text.find('x', 1); x < text.size(); x = text.find('x', x + 1)) {
    const std::size_t before = text.find_last_not_of(' ', x - 1), after = text.find_first_not_of(' ', x + 1);
    if (!isDigit(before) || !isDigit(after)) continue;
    text.replace(before + 1, after - before - 1, "x");
    x = before + 1;
  }
  return text;
}

// Both texts must be in lower case already. Without JoinSizes, "30 x 60" would count as three
// words, which could match in unrelated places. The words may occur in any order and inside longer
// words.
bool HasAllWords(const std::string& text, const std::string& words) {
  const std::string searched = JoinSizes(text);
  std::istringstream wanted(JoinSizes(words));
  for (std::string word; wanted >> word;)
    if (searched.find(word) == std::string::npos) return false;
  return true;
}

}  // namespace

// The result refers to a static object, so callers may keep the reference. A tab that isn't in the
// map gets neither a search field nor drop-downs.
const SidebrowserTabFilterCollection& GetFilters(UiTab tab) {
  static const SidebrowserTabFilterCollection none, searchOnly{true};
  static const std::map<UiTab, SidebrowserTabFilterCollection> filters = {
      {UiTab::Sani, {true, {{"Kind", TargetOf("Data.Metadata", SubcategoryMember)}}}},
      {UiTab::Tile,
       {true,
        {{"Size", TargetOf("Metadata", SizeMember)},
         {"Colour", TargetOf("Metadata", ColourMember)},
         {"Surface", TargetOf("Metadata", SurfaceMember)}}}},
      {UiTab::Joint, searchOnly},
      {UiTab::Material, searchOnly}};
  const auto found = filters.find(tab);
  return found == filters.end() ? none : found->second;
}

CustomMemberInfo SearchIndexTarget() { return TargetOf("", SearchIndexMember); }

std::string CustomMemberInfo::ToJson() const {
  return WriteJson({{"nm", MemberName},
                    {"np", NestingPath},
                    {"t", KindOf(MemberInfo)},
                    {"ot", MemberInfo.Owner},
                    {"n", MemberInfo.Name}});
}

std::optional<CustomMemberInfo> CustomMemberInfo::FromJson(std::string_view text) {
  if (Trim(text).empty()) return {};
  const Json target = ParseJson(text);
  if (!target.contains("t")) return {};
  const auto read = [&](const char* key) { return JsonExtensions::ReadString(target, key); };
  // Read is a function pointer and isn't part of the JSON, so it is recovered from the known
  // member with the same kind, owner and name. A new member must be added to this list to be
  // found.
  for (const ItemMember& member : {SearchIndexMember, SubcategoryMember, SizeMember, ColourMember, SurfaceMember})
    if (read("t") == KindOf(member) && read("ot") == member.Owner && read("n") == member.Name)
      return CustomMemberInfo{read("nm"), read("np"), member};
  return {};
}

bool ItemPassesFilter(const ICatalogItem& item, const FilterSelection& filter) {
  const std::string value = ToLower(SidebrowserHelper::GetMemberValue(filter.FilterTarget, item)),
                    wanted = ToLower(filter.Data);
  // This has to come before the strict comparison, which would otherwise pass only items whose own
  // value is just as blank.
  if (Trim(wanted).empty()) return true;
  return filter.IsStrictFilter ? value == wanted : HasAllWords(value, wanted);
}

// An item must pass all the filters together. An empty list passes every item, which the header
// relies on when no other drop-down has a value.
bool ItemPassesFilters(const ICatalogItem& item, const std::vector<FilterSelection>& filters) {
  const auto showsAll = [](const FilterSelection& filter) {
    return Trim(filter.Data).empty() || ToLower(filter.Data) == "all";
  };
  if (std::ranges::all_of(filters, showsAll)) return true;
  return std::ranges::all_of(filters, [&](const FilterSelection& each) { return ItemPassesFilter(item, each); });
}

std::vector<std::string> CreateFilteringData(const std::vector<Ref<ICatalogItem>>& items,
                                             const CustomMemberInfo& target) {
  std::vector<std::string> values;
  for (const Ref<ICatalogItem>& item : items) {
    const std::string value = SidebrowserHelper::GetMemberValue(target, *item);
    if (!Trim(value).empty()) values.push_back(value);
  }
  std::ranges::sort(values, [](const auto& a, const auto& b) { return CompareText(a, b) < 0; });
  // std::unique drops only neighbouring duplicates, so the values must be sorted first.
  values.erase(std::unique(values.begin(), values.end()), values.end());
  // One value that isn't a size leaves the whole list in alphabetical order. Otherwise the numbers
  // are compared from left to right: "100x100", "30x30", "30x60" becomes "30x30", "30x60",
  // "100x100". The check also makes it valid to dereference ReadSizes in the sort.
  if (std::ranges::all_of(values, [](const std::string& value) { return ReadSizes(value).has_value(); }))
    std::ranges::stable_sort(values, {}, [](const std::string& value) { return *ReadSizes(value); });
  return values;
}

}  // namespace tessor
