/*
 * Builds the head of the side browser: rows for the maker and the series, then a search field and
 * dropdowns that suit the current tab. A new tab or item list destroys the filter rows and builds
 * them again. Each change in a filter row goes through OnSearchTermChanged, which updates the list
 * of current filters, narrows the dropdowns and then raises OnFilteringChanged with the whole
 * list. The header's height follows the number of active rows, so Layout has to run after rows are
 * added or hidden.
 */
#include "frontend/ui/SidebrowserHeaderUI.h"

#include <algorithm>

#include "frontend/ui/Kit.h"

namespace tessor {

namespace {

using engine::SceneObject;

// Width equals the side browser's column in MainUi.cpp, also 232; the two have to change together.
constexpr int Width = 232, Margin = 8, FieldHeight = 28;
constexpr Place Field{.Left = Margin, .Right = Margin, .Top = 2, .Height = FieldHeight};
constexpr Place AtEnd{.Right = 6, .Width = 16, .Height = 16};

SceneObject& AddRow(SceneObject& header, const std::string& name, const engine::Template& content) {
  return header.AddChild(name, [&](SceneObject& row) {
    Kit::Tie(row.Add<engine::Widget>(),
             {.Width = Width, .Height = SidebrowserHeaderUI::SIDEBROWSER_HEADER_ELEMENT_HEIGHT});
    content(row);
  });
}

// A name with a mark that others can be chosen.
engine::Button& AddNameButton(SceneObject& row, const char* sprite, bool isStrong,
                              engine::Alive<engine::Label>& label) {
  engine::Sprite& plate = Kit::Plate(row, sprite, Field);
  engine::Button& button = plate.Object().Add<engine::Button>();
  button.Target = &plate;
  button.Hovered = Look::Ground;
  button.Pressed = Look::AccentPale;
  // The 26 kept free at the right hold the mark, 6 + 16 = 22, and a gap of 4.
  label = &Kit::Text(plate.Object(), {}, {.Left = Margin, .Right = 26, .Top = 0, .Bottom = 0}, {.Strong = isStrong});
  Kit::Icon(plate.Object(), "DropDown", AtEnd, Look::Muted).Object().Name = "Chevron";
  return button;
}

// A cross at the end of a field, which empties it.
engine::Button& AddClearButton(SceneObject& field, Kit::Click click) {
  engine::Sprite& cross = Kit::Icon(field, "Cross", AtEnd, Look::Muted);
  // Puts the cross in front of the field it lies on, which takes clicks too.
  cross.Depth = 1;
  engine::Button& button = cross.Object().Add<engine::Button>();
  button.Target = &cross;
  button.Rest = Look::Muted;
  button.Hovered = button.Pressed = Look::Text;
  button.Clicked.Add(std::move(click));
  cross.Object().SetActive(false);
  return button;
}

}  // namespace

void SidebrowserHeaderUI::ShowVendorSelection(bool available) {
  // Only the button component is switched, not its object, so the maker's name stays visible when
  // there is nothing to choose. The chevron is found by the name that AddNameButton gives it.
  VendorSelectionAvailableButton->SetActive(available);
  for (SceneObject* child : VendorSelectionAvailableButton->Object().Children())
    if (child->Name == "Chevron") child->SetActive(available);
}

void SidebrowserHeaderUI::UpdateSidebrowserHeaderAndFilters(bool drawFixedHeader, UiTab tab, const Items& items) {
  // The button sits on a plate inside its row; hiding the parent removes the whole row.
  FixedSeriesButton->Object().Parent()->SetActive(drawFixedHeader);
  // The items have to be replaced before the rows are built, because AddDropdown takes its choices
  // from them.
  _currentItems.clear();
  for (const Ref<SidebrowserItem>& entry : items) _currentItems.push_back(entry->Item);

  for (const auto& object : _spawnedFilteringObjects) object->Destroy();
  _spawnedFilteringObjects.clear();
  // These entries point to lists inside the rows just destroyed, so they have to go too. The
  // chosen filters are dropped as well: a rebuilt header starts with none.
  _dropdowns.clear();
  _currentFilters.clear();
  const SidebrowserTabFilterCollection& filters = GetFilters(tab);
  const auto addRow = [this](const std::string& name, const engine::Template& content) {
    _spawnedFilteringObjects.push_back(&AddRow(Object(), name, content));
  };
  if (filters.ContainsSearchField) addRow("Search", [this](SceneObject& row) { AddSearchField(row); });
  for (const SidebrowserTabFilter& filter : filters.Filters)
    addRow(filter.Name, [&](SceneObject& row) { AddDropdown(row, filter); });
  Layout();
}

void SidebrowserHeaderUI::AddSearchField(SceneObject& row) {
  engine::TextInput& input = Kit::TextField(row, Field, "Search");
  SceneObject& icon = Kit::Icon(input.Object(), "Search", AtEnd, Look::Muted).Object();
  // The cross and the magnifier share one place, and the handler below shows one of them at a
  // time. The cross only empties the text and relies on that handler for the rest.
  SceneObject& clear = AddClearButton(input.Object(), [&input] { input.SetText({}); }).Object();
  input.Changed.Add([this, &input, &icon, &clear] {
    clear.SetActive(!input.Text().empty());
    icon.SetActive(input.Text().empty());
    OnSearchTermChanged({SearchIndexOf, input.Text(), false});
  });
}

void SidebrowserHeaderUI::AddDropdown(SceneObject& row, const SidebrowserTabFilter& filter) {
  UIPopupListWithScrollView& list = Kit::Choice(row, Field, CreateFilteringData(_currentItems, filter.FilterTarget));
  SceneObject& name = Kit::Text(list.Object(), filter.Name, {.Left = Margin, .Right = 26, .Top = 0, .Bottom = 0},
                                {.Colour = Look::Muted})
                          .Object();
  // The target is copied, since these handlers outlive the call and `filter` is only a reference.
  // A list without a value sends an empty text, which removes its filter.
  const auto tell = [this, &list, target = filter.FilterTarget] {
    OnSearchTermChanged({target, list.Value().value_or(""), true});
  };
  // Clearing a list isn't told by itself.
  SceneObject& clear = AddClearButton(list.Object(), [&list, &name, tell] {
                         list.SetValue({});
                         name.SetActive(true);
                         tell();
                       }).Object();
  // The cross hides itself in a second handler, because `clear` doesn't exist yet while the first
  // one is being made.
  clear.Get<engine::Button>()->Clicked.Add([&clear] { clear.SetActive(false); });
  list.OnChange.Add([&name, &clear, tell] {
    name.SetActive(false);
    clear.SetActive(true);
    tell();
  });
  _dropdowns.push_back({filter.FilterTarget, &list});
}

void SidebrowserHeaderUI::OnSearchTermChanged(const FilterSelection& changed) {
  // There is one filter per target. Choosing A and then B for the same target leaves only B, now
  // last in the list; an empty text leaves none.
  std::erase_if(_currentFilters, [&](const auto& filter) { return filter.FilterTarget == changed.FilterTarget; });
  if (!changed.Data.empty()) _currentFilters.push_back(changed);
  UpdateDropdowns();
  OnFilteringChanged.Raise(_currentFilters);
}

// Each offers only what goes with the others' values.
void SidebrowserHeaderUI::UpdateDropdowns() {
  // A single list has no others to follow and keeps the choices from all items.
  if (_dropdowns.size() < 2) return;
  std::vector<FilterSelection> chosen = _currentFilters;
  // Text searches aren't strict, so typing in the search field doesn't narrow the lists. An item
  // stays a candidate if it passes all the strict filters at once.
  std::erase_if(chosen, [](const FilterSelection& filter) { return !filter.IsStrictFilter; });
  std::vector<Ref<ICatalogItem>> candidates = _currentItems;
  std::erase_if(candidates, [&](const Ref<ICatalogItem>& item) { return !ItemPassesFilters(*item, chosen); });
  for (const auto& [target, list] : _dropdowns) list->Items = CreateFilteringData(candidates, target);
}

void SidebrowserHeaderUI::Layout() {
  // Inactive rows take up no height: maker, search and two dropdowns make four rows, and a visible
  // series row makes five.
  const auto shown = std::ranges::count_if(Object().Children(), &SceneObject::Active);
  engine::Widget& header = *Object().Get<engine::Widget>();
  header.Height = float(shown * SIDEBROWSER_HEADER_ELEMENT_HEIGHT);
  // Applies the new height before the grid arranges the rows within it.
  header.ApplyAnchors();
  Object().Get<engine::Grid>()->Layout();
}

SidebrowserHeaderUI& SidebrowserHeaderUI::Build(SceneObject& browser) {
  const Place top{.Left = 0, .Top = 0, .Width = Width, .Height = SIDEBROWSER_HEADER_ELEMENT_HEIGHT};
  SceneObject& header = Kit::Add(browser, "SidebrowserHeader", top).Object();
  SidebrowserHeaderUI& ui = header.Add<SidebrowserHeaderUI>();
  header.Add<engine::Grid>();
  AddRow(header, "Maker", [&](SceneObject& row) {
    ui.VendorSelectionAvailableButton = &AddNameButton(row, "Solid", true, ui.VendorName);
  });
  // The series row starts hidden, which fits the header's initial height of one row.
  AddRow(header, "Series", [&](SceneObject& row) {
    ui.FixedSeriesButton = &AddNameButton(row, "Plate", false, ui.FixedSeriesName);
  }).SetActive(false);
  return ui;
}

}  // namespace tessor
