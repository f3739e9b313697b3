/*
 * Prints a small furnished room as a floor plan and as a series of wall views, and reads the
 * result back from the visible shapes. The fixture builds the room and hands it to the document; a
 * test may change the room or replace it, then prints and looks for texts, openings, objects or
 * walls by shape type and z hint. Lengths are modelled in millimetres and written in centimetres.
 * The screen resolution is a global setting, so tests that print hold a TemporaryDpi for as long
 * as they use the view.
 */
#include <gtest/gtest.h>

#include <set>

#include "commands/RoomStage.h"
#include "model/UseTextsOf.h"
#include "model/elements/RoomObject.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/output/PlanView.h"
#include "views/output/PrintHelper.h"
#include "views/output/WallMultiView.h"

namespace tessor {
namespace {

// A room of 4 m by 3 m with a door of 90 cm, and a cabinet against the same wall.
struct PrintedPlan : testing::Test {
  PrintedPlan() {
    UseTextsOf("English");
    Room.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    // Positions give the centre of an object: the cabinet covers x from 2700 to 3300 and heights
    // from 0 to 800, with its back 5 mm from the wall. The depth is 180 - 350 / 2 = 5.
    const auto cabinet = New<RoomObject>(data);
    *cabinet->Position = {Distance3::FromMM(3000, 180, 400), Angle(), Distance3::FromMM(600, 350, 800)};
    Room.Room->Objects = {New<RoomObject>(data), cabinet};  // the first one stands in the middle of nowhere
    Room.Room->Objects[0]->Position->Location = Distance3::FromMM(2000, 1500, 100);
    Room.AddAperture(Room.Room->Walls[0], {900, 2000}, 500, 0);
    Room.Rebuild();
    Framework.Document->Room = Room.Room;
  }

  template <class TView>
  Ref<TView> Print() {
    // At the 40 pixels per inch the callers set, 468 × 331 pixels are about 297 × 210 mm, a
    // landscape A4 sheet. The size and work area must be set before Update lays out the page. The
    // caller has to deactivate the view.
    const auto view = MakeView<TView>(Framework, nullptr);
    view->SetPixelSize({468, 331});
    view->SetWorkArea({{0, 0}, {468, 331}});
    view->Update();
    return view;
  }

  template <class TShape>
  static std::vector<TShape> Find(const View2DBase& view, ZIndexHint hint) {
    // The shapes are copied, so they stay valid when the view is updated again. They keep the
    // drawing order, on which some tests rely.
    std::vector<TShape> found;
    for (const auto& drawable : view.VisibleShapes()) {
      const auto* shape = dynamic_cast<const TShape*>(drawable->Shape());
      if (shape && drawable->ZIndexHint() == hint) found.push_back(*shape);
    }
    return found;
  }

  static std::multiset<std::string> Texts(const View2DBase& view) {
    // A multiset, because opposite walls have the same length and both texts must be there.
    std::multiset<std::string> texts;
    for (const Text& text : Find<Text>(view, ZIndexHint::Dimension)) texts.insert(text.TheText);
    return texts;
  }

  RoomStage Room;
  tessor::Framework Framework;
};

TEST_F(PrintedPlan, GivesTheLengthsOfTheRoom) {
  const TemporaryDpi paper(40);
  const auto plan = Print<PlanView>();
  // The walls give 400 and 300 twice. The door divides its wall into 50 + 90 + 260 = 400, and 4 m
  // × 3 m are 12 m².
  const std::multiset<std::string> expected{"400", "300", "400", "300", "50", "90", "260", "12 m²"};
  EXPECT_EQ(Texts(*plan), expected);

  const auto size = [&] { return Find<Text>(*plan, ZIndexHint::Dimension).front().Size; };
  const int before = size();
  // A second update must neither repeat texts nor scale them again, and it must leave the
  // resolution as the test set it.
  plan->Update();
  EXPECT_EQ(Texts(*plan), expected);
  EXPECT_EQ(size(), before);
  EXPECT_EQ(Settings::ScreenPixelsPerInch, 40);
  plan->Deactivate();
}

TEST_F(PrintedPlan, HasItsLengthsWithinASmallPictureToo) {
  const auto plan = MakeView<PlanView>(Framework, nullptr);
  plan->SetPixelSize({384, 384});
  plan->SetWorkArea({{0, 0}, {384, 384}});
  plan->FrameWithDimensions(1.1f);
  EXPECT_EQ(Texts(*plan), (std::multiset<std::string>{"400", "300", "400", "300", "50", "90", "260", "12 m²"}));
  // Keeps 15 pixels free on each side: 384 - 15 = 369. It is the base point of a text that is
  // tested, not its whole extent.
  const BoundingBoxN<Float2> clearOfTheEdge({15, 15}, {369, 369});
  for (const Text& text : Find<Text>(*plan, ZIndexHint::Dimension))
    EXPECT_TRUE(clearOfTheEdge.Contains(plan->CalculateWorldPosition(Distance2::FromMM(text.BasePoint)).PixelPosition))
        << text.TheText;
  plan->Deactivate();
}

TEST_F(PrintedPlan, WritesNoLengthOntoAWall) {
  const TemporaryDpi paper(40);
  RoomStage stepped;
  // The steps of 250 mm near the middle make wall pieces that are short for their labels.
  stepped.AddWalls(
      {{0, 0}, {5000, 0}, {5000, 2000}, {3300, 2000}, {3300, 2250}, {3050, 2250}, {3050, 4000}, {0, 4000}});
  stepped.Rebuild();
  Framework.Document->Room = stepped.Room;
  const auto plan = Print<PlanView>();
  for (const Text& text : Find<Text>(*plan, ZIndexHint::Dimension))
    for (const PolygonShape& wall : Find<PolygonShape>(*plan, ZIndexHint::Wall))
      EXPECT_FALSE(wall.ContainsPoint(text.BasePoint, 0)) << text.TheText;
  plan->Deactivate();
}

// The lengths on one side of a partition lie on the floor on its other side.
TEST_F(PrintedPlan, WritesNoLengthOntoTheFloorsArea) {
  const TemporaryDpi paper(40);
  // The partition is 100 mm thick and stands at two places, so that the lengths beside it fall
  // differently against the area text.
  for (const float side : {2400.0f, 2550.0f}) {
    RoomStage divided;
    divided.AddWalls(
        {{0, 0}, {side - 100, 0}, {side - 100, 2200}, {side, 2200}, {side, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    // Walls follow the corners, so wall 3 is the right side of the partition, 2200 mm long. Three
    // windows on it give a row of short lengths.
    for (const float along : {300.0f, 700.0f, 1200.0f})
      divided.AddAperture(divided.Room->Walls[3], {300, 600}, along, 900);
    divided.Rebuild();
    Framework.Document->Room = divided.Room;
    const auto plan = Print<PlanView>();
    // Must stay alive during the checks, so that the placer measures the texts at the size they
    // have on paper.
    const TemporaryDpi textSize = PrintHelper::UseTextSizeOfPaper(*plan);
    LabelPlacer labels(plan->Zoom());
    const auto texts = Find<Text>(*plan, ZIndexHint::Dimension);
    const auto isArea = [](const Text& text) { return text.TheText.ends_with("m²"); };
    labels.Reserve(*std::ranges::find_if(texts, isArea));
    for (Text text : texts) {
      if (isArea(text)) continue;
      const Float2 place = text.BasePoint;
      // Each text is tried against a fresh copy in which only the area is reserved, so the lengths
      // can't block one another. The alternative place is so far off that a text that had to give
      // way is sure to show a different base point.
      LabelPlacer(labels).Place(text, {{1e6f, 0}});
      EXPECT_EQ(text.BasePoint, place) << text.TheText << " " << side;
    }
    plan->Deactivate();
  }
}

// Paper has no transparent colours, and openings are drawn after objects.
TEST_F(PrintedPlan, ShowsWhatStandsBelowAWindowInTheRoof) {
  const TemporaryDpi paper(40);
  const Ref<RoofBevel> slope = Room.AddSlope(Room.Room->Walls[2], 1500, 45);
  Room.AddAperture(*slope->FrontFace, {800, 700}, 1000, 300);
  const auto plan = Print<PlanView>();
  const auto openings = Find<PolygonShape>(*plan, ZIndexHint::Aperture);
  // The door from the fixture comes first and the roof window second; the checks below rely on
  // that order.
  ASSERT_EQ(openings.size(), 2u);
  EXPECT_NE(openings[0].Brush.Color, Colors::Empty) << "the door";
  EXPECT_EQ(openings[1].Brush.Color, Colors::Empty) << "the window";
  plan->Deactivate();
}

TEST_F(PrintedPlan, ShowsAWallWithItsDoorAndItsObjects) {
  const TemporaryDpi paper(40);
  const auto plans = Print<WallMultiView>();
  const auto openings = Find<AreaShape>(*plans, ZIndexHint::ApertureHighlight);
  ASSERT_EQ(openings.size(), 1u);
  EXPECT_TRUE(openings[0].GetBoundingRect().GetDimensions().EpsilonEquals({900, 2000}, 0.1f));

  const auto objects = Find<AreaShape>(*plans, ZIndexHint::RoomObject);
  // The object in the middle of the room belongs to no wall view, so just the cabinet is left.
  ASSERT_EQ(objects.size(), 1u);
  const auto bounds = objects[0].GetBoundingRect();
  EXPECT_TRUE(bounds.GetDimensions().EpsilonEquals({600, 800}, 0.1f)) << bounds.ToString();
  // Y grows downwards and the room is 2500 mm high, so the cabinet's lower edge is on the floor.
  EXPECT_NEAR(bounds.Maximum.Y, 2500, 0.1f);
  const std::multiset<std::string> texts = Texts(*plans);
  for (const char* text : {"2", "60", "80", "50", "90", "200"}) EXPECT_EQ(texts.count(text), 1u) << text;
  plans->Deactivate();
}

// A wall that was drawn last, in place of a deleted one, is the last in the room's list.
TEST_F(PrintedPlan, ShowsTheWallsAroundTheRoom) {
  const TemporaryDpi paper(40);
  // Without objects the four walls fit on one page, so a single look at the shapes finds them all.
  Room.Room->Objects.clear();
  // Moves wall 1 to the end, which makes the list 0, 2, 3, 1. In list order the lengths would be
  // 4000, 4000, 3000, 3000; going around the room they alternate.
  std::rotate(Room.Room->Walls.begin() + 1, Room.Room->Walls.begin() + 2, Room.Room->Walls.end());
  Room.Rebuild();
  const auto plans = Print<WallMultiView>();
  std::vector<long> lengths;
  for (const AreaShape& wall : Find<AreaShape>(*plans, ZIndexHint::WallHightlight))
    lengths.push_back(std::lround(wall.GetBoundingRect().GetDimensions().X));
  EXPECT_EQ(lengths, (std::vector<long>{4000, 3000, 4000, 3000}));
  plans->Deactivate();
}

TEST_F(PrintedPlan, ShowsOpeningsOnlyAsFarAsTheirWallReaches) {
  const TemporaryDpi paper(40);
  Room.AddAperture(Room.Room->Walls[0], {600, 500}, 2000, 1500);
  // A slope of 45° that reaches 1500 mm into the room leaves 2500 - 1500 = 1000 mm of the wall.
  // The door is cut to that height, and the window, which begins at 1500, disappears.
  Room.AddSlope(Room.Room->Walls[0], 1500, 45);
  const auto plans = Print<WallMultiView>();
  const auto openings = Find<AreaShape>(*plans, ZIndexHint::ApertureHighlight);
  ASSERT_EQ(openings.size(), 1u);
  EXPECT_TRUE(openings[0].GetBoundingRect().GetDimensions().EpsilonEquals({900, 1000}, 0.1f));
  EXPECT_EQ(Texts(*plans).count("150"), 0u) << "the sill of a window that isn't shown";
  plans->Deactivate();
}

TEST_F(PrintedPlan, MeasuresAnObjectUpToTheCorner) {
  const TemporaryDpi paper(40);
  Room.Room->Objects[1]->Position->Location.X = Distance::FromMM(3850);  // 15 cm of it are in the next wall
  const auto plans = Print<WallMultiView>();
  // The cabinet now covers x from 3550 to 4150, of which 4000 - 3550 = 450 mm lie on this wall.
  EXPECT_EQ(Texts(*plans).count("45"), 1u);
  EXPECT_EQ(Texts(*plans).count("60"), 0u);
  plans->Deactivate();
}

TEST_F(PrintedPlan, TakesMorePagesForWallsWithObjects) {
  const TemporaryDpi paper(40);
  const auto countWallsOnPages = [&] {
    // Prints whatever room the document holds at the time of the call, so the room must be set or
    // changed before. Print shows the first page, hence the do-while.
    const auto plans = Print<WallMultiView>();
    std::vector<std::size_t> counts;
    const float zoom = plans->Zoom();
    do {
      EXPECT_EQ(plans->Zoom(), zoom) << "all pages have one scale";
      const auto walls = Find<AreaShape>(*plans, ZIndexHint::WallHightlight);
      // Walls on a page must stand from left to right without touching.
      for (std::size_t i = 1; i < walls.size(); i++)
        EXPECT_GT(walls[i].GetBoundingRect().Minimum.X, walls[i - 1].GetBoundingRect().Maximum.X);
      counts.push_back(walls.size());
    } while (plans->ShowNextPage());
    plans->Deactivate();
    return counts;
  };
  EXPECT_EQ(countWallsOnPages(), (std::vector<std::size_t>{2, 2}));
  RoomStage hall;
  hall.AddWalls({{0, 0}, {18000, 0}, {18000, 3000}, {0, 3000}});
  hall.Room->Objects = Room.Room->Objects;
  hall.Rebuild();
  Framework.Document->Room = hall.Room;
  EXPECT_EQ(countWallsOnPages(), (std::vector<std::size_t>{1, 1, 1, 1}));

  Framework.Document->Room = Room.Room;
  Room.Room->Objects.clear();
  EXPECT_EQ(countWallsOnPages(), std::vector<std::size_t>{4});
}

}  // namespace
}  // namespace tessor
