// From the empty planner to a tiled bathroom that is saved and opened again, by mouse and keyboard alone. A picture of
// each step is left in build/pictures/walkthrough.
#include <gtest/gtest.h>

#include <cmath>

#include "Picture.h"
#include "app/Story.h"
#include "files/RoomDifference.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/ITilingSchema.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/SurfaceRegion.h"
#include "model/elements/Wall.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/products/Tile.h"
#include "model/room/Room.h"
#include "model/text/DistanceFormatter.h"

namespace tessor {
namespace {

// Null if the background is not tiled, which TileTwoWalls uses to count the tiled walls.
Ref<TiledSurfaceRegion> TilesOn(const Construction& element) {
  return As<TiledSurfaceRegion>(element.MainFace()->BackgroundRegion);
}

// Needs a tiled element. It looks at the first tile of the pattern only, which is enough for
// patterns of a single tile.
std::string TileNumberOn(const Construction& element) {
  return TilesOn(element)->TilingSchema->Tiles().at(0)->Metadata->ObjectID;
}

// Tells one continuous story: every step works on the room, the selection and the open tab that
// the step before has left. Coordinates in later steps are therefore results of earlier ones, and
// a change to one step usually shifts the numbers in those that follow.
class Walkthrough : Story {
 public:
  using Story::Story;

  void Tell() {
    Step("start", [this] { StartThePlanner(); });
    Step("settings", [this] { ChooseTheSettings(); });
    Step("walls", [this] { DrawAnLShapedRoom(); });
    Step("moved walls", [this] { MoveAWallAndACorner(); });
    Step("dimension", [this] { TypeIntoADimension(); });
    Step("openings", [this] { PutInADoorAndAWindow(); });
    Step("door", [this] { MoveAndWidenTheDoor(); });
    Step("washbasin", [this] { PlaceAWashbasin(); });
    Step("block", [this] { ShapeABlock(); });
    Step("copies", [this] { CopyStepAndDelete(); });
    Step("floor tiles", [this] { TileTheFloor(); });
    Step("wall tiles", [this] { TileTwoWalls(); });
    Step("joints", [this] { ChooseTheJoints(); });
    Step("area", [this] { InlayAWoodenPanel(); });
    Step("redone", [this] { UndoAndRedoEverything(); });
    Step("3D", [this] { LookAtItIn3D(); });
    Step("opened", [this] { SaveAndOpenItAgain(); });
    Step("restored", [this] { SurviveAPowerFailure(); });
  }

 private:
  void StartThePlanner() {
    _user.StartPlanner();
    EXPECT_TRUE(TheRoom().Walls.empty());
    EXPECT_FALSE(_user.CanClick("Undo"));
  }

  void ChooseTheSettings() {
    _user.Click("Settings");
    _user.Choose("Units", _units.Name);
    _user.Choose("Quality", "Low");
    Keep("settings page");
    _user.Click("Save");
    // Ends at 24 squares, shown as 240 cm or 96 inches. The last step enters 26 again and needs
    // that to be a change.
    for (const int height : {26, 24}) {
      _user.Enter("Wall height", Typed(height));
      EXPECT_EQ(_user.Reads("Wall height"), Shown(height));
    }
  }

  void DrawAnLShapedRoom() {
    // (20, 16) is the middle of the 40 by 32 room drawn below. This has to precede every use of
    // At, and the origin must then stay put for the whole story.
    PutInTheMiddle(20, 16);
    _user.Click("Draw walls");
    EXPECT_TRUE(_user.Sees("HelpTip"));
    _user.Click(At(0, 0));
    _user.Click(At(40, 0));
    // The pointer gives only the direction of the wall; the typed length decides where it ends.
    // The corner lands at (40, 20), not at (40, 12).
    _user.PointAt(At(40, 12));
    // Typed with an explicit unit in both systems: 2000 mm for metric squares, 2032 mm for
    // imperial ones.
    _user.Enter(std::to_string(std::lround(20 * _units.Square.ToMM())) + " mm");
    Keep("drawing");
    // The last click hits the first corner again, which closes the room and ends the drawing.
    for (const Distance3& corner : {At(24, 20), At(24, 32), At(0, 32), At(0, 0)}) _user.Click(corner);
    EXPECT_TRUE(RoomExtensions::IsClosed(TheRoom()));
    EXPECT_EQ(Outline(), "0,0 40,0 40,20 24,20 24,32 0,32");
    EXPECT_FALSE(_user.Sees("HelpTip"));
  }

  void MoveAWallAndACorner() {
    // Walls lie outside the line through the corners, so 0.7 beyond x = 40 is in the body of the
    // right wall. Dragging it 4 squares to the left takes both its corners from 40 to 36.
    _user.Click(At(40.7f, 6));
    EXPECT_EQ(_user.Reads("Length"), Shown(20));
    _user.Drag(At(40.7f, 6), At(36.7f, 6));
    EXPECT_EQ(Outline(), "0,0 36,0 36,20 24,20 24,32 0,32");

    _user.Click(At(24.7f, 29));
    // Switched over so that the dragged corner moves alone and leaves a slanted wall from (24, 20)
    // to (20, 32). The second switch restores the setting for the later steps.
    _user.Switch("Right angles");
    _user.Drag(At(24, 32), At(20, 32));
    EXPECT_EQ(Outline(), "0,0 36,0 36,20 24,20 20,32 0,32");
    _user.Switch("Right angles");
  }

  void TypeIntoADimension() {
    _user.Click(At(8, -0.7f));
    // Formatted by the planner's own formatter, because ClickDimension looks for exactly the text
    // that is shown.
    _user.ClickDimension(DistanceFormatter::GetCurrentUnitsDimensionString(_units.Square * 36, false));
    Keep("dimension prompt");
    _user.Enter(Typed(38));
    EXPECT_EQ(_user.Reads("Length"), Shown(38));
    // The start of the top wall stays in place and its end moves from 36 to 38, taking the right
    // wall along.
    EXPECT_EQ(Outline(), "0,0 38,0 38,20 24,20 20,32 0,32");
  }

  void PutInADoorAndAWindow() {
    _user.Click("Openings");
    // The two openings go in by different ways: the door by a double click and a click on the
    // wall, the window by dragging it from the list. Their order matters, as the door is
    // Apertures[0] from here on and the window Apertures[1].
    _user.DoubleClick("Sidebrowser/Door");
    _user.Click(At(8, 32.5f));
    ASSERT_EQ(TheRoom().Apertures.size(), 1);
    _user.Drag("Sidebrowser/Window", At(28, -0.5f));
    ASSERT_EQ(TheRoom().Apertures.size(), 2);

    const Aperture& window = *TheRoom().Apertures[1];
    _user.Enter("Width", Typed(14));
    EXPECT_EQ(_user.Reads("Width"), Shown(14));
    // The opening is as deep as the wall, 1.5 squares, so its middle lies 0.75 outside the wall's
    // line.
    EXPECT_TRUE(IsNear(SizeOf(window.Scale), {14, 1.5f}));
    EXPECT_TRUE(IsNear(PlaceOf(window), {28, -0.75f}));
  }

  void MoveAndWidenTheDoor() {
    const Aperture& door = *TheRoom().Apertures[0];
    _user.Click(At(8, 32.75f));
    _user.Enter("Width", Typed(8));
    _user.Drag(At(8, 32.75f), At(10, 32.75f));
    EXPECT_TRUE(IsNear(PlaceOf(door), {10, 32.75f}));
    // A door of 8 squares around x = 10 reaches from 6 to 14. Pulling its right edge to 15 leaves
    // the left one at 6, which makes it 9 wide with its middle at 10.5.
    _user.Drag(At(14, 32.75f), At(15, 32.75f));
    EXPECT_TRUE(IsNear(PlaceOf(door), {10.5f, 32.75f}));
    EXPECT_EQ(_user.Reads("Width"), Shown(9));
  }

  void PlaceAWashbasin() {
    _user.Click("Objects");
    _user.Type("Search", "washbasin 60");
    ASSERT_EQ(_user.CatalogueEntries().size(), 1);
    _user.Drag(_user.CatalogueEntries()[0], At(10, 2));
    ASSERT_EQ(TheRoom().Objects.size(), 1);
    const RoomObject& basin = *TheRoom().Objects[0];
    // Taken from the placed object, since the product's depth is no whole number of squares.
    const float halfDepth = SizeOf(basin.Position->Scale).Y / 2;
    EXPECT_TRUE(IsNear(PlaceOf(basin), {10, halfDepth})) << "its back is at the wall";
    Keep("washbasin placed");

    // Moved away from the wall, to leave room for turning it. The exact place depends on snapping,
    // so the following drags start from where it really is.
    _user.Drag(At(10, halfDepth), At(14, 12 + halfDepth));
    const Float2 moved = PlaceOf(basin);
    EXPECT_TRUE(IsNear(moved, {14, 12 + halfDepth}, Snapped));
    // The rotation handle sits beyond the back, which still faces up the plan. Pulling it to the
    // left of the middle is a quarter turn anticlockwise.
    _user.Drag(At(moved.X, moved.Y - halfDepth - RotationHandleReach()), At(6, moved.Y));
    // The remainder brings equal angles together: 270 degrees also becomes -90.
    EXPECT_NEAR(std::remainder(basin.Position->Rotation.ToDegrees(), 360), -90, 0.1);
    // The back now faces left, so against the left wall the middle is half a depth from x = 0.
    _user.Drag(At(moved.X, moved.Y), At(halfDepth, 14));
    EXPECT_TRUE(IsNear(PlaceOf(basin), {halfDepth, 14}));
  }

  void ShapeABlock() {
    _user.Click("Walls");
    _user.Drag("Sidebrowser/Block", At(16, 10));
    ASSERT_EQ(TheRoom().Murals.size(), 1);
    const Mural& block = *TheRoom().Murals[0];
    _user.Enter("Width", Typed(4));
    Keep("block placed");
    const Float2 placed = PlaceOf(block);
    _user.Drag(At(placed.X, placed.Y), At(27, 12));
    EXPECT_TRUE(IsNear(PlaceOf(block), {27, 12}));
    // Around (27, 12) the block of 10 by 4 has a corner at (32, 14). Pulling that by 2 both ways
    // gives 12 by 6, while the opposite corner stays at (22, 10), so the middle moves to (28, 13).
    _user.Drag(At(32, 14), At(34, 16));
    EXPECT_EQ(_user.Reads("Length"), Shown(12));
    EXPECT_EQ(_user.Reads("Width"), Shown(6));
    // The top side is now at y = 10, with the handle beyond it. Pulled level with the middle on
    // the right, it makes a quarter turn.
    _user.Drag(At(28, 10 - RotationHandleReach()), At(36, 13));
    EXPECT_EQ(_user.Reads("Rotation"), "90");
    // Turned, the block is 6 wide and 12 long. Around (35, 14) it reaches x = 38 and y = 20 and so
    // fits into the corner of the room.
    _user.Drag(At(28, 13), At(35, 14));
    EXPECT_TRUE(IsNear(PlaceOf(block), {35, 14}));
  }

  void CopyStepAndDelete() {
    // A reference to the room's own list, so the sizes and entries checked below follow each paste
    // and deletion.
    const std::vector<Ref<Mural>>& blocks = TheRoom().Murals;
    const Ref<Mural> original = blocks.at(0);
    // Pastes once by button and once by keyboard; each copy is put down by a click in the room.
    _user.Click("Copy");
    _user.Click("Paste");
    _user.Click(At(12, 22));
    _user.Press(SDLK_v, KMOD_CTRL);
    _user.Click(At(20, 6));
    ASSERT_EQ(blocks.size(), 3);
    EXPECT_EQ(blocks[2]->Position->Scale, original->Position->Scale);
    Keep("pasted");

    // The copy pasted last is selected, so Previous leads to blocks[1] and Next back to blocks[2],
    // which the Delete key then removes.
    _user.Click("Previous");
    EXPECT_EQ(Selection(), blocks[1]);
    _user.Click("Next");
    EXPECT_EQ(Selection(), blocks[2]);
    _user.Press(SDLK_DELETE);
    ASSERT_EQ(blocks.size(), 2);
    _user.Click(At(PlaceOf(*blocks[1]).X, PlaceOf(*blocks[1]).Y));
    _user.Click("RightPanel/Delete");
    EXPECT_EQ(blocks, std::vector{original});
  }

  void TileTheFloor() {
    _user.Click("Tiles");
    EXPECT_TRUE(_user.Sees("HelpTip"));
    _user.Choose("Maker", "Sample Stone");
    _user.Choose("Series", "Slate");
    _user.Choose("Size", "60x60");
    // Each choice narrows the list: three slates are left in this size, and the colour leaves one.
    EXPECT_EQ(_user.CatalogueEntries().size(), 3);
    _user.Choose("Colour", "Beige");
    ASSERT_EQ(_user.CatalogueEntries().size(), 1);
    _user.Drag(_user.CatalogueEntries()[0], At(14, 14));
    EXPECT_EQ(TileNumberOn(*TheRoom().Floor), "22006");
    EXPECT_TRUE(_user.Sees("RightPanel/Sample Stone"));
    _user.Enter("Angle", "45");
    EXPECT_NEAR(TilesOn(*TheRoom().Floor)->TilingSchema->Angle().ToDegrees(), 45, 0.01);
  }

  void TileTwoWalls() {
    _user.Click("Walls");
    // The left wall runs from (0, 32) to (0, 0) and closes the room, which makes it the sixth,
    // Walls[5].
    _user.Click(At(-0.7f, 26));
    _user.Click("Views/Wall");
    Keep("elevation");
    _user.Click("Tiles");
    _user.Choose("Maker", "Sample Clay");
    _user.Choose("Series", "Gloss");
    _user.Choose("Size", "30x60");
    _user.Choose("Colour", "Sage");
    // In an elevation a click on the entry is enough to tile the wall; the next wall is tiled by
    // dragging instead.
    _user.Click(_user.CatalogueEntries().at(0));
    EXPECT_EQ(TileNumberOn(*TheRoom().Walls[5]), "11010");
    Keep("first wall tiled");

    // To the right of the last wall comes the first one, Walls[0]. It lies along y = 0, so places
    // on it are given by x and height.
    _user.ClickArrow(WallIterationType::Right);
    _user.Drag(_user.CatalogueEntries().at(0), At(8, 0, 12));
    EXPECT_EQ(TileNumberOn(*TheRoom().Walls[0]), "11010");
    // Tiling one wall must not spill over to the others.
    EXPECT_EQ(std::ranges::count_if(TheRoom().Walls, [](const Ref<Wall>& wall) { return bool(TilesOn(*wall)); }), 2);
  }

  void ChooseTheJoints() {
    _user.Click("Joints");
    _user.Click("Sidebrowser/Anthracite");
    const bool isMetric = _units.Name == "Metric";
    // Joints are typed in millimetres or as a fraction of an inch, unlike the room's lengths: 1/4
    // inch is 6.35 mm.
    _user.Enter("Between tiles", isMetric ? "6" : "1/4");
    const auto tiles = TilesOn(*TheRoom().Walls[0]);
    EXPECT_EQ(tiles->Grout->Metadata->Name.ToLocalizedString(), "Anthracite");
    EXPECT_TRUE(_user.Sees("RightPanel/Anthracite"));
    EXPECT_NEAR(tiles->TilingSchema->InsideDistance().ToMM(), isMetric ? 6 : 6.35, 0.01);
  }

  void InlayAWoodenPanel() {
    _user.Click("Areas");
    _user.Click("Sidebrowser/Rectangle");
    // From a height of 18 down to 12 and from x = 4 to 12: a rectangle of 8 by 6 around (8, 15).
    _user.Drag(At(4, 0, 18), At(12, 0, 12));
    const ConstructionFace& face = *TheRoom().Walls[0]->FrontFace;
    ASSERT_EQ(face.Regions().size(), 1);
    // Read afresh at each use, because the drags and fields below keep changing the area.
    const auto area = [&] { return face.Regions().at(0)->OriginalArea; };
    const auto middle = [&] { return PlaceOnWall(area()); };
    EXPECT_TRUE(IsNear(middle(), {8, 15}, Snapped));
    // Typing the size removes what snapping has added, so the handles are where the next drags
    // expect them.
    _user.Enter("Width", Typed(8));
    _user.Enter("Height", Typed(6));
    _user.Drag(At(7, 0, 14), At(9, 0, 12));
    EXPECT_TRUE(IsNear(middle(), {10, 13}, Snapped));
    Keep("area moved");
    // The right edge is 4 squares from the middle. Pulling it by 2 widens the area from 8 to 10.
    _user.Drag(At(middle().X + 4, 0, middle().Y), At(middle().X + 6, 0, middle().Y));
    EXPECT_NEAR(SizeOf(area()).X, 10, Snapped);
    _user.Enter("Width", Typed(10));
    // The top edge is 3 above the middle, with the handle beyond it. A quarter turn makes the area
    // of 10 by 6 stand upright, so its bounds are 10 high.
    _user.Drag(At(middle().X, 0, middle().Y + 3 + RotationHandleReach()), At(middle().X + 8, 0, middle().Y));
    EXPECT_NEAR(SizeOf(area()).Y, 10, Pointed) << "upright";
    Keep("area turned");

    _user.Click("Materials");
    _user.Choose("Maker", "Wood");
    _user.Click("Sidebrowser/Walnut");
    _user.Enter("Rotation", "90");
    // Looked up again after the material was applied, since the region has to be a textured one by
    // now.
    const auto wood = As<TexturedSurfaceRegion>(face.Regions().at(0));
    EXPECT_EQ(wood->MaterialInfo->Metadata->Name.ToLocalizedString(), "Walnut");
    EXPECT_NEAR(wood->TexturingAngle.ToDegrees(), 90, 0.01);
  }

  void UndoAndRedoEverything() {
    // Taken before the first undo, to compare with the room after the last redo.
    const std::string finished = RoomAsText();
    _user.Click("Walls");
    _user.Click("Views/Plan");
    while (_user.CanClick("Undo")) _user.Press(SDLK_z, KMOD_CTRL);
    // Undoing goes back to before the first wall, not just to some earlier room.
    EXPECT_TRUE(RoomExtensions::IsEmpty(TheRoom()));
    EXPECT_FALSE(Selection());
    Keep("undone");
    // The first redo goes through the button and the rest through the keyboard. Both loops end
    // when their button can no longer be clicked.
    _user.Click("Redo");
    while (_user.CanClick("Redo")) _user.Press(SDLK_y, KMOD_CTRL);
    EXPECT_EQ(FindDifference(RoomAsText(), finished), "");
    EXPECT_FALSE(As<SurfaceRegion>(Selection())) << "the plan would not show it";
  }

  void LookAtItIn3D() {
    _user.Click("Views/3D");
    Ref<engine::Texture> last;
    for (const std::string side : {"Front", "Right", "Back", "Left", "Top"}) {
      _user.Click("BottomPanel/" + side);
      const Ref<engine::Texture> picture = _user.View();
      // Each picture has to differ from the one before, which shows that the button has turned the
      // camera. The first has nothing to compare with.
      EXPECT_TRUE(!last || Difference(*picture, *last) != "") << side;
      last = picture;
      Keep("3D " + side, *picture);
    }
  }

  using Pictures = std::vector<std::pair<std::string, Ref<engine::Texture>>>;

  // Takes the same pictures in the same order on every call, because SaveAndOpenItAgain compares
  // them by position. It therefore sets the tab, selection and zoom itself and doesn't rely on
  // what was open before.
  Pictures LookAtEveryView() {
    Pictures pictures;
    _user.Click("Views/Plan");
    _user.Click("Objects");
    _user.Click(At(14, 14));  // deselects, or the handles would be framed too
    // Repeated until it settles: the framed bounds include line widths, which depend on the previous zoom.
    for (int i = 0; i < 4; ++i) _user.Click("Frame all");
    pictures.emplace_back("plan", _user.View());

    _user.Click("Walls");
    // Starts from the bottom wall, Walls[4]. Two steps to the right lead to the left wall with the
    // washbasin and then to the top wall with the window.
    _user.Click(At(2, 32.7f));
    _user.Click("Views/Wall");
    _user.Click("Objects");
    for (const char* name : {"wall with the washbasin", "wall with the window"}) {
      _user.ClickArrow(WallIterationType::Right);
      pictures.emplace_back(name, _user.View());
    }

    _user.Click("Views/3D");
    _user.Click("BottomPanel/Front");
    pictures.emplace_back("3D", _user.View());
    return pictures;
  }

  void DeclineToSave() {
    // The question may or may not come up, so both cases are accepted.
    if (_user.CanClick("No")) _user.Click("No");
  }

  void SaveAndOpenItAgain() {
    _user.Click("Settings");
    // Turned off here and checked again after the restart in the last step.
    _user.Switch("Help tips");
    _user.Switch("Grid in the plan");  // off, since the least rounding moves its lines by a pixel
    _user.Click("Save");
    const std::string saved = RoomAsText();
    const Pictures before = LookAtEveryView();
    _user.Click("Save");
    _user.Type("FileBrowser", "Our bathroom");
    Keep("save page");
    _user.Click("FileBrowser/Save");

    _user.Click("Walls");
    // Replaces the room by a template with eight walls, so that opening the file has to bring
    // everything back.
    _user.DoubleClick("Sidebrowser/T-shape");
    DeclineToSave();
    EXPECT_EQ(TheRoom().Walls.size(), 8);
    Keep("template");

    _user.Click("Open");
    DeclineToSave();
    _user.Click("FileBrowser/Our bathroom");
    Keep("open page");
    _user.Click("FileBrowser/Open");
    // Compares the data first; the pictures below also cover what the text might not hold, such as
    // how it is drawn.
    EXPECT_EQ(FindDifference(RoomAsText(), saved), "");
    const Pictures after = LookAtEveryView();
    for (std::size_t i = 0; i < before.size(); ++i) {
      const std::string& view = before[i].first;
      EXPECT_EQ(Difference(*after[i].second, *before[i].second), "") << view;
      Keep(view + " saved", *before[i].second);
      Keep(view + " opened", *after[i].second);
    }
  }

  void SurviveAPowerFailure() {
    _user.Click("Walls");
    _user.Click("Views/Plan");
    _user.Enter("Wall height", Typed(26));
    // Nobody saves the change, so the planner has to store it by itself within this time.
    _user.Wait(61);
    const std::string unsaved = RoomAsText();
    // Starts anew over the same home folder, without closing the first planner properly.
    _user.StartPlanner();
    EXPECT_TRUE(_user.Sees("Restore the room?"));
    Keep("offer");
    _user.Click("Yes");
    EXPECT_EQ(FindDifference(RoomAsText(), unsaved), "");
    EXPECT_EQ(_user.Reads("Wall height"), Shown(26));
    _user.Click("Tiles");
    EXPECT_FALSE(_user.Sees("HelpTip")) << "the settings are kept too";
  }
};

// Each walkthrough is a test suite of its own, so that they can run in parallel.
TEST(MetricWalkthrough, EndsWithATiledBathroom) { Walkthrough({"Metric", Distance::FromCM(10), 10, " cm"}).Tell(); }
TEST(ImperialWalkthrough, EndsWithATiledBathroom) {
  // A square of 4 inches is 101.6 mm, so the same story runs in round inches: 38 squares are typed
  // as 152.
  Walkthrough({"Imperial", Distance::FromInches(4), 4, "\""}).Tell();
}

}  // namespace
}  // namespace tessor
