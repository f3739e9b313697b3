/*
 * Builds the rows of the side browser's header and turns what the user types or picks there into a
 * list of filters. Build makes the maker and series rows once, while
 * UpdateSidebrowserHeaderAndFilters replaces the filter rows for a given tab and its items. A
 * change in a field goes to OnSearchTermChanged, which updates the active filters, refills the
 * drop-downs and then passes the filters on through OnFilteringChanged. Code that shows, hides,
 * adds or removes a row must call Layout afterwards, since the header's height depends on the
 * number of active rows.
 */
#include "frontend/ui/sidebrowser/SidebrowserHeaderUI.h"

#include <algorithm>
#include <span>

#include "frontend/ui/kit/Kit.h"

namespace tessor {

namespace {

using engine::SceneObject;

constexpr int Width = 232, HeaderMargin = 8, FieldHeight = 28;
// A field of 28 placed 2 below the top of a row of 32 leaves 2 free below it as well.
constexpr Place Field{.Left = HeaderMargin, .Right = HeaderMargin, .Top = 2, .Height = FieldHeight};
// The icon takes up 6 + 18 = 24 at the right end, so texts beside it end 26 before the edge.
constexpr Place AtEnd{.Right = 6, .Width = 18, .Height = 18};

SceneObject& AddRow(SceneObject& header, const std::string& name, const engine::Template& content) {
  return header.AddChild(name, [&](SceneObject& row) {
    Kit::Tie(row.Add<engine::Widget>(),
             {.Width = Width, .Height = SidebrowserHeaderUI::SIDEBROWSER_HEADER_ELEMENT_HEIGHT});
    content(row);
  });
}

// Adds a button that shows the maker's or series' name in `label`, with a drop-down arrow.
engine::Button& AddNameButton(SceneObject& row, const char* sprite, bool isStrong,
                              engine::Alive<engine::Label>& label) {
  engine::Sprite& plate = Kit::Plate(row, sprite, Field);
  engine::Button& button = plate.Object().Add<engine::Button>();
  button.Target = &plate;
  button.Hovered = Look::Ground;
  button.Pressed = Look::AccentPale;
  label =
      &Kit::Text(plate.Object(), {}, {.Left = HeaderMargin, .Right = 26, .Top = 0, .Bottom = 0}, {.Strong = isStrong});
  // The arrow must stay the last child of the plate, because Build finds the maker's indicator as
  // the last child.
  Kit::Icon(plate.Object(), "DropDown", AtEnd, Look::Muted);
  return button;
}

// Adds the cross at the end of a field that clears it, at first inactive.
SceneObject& AddClearButton(SceneObject& field, Kit::Click click) {
  const Place place{.Right = 3, .Width = 24, .Height = 24};
  SceneObject& button = Kit::IconButton(field, "Cross", {}, place, std::move(click)).Object();
  button.Name = "Clear";
  // Only the picture shrinks to 16; the area that takes the click remains 24 wide and high.
  engine::Widget& cross = *button.Get<SpriteColorToggle>()->TargetSprite;
  cross.Width = cross.Height = 16;
  button.SetActive(false);
  return button;
}

}  // namespace

// Switches only the button and its arrow, so the maker's name stays visible when there is nothing
// to choose. The number of rows doesn't change, so no Layout is needed.
void SidebrowserHeaderUI::ShowVendorSelection(bool available) {
  VendorSelectionAvailableButton->SetActive(available);
  _vendorSelectionAvailableIndicator->SetActive(available);
}

void SidebrowserHeaderUI::ShowSeriesSelection(bool available) {
  // The button sits on a plate inside the row, so its object's parent is the whole series row.
  FixedSeriesButton->Object().Parent()->SetActive(available);
  Layout();
}

void SidebrowserHeaderUI::Clear() {
  VendorName->SetText({});
  RemoveFilters();
  ShowVendorSelection(false);
  ShowSeriesSelection(false);
}

// Doesn't raise OnFilteringChanged, so a listener isn't told that the filters are gone.
// `_dropdowns` refers to lists inside the destroyed rows and has to be emptied along with them.
void SidebrowserHeaderUI::RemoveFilters() {
  for (const auto& object : _spawnedFilteringObjects) object->Destroy();
  _spawnedFilteringObjects.clear();
  _dropdowns.clear();
  _currentFilters.clear();
  Layout();
}

void SidebrowserHeaderUI::UpdateSidebrowserHeaderAndFilters(bool drawFixedHeader, UiTab tab, const Items& items) {
  ShowSeriesSelection(drawFixedHeader);
  // The items must be stored before the rows are added, because AddDropdown takes its values from
  // them.
  _currentItems.clear();
  for (const Ref<SidebrowserItem>& entry : items) _currentItems.push_back(entry->Item);

  RemoveFilters();
  const SidebrowserTabFilterCollection& filters = GetFilters(tab);
  const auto addRow = [this](const std::string& name, const engine::Template& content) {
    _spawnedFilteringObjects.push_back(&AddRow(Object(), name, content));
  };
  if (filters.ContainsSearchField) addRow("Search", [this](SceneObject& row) { AddSearchField(row); });
  for (const SidebrowserTabFilter& filter : filters.Filters)
    if (filter.DisplayType == SidebrowserDisplayFilterType::Dropdown)
      addRow(filter.FilterNameLocalizationKey, [&](SceneObject& row) { AddDropdown(row, filter); });
  Layout();
}

void SidebrowserHeaderUI::AddSearchField(SceneObject& row) {
  engine::TextInput& input = Kit::TextField(row, Field, "Search");
  SceneObject& icon = Kit::Icon(input.Object(), "Search", AtEnd, Look::Muted).Object();
  const auto giveUp = [&input] { input.SetText({}); };
  SceneObject& clear = AddClearButton(input.Object(), giveUp);
  // Ends the typed text 28 before the right edge, clear of the search icon (6 + 18 = 24) and of
  // the cross (3 + 24 = 27).
  input.Display->Right.Offset = -FieldHeight;
  input.Cancelled.Add(giveUp);
  // Submitting only gives up the focus, as the filter already follows each change of the text.
  input.Submitted.Add([&input] { input.SetFocused(false); });
  // The icon and the cross share one place, so exactly one of them is shown.
  input.Changed.Add([this, &input, &icon, &clear] {
    clear.SetActive(!input.Text().empty());
    icon.SetActive(input.Text().empty());
    OnSearchTermChanged({SearchIndexTarget(), input.Text(), false});
  });
}

void SidebrowserHeaderUI::AddDropdown(SceneObject& row, const SidebrowserTabFilter& filter) {
  UIPopupListWithScrollView& list = Kit::Choice(row, Field, CreateFilteringData(_currentItems, filter.FilterTarget));
  const Place inside{.Left = HeaderMargin, .Right = 26, .Top = 0, .Bottom = 0};
  SceneObject& name =
      Kit::Text(list.Object(), filter.FilterNameLocalizationKey, inside, {.Colour = Look::Muted}).Object();
  SceneObject& arrow = list.Object().Get<SpriteColorToggle>()->TargetSprite->Object();
  SceneObject& clear = AddClearButton(list.Object(), [&list] {
    list.Close();
    list.SetValue({});
    list.OnChange.Raise();  // SetValue doesn't raise OnChange for an empty value
  });
  // The filter's name serves as a placeholder and is shown only while nothing is chosen. `target`
  // is copied because the handler outlives this call. An unset list passes an empty text, which
  // makes OnSearchTermChanged drop the filter.
  list.OnChange.Add([this, &list, &name, &arrow, &clear, target = filter.FilterTarget] {
    const bool chosen = list.Value().has_value();
    name.SetActive(!chosen);
    arrow.SetActive(!chosen);
    clear.SetActive(chosen);
    OnSearchTermChanged({target, list.Value().value_or(""), true});
  });
  _dropdowns.push_back({filter.FilterTarget, filter.ChainFilter, &list});
}

// Keeps at most one filter for each target: the old one is removed first, and an empty value adds
// none in its place. The drop-downs are refilled before the signal, so a listener finds them up to
// date.
void SidebrowserHeaderUI::OnSearchTermChanged(const FilterSelection& changed) {
  std::erase_if(_currentFilters, [&](const auto& filter) { return filter.FilterTarget == changed.FilterTarget; });
  if (!changed.Data.empty()) _currentFilters.push_back(changed);
  UpdateDropdowns();
  OnFilteringChanged.Raise(_currentFilters);
}

// Refills the drop-downs, from the first one with ChainFilter on, with the values of the items that pass the other
// drop-downs' filters. A drop-down's own filter is left out, so that the user can change its value without clearing it
// first.
void SidebrowserHeaderUI::UpdateDropdowns() {
  // If no drop-down has ChainFilter set, this is the end of the list and the loop does nothing.
  // The order of `_dropdowns` is that of the rows.
  const auto firstChained = std::ranges::find(_dropdowns, true, &Dropdown::ChainFilter);
  for (const Dropdown& dropdown : std::span(firstChained, _dropdowns.end())) {
    std::vector<FilterSelection> others = _currentFilters;
    // The search field's filter isn't strict, so its text never narrows the drop-downs. With a
    // size and a colour chosen, the size list follows the colour, the colour list follows the
    // size, and the surface list follows both.
    std::erase_if(others,
                  [&](const auto& each) { return !each.IsStrictFilter || each.FilterTarget == dropdown.FilterTarget; });
    // Starts from all items each time, so values come back when another filter is cleared.
    std::vector<Ref<ICatalogItem>> candidates = _currentItems;
    std::erase_if(candidates, [&](const Ref<ICatalogItem>& item) { return !ItemPassesFilters(*item, others); });
    dropdown.List->Items = CreateFilteringData(candidates, dropdown.FilterTarget);
  }
}

// Hidden rows take no height: the maker, a search field and three drop-downs make 5 * 32 = 160,
// and the series row raises that to 192.
void SidebrowserHeaderUI::Layout() {
  const auto shown = std::ranges::count_if(Object().Children(), &SceneObject::Active);
  engine::Widget& header = *Object().Get<engine::Widget>();
  header.Height = float(shown * SIDEBROWSER_HEADER_ELEMENT_HEIGHT);
  header.ApplyAnchors();
  Object().Get<engine::Grid>()->Layout();
}

SidebrowserHeaderUI& SidebrowserHeaderUI::Build(SceneObject& browser) {
  // One row's height is enough at first, because the series row starts hidden.
  const Place top{.Left = 0, .Top = HeaderMargin, .Width = Width, .Height = SIDEBROWSER_HEADER_ELEMENT_HEIGHT};
  SceneObject& header = Kit::Add(browser, "SidebrowserHeader", top).Object();
  SidebrowserHeaderUI& ui = header.Add<SidebrowserHeaderUI>();
  header.Add<engine::Grid>();
  AddRow(header, "Maker", [&](SceneObject& row) {
    ui.VendorSelectionAvailableButton = &AddNameButton(row, "Solid", true, ui.VendorName);
    ui._vendorSelectionAvailableIndicator = ui.VendorSelectionAvailableButton->Object().Children().back();
    ui._vendorSelectionAvailableIndicator->Name = "Other makers";
  });
  AddRow(header, "Series", [&](SceneObject& row) {
    ui.FixedSeriesButton = &AddNameButton(row, "Plate", false, ui.FixedSeriesName);
  }).SetActive(false);
  return ui;
}

}  // namespace tessor
