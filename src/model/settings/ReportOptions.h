#pragma once

// The options of the PDF report.
namespace tessor {

// The corner of a page that shows the brand.
enum class WatermarkPosition { LeftBottom = 0, RightBottom = 1, LeftTop = 2, RightTop = 3 };

// Columns of the list of tiles. Any set of them can be shown; the tile itself always is.
enum class TilesPartListColumns {
  Tile = 0,
  Brand = 1,
  Series = 2,
  Type = 4,
  OrderNumber = 16,
  Size = 32,
  NumberOfTiles = 64,
  Amount = 128,
  Unit = 256,
  Price = 512,
  All = 1015
};

// Columns of the report's list of furnishing objects. The column with the object's preview picture is always shown.
enum class RoomObjectsPartListColumns {
  TopPreviewTitle = 0,
  Name = 1,
  BrandName = 2,
  Manufacturer = 4,
  Description = 8,
  OrderNumber = 16,
  Size = 32,
  Quantity = 64,
  Price = 128,
  All = 255
};

// Whether a set of columns holds this one.
template <class Columns>
constexpr bool HasColumn(Columns set, Columns column) {
  return (int(set) & int(column)) == int(column);
}

}  // namespace tessor
