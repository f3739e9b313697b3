#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/TextLines.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

struct PlacedGlyph;
struct Placement;

enum class TextAlign { Left, Centre, Right };
// What a label does when its text and its widget differ in size.
enum class TextFit {
  Grow,    // the widget takes the size of the text
  Shrink,  // the text gets smaller until the widget has room for it, and is cut where it would get unreadable
  Wrap,    // the widget gets as high as the text
  Scroll   // the text scrolls, and what doesn't fit is hidden
};

// A text cursor and the selected part, in bytes of the text.
struct TextMarks {
  std::optional<std::size_t> Cursor = {};
  bool Visible = true;  // false during the off phase of the cursor's blinking
  std::size_t From = 0, To = 0;
};

// A widget that shows text, given either literally or as the key of a translation.
class Label : public Widget {
 public:
  static inline std::function<std::string(const std::string& key)> Translate;  // set by the front end

  Label();
  ~Label() override;

  void SetText(std::string text);
  void SetKey(std::string key);  // translated again in OnEnabled and on the message "OnLocalize"

  int Size = 14;            // the font size, in UI units
  Ref<Font> TextFont = {};  // null: the UiRoot's font
  TextAlign Align = TextAlign::Left;
  TextFit Fit = TextFit::Shrink;
  bool Links = false;  // whether [url=ADDRESS]text[/url] in the text is shown as a link
  TextMarks Marks;

  Float2 PrintedSize() const;                   // the size of the laid-out text, in UI units
  std::size_t PositionAt(Float2 pixels) const;  // the nearest cursor position, as a byte offset
  // The cursor position `lines` lines further down (up if negative) that is nearest in x to `position`.
  std::size_t PositionBelow(std::size_t position, int lines) const;
  const std::vector<TextLine>& Lines() const;
  std::size_t LineOf(std::size_t position) const;

  // These are for TextFit::Scroll. A new text is scrolled to the cursor by itself.
  void ScrollToCursor();  // back to the start if there is no cursor
  void ScrollBy(int lines);

  void Draw(WidgetBatch& batch) override;
  void OnEnabled() override;
  void OnMessage(std::string_view operation, std::string_view text) override;
  void CopyFrom(const Component& source) override;

  // Not used by the planner:
  const std::string& Text() const { return _text; }
  const std::string& Key() const { return _key; }
  std::string LinkAt(Float2 pixels) const;  // the link's address; empty if there is no link
  int PrintedTextSize() const;              // pixels; after shrinking

 private:
  struct Link {
    std::size_t Begin, End;  // bytes of the shown text
    std::string Address;
  };

  // The inputs from which the cached _lines were computed. Lengths are in pixels.
  struct Layout {
    Font* UsedFont = nullptr;
    float PixelsPerUnit = 1, Width = 0, Height = 0;
    int Size = 0;
    TextFit Fit = TextFit::Shrink;
    bool Links = false;
    bool operator==(const Layout&) const = default;
  };

  void Show(std::string text);
  void Resize();
  void Arrange(const UiRoot* root) const;
  void Arrange() const;
  void ReadLinks() const;
  void BreakIntoLines() const;
  void ShrinkIntoLines() const;
  void BringCursorIntoSight() const;

  // LineStart and LineTop count pixels from the middle of the widget's left edge.
  Float2 LineStart(std::size_t index) const;  // at the baseline
  float LineTop(std::size_t index) const;
  float LineHeight() const;
  std::size_t LinesInSight() const;
  std::size_t PositionIn(const TextLine& line, float x) const;
  std::string_view TextOf(const TextLine& line) const;  // including the line's trailing blanks
  float WidthUpTo(const TextLine& line, std::size_t position) const;
  void DrawLine(WidgetBatch& batch, const Placement& pixels, std::size_t index) const;
  void DrawCursor(WidgetBatch& batch, const Placement& pixels) const;

  std::string _text, _key;
  mutable std::string _shown;  // _text without the [url] tags
  mutable std::vector<Link> _links;
  mutable std::optional<Layout> _layout;
  mutable int _size = 0;  // the font size in pixels, after TextFit::Shrink has reduced it
  mutable std::vector<TextLine> _lines;
  mutable std::vector<std::vector<PlacedGlyph>> _glyphs;  // of each line
  mutable std::size_t _firstLine = 0;                     // the first visible line
  mutable float _scrolledBy = 0;                          // pixels that the text is scrolled left
  mutable bool _sizeOwed = false;                         // Resize is due, as the layout changed
};

}  // namespace tessor::engine
