/*
 * Drives a drop-down list whose entries exist only while it is open. Show works out size and
 * place, builds the list under the UI root through FillList and AddEntry, and watches the
 * selection so that a click elsewhere closes it; Close undoes this. Entries and arrow keys both
 * end in SetValue, which stores the value, shows it and raises OnChange. Two variables shared by
 * all lists remember which one opened last and which is raising OnChange.
 */
#include "frontend/ui/kit/PopupList.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/kit/Kit.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

constexpr int ListDepth = 60, Border = 4, ScreenMargin = 4;
constexpr float FadeSeconds = 0.15f;

bool IsWithin(const engine::SceneObject* object, const engine::SceneObject& above) {
  while (object && object != &above) object = object->Parent();
  return object;
}

engine::Alive<UIPopupListWithScrollView> listOpenedLast, listThatTells;

void FadeAway(engine::SceneObject& list) {
  for (engine::Widget* widget : list.Below<engine::Widget>()) widget->TakesPointer = false;
  engine::Tween& fade = list.Add<engine::Tween>();
  fade.Kind = engine::TweenKind::Alpha;
  fade.From = {1, 0, 0, 0};
  fade.Duration = FadeSeconds;
  fade.Play();
  list.Destroy(FadeSeconds);
}

}  // namespace

void UIPopupListWithScrollView::SetValue(std::optional<std::string> value) {
  _value = std::move(value);
  ShowValue();
  // A handler may set the value again: the new value is stored and shown, but isn't announced a
  // second time, which could recurse without end.
  if (!_value || _telling) return;
  _telling = true;
  // A handler may change another list, which then tells in its turn, so the previous teller is put
  // back afterwards rather than cleared.
  const auto before = std::exchange(listThatTells, this);
  OnChange.Raise();
  listThatTells = before;
  _telling = false;
}

std::any UIPopupListWithScrollView::Data() const {
  // No value, or one that isn't among Items, gives Items.size(), an index for which ItemData has
  // no entry.
  const std::size_t index = _value ? std::size_t(std::ranges::find(Items, *_value) - Items.begin()) : Items.size();
  return index < ItemData.size() ? ItemData[index] : std::any();
}

void UIPopupListWithScrollView::AddItem(std::string text, std::any data) {
  // Pads ItemData for items that were added without data. With three such items, the new one lands
  // at index 3 in both vectors.
  ItemData.resize(Items.size());
  Items.push_back(std::move(text));
  ItemData.push_back(std::move(data));
}

void UIPopupListWithScrollView::RemoveItem(const std::string& text) {
  RemoveAt(std::size_t(std::ranges::find(Items, text) - Items.begin()));
}

void UIPopupListWithScrollView::RemoveAt(std::size_t index) {
  if (index >= Items.size()) return;
  Items.erase(Items.begin() + std::ptrdiff_t(index));
  if (index < ItemData.size()) ItemData.erase(ItemData.begin() + std::ptrdiff_t(index));
}

void UIPopupListWithScrollView::Clear() {
  Items.clear();
  ItemData.clear();
}

std::string UIPopupListWithScrollView::TextOf(const std::string& item) const {
  return IsLocalized ? Localization::Get(item) : item;
}

void UIPopupListWithScrollView::ShowValue() {
  if (TextLabel) TextLabel->SetText(_value ? TextOf(*_value) : "");
  for (const auto& entry : _entries) {
    if (!entry) continue;
    engine::Button& button = *entry->Get<engine::Button>();
    // An entry is named by its item and not by the text it displays, so this comparison holds for
    // localized lists too.
    button.Rest = _value == entry->Name ? Look::AccentPale : Look::White;
    button.Target->Colour = button.Rest;
  }
}

void UIPopupListWithScrollView::OnStarted() {
  if (!KeepValue) return ShowValue();
  // A value that was set beforehand is announced here as well, not just the first item chosen by
  // default.
  if (_value || !Items.empty()) SetValue(_value ? _value : Items.front());
}

void UIPopupListWithScrollView::OnMessage(std::string_view operation, std::string_view) {
  if (operation == "OnLocalize" && IsLocalized) SetValue(_value);
}

void UIPopupListWithScrollView::OnClick() {
  const Ref<engine::PointerTouch>& touch = engine::App::Current().Pointer.Touch;
  const int button = touch ? touch->Button : 0;
  if ((OpenOn == PopupTrigger::ClickOrTap && button == 0) || (OpenOn == PopupTrigger::RightClick && button == 1))
    Show();
}

void UIPopupListWithScrollView::OnDoubleClick() {
  if (OpenOn == PopupTrigger::DoubleClick) Show();
}

UIPopupListWithScrollView* UIPopupListWithScrollView::Current() { return listThatTells.Get(); }

UIPopupListWithScrollView* UIPopupListWithScrollView::Opened() {
  return listOpenedLast && listOpenedLast->IsOpen() ? listOpenedLast.Get() : nullptr;
}

// Returns the centre of the open list, which lies below or above this widget. With PopupTrigger::Manual and the pointer
// over some other widget, the list appears at the last press of the pointer instead.
Float2 UIPopupListWithScrollView::PlaceList(const engine::UiRoot& root, Float2 size) const {
  const engine::PointerState& pointer = engine::App::Current().Pointer;
  const engine::Rect screen = root.LocalRect();
  engine::Rect trigger = Object().Get<engine::Widget>()->RectIn(root.Object());
  if (OpenOn == PopupTrigger::Manual && pointer.Hovered() && !IsWithin(pointer.Hovered(), Object())) {
    const Float2 press = root.ToSpace(root.Object(), pointer.LastPress());
    // Stands in for the widget: a strip without height at the press, moved left if the list would
    // cross the right edge of the screen.
    trigger = {std::min(press.X, screen.X + screen.Width - size.X), press.Y, size.X, 0};
  }
  // Y grows upwards, and -screen.Y serves as the top edge, which needs a screen rectangle centred
  // on the origin. With screen.Y = -360, a trigger at Y = -300 that is 32 high and a list of 240,
  // below is 56 and above 624, so Auto opens above. Then top is -24 and the centre -144, and the
  // list's lower edge at -264 clears the trigger by 4.
  const float below = trigger.Y - screen.Y - ScreenMargin,
              above = -screen.Y - trigger.Y - trigger.Height - ScreenMargin;
  const bool opensAbove = Place == PopupPlace::Above || (Place == PopupPlace::Auto && below < size.Y && above > below);
  const float top = opensAbove ? trigger.Y + trigger.Height + size.Y + Border : trigger.Y - Border;
  return {trigger.Centre().X, std::round(top - size.Y / 2)};
}

void UIPopupListWithScrollView::Show() {
  // A list that is already open closes here, so clicking the widget again shuts it.
  if (!Active() || !Object().ActiveInTree() || IsOpen() || Items.empty()) return Close();
  const engine::UiRoot& root = *Object().Above<engine::UiRoot>();
  const int fullHeight = int(Items.size()) * Look::Row + 2 * Border;
  // Stays fixed from then on: five items give 5 * 32 + 8 = 168, and a list that grows later
  // scrolls within that height.
  if (MaxHeight == 0) MaxHeight = fullHeight;
  const Float2 size(Object().Get<engine::Widget>()->Width, float(std::min(fullHeight, MaxHeight)));
  const Float2 centre = PlaceList(root, size);
  // The list isn't a child of this widget, so hiding the widget wouldn't hide it; OnDisabled
  // closes it instead.
  _list = &root.Object().AddChild("Drop-down List", [this, centre, size](engine::SceneObject& list) {
    list.Position = {centre.X, centre.Y, 0};
    FillList(list, size);
  });
  listOpenedLast = this;
  engine::PointerState& pointer = engine::App::Current().Pointer;
  _selectionWatch = pointer.Selection.Add(WhileAlive([this](engine::SceneObject&, bool) { CloseWhenLeft(); }));
}

void UIPopupListWithScrollView::FillList(engine::SceneObject& list, Float2 size) {
  engine::Widget& area = list.Add<engine::Widget>();
  area.Width = size.X;
  area.Height = size.Y;
  area.Depth = ListDepth;
  Kit::Shadow(list);
  Kit::Plate(list, "Plate", Place::Whole()).TakesPointer = true;
  engine::ScrollView& view = Kit::ScrollArea(list, {.Left = Border, .Right = Border, .Top = Border, .Bottom = Border});
  engine::SceneObject& column = Kit::Add(view.Object(), "Entries", {.Left = 0, .Top = 0}).Object();
  column.Add<engine::Grid>();
  _entries.clear();
  for (const std::string& item : Items) AddEntry(column, item);
  ShowValue();
}

void UIPopupListWithScrollView::AddEntry(engine::SceneObject& column, const std::string& item) {
  const int width = int(Object().Get<engine::Widget>()->Width) - 2 * Border;
  engine::Sprite& plate = Kit::Plate(column, "Solid", {.Width = width, .Height = Look::Row});
  engine::SceneObject& entry = plate.Object();
  entry.Name = item;
  const auto choose = [this, item] {
    SetValue(item);
    Close();
  };
  Kit::ListEntry(plate, WhileAlive(choose));
  Kit::Text(entry, {}, {.Left = 6, .Right = 10, .Top = 0, .Bottom = 0}).SetText(TextOf(item));
  _entries.push_back(&entry);
}

void UIPopupListWithScrollView::Close() {
  if (!_list) return;
  engine::App::Current().Pointer.Selection.Remove(_selectionWatch);
  if (IsAnimated)
    FadeAway(*_list);
  else
    _list->Destroy();
  // Makes IsOpen false at once, even while the old list still fades, so a new one can open.
  _list = {};
  _entries.clear();
}

void UIPopupListWithScrollView::CloseWhenLeft() {
  const engine::SceneObject* hovered = engine::App::Current().Pointer.Hovered();
  // A click on the widget itself is left to OnClick: closing the list here first would let Show
  // open it again.
  if (_list && hovered != &Object() && !IsWithin(hovered, *_list)) Close();
}

// Moves the selection by `distance` items, for the arrow keys. The list stays open.
void UIPopupListWithScrollView::Choose(int distance) {
  const auto current = _value ? std::ranges::find(Items, *_value) : Items.end();
  // Without a known value the first item is taken, whatever the distance. At either end nothing
  // happens: with three items and the last one selected, Down gives 3, which is out of range.
  const std::ptrdiff_t index = current == Items.end() ? 0 : current - Items.begin() + distance;
  if (index < 0 || index >= std::ptrdiff_t(Items.size())) return;
  SetValue(Items[index]);
  for (const auto& entry : _entries) {
    if (entry && entry->Name == _value) entry->Above<engine::ScrollView>()->Reveal(*entry->Get<engine::Widget>());
  }
}

void UIPopupListWithScrollView::OnInput() {
  if (!IsOpen()) return;
  for (const engine::KeyEvent& key : engine::App::Current().Input.Keys()) {
    if (!key.Down) continue;
    // The arrow keys have set the value already, so Escape closes the list without bringing the
    // old one back.
    if (key.Key == SDLK_ESCAPE || key.Key == SDLK_RETURN || key.Key == SDLK_KP_ENTER) return Close();
    if (key.Key == SDLK_DOWN) Choose(1);
    if (key.Key == SDLK_UP) Choose(-1);
  }
}

}  // namespace tessor
