/*
 * Checks the tables from which a report lists tiles and room objects with their prices. Cover
 * makes a region laid with one kind of tile, the builder turns such regions into rows, and Texts
 * picks cells of a row by their headers. Headers, units and decimal signs depend on the language,
 * so UseTextsOf comes before a table is built. The last test covers how a price is read from
 * catalogue text.
 */
#include "report/TableBuildHelper.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "model/UseTextsOf.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Grout.h"
#include "model/products/Tile.h"
#include "model/tiling/SimpleTilingSchema.h"

namespace tessor {
namespace {

// The tile number is the same for every region, so rows can differ only by maker, unit, price or
// tile width. The maker serves both as the brand's id and as the name that is shown.
Ref<TiledSurfaceRegion> Cover(Area area, const std::string& maker, PriceUnits unit, const std::string& price,
                              float width = 200) {
  const auto metadata = New<Tile::TileMetadata>();
  metadata->ObjectID = "12";
  metadata->BrandID = metadata->ManufacturerName = maker;
  metadata->PriceUnit = unit;
  metadata->Price = price;
  const auto tile = New<Tile>(Tile{metadata, Distance::FromMM(width), Distance::FromMM(100)});
  const auto region = New<TiledSurfaceRegion>(
      area, AffineTransform(), New<SimpleTilingSchema>(tile, Distance::Zero, Distance::Zero), New<Grout>());
  region->FinalArea = area;
  // The tiling starts in the middle of a tile. A tile 200 mm wide thus reaches from 0 to 200 and
  // fits the region's corner, while one of 500 mm reaches from -150 to 350 and is cut.
  region->StartingPointOffset = Distance2::FromMM(100, 50);
  return region;
}

// The texts of a row below these headers.
std::vector<std::string> Texts(const Table& table, std::size_t row, const std::vector<std::string>& headers) {
  std::vector<std::string> texts;
  for (const std::string& header : headers) {
    // An unknown header gives the end of the columns, and at() then throws instead of reading
    // beyond the row. A cell that holds no text makes std::get throw.
    const auto column = std::ranges::find(table.Columns, header, &Table::Column::Header);
    texts.push_back(std::get<std::string>(table.Rows.at(row).at(std::size_t(column - table.Columns.begin()))));
  }
  return texts;
}

TEST(TableBuildHelper, ListsTheTilesOfEachMakerWithWhatTheyCost) {
  UseTextsOf("English");
  // 5 × 10 whole tiles; 2.5 tiles wide, so that each of 4 rows ends with half a tile; the same number by another maker.
  const Table table = TableBuildHelper::BuildTilesTable(
      {},
      {Cover(Area(0, 0, 1000, 1000), "A", PriceUnits::SqMeter, "40,00 €"),
       Cover(Area(0, 0, 500, 400), "A", PriceUnits::SqMeter, "40,00 €"),
       Cover(Area(0, 0, 500, 400), "B", PriceUnits::Piece, "1.50"), Cover(Area(), "C", PriceUnits::Piece, "9")},
      761);
  // The two regions of maker A share a row, and the region with the empty area gets none.
  ASSERT_EQ(table.Rows.size(), 2u);
  const std::vector<std::string> headers{"No.", "Maker", "Tiles", "Qty", "Unit"};
  // 50 whole tiles and 4 rows of 2 whole and 1 cut make 62, of which 58 are whole. The quantity is
  // the covered area, 1 + 0.2 m².
  EXPECT_EQ(Texts(table, 0, headers), (std::vector<std::string>{"1", "A", "all: 62 whole: 58 cut: 4", "1.2", "m²"}));
  // By the piece, a cut tile counts as a full one: 8 + 4 = 12.
  EXPECT_EQ(Texts(table, 1, headers), (std::vector<std::string>{"2", "B", "all: 12 whole: 8 cut: 4", "12", "pcs"}));
  EXPECT_EQ(table.TotalPrice, "66.00 €");  // 1.2 × 40 + 12 × 1.5
  UseTextsOf("German");
  const auto wall = Cover(Area(0, 0, 1000, 1200), "A", PriceUnits::SqMeter, "40,00 €");
  const Table german = TableBuildHelper::BuildTilesTable({}, {wall}, 761);
  // The cell is looked for by its content because the headers are in German now.
  EXPECT_EQ(std::ranges::count(german.Rows[0], ICell("1,2")), 1);
  EXPECT_EQ(german.TotalPrice, "48,00 €");
}

// A catalogue update can give a number another price or size, while projects keep the tiles with which they were made.
TEST(TableBuildHelper, ListsATileApartFromItsFormerSelf) {
  UseTextsOf("English");
  const Area wall(0, 0, 1000, 1000);
  const Table table = TableBuildHelper::BuildTilesTable(
      {},
      {Cover(wall, "A", PriceUnits::SqMeter, "35"), Cover(wall, "A", PriceUnits::SqMeter, "99"),
       Cover(wall, "A", PriceUnits::SqMeter, "99", 500)},
      761);
  // Maker and number agree in the three regions, but the price separates the first from the second
  // and the width the second from the third.
  ASSERT_EQ(table.Rows.size(), 3u);
  // Tiles of 500 mm end at 350, 850 and 1350 mm, so each of the 10 rows has one whole tile between
  // two cut ones.
  EXPECT_EQ(Texts(table, 2, {"Tiles", "Qty"}), (std::vector<std::string>{"all: 30 whole: 10 cut: 20", "1"}));
  // Each region covers 1 m²: 35 + 99 + 99.
  EXPECT_EQ(table.TotalPrice, "233.00 €");
}

TEST(TableBuildHelper, SaysWhichTilesAreTooManyToBeCounted) {
  UseTextsOf("English");
  // 24,000 m² would take 1.2 million tiles of 200 × 100 mm.
  const Area hall(0, 0, 200'000, 120'000);
  const Table table = TableBuildHelper::BuildTilesTable(
      {},
      {Cover(Area(0, 0, 1000, 1000), "A", PriceUnits::SqMeter, "40"), Cover(hall, "A", PriceUnits::SqMeter, "40"),
       Cover(hall, "B", PriceUnits::Piece, "1")},
      761);
  ASSERT_EQ(table.Rows.size(), 2u);
  // The hall shares the row of the small wall, whose 50 tiles are still counted. The hall is only
  // given as an area beside them.
  EXPECT_EQ(Texts(table, 0, {"Tiles"})[0], "all: 50 whole: 50 cut: 0 not counted: 24000 m²");
  // A price by the piece needs a count, so the quantity is a dash here.
  EXPECT_EQ(Texts(table, 1, {"Tiles", "Qty"}), (std::vector<std::string>{"not counted: 24000 m²", "–"}));
  // Only the counted square metre of maker A is in the sum, which is therefore given as a lower
  // limit.
  EXPECT_EQ(table.TotalPrice, "at least 40.00 €");
}

TEST(TableBuildHelper, SaysThatAPriceIsMissing) {
  UseTextsOf("English");
  const Area wall(0, 0, 1000, 1000);
  // An empty text, words and amounts in other currencies all give no price. The sum then holds
  // just the 40 € of maker A and says that it is incomplete.
  for (const char* price : {"", "on request", "CHF 45.-", "$ 3.99"}) {
    const Table table = TableBuildHelper::BuildTilesTable(
        {}, {Cover(wall, "A", PriceUnits::SqMeter, "40"), Cover(wall, "B", PriceUnits::Piece, price)}, 761);
    EXPECT_EQ(table.TotalPrice, "at least 40.00 €") << price;
  }
}

// With some joints, diagonal tiles lose exactly a ten-thousandth of their area at a corner.
TEST(TableBuildHelper, CountsATileAsCutWhateverTheRounding) {
  UseTextsOf("English");
  // A leg of 2 mm takes away 2 of 20,000 mm², which is exactly a ten-thousandth. The other two lie
  // just below and just above, and the tile has to count as cut on either side.
  for (const double leg : {1.9999, 2.0, 2.0001}) {
    Area tile(0, 0, 200, 100);  // leg² / 2 is 0.0001 of it
    tile.Subtract(Geom2D::AreaTools::FromPolygonPoints(std::vector<Float2>{{0, 0}, {float(leg), 0}, {0, float(leg)}}));
    const Table table = TableBuildHelper::BuildTilesTable({}, {Cover(tile, "A", PriceUnits::Piece, "1")}, 761);
    EXPECT_EQ(Texts(table, 0, {"Tiles"})[0], "all: 1 whole: 0 cut: 1") << leg;
  }
}

TEST(TableBuildHelper, ListsEachObject) {
  UseTextsOf("English");
  const auto data = New<RoomObjectData>();
  const auto metadata = New<RoomObjectData::SaniMetadata>();
  metadata->Price = "1.299,90 €";
  data->Metadata = metadata;
  const auto basin = New<RoomObject>(data);
  // Sizes are shown with at most one decimal and without a needless zero: 450.5321 becomes 450.5
  // and 850.0001 becomes 850.
  basin->Position->Scale = Distance3::FromMM(600, 450.5321f, 850.0001f);
  Table table = TableBuildHelper::BuildRoomTable({basin, New<RoomObject>(data)}, 761);
  // Objects are not grouped: two with the same data stay two rows with a quantity of 1 each.
  ASSERT_EQ(table.Rows.size(), 2u);
  EXPECT_EQ(Texts(table, 0, {"No.", "Size (mm)", "Qty"}), (std::vector<std::string>{"1", "600 x 450.5 x 850", "1"}));
  // The dot in "1.299,90 €" groups thousands, so the sum is 2 × 1299.90.
  EXPECT_EQ(table.TotalPrice, "2599.80 €");

  const auto unpriced = New<RoomObjectData>();
  unpriced->Metadata = New<RoomObjectData::SaniMetadata>();
  table = TableBuildHelper::BuildRoomTable({basin, New<RoomObject>(unpriced)}, 761);
  // An object without a price keeps its row's worth out of the sum, which becomes a lower limit.
  EXPECT_EQ(table.TotalPrice, "at least 1299.90 €");
  UseTextsOf("German");
  // The sum is written with a decimal comma but without a sign between the thousands.
  EXPECT_EQ(TableBuildHelper::BuildRoomTable({basin}, 761).TotalPrice, "1299,90 €");
}

// A separator followed by three digits groups thousands, as in "1,234", and one followed by two
// digits starts the decimals, as in "12,50". Spaces group too, but only before three digits: "1
// 234,50 €" is 1234.5, while "12 50" is 12 and "40 2024" is 40.
TEST(TableBuildHelper, ReadsPricesAsCataloguesPrintThem) {
  // An empty pair of braces means that no price may be read, as with the amounts in other
  // currencies. What stands in brackets does not count: "12 € (13 CHF)" is 12, but "13 CHF (12 €)"
  // is nothing. Short words depend on how they are used: "4 900 Ft" is refused and "4.90 / ft" is
  // 4.9. The dot in ".89" starts decimals, whereas in "ca.89 €" it belongs to the word.
  const std::pair<const char*, std::optional<double>> cases[] = {{"12.50", 12.5},
                                                                 {"12,50 €", 12.5},
                                                                 {"12,50 €*", 12.5},
                                                                 {"€ 1.234,50 / m²", 1234.5},
                                                                 {"1,234.5", 1234.5},
                                                                 {"1,234", 1234},
                                                                 {"40", 40},
                                                                 {"40,- €", 40},
                                                                 {"on request", {}},
                                                                 {"1.234.567", 1234567},
                                                                 {"", {}},
                                                                 {"1 234,50 €", 1234.5},
                                                                 {"1\u00A0234\u202F567 €", 1234567},
                                                                 {"1'234.50", 1234.5},
                                                                 {"40 2024", 40},
                                                                 {"12,50 100 pcs", 12.5},
                                                                 {"12 50", 12},
                                                                 {"from 35 €/m²", 35},
                                                                 {"EUR/m² 35", 35},
                                                                 {"35/m²", 35},
                                                                 {"12,90 €*", 12.9},
                                                                 {"12,90 m²", 12.9},
                                                                 {"49,– €", 49},
                                                                 {"12,50 €¹", 12.5},
                                                                 {"12,50 pro m²", 12.5},
                                                                 {"12.50 incl. VAT", 12.5},
                                                                 {"–,89 €", 0.89},
                                                                 {".89", 0.89},
                                                                 {"ca.89 €", 89},
                                                                 {"12 € (13 CHF)", 12},
                                                                 {"13 CHF (12 €)", {}},
                                                                 {"$12.90", {}},
                                                                 {"499\u00A0kr", {}},
                                                                 {"800 грн/м²", {}},
                                                                 {"1 200 ₽", {}},
                                                                 {"120 lei", {}},
                                                                 {"120 LEI", {}},
                                                                 {"4 900 Ft", {}},
                                                                 {"4.90 / ft", 4.9},
                                                                 {"12 Franken", {}},
                                                                 {"12.50 US-Dollar", {}},
                                                                 {"12 000 ₩", {}},
                                                                 {"¥ 5000", {}},
                                                                 {"89 ct", {}},
                                                                 {"89 Cent", {}},
                                                                 {"89 ¢", {}},
                                                                 {"12.50 (DIN EN 14411)", 12.5},
                                                                 {"1200 din", {}}};
  // An empty optional equals only another empty one, so a price of 0 in place of a missing price
  // would fail.
  for (const auto& [text, price] : cases) EXPECT_EQ(TableBuildHelper::ReadPrice(text), price) << text;
}

}  // namespace
}  // namespace tessor
