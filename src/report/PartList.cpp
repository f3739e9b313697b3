/*
 * Splits a table into framed rows of fixed height and spreads them over as many pages as they
 * need. DrawTable works out the page and place of each row, and hands a CellDrawer at that place
 * to AddHeaders, AddCells or AddTotal. The drawer moves its corner right by the width of each
 * cell, so the order of calls is the order on paper. Pictures are looked up here, not loaded, so
 * they must have been requested beforehand.
 */
#include "report/PartList.h"

#include <algorithm>

#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "report/PictureLoader.h"
#include "report/ReportFonts.h"
#include "report/Table.h"

namespace tessor {

namespace {

constexpr float RowHeight = 25;
constexpr std::uint32_t Frame = 0;  // black
using Background = std::optional<std::uint32_t>;

// One row on a page, filled from left to right.
class CellDrawer {
 public:
  CellDrawer(engine::PdfPage& page, Float2 corner, Background background)
      : _page(page), _corner(corner), _background(background) {}

  void Add(const std::string& text, int width, const engine::PdfFont& font) {
    _page.TextBox(font, text, _corner, {float(width), RowHeight}, Frame, _background);
    Skip(width);
  }

  // The empty text draws the frame and background first, so that the picture lies on top of them.
  // If the picture isn't found, the framed cell stays empty.
  void Add(const Ref<const ITextureDescriptor>& picture, int width, PictureLoader& pictures) {
    constexpr float Margin = 4;
    const Float2 corner = _corner, cell(float(width), RowHeight);
    Add("", width, ReportFonts::Regular(1));
    if (const engine::PdfPicture* drawn = pictures.Find(picture)) {
      const Float2 pixels = drawn->Size(), room = cell - Float2(2 * Margin);
      // The smaller ratio keeps the proportions. A cell 40 wide leaves room for 32 by 17, so a
      // picture of 64 by 64 pixels is drawn 17 by 17.
      const Float2 size = pixels * std::min(room.X / pixels.X, room.Y / pixels.Y);
      _page.Image(*drawn, corner + (cell - size) * 0.5f, size);
    }
  }

  void Skip(int width) { _corner.X += float(width); }

 private:
  engine::PdfPage& _page;
  Float2 _corner;
  Background _background;
};

// The drawer is taken by value, since filling the row moves its corner.
void AddHeaders(CellDrawer row, const Table& table) {
  for (const Table::Column& column : table.Columns)
    row.Add(column.Header, column.Width, ReportFonts::Bold(float(Settings::PdfTableHeaderFontSize)));
}

void AddCells(CellDrawer row, const Table& table, const std::vector<ICell>& cells, PictureLoader& pictures) {
  for (std::size_t i = 0; i < cells.size(); i++) {
    const int width = table.Columns[i].Width;
    if (const auto* text = std::get_if<std::string>(&cells[i]))
      row.Add(*text, width, ReportFonts::Regular(float(Settings::PdfTableFontSize)));
    else
      row.Add(std::get<Ref<const ITextureDescriptor>>(cells[i]), width, pictures);
  }
}

// The total and its label each get twice the width of the price column, which is too narrow for a sum with its
// currency.
void AddTotal(CellDrawer row, const Table& table) {
  const engine::PdfFont font = ReportFonts::Bold(float(Settings::PdfTableFontSize));
  const int width = table.Columns.back().Width;
  for (const Table::Column& column : table.Columns) row.Skip(column.Width);
  // Goes back from the right edge of the table. With a price column of 25 in a table 500 wide, the
  // label starts at 400 and the sum at 450.
  row.Skip(-4 * width);
  row.Add(Localization::Get("OUTPUT_PART_LIST_TOTAL_PRICE"), 2 * width, font);
  row.Add(*table.TotalPrice, 2 * width, font);
}

}  // namespace

std::vector<engine::PdfPage> PartList::DrawTable(const Table& table, Float2 pageSize, PictureLoader& pictures) {
  const Float2 start(Settings::PdfLeftBorder.ToMM(), Settings::PdfTopBorder.ToMM());
  const float height = pageSize.Y - start.Y - Settings::PdfBottomBorder.ToMM();
  // A height of 700 holds 28 rows, so 27 remain besides the headers. The minimum of one keeps the
  // remainder below from dividing by zero.
  const std::size_t rowsOnPage = std::size_t(std::max(height / RowHeight - 1, 1.0f));  // without the header row
  const std::uint32_t headerColour = Colors::Gray(0.3f).ToArgb(true), shade = Colors::Gray(0.1f).ToArgb(true);

  std::vector<engine::PdfPage> pages;
  // The total counts as one more row, and so may start a new page.
  const std::size_t count = table.Rows.size() + (table.TotalPrice ? 1 : 0);
  for (std::size_t i = 0; i < count; i++) {
    // Place 0 belongs to the headers. With 27 rows on a page, row 27 gets place 1 again and opens
    // the second page.
    const std::size_t place = i % rowsOnPage + 1;
    if (place == 1) AddHeaders(CellDrawer(pages.emplace_back(pageSize.X, pageSize.Y), start, headerColour), table);
    const CellDrawer row(pages.back(), start + Float2(0, RowHeight * float(place)),
                         place % 2 == 0 ? Background(shade) : Background());
    if (i < table.Rows.size())
      AddCells(row, table, table.Rows[i], pictures);
    else
      AddTotal(row, table);
  }
  return pages;
}

}  // namespace tessor
