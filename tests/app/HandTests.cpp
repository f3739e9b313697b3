// The same input must give the same result, however its events are spread over frames.
#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "app/User.h"
#include "files/RoomDifference.h"
#include "frontend/ui/panel/UiHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/elements/WallKnot.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"
#include "views/base/ShownWall.h"
#include "views/base/View2DBase.h"
#include "views/input/InputEvents.h"

namespace tessor {
namespace {

// Records the SDL events of unhurried gestures, to be replayed later. Places are pixels from the bottom left.
class RecordingHand {
 public:
  // Belongs to the fixture's hand and not to its user, so the recording outlives a restart of the
  // planner.
  std::vector<SDL_Event> Events;

  void MoveTo(Float2 place) {
    // SDL counts from the top: a place at height 600 becomes 200.
    _mouse = {place.X, Height - place.Y};
    SDL_Event event{.type = SDL_MOUSEMOTION};
    event.motion.x = int(_mouse.X);
    event.motion.y = int(_mouse.Y);
    Make(event);
  }
  // Acts where the mouse was last moved, so MoveTo has to come first.
  void Button(SDL_EventType type, Uint8 button = SDL_BUTTON_LEFT) {
    SDL_Event event{.type = type};
    event.button.button = button;
    event.button.x = int(_mouse.X);
    event.button.y = int(_mouse.Y);
    Make(event);
  }
  // SDL gives a finger's place as a share of the window. The half pixel aims at a pixel's middle,
  // so that rounding on the way back can't hit its neighbour. A lift without a place reports the
  // lower left corner, not where the finger was.
  void Finger(SDL_EventType type, int finger, Float2 place = {}) {
    SDL_Event event{.type = type};
    event.tfinger.fingerId = finger;
    event.tfinger.x = (place.X + 0.5f) / Width;
    event.tfinger.y = (Height - place.Y + 0.5f) / Height;
    Make(event);
  }
  void Key(SDL_Keycode key, Uint16 modifiers = 0) {
    for (const SDL_EventType type : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event event{.type = type};
      event.key.keysym.sym = key;
      event.key.keysym.mod = modifiers;
      Make(event);
    }
  }

  // These use a finger on hand-held devices, else the mouse.
  void Click(Float2 place) { Drag(place, {}); }
  // An empty way makes this a click.
  void Drag(Float2 from, const std::vector<Float2>& way) {
    Press(from, way);
    Release();
  }
  void Press(Float2 from, const std::vector<Float2>& way) {
    // A second passes on the events' clock, so that two clicks in a row aren't taken for a double
    // click.
    _time += 1000;
    if (Settings::IsHandHeldDevice) {
      Finger(SDL_FINGERDOWN, 1, from);
    } else {
      MoveTo(from);
      Button(SDL_MOUSEBUTTONDOWN);
    }
    Move(way);
  }
  void Move(const std::vector<Float2>& way) {
    for (const Float2 place : way) Settings::IsHandHeldDevice ? Finger(SDL_FINGERMOTION, 1, place) : MoveTo(place);
  }
  void Release() { Settings::IsHandHeldDevice ? Finger(SDL_FINGERUP, 1) : Button(SDL_MOUSEBUTTONUP); }

 private:
  static constexpr float Width = 1280, Height = 800;

  // Four frames of 7.5 ms follow each event and add up to the 30 ms by which its timestamp
  // advances. This is the slow pace against which the replays are measured.
  void Make(SDL_Event event) {
    event.common.timestamp = _time += 30;
    Events.push_back(event);
    engine::App::Current().Handle(event);
    for (int i = 0; i < 4; ++i) engine::App::Current().Frame(0.0075);
  }

  Float2 _mouse;  // y counts from the top, as in SDL
  Uint32 _time = 0;
};

// The parameter chooses between the mouse and fingers.
class HandTest : public testing::TestWithParam<bool> {
 protected:
  // The setting must be in place before the planner starts. It is global, so the destructor resets
  // it for the tests that follow.
  HandTest() {
    Settings::IsHandHeldDevice = GetParam();
    Start();
  }
  ~HandTest() override {
    // An error that was logged anywhere in the test makes it fail, even if the room is right.
    EXPECT_EQ(_user->TakeLoggedErrors(), std::vector<std::string>());
    Settings::IsHandHeldDevice = false;
  }

  // Replaces the running planner, if there is one, by a fresh one with an empty room. Walls and
  // pixels obtained before belong to the old one.
  void Start() {
    _user.emplace().StartPlanner();
    _user->PlaceOf("Sidebrowser/Rectangle");  // waits for the ready-made rooms, which are loaded last
  }
  const Room& TheRoom() const { return _user->Planner().Framework.Room(); }
  void DragIn(std::string_view entry) {
    const Float2 tile = _user->PlaceOf(entry);
    // The first short step pulls the tile sideways out of the list; the later ones carry it into
    // the plan and slow down towards the end.
    _hand.Drag(tile, {tile + Float2(30, 0), {400, tile.Y}, {500, 400}, {600, 400}, {650, 400}});
  }
  // Done by the User and not recorded, because scrolling to the entry takes time.
  void ChooseToDrawWalls() {
    _user->Click("Draw walls");
    _user->PlaceOf("Sidebrowser/Block");
    _user->Wait(1);
  }
  // Draws a room and returns a pixel on its upper wall, as the plan is framed after the room is closed.
  Float2 DrawARoom() {
    // The fifth click repeats the first corner and closes the room, so that four walls result.
    for (const Float2 corner : {Float2(450, 600), {850, 600}, {850, 250}, {450, 250}, {450, 600}}) _hand.Click(corner);
    const Distance2 middle = _user->MiddleOfPlan();
    float top = middle.Y.ToMM();
    // World y grows downwards, so the smallest value belongs to the upper wall.
    for (const Ref<Wall>& wall : TheRoom().Walls) top = std::min(top, wall->StartKnot->Location.Y.ToMM());
    return PixelOf(Distance2::FromMM({middle.X.ToMM() - 1000, top - 70}));
  }

  Float2 PixelOf(Distance2 place) const {
    const Float2 pixel = _user->Planner().CurrentView2D()->CalculateWorldPosition(place).PixelPosition;
    // The view counts pixels from the top and the hand from the bottom. Rounding matters because
    // MoveTo cuts off fractions, which would turn 449.99 into 449.
    return {std::round(pixel.X), std::round(800 - pixel.Y)};
  }
  Ref<Wall> SelectedWall() const { return _user->Planner().Framework.SelectionManager->GetSelection<Wall>(); }
  // The pixel is computed before the press, so the click goes to where the wall is seen at that
  // moment.
  void ClickOn(const Wall& wall) { _hand.Click(PixelOf((wall.StartKnot->Location + wall.EndKnot->Location) / 2)); }

  std::optional<User> _user;
  RecordingHand _hand;
};

// The story is played once slowly, which records its events and gives the expected room. The same
// events are then replayed in fresh planners at other paces, and each must end in the same room.
TEST_P(HandTest, AStoryGivesTheSameRoomAtAnyPace) {
  ChooseToDrawWalls();
  const Float2 wall = DrawARoom();
  ASSERT_EQ(TheRoom().Walls.size(), 4u);
  std::string room = TextOf(TheRoom());
  // Each step has to change the room, or the comparison at the end would prove nothing about it.
  // The new text becomes the base for the next step.
  const auto changes = [&](const char* step) {
    EXPECT_NE(TextOf(TheRoom()), room) << step;
    room = TextOf(TheRoom());
  };
  _hand.Click(wall);
  _hand.Drag(wall, {wall - Float2(0, 20), wall - Float2(0, 40), wall - Float2(0, 60)});
  changes("a wall is moved");
  _hand.Key(SDLK_TAB);
  _hand.Click(_user->PlaceOf("Length/Plus"));
  changes("the next wall is made longer");
  // With a single motion between press and release, the block jumps from the list into the plan
  // without passing anything in between.
  _hand.Drag(_user->PlaceOf("Sidebrowser/Block"), {{700, 420}});
  changes("a block is flung in");
  _hand.Key(SDLK_DELETE);
  // Deleting leaves no block, the first undo brings it back, the second takes back its placing,
  // and the redo places it again, so one mural remains.
  for (const SDL_Keycode key : {SDLK_z, SDLK_z, SDLK_y}) _hand.Key(key, KMOD_CTRL);
  EXPECT_EQ(TheRoom().Murals.size(), 1u);
  room = TextOf(TheRoom());

  const struct {
    std::size_t Events;
    // The last pace exceeds the length of the recording, which is 41 events with the mouse and 32
    // with fingers: they all arrive before any frame is run for them.
    double Seconds;
  } paces[] = {{1, 0.02}, {1, 0.5}, {3, 0.02}, {1000, 0.5}};  // the events and the duration of one frame
  for (const auto& pace : paces) {
    // Start discards the user together with its errors, so they are checked first.
    EXPECT_EQ(_user->TakeLoggedErrors(), std::vector<std::string>());
    Start();
    ChooseToDrawWalls();
    for (std::size_t i = 0; i < _hand.Events.size(); ++i) {
      // Bypasses the hand, which would otherwise append to the events while they are being read.
      // Choosing the tool wasn't recorded and is therefore repeated above.
      engine::App::Current().Handle(_hand.Events[i]);
      if ((i + 1) % pace.Events == 0) engine::App::Current().Frame(pace.Seconds);
    }
    _user->Wait(1);
    EXPECT_EQ(FindDifference(TextOf(TheRoom()), room), "") << pace.Events << " events in " << pace.Seconds << " s";
  }
}

TEST_P(HandTest, AReadyMadeRoomThatIsDraggedInStandsInTheMiddle) {
  DragIn("Sidebrowser/Rectangle");
  // The walls don't have to exist as soon as the button is released.
  _user->WaitUntil("the room", [this] { return !TheRoom().Walls.empty(); });
  _user->Wait(1);
  Distance2 sum;
  for (const Ref<Wall>& wall : TheRoom().Walls) sum = sum + wall->StartKnot->Location;
  // The four start knots are the corners of the room, so a quarter of their sum is its centre. It
  // has to be near the middle of the plan, though the tile was dropped at another pixel.
  EXPECT_LT(_user->MiddleOfPlan().DistanceTo(sum / 4).ToMM(), 300);
}

// The second click must not switch the tool off again.
TEST_P(HandTest, ADoubleClickAlsoStartsATool) {
  _user->DoubleClick("Draw walls");
  DrawARoom();
  EXPECT_EQ(TheRoom().Walls.size(), 4u);
}

TEST_P(HandTest, ADraggedEntryDrawsNoWall) {
  _user->Click("Draw walls");
  // Three corners give two walls and leave the chain open, so a stray click would show up as a
  // third wall.
  for (const Float2 corner : {Float2(450, 600), {850, 600}, {850, 250}}) _hand.Click(corner);
  DragIn("Sidebrowser/Rectangle");
  ASSERT_TRUE(UiHelper::Covered()) << "the question whether to save";
  _user->Wait(1);
  // Cancelling keeps the drawing, which the count of two walls below confirms.
  _hand.Click(_user->PlaceOf("Cancel"));
  _user->Wait(1);

  DragIn("Sidebrowser/Block");
  EXPECT_EQ(TheRoom().Walls.size(), 2u);
  EXPECT_EQ(TheRoom().Murals.size(), 1u);
}

TEST_P(HandTest, AnEntryThatIsTakenBackIsNotPlaced) {
  _user->Click("Draw walls");
  DrawARoom();
  // The window is 800 pixels high, so 900 lies above it. Only a mouse can get there.
  const Float2 tile = _user->PlaceOf("Sidebrowser/Block"), outside(650, 900);
  for (const Float2 end : {tile, outside}) {
    if (GetParam() && end == outside) continue;
    _hand.Drag(tile, {tile + Float2(30, 0), {500, 400}, {600, 400}, {650, 400}, end});
    _user->Wait(1);
    EXPECT_TRUE(TheRoom().Murals.empty());
    EXPECT_FALSE(_user->Planner().Properties.State.IsCreateModeToolActive);
    EXPECT_FALSE(_user->Planner().Framework.SelectionManager->Selection()) << "Delete would remove a wall";
  }
  // Shows that the entry still works after it was taken back, so the empty rooms above don't come
  // from a drag that does nothing.
  DragIn("Sidebrowser/Block");
  EXPECT_EQ(TheRoom().Murals.size(), 1u);
}

TEST_P(HandTest, AListThatIsFoldedInOneViewLeavesThePlanInPlace) {
  DragIn("Sidebrowser/Rectangle");
  _user->WaitUntil("the room", [this] { return !TheRoom().Walls.empty(); });
  _user->Wait(1);
  const auto place = [this] { return _user->Planner().CurrentView2D()->AnimatableScaleOffset(); };
  const AnimatableScaleOffset before = place();
  for (const char* other : {"Wall", "3D"})
    for (const bool isFoldedThere : {true, false}) {
      if (isFoldedThere) _user->Click(std::string("TopPanel/") + other);
      _user->Click("Sidebrowser/Handle");
      _user->Click(isFoldedThere ? "TopPanel/Plan" : std::string("TopPanel/") + other);
      _user->Click("Sidebrowser/Handle");
      _user->Click("TopPanel/Plan");
      EXPECT_EQ(place().Zoom, before.Zoom) << other;
      EXPECT_EQ(place().PixelOffset, before.PixelOffset) << other;
    }
}

TEST_P(HandTest, AWallStopsWhereThePointerLeavesTheView) {
  if (GetParam()) return;  // a finger can't leave the screen
  _user->Click("Draw walls");
  const Float2 wall = DrawARoom(), topPanel(wall.X, 780);
  _hand.Click(wall);
  std::string rooms[2];
  // Both drags share their way up to the top panel, and the second goes on beyond the window. What
  // lies past the view's edge must make no difference.
  for (const bool goesOutside : {false, true}) {
    std::vector<Float2> way{wall + Float2(0, 20), {wall.X, 740}, topPanel};
    if (goesOutside) way.insert(way.end(), {{wall.X, 900}, {wall.X, 1500}});
    _hand.Drag(wall, way);
    rooms[goesOutside] = TextOf(TheRoom());
    // Undoing lets the second drag start from the same room, and leaves the unmoved room for the
    // check that the first drag moved anything.
    _hand.Key(SDLK_z, KMOD_CTRL);
  }
  EXPECT_NE(rooms[0], TextOf(TheRoom()));
  EXPECT_EQ(FindDifference(rooms[0], rooms[1]), "");
}

TEST_P(HandTest, ASecondButtonOrFingerLeavesNothingBehind) {
  _user->Click("Draw walls");
  const Float2 wall = DrawARoom();
  _hand.Click(wall);
  ASSERT_TRUE(_user->Planner().Framework.SelectionManager->GetSelection<Wall>());
  if (!GetParam()) {
    // The right button goes down during a left drag, and the left one is released first.
    // Afterwards no button is held.
    _hand.Button(SDL_MOUSEBUTTONDOWN);
    _hand.MoveTo(wall - Float2(0, 40));
    _hand.Button(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT);
    _hand.Button(SDL_MOUSEBUTTONUP);
    _hand.Button(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT);
  }
  // With the mouse, the drag so far may have moved the wall, so the room is noted after it and a
  // mere move must change nothing more. With fingers it is noted before the gesture, so the second
  // finger has to make the first one's drag count for nothing.
  const std::string room = TextOf(TheRoom());
  if (GetParam()) {
    _hand.Finger(SDL_FINGERDOWN, 1, wall);
    _hand.Finger(SDL_FINGERMOTION, 1, wall - Float2(0, 20));
    _hand.Finger(SDL_FINGERDOWN, 2, {650, 500});
    _hand.Finger(SDL_FINGERUP, 2);
    _hand.Finger(SDL_FINGERMOTION, 1, {550, 500});
    _hand.Finger(SDL_FINGERUP, 1);
  } else {
    _hand.MoveTo({550, 450});
  }
  EXPECT_EQ(TextOf(TheRoom()), room);
}

TEST_P(HandTest, AnEntryCanBePutBelowTheSmallPlan) {
  _user->Click("Draw walls");
  DrawARoom();
  _user->Click("Mini view");
  _user->Wait(1);
  const Float2 tile = _user->PlaceOf("Sidebrowser/Block"), middle = _user->PlaceOf("SmallPlan");
  const Float2 handle = middle - Float2(110, 80);  // at the lower left corner
  // The small plan lies over the large one, yet an entry dropped on its middle or its corner must
  // land in the room.
  for (const Float2 place : {middle, handle}) {
    const std::size_t before = TheRoom().Murals.size();
    _hand.Drag(tile, {tile + Float2(30, 0), {500, 400}, place - Float2(5, 5), place});
    _user->Wait(1);
    EXPECT_EQ(TheRoom().Murals.size(), before + 1) << place.ToString();
  }
}

// Delete would remove what is selected, and nobody sees what lies there.
TEST_P(HandTest, AnEntryThatIsGivenUpOverTheSmallPlanSelectsNothingBelowIt) {
  _user->Click("Draw walls");
  const Float2 wall = DrawARoom();
  _user->Click("Mini view");
  _user->Wait(1);
  // The column of the small plan and the height of the upper wall: a wrongly handled release would
  // find the wall there.
  const Float2 tile = _user->PlaceOf("Sidebrowser/Block"), place(_user->PlaceOf("SmallPlan").X, wall.Y);
  _hand.Press(tile, {tile + Float2(30, 0), {500, 400}, place - Float2(5, 5), place});
  // Escape comes while the button or finger is still down, so the release that follows belongs to
  // no drag and must not count as a click on the wall.
  _hand.Key(SDLK_ESCAPE);
  _hand.Release();
  _user->Wait(1);
  EXPECT_TRUE(TheRoom().Murals.empty());
  EXPECT_FALSE(SelectedWall());
}

TEST_P(HandTest, ATypedLengthGoesToTheWallThatWasSelected) {
  _user->Click("Draw walls");
  _hand.Click(DrawARoom());
  // Kept from before the click, which selects another wall while the length still has to reach
  // this one.
  const Ref<Wall> wall = SelectedWall();
  ASSERT_TRUE(wall);
  _user->Type("Length", "300");
  ClickOn(*WallExtensions::NextWall(*wall));
  // The field counts in centimetres, so 300 means 3000 mm.
  EXPECT_NEAR(WallExtensions::Length(*wall).ToMM(), 3000, 0.5);
  EXPECT_NE(SelectedWall(), wall);
}

// The longer room no longer fits into the view, and the next wall has moved, as has the arrow to it.
TEST_P(HandTest, AClickThatEntersALengthHitsWhatItIsAimedAt) {
  // Both neighbours are tried, since lengthening a wall can move either of them.
  for (const auto getOther : {WallExtensions::PreviousWall, WallExtensions::NextWall}) {
    Start();
    _user->Click("Draw walls");
    _hand.Click(DrawARoom());
    const Ref<Wall> wall = SelectedWall(), other = getOther(*wall);
    _user->Type("Length", "2000");
    // Aims at the neighbour where it was before the new length took effect, and must select it all
    // the same.
    ClickOn(*other);
    EXPECT_EQ(SelectedWall(), other);
    EXPECT_NEAR(WallExtensions::Length(*wall).ToMM(), 20000, 0.5);
    EXPECT_TRUE(_user->Planner().CurrentView2D()->GetOverview().IsComplete) << "the longer room is seen afterwards";
  }
  _user->Click("TopPanel/Wall");
  const auto shown = [this] { return As<IShownWall>(_user->Planner().CurrentView2D())->Wall(); };
  const Ref<Wall> wall = shown();
  _user->Type("Length", "1200");
  // The same rule for the arrows of the wall view: one step to the right from the wall that was
  // shown, despite its new length.
  _user->ClickArrow(WallIterationType::Right);
  EXPECT_EQ(shown(), WallExtensions::NextWall(*wall));
}

// The length has moved one of the two corners away from the pointer.
TEST_P(HandTest, ADragThatEntersALengthMovesTheCornerAtWhichItBegins) {
  // Each end is tried, because the new length moves just one of them.
  for (const auto end : {&Wall::StartKnot, &Wall::EndKnot}) {
    Start();
    _user->Click("Draw walls");
    _hand.Click(DrawARoom());
    const Ref<Wall> wall = SelectedWall();
    ASSERT_TRUE(wall);
    const Ref<WallKnot> corner = (*wall).*end;
    const Float2 place = PixelOf(corner->Location);
    _user->Type("Length", "450");
    // A press without any motion already has to enter the length, which the next line checks.
    _hand.Press(place, {});
    EXPECT_NEAR(WallExtensions::Length(*wall).ToMM(), 4500, 0.5);
    // Measured again, as the corner may have left the pointer. It must then travel by the same 60
    // pixels each way as the pointer, give or take 20, instead of jumping to it.
    const Float2 start = PixelOf(corner->Location), way(60, 60);
    _hand.Move({place + way / 2, place + way});
    EXPECT_LT(Float2::Distance(PixelOf(corner->Location), start + way), 20);
    _hand.Release();
  }
}

INSTANTIATE_TEST_SUITE_P(, HandTest, testing::Bool(), [](const auto& run) { return run.param ? "Fingers" : "Mouse"; });

}  // namespace
}  // namespace tessor
