/*
 * Builds the browser's widgets once, then fills, shows and hides them as the current page asks.
 * `Build` has to come first, since it sets the pointers that the other methods use. A page calls
 * `Show`, and `DisplayFileList` when its list has arrived. The text of the name field is the only
 * record of what is selected: a click on a project writes its name there, and the field's
 * `Changed` handler marks the matching project and tells the owner, which decides what to enable.
 */
#include "frontend/ui/storage/FileBrowserUI.h"

#include <algorithm>
#include <string_view>

#include "engine/services/Files.h"
#include "engine/ui/Grid.h"
#include "frontend/storage/IFileSaveProvider.h"
#include "utility/Text.h"

namespace tessor {
namespace {

// The list begins below the warning, which ends at Look::Row + 24. With a Look::Row above 36 the
// two would overlap.
constexpr int CaptionWidth = 64, ListTop = 60;
// A full row takes 4 * 160 + 3 * 12 = 676, so the browser needs at least that width.
constexpr int Columns = 4, ItemWidth = 160, ItemHeight = 196, PictureSize = 144, ItemMargin = 8, ItemGap = 12;
constexpr int CoverDepth = 2;  // in front of the list's scroll bar

// Project names become file names, so only Latin and Cyrillic letters, digits and a few safe signs are allowed.
bool IsAllowedInNames(char32_t character) {
  const auto isWithin = [character](char32_t first, char32_t last) { return character >= first && character <= last; };
  // The last four are Ukrainian letters, which lie outside the range 0x410 to 0x44F below.
  constexpr std::u32string_view others = U" -._\u0406\u0407\u0456\u0457";
  return isWithin(U'A', U'Z') || isWithin(U'a', U'z') || isWithin(U'0', U'9') || isWithin(0xC0, 0xFF) ||
         isWithin(0x410, 0x44F) || others.find(character) != others.npos;
}

// Turns the virtual callback into a signal, so that `AddItem` can attach a lambda to it.
class DoubleClick : public engine::Component {
 public:
  engine::Signal<> Clicked;
  void OnDoubleClick() override { Clicked.Raise(); }
};

}  // namespace

void FileBrowserUI::Show(Owner& owner, bool saves) {
  _owner = &owner;
  // Both buttons have the same place, so exactly one of them may be active.
  _saveButton->Object().SetActive(saves);
  _openButton->Object().SetActive(!saves);
  // The pages share the browser, so the page before may have left either panel open.
  HideBusy();
  HideRenameDialog();
  _invalidSymbolPanel->Hide();
  ClearFileList();
  ClearFileName();
  // Disabled only after the name is cleared: a change of the name can reach the owner, which may
  // enable the buttons again.
  EnableSaving(false);
  EnableStored(false);
  Object().SetActive(true);
}

void FileBrowserUI::Hide() {
  // The `Changed` handler tests for this. The buttons don't, so the browser must be inactive
  // whenever it has no owner.
  _owner = nullptr;
  ClearFileList();  // frees the pictures
  Object().SetActive(false);
}

std::string FileBrowserUI::FileName() const {
  const std::string& typed = _fileNameInput->Text();
  // With "Plan " in the list, typing "Plan " returns it with its space, so that this project can
  // be opened or deleted. Without it in the list, the result is "Plan".
  const bool isListed = std::ranges::any_of(_items, [&](const Item& item) { return item.Data->Name == typed; });
  return isListed ? typed : std::string(Trim(typed));
}

void FileBrowserUI::EnableSaving(bool enabled) { Kit::Enable(*_saveButton, enabled); }

void FileBrowserUI::EnableStored(bool enabled) {
  for (const auto& button : {_openButton, _renameButton, _deleteButton}) Kit::Enable(*button, enabled);
}

void FileBrowserUI::TakeKeys() { (_renamePanel->Active() ? _renameInput : _fileNameInput)->SetFocused(true); }

// The panel stops only the pointer, so the field has to lose the focus too, or typing would still
// change the name.
void FileBrowserUI::ShowBusy(const std::string& text) {
  ReleaseKeys();
  _processText->SetKey(text);
  _processPanel->SetActive(true);
}

// Unlike `ShowBusy`, this keeps the field in use, so Return can still raise Save while `IsBusy` is
// true. The owner has to check that before it saves.
void FileBrowserUI::ShowLoading() {
  _processText->SetKey("UI_SAVE_PROCESSING");
  _processPanel->SetActive(true);
  TakeKeys();
}

void FileBrowserUI::HideBusy() { _processPanel->SetActive(false); }

// The name field keeps the old name, which the owner reads when the new one is confirmed.
void FileBrowserUI::ShowRenameDialog() {
  _renameInput->SetText(FileName());
  _renamePanel->SetActive(true);
  _renameInput->SetFocused(true);
}

void FileBrowserUI::HideRenameDialog() { _renamePanel->SetActive(false); }

// The items go together with the grid, because `OnFrame` uses their widgets and must not find any
// that were destroyed.
void FileBrowserUI::ClearFileList() {
  _items.clear();
  _emptyListHint->SetActive(false);
  if (_grid) _grid->Destroy();
}

void FileBrowserUI::DisplayFileList(const std::vector<Ref<FileData>>& files) {
  ClearFileList();
  _grid = &_list->Object().AddChild("Projects", [&](engine::SceneObject& made) {
    Kit::Tie(made.Add<engine::Widget>(), {.Left = 0, .Top = 0});
    engine::Grid& grid = made.Add<engine::Grid>();
    grid.Columns = Columns;
    grid.Gap = {ItemGap, ItemGap};
    for (const Ref<FileData>& each : files) AddItem(made, each);
  });
  _grid->Get<engine::Grid>()->Layout();
  _list->ToStart();
  // Only a list that has arrived can show the hint, so it doesn't appear during loading.
  _emptyListHint->SetActive(files.empty());
  _fileNameInput->SetFocused(true);
}

// Previews can be set in the data after the list is shown, so they are polled. The first
// difference swaps the icon for the picture; from then on the textures are equal and the item is
// skipped.
void FileBrowserUI::OnFrame() {
  for (const Item& item : _items) {
    if (item.Preview->Texture == item.Data->Preview) continue;
    item.Preview->Texture = item.Data->Preview;
    item.Preview->Object().SetActive(true);
    item.NoPreview->SetActive(false);
  }
}

// Clicks Save or Open, whichever is shown, if it is enabled.
void FileBrowserUI::Confirm() {
  // The owner enables both buttons without regard to which one is shown, so being enabled is not
  // enough here.
  for (const auto& button : {_saveButton, _openButton})
    if (button->Active() && button->Object().Active()) return button->Clicked.Raise();
}

void FileBrowserUI::AddItem(engine::SceneObject& grid, const Ref<FileData>& data) {
  engine::Sprite& plate = Kit::Plate(grid, "Solid", {.Width = ItemWidth, .Height = ItemHeight});
  engine::SceneObject& item = plate.Object();
  item.Name = "Project";  // not the project's name, which could clash with an object that is found by name
  Kit::ListEntry(plate, [this, data] { OnBrowserItemClick(data); });
  // `Confirm` acts on the name field and not on this item, so it relies on a click having filled
  // in the name.
  item.Add<DoubleClick>().Clicked.Add([this] { Confirm(); });

  // The frame reaches from 8 to 152 and the caption from 156 to 194, which leaves 4 between them.
  const Place middle{.Top = ItemMargin, .Width = PictureSize, .Height = PictureSize};
  Kit::Plate(item, "Plate", middle);
  auto& picture = Kit::Add<engine::Picture>(
      item, "Preview", {.Top = ItemMargin + 2, .Width = PictureSize - 4, .Height = PictureSize - 4});
  picture.KeepAspect = true;
  picture.Object().SetActive(false);
  // The top is 8 + 72 - 24 = 56, so the icon spans 56 to 104 around the frame's middle at 80.
  const Place centre{.Top = ItemMargin + PictureSize / 2 - 24, .Width = 48, .Height = 48};
  engine::SceneObject& noPreview = Kit::Icon(item, "Plan", centre, Look::Line).Object();
  Kit::Text(item, {}, {.Left = ItemMargin, .Right = ItemMargin, .Bottom = 2, .Height = 38},
            {.Size = 13, .Align = engine::TextAlign::Centre})
      .SetText(data->Name);

  engine::SceneObject& mark = Kit::Plate(item, "Focus", Place::Whole()).Object();
  mark.SetActive(false);
  _items.push_back({data, &picture, &noPreview, &mark});
}

void FileBrowserUI::OnBrowserItemClick(const Ref<FileData>& data) {
  _fileNameInput->SetText(data->Name);
  _fileNameInput->SetFocused(true);
}

// Returns the character to insert, or 0 to drop it.
char32_t FileBrowserUI::OnFileNameValidate(char32_t added) {
  if (IsAllowedInNames(added)) return added;
  _invalidSymbolPanel->Flash();
  return 0;
}

void FileBrowserUI::AddFileName() {
  Kit::Text(Object(), "Name", {.Left = 0, .Top = 0, .Width = CaptionWidth, .Height = Look::Row},
            {.Size = 13, .Colour = Look::Muted});
  _fileNameInput = &Kit::TextField(Object(), {.Left = CaptionWidth, .Right = 0, .Top = 0, .Height = Look::Row});
  _fileNameInput->Changed.Add([this] {
    // Compares with `FileName` and not with the raw text, so "Plan " still marks a listed "Plan".
    for (const Item& each : _items) each.Mark->SetActive(each.Data->Name == FileName());
    if (_owner) _owner->OnFileNameInputChanged(FileName());
  });

  _fileNameInput->Submitted.Add([this] { Confirm(); });

  const Place below{.Left = CaptionWidth, .Right = 0, .Top = Look::Row + 4, .Height = 20};
  _invalidSymbolPanel = &Warning::Build(Object(), "This character can't be used here.", below);
}

// The owner is looked up at the click, so buttons that are made once serve whichever page is
// current.
engine::Button& FileBrowserUI::AddButton(const char* name, Kit::ButtonKind kind, const Place& place,
                                         void (Owner::*answer)()) {
  return Kit::TextButton(Object(), name, kind, place, [this, answer] { ((*_owner).*answer)(); });
}

void FileBrowserUI::AddButtons() {
  using Kind = Kit::ButtonKind;
  constexpr int second = Look::FormButtonWidth + Look::Gap;
  const Place left{.Left = 0, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight};
  const Place nextToLeft{.Left = second, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight};
  const Place right{.Right = 0, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight};
  const Place nextToRight{
      .Right = second, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight};
  // The browser opens this dialog itself; the owner hears of it only once a name is confirmed.
  _renameButton = &Kit::TextButton(Object(), "Rename", Kind::Plain, left, [this] { ShowRenameDialog(); });
  _deleteButton = &AddButton("Delete", Kind::Plain, nextToLeft, &Owner::OnDeleteButtonClick);
  AddButton("Cancel", Kind::Plain, nextToRight, &Owner::OnCancelButtonClick);
  _saveButton = &AddButton("Save", Kind::Primary, right, &Owner::OnSaveButtonClick);
  _openButton = &AddButton("Open", Kind::Primary, right, &Owner::OpenFile);
}

// Adds an inactive panel that covers the whole browser and blocks the pointer.
engine::SceneObject& FileBrowserUI::AddCover(const char* name) {
  engine::Widget& cover = Kit::Add(Object(), name, Place::Whole());
  cover.Depth = CoverDepth;
  Kit::Background(cover.Object());
  cover.Object().SetActive(false);
  return cover.Object();
}

void FileBrowserUI::AddRenameDialog() {
  constexpr int Width = 2 * Look::FormButtonWidth + Look::Gap, Top = 200;
  engine::SceneObject& cover = AddCover("RenamePanel");
  _renamePanel = &cover;
  engine::SceneObject& box = Kit::Add(cover, "Box", {.Top = Top, .Width = Width, .Height = 120}).Object();
  Kit::Text(box, "Rename", {.Left = 0, .Right = 0, .Top = 0, .Height = Look::Row}, {.Size = 16, .Strong = true});
  _renameInput = &Kit::TextField(box, {.Left = 0, .Right = 0, .Top = Look::RowPitch, .Height = Look::Row});
  // Doesn't close the dialog: the owner does so when it accepts the name, so a rejected one can be
  // corrected.
  const auto confirm = [this] { _owner->OnRenameConfirmed(std::string(Trim(_renameInput->Text()))); };
  _renameInput->Submitted.Add(confirm);
  Kit::TextButton(box, "Cancel", Kit::ButtonKind::Plain,
                  {.Left = 0, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight},
                  [this] { HideRenameDialog(); });
  Kit::TextButton(box, "Rename", Kit::ButtonKind::Primary,
                  {.Right = 0, .Bottom = 0, .Width = Look::FormButtonWidth, .Height = Look::FormButtonHeight}, confirm);
}

FileBrowserUI& FileBrowserUI::Build(engine::SceneObject& parent, const Place& place) {
  engine::SceneObject& object = Kit::Add(parent, "FileBrowser", place).Object();
  object.SetActive(false);
  FileBrowserUI& browser = object.Add<FileBrowserUI>();
  browser.AddFileName();
  browser._list =
      &Kit::ScrollArea(object, {.Left = 0, .Right = 0, .Top = ListTop, .Bottom = Look::FormButtonHeight + ItemGap});
  browser._emptyListHint = &Kit::Text(object, "No projects here yet", {.Left = 0, .Right = 0, .Height = Look::Row},
                                      {.Colour = Look::Muted, .Align = engine::TextAlign::Centre})
                                .Object();
  browser.AddButtons();
  browser.AddRenameDialog();
  engine::SceneObject& busy = browser.AddCover("ProcessPanel");
  browser._processPanel = &busy;
  browser._processText = &Kit::Text(busy, {}, {.Left = 0, .Right = 0, .Height = Look::Row},
                                    {.Size = 16, .Align = engine::TextAlign::Centre});

  // Runs after both fields are made, since it dereferences them.
  for (const auto& input : {browser._fileNameInput, browser._renameInput})
    input->Filter = [&browser](const std::string& name, int, char32_t added) {
      // A full field drops the character without the warning, as the character is not to blame.
      // size() counts bytes, so in UTF-8 a Cyrillic letter uses up two.
      return name.size() < engine::Files::LongestName ? browser.OnFileNameValidate(added) : 0;
    };
  return browser;
}

}  // namespace tessor
