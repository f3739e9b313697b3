#include "frontend/ui/MainUi.h"

#include "frontend/ui/dialogs/DebugUI.h"
#include "frontend/ui/dialogs/DebugWindow.h"
#include "frontend/ui/dialogs/DocumentImageAttachmentsUI.h"
#include "frontend/ui/dialogs/Egg.h"
#include "frontend/ui/dialogs/GenericAttachmentsUI.h"
#include "frontend/ui/dialogs/SettingsUI.h"
#include "frontend/ui/kit/Anchoring.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/kit/SafeArea.h"
#include "frontend/ui/menus/BottomMenuUI.h"
#include "frontend/ui/menus/HelpUI.h"
#include "frontend/ui/menus/InputSelector.h"
#include "frontend/ui/menus/LeftPanelUI.h"
#include "frontend/ui/menus/TopMenuUI.h"
#include "frontend/ui/menus/ViewChangeUI.h"
#include "frontend/ui/panel/LengthInputWidget.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/parameters/RightPanelUI.h"
#include "frontend/ui/sidebrowser/Sidebrowser.h"
#include "frontend/ui/storage/SaveOpenUI.h"

namespace tessor {
namespace {

using engine::SceneObject;
using engine::Widget;

constexpr int RailWidth = 64, SidebrowserWidth = 232, PageWidth = 272;
constexpr int HandleWidth = 20, SideDepth = 2;
// The side browser slides away behind the rail, the column of tabs at the left. The browser's scroll bar and overlays
// have depths up to SideDepth + 2, so the rail must lie in front of that to hide them too.
constexpr int RailDepth = SideDepth + 3;

// Builds the bars, the side panels and the work area. MainUI is inactive meanwhile, so no hook runs before all exist.
class Frame {
 public:
  explicit Frame(SceneObject& mainUI) : _mainUI(mainUI) {
    _top = &AddBar("TopPanel", {.Left = 0, .Right = 0, .Top = 0, .Height = Look::Bar});
    _bottom = &AddBar("BottomPanel", {.Left = 0, .Right = 0, .Bottom = 0, .Height = Look::Bar});
    _left = &AddSide("LeftPanel", {&mainUI, 0, 0}, {&mainUI, 0, RailWidth}, RailDepth);
    _sidebrowser =
        &AddSide("Sidebrowser", {&_left->Object(), 1, 0}, {&_left->Object(), 1, SidebrowserWidth}, SideDepth);
    _right = &AddSide("RightPanel", {&mainUI, 1, -PageWidth}, {&mainUI, 1, 0}, SideDepth);
    _workArea = &AddSide("WorkArea", {&_sidebrowser->Object(), 1, 0}, {&_right->Object(), 0, 0}, 0);
  }

  void Fill(SceneObject& root) {
    TopMenuUI& menu = TopMenuUI::Build(_top->Object(), _workArea->Object());
    ViewChangeUI& views = ViewChangeUI::Build(_top->Object(), _workArea->Object());
    BottomMenuUI::Build(AddBottomRow(), _workArea->Object());
    InputSelector::Build(_workArea->Object());
    Egg::Build(_workArea->Object());
    root.Get<UiHelper>()->DragAndDropHelpArrow = &DragAndDropHelpArrow::Build(_workArea->Object());

    SceneObject& rail = AddContent(*_left, {.Right = 0, .Top = 0, .Bottom = 0, .Width = RailWidth}, Look::Rail);
    LeftPanelUI::Build(rail);
    SceneObject& browser =
        AddContent(*_sidebrowser, {.Right = 0, .Top = 0, .Bottom = 0, .Width = SidebrowserWidth}, Look::White);
    Sidebrowser& sidebrowser = Sidebrowser::Build(browser, _workArea->Object());
    ManufacturerSeriesPanel& series = sidebrowser.SeriesPanel();
    series.Opened.Add([&views] { views.VendorsSeriesListOpened(); });
    series.Closed.Add([&views] { views.VendorsSeriesListClosed(); });
    Kit::Plate(browser, {}, {.Right = 0, .Top = 0, .Bottom = 0, .Width = 1}, Look::Line);
    SceneObject& pages = AddContent(*_right, {.Left = 0, .Top = 0, .Bottom = 0, .Width = PageWidth}, Look::Ground);
    RightPanelUI& panel = RightPanelUI::Build(pages);
    Kit::Plate(pages, {}, {.Left = 0, .Top = 0, .Bottom = 0, .Width = 1}, Look::Line);

    DraggableSidebar* railHandle = &AddHandle(*_left, DraggableSidebar::Side::Right, {.Bottom = 0, .Height = 40});
    DraggableSidebar* browserHandle =
        &AddHandle(*_sidebrowser, DraggableSidebar::Side::Right, {.Top = 64, .Height = 64});
    DraggableSidebar* pagesHandle = &AddHandle(*_right, DraggableSidebar::Side::Left, {.Top = 64, .Height = 64});
    menu.Help = &HelpUI::Build(_mainUI, {railHandle, browserHandle, pagesHandle});
    menu.Help->Opening.Add([&sidebrowser] { sidebrowser.OnManufacturerSeriesPanelCloseButtonClick(); });
    menu.DocumentAttachmentsPanel = &SlidingCard::Build<ProjectNotesUI>(root, "Notes", {480, 372});
    menu.DocumentImageAttachmentsPanel = &SlidingCard::Build<DocumentImageAttachmentsUI>(root, "Photos", {720, 560});
    menu.Object().Get<DebugUI>()->DebugWindow = &SlidingCard::Build<DebugWindow>(root, "Debug", {680, 600});
    menu.SaveOpenUI = &SlidingCard::Build<SaveOpenUI>(root, "UI_SAVE_TITLE", {960, 640});
    menu.SettingsPanel = &SlidingCard::Build<SettingsUI>(root, "Settings", {640, 492});
    panel.GenericObjectAttachmentsPanel = &SlidingCard::Build<ObjectNotesUI>(root, "Notes", {480, 252});
  }

 private:
  Widget& AddBar(const char* name, const Place& place) {
    Widget& bar = Kit::Add(_mainUI, name, place);
    Kit::Background(bar.Object());
    const Place line = place.Top ? Place{.Left = 0, .Right = 0, .Bottom = 0, .Height = 1}
                                 : Place{.Left = 0, .Right = 0, .Top = 0, .Height = 1};
    Kit::Plate(bar.Object(), {}, line, Look::Line);
    return bar;
  }

  // Adds a column that reaches from the top bar to the bottom bar.
  Widget& AddSide(const char* name, const engine::Edge& left, const engine::Edge& right, int depth) {
    Widget& side = Kit::Add(_mainUI, name, {});
    side.Left = left;
    side.Right = right;
    side.Bottom = {&_bottom->Object(), 1, 0};
    side.Top = {&_top->Object(), 0, 0};
    side.Width = float(right.Offset - left.Offset);
    side.Depth = depth;
    return side;
  }

  // The content keeps its width and is anchored to one edge of `side`, so that it slides away instead of being
  // squeezed.
  SceneObject& AddContent(Widget& side, const Place& place, const Float4& colour) {
    SceneObject& content = Kit::Add(side.Object(), "Content", place).Object();
    Kit::Background(content, colour);
    return content;
  }

  // Adds the handle that collapses `panel`, just outside the panel's edge `side`.
  DraggableSidebar& AddHandle(Widget& panel, DraggableSidebar::Side side, Place place) {
    place.Width = HandleWidth;
    engine::Sprite& handle = Kit::Plate(panel.Object(), "Plate", place);
    handle.Object().Name = "Handle";
    handle.TakesPointer = true;
    const bool right = side == DraggableSidebar::Side::Right;
    handle.Left = {&panel.Object(), right ? 1.0f : 0.0f, right ? 0 : -HandleWidth};
    return DraggableSidebar::Build(handle.Object(), panel, side);
  }

  // The row for the bottom bar's buttons spans only the width of the work area.
  SceneObject& AddBottomRow() {
    Widget& row = Kit::Add(_bottom->Object(), "BottomRow", Place::Whole());
    row.Left = {&_sidebrowser->Object(), 1, 0};
    row.Right = {&_right->Object(), 0, 0};
    return row.Object();
  }

  SceneObject& _mainUI;
  Widget *_top, *_bottom, *_left, *_sidebrowser, *_right, *_workArea;
};

}  // namespace

void BuildMainUi(SceneObject& root) {
  Kit::BuildRoot(root);
  root.Add<UIWidgetIterator>();
  root.Add<UIAnchorHelper>();
  UiHelper& helper = root.Add<UiHelper>();
  SceneObject& mainUI = Kit::Add(root, "MainUI", Place::Whole()).Object();
  mainUI.SetActive(false);
  Frame(mainUI).Fill(root);
  // All panels are anchored to MainUI, so only MainUI has to be kept inside the screen's safe area.
  root.Add<UISafeAreaHelper>().SafeAreaAppliedComponents = {{mainUI.Get<Widget>(), UISafeAreaHelper::InsideSafeArea()}};
  helper.MainUI = &mainUI;
  helper.LengthInputWidgetObject = &LengthInputWidget::Build(root);
  helper.MessageBoxUI = &MessageBox::Build(root);
  helper.LoadingUI = &LoadingWindow::Build(root);
}

}  // namespace tessor
