/*
 * Simulated clicks place blocks, room objects, doors, windows and corner blocks in a 3D view, or
 * give wall faces new regions and grout. In most tests a ToolStage3D gets one behavior through
 * Use, a click at a room coordinate in mm makes it act, and the model is checked afterwards.
 * UndoTheOnlyStep then shows that the gesture made exactly one undoable step, and it empties the
 * room again for the next tool. The test of a room without walls asks the placing helper directly
 * instead of clicking.
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "commands/core/ElementFactories.h"
#include "model/AddWalls.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/Grout.h"
#include "model/room/Bindings.h"
#include "model/tiling/Tilings.h"
#include "views/3d/tools/CoveringTools3D.h"
#include "views/3d/tools/PlacingTools3D.h"
#include "views/3d/tools/ToolStage3D.h"
#include "views/3d/tools/TransformHelpers3D.h"
#include "views/base/Events.h"

namespace tessor {
namespace {

using namespace CrossBehaviorInteractionEvents;

// The middle of the wall at x = 4000: half of its 3000 mm length and half of its 2500 mm height.
// The stage's camera stands at the same y and z, so the point lies straight ahead of it.
constexpr Float3 OnFarWall(4000, 1500, 1250);

// The turn is compared without its sign, so 90 and -90 degrees both pass and the expected value
// must not be negative.
void ExpectBox(const BoxObjectPositionInfo& box, const Float3& center, float degrees) {
  EXPECT_TRUE(box.Location.ToMM().EpsilonEquals(center, 2)) << box.Location.ToMM().ToString();
  EXPECT_NEAR(std::abs(box.Rotation.ToDegrees()), degrees, 0.01f);
}

TEST(Placing3D, PutsBlocksAndObjectsParallelToTheWallBeforeIt) {
  ToolStage3D stage;
  const Distance3 size = Distance3::FromMM(1000, 400, 800);
  stage.Use(New<BlockCreateBehavior3D>(New<DefaultBlockFactory>(Ref<const MuralMetadata>(), size)));
  stage.Click(OnFarWall);
  ASSERT_EQ(stage.Room().Murals.size(), 1u);
  // Turned by 90 degrees, the block has its depth of 400 along x, so its centre is at 4000 - 400 /
  // 2 = 3800. It stands on the floor although the click was at a height of 1250, hence z = 800 / 2
  // = 400.
  ExpectBox(*stage.Room().Murals[0]->Position, {3800, 1500, 400}, 90);
  EXPECT_EQ(stage.Selection(), stage.Room().Murals[0]);
  stage.UndoTheOnlyStep();

  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = size;
  data->MountingHeight = Distance::FromMM(300);
  stage.Use(New<RoomObjectCreateBehavior3D>(data));
  stage.Click(OnFarWall);
  ASSERT_EQ(stage.Room().Objects.size(), 1u);
  // The same box as before, raised by the mounting height: 300 + 800 / 2 = 700.
  ExpectBox(*stage.Room().Objects[0]->Position, {3800, 1500, 700}, 90);
  stage.UndoTheOnlyStep();
}

TEST(Placing3D, PutsADoorIntoTheWallThatIsClicked) {
  ToolStage3D stage;
  const auto door = MakeOpeningType();
  door->OpeningType = OpeningType::Door;
  door->BaseScale = Distance3::FromMM(900, 100, 2000);
  stage.Use(New<ApertureCreateBehavior3D>(door, door->BaseScale));
  stage.Click(OnFarWall);
  ASSERT_EQ(stage.Room().Apertures.size(), 1u);
  const Ref<Aperture> placed = stage.Room().Apertures[0];
  EXPECT_TRUE(BindingExtensions::IsBoundTo(*placed, *stage.Room().Walls[2], stage.Room()));
  // The origin is an upper corner of the door. The door is centred on the click, so y = 1500 - 900
  // / 2 = 1050, and z is its height of 2000 because it reaches down to the floor.
  const Float3 corner = placed->FrontHalfCoordinateSpace().OriginNative;
  EXPECT_TRUE(corner.EpsilonEquals({4000, 1050, 2000}, 1)) << corner.ToString();
}

TEST(Placing3D, PutsADoorIntoABlockOfARoomWithoutWalls) {
  RoomStage stage;
  const auto door = MakeOpeningType();
  door->OpeningType = OpeningType::Door;
  door->BaseScale = Distance3::FromMM(900, 100, 2000);
  // Each call asks the helper anew, so the same point can be tried before and after the block
  // exists.
  const auto place = [&] {
    return ApertureTransformHelper3D::TryPlaceAperture(*stage.Room, *door, door->BaseScale, Float3(2000, 1400, 1000));
  };
  EXPECT_FALSE(place());
  // The block is 200 thick around y = 1500, so one of its faces is at y = 1400, where the door is
  // tried.
  const Ref<Mural> block = stage.AddBlock({2000, 1500}, {2000, 200, 2400});
  stage.Rebuild();
  ASSERT_TRUE(place());
  EXPECT_EQ(place()->Host, block);
}

// The far side consists of two walls, and a casing for a cistern stands before it. The camera stands outside, so the
// first wall is hidden, and one sees where the second one is cut at their corner.
TEST(Placing3D, PutsAWindowIntoWhatIsPointedAt) {
  const auto window = MakeOpeningType();
  window->OpeningType = OpeningType::Window;
  window->BaseScale = Distance3::FromMM(600, 100, 600);
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const auto walls = AddWalls(*room, {{0, 3000}, {0, 0}, {4000, 0}, {4000, 1300}, {4000, 3000}}, Outline::Closed);
  // The casing reaches from x = 3800 to the wall and is 1000 high. The places at a height of 1600
  // are therefore seen above it, while the one at 600 lies on its front.
  RoomsMaker::AddBlock(*room, Distance3::FromMM(200, 1000, 1000), Distance3::FromMM(3900, 1500, 500), {}, {});
  ToolStage3D stage(room);
  stage.LookFrom({-6000, 1500, 1250});
  // The walls extend outwards from the outline, so their cut runs diagonally from (0, 0) away from
  // the room. Half the thickness in both directions is the middle of that cut.
  const float cut = walls[1]->Thickness.ToMM() / 2;
  const std::tuple<Float3, Ref<ModelObject>> cases[] = {{{4000, 1700, 1600}, walls[3]},
                                                        {{4000, 1200, 1600}, walls[2]},
                                                        {{3800, 1500, 600}, room->Murals[0]},
                                                        {{-cut, -cut, 1600}, walls[1]}};
  // Undoing at the end of each pass keeps the number of apertures at one for the next place.
  for (const auto& [place, host] : cases) {
    stage.Use(New<ApertureCreateBehavior3D>(window, window->BaseScale));
    stage.Click(place);
    ASSERT_EQ(room->Apertures.size(), 1u) << place.ToString();
    EXPECT_TRUE(BindingExtensions::IsBoundTo(*room->Apertures[0], *host, *room)) << place.ToString();
    stage.UndoTheOnlyStep();
  }
}

TEST(Placing3D, FillsTheNearestCornerWhereItsPreviewStood) {
  ToolStage3D stage;
  const auto metadata = New<MuralMetadata>(MultilingualStringContainer("Corner"), "1", MultilingualStringContainer());
  const auto tool = New<CornerMuralCreateBehavior3D>(metadata, Distance3::FromMM(900, 300, 700));
  stage.Use(tool);
  constexpr Float3 place(4000, 2500, 1250);
  // Only a move, without a button: the preview has to be read before the click that builds the
  // block.
  stage.View->OnMouseMove(stage.MouseAt(stage.PixelOf(place)));
  const auto previews = tool->GetToolOverlay()->Items();
  ASSERT_EQ(previews.size(), 1u);
  const auto preview = GetComponentOfType<GeometryFilterComponent>(*previews[0])->Mesh().Bounds();
  // The bounds belong to the mesh alone, so the position of the preview is added to get room
  // coordinates.
  const Float3 top = previews[0]->Transform().Position + preview.Maximum;

  stage.Click(place);
  ASSERT_EQ(stage.Room().Murals.size(), 1u);
  // A corner block is bound to the knot where two walls meet. The click at y = 2500 is 500 away
  // from the corner at y = 3000 and 2500 from the one at y = 0.
  const auto corner = As<WallKnot>(
      BindingExtensions::TryGetParentBinding(*stage.Room().Murals[0], stage.Room())->Parent->DataModelParent());
  EXPECT_EQ(corner->Location, Distance2::FromMM(4000, 3000));
  EXPECT_TRUE(top.EpsilonEquals({4000, 3000, 700}, 1)) << top.ToString();
  const ConstructionFace& face = *stage.Room().Murals[0]->TopFace;
  const Rectangle2D placed = face.Area.GetBounds();
  // Areas are compared rather than sides, so it doesn't matter which side of the block runs along
  // which axis of the face.
  EXPECT_NEAR(preview.GetDimensions().X * preview.GetDimensions().Y, placed.Width * placed.Height, 1);
}

TEST(Placing3D, EndsWithoutAnElementByTheRightButton) {
  ToolStage3D stage;
  std::vector<Ref<Aperture>> ends;
  stage.View->ToolManager().EventBus.EventPushed.Add(&ends, [&](const IEvent& e) {
    if (const auto* end = dynamic_cast<const AperturePlacedBehaviorDeactivateEvent*>(&e)) ends.push_back(end->Item);
  });
  const auto door = MakeOpeningType();
  stage.Use(New<ApertureCreateBehavior3D>(door, Distance3::FromMM(900, 100, 2000)));
  const Angle pan = stage.Camera().Pan();
  stage.DragPixels(stage.PixelOf(OnFarWall), {100, 0}, MouseButton::Right);
  EXPECT_NE(stage.Camera().Pan(), pan);
  EXPECT_TRUE(ends.empty()) << "it has only turned the view";
  // The drag has turned the camera, so it is set back before the click without movement that ends
  // the tool.
  stage.LookFrom({200, 1500, 1250});
  stage.Click(OnFarWall, MouseButton::Right);
  // One element that is a null reference: the tool has ended once, and without an aperture.
  EXPECT_EQ(ends, std::vector<Ref<Aperture>>(1));
  EXPECT_FALSE(stage.Commands->CanUndo());
}

TEST(Covering3D, ReplacesTheRegionThatIsClickedAndEndsBesideAll) {
  ToolStage3D stage;
  int ends = 0;
  stage.View->ToolManager().EventBus.EventPushed.Add(&ends, [&](const IEvent& e) {
    // The comparison counts as 1 for this kind of event and as 0 for others.
    ends += dynamic_cast<const GroutColorAssignBehaviorDeactivateEvent*>(&e) != nullptr;
  });
  const ConstructionFace& face = *stage.Room().Walls[2]->FrontFace;
  const Ref<SurfaceRegion> before = face.BackgroundRegion;
  stage.Use(New<RegionAssignBehavior3D>(New<EmptyRegionFactory>()));
  stage.Click(OnFarWall);
  EXPECT_NE(face.BackgroundRegion, before);
  EXPECT_EQ(stage.Selection(), face.BackgroundRegion);
  stage.UndoTheOnlyStep();
  EXPECT_EQ(face.BackgroundRegion, before);
  EXPECT_EQ(ends, 0);

  // From high above, the outside of the near wall can be seen.
  const Ref<SurfaceRegion> outside = stage.Room().Walls[2]->BackFace->BackgroundRegion;
  stage.LookFrom({6000, 1500, 8500}, -90, 75);
  stage.Use(New<RegionAssignBehavior3D>(New<EmptyRegionFactory>()));
  // The wall is 150 thick, so x = 4150 is its outer face. The click nevertheless changes the
  // region of the inner face, and the outer one keeps its own.
  stage.Click({4150, 1500, 1250});
  EXPECT_EQ(stage.Room().Walls[2]->BackFace->BackgroundRegion, outside);
  EXPECT_NE(face.BackgroundRegion, before);
  stage.UndoTheOnlyStep();
  stage.LookFrom({200, 1500, 1250});

  stage.Use(New<GroutColorAssignBehavior3D>(New<Grout>()));  // there are no tiles
  stage.Click(OnFarWall);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(stage.Commands->CanUndo());

  const auto tiles =
      New<TiledSurfaceRegion>(before->OriginalArea, before->Transform, MakeSchema(300, 200), New<Grout>());
  // Set in the model without a command, so this adds no undo step.
  stage.Room().Walls[2]->FrontFace->BackgroundRegion = tiles;
  const Ref<const Grout> white = New<Grout>(Grout{{}, Colors::White});
  stage.LookFrom({6000, 1500, 8500}, -90, 75);
  stage.Use(New<GroutColorAssignBehavior3D>(white));
  stage.Click({4150, 1500, 1250});
  EXPECT_EQ(tiles->Grout, white);
}

}  // namespace
}  // namespace tessor
