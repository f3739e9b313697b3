/*
 * Lists facts about the device and its graphics in two columns, above a button that clears caches.
 * One table supplies both the captions and the functions that read the values: AddContent makes a
 * row for each entry, and OnEnabled fills the rows by the same index.
 */
#include "frontend/ui/DebugWindow.h"

#include "engine/App.h"
#include "frontend/ui/Kit.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int Top = 64, Margin = 24, CaptionWidth = 160, LineHeight = 28;

// The count is in megabytes already: 4096 gives "4096 MB".
std::string Megabytes(int count) { return std::to_string(count) + " MB"; }

struct Fact {
  const char* Caption;
  // A plain function pointer is enough, since the lambdas capture nothing, and it lets the table
  // be constexpr.
  std::string (*Value)(const engine::App& app);
};
constexpr Fact Facts[] = {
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

// Reads the values anew each time the window is enabled. Without rows it does nothing. AddContent
// must run only once: a second run would make 26 rows for 13 facts, and the index would leave the
// table.
void DebugWindow::OnEnabled() {
  for (std::size_t i = 0; i < _values.size(); ++i) _values[i]->SetText(Facts[i].Value(engine::App::Current()));
}

// Its texts are for developers, and in no other language.
void DebugWindow::AddContent(engine::SceneObject& card) {
  int top = Top;
  for (const Fact& fact : Facts) {
    Kit::Text(card, {}, {.Left = Margin, .Top = top, .Width = CaptionWidth, .Height = LineHeight},
              {.Size = 13, .Colour = Look::Muted})
        .SetText(fact.Caption);
    const Place beside{.Left = Margin + CaptionWidth, .Right = Margin, .Top = top, .Height = LineHeight};
    _values.push_back(&Kit::Text(card, {}, beside, {.Size = 13}));
    // The first row is at 64 and the thirteenth at 64 + 12 * 28 = 400, so the list ends at 428. A
    // longer table needs a higher card.
    top += LineHeight;
  }
  Kit::TextButton(card, "Clear caches", Kit::ButtonKind::Plain,
                  {.Left = Margin, .Bottom = 20, .Width = 140, .Height = 36},
                  [this] { Proxy().Actions.Debug.ClearDBCaches(); });
}

}  // namespace tessor
