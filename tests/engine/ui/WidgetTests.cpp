/*
 * Checks where widgets end up and which of them the pointer meets, by reading rectangles in pixels
 * or in the root's units. Tests change the device, a target or an object's state, run frames where
 * the change needs them, and compare with numbers worked out by hand. The root covers the screen
 * with its origin in the middle and y pointing up, while screen rectangles count from the lower
 * left corner.
 */
#include "engine/ui/Widget.h"

#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiTest.h"

namespace tessor::engine {

// Lets a failed comparison print the rectangles in readable form.
static std::ostream& operator<<(std::ostream& stream, const Rect& rect) {
  return stream << rect.X << ", " << rect.Y << ", " << rect.Width << " x " << rect.Height;
}
// Compares exactly, which suits whole numbers at one pixel per unit. Where a scale brings in
// fractions, the tests compare each side with a tolerance instead.
static bool operator==(const Rect& a, const Rect& b) {
  return a.X == b.X && a.Y == b.Y && a.Width == b.Width && a.Height == b.Height;
}

class WidgetTest : public UiTest {
 protected:
  // Writes the new size straight into the device info, then runs the stage so that widgets already
  // present can follow it.
  void Resize(int width, int height) {
    DeviceInfo& device = _stage.Application().Device;
    device.Width = width;
    device.Height = height;
    _stage.Frames();
  }
};

TEST_F(WidgetTest, FollowsItsAnchorsAtAnyScreenSize) {
  struct Case {
    std::string Name;
    std::function<void(Widget&, SceneObject& root)> Tie;
    Rect At1280x800, At2400x1600;  // pixels; two of them are 1.5 units on the larger screen
  };
  // The larger screen has 4/3 pixels per unit. Fill takes its offsets in the order left, right,
  // bottom, top: 1280 - 10 - 20 = 1250 wide and 800 - 30 - 40 = 730 high, and on the larger screen
  // 30 × 4/3 = 40 pixels go from the width.
  const Case cases[] = {
      {"fills",
       [](Widget& w, SceneObject& root) { w.Fill(root, 10, -20, 30, -40); },
       {10, 30, 1250, 730},
       {13, 40, 2400 - 40, 1600 - 93}},
      {"keeps its size at the right",
       [](Widget& w, SceneObject& root) {
         // With one side tied, the width stays: the right edge lies at 1280 - 12 = 1268, so the
         // left one is at 1168.
         w.Right = {&root, 1, -12};
       },
       {1280 - 112, 350, 100, 100},
       {2251, 733, 133, 133}},
      {"from the middle to the top",
       [](Widget& w, SceneObject& root) {
         // With two opposite sides tied, the height gives way: from 400 + 6 = 406 up to 800 leaves
         // 394.
         w.Bottom = {&root, 0.5f, 6};
         w.Top = {&root, 1, 0};
       },
       {590, 406, 100, 394},
       {1133, 808, 133, 792}},
      {"never negative",
       [](Widget& w, SceneObject& root) {
         // The right edge would lie 20 units left of the left one. The left one wins and the width
         // stops at 0.
         w.Left = {&root, 0, 30};
         w.Right = {&root, 0, 10};
       },
       {30, 350, 0, 100},
       {40, 733, 0, 133}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.Name);
    // The case before has left the larger size behind. The new widget is measured without another
    // frame, so its anchors must take hold as it is added.
    Resize(1280, 800);
    Widget& widget =
        Add(Root(), each.Name, {-50, -50, 100, 100}, std::function([&](Widget& made) { each.Tie(made, Root()); }));
    EXPECT_EQ(widget.ScreenRect(), each.At1280x800);
    Resize(2400, 1600);
    const Rect rect = widget.ScreenRect();
    EXPECT_NEAR(rect.X, each.At2400x1600.X, 1);
    EXPECT_NEAR(rect.Y, each.At2400x1600.Y, 1);
    EXPECT_NEAR(rect.Width, each.At2400x1600.Width, 1);
    EXPECT_NEAR(rect.Height, each.At2400x1600.Height, 1);
  }
}

TEST_F(WidgetTest, FollowsAsOftenAsItIsSetTo) {
  Widget& target = Add(Root(), "Target", {0, 0, 100, 50});
  const auto follower = [&](Following follow) -> Widget& {
    return Add(Root(), "Follower", {0, 0, 10, 10}, std::function([&, follow](Widget& widget) {
                 widget.Left = {&target.Object(), 1, 5};
                 widget.Follow = follow;
               }));
  };
  Widget &always = follower(Following::EveryFrame), &once = follower(Following::OnEnable);
  target.Width = 200;  // its right edge is now at 150
  _stage.Frames();
  // The target's right edge was at 100 when both followers were added, hence 100 + 5 for the one
  // that has not looked again.
  EXPECT_EQ(always.RectIn(Root()).X, 155);
  EXPECT_EQ(once.RectIn(Root()).X, 105);
  Root().Broadcast("UpdateAnchors");
  EXPECT_EQ(once.RectIn(Root()).X, 155);
  target.Width = 100;
  // Switching the object off and on is enough to make it look again, without a frame.
  once.Object().SetActive(false);
  once.Object().SetActive(true);
  EXPECT_EQ(once.RectIn(Root()).X, 105);
}

TEST_F(WidgetTest, GridsPlaceTheirActiveChildrenAndTellThoseAbove) {
  Widget& page = Add(Root(), "Page", {0, -300, 200, 300});
  Grid& column = page.Object().Add<Grid>();
  // The page's top left corner is the root's origin. The title takes 0 to -30, and after a gap of
  // 10 the tiles begin at -40.
  column.Gap = {0, 10};
  Widget& title = Add(page.Object(), "Title", {0, 0, 200, 30});
  SceneObject& tiles = page.Object().AddChild("Tiles", [](SceneObject& object) {
    Grid& grid = object.Add<Grid>();
    grid.Columns = 2;
    grid.Cell = {60, 40};
  });
  Widget& foot = Add(page.Object(), "Foot", {0, 0, 200, 20});
  std::vector<Widget*> items;
  for (int i = 0; i < 4; ++i) items.push_back(&Add(tiles, "Tile", {0, 0, 50, 40}));
  items[1]->Object().SetActive(false);
  // Only the inner grid is laid out here. The foot can be in its place only if the page's grid has
  // been laid out as well.
  tiles.Get<Grid>()->Layout();

  const SceneObject& root = Root();
  EXPECT_EQ(title.RectIn(root), (Rect{0, -30, 200, 30}));
  EXPECT_EQ(items[0]->RectIn(root), (Rect{0, -80, 50, 40}));
  // The inactive tile takes no cell, so the third one moves up into the second column. The fourth
  // opens a second row, the tiles end at -120, and the foot begins at -130 after the gap.
  EXPECT_EQ(items[2]->RectIn(root), (Rect{60, -80, 50, 40}));
  EXPECT_EQ(items[3]->RectIn(root), (Rect{0, -120, 50, 40}));
  EXPECT_EQ(foot.RectIn(root), (Rect{0, -150, 200, 20}));
}

TEST_F(WidgetTest, FindsTheTopmostHitAreaWithinItsClips) {
  const auto takesPointer = std::function([](Widget& widget) { widget.TakesPointer = true; });
  Widget& back = Add(Root(), "Back", {0, 0, 200, 200}, takesPointer);
  Widget& front = Add(Root(), "Front", {0, 0, 100, 100}, takesPointer);
  Widget& raised = Add(Root(), "Raised", {0, 0, 50, 50}, takesPointer);
  raised.Depth = 1;
  ScrollView& view = Add<ScrollView>(Root(), "View", {300, 0, 100, 100});
  // Counted from the view's middle at (350, 50), the item covers y from -200 to 100 in the root's
  // units, while the view shows 0 to 100.
  Widget& item = Add(view.Object(), "Item", {-50, -250, 100, 300}, takesPointer);
  const auto at = [&](float x, float y) {
    // Takes a point in the root's units, whose origin is at pixel (640, 400), and yields an empty
    // name where nothing is hit.
    _stage.MoveTo({640 + x, 400 + y});
    const SceneObject* hovered = _stage.Application().Pointer.Hovered();
    return hovered ? hovered->Name : "";
  };
  _stage.Frames();
  EXPECT_EQ(at(150, 150), "Back");
  EXPECT_EQ(at(80, 80), "Front");
  EXPECT_EQ(at(20, 20), "Raised");
  raised.Object().SetActive(false);
  EXPECT_EQ(at(20, 20), "Front");
  front.TakesPointer = false;
  EXPECT_EQ(at(20, 20), "Back");
  back.Depth = -1;
  EXPECT_EQ(at(350, 50), "Item");
  EXPECT_EQ(at(350, -50), "") << "the view cuts it off";
  EXPECT_EQ(at(450, 50), "");
  EXPECT_TRUE(view.Shows(item));
}

TEST_F(WidgetTest, ConvertsBetweenPixelsAndTurnedOrScaledSpaces) {
  Widget& widget = Add(Root(), "Turned", {100, 100, 40, 20});
  widget.Object().Euler.Z = 90;
  widget.Object().Scale = {2, 2, 1};
  const Rect rect = widget.ScreenRect();
  // Doubled, 40 × 20 becomes 80 × 40, and the quarter turn swaps the sides.
  EXPECT_NEAR(rect.Width, 40, 0.01);
  EXPECT_NEAR(rect.Height, 80, 0.01);
  // After the quarter turn the widget's x axis points up the screen, so 20 pixels up are 20 / 2 =
  // 10 units along x.
  const Float2 point = Root().Get<UiRoot>()->ToSpace(widget.Object(), rect.Centre() + Float2(0, 20));
  EXPECT_NEAR(point.X, 10, 0.01);
  EXPECT_NEAR(point.Y, 0, 0.01);
}

TEST_F(WidgetTest, DenseScreensGetLargerWidgetsAsLongAsAllFits) {
  UiRoot& root = *Root().Get<UiRoot>();
  root.MinimumWidth = 960;
  const struct {
    int Width, Height;
    // The density of 191.5 / 96 is rounded to a full 2, which leaves 2560 / 2 = 1280 units. At
    // 1280 pixels a factor of 2 would leave 640, less than MinimumWidth, while 1.25 leaves 1024.
    // At 960 pixels any factor above 1 would be too much.
    float Dpi, PixelsPerUnit;
  } cases[] = {{1920, 1080, 110, 1},
               {2560, 1440, 96, 1.2f},
               {2560, 1440, 191.5f, 2},
               {1280, 900, 192, 1.25f},
               {960, 1440, 192, 1}};
  for (const auto& each : cases) {
    DeviceInfo& device = App::Current().Device;
    device.Width = each.Width;
    device.Height = each.Height;
    device.Dpi = each.Dpi;
    EXPECT_FLOAT_EQ(1 / root.UnitsPerPixel(), each.PixelsPerUnit) << each.Width << " at " << each.Dpi;
  }
}

}  // namespace tessor::engine
