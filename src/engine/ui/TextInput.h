#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Label.h"

namespace tessor::engine {

struct KeyEvent;

// Typed text. It has the focus exactly while its object is selected; switched off, it is read-only. Tab goes on to the
// next field that can be reached. Escape leaves the field, and takes back what was typed into one of a single line.
class TextInput : public Component {
 public:
  static TextInput* Typing();  // the one that gets the keys now; null: none

  const std::string& Text() const { return _text; }
  void SetText(std::string text, bool notify = true);
  bool Focused() const;
  void SetFocused(bool focused);

  bool Password = false;
  bool SeveralLines = false;  // line breaks come back as they were set
  Alive<Label> Display = {};
  // For each typed or pasted character, with its place counted in characters; 0 refuses it.
  std::function<char32_t(const std::string& text, int position, char32_t added)> Filter;
  Signal<> Changed;    // also from SetText
  Signal<> Submitted;  // Return only
  Signal<> Tabbed;     // before the focus goes on
  Signal<> Left;       // the focus has gone, in whatever way

  // PointerState calls these while it has the focus.
  void TakeKey(const KeyEvent& key);
  void TakeText(std::string_view typed) { Insert(typed); }

  void OnCreated() override;
  void OnDisabled() override { Show(); }
  void OnFrame() override;
  void OnSelect(bool selected) override;
  void OnPress(bool down) override;
  void OnDrag(Float2 pixels) override;
  void OnDoubleClick() override;

 private:
  // Places are bytes of the text, between two characters.
  struct Range {
    std::size_t Begin, End;
  };
  struct Version {
    std::string Text;
    Range Selected;
  };
  Range Selection() const;
  std::size_t Before(std::size_t place) const;
  std::size_t After(std::size_t place) const;
  std::size_t WordBefore(std::size_t place) const;
  std::size_t WordAfter(std::size_t place) const;
  Range LineAround(std::size_t place) const;
  std::size_t PlaceUnderPointer() const;

  void MoveTo(std::size_t place, bool select);
  void Select(Range range);
  void Insert(std::string_view added);
  void Delete(Range range);
  void Change(std::string text, std::size_t cursor);
  void Copy() const;
  void Paste();
  bool TakeCommand(int key, bool shifted);
  void Restore(std::vector<Version>& from, std::vector<Version>& to);
  void ForgetVersions();
  void Cancel();
  void FocusNeighbour(bool forward);
  void Show();

  std::string _text;
  std::size_t _cursor = 0, _anchor = 0;   // the selection lies between them
  std::vector<Version> _earlier, _later;  // for undo and redo, while it has the focus
  bool _inWord = false;                   // the next character belongs to the same step of undo
  std::size_t _pressed = 0;
  bool _focusedByPress = false;
  double _lastMove = 0;  // the cursor blinks from then on
};

}  // namespace tessor::engine
