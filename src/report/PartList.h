#pragma once
#include <vector>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

class PictureLoader;
struct Table;

// Draws the pages of the report's parts lists.
namespace PartList {

// Returns as many pages as the table needs; each repeats the column headers. The table's pictures must have arrived.
std::vector<engine::PdfPage> DrawTable(const Table& table, Float2 pageSize, PictureLoader& pictures);

}  // namespace PartList

}  // namespace tessor
