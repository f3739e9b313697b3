/*
 * Draws wall outlines as thin strips and compares the bounding boxes of the black ones with
 * worked-out numbers. The first test goes through a view stage, where the zoom decides how thick a
 * strip is in the room. The second uses WallOutlines directly and follows one corner through
 * updating, selection and removal. Strips are compared by their place in the list, so their order
 * counts too.
 */
#include "views/wallfloor/WallOutlineBehavior.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

// The casts are to references, so a drawable that isn't a polygon ends the test with std::bad_cast
// instead of being skipped.
std::vector<BoundingBoxN<Float2>> VisibleStrips(const View2DBase::Shapes& drawn) {
  std::vector<BoundingBoxN<Float2>> strips;
  for (const auto& item : drawn) {
    const auto& polygon = dynamic_cast<const PolygonShape&>(*item->Shape());
    if (polygon.Brush.Color == Colors::Black) strips.push_back(polygon.GetBoundingRect());
  }
  return strips;
}

TEST(WallOutlines, KeepTheirThicknessOnTheScreen) {
  ViewStage stage;
  const auto walls = RoomsMaker::AddWalls(stage.Framework.Room(), std::vector{Distance2(), Distance2::FromMM(3000, 0)},
                                          RoomsMaker::Outline::Open);
  stage.View->ReplaceBehaviors({New<WallOutlineBehavior>(Distance::FromMM(0.5f))});
  stage.Frame();
  // The zoom changes after the first frame, so the strips have to adapt: 0.5 mm on the screen at
  // zoom 0.25 is 0.5 / 0.25 = 2 mm in the room, 1 mm to either side of an edge.
  stage.View->SetZoom(0.25f);

  const float thickness = walls[0]->Thickness.ToMM();
  const std::vector<BoundingBoxN<Float2>> expected{{{0, -thickness - 1}, {3000, -thickness + 1}},
                                                   {{0, -1}, {3000, 1}},
                                                   {{-1, -thickness}, {1, 0}},
                                                   {{2999, -thickness}, {3001, 0}}};
  EXPECT_EQ(VisibleStrips(stage.View->VisibleShapes()), expected);
}

TEST(WallOutlines, CloseOnlyFreeEnds) {
  Room room(Distance::FromMM(2500));
  const std::vector corners{Distance2(), Distance2::FromMM(3000, 0), Distance2::FromMM(3000, 2000)};
  const auto walls = RoomsMaker::AddWalls(room, corners, RoomsMaker::Outline::Open);
  WallOutlines outlines(Distance::FromMM(2));
  outlines.RebuildOutlines(room.Walls);
  // Updating a wall that already has its outline must not add strips. Two long sides and one free
  // end for each wall make six.
  outlines.UpdateOutline(walls[0]);
  EXPECT_EQ(VisibleStrips(outlines.Items()).size(), 6u);

  // The strip on the inner side stays as thick up to the mitre.
  EXPECT_EQ(VisibleStrips(outlines.Items())[1], BoundingBoxN<Float2>({0, -1}, {3001, 1}));

  const auto countRed = [&] {
    return std::ranges::count_if(outlines.Items(), [](const auto& strip) {
      return dynamic_cast<const PolygonShape&>(*strip->Shape()).Brush.Color == Colors::Red;
    });
  };
  outlines.SetSelectionOutline(walls[0], Colors::Red);
  outlines.SetSelectionOutline(walls[1], Colors::Red);
  EXPECT_EQ(countRed(), 4);
  outlines.RemoveSelectionOutline();
  EXPECT_EQ(countRed(), 0);

  outlines.RemoveOutline(walls[0]);
  // The second removal of the same wall must do nothing. The size below counts strips of any
  // colour, so it is not comparable with the six black ones above.
  outlines.RemoveOutline(walls[0]);
  EXPECT_EQ(outlines.Items().size(), 4u);
}

}  // namespace
}  // namespace tessor
