#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

namespace tessor::engine {

class Font;

// One line of a text that was broken to fit a width.
struct TextLine {
  std::size_t Begin, End;  // bytes of the text, without the blanks and the break that end the line
  float Width;             // pixels
  bool Cut = false;        // an ellipsis stands for what is left out
};

// What to do with a word that is wider than a line.
enum class LongWords { StickOut, Split };

// Splits a text at its line breaks, and at blanks where a line would be wider than `width` pixels.
std::vector<TextLine> BreakLines(Font& font, std::string_view text, int size, float width, LongWords longWords);

// Keeps the first `count` lines. When something is left out, the last of them is filled and ends in an ellipsis.
void CutLines(std::vector<TextLine>& lines, std::size_t count, Font& font, std::string_view text, int size,
              float width);

// The length in bytes of the longest prefix of whole characters that is at most `width` pixels wide.
std::size_t FittingLength(Font& font, std::string_view text, int size, float width);

}  // namespace tessor::engine
