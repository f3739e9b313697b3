#pragma once
#include <string_view>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

// Draws what all pages of the report have in common.
namespace PageHelper {

// Draws the brand image in the corner given by Settings::BrandPosition, with the text beside it.
void DrawWatermark(engine::PdfPage& page, Float2 pageSize, const engine::PdfPicture& image, std::string_view text);

}  // namespace PageHelper

}  // namespace tessor
