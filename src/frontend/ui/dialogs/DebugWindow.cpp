#include "frontend/ui/dialogs/DebugWindow.h"

#include <sstream>

#include "engine/App.h"
#include "engine/services/HttpRequest.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int FactsTop = 64, Margin = 24, FactNameWidth = 160, LineHeight = 26;

std::string Megabytes(int count) { return std::to_string(count) + " MB"; }

CatalogServiceSelector* Catalogues() { return engine::SceneObject::FindFirst<CatalogServiceSelector>(); }
bool IsOnline() { return Catalogues() && Catalogues()->IsOnline(); }

struct Fact {
  const char* Caption;
  std::string (*Value)(const engine::App& app);
};
constexpr Fact Facts[] = {
    {"Catalogues", [](const engine::App&) { return std::string(IsOnline() ? "Online" : "Offline"); }},
    {"Back end", [](const engine::App&) { return Catalogues() ? Catalogues()->ServiceURL() : ""; }},
    {"Operating system", [](const engine::App& app) { return app.Device.System; }},
    {"Device", [](const engine::App& app) { return app.Device.Model; }},
    {"Processor", [](const engine::App& app) { return app.Device.Processor; }},
    {"Processor cores", [](const engine::App& app) { return std::to_string(app.Device.Cores); }},
    {"Memory", [](const engine::App& app) { return Megabytes(app.Device.MemoryMB); }},
    {"Graphics", [](const engine::App& app) { return app.Graphics.Name; }},
    {"Graphics version", [](const engine::App& app) { return app.Graphics.Version; }},
    {"Graphics interface", [](const engine::App& app) { return app.Graphics.Api; }},
    {"Graphics memory", [](const engine::App& app) { return Megabytes(app.Graphics.MemoryMB); }},
    {"Shader level", [](const engine::App& app) { return std::to_string(app.Graphics.ShaderLevel); }},
    {"Compute shaders",
     [](const engine::App& app) { return std::string(app.Graphics.ComputeShaders ? "True" : "False"); }},
    {"Graphics tier", [](const engine::App& app) { return std::to_string(app.Graphics.Tier); }},
    {"Quality level", [](const engine::App& app) { return std::to_string(app.Graphics.Quality); }},
};

}  // namespace

void DebugWindow::OnEnabled() {
  ShowFacts();
  _availableBackends->Object().SetActive(IsOnline());
  _setBackendButton->Object().SetActive(IsOnline());
  if (IsOnline()) Run(GetAvailableBackends());
}

Routine DebugWindow::GetAvailableBackends() {
  const std::string current = Catalogues()->ServiceURL();
  const engine::HttpRequest request(current + "debug/backends", {.TimeoutSeconds = Settings::NetworkTimeout});
  co_await request.Finished();
  if (!request.Error().empty()) throw IoError(request.Error());
  _availableBackends->Clear();
  std::istringstream lines(request.Text());
  for (std::string address; lines >> address;) _availableBackends->AddItem(address);
  _availableBackends->SetValue(current);
}

void DebugWindow::OnSetBackendButtonClick() {
  const auto& address = _availableBackends->Value();
  if (!address) return;
  Catalogues()->SetServiceURL(*address);
  Catalogues()->SetServiceURLs();
  ShowFacts();
}

void DebugWindow::ShowFacts() {
  for (std::size_t i = 0; i < _values.size(); ++i) _values[i]->SetText(Facts[i].Value(engine::App::Current()));
}

// Its texts are for developers, and in no other language.
void DebugWindow::AddContent(engine::SceneObject& card) {
  int top = FactsTop;
  for (const Fact& fact : Facts) {
    Kit::Text(card, {}, {.Left = Margin, .Top = top, .Width = FactNameWidth, .Height = LineHeight},
              {.Size = 13, .Colour = Look::Muted})
        .SetText(fact.Caption);
    const Place beside{.Left = Margin + FactNameWidth, .Right = Margin, .Top = top, .Height = LineHeight};
    _values.push_back(&Kit::Text(card, {}, beside, {.Size = 13}));
    top += LineHeight;
  }
  Kit::TextButton(card, "Clear caches", Kit::ButtonKind::Plain,
                  {.Left = Margin, .Bottom = 20, .Width = 140, .Height = 36},
                  [this] { Proxy().Actions.Debug.ClearDBCaches(); });
  _availableBackends =
      &Kit::Choice(card, {.Left = Margin + FactNameWidth, .Right = 172, .Bottom = 20, .Height = 36}, {});
  _setBackendButton = &Kit::TextButton(card, "Set back end", Kit::ButtonKind::Plain,
                                       {.Right = Margin, .Bottom = 20, .Width = 140, .Height = 36},
                                       [this] { OnSetBackendButtonClick(); });
}

}  // namespace tessor
