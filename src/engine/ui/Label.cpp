/*
 * Lays text out into cached lines, draws them, and converts between pixels and byte offsets in the
 * shown text. A new text or key goes through Show, which drops the cache if the text differs, and
 * Arrange rebuilds it when an input in Layout has changed. Arrange also sets _sizeOwed, which
 * tells Resize to fit the widget to the text. The private helpers read _layout without a check, so
 * Arrange must have run before them. Glyphs are shaped later still, when their line is first
 * drawn.
 */
#include "engine/ui/Label.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/SceneObject.h"
#include "engine/graphics/Font.h"
#include "engine/ui/WidgetBatch.h"
#include "utility/Text.h"

namespace tessor::engine {
namespace {

// Text shrinks neither below this share of its size, since smaller text is hard to read beside other labels, nor below
// this many pixels.
constexpr float SmallestShare = 0.7f;
constexpr int SmallestSize = 9;
constexpr float SelectionAlpha = 0.2f;
constexpr float Endless = std::numeric_limits<float>::max();

// A fraction of a line doesn't count, but one line remains even in a lower widget: 50 / 20 gives
// 2, and 10 / 20 gives 1.
std::size_t LinesWithin(float height, float lineHeight) { return std::size_t(std::max(1.0f, height / lineHeight)); }

Float2 MiddleLeft(const Rect& rect) { return {rect.X, rect.Y + rect.Height / 2}; }

}  // namespace

// Defined here because the header only declares PlacedGlyph, and destroying _glyphs needs the
// complete type.
Label::Label() = default;
Label::~Label() = default;

void Label::SetText(std::string text) {
  // Without a key, a later "OnLocalize" leaves the literal text alone.
  _key.clear();
  Show(std::move(text));
}

void Label::SetKey(std::string key) {
  _key = std::move(key);
  Show(Translate ? Translate(_key) : _key);
}

void Label::Show(std::string text) {
  // Layout doesn't contain the text, so Arrange wouldn't notice a new one by itself.
  if (text != _text) _layout.reset();
  _text = std::move(text);
  Resize();
}

void Label::OnEnabled() {
  // Moves the key out and lets SetKey put it back, which translates it again.
  if (!_key.empty()) SetKey(std::exchange(_key, {}));
  Resize();
  Widget::OnEnabled();
}

void Label::OnMessage(std::string_view operation, std::string_view text) {
  if (operation == "OnLocalize" && !_key.empty()) SetKey(std::exchange(_key, {}));
  Widget::OnMessage(operation, text);
}

void Label::CopyFrom(const Component& source) {
  Widget::CopyFrom(source);
  const Label& label = static_cast<const Label&>(source);
  Size = label.Size;
  TextFont = label.TextFont;
  Align = label.Align;
  Fit = label.Fit;
  Links = label.Links;
  // Set directly rather than through SetKey, so that the copy first shows the source's text as it
  // is.
  _key = label._key;
  Show(label._text);
}

void Label::Arrange() const { Arrange(Object().Above<UiRoot>()); }

void Label::Arrange(const UiRoot* root) const {
  // Pixels per UI unit: at 0.5 units per pixel the scale is 2, and a Size of 14 becomes 28 pixels.
  const float scale = root ? 1 / root->UnitsPerPixel() : 1;
  Layout now{TextFont ? TextFont.get()
             : root   ? root->TextFont.get()
                      : nullptr,
             scale,
             std::round(Width * scale),
             std::round(Height * scale),
             int(std::lround(float(Size) * scale)),
             Fit,
             Links};
  // Resize writes these lengths itself. If they stayed in the key, its own result would count as a
  // changed input and cause another layout.
  if (Fit == TextFit::Grow) now.Width = 0;
  if (Fit == TextFit::Grow || Fit == TextFit::Wrap) now.Height = 0;
  if (_layout == now) return;
  _layout = now;
  _sizeOwed = true;
  _size = now.Size;
  _lines.clear();
  _glyphs.clear();
  ReadLinks();
  if (now.UsedFont) BreakIntoLines();
  // Must come after the line breaking, since it looks up the cursor in _lines.
  BringCursorIntoSight();
}

void Label::BreakIntoLines() const {
  Font& font = *_layout->UsedFont;
  switch (Fit) {
    case TextFit::Grow:
      _lines = BreakLines(font, _shown, _size, Endless, LongWords::StickOut);
      break;
    case TextFit::Wrap:
      _lines = BreakLines(font, _shown, _size, _layout->Width, LongWords::Split);
      break;
    case TextFit::Scroll:
      // A field with room for one line scrolls sideways and so never wraps at its width, while a
      // higher one wraps and scrolls by lines.
      _lines = BreakLines(font, _shown, _size, LinesInSight() == 1 ? Endless : _layout->Width, LongWords::Split);
      break;
    case TextFit::Shrink:
      ShrinkIntoLines();
      break;
  }
}

void Label::ShrinkIntoLines() const {
  Font& font = *_layout->UsedFont;
  const float width = _layout->Width;
  // The highest of the limits wins: 20 pixels may shrink to 14, 10 only to 9, and 8 not at all.
  const int smallest = std::max({1, int(std::ceil(float(_size) * SmallestShare)), std::min(_size, SmallestSize)});
  const auto fits = [&] {
    // A word that sticks out makes its line too wide, so the test fails and the next smaller size
    // is tried before any word is split.
    _lines = BreakLines(font, _shown, _size, width, LongWords::StickOut);
    return _lines.size() <= LinesWithin(_layout->Height, LineHeight()) &&
           std::ranges::all_of(_lines, [&](const TextLine& line) { return line.Width <= width; });
  };
  for (; _size >= smallest; --_size) {
    if (fits()) return;
  }
  // The loop ends one below the smallest size, so this restores it before the text is split and
  // cut.
  _size = smallest;
  _lines = BreakLines(font, _shown, _size, width, LongWords::Split);
  CutLines(_lines, LinesWithin(_layout->Height, LineHeight()), font, _shown, _size, width);
}

void Label::ReadLinks() const {
  constexpr std::string_view Start = "[url=", End = "[/url]";
  _shown.clear();
  _links.clear();
  std::string_view rest = _text;
  while (Links) {
    // If there is no start tag, address is meaningless, but the npos in text and end stops the
    // loop before it is used.
    const std::size_t start = rest.find(Start), address = start + Start.size();
    const std::size_t text = start == rest.npos ? rest.npos : rest.find(']', address);
    const std::size_t end = text == rest.npos ? rest.npos : rest.find(End, text);
    // An incomplete tag stays visible, as the rest of the text is appended unchanged after the
    // loop.
    if (end == rest.npos) break;
    _shown += rest.substr(0, start);
    const std::size_t begin = _shown.size();
    _shown += rest.substr(text + 1, end - text - 1);
    // "see [url=x]here[/url]" shows "see here" and gives a link from 4 to 8 with the address "x".
    _links.push_back({begin, _shown.size(), std::string(rest.substr(address, text - address))});
    rest.remove_prefix(end + End.size());
  }
  _shown += rest;
}

void Label::ScrollToCursor() {
  Arrange();
  // Arrange does this only for a new layout, and a moved cursor alone doesn't change the layout.
  BringCursorIntoSight();
}

void Label::ScrollBy(int lines) {
  Arrange();
  // The last first line that still fills the field: 10 lines with 4 in sight give 6. Fewer lines
  // than fit give a negative number, which becomes 0 below.
  const std::ptrdiff_t last = std::ptrdiff_t(_lines.size()) - std::ptrdiff_t(LinesInSight());
  _firstLine =
      std::size_t(std::clamp<std::ptrdiff_t>(std::ptrdiff_t(_firstLine) + lines, 0, std::max<std::ptrdiff_t>(last, 0)));
}

void Label::BringCursorIntoSight() const {
  if (Fit != TextFit::Scroll || !Marks.Cursor || _lines.empty()) {
    _firstLine = 0;
    _scrolledBy = 0;
    return;
  }
  const std::size_t line = LineOf(*Marks.Cursor), inSight = LinesInSight();
  _firstLine = std::min(_firstLine, line);
  if (line >= _firstLine + inSight) _firstLine = line + 1 - inSight;

  // One pixel is kept free for a cursor at the right edge.
  const float cursor = WidthUpTo(_lines[line], *Marks.Cursor), room = _layout->Width - 1;
  // When the text has become shorter, _scrolledBy is reduced so that no empty space is left after the text's end.
  _scrolledBy = std::min(_scrolledBy, WidthUpTo(_lines[line], _shown.size()) - room);
  // Keeps the cursor between the field's edges: with a room of 100, a cursor at 250 scrolls an
  // unscrolled line by 150. The outer max keeps short lines at the left edge.
  _scrolledBy = std::max(0.0f, std::clamp(_scrolledBy, cursor - room, cursor));
}

// Gives the widget the size of its text, as far as TextFit::Grow or TextFit::Wrap asks for that.
void Label::Resize() {
  Arrange();
  // The flag is cleared even without a font, because a font that turns up later changes the layout
  // and sets it again.
  if (!std::exchange(_sizeOwed, false) || !_layout->UsedFont) return;
  const Float2 size = PrintedSize();
  if (Fit == TextFit::Grow) Width = size.X;
  if (Fit == TextFit::Grow || Fit == TextFit::Wrap) {
    Height = size.Y;
    if (Object().ActiveInTree()) ApplyAnchors();
  }
}

const std::vector<TextLine>& Label::Lines() const {
  Arrange();
  return _lines;
}

int Label::PrintedTextSize() const {
  Arrange();
  return _size;
}

Float2 Label::PrintedSize() const {
  Arrange();
  if (_shown.empty()) return {0, 0};
  float width = 0;
  for (const TextLine& line : _lines) width = std::max(width, line.Width);
  // Rounded up in whole pixels before the conversion: 60.3 pixels at 2 per unit give 30.5 units.
  return Float2(std::ceil(width), float(_lines.size()) * LineHeight()) / _layout->PixelsPerUnit;
}

float Label::LineHeight() const { return _layout->UsedFont ? _layout->UsedFont->LineHeight(_size) : 0; }

std::size_t Label::LinesInSight() const {
  return Fit == TextFit::Scroll ? LinesWithin(_layout->Height, LineHeight()) : _lines.size();
}

// Text is centred vertically, except in a scrolling field of several lines, where it begins at the top.
float Label::LineTop(std::size_t index) const {
  const bool fromTop = Fit == TextFit::Scroll && LinesInSight() > 1;
  const float room = fromTop ? _layout->Height : float(LinesInSight()) * LineHeight();
  // Two centred lines of 20 pixels have their tops at 20 and 0, since Y counts upwards from the
  // middle.
  return std::round(room / 2) - (float(index) - float(_firstLine)) * LineHeight();
}

Float2 Label::LineStart(std::size_t index) const {
  // Uses the widget's own Width, because the one in _layout is 0 for TextFit::Grow.
  float free = Width * _layout->PixelsPerUnit - _lines[index].Width;
  // A line wider than a scrolling field starts at the left for every alignment, so that
  // _scrolledBy alone moves it.
  if (Fit == TextFit::Scroll) free = std::max(free, 0.0f);
  const float left = Align == TextAlign::Left ? 0 : Align == TextAlign::Centre ? free / 2 : free;
  return {std::round(left - _scrolledBy), LineTop(index) - _layout->UsedFont->Ascent(_size)};
}

std::size_t Label::LineOf(std::size_t position) const {
  const auto begins = [position](const TextLine& line) { return line.Begin <= position; };
  // Needs lines in ascending order of Begin. With lines that begin at 0, 5 and 9, position 5
  // belongs to the second; without lines the result is 0.
  const auto after = std::ranges::partition_point(_lines, begins);
  return std::size_t(std::max<std::ptrdiff_t>(after - _lines.begin() - 1, 0));
}

std::string_view Label::TextOf(const TextLine& line) const {
  const std::size_t end = std::min(_shown.find_first_not_of(' ', line.End), _shown.size());
  return std::string_view(_shown).substr(line.Begin, end - line.Begin);
}

float Label::WidthUpTo(const TextLine& line, std::size_t position) const {
  const std::string_view text = TextOf(line);
  // Positions outside the line count as its start or end. Links and selections over several lines
  // rely on this, as they get an empty range on lines they don't touch.
  const std::size_t length = std::clamp(position, line.Begin, line.Begin + text.size()) - line.Begin;
  return _layout->UsedFont->Width(text.substr(0, length), _size);
}

std::string Label::LinkAt(Float2 pixels) const {
  Arrange();
  const Float2 point = pixels - MiddleLeft(ScreenRect());
  for (std::size_t i = 0; i < _lines.size(); ++i) {
    // The top edge belongs to the line and the bottom edge to the next one, so no point hits two
    // lines.
    if (point.Y > LineTop(i) || point.Y <= LineTop(i) - LineHeight()) continue;
    const float x = point.X - LineStart(i).X;
    for (const Link& link : _links) {
      if (x >= WidthUpTo(_lines[i], link.Begin) && x < WidthUpTo(_lines[i], link.End)) return link.Address;
    }
  }
  return {};
}

std::size_t Label::PositionAt(Float2 pixels) const {
  Arrange();
  if (_lines.empty()) return 0;
  const Float2 point = pixels - MiddleLeft(ScreenRect());
  const float row = std::floor((LineTop(0) - point.Y) / LineHeight());
  // Points above the first line or below the last one take that line.
  const std::size_t index = std::size_t(std::clamp(row, 0.0f, float(_lines.size() - 1)));
  return PositionIn(_lines[index], point.X - LineStart(index).X);
}

std::size_t Label::PositionIn(const TextLine& line, float x) const {
  const std::string_view text = TextOf(line);
  const std::size_t before = line.Begin + FittingLength(*_layout->UsedFont, text, _size, x);
  const std::size_t after = line.Begin + CharacterEnd(text, before - line.Begin);
  // The nearer edge of the character wins, and a tie goes to the left one: between edges at 10 and
  // 18, x = 15 gives the right edge and 14 the left.
  return x - WidthUpTo(line, before) > WidthUpTo(line, after) - x ? after : before;
}

std::size_t Label::PositionBelow(std::size_t position, int lines) const {
  Arrange();
  const std::ptrdiff_t index = std::ptrdiff_t(LineOf(position)) + lines;
  if (index < 0) return 0;
  if (index >= std::ptrdiff_t(_lines.size())) return _shown.size();
  return PositionIn(_lines[index], WidthUpTo(_lines[LineOf(position)], position));
}

void Label::Draw(WidgetBatch& batch) {
  Arrange(&batch.Root());
  // Public fields such as Size can change without a call to Resize, in which case the new layout
  // is first noticed here.
  if (_sizeOwed) Resize();
  if (_lines.empty()) return;
  const Placement pixels = batch.PixelsAt(MiddleLeft(LocalRect()));
  const std::size_t end = std::min(_firstLine + LinesInSight(), _lines.size());
  for (std::size_t i = _firstLine; i < end; ++i) DrawLine(batch, pixels, i);
  if (Marks.Cursor && Marks.Visible) DrawCursor(batch, pixels);
}

void Label::DrawLine(WidgetBatch& batch, const Placement& pixels, std::size_t index) const {
  const TextLine& line = _lines[index];
  const Float2 start = LineStart(index);
  if (Marks.From < Marks.To) {
    // Cuts the selection off at the field's edges, as scrolling can move either end outside.
    const float from = std::max(WidthUpTo(line, Marks.From) + start.X, 0.0f);
    const float to = std::min(WidthUpTo(line, Marks.To) + start.X, _layout->Width);
    const Float4 tint(Colour.XYZ(), Colour.W * SelectionAlpha);
    if (from < to) batch.Rectangle(pixels, {from, LineTop(index) - LineHeight(), to - from, LineHeight()}, tint);
  }

  if (_glyphs.size() < _lines.size()) _glyphs.resize(_lines.size());
  std::vector<PlacedGlyph>& glyphs = _glyphs[index];
  if (glyphs.empty()) {
    std::string text = _shown.substr(line.Begin, line.End - line.Begin);
    // The ellipsis is added only to the shaped text, so byte offsets in _shown remain valid.
    if (line.Cut) text += "\u2026";
    glyphs = _layout->UsedFont->Shape(text, _size);
  }
  if (Fit == TextFit::Scroll) {
    // Filters a copy, since the cached glyphs are needed again after scrolling. A glyph that
    // sticks out by more than a pixel is left out whole.
    std::vector<PlacedGlyph> inSight = glyphs;
    std::erase_if(inSight, [&](const PlacedGlyph& glyph) {
      const float left = start.X + glyph.Position.X;
      return left < -1 || left + glyph.Glyph->Width > _layout->Width + 1;
    });
    batch.Text(pixels, start, *_layout->UsedFont, inSight, Colour);
  } else {
    batch.Text(pixels, start, *_layout->UsedFont, glyphs, Colour);
  }

  for (const Link& link : _links) {
    // Stops at line.End so that trailing blanks get no underline. A link that wraps gets one
    // underline on each of its lines.
    const float from = WidthUpTo(line, link.Begin), to = WidthUpTo(line, std::min(link.End, line.End));
    if (from < to) batch.Rectangle(pixels, {start.X + from, start.Y - 3, to - from, 1}, Colour);
  }
}

void Label::DrawCursor(WidgetBatch& batch, const Placement& pixels) const {
  const std::size_t index = LineOf(*Marks.Cursor);
  // ScrollBy may have moved the cursor's line out of sight.
  if (index < _firstLine || index >= _firstLine + LinesInSight()) return;
  const float x = LineStart(index).X + WidthUpTo(_lines[index], *Marks.Cursor);
  const float width = std::max(1.0f, std::round(_layout->PixelsPerUnit));
  batch.Rectangle(pixels, {std::min(std::round(x), _layout->Width), LineTop(index) - LineHeight(), width, LineHeight()},
                  Colour);
}

}  // namespace tessor::engine
