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
  std::vector<std::vector<ICell>> Rows;   // each row has one cell for each column
  std::optional<std::string> TotalPrice;  // below the last column
};

}  // namespace tessor
