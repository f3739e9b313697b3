#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/project/ISelectionManager.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "views/base/View2DBase.h"
#include "views/input/IUiAdapter.h"
#include "views/input/InputEvents.h"

namespace tessor {
namespace {

struct NoFrontEnd : IUiAdapter {
  void SetCursor(Cursor) override {}
  bool KeyPressed(Key) const override { return false; }
  Modifier GetKeyModifier() const override { return Modifier::None; }
  bool IsPressInView() const override { return false; }
  void SetView(Ref<View2DBase>) override {}
  void SetView3D(Ref<View3D>) override {}
  void SetNavigationView(Ref<View2DBase>) override {}
  void SetAdditionalView(Ref<View2DBase>) override {}
  void GetAdditinalViewScreenshot(Float2, std::function<void(Ref<ITexture>)> callback) override { callback({}); }
};

// A planner that shows the plan of a round hall with `walls` walls.
struct Planner {
  explicit Planner(int walls) {
    std::vector<Float2> corners;
    for (int i = 0; i < walls; i++) {
      const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(walls);
      corners.push_back(Float2(std::cos(angle), std::sin(angle)) * 12000);
    }
    const auto room = New<Room>(Distance::FromMM(2500));
    if (walls > 0) AddWalls(*room, corners, Outline::Closed);
    Proxy.UpdateViewSize({1000, 800}, {{0, 0}, {1000, 800}}, {200, 150});
    RoomCreationHelper::CreateRoom(Proxy.Actions.Context, room);
    for (int i = 0; i < 3; i++) Proxy.FrameEnd();
  }
  NoFrontEnd FrontEnd;
  UiProxy Proxy{"Bench", FrontEnd, {}};
};

// The difference between the "logged" and the "direct" run is the cost of a command and its entry in the log.
void PointerMove(benchmark::State& state, bool isLogged) {
  Planner planner(0);
  const Ref<IView> view = planner.Proxy.CurrentView();
  const FrontendMouseEvent e{{}, {300, 200}, view};
  for (auto _ : state) isLogged ? planner.Proxy.Actions.Input.OnMouseMove(e) : view->OnMouseMove(e);
}
BENCHMARK_CAPTURE(PointerMove, direct, false);
BENCHMARK_CAPTURE(PointerMove, logged, true);

// The floor's covering is the selection that takes longest to find.
void FrameWithoutChanges(benchmark::State& state) {
  Planner planner(100);
  Framework& framework = planner.Proxy.Framework;
  framework.SelectionManager->QueueForSelection(framework.Room().Floor->Face->BackgroundRegion);
  for (auto _ : state) planner.Proxy.FrameEnd();
}
BENCHMARK(FrameWithoutChanges)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
