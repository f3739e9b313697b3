/*
 * Edits a UTF-8 text by keyboard, pointer and clipboard, with undo, and shows it through Display.
 * Places are byte offsets into _text, not character counts. Cursor movements end in Select, which
 * sets anchor and cursor and refreshes the display; edits by the user go through Change, which
 * also records the old version and raises Changed. The focus isn't stored here: it belongs to the
 * object that the pointer state has selected, and OnSelect reacts when that changes. OnSelect has
 * to come before OnPress, which relies on the flag it sets.
 */
#include "engine/ui/TextInput.h"

#include <SDL_clipboard.h>
#include <SDL_stdinc.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/ui/UserInterface.h"
#include "utility/Owned.h"
#include "utility/Text.h"

namespace tessor::engine {
namespace {

constexpr double BlinkTime = 1;    // seconds
constexpr float LinesPerStep = 3;  // of the wheel
constexpr std::string_view Bullet = "\u2022";

std::size_t CountCharacters(std::string_view text) {
  // Bytes of the form 10xxxxxx continue a character and aren't counted, so the two bytes of "é"
  // count as one.
  return std::size_t(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

std::string BulletsFor(std::string_view text) {
  std::string bullets;
  for (std::size_t i = CountCharacters(text); i > 0; --i) bullets += Bullet;
  return bullets;
}

bool IsBlank(char character) { return character == ' ' || character == '\n' || character == '\r'; }

// Whether Tab may go to the field: it is active, and no other widget covers its centre.
bool CanBeReached(const TextInput& input) {
  const Widget* area = input.Object().Get<Widget>();
  return input.Active() && area && UserInterface::Current().ObjectAt(area->ScreenRect().Centre()) == &input.Object();
}

}  // namespace

TextInput* TextInput::Typing() {
  const SceneObject* selected = App::Current().Pointer.Selected();
  // An object may be switched off while it is still selected, so being selected isn't enough to
  // receive keys.
  TextInput* input = selected && selected->ActiveInTree() ? selected->Get<TextInput>() : nullptr;
  return input && input->Active() ? input : nullptr;
}

// If a single-line field has the focus, the new text is selected whole, so that typing replaces it.
void TextInput::SetText(std::string text, bool notify) {
  // Setting an equal text keeps the cursor and the undo history and raises nothing.
  if (text == _text) return;
  _text = std::move(text);
  // Undo doesn't reach back beyond a text that was set from code.
  ForgetVersions();
  Select({Focused() && !SeveralLines ? 0 : _text.size(), _text.size()});
  if (notify) Changed.Raise();
}

bool TextInput::Focused() const { return App::Current().Pointer.Selected() == &Object(); }

void TextInput::SetFocused(bool focused) {
  // The comparison keeps a field without the focus from clearing the selection of another object.
  if (focused != Focused()) App::Current().Pointer.Select(focused ? &Object() : nullptr);
}

void TextInput::OnCreated() {
  if (Display) Display->Fit = TextFit::Scroll;
  Show();
}

void TextInput::OnFrame() {
  if (!Display || !Display->Marks.Cursor) return;
  // Show restarts the phase, so the cursor is visible right after it moves. 2.3 seconds later it
  // is visible again, at 2.7 it is hidden.
  Display->Marks.Visible = std::fmod(App::Current().Time() - _lastMove, BlinkTime) < BlinkTime / 2;
}

void TextInput::Show() {
  if (!Display) return;
  Display->SetText(Password ? BulletsFor(_text) : _text);
  // Cleared before the return below, so that a field without the focus shows neither cursor nor
  // selection.
  Display->Marks = {};
  if (!Active() || !Object().ActiveInTree() || !Focused()) return Display->ScrollToCursor();
  const auto shown = [this](std::size_t place) {
    // Display holds bullets of three bytes each, so the place after "é", byte 2 of the text,
    // becomes byte 3 there.
    return Password ? CountCharacters(std::string_view(_text).substr(0, place)) * Bullet.size() : place;
  };
  const Range selection = Selection();
  Display->Marks = {shown(_cursor), true, shown(selection.Begin), shown(selection.End)};
  Display->ScrollToCursor();
  _lastMove = App::Current().Time();
}

// A single-line field selects all its text when it gets the focus, so that typing replaces the value. Only the next
// press places the cursor.
void TextInput::OnSelect(bool selected) {
  // Focus gained by Tab, outside a pointer hook, leaves this false, so that the first press
  // afterwards places the cursor.
  _focusedByPress = selected && App::Current().Pointer.Touch && !SeveralLines;
  ForgetVersions();
  if (selected && !SeveralLines) return Select({0, _text.size()});
  // Several lines don't scroll to the old cursor before OnPress has found the place that the user sees and means.
  const Ref<PointerTouch>& touch = App::Current().Pointer.Touch;
  if (!selected || !touch || touch->Pressed.Get() != &Object()) Show();
  if (!selected) Left.Raise();
}

void TextInput::OnPress(bool down) {
  if (!down) {
    _focusedByPress = false;
    return;
  }
  // Recorded even if the press leaves the whole text selected, since OnDrag starts its selection
  // here.
  _pressed = PlaceUnderPointer();
  if (!_focusedByPress) MoveTo(_pressed, App::Current().Input.Modifiers() & KeyEvent::Shift);
}

void TextInput::OnDrag(Float2) {
  if (Focused()) Select({_pressed, PlaceUnderPointer()});
}

void TextInput::OnDoubleClick() {
  if (IsOneWord) return Select({0, _text.size()});
  const std::size_t place = PlaceUnderPointer();
  // From within a word, the search starts one character further on, or a click on the first letter
  // would find the word before. In "ab cd", place 3 gives 3 to 5. On the blank at place 2 both
  // words are selected, 0 to 5.
  Select({place < _text.size() && !IsBlank(_text[place]) ? WordBefore(After(place)) : WordBefore(place),
          WordAfter(place)});
}

void TextInput::OnWheel(float steps) {
  if (!SeveralLines || !Display) return;
  // The fraction is carried over, so that fine wheels work: two half steps are 1.5 lines each and
  // scroll by one line, then by two.
  _wheel += steps * LinesPerStep;
  const int lines = int(_wheel);
  _wheel -= float(lines);
  Display->ScrollBy(-lines);
}

std::size_t TextInput::PlaceUnderPointer() const {
  if (!Display) return _text.size();
  const std::size_t shown = Display->PositionAt(App::Current().Input.Position());
  if (!Password) return std::min(shown, _text.size());
  std::size_t place = 0;
  // Counts bullets and walks as many characters through the real text: byte 6 of the bullets means
  // two characters, which in "éa" is place 3.
  for (std::size_t i = shown / Bullet.size(); i > 0; --i) place = After(place);
  return place;
}

// Anchor and cursor may be in either order. A drag from 8 back to 3 has its anchor at 8 and its
// cursor at 3, and the selection is 3 to 8.
TextInput::Range TextInput::Selection() const { return {std::min(_cursor, _anchor), std::max(_cursor, _anchor)}; }

// Before and After step over one character. "\r\n" counts as one.
std::size_t TextInput::Before(std::size_t place) const {
  if (place >= 2 && _text.compare(place - 2, 2, "\r\n") == 0) return place - 2;
  return CharacterBegin(_text, place);
}

std::size_t TextInput::After(std::size_t place) const {
  // The place must not exceed the text's length, as compare throws beyond it.
  if (_text.compare(place, 2, "\r\n") == 0) return place + 2;
  return CharacterEnd(_text, place);
}

// Skips blanks, then the word before them: in "one two" with two blanks after it, place 9 leads to
// 4. Going by bytes is enough, because blanks are ASCII and no byte of a longer UTF-8 character
// equals one.
std::size_t TextInput::WordBefore(std::size_t place) const {
  while (place > 0 && IsBlank(_text[place - 1])) --place;
  while (place > 0 && !IsBlank(_text[place - 1])) --place;
  return place;
}

std::size_t TextInput::WordAfter(std::size_t place) const {
  while (place < _text.size() && IsBlank(_text[place])) ++place;
  while (place < _text.size() && !IsBlank(_text[place])) ++place;
  return place;
}

TextInput::Range TextInput::LineAround(std::size_t place) const {
  if (!SeveralLines || !Display || Display->Lines().empty()) return {0, _text.size()};
  const TextLine& line = Display->Lines()[Display->LineOf(place)];
  return {line.Begin, line.End};
}

void TextInput::MoveTo(std::size_t place, bool select) { Select({select ? _anchor : place, place}); }

void TextInput::Select(Range range) {
  _anchor = range.Begin;
  _cursor = range.End;
  // Any movement of the cursor ends the typed word, so the next character starts a new undo step.
  _inWord = false;
  Show();
}

void TextInput::Insert(std::string_view added) {
  if (!Active() || !Object().ActiveInTree()) return;
  const Range replaced = Selection();
  // Works on a copy, so that _text and the selection remain untouched if no character is accepted.
  std::string text = _text;
  text.erase(replaced.Begin, replaced.End - replaced.Begin);
  std::size_t place = replaced.Begin;
  int position = int(CountCharacters(std::string_view(text).substr(0, place)));
  for (char32_t character : ToUtf32(added)) {
    if (character == U'\t' || (character == U'\n' && !SeveralLines)) character = U' ';
    // Drops the "\r" of a pasted "\r\n", while its "\n" stays or has become a space.
    const bool control = (character < U' ' && character != U'\n') || character == 0x7F;
    // Filter sees the text without the selection and with the characters accepted so far. It may
    // replace a character, or reject it by returning 0.
    if (!control && Filter) character = Filter(text, position, character);
    if (control || character == 0) continue;
    const std::string bytes = ToUtf8({&character, 1});
    text.insert(place, bytes);
    place += bytes.size();
    ++position;
  }
  if (place == replaced.Begin) return;
  const bool continuesWord = CountCharacters(added) == 1 && !IsBlank(added.front());
  // Characters typed one by one form a single undo step per word. After typing "ab c", undo gives
  // "ab ", then "ab", then the empty text.
  _inWord = _inWord && continuesWord;
  Change(std::move(text), place);
  // Set after Change, whose call of Select clears it. If a listener of Changed has emptied the
  // history through SetText, the next character must record a version again.
  _inWord = continuesWord && !_earlier.empty();
}

void TextInput::Delete(Range range) {
  if (range.Begin == range.End) return;
  std::string text = _text;
  text.erase(range.Begin, range.End - range.Begin);
  _inWord = false;
  Change(std::move(text), range.Begin);
}

void TextInput::Change(std::string text, std::size_t cursor) {
  // Recorded before _text is replaced. Within a typed word, the version from before its first
  // character is enough.
  if (!_inWord) _earlier.push_back({_text, {_anchor, _cursor}});
  // Versions that were undone no longer follow from the new text, so they can't be redone.
  _later.clear();
  _text = std::move(text);
  Select({cursor, cursor});
  Changed.Raise();
}

// Undo and redo are the same move between two stacks: the current state goes onto one, and the top
// of the other replaces it. Text and selection travel together, so the offsets fit the text.
void TextInput::Restore(std::vector<Version>& from, std::vector<Version>& to) {
  if (from.empty()) return;
  to.push_back({_text, {_anchor, _cursor}});
  const Version version = std::move(from.back());
  from.pop_back();
  _text = version.Text;
  Select(version.Selected);
  Changed.Raise();
}

void TextInput::ForgetVersions() {
  _earlier.clear();
  _later.clear();
  _inWord = false;
}

void TextInput::Cancel() {
  // Raised first, so that listeners still find the field focused.
  Cancelled.Raise();
  SetFocused(false);
}

// Moves the focus to the next or previous reachable field in tree order, wrapping around at the end.
void TextInput::FocusNeighbour(bool forward) {
  Tabbed.Raise();
  const UiRoot* root = Object().Above<UiRoot>();
  // Checked after Tabbed, because a listener may have moved the focus already.
  if (!root || !Focused()) return;
  std::vector<TextInput*> fields = root->Object().Below<TextInput>();
  if (!forward) std::ranges::reverse(fields);
  // Puts this field first, so that a plain search wraps around. From B, the fields A, B, C become
  // B, C, A, and backwards B, A, C.
  std::rotate(fields.begin(), std::ranges::find(fields, this), fields.end());
  const auto next =
      std::ranges::find_if(fields, [this](TextInput* each) { return each != this && CanBeReached(*each); });
  if (next != fields.end()) (*next)->SetFocused(true);
}

void TextInput::Copy() const {
  const Range range = Selection();
  if (Password || range.Begin == range.End) return;
  SDL_SetClipboardText(_text.substr(range.Begin, range.End - range.Begin).c_str());
}

void TextInput::Paste() {
  // SDL hands over a copy that the caller must release with SDL_free.
  const Owned<char, SDL_free> text(SDL_GetClipboardText());
  if (text) Insert(text.get());
}

bool TextInput::TakeCommand(int key, bool shifted) {
  switch (key) {
    case SDLK_a:
      Select({0, _text.size()});
      return true;
    case SDLK_c:
      Copy();
      return true;
    case SDLK_x:
      Copy();
      // A password isn't copied, so cutting must not delete it either.
      if (!Password) Delete(Selection());
      return true;
    case SDLK_v:
      Paste();
      return true;
    case SDLK_y:
    case SDLK_z:
      key == SDLK_y || shifted ? Restore(_later, _earlier) : Restore(_earlier, _later);
      return true;
    default:
      return false;
  }
}

void TextInput::TakeKey(const KeyEvent& key) {
  if (!key.Down || !Active() || !Object().ActiveInTree()) return;
  const bool select = key.Modifiers & KeyEvent::Shift, words = key.Modifiers & (KeyEvent::Control | KeyEvent::Command);
  // Keys that aren't commands go on to the switch below, where Control or Command makes the arrows
  // and deletions work by words.
  if (words && TakeCommand(key.Key, select)) return;
  const Range selection = Selection(), line = LineAround(_cursor);
  const bool selected = selection.Begin < selection.End;
  switch (key.Key) {
    case SDLK_LEFT:
      // Without Shift, an arrow key first collapses the selection to its edge instead of stepping
      // on from the cursor.
      if (selected && !select && !words) return MoveTo(selection.Begin, false);
      return MoveTo(words ? WordBefore(_cursor) : Before(_cursor), select);
    case SDLK_RIGHT:
      if (selected && !select && !words) return MoveTo(selection.End, false);
      return MoveTo(words ? WordAfter(_cursor) : After(_cursor), select);
    case SDLK_UP:
    case SDLK_DOWN:
      if (SeveralLines && Display) MoveTo(Display->PositionBelow(_cursor, key.Key == SDLK_UP ? -1 : 1), select);
      return;
    case SDLK_HOME:
      return MoveTo(words ? 0 : line.Begin, select);
    case SDLK_END:
      return MoveTo(words ? _text.size() : line.End, select);
    case SDLK_BACKSPACE:
      return Delete(selected ? selection : Range{words ? WordBefore(_cursor) : Before(_cursor), _cursor});
    case SDLK_DELETE:
      return Delete(selected ? selection : Range{_cursor, words ? WordAfter(_cursor) : After(_cursor)});
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return SeveralLines ? Insert("\n") : Submitted.Raise();
    case SDLK_TAB:
      // Tab with Control or Alt is left to the desktop.
      if (!words && !(key.Modifiers & KeyEvent::Alt)) FocusNeighbour(!select);
      return;
    case SDLK_ESCAPE:
      return Cancel();
  }
}

}  // namespace tessor::engine
