#include "engine/ui/TextLines.h"

#include <algorithm>

#include "engine/graphics/Font.h"
#include "utility/Text.h"

namespace tessor::engine {
namespace {

constexpr std::string_view Ellipsis = "\u2026";

std::string_view WithoutEndingBlanks(std::string_view text) { return text.substr(0, text.find_last_not_of(" \r") + 1); }

// A prefix that is wider than `width` without its trailing blanks, or else the whole text. Searching only this prefix
// for the end of a line avoids measuring the whole rest of a long text for each line.
std::string_view MoreThanFits(Font& font, std::string_view text, int size, float width) {
  constexpr std::size_t FirstLength = 128;
  for (std::size_t length = FirstLength; length < text.size(); length *= 2) {
    const std::string_view beginning = text.substr(0, CharacterEnd(text, length));
    if (font.Width(WithoutEndingBlanks(beginning), size) > width) return beginning;
  }
  return text;
}

// The end of the first line of a paragraph: after as many whole words as fit.
std::size_t FirstLineLength(Font& font, std::string_view paragraph, int size, float width, LongWords longWords) {
  const auto fits = [&](std::string_view line) { return font.Width(WithoutEndingBlanks(line), size) <= width; };
  const std::string_view beginning = MoreThanFits(font, paragraph, size, width);
  if (beginning.empty() || fits(beginning)) return beginning.size();

  const auto wordEnd = [](std::string_view text, std::size_t from) {
    return std::min(text.find(' ', text.find_first_not_of(' ', from)), text.size());
  };
  std::size_t fitting = 0;
  while (fits(beginning.substr(0, wordEnd(beginning, fitting)))) fitting = wordEnd(beginning, fitting);
  if (fitting > 0) return fitting;
  if (longWords == LongWords::StickOut) return wordEnd(paragraph, 0);
  const std::string_view word = beginning.substr(0, wordEnd(beginning, 0));
  return std::max(FittingLength(font, word, size, width), CharacterEnd(paragraph, 0));
}

}  // namespace

std::size_t FittingLength(Font& font, std::string_view text, int size, float width) {
  std::vector<std::size_t> ends;
  for (std::size_t end = 0; end < text.size();) ends.push_back(end = CharacterEnd(text, end));
  const auto fits = [&](std::size_t end) { return font.Width(text.substr(0, end), size) <= width; };
  const auto tooLong = std::ranges::partition_point(ends, fits);
  return tooLong == ends.begin() ? 0 : tooLong[-1];
}

std::vector<TextLine> BreakLines(Font& font, std::string_view text, int size, float width, LongWords longWords) {
  std::vector<TextLine> lines;
  for (std::size_t begin = 0;;) {
    const std::size_t end = std::min(text.find('\n', begin), text.size());
    do {
      const std::string_view rest = text.substr(begin, end - begin);
      const std::size_t length = FirstLineLength(font, rest, size, width, longWords);
      const std::string_view line = WithoutEndingBlanks(rest.substr(0, length));
      lines.push_back({begin, begin + line.size(), font.Width(line, size)});
      begin += length;
      if (begin < end) begin = std::min(text.find_first_not_of(' ', begin), end);
    } while (begin < end);
    if (end == text.size()) return lines;
    begin = end + 1;
  }
}

void CutLines(std::vector<TextLine>& lines, std::size_t count, Font& font, std::string_view text, int size,
              float width) {
  if (lines.size() <= count) return;
  lines.resize(std::max<std::size_t>(count, 1));
  TextLine& last = lines.back();
  const float dots = font.Width(Ellipsis, size);
  const std::string_view rest =
      text.substr(last.Begin, std::min(text.find('\n', last.Begin), text.size()) - last.Begin);
  const std::string_view line = MoreThanFits(font, rest, size, width);
  const std::string_view kept = WithoutEndingBlanks(line.substr(0, FittingLength(font, line, size, width - dots)));
  last = {last.Begin, last.Begin + kept.size(), font.Width(kept, size) + dots, true};
}

}  // namespace tessor::engine
