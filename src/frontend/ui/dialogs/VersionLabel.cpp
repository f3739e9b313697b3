/*
 * Sets the text of the label on the same object to one of three lines, starting again from the
 * program's version whenever it is enabled.
 */
#include "frontend/ui/dialogs/VersionLabel.h"

#include "engine/App.h"
#include "engine/ui/Label.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

std::string ProgramVersion() {
  const engine::AppSetup& setup = engine::App::Current().Setup();
  const std::string version = "Version: " + setup.Version;
  return setup.Build.empty() ? version : version + " (" + setup.Build + ")";
}

}  // namespace

void VersionLabel::OnEnabled() {
  _displayId = 0;
  Show();
}

void VersionLabel::OnClick() {
  // Runs 0, 1, 2, 0; the 3 must match the number of lines in Show.
  _displayId = (_displayId + 1) % 3;
  Show();
}

void VersionLabel::Show() const {
  const std::string lines[] = {ProgramVersion(), "Quillon core: " + Settings::CoreVersion,
                               "OZL fingerprint: " + Settings::DocumentFormatId.ToString()};
  Object().Get<engine::Label>()->SetText(lines[_displayId]);
}

}  // namespace tessor
