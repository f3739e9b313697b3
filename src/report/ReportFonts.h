#pragma once
#include "engine/pdf/PdfDocument.h"

// The typefaces of the report. Sizes are in points.
namespace tessor::ReportFonts {

engine::PdfFont Regular(float size);
engine::PdfFont Bold(float size);

}  // namespace tessor::ReportFonts
