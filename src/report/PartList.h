#pragma once
#include <vector>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

class PictureLoader;
struct Table;

// Pages with a list.
namespace PartList {

// As many pages as the table needs, each with its headers.
std::vector<engine::PdfPage> DrawTable(const Table& table, Float2 pageSize, PictureLoader& pictures);

}  // namespace PartList

}  // namespace tessor
