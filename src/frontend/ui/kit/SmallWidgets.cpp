/*
 * Small behaviours for scene objects: one hides its target after a delay, one resamples a
 * picture's texture to its size on the screen, and one opens the clicked link of a label.
 */
#include "frontend/ui/kit/SmallWidgets.h"

#include "engine/App.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace tessor {

void TimedObjectEnabler::OnEnabled() {
  if (StartsOnActivation) StartTimeframe();
}

void TimedObjectEnabler::StartTimeframe() {
  // Without this, the routine of an earlier call would go on and hide the target before the new
  // time is over.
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

void DynamicTextureScaler::ScaleToCurrentResolution() {
  engine::Picture& picture = *Object().Get<engine::Picture>();
  const float unitsPerPixel = Object().Above<engine::UiRoot>()->UnitsPerPixel();
  // The size in pixels is cut to a whole number before it is multiplied: 100.6 becomes 100, which
  // a multiplier of 2 makes 200.
  const int width = int(picture.Width / unitsPerPixel) * ScalingMultipier;
  const int height = int(picture.Height / unitsPerPixel) * ScalingMultipier;
  if (picture.Texture && width > 0 && height > 0) picture.Texture = picture.Texture->Resized(width, height);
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
