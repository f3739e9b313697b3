/*
 * Parses a font's text descriptor line by line into measures and a table of glyphs keyed by
 * character code. Init splits each line into its first word and its key=value pairs, and that
 * first word decides which values are read. A missing key or a bad number raises a FormatError.
 */
#include "frontend/legacy/BitmapFont.h"

#include <algorithm>
#include <sstream>

#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

int ReadInteger(std::string_view text) {
  if (const auto value = NumberText::ReadInt(text)) return *value;
  throw FormatError("A font's descriptor has \"" + std::string(text) + "\" in place of a number.");
}

// One parsed line of the descriptor, such as "char id=65 x=10": its first word and its values by key.
struct Line {
  explicit Line(const std::string& text) {
    std::istringstream words(text);
    words >> Kind;
    // Words without "=" are dropped, such as the rest of a quoted name with spaces. If a key
    // occurs twice, emplace keeps the first value.
    for (std::string word; words >> word;)
      if (const std::size_t sign = word.find('='); sign != std::string::npos)
        Values.emplace(word.substr(0, sign), word.substr(sign + 1));
  }

  const std::string& operator[](const std::string& key) const {
    const auto found = Values.find(key);
    if (found == Values.end()) throw FormatError("A font's descriptor lacks \"" + key + "\".");
    return found->second;
  }
  int Integer(const std::string& key) const { return ReadInteger((*this)[key]); }

  std::string Kind;
  std::map<std::string, std::string> Values;
};

}  // namespace

const BitmapFont::CharInfo* BitmapFont::GetChar(char32_t character) const {
  const auto found = _charInfos.find(int(character));
  return found == _charInfos.end() ? nullptr : &found->second;
}

void BitmapFont::Init() {
  bool hasCommonLine = false;
  std::istringstream lines(CONFIG);
  for (std::string text; std::getline(lines, text);) {
    const Line line(text);
    if (line.Kind == "info") {
      _size = line.Integer("size");
      _outline = line.Integer("outline");
      const std::string& spacing = line["spacing"];
      // "1,2" is split at index 1 into "1" and "2". Without a comma, the limit leaves the second
      // part empty; npos + 1 would wrap to 0 and read a lone number for both parts.
      const std::size_t comma = std::min(spacing.find(','), spacing.size() - 1);
      _spacing = {float(ReadInteger(spacing.substr(0, comma))), float(ReadInteger(spacing.substr(comma + 1)))};
    } else if (line.Kind == "common") {
      _lineHeight = line.Integer("lineHeight");
      _base = line.Integer("base");
      hasCommonLine = true;
    } else if (line.Kind == "char") {
      const engine::Rect rect{float(line.Integer("x")), float(line.Integer("y")), float(line.Integer("width")),
                              float(line.Integer("height"))};
      const CharInfo info{rect, line.Integer("xadvance"), line.Integer("xoffset"), line.Integer("yoffset")};
      if (!_charInfos.emplace(line.Integer("id"), info).second)
        throw FormatError("A font's descriptor has a character twice.");
    } else if (line.Kind == "kernings") {
      // Only the presence of the section is recorded; the pairs themselves are not stored.
      _hasKerning = true;
    }
  }
  // Text layout divides by the size, so a written 0 is refused like a missing one.
  if (_size == 0) throw FormatError("A font's descriptor lacks \"size\".");
  if (!hasCommonLine) throw FormatError("A font's descriptor lacks \"lineHeight\".");
  // Copied last, so Mat() keeps its default if parsing throws.
  _matInst = MAT;
}

}  // namespace tessor
