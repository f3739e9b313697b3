/*
 * Runs the commands that create, move and resize apertures and room objects on a loaded room, and
 * checks what they leave in the model after Do, Undo and Redo. A move is made of several commands
 * before one commit, as in a drag, so a single Undo has to go back to the state before the first
 * of them. The fixture owns the room, the updates and the manager that the commands go through.
 * Two further tests check, without a manager, the factories for blocks and regions and the height
 * at which an object is hung.
 */
#include "commands/core/ElementCommands.h"

#include <gtest/gtest.h>

#include "commands/core/CommandsManager.h"
#include "commands/core/EditInfos.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "model/RecordedRooms.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

struct ElementCommands : testing::Test {
  // The tests place windows by the frame of a wall's front face, so each wall gets one here, with
  // an area as long as the wall and 2500 high.
  ElementCommands() {
    for (const Ref<Wall>& wall : Edited->Walls) {
      wall->FrontFace->CoordinateSpace = WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, *Edited);
      wall->FrontFace->Area = Area(0, 0, WallExtensions::Length(*wall).ToMM(), 2500);
    }
  }
  // The frame starts at a corner given on the wall's face, and its two directions are those of the
  // face in swapped order.
  static CoordinateSpace2d FrameAt(const Wall& wall, Float2 corner) {
    const CoordinateSpace2d& front = *wall.FrontFace->CoordinateSpace;
    return {front.ToGlobalSpace(corner), front.DirectionY, front.DirectionX};
  }
  // The walls that uncommitted commands have reported as changed.
  std::vector<Ref<ModelObject>> ChangedWalls() {
    std::vector<Ref<ModelObject>> changed;
    WeakEventHandle handle;
    // Subscribing has to come first, because the events are raised during the call below. It must
    // also happen before Commit, while the changes are still pending.
    Updates->Wall().Invalidated().Subscribe(handle, [&](const Ref<Wall>& wall) { changed.push_back(wall); });
    Updates->UpdateConnectorsAndRaiseEvents(*Edited);
    return changed;
  }

  Ref<Room> Edited = LoadRoom("rectangle");
  Ref<UpdatesManager> Updates = New<UpdatesManager>();
  CommandsManager Commands{Updates};
};

TEST_F(ElementCommands, MoveAWindowToAnotherWall) {
  const Ref<Wall> first = Edited->Walls[0], second = Edited->Walls[1];
  const Distance3 size = Distance3::FromMM(1000, 150, 1200);
  const auto created = New<CreateApertureCommand>(*Edited, size, New<ConstructiveAperture>(),
                                                  FrameAt(*first, {700, 400}), first, *first->FrontFace);
  Commands.Do(created);
  EXPECT_EQ(ChangedWalls(), std::vector<Ref<ModelObject>>{first});
  Commands.Commit();
  const Ref<Aperture> window = created->NewAperture;
  // Y runs down from the top of the face, so the sill is at 2500 - 400 - 1200 = 900.
  EXPECT_EQ(window->MountingHeight, Distance::FromMM(900));
  const Ref<Binding> binding = Edited->Bindings.back();
  EXPECT_EQ(As<ApertureBindingChild>(binding->Child)->RelativeDistance, Distance2::FromMM(700, 0));

  for (const float x : {100.0f, 500.0f, 1100.0f}) {
    const ApertureEditInfo info{Distance3::FromMM(1000.4f, 150, 1000), FrameAt(*second, {x, 500})};
    Commands.Do(New<ApertureMoveResizeCommand>(*Edited, window, second, info, second->FrontFace));
  }
  // Three commands ran, but each wall is reported once.
  EXPECT_EQ(ChangedWalls().size(), 2) << "the window's wall and the one that it left";
  Commands.Commit();
  EXPECT_EQ(window->Scale, Distance3::FromMM(1000, 150, 1000)) << "whole millimetres";
  // Again from the top: 2500 - 500 - 1000 = 1000.
  EXPECT_EQ(window->MountingHeight, Distance::FromMM(1000));
  EXPECT_EQ(Edited->Bindings.back()->Parent->DataModelParent(), Ref<ModelObject>(second));
  // The last of the three positions counts.
  EXPECT_EQ(As<ApertureBindingChild>(Edited->Bindings.back()->Child)->RelativeDistance, Distance2::FromMM(1100, 0));

  Commands.Undo();
  // The very same binding object has to come back, not an equal one, and the binding to the second
  // wall has to be gone. One Undo covers all three moves.
  EXPECT_EQ(Edited->Bindings, std::vector{binding});
  EXPECT_EQ(window->MountingHeight, Distance::FromMM(900));
}

// A command must copy the position that it is given, because a preview goes on changing the original.
TEST_F(ElementCommands, KeepPositionsOfTheirOwn) {
  const Ref<RoomObjectData> data = New<RoomObjectData>();
  data->Dimensions = Distance3::FromMM(600, 450, 800);
  BoxObjectPositionInfo preview{Distance3::FromMM(500, 500, 0), {}, Distance3::FromMM(1)};
  const auto created = New<CreateRoomObjectCommand>(*Edited, preview, data);
  DoAndCommit(Commands, created);
  const Ref<RoomObject> object = created->NewRoomObject;
  // The scale of 1 in the preview is ignored in favour of the size in the data.
  EXPECT_EQ(object->Position->Scale, data->Dimensions);

  for (int step = 0; step < 3; step++) {
    // All three commands are given this one object. A command that only referred to it would
    // change along with the next step.
    preview.Location.X += Distance::FromMM(100);
    Commands.Do(New<RoomObjectMoveResizeCommand>(*Edited, object, preview));
  }
  Commands.Commit();
  const Ref<BoxObjectPositionInfo> record = object->Position;
  Commands.Undo();
  // Spoils the position that the object had after the move. Neither the undone position nor the
  // one that Redo sets may depend on it: they stay 500 and 500 + 3 * 100 = 800.
  record->Location = {};
  EXPECT_EQ(object->Position->Location, Distance3::FromMM(500, 500, 0));
  Commands.Redo();
  EXPECT_EQ(object->Position->Location, Distance3::FromMM(800, 500, 0));
}

TEST(ElementFactories, CoverWhatTheyMake) {
  const DefaultBlockFactory plain(nullptr, Distance3::FromMM(1000, 200, 1200));
  const Ref<Mural> block = plain.CreateMural(true);
  ASSERT_EQ(block->Faces.size(), 4);
  // Marks one face, so that the copies below can be told from plain blocks.
  block->Faces[2]->BackgroundRegion = TexturedRegionFactory(New<SurfaceMaterial>()).MakeRegion({}, {});

  const PredefinedBlockFactory alike(block);
  const Ref<Mural> copy = alike.CreateMural(false), other = alike.CreateMural(false);
  EXPECT_EQ(copy->Position->Scale, plain.MuralSize);
  EXPECT_TRUE(As<TexturedSurfaceRegion>(copy->Faces[2]->BackgroundRegion));
  // Two blocks from one factory mustn't share a face, or covering one would cover the other.
  EXPECT_NE(copy->Faces[2], other->Faces[2]);

  const Ref<SurfaceRegion> tiled = TiledRegionFactory(nullptr, Distance2::FromMM(5)).MakeRegion({}, {});
  EXPECT_EQ(As<TiledSurfaceRegion>(tiled)->Grout->Color, GroutFactory::GetDefaultGrout()->Color);
  EXPECT_EQ(tiled->StartingPointOffset, Distance2::FromMM(5));
}

TEST(RoomObjectPlacementHelper, HangsAnObjectByItsPivot) {
  // The middle is at 850 + (0.5 - pivot) * 800. A pivot of 1 is the top edge, which puts the
  // middle 400 below the mounting height, at 450. The Z of 3 that is passed in has no influence.
  const struct { float Pivot, Middle; } cases[] = {{1, 450}, {0.5f, 850}, {0, 1250}};
  for (const auto& [pivot, middle] : cases) {
    RoomObjectData data;
    data.Dimensions = Distance3::FromMM(600, 400, 800);
    data.MountingHeight = Distance::FromMM(850);
    data.MountingPivotLocation = pivot;
    EXPECT_EQ(RoomObjectPlacementHelper::GetRoomObjectMountingPosition(Distance3::FromMM(1, 2, 3), data),
              Distance3::FromMM(1, 2, middle));
  }
}

}  // namespace
}  // namespace tessor
