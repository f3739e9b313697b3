/*
 * Builds rooms, works on them with the tools of the floor view, and compares what is shown with
 * stored pictures. The first test places openings by clicks and leaves a wall selected, so that
 * the picture also holds the editing marks. The second shows a room in a separate preview view,
 * and the third catches an outline while it is being drawn. Clicks and pointer moves are given in
 * millimetres of the plan.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "frontend/Picture.h"
#include "model/RecordedRooms.h"
#include "model/UseTextsOf.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/output/PlanView.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/tools/ApertureCreateBehavior.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"
#include "views/plan/floor/tools/WallEditBehavior.h"

namespace tessor {
namespace {

// The pixel size and the work area are set before the content is framed, because the framing has
// to fit into them. A caller that adds content must do so before this call.
template <class TView>
void Frame(PlanStage<TView>& stage) {
  stage.View->SetPixelSize({800, 600});
  stage.View->SetWorkArea({{0, 0}, {800, 600}});
  stage.View->SetShowGrid(true);
  ZoomOffsetHelper::FrameAll(*stage.View, false, 1.2f);
}

Ref<ConstructiveAperture> DoubleDoor() {
  const auto door = New<ConstructiveAperture>();
  door->OpeningType = OpeningType::Door;
  // The two openings that follow have hinges on opposite sides, so the leaves turn away from each
  // other.
  door->DoorTransformationType = DoorTransformationType::Rotate;
  door->ApertureOpeningsData = {{0.5f, HingesDirections::Left}, {1, HingesDirections::Right}};
  door->BaseScale = Distance3::FromMM(1600, 100, 2000);
  return door;
}

Ref<ConstructiveAperture> Window() {
  const auto window = New<ConstructiveAperture>();
  window->BaseScale = Distance3::FromMM(1200, 100, 1200);
  return window;
}

TEST(FloorPlanPicture, ShowsARoom) {
  // The language is fixed first, so that captions in the picture don't depend on earlier tests.
  UseTextsOf("English");
  PlanStage<FloorView> stage(LoadRoom("l-shape"));
  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(900, 500, 900), Distance3::FromMM(600, 2500, 450),
                       Angle::FromDegrees(90), {});
  const TiledRegionFactory tiles(MakeSchema(600, 300, 10));
  stage.Room().Floor->Face->AddRegion(tiles.MakeRegion(Area(0, 0, 3500, 4000), {}));
  stage.View->ToolManager().EventBus.PushEvent(DrawTilesInFloorOrWallView(true));
  stage.Redraw();
  // Places an opening as a user would, by activating the tool and clicking. The click goes to the
  // midpoint between the wall's two knots, whatever its direction or length.
  const auto place = [&](const Ref<ConstructiveAperture>& data, const Ref<Wall>& wall) {
    stage.Use(New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale));
    stage.Click(Float2::Lerp(wall->StartKnot->Location.ToMM(), wall->EndKnot->Location.ToMM(), 0.5f));
  };
  place(DoubleDoor(), stage.Room().Walls[0]);
  place(Window(), stage.Room().Walls[1]);
  // The wall is put up for selection before the tool that edits it is started.
  stage.Framework.SelectionManager->QueueForSelection(stage.Room().Walls.back());
  stage.Use(New<WallEditBehavior>());
  Frame(stage);
  // The pointer rests on the block for the picture, so this comes last, after the framing.
  stage.MoveTo(stage.Room().Murals[0]->Position->Location.XY().ToMM());
  ExpectPicture("floor_plan.png", stage.View);
}

TEST(FloorPlanPicture, ShowsAWholeRoomAsThePreviewOfAProject) {
  UseTextsOf("English");
  const Ref<Room> room = LoadRoom("l-shape");
  RoomsMaker::AddBlock(*room, Distance3::FromMM(900, 500, 900), Distance3::FromMM(600, 2500, 450), {}, {});
  const TiledRegionFactory tiles(MakeSchema(600, 300, 10));
  room->Floor->Face->AddRegion(tiles.MakeRegion(Area(0, 0, 3500, 4000), {}));
  PlanStage<FloorView> stage(room);  // keeps the room's faces
  const auto plan = MakeView<PlanView>(stage.Framework, nullptr);
  plan->SetPixelSize({384, 384});
  plan->SetWorkArea({{0, 0}, {384, 384}});
  plan->FrameWithDimensions(1.1f);
  ExpectPicture("plan_preview.png", plan);
  // The preview was made by hand on the stage's framework, so it is deactivated by hand too, while
  // that framework still exists.
  plan->Deactivate();
}

TEST(FloorPlanPicture, ShowsTheOutlineThatIsDrawn) {
  PlanStage<WallDrawingView> stage;
  stage.View->ToolManager().GlobalSnappingState = true;
  stage.Use(New<WallDrawingBehavior>());
  // The three corners give two finished walls, 5000 and 3000 long. The outline is left open.
  stage.Click({2000, 2000});
  stage.Click({7000, 2000});
  stage.Click({7000, 5000});
  Frame(stage);
  // This point is 20 mm off the height of the last corner, 5000, which gives the snapping
  // something to catch.
  stage.MoveTo({4020, 4980});
  ExpectPicture("wall_drawing.png", stage.View);
}

}  // namespace
}  // namespace tessor
