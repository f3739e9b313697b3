/*
 * Times a pointer move in the plan while a wall is dragged and while a new wall is being drawn.
 * Drag prepares the stage for both: it builds the round room, turns snapping on, queues the first
 * wall for selection and puts the tool to use. Each benchmark then brings the tool into the middle
 * of its gesture with a press or a click, and Measure sends the moves that are timed.
 */
#include <benchmark/benchmark.h>

#include <numbers>

#include "model/project/ISelectionManager.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"
#include "views/plan/floor/tools/WallEditBehavior.h"

// A move of the pointer in a room of 100 walls, with snapping: it should take less than 4 ms.
namespace tessor {
namespace {

// The angle stops one step short of the full turn, so the first corner, (20000, 0), doesn't come
// twice.
std::vector<Float2> ManyCorners(int count) {
  std::vector<Float2> corners;
  for (int i = 0; i < count; i++) {
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(count);
    corners.push_back(Float2(std::cos(angle), std::sin(angle)) * 20000);
  }
  return corners;
}

// The base class depends on a template parameter, so its members must be reached through `this->`.
template <class TView, class TTool>
struct Drag : PlanStage<TView> {
  explicit Drag(RoomsMaker::Outline outline) {
    AddWalls(this->Room(), ManyCorners(100), outline);
    this->Redraw();
    this->View->SetViewOffset(Distance2::FromMM(10000, -5000));
    this->View->ToolManager().GlobalSnappingState = true;
    this->Framework.SelectionManager->QueueForSelection(this->Room().Walls[0]);
    this->Use(New<TTool>());
  }
  void Measure(benchmark::State& state, Float2 around) {
    float offset = 0;
    for (auto _ : state) {
      // The offset runs 7, 14 and so on to 504, then returns to 0, so each move differs from the
      // one before while the pointer stays near its start.
      offset = offset < 500 ? offset + 7 : 0;
      this->View->OnMouseMove(this->MouseAt(
          ViewManipulatorExtensions::WorldToPixel(*this->View, Distance2::FromMM(around + Float2(-offset, offset))),
          MouseButton::Left));
    }
  }
};

void PointerMoveWhileAWallIsDragged(benchmark::State& state) {
  Drag<FloorView, WallEditBehavior> drag(RoomsMaker::Outline::Closed);
  const Ref<Wall> wall = drag.Room().Walls[0];
  const Float2 start =
      Float2::Lerp(wall->StartKnot->Location.ToMM(), wall->EndKnot->Location.ToMM(), 0.5f) + Float2(50, 0);
  // The button goes down before the loop and up after it, so neither is timed and all measured
  // moves belong to one drag.
  drag.Press(start);
  drag.Measure(state, start);
  drag.Release(start);
}
BENCHMARK(PointerMoveWhileAWallIsDragged)->Unit(benchmark::kMillisecond);

void PointerMoveWhileAWallIsDrawn(benchmark::State& state) {
  // An open outline of 100 corners isn't joined at its ends, so the click falls on the free end of
  // the first wall.
  Drag<WallDrawingView, WallDrawingBehavior> drag(RoomsMaker::Outline::Open);
  const Float2 start = drag.Room().Walls[0]->StartKnot->Location.ToMM();
  drag.Click(start);
  drag.Measure(state, start + Float2(-3000, 500));
}
BENCHMARK(PointerMoveWhileAWallIsDrawn)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tessor
