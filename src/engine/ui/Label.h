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
enum class TextFit {
  Grow,    // the widget takes the size of the text
  Shrink,  // the text gets smaller until the widget has room for it, and is cut where it would get unreadable
  Wrap,    // the widget gets as high as the text
  Scroll   // what has no room is left out, but never the text cursor
};

// A text cursor and the selected part, in bytes of the text.
struct TextMarks {
  std::optional<std::size_t> Cursor = {};
  bool Visible = true;  // false while the cursor blinks
  std::size_t From = 0, To = 0;
};

// Text, set as it stands or by the key of a translated one.
class Label : public Widget {
 public:
  static inline std::function<std::string(const std::string& key)> Translate;  // set by the front end

  Label();
  ~Label() override;

  void SetText(std::string text);
  void SetKey(std::string key);  // read again at each enabling and on the message "OnLocalize"
  const std::string& Text() const { return _text; }
  const std::string& Key() const { return _key; }

  int Size = 14;            // units
  Ref<Font> TextFont = {};  // none: the root's
  TextAlign Align = TextAlign::Left;
  TextFit Fit = TextFit::Shrink;
  bool Links = false;  // [url=ADDRESS]text[/url]
  TextMarks Marks;

  Float2 PrintedSize() const;                                        // units
  std::string LinkAt(Float2 pixels) const;                           // its address; empty: none
  std::size_t PositionAt(Float2 pixels) const;                       // the nearest one between two characters, in bytes
  std::size_t PositionBelow(std::size_t position, int lines) const;  // as far from the left
  const std::vector<TextLine>& Lines() const;
  std::size_t LineOf(std::size_t position) const;
  int PrintedTextSize() const;  // pixels; after shrinking

  void Draw(WidgetBatch& batch) override;
  void OnEnabled() override;
  void OnMessage(std::string_view operation, std::string_view text) override;
  void CopyFrom(const Component& source) override;

 private:
  struct Link {
    std::size_t Begin, End;  // bytes of the shown text
    std::string Address;
  };

  // The text in lines and what they depend on. Everything is in pixels.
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
  void ScrollToCursor() const;

  // Pixels from the middle of the widget's left edge.
  Float2 LineStart(std::size_t index) const;  // at the baseline
  float LineTop(std::size_t index) const;
  float LineHeight() const;
  std::size_t LinesInSight() const;
  std::size_t PositionIn(const TextLine& line, float x) const;
  std::string_view TextOf(const TextLine& line) const;  // with the blanks that end it
  float WidthUpTo(const TextLine& line, std::size_t position) const;
  void DrawLine(WidgetBatch& batch, const Placement& pixels, std::size_t index) const;
  void DrawCursor(WidgetBatch& batch, const Placement& pixels) const;

  std::string _text, _key;
  mutable std::string _shown;  // without the marks of links
  mutable std::vector<Link> _links;
  mutable std::optional<Layout> _layout;
  mutable int _size = 0;  // of the text, after shrinking
  mutable std::vector<TextLine> _lines;
  mutable std::vector<std::vector<PlacedGlyph>> _glyphs;  // of each line
  mutable std::size_t _firstLine = 0;                     // in sight
  mutable float _scrolledBy = 0;                          // to the left
  mutable bool _sizeOwed = false;                         // the widget has not followed its text yet
};

}  // namespace tessor::engine
