/*
 * Fills the troubleshooting dialog from a table that pairs a caption with a function that computes
 * its text. AddContent builds a row for each table entry and must run before the window is
 * enabled; ShowFacts then writes the current texts, and does so again after a switch of back end.
 * The back-end controls share one parent object, which OnEnabled activates only if the catalogues
 * are online. Their handlers dereference Catalogues() without a check and so depend on that.
 */
#include "frontend/ui/dialogs/DebugWindow.h"

#include <sstream>

#include "engine/App.h"
#include "engine/services/HttpRequest.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/ui/panel/UiHelper.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int FactsTop = 64, Margin = 24, FactNameWidth = 180, LineHeight = 22;
constexpr const char* Unknown = "Unknown";  // shown for a fact that the system or the graphics driver doesn't report

// Zero or less counts as not reported: 0 gives "Unknown", 2048 gives "2048 MB".
std::string Megabytes(int count) { return count > 0 ? std::to_string(count) + " MB" : Unknown; }
std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }
std::string TierName(int tier) { return tier <= 1 ? "First" : tier == 2 ? "Second" : "Third"; }

// The address is taken by value so that it lives in the coroutine's frame; a reference to the
// caller's temporary string would dangle after the first suspension. The request's result is not
// read, so a failure goes unreported.
Routine SendAndForget(std::string address) {
  const engine::HttpRequest request(std::move(address), {.TimeoutSeconds = Settings::NetworkTimeout});
  co_await request.Finished();
}

// Searches the scene anew at each call and gives null if it has no selector, which IsOnline
// reports as offline.
CatalogServiceSelector* Catalogues() { return engine::SceneObject::FindFirst<CatalogServiceSelector>(); }
bool IsOnline() { return Catalogues() && Catalogues()->IsOnline(); }

// Value is a plain function pointer, so the lambdas in the table must not capture anything; what
// they need comes from the app argument or from a lookup.
struct Fact {
  const char* Caption;
  std::string (*Value)(const engine::App& app);
};
// The order here is the order of the rows, and _values[i] shows Facts[i]. A new entry needs no
// other change, as AddContent makes its row and ShowFacts fills it.
constexpr Fact Facts[] = {
    {"Catalogues", [](const engine::App&) { return std::string(IsOnline() ? "Online" : "Offline"); }},
    {"Back end", [](const engine::App&) { return Catalogues() ? Catalogues()->ServiceURL() : ""; }},
    {"Operating system", [](const engine::App& app) { return app.Device.System; }},
    {"Device", [](const engine::App& app) { return app.Device.Model.empty() ? Unknown : app.Device.Model; }},
    {"Processor", [](const engine::App& app) { return app.Device.Processor; }},
    {"Processor cores", [](const engine::App& app) { return std::to_string(app.Device.Cores); }},
    {"Memory", [](const engine::App& app) { return Megabytes(app.Device.MemoryMB); }},
    {"Graphics", [](const engine::App& app) { return app.Graphics.Name; }},
    {"Graphics version", [](const engine::App& app) { return app.Graphics.Version; }},
    {"Graphics interface", [](const engine::App& app) { return app.Graphics.Api; }},
    {"Graphics memory", [](const engine::App& app) { return Megabytes(app.Graphics.MemoryMB); }},
    {"Shader level", [](const engine::App& app) { return std::to_string(app.Graphics.ShaderLevel); }},
    {"Compute shaders", [](const engine::App& app) { return TrueOrFalse(app.Graphics.ComputeShaders); }},
    {"Asynchronous compute", [](const engine::App&) { return std::string(Unknown); }},
    // The next three facts are constants: the platform layer draws on one thread, with image effects and without motion
    // vectors.
    {"Multi-threaded graphics", [](const engine::App&) { return TrueOrFalse(false); }},
    {"Image effects", [](const engine::App&) { return TrueOrFalse(true); }},
    {"Motion vectors", [](const engine::App&) { return TrueOrFalse(false); }},
    {"Graphics tier", [](const engine::App& app) { return TierName(app.Graphics.Tier); }},
    {"Quality level", [](const engine::App& app) { return std::to_string(app.Graphics.Quality); }},
};

}  // namespace

void DebugWindow::OnEnabled() {
  ShowFacts();
  _backendControls->SetActive(IsOnline());
}

void DebugWindow::RefreshBackends() { Run(RequestBackends()); }

// The request runs as a routine of the scene's UiHelper (Hub), so that it outlasts the closing of this window.
void DebugWindow::OnClearDBCacheButtonClick() { Hub().Run(SendAndForget(Catalogues()->ServiceURL() + "cache/clear")); }

// Keeps a copy of the address, because the service URL may change while the request is under way.
// An error is thrown before the list is cleared, so a failed request leaves the former choices in
// place.
Routine DebugWindow::RequestBackends() {
  const std::string current = Catalogues()->ServiceURL();
  const engine::HttpRequest request(current + "debug/backends", {.TimeoutSeconds = Settings::NetworkTimeout});
  co_await request.Finished();
  if (!request.Error().empty()) throw IoError(request.Error());
  _availableBackends->Clear();
  std::istringstream lines(request.Text());
  // Reads the answer as addresses separated by white space, so line breaks and blanks both end an
  // address and empty lines add nothing.
  for (std::string address; lines >> address;) _availableBackends->AddItem(address);
  _availableBackends->SetValue(current);
}

// Does nothing while no address is chosen. The facts are shown last, so that the "Back end" row
// has the new address.
void DebugWindow::OnSetBackendButtonClick() {
  const auto& address = _availableBackends->Value();
  if (!address) return;
  Catalogues()->SetServiceURL(*address);
  Catalogues()->SetServiceURLs();
  ShowFacts();
}

// Counts the labels, not the facts: before AddContent there are none and the loop does nothing.
void DebugWindow::ShowFacts() {
  for (std::size_t i = 0; i < _values.size(); ++i) _values[i]->SetText(Facts[i].Value(engine::App::Current()));
}

// The captions of the facts are for developers, so they are not localized.
void DebugWindow::AddContent(engine::SceneObject& card) {
  // Row i starts at 64 + 22 * i, so the first is at 64 and the third at 108.
  int top = FactsTop;
  for (const Fact& fact : Facts) {
    Kit::Text(card, {}, {.Left = Margin, .Top = top, .Width = FactNameWidth, .Height = LineHeight},
              {.Size = 13, .Colour = Look::Muted})
        .SetText(fact.Caption);
    const Place beside{.Left = Margin + FactNameWidth, .Right = Margin, .Top = top, .Height = LineHeight};
    _values.push_back(&Kit::Text(card, {}, beside, {.Size = 13}));
    top += LineHeight;
  }
  // The place comes by value, since the lambda completes it with the common size; callers give
  // just the sides to which the button is tied.
  const auto addButton = [](engine::SceneObject& parent, const char* text, Place place, Kit::Click click) {
    place.Width = 170;
    place.Height = Look::FormButtonHeight;
    Kit::TextButton(parent, text, Kit::ButtonKind::Plain, place, std::move(click));
  };
  addButton(card, "Clear caches", {.Left = Margin, .Bottom = 20}, [this] { Proxy().Actions.Debug.ClearDBCaches(); });

  engine::SceneObject& controls = Kit::Add(card, "Back-end controls", Place::Whole()).Object();
  _backendControls = &controls;
  // The list starts at 24 + 180 = 204. The button to its left ends at 24 + 170 = 194, which leaves
  // a gap of 10, and the equal right margin leaves the same gap before "Set back end".
  const int beside = Margin + FactNameWidth;
  addButton(controls, "Clear server cache", {.Left = beside, .Bottom = 20}, [this] { OnClearDBCacheButtonClick(); });
  addButton(controls, "List back ends", {.Left = Margin, .Bottom = 64}, [this] { RefreshBackends(); });
  _availableBackends = &Kit::Choice(controls, {.Left = beside, .Right = beside, .Bottom = 64, .Height = 36}, {});
  addButton(controls, "Set back end", {.Right = Margin, .Bottom = 64}, [this] { OnSetBackendButtonClick(); });
}

}  // namespace tessor
