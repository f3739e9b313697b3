#include <benchmark/benchmark.h>

#include "commands/core/ElementFactories.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoomObject.h"
#include "model/tiling/Tilings.h"
#include "views/constraints/Constraint.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"
#include "views/snapping/SnappingSolver2.h"
#include "views/snapping/SnappingSources.h"

// One snap of a cupboard over a floor of 10 × 10 m with 5,000 tiles. In a bond each tile has a joint of its own; that
// should cost only a small multiple of the same floor without a bond, whose joints run through.
namespace tessor {
namespace {

void SnapOverTiles(benchmark::State& state) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), {{0, 0}, {10000, 0}, {10000, 10000}, {0, 10000}}, Outline::Closed);
  const auto schema = MakeSchema(200, 100);
  schema->SetBanding(int(state.range(0)));
  stage.Room().Floor->Face->AddRegion(TiledRegionFactory(schema).MakeRegion(Area(0, 0, 10000, 10000), {}));
  stage.Redraw();
  stage.View->ToolManager().GlobalSnappingState = true;

  const auto cupboard = New<RoomObjectData>();
  cupboard->Metadata = New<RoomObjectData::SaniMetadata>();
  cupboard->Dimensions = Distance3::FromMM(800, 450, 900);
  const auto tool = stage.Use(New<FloorBehaviors::RoomObjectCreateBehavior>(cupboard));
  stage.MoveTo({4000, 3000});

  const ViewInformation viewPort = ViewManipulatorExtensions::GetViewPortInfo(*stage.View);
  float offset = 0;
  for (auto _ : state) {
    offset = offset < 500 ? offset + 7 : 0;
    const auto pointer = stage.View->CalculateWorldPosition(Distance2::FromMM(4000 + offset, 3000 + offset));
    const SnapInformation dragged = tool->GetSnapInformation(pointer);
    std::vector<SnappingPrimitive> targets;
    for (const auto& source : dragged.Factories)
      if (source->Applicable()) std::ranges::move(source->GetSnappingPrimitives(viewPort), std::back_inserter(targets));
    benchmark::DoNotOptimize(SnappingSolver2::SnapPoints(dragged.Points, *dragged.MovementProvider, targets,
                                                         *tool->GetConstraint(pointer), 120));
  }
}
BENCHMARK(SnapOverTiles)->ArgName("banding")->Arg(1)->Arg(2)->Arg(3)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
