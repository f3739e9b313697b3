/*
 * Adds and connects the button that centres the selection on its wall, for the pages that want
 * one.
 */
#include "frontend/ui/parameters/ParameterPage.h"

#include "viewmodel/UiProxy.h"

namespace tessor {

engine::Button& ParameterPage::AddCentring(Stack& rows) {
  // With one button in the row, InRow gives it the full 272 - 2 * 16 = 240.
  return Kit::TextButton(rows.Row(), "Centre on wall", Kit::ButtonKind::Plain, InRow(0, 1),
                         [this] { Proxy().Actions.Misc.OnCenterSelectionButtonClick(); });
}

void ParameterPage::ShowsCentring(engine::Button& button) {
  Enables(button, Proxy().WeakEvents.Misc.CenterSelectedObjectButtonStateChanged,
          Proxy().Properties.State.RightPanel.CenterSelectionButtonEnabled());
}

}  // namespace tessor
