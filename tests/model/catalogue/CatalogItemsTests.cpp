/*
 * Checks how catalogue entries describe themselves and which of them refuse to be built or cast.
 * Each test fills in metadata or nodes by hand and compares the text, node or exception that comes
 * back, so that no catalogue has to be loaded.
 */
#include "model/catalogue/CatalogItems.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

TEST(CatalogItems, RoomObjectShowsADescriptionThatSaysMoreThanItsName) {
  const auto shown = [](const char* description) {
    RoomObjectData::SaniMetadata metadata;
    metadata.Name = MultilingualStringContainer("Basin");
    metadata.Description = MultilingualStringContainer(description);
    const auto data = New<RoomObjectData>();
    data->Metadata = New<const RoomObjectData::SaniMetadata>(metadata);
    return RoomObjectInfo(data).DisplayName();
  };
  // A description that repeats the name or is blank adds no brackets, which keeps texts such as
  // "Basin (Basin)" out of the list.
  EXPECT_EQ(shown("60 cm, white"), "Basin (60 cm, white)");
  EXPECT_EQ(shown("Basin"), "Basin");
  EXPECT_EQ(shown(" "), "Basin");
}

TEST(CatalogItems, TileIsFoundByNameFormatAndNumber) {
  Tile::TileMetadata metadata;
  metadata.Name = MultilingualStringContainer("Slate");
  metadata.Description = MultilingualStringContainer("matt");
  metadata.FormatFull = "30 x 60";
  metadata.OrderNumber = "S-17";
  const TileInfo tile(New<const Tile::TileMetadata>(metadata), {}, {}, {}, nullptr);
  EXPECT_EQ(tile.DisplayName(), "S-17 (30 x 60)");
  EXPECT_EQ(tile.SearchIndexString(), "Slate matt 30 x 60 S-17");
}

TEST(CatalogItems, NodesArePreselectedAndKnowTheirKind) {
  const Ref<RootSidebrowserCategoryNode> first = New<SidebrowserManufacturerItem>("1", "One", false);
  const Ref<RootSidebrowserCategoryNode> second = New<SidebrowserManufacturerItem>("2", "Two", true);
  // The flag passed as true marks the preselected node. With none marked the first one wins, and
  // an empty list gives null.
  EXPECT_EQ(GetDefaultRootItem(std::vector{first, second}), second);
  EXPECT_EQ(GetDefaultRootItem(std::vector{first}), first);
  EXPECT_FALSE(GetDefaultRootItem(std::vector<Ref<RootSidebrowserCategoryNode>>()));
  EXPECT_EQ(ToManufacturerItem(second)->ManufacturerId, "2");
  EXPECT_THROW(ToCategoryItem(second), InvalidCastError);
}

TEST(CatalogItems, EntryForSingleClicksNeedsToKnowWhatTheyDo) {
  const auto make = [](ClickInteractionMode mode) { StandardSidebrowserItem(nullptr, nullptr, {}, mode, false); };
  EXPECT_NO_THROW(make(ClickInteractionMode::DoubleClick));
  // No click action is passed, which the constructor accepts for a double click but refuses for a
  // single one.
  EXPECT_THROW(make(ClickInteractionMode::OneClick), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
