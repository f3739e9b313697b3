#include "views/plan/wall/tools/WallItemEditBehavior.h"

#include <gtest/gtest.h>

#include "commands/ApertureCommands.h"
#include "model/Aperture.h"
#include "model/ConstructionFace.h"
#include "model/ConstructiveAperture.h"
#include "model/ISelectionManager.h"
#include "model/Mural.h"
#include "model/RoomObject.h"
#include "model/WallExtensions.h"
#include "views/plan/PlanStage.h"

namespace tessor {
namespace {

// The elevation of a wall that runs up in the plan, 4 m long and 2.5 m high.
struct Editing : PlanStage<WallView> {
  Editing() {
    AddWalls(Room(), {{0, 0}, {4000, 0}, {4000, 4000}, {0, 4000}}, Outline::Closed);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
    View->ChangeWall(Room().Walls[1]);
    Use(New<WallItemEditBehavior>());
  }
  void Select(const Ref<IPickableItem>& item) {
    Framework.SelectionManager->QueueForSelection(item);
    Frame();
  }
  void UndoTheOnlyStep() {
    Commands().Undo();
    Frame();
    EXPECT_FALSE(Commands().CanUndo());
  }
};

void ExpectBox(const BoxObjectPositionInfo& box, Float3 center, Float3 size) {
  EXPECT_TRUE(box.Location.ToMM().EpsilonEquals(center, 0.6f)) << box.Location.ToMM().ToString();
  EXPECT_TRUE(box.Scale.ToMM().EpsilonEquals(size, 0.6f)) << box.Scale.ToMM().ToString();
}

TEST(WallItemEdit, MovesAndSizesABlockAtTheWall) {
  for (const bool isTurned : {false, true}) {
    Editing editing;
    const Angle along = WallExtensions::Angle(*editing.View->CurrentWall());
    const auto size = [&](float width, float height) {
      return isTurned ? Float3(400, width, height) : Float3(width, 400, height);
    };
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(size(800, 1000)), Distance3::FromMM(3800, 2000, 500),
                         isTurned ? along + Angle::FromDegrees(90) : along, {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);

    editing.Drag({2000, 2000}, {2500, 1500});
    ExpectBox(*block->Position, {3800, 2500, 1000}, size(800, 1000));
    editing.UndoTheOnlyStep();
    editing.Drag({2000, 2000}, {3900, 3000});  // the wall holds it
    ExpectBox(*block->Position, {3800, 3600, 500}, size(800, 1000));
    editing.UndoTheOnlyStep();

    editing.Drag({2400, 1500}, {2500, 1300});  // a corner
    ExpectBox(*block->Position, {3800, 2050, 600}, size(900, 1200));
    editing.UndoTheOnlyStep();
    editing.Drag({1600, 2000}, {1500, 2100});  // a side
    ExpectBox(*block->Position, {3800, 1950, 500}, size(900, 1000));
    editing.UndoTheOnlyStep();
    editing.Click({2000, 2000});
    EXPECT_FALSE(editing.Commands().CanUndo());
  }
}

TEST(WallItemEdit, MovesAndSizesAWindow) {
  Editing editing;
  const Ref<Wall> wall = editing.View->CurrentWall();
  const CoordinateSpace2d front = editing.View->GetCoordinateSpace();
  const CoordinateSpace2d space(front.ToGlobalSpace(Float2(1000, 500)), front.DirectionY, front.DirectionX);
  const auto creation = New<CreateApertureCommand>(editing.Room(), Distance3::FromMM(1000, 150, 800),
                                                   New<ConstructiveAperture>(), space, wall, *wall->FrontFace);
  DoAndCommit(editing.Commands(), creation);
  editing.Frame();
  const auto window = creation->NewAperture;
  editing.Select(window);
  const auto expectAt = [&](Float2 corner, Float3 size) {
    const Float2 shown = front.Project(window->FrontHalfCoordinateSpace().OriginNative);
    EXPECT_TRUE(shown.EpsilonEquals(corner, 0.6f)) << shown.ToString();
    EXPECT_TRUE(window->Scale.ToMM().EpsilonEquals(size, 0.6f)) << window->Scale.ToMM().ToString();
    editing.Commands().Undo();
    editing.Frame();
  };
  editing.Drag({1500, 900}, {1700, 1000});
  expectAt({1200, 600}, {1000, 150, 800});
  editing.Drag({1000, 500}, {900, 300});
  expectAt({900, 300}, {1100, 150, 1000});
  editing.Drag({1500, 1300}, {1500, 2900});  // further than the wall
  EXPECT_LE(window->Scale.Z.ToMM(), 2000.6f);
}

TEST(WallItemEdit, MovesObjectsButKeepsTheirSize) {
  Editing editing;
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  const auto object = New<RoomObject>(data);
  *object->Position = {Distance3::FromMM(3800, 2000, 500), WallExtensions::Angle(*editing.View->CurrentWall()),
                       Distance3::FromMM(800, 400, 1000)};
  editing.Room().Objects.push_back(object);
  editing.Redraw();
  editing.Select(object);
  editing.Drag({2395, 1505}, {2495, 1405});  // where a block has a handle
  ExpectBox(*object->Position, {3800, 2100, 600}, {800, 400, 1000});
}

}  // namespace
}  // namespace tessor
