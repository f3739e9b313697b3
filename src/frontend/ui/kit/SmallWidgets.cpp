#include "frontend/ui/kit/SmallWidgets.h"

#include "engine/App.h"
#include "engine/ui/Label.h"

namespace tessor {

void TimedObjectEnabler::OnEnabled() {
  if (StartsOnActivation) StartTimeframe();
}

void TimedObjectEnabler::StartTimeframe() {
  StopRoutines();
  Target->SetActive(true);
  Run(HideLater());
}

void TimedObjectEnabler::StopTimeframe() {
  StopRoutines();
  if (Target) Target->SetActive(false);
}

Routine TimedObjectEnabler::HideLater() {
  co_await Wait::Seconds(EnabledTimeframe);
  Target->SetActive(false);
}

void ClickableLink::OnCreated() {
  engine::Label& label = *Object().Get<engine::Label>();
  label.Links = label.TakesPointer = true;
}

void ClickableLink::OnClick() {
  engine::App& app = engine::App::Current();
  const std::string address = Object().Get<engine::Label>()->LinkAt(app.Pointer.LastPress());
  engine::Log(engine::LogLevel::Info, "on: Clicked" + address);
  if (!address.empty()) app.OpenInBrowser(address);
}

}  // namespace tessor
