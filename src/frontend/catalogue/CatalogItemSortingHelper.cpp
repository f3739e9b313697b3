/*
 * Sorts catalogue items by one metadata field that is chosen at run time through two strings, a
 * record type and a member name. Sort looks the pair up in a static table. The entry it finds
 * turns an item into a SortKey, and a stable sort compares these keys. An absent rule or an
 * unknown pair leaves the items as they came.
 */
#include "frontend/catalogue/CatalogItemSortingHelper.h"

#include <algorithm>
#include <functional>
#include <map>

#include "model/catalogue/CatalogItems.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// The value of the metadata field by which items are sorted: a number or a text.
struct SortKey {
  explicit SortKey(double number = 0) : Number(number) {}
  explicit SortKey(PriceUnits unit) : Number(int(unit)) {}
  explicit SortKey(std::string text) : Text(std::move(text)) {}
  // A text without an English entry gives the same key as an item that lacks the record: number 0
  // and an empty text.
  explicit SortKey(const MultilingualStringContainer& text) {
    if (const std::string* english = text.GetValue("English")) Text = *english;
  }
  // Numbers decide and texts only break a tie, so one comparison serves both kinds of field.
  // Widths 30 and 60 are settled by Number; for "Oak" and "Pine" both numbers are 0, so Text
  // decides. strong_order also gives NaN a fixed place, which a plain `<` would not, and the sort
  // needs a consistent order.
  bool operator<(const SortKey& other) const {
    const auto order = std::strong_order(Number, other.Number);
    return order != 0 ? order < 0 : CompareText(Text, other.Text) < 0;
  }

  double Number = 0;
  std::string Text;
};

// Returns a pointer that the item still owns, or null for an item of another type. Data and
// Material must be set, because they are followed without a check.
const IPreviewableMetadata* MetadataOf(const ICatalogItem& item) {
  if (const auto* tile = dynamic_cast<const TileInfo*>(&item)) return tile->Metadata.get();
  if (const auto* object = dynamic_cast<const RoomObjectInfo*>(&item)) return object->Data->Metadata.get();
  if (const auto* grout = dynamic_cast<const GroutInfo*>(&item)) return grout->Metadata.get();
  if (const auto* material = dynamic_cast<const SurfaceMaterialInfo*>(&item)) return material->Material->Metadata.get();
  return nullptr;
}

struct Field {
  // Hides the record and value types behind one function type, so that fields of different records
  // fit into one map. The constructor is implicit, which lets the table list bare member pointers.
  // Value must be a type from which a SortKey can be built.
  template <class Record, class Value>
  Field(Value Record::*member)
      : KeyOf([member](const ICatalogItem& item) {
          // A dynamic_cast of null yields null, so items without metadata and items with another
          // record both get the default key. If that holds for all items, the keys tie and the
          // order stays.
          const auto* record = dynamic_cast<const Record*>(MetadataOf(item));
          return record ? SortKey(record->*member) : SortKey();
        }) {}

  std::function<SortKey(const ICatalogItem&)> KeyOf;
};

const Field* FindField(const std::string& type, const std::string& name) {
  using T = Tile::TileMetadata;
  using S = RoomObjectData::SaniMetadata;
  using G = Grout::GroutMetadata;
  using M = SurfaceMaterial::MaterialMetadata;
  // clang-format off
  static const std::map<std::string, std::map<std::string, Field>> records = {
      {"Tile.TileMetadata",
       {{"BrandID", &T::BrandID}, {"BrandName", &T::ManufacturerName}, {"Description", &T::Description},
        {"FormatFull", &T::FormatFull}, {"FormatWidth", &T::FormatWidth}, {"FormatHeight", &T::FormatHeight},
        {"Name", &T::Name}, {"ObjectID", &T::ObjectID}, {"OrderNumber", &T::OrderNumber}, {"Price", &T::Price},
        {"PriceUnit", &T::PriceUnit}, {"SeriesID", &T::SeriesID}, {"TileType", &T::TileType},
        {"TileVariantsCount", &T::TileVariantsCount}, {"ColorName", &T::ColorName},
        {"MaterialName", &T::MaterialName}, {"UsageArea", &T::UsageArea}, {"Destination", &T::Destination},
        {"Style", &T::Style}, {"Surface", &T::Surface}}},
      {"RoomObjectData.SaniMetadata",
       {{"BrandID", &S::BrandID}, {"BrandName", &S::ManufacturerName}, {"Description", &S::Description},
        {"Name", &S::Name}, {"ObjectID", &S::ObjectID}, {"GlobalObjectID", &S::GlobalObjectID},
        {"OrderNumber", &S::OrderNumber}, {"SeriesID", &S::SeriesID}, {"TypeDescription", &S::TypeDescription},
        {"Price", &S::Price}, {"Subcategory", &S::Subcategory}}},
      {"Grout.GroutMetadata",
       {{"Name", &G::Name}, {"ManufacturerId", &G::ManufacturerId}, {"ObjectID", &G::ObjectID}}},
      {"SurfaceMaterial.MaterialMetadata",
       {{"MaterialID", &M::MaterialID}, {"BrandID", &M::BrandID}, {"TypeID", &M::TypeID}, {"Name", &M::Name}}}};
  // clang-format on
  const auto record = records.find(type);
  // Names must match exactly, and they are the table's names, not always the member's: "BrandName"
  // reads ManufacturerName. The table is static, so the returned pointer stays valid after the
  // call.
  if (record == records.end()) return nullptr;
  const auto field = record->second.find(name);
  return field == record->second.end() ? nullptr : &field->second;
}

}  // namespace

SortingRule CatalogItemSortingHelper::RuleOf(UiTab tab,
                                             const std::vector<SidebrowserSortingConfigurationValue>& rules) {
  // The rule is copied into the result, which therefore doesn't depend on the lifetime of the
  // list.
  const auto rule = std::ranges::find(rules, tab, &SidebrowserSortingConfigurationValue::Tab);
  return rule == rules.end() ? SortingRule() : *rule;
}

ICatalogService::Items CatalogItemSortingHelper::Sort(const SortingRule& rule, ICatalogService::Items items) {
  const Field* field = rule ? FindField(rule->MemberType, rule->MemberName) : nullptr;
  if (!field) return items;
  const bool ascending = rule->SortingOrder == SortingOrder::Ascending;
  // Descending swaps the operands instead of reversing the result, so ties keep their incoming
  // order both ways. With A=60, B=30, C=60, ascending gives B, A, C and descending gives A, C, B.
  std::ranges::stable_sort(
      items, [ascending](const SortKey& a, const SortKey& b) { return ascending ? a < b : b < a; },
      [field](const Ref<ICatalogItem>& item) { return field->KeyOf(*item); });
  return items;
}

}  // namespace tessor
