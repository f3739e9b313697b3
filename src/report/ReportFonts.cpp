/*
 * Embeds two font files in the program's read-only data and hands out their fonts in the size
 * asked for.
 */
#include "report/ReportFonts.h"

// The font files are embedded in the program with the assembler's .incbin.
asm(".pushsection .rodata\n"
    "TessorRegularFont: .incbin \"" FONTS
    "/OpenSans-Regular.ttf\"\n"
    "TessorRegularFontEnd:\n"
    "TessorBoldFont: .incbin \"" FONTS
    "/OpenSans-Bold.ttf\"\n"
    "TessorBoldFontEnd:\n"
    ".popsection\n"
    ".global TessorRegularFont, TessorRegularFontEnd, TessorBoldFont, TessorBoldFontEnd\n");

// C linkage keeps these names equal to the assembler's labels. The end labels mark where each
// font's bytes stop.
extern "C" const std::uint8_t TessorRegularFont[], TessorRegularFontEnd[], TessorBoldFont[], TessorBoldFontEnd[];

namespace tessor::ReportFonts {

namespace {

engine::PdfFont Resize(engine::PdfFont font, float size) {
  font.Size = size;
  return font;
}

}  // namespace

engine::PdfFont Regular(float size) {
  // Built on the first call and then kept; callers get a resized copy, and the shared font stays
  // unchanged.
  static const engine::PdfFont font(std::span(TessorRegularFont, TessorRegularFontEnd));
  return Resize(font, size);
}

engine::PdfFont Bold(float size) {
  static const engine::PdfFont font(std::span(TessorBoldFont, TessorBoldFontEnd));
  return Resize(font, size);
}

}  // namespace tessor::ReportFonts
