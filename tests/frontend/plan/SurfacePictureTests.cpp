/*
 * Shows single walls and floors, with their tiles and what stands before them, and compares them
 * with stored pictures. Furnish puts the same block, object and window on a wall for both the
 * elevation and the covering view. The tests then add tiles, either directly or through the
 * assigning tool, frame the surface and place the pointer. Changes made directly to the room are
 * followed by a redraw, so that the view takes them in before it is framed.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "frontend/Picture.h"
#include "model/RecordedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/plan/PlanStage.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/region/tools/CoveringTools.h"
#include "views/plan/region/tools/RegionEditBehavior.h"
#include "views/plan/wall/WallView.h"
#include "views/plan/wall/tools/ApertureMoveResizeBehavior.h"

namespace tessor {
namespace {

template <class TView>
void FrameSurface(PlanStage<TView>& stage) {
  stage.View->SetPixelSize({640, 480});
  stage.View->SetWorkArea({{0, 0}, {640, 480}});
  stage.View->SetShowGrid(true);
  ZoomOffsetHelper::FrameAll(*stage.View, false, 1.2f);
}

// A window of 1000 × 800 mm, and a block and an object in front of the wall.
template <class TView>
void Furnish(PlanStage<TView>& stage, const Ref<Wall>& wall) {
  // The wall's own plane is used for all positions: x runs along the wall, and y runs down from
  // its top.
  const CoordinateSpace2d front = WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, stage.Room());
  const float height = stage.Room().WallHeight.ToMM();
  const auto stand = [&](float x, Float3 size) {
    // Finds the centre of a thing that stands on the floor with its back to the wall. Half its
    // height is taken from the wall's height, as y points down, and half its depth is added along
    // the normal. A block 900 high and 300 deep gets its centre 450 above the floor and 150 before
    // the wall.
    return Distance3::FromMM(front.ToGlobalSpace(Float2(x, height - size.Z / 2)) + front.Normal * size.Y / 2);
  };
  const Angle angle = WallExtensions::Angle(*wall);
  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(600, 300, 900), stand(700, {600, 300, 900}), angle, {});
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  const auto object = New<RoomObject>(data);
  *object->Position = {stand(2600, {800, 500, 600}), angle, Distance3::FromMM(800, 500, 600)};
  stage.Room().Objects.push_back(object);
  stage.Redraw();
  // The opening starts at (1400, 700) on the wall, and its space takes the two directions of the
  // wall's plane in swapped order, as the command is given it.
  const CoordinateSpace2d opening(front.ToGlobalSpace(Float2(1400, 700)), front.DirectionY, front.DirectionX);
  DoAndCommit(stage.Commands(),
              New<CreateApertureCommand>(stage.Room(), Distance3::FromMM(1000, 150, 800), New<ConstructiveAperture>(),
                                         opening, wall, *wall->FrontFace));
  stage.Redraw();
}

TEST(SurfacePicture, ShowsAWallInElevation) {
  PlanStage<WallView> stage(LoadRoom("attic"));
  const Ref<Wall> wall = stage.Room().Walls[1];
  Furnish(stage, wall);
  const TiledRegionFactory tiles(MakeSchema(300, 200, 5));
  // The tiles start 1300 below the top and fill a strip 1200 high.
  wall->FrontFace->AddRegion(tiles.MakeRegion(Area(0, 1300, 4000, 1200), {}));
  stage.View->ToolManager().EventBus.PushEvent(DrawTilesInFloorOrWallView(true));
  stage.View->ChangeWall(wall);
  stage.Redraw();
  FrameSurface(stage);
  // The opening is queued for selection before the tool that moves and resizes it is started.
  stage.Framework.SelectionManager->QueueForSelection(stage.Room().Apertures.front());
  stage.Use(New<WallBehaviors::ApertureMoveResizeBehavior>());
  // This has the same x as the centre of the block, 700.
  stage.MoveTo({700, 2050});
  ExpectPicture("elevation.png", stage.View);
}

TEST(SurfacePicture, ShowsTheCoveringOfAWall) {
  PlanStage<RegionView> stage(LoadRoom("attic"));
  const Ref<Wall> wall = stage.Room().Walls[1];
  Furnish(stage, wall);
  stage.View->SetFace(wall->FrontFace, wall);
  stage.Use(New<RegionAssignBehavior>(New<TiledRegionFactory>(MakeSchema(300, 200, 5))));
  stage.Click({200, 2300});
  // Removing the assigning tool keeps it from reacting to the pointer move at the end.
  stage.View->ReplaceBehaviors({});
  wall->FrontFace->AddRegion(New<EmptyRegion>(Area(1000, 1700, 1200, 500)));
  stage.Redraw();
  FrameSurface(stage);
  // The pointer lies inside the empty region, which reaches from 1000 to 2200 and from 1700 to
  // 2200.
  stage.MoveTo({1500, 1900});
  ExpectPicture("wall_covering.png", stage.View);
}

TEST(SurfacePicture, ShowsTheCoveringOfAFloor) {
  PlanStage<RegionView> stage(LoadRoom("l-shape"));
  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(900, 500, 900), Distance3::FromMM(600, 2500, 450),
                       Angle::FromDegrees(90), {});
  stage.Redraw();
  stage.View->SetFace(stage.Room().Floor->Face, stage.Room().Floor);
  stage.Use(New<RegionAssignBehavior>(New<TiledRegionFactory>(MakeSchema(600, 300, 10))));
  stage.Click({1000, 1000});
  // The transform scales a square of side 1 about the origin to 1800 × 1000, turns it by 0.3 and
  // moves its centre to (3500, 1200). The region gets its outline and its tile pattern from the
  // same transform, so the tiles turn with the edges.
  const auto placement = AffineTransform::CreateTransform(1800, 1000, 0.3, Geom2D::Vector2D(3500, 1200));
  const TiledRegionFactory inlay(MakeSchema(200, 200, 5));
  const auto region = inlay.MakeRegion(Area(-0.5, -0.5, 1, 1).Transform(placement), placement);
  stage.Room().Floor->Face->AddRegion(region);
  stage.Framework.SelectionManager->QueueForSelection(region);
  stage.Redraw();
  FrameSurface(stage);
  stage.Use(New<RegionEditBehavior>());
  // Far outside the floor, the pointer touches nothing, and only the selected region shows marks.
  stage.MoveTo({-5000, -5000});
  ExpectPicture("floor_covering.png", stage.View);
}

}  // namespace
}  // namespace tessor
