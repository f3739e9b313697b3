#pragma once
#include <string_view>

#include "engine/pdf/PdfDocument.h"

namespace tessor {

struct ITexture;

// What every page of the report shows.
namespace PageHelper {

// The brand mark in its corner, with a text beside it.
void DrawWatermark(engine::PdfPage& page, Float2 pageSize, const ITexture& image, std::string_view text);

}  // namespace PageHelper

}  // namespace tessor
