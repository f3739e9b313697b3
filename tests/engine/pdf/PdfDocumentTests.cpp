/*
 * Builds pages in memory, writes them to page.pdf in the test's root folder and lets pdftotext,
 * pdffonts and pdftoppm read them, so that the checks rest on what an independent reader sees.
 * Text comes back as that program's output, shapes and pictures as pixels of a rendered page. Each
 * reading writes the file anew, and the last one stays on disk, where one test searches its raw
 * bytes. The programs have to be installed and the fonts have to be among the resources.
 */
#include "engine/pdf/PdfDocument.h"

#include <array>
#include <cstdio>
#include <fstream>

#include "engine/services/Resources.h"
#include "engine/services/ServiceFolders.h"
#include "utility/Base64.h"
#include "utility/Errors.h"

namespace tessor::engine {

// Checks the written documents with external PDF tools.
class PdfDocumentTest : public ServiceFolders {
 protected:
  PdfDocumentTest() {
    // The other folders stay as they are; just the resources are taken from the user's setup,
    // because the fonts are read from there.
    Folders folders = Folders::Current();
    folders.Resources = Folders::OfUser("Orvane", "Tessor").Resources;
    Folders::Use(folders);
  }

  // A missing font ends the test with an exception from value().
  static PdfFont Font(std::string_view name) { return PdfFont(Resource(name).value()); }

  std::string Read(const PdfPage& page, const std::string& program, const std::string& options = "") const {
    PdfDocument document;
    document.Append(page);
    Files::Write(Root / "page.pdf", document.Finish());
    const std::string command = program + " " + (Root / "page.pdf").string() + " " + options;
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    // A rendered page is binary and may hold zero bytes, so each block is appended with its count.
    // The loop ends when nothing more is read.
    for (std::array<char, 4096> block; const std::size_t count = std::fread(block.data(), 1, block.size(), pipe);) {
      output.append(block.data(), count);
    }
    EXPECT_EQ(pclose(pipe), 0) << command;
    return output;
  }

  // A rendered page, at one pixel to the point.
  class Picture {
   public:
    explicit Picture(const std::string& ppm) {
      int start = 0;
      // %n stores how many characters were read up to and including 255. For "P6", "200 100" and
      // "255" on lines of their own that is 14; one more character separates the header from the
      // pixels, which start at 15.
      std::sscanf(ppm.c_str(), "P6 %d %d 255%n", &Width, &Height, &start);
      _pixels = ppm.substr(start + 1);
    }
    std::uint32_t At(int x, int y) const {
      std::uint32_t colour = 0;
      // The cast comes before the byte is widened, as a signed char of 0xFF would otherwise set
      // all the higher bits. Red ends up highest, as in 0xRRGGBB, and at() throws for a place
      // behind the last pixel.
      for (int i = 0; i < 3; ++i) colour = colour << 8 | static_cast<std::uint8_t>(_pixels.at(3 * (y * Width + x) + i));
      return colour;
    }
    int Width = 0, Height = 0;

   private:
    std::string _pixels;
  };
  // Smoothing is switched off, since mixed colours at the edges would break the exact comparisons.
  Picture Draw(const PdfPage& page) const { return Picture(Read(page, "pdftoppm -r 72 -aa no -aaVector no")); }
};

TEST_F(PdfDocumentTest, TextStaysTextInEmbeddedFonts) {
  PdfPage page(841, 595);
  const PdfFont regular = Font("fonts/OpenSans-Regular");
  page.Text(regular, "Küche, Кухня, Κουζίνα", {40, 100});
  // 0xFF occurs nowhere in valid UTF-8. It must spoil neither the text before it nor the next line
  // on the page.
  page.Text(regular, "broken \xFF byte", {40, 120});
  page.Text(Font("fonts/OpenSans-Bold"), "after it", {40, 140});
  const std::string text = Read(page, "pdftotext -layout", "-");
  for (const char* part : {"Küche, Кухня, Κουζίνα", "broken", "after it"}) {
    EXPECT_NE(text.find(part), std::string::npos) << part << " in " << text;
  }
  const std::string fonts = Read(page, "pdffonts");
  // An embedded subset has a tag and a plus sign before its name. The space at the end keeps the
  // bold font from passing for the regular one.
  EXPECT_NE(fonts.find("+OpenSans "), std::string::npos) << fonts;
  EXPECT_NE(fonts.find("+OpenSans-Bold "), std::string::npos) << fonts;
}

TEST_F(PdfDocumentTest, ShapesLieWhereTheyAreDrawn) {
  PdfPage page(200, 100);
  const auto square = [](float from, float to) {
    return std::vector<PdfPoint>{{{from, from}}, {{to, from}}, {{to, to}}, {{from, to}}};
  };
  page.BrushColour = 0x00FF8000;
  // Both squares run in the same direction, yet the inner one must be a hole: (30, 30) stays
  // white. Filling by winding number would cover it.
  page.Fill(std::vector{square(10, 50), square(20, 40)});
  // At a width of 4 the line covers y 8 to 12, so (140, 10) is blue and (140, 14) is white.
  page.Path(std::vector<PdfPoint>{{{100, 10}}, {{180, 10}}}, 0x0000FF, 4, false, false);
  // A quarter of a disc around (100, 90): the control points bend its edge outwards.
  page.BrushColour = 0x008000;
  // The point (126, 64) is about 37 from the centre, inside the radius of 40 but beyond the
  // straight line between the arc's ends, so it is green only if the edge is curved. (134, 56) is
  // about 48 away and stays white.
  page.Fill(std::vector<PdfPoint>{{{100, 50}}, {{122, 50}, true}, {{140, 68}, true}, {{140, 90}}, {{100, 90}}});

  const Picture picture = Draw(page);
  EXPECT_EQ(picture.Width, 200);
  EXPECT_EQ(picture.Height, 100);
  const std::array<std::tuple<int, int, std::uint32_t>, 7> expected = {{{15, 30, 0xFF8000},
                                                                        {30, 30, 0xFFFFFF},
                                                                        {55, 30, 0xFFFFFF},
                                                                        {140, 10, 0x0000FF},
                                                                        {140, 14, 0xFFFFFF},
                                                                        {126, 64, 0x008000},
                                                                        {134, 56, 0xFFFFFF}}};
  for (const auto& [x, y, colour] : expected) EXPECT_EQ(picture.At(x, y), colour) << x << ", " << y;
}

TEST_F(PdfDocumentTest, PicturesTurnClockwiseAndAreStoredOnce) {
  const std::vector<std::uint8_t> redAndBlue = Bytes(BytesFromBase64String(
      "iVBORw0KGgoAAAANSUhEUgAAAAgAAAABCAIAAABsYngUAAAAEElEQVR4nGP4z8AAR0jM/wBjtQf5FDja9QAAAABJRU5ErkJggg=="));
  PdfPage page(200, 100);
  page.Image(PdfPicture(redAndBlue), {10, 10}, {80, 40});
  // The turn is about the centre (150, 50), so the picture covers x 130 to 170 and y 10 to 90. Its
  // left end points up, and (115, 50), which it would cover unturned, stays white.
  page.Image(PdfPicture(redAndBlue), {110, 30}, {80, 40}, 90);
  const Picture picture = Draw(page);
  EXPECT_EQ(picture.At(15, 30), 0xFF0000u);
  EXPECT_EQ(picture.At(85, 30), 0x0000FFu);
  EXPECT_EQ(picture.At(150, 15), 0xFF0000u);
  EXPECT_EQ(picture.At(150, 85), 0x0000FFu);
  EXPECT_EQ(picture.At(115, 50), 0xFFFFFFu);

  // Draw has left its file behind. Two PdfPicture objects were made from equal bytes, and still
  // just one image may be found in it.
  const std::string file = Text(Root / "page.pdf");
  const std::size_t stored = file.find("/Subtype /Image");
  ASSERT_NE(stored, std::string::npos);
  EXPECT_EQ(file.find("/Subtype /Image", stored + 1), std::string::npos);
}

TEST_F(PdfDocumentTest, BoxesWrapAndShrinkTheirText) {
  const PdfFont font = [] {
    PdfFont small = Font("fonts/OpenSans-Regular");
    small.Size = 7;
    return small;
  }();
  PdfPage page(200, 100);
  page.TextBox(font, "Tiles of the Lake series", {10, 10}, {60, 25}, 0);
  // This text has no space and is wider than its box, so it has to break behind a hyphen.
  page.TextBox(font, "WT60-0001-WHITE-TH1-OF1-GLZ7-2026-EU-A4", {100, 10}, {80, 25}, 0, 0xE5E5E5);
  const std::string text = Read(page, "pdftotext -bbox", "-");
  // Three points inside the box's corner its background shows, clear of the text.
  EXPECT_EQ(Draw(page).At(103, 13), 0xE5E5E5u);
  std::string words;
  for (std::size_t at = 0; (at = text.find("<word ", at)) != std::string::npos; ++at) {
    float left, top, right, bottom;
    ASSERT_EQ(
        std::sscanf(&text[at], "<word xMin=\"%f\" yMin=\"%f\" xMax=\"%f\" yMax=\"%f\"", &left, &top, &right, &bottom),
        4);
    // The first box spans x 10 to 70 and the second 100 to 180, so a word's left edge tells which
    // box it must stay in.
    const float edge = left < 100 ? 10 : 100, width = left < 100 ? 60 : 80;
    EXPECT_GT(left, edge);
    EXPECT_LT(right, edge + width);
    EXPECT_GT(top, 10);
    EXPECT_LT(bottom, 35);
    EXPECT_GT(bottom - top, 7) << "too small to read";
    const std::size_t word = text.find('>', at) + 1;
    words += text.substr(word, text.find('<', word) - word) + " ";
  }
  // The space after "TH1-" shows the line break, and no letter is lost on either side of it.
  EXPECT_EQ(words, "Tiles of the Lake series WT60-0001-WHITE-TH1- OF1-GLZ7-2026-EU-A4 ");
}

TEST_F(PdfDocumentTest, ATextThatIsTooLongKeepsItsBeginning) {
  PdfFont font = Font("fonts/OpenSans-Regular");
  font.Size = 7;
  PdfPage page(200, 100);
  std::string description = "First of";
  for (int i = 0; i < 60; i++) description += " many words";
  page.TextBox(font, description, {10, 10}, {140, 25}, 0);
  const std::string text = Read(page, "pdftotext", "-");
  // The text must start on the page with its first word; an ellipsis stands for what was left out.
  EXPECT_EQ(text.find("First of many words"), 0u) << text;
  EXPECT_NE(text.find("…"), std::string::npos) << text;
  // Text that fits is returned unchanged. Otherwise the shortened text, measured with the same
  // font, must fit the given width.
  EXPECT_EQ(font.Shorten("Bath", 100), "Bath");
  EXPECT_LE(font.Width(font.Shorten(description, 100)), 100);
}

TEST_F(PdfDocumentTest, BytesOfAnotherKindAreRefused) {
  EXPECT_THROW(PdfFont(Bytes("no font")), FormatError);
  EXPECT_THROW(PdfPicture(Bytes("no picture")), FormatError);
}

}  // namespace tessor::engine
