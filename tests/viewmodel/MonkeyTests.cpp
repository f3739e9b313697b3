/*
 * Plays random sessions of a user against the planner and checks after every step that views,
 * tools, panels and room still agree. The test at the end makes one Monkey for each seed and calls
 * Step until the steps are used up or something has failed. Step draws a control through Pick,
 * uses it, lets two frames pass and then runs the Expect methods, which compare the UI state with
 * the selection and the model. What one control leaves behind, such as a saved project, can be
 * used by a later one. After the last step, ExpectRecordable takes the executed commands through
 * serialization.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <regex>

#include "commands/core/CommandsManager.h"
#include "files/RoomDifference.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/text/JsonValues.h"
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/Controls.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "views/base/ToolBehavior.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/plan/region/RegionView.h"

namespace tessor {
namespace {

// Aim's grid runs from 100 to 900 and from 100 to 700, so it stays inside this area, and a
// landmark outside it isn't aimed at.
constexpr Float2 Window(1000, 800);

// Presses whatever is offered, and clicks anywhere.
class Monkey : public ControlStage {
 public:
  // The subscriptions come before StartFurnished, so that the events of the first room are caught
  // as well.
  explicit Monkey(unsigned seed) : ControlStage(seed) {
    // Remembers the view after each change. ExpectFittingView looks later whether those that were
    // replaced are gone.
    SubscribeTo(*this, Proxy.WeakEvents.TopStrip.ViewChangedEvent,
                [this](ViewType) { _views.push_back(Proxy.CurrentView()); });
    SubscribeTo(*this, Proxy.WeakEvents.Misc.ShowAssignToAllWallsHint, [this] { _isAskedAboutAllWalls = true; });
    // Keeps the bytes of the last saved project. Until there are some, "open" isn't offered.
    SubscribeTo(*this, Proxy.WeakEvents.SaveUI.SaveDataToFileEvent,
                [this](const Ref<Stream>& project, const auto&) { _project = ReadAll(*project); });
    SubscribeTo(*this, Proxy.WeakEvents.SaveUI.RecieveRoomDataEvent, [this](const Bytes& room) { _keptRoom = room; });
    // Two of three seeds begin with furniture: of the default seeds 1 to 4, only 3 starts with
    // what the stage shows by itself.
    if (seed % 3 != 0) StartFurnished();
    OrvLogger::InitializeLogger(std::make_shared<FailOnErrors>());
  }
  // The logger is set by a static call, so it would otherwise stay in place for the tests that run
  // afterwards.
  ~Monkey() override { OrvLogger::InitializeLogger({}); }

  void Step() {
    const int kind = Pick(100);
    // Of 100 draws on average 40 are gestures, 28 edit, 29 look around and 3 concern whole
    // projects: 0 to 39, 40 to 67, 68 to 96 and 97 to 99.
    const Control& control = PickOffered(kind < 40 ? _gestures : kind < 68 ? Editing : kind < 97 ? Looking : _projects);
    // Written before the control is used, so that one that throws is the last name in the report.
    History += (History.empty() ? "" : ", ") + std::string(control.Name);
    control.Use();
    // Two frames: the selection's tool is queued at the end of the first, and the view activates it at the end of the
    // second.
    Frame();
    Frame();
    ExpectFittingView();
    ExpectFittingTool();
    ExpectFittingPanels();
    ExpectSoundRoom();
    // StartAnew and Open read Dialogs, and must find there only what their own step has caused.
    Dialogs.clear();
  }

  // Every executed command must be registered under a number, and its values must survive serialization.
  void ExpectRecordable() {
    // Each command is written, read back and written again. Both texts must be equal, for which
    // FindDifference gives an empty string.
    for (const InteractionEvent& event : Proxy.GetExecutedEvents()) {
      const Json recorded = event.Command->Serialize();
      EXPECT_EQ(FindDifference(InteractionCommand::Deserialize(recorded)->Serialize().dump(), recorded.dump()), "");
    }
  }

  std::string History;

 private:
  // Draws until an offered control turns up, which keeps the chances of the offered ones equal.
  // The list must contain at least one of them, or the loop won't end; _gestures and _projects do,
  // through _always.
  const Control& PickOffered(const std::vector<Control>& controls) {
    while (true)
      if (const Control& control = controls[Pick(controls.size())]; control.IsOffered()) return control;
  }

  // The middles and corners of what is in the room.
  std::vector<Distance3> GetLandmarks() {
    const Room& room = ShownRoom();
    std::vector<Distance3> places;
    for (const auto& wall : room.Walls) {
      const Distance2 start = wall->StartKnot->Location, end = wall->EndKnot->Location;
      // Both ends and the middle of the wall, one metre above the floor.
      for (const Distance2 place : {start, (start + end) / 2, end}) places.push_back({place, Distance::FromM(1)});
    }
    const auto addBox = [&](const BoxObjectPositionInfo& box) {
      // The centre is listed twice, so it is drawn twice as often as the point that the panel
      // shows.
      places.insert(places.end(), {box.Location, box.Location, BoxInteractions::GetPanelPosition(room, box)});
    };
    for (const auto& mural : room.Murals) addBox(*mural->Position);
    for (const auto& object : room.Objects) addBox(*object->Position);
    // The first coordinate is half the height, the second goes along the width. An opening 900 mm
    // wide gives one place at its edge and two equal ones at 450 mm, so that its middle is hit
    // more often.
    for (const auto& opening : room.Apertures)
      for (const float part : {0.f, 0.5f, 0.5f})
        places.push_back(opening->FrontHalfCoordinateSpace().ToGlobalSpace(
            Distance2(opening->Scale.Z / 2, opening->Scale.X * part)));
    return places;
  }
  void Aim() {
    // A point of a 9 by 7 grid, which stays in use if no landmark is chosen below.
    _pointer = {100.f * (1 + Pick(9)), 100.f * (1 + Pick(7))};
    const auto places = GetLandmarks();
    // Half of the aims go to a landmark. In 3D and in an empty room it stays with the grid, and
    // because of the short circuit no number is drawn there.
    if (places.empty() || Context.CurrentView3D() || Pick(2)) return;
    const Float2 pixel = Proxy.CurrentView()->CalculateWorldPosition(places[Pick(places.size())]).PixelPosition;
    if (pixel.X > 0 && pixel.Y > 0 && pixel.X < Window.X && pixel.Y < Window.Y) _pointer = pixel;
  }
  // From -60 to 60 pixels in each direction, in steps of 15. It can be zero, so that a drag stays
  // where it began.
  Float2 PickWay() { return Float2(Pick(9) - 4, Pick(9) - 4) * 15; }

  FrontendMouseEvent Mouse(MouseButton button) { return {{button, button}, _pointer, Proxy.CurrentView()}; }
  void Move() {
    Aim();
    Actions.Input.OnMouseMove(Mouse(MouseButton::None));
    // Gives the planner a frame at the new place before a button goes down there.
    Frame();
  }
  void Click() {
    Move();
    Actions.Input.OnMouseDown(Mouse(MouseButton::Left));
    Actions.Input.OnMouseUp(Mouse(MouseButton::Left));
  }
  // Three moves with the button held, each by the same way. The pointer isn't held back at the
  // border: from 900, three times 60 leads to 1080.
  void Drag(const std::function<void()>& meanwhile = [] {}) {
    Move();
    Actions.Input.OnMouseDown(Mouse(MouseButton::Left));
    const Float2 way = PickWay();
    for (int i = 0; i < 3; ++i) {
      _pointer += way;
      Actions.Input.OnMouseMove(Mouse(MouseButton::Left));
      // Runs while the button is down and the second move is not yet followed by a frame, so a key
      // can interrupt a drag that has begun.
      if (i == 1) meanwhile();
      Frame();
    }
    Actions.Input.OnMouseUp(Mouse(MouseButton::Left));
  }
  void Scroll() {
    FrontendMouseEvent turn = Mouse(MouseButton::None);
    turn.ScrollDelta = Pick(2) ? 1 : -1;
    Actions.Input.OnMouseScroll(turn);
  }
  void ClickIntoSmallPlan() {
    // Goes to the navigation view instead of the current one. The first event has no button; the
    // same event then serves for press and release.
    FrontendMouseEvent e{{}, Float2(Pick(200), Pick(150)), Proxy.CurrentNavigationView()};
    Actions.Input.OnMouseMove(e);
    e.ChangedButton = e.Pressed = MouseButton::Left;
    Actions.Input.OnMouseDown(e);
    Actions.Input.OnMouseUp(e);
  }
  void Touch() {
    Aim();
    TouchEvent e;
    e.PixelSpacePosition = _pointer;
    e.TargetView = Proxy.CurrentView();
    // Half of the touches are taps, and one in four of these is a double tap.
    if (Pick(2)) return Pick(4) ? Actions.Input.OnTap(e) : Actions.Input.OnDoubleTap(e);
    // OnDrag stands twice, so it gets two of five draws.
    constexpr void (InputActions::*gestures[])(const TouchEvent&) = {
        &InputActions::OnDrag, &InputActions::OnDrag, &InputActions::OnDrag2Fingers, &InputActions::OnDrag3Fingers,
        &InputActions::OnPinch};
    const auto gesture = gestures[Pick(std::size(gestures))];
    const Float2 way = PickWay();
    for (const TouchPhase2 phase : {TouchPhase2::Start, TouchPhase2::Move, TouchPhase2::Move, TouchPhase2::End}) {
      e.Phase = phase;
      // Asked for again in every phase, because the frame in between may have replaced the view.
      e.TargetView = Proxy.CurrentView();
      (Actions.Input.*gesture)(e);
      Frame();
      // Start is sent without a delta. From then on the position and the delta change together, as
      // the handlers get both.
      e.PixelSpacePosition += e.PositionDelta = way;
    }
  }
  void PressKey() {
    // These constants hide the class Control and let the table stay short. The members below are
    // named like their types, which is why those are qualified.
    constexpr Modifier None = Modifier::None, Control = Modifier::Control;
    constexpr struct {
      const char* Name;
      tessor::Key Key;
      tessor::Modifier Modifier;
    } keys[] = {{"Z", Key::Z, Control},        {"Y", Key::Y, Control},     {"C", Key::C, Control},
                {"V", Key::V, Control},        {"F", Key::F, Control},     {"Delete", Key::Delete, None},
                {"Escape", Key::Escape, None}, {"Tab", Key::Tab, None},    {"Shift", Key::LeftShift, None},
                {"9", Key::D9, None},          {"Enter", Key::Enter, None}};
    const auto& [name, key, modifier] = keys[Pick(std::size(keys))];
    // Puts the key behind the control's name, as in "key Z", so that a failure can be repeated by
    // hand.
    History += std::string(" ") + name;
    Actions.Input.OnKeyDown({key, modifier, Proxy.CurrentView()});
    Actions.Input.OnKeyUp({key, modifier, Proxy.CurrentView()});
  }
  void PlaceEntry() {
    const auto entry = Entries[Pick(Entries.size())];
    History += " " + entry->Item->Id();
    // Reset before the callback, since the question can come at any time from there to the last
    // frame. An old one must not be answered.
    _isAskedAboutAllWalls = false;
    entry->WorkAreaCallback();
    Frame();
    // Areas are drawn by dragging, other entries are set down by a click.
    State.LeftPanel.ActiveTab() == UiTab::Region ? Drag() : Click();
    Frame();
    // The question is answered with yes half of the time and otherwise left open.
    if (_isAskedAboutAllWalls && Pick(2)) Actions.Misc.ApplyToAllWallsYesButtonClick();
  }
  void TypeIntoDimension() {
    // Collects the lengths that can be edited in the plan. Each of them has to carry the tag that
    // is read below, as it says what was measured and in which direction.
    std::vector<Ref<UiAdapterShape<Text>>> texts;
    for (const auto& shape : Context.CurrentView2D()->VisibleShapes())
      if (const auto text = As<UiAdapterShape<Text>>(shape); text && text->Shape()->IsEditable) texts.push_back(text);
    if (texts.empty()) return;
    const auto text = texts[Pick(texts.size())];
    const auto tag = text->Tags.FindTagOfType<EditableDimensionTextTag>();
    Actions.Misc.OnDimensionEdited(tag->Direction, tag->Measured, tag->EditType, PickLength(0, 300));
  }
  void Repeat(const Observable<bool>& isOffered, void (TopStripActions::*button)()) {
    // One to five times, but no longer than the button is offered. The frame brings isOffered up
    // to date before it is asked again.
    for (int times = 1 + Pick(5); times > 0 && isOffered(); --times) {
      (Actions.TopStrip.*button)();
      Frame();
    }
  }

  void StartFurnished() {
    // The room is turned by 0, 30, 60 or 90 degrees, so that slanted walls are met too.
    RoomCreationHelper::CreateRoom(Context, EquippedRoom(30.f * Pick(4)).Room);
    OrvLogger::InitializeLogger(std::make_shared<FailOnErrors>());
    Frame();
  }
  void StartAnew() {
    Actions.TopStrip.OnNewDocumentButtonClick();
    // Without a question there is nothing to answer, and the click has done its work.
    if (Dialogs.empty()) return;
    // A copy, which stays valid whatever the answer does to Dialogs.
    const DialogParameters question = Dialogs.front();
    (Pick(2) ? question.DialogNoAction : question.DialogCancelAction)();
  }
  void Save() {
    Actions.SaveUI.OnSaveButtonClick();
    // Must hold even while walls are drawn, where ExpectFittingTool accepts pending changes.
    EXPECT_TRUE(IsCommitted());
  }
  void Open() {
    // A new stream for each opening, so that reading starts at the first byte however often the
    // same project is opened.
    Actions.SaveUI.DeserializeDocument(New<MemoryStream>(_project));
    EXPECT_TRUE(Dialogs.empty()) << "what was saved can't be read";
  }
  // Only grid and snapping are drawn. The rest is taken from Settings, whose values are static and
  // would otherwise reach into later tests.
  void ChangeSettings() {
    ChangableSettings page;
    page.Language = Settings::Language;
    page.GridState = Pick(2);
    page.SnappingState = Pick(2);
    page.GridStepping = Settings::SmallGridLineStep;
    page.RoomHeight = Settings::DefaultWallHeight;
    page.WallThickness = Settings::DefaultWallThickness;
    page.WindowMountingHeight = Settings::DefaultWindowApertureMountingHeight;
    Actions.TopStrip.OnSaveSettingsButtonClick(page);
  }
  void TakeNotes() {
    Actions.Attachments.AddDocumentImageAttachment({1, 2, 3}, "");
    // Up to 20 characters from the middle of the history, so the text differs from step to step.
    // Half the size is never beyond the end, so substr doesn't throw.
    Actions.Attachments.UpdateDocumentAttachment("note", History.substr(History.size() / 2, 20));
    Actions.Attachments.UpdateSelectionAttachment("note", std::string("here"));
  }

  bool IsCommitted() { return As<UpdatesManager>(Proxy.Framework.UpdatesManager)->ChangesCommited(); }
  bool IsDrawing() { return State.ActiveViewType == ViewTypes::WallDrawing; }
  bool HasTool(const std::regex& name) {
    // Searches the name that typeid gives, which depends on the compiler. The patterns of
    // ExpectFittingTool rely on the form used by GCC and Clang.
    return std::ranges::any_of(Proxy.CurrentView()->ToolManager().Children(),
                               [&](const auto& tool) { return std::regex_search(typeid(*tool.get()).name(), name); });
  }

  void ExpectFittingView() {
    EXPECT_EQ(Has(State.ActiveViewType, ViewType::View2D), Context.CurrentView2D() != nullptr);
    const auto covering = As<RegionView>(Proxy.CurrentView());
    // A RegionView is current exactly when the helper says so, and outside 3D this must also
    // follow from the open tab on the left.
    EXPECT_EQ(UHelper::RegionViewActive(Context), covering != nullptr);
    EXPECT_TRUE(Context.CurrentView3D() ||
                UHelper::IsCoveringTab(State.LeftPanel.ActiveTab()) == (covering != nullptr));
    EXPECT_TRUE(!covering ||
                State.RightPanel.RegionTab.DrawEllipseRegionButtonEnabled() == (covering->Face() != nullptr));
    // Views that are gone are dropped from the list. More than one left means that something still
    // holds a view that was replaced.
    std::erase_if(_views, [](const auto& view) { return view.expired(); });
    EXPECT_LE(_views.size(), 1);
  }

  void ExpectFittingTool() {
    // The number is the length that mangled names carry before the name. It excludes classes that
    // merely end in the same word: with three more letters in front, the 14 would no longer stand
    // there.
    static const std::regex creating("Create|Assign|Drawing"), panning("14OffsetBehavior"), measuring("Ruler");
    const bool isCreating = State.IsCreateModeToolActive;
    EXPECT_EQ(isCreating, HasTool(creating));
    EXPECT_EQ(State.BottomStrip.PanButtonState(), HasTool(panning));
    EXPECT_EQ(State.BottomStrip.RulerButtonState(), HasTool(measuring));
    EXPECT_EQ(State.RightPanel.WallTab.WallDrawButtonHeld(), IsDrawing());
    const RegionTabStates& areas = State.RightPanel.RegionTab;
    // An area button may be held only as long as a creating tool is there, and the drawing view
    // has to have such a tool.
    EXPECT_TRUE(isCreating || !(areas.DrawRectangularRegionButtonHeld() || areas.DrawEllipseRegionButtonHeld()));
    EXPECT_TRUE(isCreating || !IsDrawing());
    EXPECT_TRUE(IsCommitted() || IsDrawing());
    // While something is being created, undo isn't offered even if the commands would allow it.
    EXPECT_EQ(State.TopStrip.CanUndo(), !isCreating && Context.CommandsManager().CanUndo());
  }

  // The page of the selected element is open, takes input, and shows its values.
  void ExpectFittingPanels() {
    const RightPanelStates& shown = State.RightPanel;
    const UiTabPage page = shown.ActiveTabPage();
    // If the page is open, it takes input exactly when its element is selected. If another page is
    // open, no such element may be selected, except for the pages from Region on in the enum,
    // since a covering can be selected under several pages.
    const auto expectPage = [&](UiTabPage of, const Observable<bool>& takesInput, bool isSelected) {
      EXPECT_TRUE(page == of ? takesInput() == isSelected : !isSelected || of >= UiTabPage::Region)
          << "page " << int(of) << " while " << int(page) << " is open";
    };
    const auto wall = Selected<Wall>();
    // While coverings are shown, a selected wall doesn't have to open its own page.
    if (!UHelper::IsCoveringTab(State.LeftPanel.ActiveTab()))
      expectPage(UiTabPage::Wall, shown.WallTab.WallThicknessInputEnabled, wall || IsDrawing());
    if (wall) {
      EXPECT_EQ(shown.WallTab.WallThickness(), wall->Thickness);
      EXPECT_EQ(shown.WallTab.WallLength(), WallExtensions::Length(*wall));
    }
    const auto opening = Selected<Aperture>();
    expectPage(UiTabPage::Aperture, shown.ApertureTab.ApertureWidthHeightInputEnabled, opening != nullptr);
    if (opening) {
      EXPECT_EQ(shown.ApertureTab.ApertureWidthHeight(), opening->Scale.XZ());
      EXPECT_EQ(shown.ApertureTab.ApertureMountingHeight(),
                BindingHelper::GetPlaceInHost(*opening, ShownRoom()).MountingHeight);
    }
    const auto mural = Selected<Mural>();
    expectPage(UiTabPage::Mural, shown.MuralTab.MuralScaleInputEnabled, mural != nullptr);
    EXPECT_TRUE(!mural ||
                shown.MuralTab.MuralPosition() == BoxInteractions::GetPanelPosition(ShownRoom(), *mural->Position));
    // An object that has a casing bound to it keeps its fields locked, although it is selected.
    const auto object = Selected<RoomObject>();
    expectPage(UiTabPage::Sani, shown.SaniTab.SaniInputFieldsState,
               object && BindingExtensions::GetBoundChildren<SanitaryMural>(*object, ShownRoom()).empty());
    EXPECT_TRUE(!object || shown.SaniTab.SaniObjectPosition() ==
                               BoxInteractions::GetPanelPosition(ShownRoom(), *object->Position));
    const auto slope = Selected<RoofBevel>();
    expectPage(UiTabPage::RoofBevel, shown.RoofBevelTab.RoofBevelInputFieldsState, slope != nullptr);
    EXPECT_TRUE(!slope || shown.RoofBevelTab.RoofBevelDepth() == slope->Depth());
    // A tiled area belongs to two pages, tiles and joints, and both have to follow it.
    const auto tiles = Selected<TiledSurfaceRegion>();
    expectPage(UiTabPage::Tile, shown.TileTab.TilingInputFieldsEnabled, tiles != nullptr);
    expectPage(UiTabPage::Joint, shown.JointTab.JointInputFieldsEnabled, tiles != nullptr);
    EXPECT_TRUE(!tiles || shown.TileTab.TilingAngle() == tiles->TilingSchema->Angle());
    expectPage(UiTabPage::Material, shown.MaterialTab.MaterialInputFieldsEnabled,
               Selected<TexturedSurfaceRegion>() != nullptr);
  }

  void ExpectSoundRoom() {
    const Room& room = ShownRoom();
    const auto selection = Selected<IPickableItem>();
    // A region isn't looked up in the room here. Everything else that is selected must still be
    // part of it.
    EXPECT_TRUE(!selection || As<SurfaceRegion>(selection) || RoomExtensions::Contains(room, *selection));
    EXPECT_TRUE(IsDrawing() || !RoomExtensions::IsClosed(room) || RoomExtensions::IsClockwiseWindingOrder(room))
        << "bodies lie inside";
    // A coordinate that became NaN or infinite in any element is found here.
    for (const Distance3 place : GetLandmarks()) EXPECT_TRUE(std::isfinite(place.ToMM().Length()));
  }

  Float2 _pointer;
  // Weak, so that the list itself keeps no view alive.
  std::vector<std::weak_ptr<IView>> _views;
  Bytes _project, _keptRoom;
  bool _isAskedAboutAllWalls = false;

  // Must stand before the lists: members are initialized in this order, and the lists copy it.
  const std::function<bool()> _always = [] { return true; };
  // Repeated entries raise the chance: "place" has 3 of 19. While walls are drawn, one entry
  // clicks four times in a row, so that whole outlines come about.
  const std::vector<Control> _gestures = {
      {"click", _always, [this] { Click(); }},
      {"click", _always, [this] { Click(); }},
      {"click", _always, [this] { Click(); }},
      {"click", [this] { return IsDrawing(); },
       [this] {
         for (int i = 0; i < 4; ++i) Click();
       }},
      {"move", _always, [this] { Move(); }},
      {"drag", _always, [this] { Drag(); }},
      {"drag", _always, [this] { Drag(); }},
      {"drag with key", _always, [this] { Drag([this] { PressKey(); }); }},
      {"wheel", _always, [this] { Scroll(); }},
      {"touch", _always, [this] { Touch(); }},
      {"small plan click", _always, [this] { ClickIntoSmallPlan(); }},
      {"key", _always, [this] { PressKey(); }},
      {"key", _always, [this] { PressKey(); }},
      {"place", _always, [this] { PlaceEntry(); }},
      {"place", _always, [this] { PlaceEntry(); }},
      {"place", _always, [this] { PlaceEntry(); }},
      {"dimension", [this] { return Context.CurrentView2D() != nullptr; }, [this] { TypeIntoDimension(); }},
      {"undo", _always, [this] { Repeat(State.TopStrip.CanUndo, &TopStripActions::OnButtonUndoClick); }},
      {"redo", _always, [this] { Repeat(State.TopStrip.CanRedo, &TopStripActions::OnButtonRedoClicked); }},
  };
  const std::vector<Control> _projects = {
      {"new", _always, [this] { StartAnew(); }},
      {"T shape", _always, [this] { Actions.QuickRoomSelection.OnTShapeRoomButtonClick(); }},
      {"furnished", _always, [this] { StartFurnished(); }},
      {"save", _always, [this] { Save(); }},
      {"open", [this] { return !_project.empty(); }, [this] { Open(); }},
      {"keep", _always, [this] { Actions.SaveUI.RequestSerializedRoom(); }},
      {"restore", _always, [this] { Actions.SaveUI.DeserializeAutoSaveRoom(_keptRoom); }},
      {"export", _always, [this] { Actions.SaveUI.GetFloorPlan(200, [](const auto&) {}); }},
      {"settings", _always, [this] { ChangeSettings(); }},
      {"notes", _always, [this] { TakeNotes(); }},
      {"clear caches", _always, [this] { Actions.Debug.ClearDBCaches(); }},
  };
};

// Text that doesn't start with a number counts as 0, by the rule of atoi.
int FromEnvironment(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

// For a long run: MONKEY_SEED=100 MONKEY_SEEDS=50 MONKEY_STEPS=1000
TEST(MonkeyTest, FindsNothingThatBreaksThePlanner) {
  const int first = FromEnvironment("MONKEY_SEED", 1), seeds = FromEnvironment("MONKEY_SEEDS", 4);
  const int steps = FromEnvironment("MONKEY_STEPS", 250);
  // Gives the running test's own results. A passed EXPECT adds no part to them, so a growing count
  // means a failure.
  const testing::TestResult& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
  for (int seed = first; seed < first + seeds; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    // Failures of earlier seeds are in the same result, so only what is added from here on counts
    // for this seed.
    const int failuresBefore = result.total_part_count();
    const auto hasFailed = [&] { return result.total_part_count() > failuresBefore; };
    Monkey monkey(seed);
    // The first failure ends the session, as the steps after it would mostly report its
    // consequences.
    for (int step = 0; step < steps && !hasFailed(); ++step) EXPECT_NO_THROW(monkey.Step()) << "step " << step;
    monkey.ExpectRecordable();
    // At most the last 400 characters: of 1000 it shows those from 600 on, of 150 all. The limit
    // also keeps the subtraction from going below zero.
    const std::size_t shown = std::min<std::size_t>(monkey.History.size(), 400);
    if (hasFailed()) ADD_FAILURE() << "after: " << monkey.History.substr(monkey.History.size() - shown);
  }
}

}  // namespace
}  // namespace tessor
