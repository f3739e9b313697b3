/*
 * Checks the dimension lines and angles of the plan, partly through a whole stage and partly on
 * single dimensions. The stage tests change the model, the selection or the pointer and then read
 * the texts from the tagged shapes that the view shows. The others build dimensions from
 * parameters and look at their lines, their texts and the places a LabelPlacer gives them. Lengths
 * are given in millimetres but shown in centimetres, so 4000 appears as "400". The expected lists
 * also fix the order in which the view returns its shapes.
 */
#include <gtest/gtest.h>

#include "commands/walls/WallCommands.h"
#include "model/UseTextsOf.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "views/dimensions/AngleDimension.h"
#include "views/dimensions/Dimension2D.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/dimensions/ParameterModifiers.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/ApertureCreateBehavior.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"

namespace tessor {
namespace {

using Texts = std::vector<std::string>;

Texts ShownLengths(const View2DBase& view) {
  Texts texts;
  for (const auto& shape : view.VisibleShapes())
    if (const auto tag = shape->Tags.FindTagOfType<DimensionTextTag>()) texts.push_back(tag->Text);
  return texts;
}

// The walls follow the corners and are 4000, 3000, 3000, 1414 and 2000 mm long.
const std::vector<Float2> Corners{{0, 0}, {4000, 0}, {4000, 3000}, {1000, 3000}, {0, 2000}};

TEST(FloorDimensions, FollowTheSelectedWallAndItsNeighbours) {
  PlanStage<FloorView> stage;
  const auto walls = AddWalls(stage.Room(), Corners, Outline::Closed);
  stage.Redraw();
  const auto select = [&](const Ref<IPickableItem>& item) {
    stage.Framework.SelectionManager->QueueForSelection(item);
    stage.Frame();
    return ShownLengths(*stage.View);
  };
  EXPECT_EQ(ShownLengths(*stage.View), Texts());
  // The selected wall comes first, then the one before it and the one after it. For walls[0] these
  // are 4000, 2000 and 3000 mm, since the closed outline makes walls[4] its predecessor.
  EXPECT_EQ(select(walls[1]), (Texts{"300", "400", "300"}));
  EXPECT_EQ(select(walls[0]), (Texts{"400", "200", "300"}));

  // Moving walls[1] from x = 4000 to 4500 lengthens the selected walls[0], while walls[1] keeps
  // its 3000 mm. The view must follow the command and its undo without a new selection.
  DoAndCommit(stage.Commands(), New<WallMoveCommand>(walls[1], stage.Room().Floor, stage.Room().Ceiling,
                                                     Distance2::FromMM(4500, 0), Distance2::FromMM(4500, 3000)));
  stage.Frame();
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"450", "200", "300"}));
  stage.Commands().Undo();
  stage.Frame();
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"400", "200", "300"}));

  stage.Framework.SelectionManager->QueueForDeselect();
  stage.Frame();
  EXPECT_EQ(ShownLengths(*stage.View), Texts());
}

struct ShownAngle {
  std::string Text;
  Float2 Place;
};

std::vector<ShownAngle> ShownAngles(const View2DBase& view) {
  std::vector<ShownAngle> angles;
  for (const auto& shape : view.VisibleShapes())
    if (const auto tag = shape->Tags.FindTagOfType<AngleDimensionTextTag>())
      angles.push_back({tag->Text, dynamic_cast<const Text&>(*shape->Shape()).BasePoint});
  return angles;
}

// Angles are shown at the joints of the selected wall and of its neighbours, each on the side where it was measured.
TEST(FloorDimensions, ShowTheAnglesBetweenWalls) {
  PlanStage<FloorView> stage;
  const auto walls =
      AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {2000, 1000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  stage.Framework.SelectionManager->QueueForSelection(walls[2]);
  stage.Frame();
  stage.View->SetZoom(0.1f);  // the values are 80 mm from their joints
  // The order is: both ends of the selected wall, the far end of the wall before it, the far end
  // of the one after. The places lie on the bisectors inside the room: at (4000, 3000) the walls
  // leave at -90° and -135°, which gives -112.5°. The joint at (0, 0) belongs to none of these
  // walls and has no value.
  const ShownAngle expected[] = {
      {"45", Float2(4000, 3000) + Float2::FromPolarCoordinates(Angle::FromDegrees(-112.5f), 80)},
      {"270", Float2(2000, 920)},
      {"90", Float2(4000, 0) + Float2::FromPolarCoordinates(Angle::FromDegrees(135), 80)},
      {"45", Float2(0, 3000) + Float2::FromPolarCoordinates(Angle::FromDegrees(-67.5f), 80)}};
  const auto angles = ShownAngles(*stage.View);
  ASSERT_EQ(angles.size(), std::size(expected));
  for (size_t i = 0; i < angles.size(); i++) {
    EXPECT_EQ(angles[i].Text, expected[i].Text);
    EXPECT_LT((angles[i].Place - expected[i].Place).Length(), 0.1f) << angles[i].Text;
  }
  stage.Framework.SelectionManager->QueueForDeselect();
  stage.Frame();
  EXPECT_TRUE(ShownAngles(*stage.View).empty());
}

// DimensioningType::Lines occurs in catalogues, but has no dimensioning rule of its own.
TEST(FloorDimensions, ShowWhereAnObjectStands) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), Corners, Outline::Closed);
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->DimensioningType = DimensioningType::Lines;
  const auto object = New<RoomObject>(data);
  *object->Position = {Distance3::FromMM(1500, 500, 0), {}, Distance3::FromMM(600, 400, 500)};
  stage.Room().Objects = {object};
  stage.Redraw();
  stage.Framework.SelectionManager->QueueForSelection(object);
  stage.Frame();
  // The middle at (1500, 500) is 2500 mm from the right end of the wall along y = 0, 1500 mm from
  // its left end and 500 mm from the wall itself.
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"250", "150", "50"}));
}

TEST(FloorDimensions, ShowWhereADoorIsInItsWall) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), Corners, Outline::Closed);
  stage.Redraw();
  stage.View->ToolManager().GlobalSnappingState = false;
  const auto door = New<ConstructiveAperture>();
  door->BaseScale = Distance3::FromMM(1200, 100, 1200);
  stage.Use(New<FloorBehaviors::ApertureCreateBehavior>(door, door->BaseScale));
  stage.MoveTo({1000, 0});
  EXPECT_EQ(ShownLengths(*stage.View), Texts{"120"}) << "before it is placed";
  stage.Click({1000, 0});
  // Centred at x = 1000, the door of 1200 mm covers 400 to 1600 and leaves 400 and 2400 mm of the
  // 4000 mm wall.
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"120", "40", "240"}));
}

TEST(FloorDimensions, ShowTheWallThatIsDrawn) {
  UseTextsOf("English");
  PlanStage<WallDrawingView> stage;
  stage.View->ToolManager().GlobalSnappingState = false;
  stage.Use(New<WallDrawingBehavior>());
  stage.Click({2000, 2000});
  stage.MoveTo({5000, 2000});
  EXPECT_EQ(ShownLengths(*stage.View), Texts{"300"});
  stage.Click({5000, 2000});
  stage.MoveTo({5000, 4000});
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"300", "200"}));
  // The lengths stay until the next wall has begun, for they can still be corrected.
  stage.Type({Key::D1, Key::D5, Key::D0, Key::Enter});
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"300", "150"}));
  // This click is 500 mm from the corner at (5000, 2000), yet it must not replace the length that
  // was typed.
  stage.Click({5000, 2500});
  EXPECT_EQ(ShownLengths(*stage.View), (Texts{"300", "150"}));
}

// Looks a shape up by the name of its tag. It throws if no shape has that tag or if the shape is
// of another type, so a test can't go on with a wrong one.
template <class TShape>
const TShape& Part(const Dimension2D& dimension, std::string_view tag) {
  for (const auto& shape : dimension.GetShapes())
    for (const auto& found : shape->Tags)
      if (found->Name() == tag) return dynamic_cast<const TShape&>(*shape->Shape());
  throw InvalidOperationError("There is no such part.");
}

// The offset of a dimension line from the measured points is constant on the screen, whatever the zoom.
TEST(FloorDimensions, LieBesideWhatTheyMeasure) {
  struct Case {
    DimensionType Type;
    bool IsReversed;
    float Zoom, LineY, TextY;
    BasePointPosition Anchor;
  };
  // A Default line lies 7 units beside the points and its text 1 above it, both divided by the
  // zoom: at 0.1 they are at -70 and -80. Swapping the points puts the line on the other side, at
  // 7, but the text stays above it at 6 and isn't turned over.
  const Case cases[] = {{DimensionType::Default, false, 1, -7, -8, BasePointPosition::Bottom},
                        {DimensionType::Default, true, 1, 7, 6, BasePointPosition::Bottom},
                        {DimensionType::Default, false, 0.1f, -70, -80, BasePointPosition::Bottom},
                        {DimensionType::Inline, false, 1, 0, -1, BasePointPosition::Bottom},
                        {DimensionType::BareBottom, false, 1, 0, 0.5f, BasePointPosition::Top},
                        {DimensionType::BareBottom, true, 1, 0, -0.5f, BasePointPosition::Bottom}};
  for (const Case& c : cases) {
    DimensionParameters parameters;
    parameters.Type = c.Type;
    parameters.Point1 = Distance2::FromMM(c.IsReversed ? 1000 : 0, 0);
    parameters.Point2 = Distance2::FromMM(c.IsReversed ? 0 : 1000, 0);
    Dimension2D dimension(parameters, 1);
    // The dimension was made for zoom 1, so this call has to lay out line and text anew.
    dimension.UpdateZoom(c.Zoom);
    const auto& line = Part<Path>(dimension, "DimensionSizingLineTag");
    const auto& text = Part<Text>(dimension, "DimensionTextTag");
    EXPECT_NEAR(line.Points[0].Y, c.LineY, 1e-3f);
    EXPECT_NEAR(text.BasePoint.Y, c.TextY, 1e-3f);
    EXPECT_NEAR(text.Rotation.ToDegrees(), 0, 1e-3f);
    EXPECT_EQ(text.BasePointPosition, c.Anchor);
  }
}

// Lines from each place on the x axis to the next.
std::vector<DimensionParameters> MakeChain(const std::vector<float>& places) {
  // `places` needs at least one entry, as size() - 1 is unsigned and would wrap round for an empty
  // list. One place gives an empty chain.
  std::vector<DimensionParameters> chain(places.size() - 1);
  for (size_t i = 0; i < chain.size(); i++) {
    chain[i].Text = "12.5";
    chain[i].Point1 = Distance2::FromMM(places[i], 0);
    chain[i].Point2 = Distance2::FromMM(places[i + 1], 0);
  }
  return chain;
}

TEST(FloorDimensions, KeepTheLabelsOfShortLinesApart) {
  constexpr float Zoom = 0.05f;  // a label is 165 mm wide and its digits are 57 mm high
  std::vector<Dimension2D> lines;
  // The four lines between 2000 and 2260 are 40 to 110 mm long, shorter than their labels are
  // wide, so their texts can't all stay in the middle.
  for (const auto& line : MakeChain({0, 2000, 2050, 2090, 2200, 2260, 3000})) lines.emplace_back(line, Zoom);
  LabelPlacer labels(Zoom);
  Dimension2D::PlaceLabels(lines, labels);
  const auto place = [&](size_t i) { return Part<Text>(lines[i], "DimensionTextTag").BasePoint; };
  EXPECT_EQ(place(0).X, 1000) << "it is in nobody's way";
  for (size_t i = 0; i < lines.size(); i++)
    for (size_t j = 0; j < i; j++)
      EXPECT_TRUE(std::abs(place(i).X - place(j).X) > 165 || std::abs(place(i).Y - place(j).Y) > 57) << i << " " << j;
}

TEST(FloorDimensions, WriteTheDistanceToANearWallBesideTheBlock) {
  for (const auto& [distance, expected] : {std::pair(100.0f, "10"), {12.0f, "1.2"}}) {
    PlanStage<FloorView> stage;
    AddWalls(stage.Room(), Corners, Outline::Closed);
    // The block is turned by 90° and reaches 200 mm towards the wall at x = 4000, so the gap is
    // exactly `distance`.
    const Float2 middle(3800 - distance, 1500);
    RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(1000, 400, 900), Distance3::FromMM(Float3(middle, 450)),
                         Angle::FromDegrees(90), {});
    stage.View->SetZoom(0.06f);
    stage.Redraw();
    stage.Framework.SelectionManager->QueueForSelection(stage.Room().Murals[0]);
    stage.Frame();
    LabelPlacer besideBlock(stage.View->Zoom());
    besideBlock.Reserve(LabelPlacer::Box{middle, {200, 500}, Float2::UnitX()});
    bool isShown = false;
    for (const auto& shape : stage.View->VisibleShapes()) {
      const auto tag = shape->Tags.FindTagOfType<DimensionTextTag>();
      if (!tag || tag->Text != expected) continue;
      isShown = true;
      Text text = dynamic_cast<const Text&>(*shape->Shape());
      const Float2 place = text.BasePoint;
      // Place works on a copy and is offered one far alternative. A label that overlapped the
      // reserved block would move there, so an unchanged place shows that it lies beside the
      // block.
      besideBlock.Place(text, {{10000, 0}});
      EXPECT_EQ(text.BasePoint, place) << expected;
    }
    EXPECT_TRUE(isShown) << expected;
  }
}

TEST(FloorDimensions, WriteADistanceFromTheMiddleOfAnObjectOntoIt) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), Corners, Outline::Closed);
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->DimensioningType = DimensioningType::Midpoint;
  const auto shower = stage.Room().Objects.emplace_back(New<RoomObject>(data));
  *shower->Position = {Distance3::FromMM(3600, 1500, 100), Angle::FromDegrees(90), Distance3::FromMM(800, 800, 200)};
  stage.View->SetZoom(0.06f);
  stage.Redraw();
  stage.Framework.SelectionManager->QueueForSelection(shower);
  stage.Frame();
  std::vector<float> places;
  for (const auto& shape : stage.View->VisibleShapes()) {
    const auto tag = shape->Tags.FindTagOfType<DimensionTextTag>();
    if (tag && tag->Text == "40") places.push_back(dynamic_cast<const Text&>(*shape->Shape()).BasePoint.X);
  }
  ASSERT_EQ(places.size(), 1u);
  // The object covers x 3200 to 4000 and touches the wall, and its middle is 400 mm from it. The
  // text must be on the near side of the wall.
  EXPECT_LT(places[0], 4000);
}

TEST(FloorDimensions, MoveTheValueOfAnAngleOffAnotherText) {
  AngleDimensionParameters corner;
  corner.Text = "180";
  corner.Vector0 = Float2::UnitY();
  corner.Vector1 = -Float2::UnitY();
  AngleDimension angle(corner, 1);
  // Returns a copy, so `inTheMiddle` keeps the first place when the label moves later.
  const auto value = [&] { return dynamic_cast<const Text&>(*angle.GetShapes().back()->Shape()); };
  const Text inTheMiddle = value();

  LabelPlacer crowded(1), empty(1);
  crowded.Reserve(inTheMiddle);
  angle.PlaceLabel(crowded);
  EXPECT_GT(Float2::Distance(value().BasePoint, inTheMiddle.BasePoint), 5);
  // Placing starts from the middle again, not from where the last placer left the text.
  angle.PlaceLabel(empty);
  EXPECT_EQ(value().BasePoint, inTheMiddle.BasePoint);
}

TEST(FloorDimensions, JoinShortLinesWithTheirNeighbours) {
  const auto join = [](const std::vector<float>& places) {
    Texts texts;
    for (const auto& line : JoinParameterModifier::JoinShortDimensions(MakeChain(places))) texts.push_back(line.Text);
    return texts;
  };
  // A short line is joined to the neighbours on both sides: 200, 5 and 100 become 205 and 105. In
  // the first chain 5 + 100 gives 10.5 and follows the untouched 12.5. Without a neighbour the
  // short line disappears.
  EXPECT_EQ(join({0, 5, 105, 230}), (Texts{"12.5", "10.5"}));
  EXPECT_EQ(join({0, 200, 205, 305}), (Texts{"20.5", "10.5"}));
  EXPECT_EQ(join({0, 5}), Texts());
}

TEST(FloorDimensions, ShowAnAngleEitherWayRoundAndPassOnWhatIsTyped) {
  AngleDimensionParameters corner;
  corner.Text = "270";
  corner.Vector0 = Float2::UnitX();
  corner.Vector1 = Float2::UnitY();
  corner.Clockwize = false;
  corner.DimensionOffset = Distance::FromMM(100);
  float change = 0;
  corner.OnEdited = [&](Angle typed, Angle old) { change = (typed - old).ToDegrees(); };

  // The angle is given the address of `edits` and its subscription ends when it is destroyed, so
  // `edits` is declared first and outlives it.
  AngleDimensionShapeEditSubscriptionManager edits;
  auto angle = std::make_unique<AngleDimension>(corner, 1, &edits);
  const auto shapes = angle->GetShapes();
  const auto& sector = dynamic_cast<const Pie&>(*shapes[0]->Shape());
  EXPECT_NEAR((sector.EndDegree - sector.StartDegree).ToDegrees(), 270, 0.01f);
  EXPECT_NEAR(dynamic_cast<const Text&>(*shapes[1]->Shape()).BasePoint.Length(), 108, 0.01f);

  edits.Edit(*shapes[1], Angle::FromDegrees(280));
  EXPECT_NEAR(change, 10, 0.01f);
  angle.reset();
  EXPECT_THROW(edits.Edit(*shapes[1], Angle::Zero), ArgumentError);
}

}  // namespace
}  // namespace tessor
