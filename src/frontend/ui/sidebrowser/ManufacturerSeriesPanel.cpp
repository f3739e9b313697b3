/*
 * Shows one list at a time in a panel over the work area and tells listeners when it opens and
 * closes. Build makes the panel and a cover once, both hidden; Show fills in a fresh list and
 * Close destroys it, each switching panel and cover together. The active state of the panel's
 * object serves as the open flag, and _rows keeps the plates of the present list for Select to
 * colour.
 */
#include "frontend/ui/sidebrowser/ManufacturerSeriesPanel.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/ui/Grid.h"
#include "frontend/Frontend.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/UiHelper.h"

namespace tessor {

namespace {

using engine::SceneObject;

constexpr int TitleHeight = 48, Border = 4, PanelDepth = 5, CoverDepth = -1;

}  // namespace

void ManufacturerSeriesPanel::Show(const std::string& title, const std::vector<Entry>& entries,
                                   const Ref<CategoryNode>& selected) {
  // Drops the rows of the previous list. If the panel was open, listeners therefore get Closed
  // before Opened.
  Close();
  Object().SetActive(true);
  _viewCover->SetActive(true);
  _title->SetText(title);
  _list = &_scrollView->Object().AddChild("Entries", [&](SceneObject& list) {
    Kit::Tie(list.Add<engine::Widget>(), {.Left = 0, .Top = 0});
    list.Add<engine::Grid>();
    for (const Entry& entry : entries) AddEntry(list, entry);
  });
  _list->Get<engine::Grid>()->Layout();
  _scrollView->ToStart();
  Select(selected);
  Opened.Raise();
}

void ManufacturerSeriesPanel::AddEntry(SceneObject& list, const Entry& entry) {
  engine::Sprite& plate = Kit::Plate(list, "Solid", {.Width = Width - 2 * Border, .Height = Look::Row});
  Kit::ListEntry(plate, entry.Choose);
  Kit::Text(plate.Object(), {}, {.Left = 8, .Right = 8, .Top = 0, .Bottom = 0}, {.Size = 12}).SetText(entry.Node->Name);
  _rows.push_back({entry.Node, &plate});
}

void ManufacturerSeriesPanel::Select(const Ref<CategoryNode>& node) {
  // A node from another list leaves the highlight alone: when Sidebrowser selects a maker while
  // series are listed, the marked series stays marked.
  if (std::ranges::find(_rows, node, &Row::Node) == _rows.end()) return;
  for (const auto& [each, plate] : _rows)
    plate->Object().Get<engine::Button>()->Rest = plate->Colour = each == node ? Look::AccentPale : Look::White;
}

void ManufacturerSeriesPanel::Close() {
  // A call on a closed panel does nothing, so Closed is raised once for each opening. It is raised
  // last, when the panel is already hidden.
  if (!Object().Active()) return;
  if (_list) _list->Destroy();
  _rows.clear();
  Object().SetActive(false);
  _viewCover->SetActive(false);
  Closed.Raise();
}

void ManufacturerSeriesPanel::OnInput() {
  // Escape is left alone while a widget takes the keys or UiHelper reports a cover.
  const bool isForOther = UiHelper::WidgetTakesKeys() || UiHelper::Covered();
  if (isForOther || !engine::App::Current().Input.WentDown(SDLK_ESCAPE)) return;
  Close();
  UiHelper::Instance().EscapeIsHandled();
}

ManufacturerSeriesPanel& ManufacturerSeriesPanel::Build(SceneObject& workArea) {
  engine::Widget& area =
      Kit::Add(workArea, "ManufacturerSeriesPanel", {.Left = 0, .Top = 0, .Bottom = 0, .Width = Width});
  area.Depth = PanelDepth;
  SceneObject& object = area.Object();
  object.SetActive(false);
  Kit::Background(object);
  Kit::Plate(object, {}, {.Right = 0, .Top = 0, .Bottom = 0, .Width = 1}, Look::Line);

  ManufacturerSeriesPanel& panel = object.Add<ManufacturerSeriesPanel>();
  // The cover is a child of workArea, not of the panel, so hiding the panel does not hide it; Show
  // and Close have to switch it themselves.
  engine::Widget& cover = Kit::Add(workArea, "ViewCover", Place::Whole());
  cover.Depth = CoverDepth;
  panel._viewCover = &cover.Object();
  panel._viewCover->Tag = Frontend::PointerPassesThrough;
  panel._viewCover->SetActive(false);
  panel._viewCover->Add<engine::Button>().Clicked.Add([&panel] { panel.Close(); });
  panel._title =
      &Kit::Text(object, {}, {.Left = 12, .Right = 36, .Top = 0, .Height = TitleHeight}, {.Size = 13, .Strong = true});
  Kit::IconButton(object, "Cross", "UI_MESSAGEBOX_BUTTON_CLOSE", {.Right = 4, .Top = 8, .Width = 32, .Height = 32},
                  [&panel] { panel.Close(); });
  const Place below{.Left = Border, .Right = Border, .Top = TitleHeight, .Bottom = Border};
  panel._scrollView = &Kit::ScrollArea(object, below);
  return panel;
}

}  // namespace tessor
