#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Label.h"

namespace tessor::engine {

struct KeyEvent;

// An editable text field. It has the focus exactly while its object is selected, and is read-only while the component
// is inactive. Tab moves the focus to the next field that can be reached. Escape leaves the field and keeps its text,
// unless a listener of Cancelled replaces it.
class TextInput : public Component {
 public:
  static TextInput* Typing();  // the field that receives the keys now, or null

  const std::string& Text() const { return _text; }
  void SetText(std::string text, bool notify = true);
  bool Focused() const;
  void SetFocused(bool focused);
  bool HasHistory() const { return !_earlier.empty() || !_later.empty(); }  // whether undo or redo changes the text

  bool Password = false;
  bool IsOneWord = false;     // a double click selects the whole text, as a length with its unit
  bool SeveralLines = false;  // Text() keeps line breaks as they were set, "\r\n" or "\n"
  Alive<Label> Display = {};
  // Called for each typed or pasted character, with its position counted in characters. Returns the character to
  // insert, or 0 to refuse it.
  std::function<char32_t(const std::string& text, int position, char32_t added)> Filter;
  Signal<> Changed;    // raised by SetText too
  Signal<> Submitted;  // raised by the Return key only
  Signal<> Tabbed;     // raised before Tab moves the focus
  Signal<> Cancelled;  // raised before Escape takes the focus away
  Signal<> Left;       // the focus has gone, in whatever way

  // PointerState calls these while the field has the focus.
  void TakeKey(const KeyEvent& key);
  void TakeText(std::string_view typed) { Insert(typed); }

  void OnCreated() override;
  void OnDisabled() override { Show(); }
  void OnFrame() override;
  void OnSelect(bool selected) override;
  void OnPress(bool down) override;
  void OnDrag(Float2 pixels) override;
  void OnDoubleClick() override;
  void OnWheel(float steps) override;

 private:
  // A part of the text. Here and below, a place is a byte offset that lies between two characters.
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
  std::vector<Version> _earlier, _later;  // the undo and redo stacks, kept while the field has the focus
  bool _inWord = false;                   // the next character belongs to the same step of undo
  std::size_t _pressed = 0;
  bool _focusedByPress = false;
  float _wheel = 0;      // lines that the wheel has turned and the text hasn't scrolled yet
  double _lastMove = 0;  // when the cursor last moved; its blinking restarts then
};

}  // namespace tessor::engine
