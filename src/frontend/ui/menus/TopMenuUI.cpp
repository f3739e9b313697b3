/*
 * Lays out the top bar and connects it with the view model. Clicks on the document and undo
 * buttons go out as top strip actions, while events come back to enable undo and redo, show or
 * hide tips and open the save and open pages. The panels opened from the right end are reached
 * through members that Build doesn't set, so they must be assigned before the user can click.
 */
#include "frontend/ui/menus/TopMenuUI.h"

#include <array>

#include "engine/App.h"
#include "engine/ui/Grid.h"
#include "frontend/ui/dialogs/DebugUI.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/menus/HelpUI.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "plugins/LaserMeter.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int MeterIcon = 24, MeterPitch = 32;

// Adds a status icon for each laser meter model; an icon is inactive until its meter is connected.
void AddMeterIcons(engine::SceneObject& bar, int right) {
  const std::array meters{&LaserMeter::Bosch, &LaserMeter::Disto, &LaserMeter::Laserliner};
  // The row is wide enough for all models side by side: three at a pitch of 32 make 96.
  const Place place{.Right = right, .Width = MeterPitch * int(meters.size()), .Height = MeterIcon};
  engine::SceneObject& row = Kit::Add(bar, "Laser meters", place).Object();
  engine::Grid& grid = row.Add<engine::Grid>();
  grid.Cell = {MeterPitch, MeterIcon};
  grid.Columns = 0;
  for (const LaserMeter::Model* meter : meters) {
    engine::SceneObject& icon = Kit::Icon(row, "LaserMeter", {}, Look::Accent).Object();
    // The icons share one picture, so the name taken from the model is what tells them apart and
    // lets the right one be found.
    icon.Name = meter->StatusIcon;
    icon.SetActive(false);
  }
}

}  // namespace

// The tips and the undo and redo buttons are used here without a check, so Build's work on them
// must be done before this runs.
void TopMenuUI::OnCreated() {
  UiProxyWeakEvents& events = Proxy().WeakEvents;
  On(events.Misc.ShowHelpTip, [this](const std::string& localizationKey) {
    _helpTip->Object().SetActive(true);
    _helpTip->SetTipData(localizationKey);
  });
  On(events.Misc.HideHelpTip, [this] { _helpTip->Object().SetActive(false); });
  On(events.TopStrip.UndoButtonStateChangedEvent, [this](bool enabled) { Kit::Enable(*_undoButton, enabled); });
  On(events.TopStrip.RedoButtonStateChangedEvent, [this](bool enabled) { Kit::Enable(*_redoButton, enabled); });
  On(events.Misc.ShowAssignToAllWallsHint, [this] { _applyToAllWallsTip->Show(); });
  // The hint goes away on a change to any tab, whichever it is.
  On(events.LeftPanel.TabChangedEvent, [this](UiTab) { _applyToAllWallsTip->Hide(); });
  On(events.SaveUI.ShowSaveUIEvent, [this](const SaveRoomUICallbacks& page) { SaveOpenUI->InitSaveUI(page); });
  On(events.SaveUI.ShowOpenUIEvent, [this](const OpenRoomUICallbacks& page) { SaveOpenUI->InitOpenUI(page); });
  // Both hide events close the same object, since it serves the save page and the open page.
  On(events.SaveUI.HideSaveUIEvent, [this] { SaveOpenUI->Close(); });
  On(events.SaveUI.HideOpenUIEvent, [this] { SaveOpenUI->Close(); });

  // The events only report changes, so the buttons get their first state from here.
  const TopStripStates& now = Proxy().Properties.State.TopStrip;
  Kit::Enable(*_undoButton, now.CanUndo());
  Kit::Enable(*_redoButton, now.CanRedo());
}

// The dots on the notes and photos buttons are polled each frame, so they follow the document
// without an event.
void TopMenuUI::OnFrame() {
  const AttachmentProperties& attachments = Proxy().Properties.AttachmentProperties;
  _textAttachmentIndicator->SetActive(attachments.DocumentContainsTextAttachments());
  _imageAttachmentIndicator->SetActive(attachments.DocumentContainsImageAttachments());
}

void TopMenuUI::AddButtons(engine::SceneObject& bar) {
  int left = Look::Gap;
  // Places a button at left and moves left on by one pitch, so the order of the calls is the order
  // on the bar. The name also serves as the icon's name.
  const auto add = [&](const char* name, void (TopStripActions::*action)()) {
    const auto click = [this, action] { (Proxy().Actions.TopStrip.*action)(); };
    engine::Button* button = &Kit::IconButton(bar, name, name, {.Left = left, .Top = Look::BarButtonTop}, click);
    left += Look::BarButtonPitch;
    return button;
  };
  add("New", &TopStripActions::OnNewDocumentButtonClick);
  add("Open", &TopStripActions::OnOpenRoomButtonClick);
  add("Save", &TopStripActions::OnSaveRoomButtonClick);
  // The line lies within the gap between Save and Undo, and left then skips the gap and the line's
  // own width.
  Kit::Plate(bar, {}, {.Left = left + 4, .Top = 12, .Width = 1, .Height = 24}, Look::Line);
  left += Look::Gap + 1;
  _undoButton = add("Undo", &TopStripActions::OnButtonUndoClick);
  _redoButton = add("Redo", &TopStripActions::OnButtonRedoClicked);

  // The debug button comes last in the left group, so left isn't moved on after it.
  const Place afterRedo{.Left = left, .Top = Look::BarButtonTop};
  DebugUI& debug = bar.Add<DebugUI>();
  debug.DebugButton =
      &Kit::IconButton(bar, "Bug", "Debug", afterRedo, [&debug] { debug.OnDebugButtonClick(); }).Object();

  // Counts from the bar's right end, so the first button added, Settings, is the outermost.
  int right = Look::Gap;
  const auto addAtEnd = [&](const char* icon, const char* name, Kit::Click click) -> engine::Button& {
    const Place place{.Right = right, .Top = Look::BarButtonTop};
    right += Look::BarButtonPitch;
    return Kit::IconButton(bar, icon, name, place, std::move(click));
  };
  addAtEnd("Settings", "Settings", [this] { SettingsPanel->Open(); });
  addAtEnd("Help", "Help", [this] { Help->HelpButtonClick(); });
  _textAttachmentIndicator = &Kit::AddDot(addAtEnd("Note", "Notes", [this] { DocumentAttachmentsPanel->Open(); }));
  _imageAttachmentIndicator =
      &Kit::AddDot(addAtEnd("Photo", "Photos", [this] { DocumentImageAttachmentsPanel->Open(); }));
  // By now right has passed four buttons, so the meter icons lie to the left of Photos. A button
  // added after this call would overlap them.
  AddMeterIcons(bar, right);
}

TopMenuUI& TopMenuUI::Build(engine::SceneObject& bar, engine::SceneObject& workArea) {
  TopMenuUI& menu = bar.Add<TopMenuUI>();
  menu._helpTip = &HelpTipUI::Build(workArea);
  menu._applyToAllWallsTip = &ApplyToAllWallsTip::Build(workArea);
  menu.AddButtons(bar);
  return menu;
}

}  // namespace tessor
