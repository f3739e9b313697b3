#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

struct ITextureDescriptor;

// A text or a picture.
using ICell = std::variant<std::string, Ref<const ITextureDescriptor>>;

// A list of the report. Widths are in points.
struct Table {
  struct Column {
    std::string Header;
    int Width;
  };

  std::vector<Column> Columns;
  std::vector<std::vector<ICell>> Rows;  // one cell a column
  std::optional<std::string> TotalPrice;
  int TotalWidth = 0;  // of the total price's cell; that of its header is twice as wide

  int Width() const {
    int width = 0;
    for (const Column& column : Columns) width += column.Width;
    return width;
  }
};

}  // namespace tessor
