#include "report/TableBuildHelper.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>

#include "geometry/TextureDescriptors.h"
#include "model/catalogue/CatalogService.h"
#include "model/elements/ITilingSchema.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Tile.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/Localization.h"
#include "model/tiling/SingleTile.h"
#include "utility/NumberText.h"
#include "utility/Text.h"
#include "views/output/ItemsTableHelper.h"

namespace tessor {

namespace {

// How many tiles of one type are needed, summed over the regions in which that type is laid.
struct TilePacking {
  Ref<const tessor::Tile> Tile;
  double Amount = 0;  // in the unit of the price
  int TilesCount = 0, WholeTiles = 0;
  double UncountedArea = 0;  // in mm², of the regions in which the tiles can't be laid out
};

double RoundToCents(double value) { return std::nearbyint(value * 100) / 100; }

// How much of a tile is needed, in the unit of its price, if so many pieces of it cover `area` mm².
double GetAmount(PriceUnits unit, int pieces, double area, Float2 tileSize) {
  constexpr double SquareFeetPerSquareMetre = 10.7639, MillimetresPerFoot = 304.8;
  // For prices per metre or foot: the length of all laid tiles put end to end in a row as wide as a tile's shorter
  // side.
  const double length = area / std::min(tileSize.X, tileSize.Y);
  switch (unit) {
    case PriceUnits::Undefined:
    case PriceUnits::Piece:
    case PriceUnits::Set:
    case PriceUnits::Board:
      return pieces;
    case PriceUnits::SqMeter:
      return area / 1e6;
    case PriceUnits::SqFoot:
      return area / 1e6 * SquareFeetPerSquareMetre;
    case PriceUnits::LinMeter:
      return length / 1000;
    case PriceUnits::LinFoot:
      return length / MillimetresPerFoot;
  }
  throw ArgumentOutOfRangeError("PriceUnit");
}

// Counts how many tiles of this type the region needs, and their amount in the unit of the price. Each piece counts as
// a tile, however small it is. TilesToOrder in model/tiling/TileRegionKeyPoints.cpp, which only compares start points,
// takes two small pieces from one tile.
TilePacking CountTiles(const Ref<const Tile>& tile, const TiledSurfaceRegion& region) {
  ITilingSchema& schema = *region.TilingSchema;
  const auto position = Distance2::FromMM(float(region.Transform.OffsetX()), float(region.Transform.OffsetY()));
  const TileList pieces = schema.CalculateTiles(*tile, region.FinalArea, float(region.Transform.Angle()),
                                                region.StartingPointOffset, position, false);

  TilePacking packing{tile};
  if (pieces->empty()) {
    if (!schema.CanBeLaid(region.FinalArea, float(region.Transform.Angle()), region.StartingPointOffset, position))
      packing.UncountedArea = region.FinalArea.CalculateArea();
    return packing;
  }
  double area = 0;
  for (const SingleTile& piece : *pieces) {
    area += piece.CalculateArea();
    packing.TilesCount++;
    packing.WholeTiles += piece.IsWhole();
  }
  packing.Amount = GetAmount(tile->Metadata->PriceUnit, packing.TilesCount, area, schema.TileSize().ToMM());
  return packing;
}

std::vector<TilePacking> CountTiles(const std::vector<Ref<TiledSurfaceRegion>>& regions) {
  std::vector<TilePacking> packings;
  for (const Ref<TiledSurfaceRegion>& region : regions) {
    for (const Ref<const Tile>& tile : region->TilingSchema->Tiles()) {
      const TilePacking needed = CountTiles(tile, *region);
      if (needed.TilesCount == 0 && needed.UncountedArea == 0) continue;
      const auto packing =
          std::ranges::find_if(packings, [&](const TilePacking& known) { return SameTile(known.Tile, tile); });
      if (packing == packings.end()) {
        packings.push_back(needed);
        continue;
      }
      packing->Amount += needed.Amount;
      packing->TilesCount += needed.TilesCount;
      packing->WholeTiles += needed.WholeTiles;
      packing->UncountedArea += needed.UncountedArea;
    }
  }
  for (TilePacking& packing : packings) packing.Amount = RoundToCents(packing.Amount);
  return packings;
}

std::string GetCounts(const TilePacking& packing) {
  const auto count = [](std::string_view key, int value) {
    return Localization::Get(key) + ": " + std::to_string(value);
  };
  const std::string counted = count("OUTPUT_PART_LIST_TILES_COUNT_ALL", packing.TilesCount) + " " +
                              count("OUTPUT_PART_LIST_TILES_COUNT_WHOLE", packing.WholeTiles) + " " +
                              count("OUTPUT_PART_LIST_TILES_COUNT_CUT", packing.TilesCount - packing.WholeTiles);
  if (packing.UncountedArea == 0) return counted;
  const std::string uncounted =
      Localization::Get("OUTPUT_PART_LIST_TILES_NOT_COUNTED") + ": " +
      DistanceFormatter::GetCurrentUnitsAreaString(Distance::FromNativeUnits(float(packing.UncountedArea)), true);
  return packing.TilesCount == 0 ? uncounted : counted + " " + uncounted;
}

std::string GetUnit(PriceUnits unit) {
  constexpr std::string_view names[] = {"UNDEFINED", "PIECE", "SQ_METER", "LIN_METER",
                                        "SET",       "BOARD", "SQ_FOOT",  "LIN_FOOT"};
  return Localization::Get("OUTPUT_PART_LIST_TILES_UNIT_" + std::string(names[int(unit)]));
}

// The size is rounded to 0.1 mm, since sizes that come from a 3D model are never quite round.
std::string GetSize(const RoomObject& object) {
  const Float3 size = object.GetDimensions().ToMM();
  const auto print = [](float length) { return NumberText::General(std::nearbyint(length * 10) / 10); };
  return print(size.X) + " x " + print(size.Y) + " x " + print(size.Z);
}

// A column of a parts list. It is shown if Flag is among the chosen columns, and Cell makes its cell for an item.
template <class TItem, class TColumns>
struct ColumnOf {
  TColumns Flag;
  std::string_view HeaderKey;
  int Width;  // in hundredths of the row
  std::function<ICell(const TItem&)> Cell;
};

// Builds a table of the `shown` columns, after a first column with the row numbers.
template <class TItem, class TColumns>
Table Build(const std::vector<TItem>& items, std::vector<ColumnOf<TItem, TColumns>> columns, TColumns shown,
            int rowWidth) {
  std::erase_if(columns, [&](const auto& column) { return !HasColumn(shown, column.Flag); });
  const int unit = rowWidth / 100;
  Table table;
  table.Columns.push_back({Localization::Get("OUTPUT_PART_LIST_NUMBER"), 5 * unit});
  for (const auto& column : columns)
    table.Columns.push_back({Localization::Get(column.HeaderKey), column.Width * unit});
  for (const TItem& item : items) {
    std::vector<ICell>& row = table.Rows.emplace_back();
    row.push_back(std::to_string(table.Rows.size()));
    for (const auto& column : columns) row.push_back(column.Cell(item));
  }
  return table;
}

std::string WithDecimalMark(std::string number) {
  const std::string mark = Localization::Get("CORE_PRICE_DECIMAL_MARK");
  if (const std::size_t point = number.find('.'); point != number.npos && !mark.empty()) number.replace(point, 1, mark);
  return number;
}

// The sum below a list. "At least" stands before it if something in the list isn't counted or has no price in the
// report's currency.
class Total {
 public:
  void Add(std::string_view price, double amount, bool isAllCounted = true) {
    const std::optional<double> value = TableBuildHelper::ReadPrice(price);
    _sum += value.value_or(0) * amount;
    _isComplete &= value && isAllCounted;
  }
  std::string Text() const {
    const std::string sum =
        WithDecimalMark(NumberText::Fixed(RoundToCents(_sum), 2)) + " " + Settings::PriceCurrencySymbol;
    return _isComplete ? sum : Localization::Get("OUTPUT_PART_LIST_AT_LEAST") + " " + sum;
  }

 private:
  double _sum = 0;
  bool _isComplete = true;
};

// The words of a text. A character that is no letter, such as a currency sign, is a word by itself.
std::vector<std::string_view> GetWords(std::string_view text) {
  const auto isLetter = [](std::string_view character) {
    return character.size() == 1 ? std::isalpha(static_cast<unsigned char>(character[0])) != 0
                                 : character.size() == 2 && character >= "À";  // Latin, Greek and Cyrillic
  };
  std::vector<std::string_view> words;
  bool isInWord = false;
  for (std::size_t at = 0, next = 0; at < text.size(); at = next) {
    next = CharacterEnd(text, at);
    const std::string_view character = text.substr(at, next - at);
    const bool goesOn = isLetter(character);
    if (goesOn && isInWord)
      words.back() = {words.back().data(), words.back().size() + character.size()};
    else
      words.push_back(character);
    isInWord = goesOn;
  }
  return words;
}

// Whether a price is in euros, in which Settings has the report counted, by what stands before and after its number.
// The currency named next to the number counts, and a price that names none is in euros.
bool IsInEuros(std::string_view before, std::string_view after) {
  constexpr std::string_view Euro[] = {"€", "eur", "euro", "euros"};
  constexpr std::string_view Others[] = {
      "$",      "£",      "¥",      "฿",   "chf",  "sfr",   "fr",     "usd",     "gbp",   "sek",    "nok",     "dkk",
      "isk",    "kr",     "pln",    "zł",  "zl",   "czk",   "kč",     "huf",     "ron",   "lei",    "mdl",     "bgn",
      "лв",     "rsd",    "din",    "дин", "bam",  "km",    "mkd",    "ден",     "try",   "tl",     "rub",     "руб",
      "р",      "uah",    "грн",    "byn", "gel",  "kzt",   "jpy",    "cny",     "inr",   "rs",     "ils",     "aed",
      "sar",    "aud",    "cad",    "nzd", "zar",  "brl",   "dollar", "dollars", "pfund", "pounds", "franken", "francs",
      "kronen", "kronor", "kroner", "ct",  "cent", "cents", "¢"};
  // All other signs of currencies follow each other.
  const auto isSign = [](std::string_view word) { return word >= "\u20A0" && word <= "\u20CF"; };
  std::vector<std::string_view> words = GetWords(before);
  std::ranges::reverse(words);
  for (const std::string_view word : GetWords(after)) words.push_back(word);
  for (const std::string_view word : words) {
    const std::string name = ToLower(word);
    if (std::ranges::count(Euro, name)) return true;
    if (word == "DIN") continue;         // a German standard, while "din" is a dinar
    const bool isForint = word == "Ft";  // while "ft" is a foot
    if (isForint || isSign(word) || std::ranges::count(Others, name)) return false;
  }
  return true;
}

// Removes the blanks and apostrophes that stand before groups of three digits in the first number: "1 234,50".
std::string JoinThousands(std::string text) {
  constexpr const char* Digits = "0123456789";
  constexpr std::string_view Separators[] = {" ", "'", "\u2019"};
  const auto endOfDigits = [&](std::size_t from) {
    return std::min(text.find_first_not_of(Digits, from), text.size());
  };
  while (true) {
    const std::size_t end = endOfDigits(text.find_first_of(Digits));
    const std::size_t next = text.find_first_of(Digits, end);
    if (next == text.npos || endOfDigits(next) - next != 3) return text;
    if (std::ranges::count(Separators, text.substr(end, next - end)) == 0) return text;
    text.erase(end, next - end);
  }
}

}  // namespace

Table TableBuildHelper::BuildTilesTable(const Ref<ITileCatalogService>& service,
                                        const std::vector<Ref<TiledSurfaceRegion>>& regions, int rowWidth) {
  using Columns = TilesPartListColumns;
  using Packing = const TilePacking&;
  const std::vector<TilePacking> packings = CountTiles(regions);
  const auto preview = [&](Packing tile) -> ICell {
    return New<PreviewTextureDescriptor>(service, tile.Tile->Metadata);
  };
  const std::vector<ColumnOf<TilePacking, Columns>> columns = {
      {Columns::Tile, "OUTPUT_PART_LIST_TILES_TILE", 5, preview},
      {Columns::Brand, "OUTPUT_PART_LIST_TILES_BRAND", 15,
       [](Packing tile) { return tile.Tile->Metadata->ManufacturerName; }},
      {Columns::Series, "OUTPUT_PART_LIST_TILES_SERIES", 15,
       [](Packing tile) { return tile.Tile->Metadata->SeriesName.ToLocalizedString(); }},
      {Columns::Type, "OUTPUT_PART_LIST_TILES_TYPE", 8,
       [](Packing tile) { return tile.Tile->Metadata->TileType.ToLocalizedString(); }},
      {Columns::OrderNumber, "OUTPUT_PART_LIST_TILES_ORDER_NUMBER", 15,
       [](Packing tile) { return tile.Tile->Metadata->OrderNumber; }},
      {Columns::Size, "OUTPUT_PART_LIST_TILES_SIZE", 10, [](Packing tile) { return tile.Tile->Metadata->FormatFull; }},
      {Columns::NumberOfTiles, "OUTPUT_PART_LIST_TILES_NUMBER_OF_TILES", 20, GetCounts},
      {Columns::Amount, "OUTPUT_PART_LIST_TILES_AMOUNT", 5,
       [](Packing tile) { return tile.TilesCount == 0 ? "–" : WithDecimalMark(NumberText::General(tile.Amount)); }},
      {Columns::Unit, "OUTPUT_PART_LIST_TILES_UNIT", 5,
       [](Packing tile) { return GetUnit(tile.Tile->Metadata->PriceUnit); }},
      {Columns::Price, "OUTPUT_PART_LIST_PRICE", 5, [](Packing tile) { return tile.Tile->Metadata->Price; }}};

  Table table = Build(packings, columns, Settings::TilesPartListAvailableColumns, rowWidth);
  if (HasColumn(Settings::TilesPartListAvailableColumns, Columns::Price)) {
    Total total;
    for (Packing tile : packings) total.Add(tile.Tile->Metadata->Price, tile.Amount, tile.UncountedArea == 0);
    table.TotalPrice = total.Text();
  }
  return table;
}

Table TableBuildHelper::BuildRoomTable(const std::vector<Ref<RoomObject>>& objects, int rowWidth) {
  using Columns = RoomObjectsPartListColumns;
  using Item = const ItemsTableHelper::Item&;
  const ItemsTableHelper helper(objects);
  const std::vector<ColumnOf<ItemsTableHelper::Item, Columns>> columns = {
      {Columns::TopPreviewTitle, "OUTPUT_PART_LIST_ROOM_OBJECTS_TOP_PREVIEW_TITLE", 10,
       [](Item item) { return item.Object->Data->TopPreviewDescriptor(); }},
      {Columns::Name, "OUTPUT_PART_LIST_ROOM_OBJECTS_NAME", 10,
       [](Item item) { return item.Object->Data->Metadata->Name.ToLocalizedString(); }},
      {Columns::BrandName, "OUTPUT_PART_LIST_ROOM_OBJECTS_BRAND_NAME", 10,
       [](Item item) { return item.Object->Data->Metadata->ManufacturerName; }},
      {Columns::Manufacturer, "OUTPUT_PART_LIST_ROOM_OBJECTS_MANUFACTURER", 10,
       [](Item item) { return item.Object->Data->Metadata->ManufacturerName; }},
      {Columns::Description, "OUTPUT_PART_LIST_ROOM_OBJECTS_DESCRIPTION", 20,
       [](Item item) { return item.Object->Data->Metadata->Description.ToLocalizedString(); }},
      {Columns::OrderNumber, "OUTPUT_PART_LIST_ROOM_OBJECTS_ORDER_NUMBER", 10,
       [](Item item) { return item.Object->Data->Metadata->OrderNumber; }},
      {Columns::Size, "OUTPUT_PART_LIST_ROOM_OBJECTS_SIZE", 20, [](Item item) { return GetSize(*item.Object); }},
      {Columns::Quantity, "OUTPUT_PART_LIST_ROOM_OBJECTS_QUANTITY", 5,
       [](Item item) { return std::to_string(item.Count); }},
      {Columns::Price, "OUTPUT_PART_LIST_PRICE", 5, [](Item item) { return item.Object->Data->Metadata->Price; }}};

  Table table = Build(helper.Items(), columns, Settings::RoomObjectsPartListAvailableColumns, rowWidth);
  if (HasColumn(Settings::RoomObjectsPartListAvailableColumns, Columns::Price)) {
    Total total;
    for (Item item : helper.Items()) total.Add(item.Object->Data->Metadata->Price, item.Count);
    table.TotalPrice = total.Text();
  }
  return table;
}

std::optional<double> TableBuildHelper::ReadPrice(std::string_view price) {
  std::string text(price);
  for (const std::string_view blank : {"\u00A0", "\u202F"})
    for (std::size_t at; (at = text.find(blank)) != text.npos;) text.replace(at, blank.size(), " ");
  text = JoinThousands(std::move(text));
  std::size_t start = std::min(text.find_first_of("0123456789"), text.size());
  const std::size_t end = std::min(text.find_first_not_of("0123456789.,", start), text.size());
  // In "-,89" the comma is the decimal mark, but in "ca.89" the point ends a word.
  if (start > 0 && (text[start - 1] == ',' || text[start - 1] == '.') &&
      (start == 1 || !std::isalpha(static_cast<unsigned char>(text[start - 2]))))
    start--;
  const std::string number = text.substr(start, end - start);
  if (!IsInEuros(std::string_view(text).substr(0, start), std::string_view(text).substr(end))) return std::nullopt;
  // The last point or comma is the decimal mark if one or two digits follow it; all others separate thousands.
  const std::size_t mark = number.find_last_of(".,");
  const bool hasCents = mark != number.npos && (number.size() - mark == 2 || number.size() - mark == 3);
  std::string plain;
  for (std::size_t i = 0; i < number.size(); i++) {
    if (number[i] != '.' && number[i] != ',')
      plain += number[i];
    else if (i == mark && hasCents)
      plain += '.';
  }
  return NumberText::ReadDouble(plain);
}

}  // namespace tessor
