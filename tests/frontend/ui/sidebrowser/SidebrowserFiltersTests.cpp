/*
 * Checks which values a catalogue filter offers, whether a filter's target survives the way to
 * JSON and back, and which items pass a set of filters. Two tests feed plain strings through
 * MakeItems and read them back with NameOf, so that a case is nothing but names. The last one
 * builds a real TileInfo and searches it by SearchIndexTarget.
 */
#include "frontend/ui/sidebrowser/SidebrowserFilters.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

std::string ReadName(const ICatalogItem& item) { return item.DisplayName(); }
const CustomMemberInfo NameOf{"Name", "", {"ICatalogItem", "DisplayName", true, ReadName}};

std::vector<Ref<ICatalogItem>> MakeItems(const std::vector<std::string>& names) {
  std::vector<Ref<ICatalogItem>> items;
  for (const std::string& name : names) items.push_back(New<PredefinedCatalogItem>(name, name));
  return items;
}

TEST(SidebrowserFiltersTest, OffersEachValueOnceInTheOrderThatPeopleExpect) {
  using Values = std::vector<std::string>;
  const struct {
    // Offered lists each value once, without blank ones. Sizes go by their numbers, so 10x5 comes
    // before 10x20, which text order would turn round. As soon as one value is no size, like
    // mosaic, text order is expected for all of them and 10x10 precedes 9x9.
    Values Names, Offered;
  } cases[] = {{{"30x60", "10x20", " ", "10x5", "30x60"}, {"10x5", "10x20", "30x60"}},
               {{"30X60", "30", "7.5 x 15"}, {"7.5 x 15", "30", "30X60"}},
               {{"Beige", "anthracite", "Blue", ""}, {"anthracite", "Beige", "Blue"}},
               {{"9x9", "10x10", "mosaic"}, {"10x10", "9x9", "mosaic"}},
               {{}, {}}};
  for (const auto& [names, offered] : cases) EXPECT_EQ(CreateFilteringData(MakeItems(names), NameOf), offered);
}

TEST(SidebrowserFiltersTest, ATargetIsFoundAgainFromItsJson) {
  EXPECT_EQ(GetFilters(UiTab::Tile).Filters.at(0).FilterTarget.ToJson(),
            R"({"nm":"FormatFull","np":"Metadata","t":"f","ot":"TileMetadata","n":"FormatFull"})");
  for (const UiTab tab : {UiTab::Sani, UiTab::Tile})
    for (const SidebrowserTabFilter& filter : GetFilters(tab).Filters)
      EXPECT_EQ(CustomMemberInfo::FromJson(filter.FilterTarget.ToJson()), filter.FilterTarget);
  EXPECT_EQ(CustomMemberInfo::FromJson(SearchIndexTarget().ToJson()), SearchIndexTarget());
  // A blank text, an object that lacks keys and one of the unknown kind "x" all have to give an
  // empty result.
  for (const char* none :
       {" ", R"({"nm":"FormatFull"})", R"({"nm":"","np":"","t":"x","ot":"TileMetadata","n":"Surface"})"})
    EXPECT_FALSE(CustomMemberInfo::FromJson(none)) << none;
}

TEST(SidebrowserFiltersTest, KeepsWhatMatchesEveryFilter) {
  const auto items = MakeItems({"Weiß 30x60", "ÄGÄIS 30x60", "Ägäis"});
  const struct {
    std::vector<FilterSelection> Filters;
    // One digit for each item in the order of `items`: "011" drops the first and keeps the other
    // two.
    std::string Kept;
  } cases[] = {{{}, "111"},
               {{{NameOf, "ägäis", false}}, "011"},
               {{{NameOf, "ägäis", true}}, "001"},
               {{{NameOf, "ägäis", false}, {NameOf, "X60", false}}, "010"},
               {{{NameOf, "30 x 60 weiß", false}}, "100"},
               {{{NameOf, "60 x 30", false}}, "000"},
               {{{NameOf, "  ", false}, {NameOf, "All", true}}, "111"},
               {{{NameOf, "nothing", false}}, "000"}};
  for (const auto& [filters, expected] : cases) {
    std::string kept;
    for (const auto& item : items) kept += ItemPassesFilters(*item, filters) ? '1' : '0';
    EXPECT_EQ(kept, expected);
  }
}

TEST(SidebrowserFiltersTest, TilesAreFoundByTheirLabelAndByAnySizeAsPeopleWriteIt) {
  Tile::TileMetadata metadata;
  metadata.Name = MultilingualStringContainer("Gloss White");
  metadata.OrderNumber = "SC-11001";
  // However the tile's size is spelt, the search must find it with or without blanks around the x,
  // with a capital X and with the words in another order.
  for (const char* size : {"30x60", "30 x 60"}) {
    metadata.FormatFull = size;
    const TileInfo tile(New<const Tile::TileMetadata>(metadata), {}, {}, {}, nullptr);
    for (const std::string& text : {tile.DisplayName(), std::string("white 30x60"), std::string("30 X 60 gloss")})
      EXPECT_TRUE(ItemPassesFilter(tile, {SearchIndexTarget(), text, false})) << text;
  }
}

}  // namespace
}  // namespace tessor
