#include <gtest/gtest.h>

#include <random>

#include "commands/CommandsManager.h"
#include "commands/ElementFactories.h"
#include "model/Bindings.h"
#include "model/RoomExtensions.h"
#include "model/SurfaceRegion.h"
#include "model/tiling/Tilings.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/UHelper.h"

namespace tessor {
namespace {

// Presses whatever can be pressed, and clicks anywhere.
class Monkey : public PlannerStage {
 public:
  explicit Monkey(unsigned seed) : _random(seed) {
    Proxy.Actions.Misc.CreateDefaultRoom();
    Frame();
  }

  void Step() {
    const auto& step = _steps[Pick(_steps.size())];
    History += (History.empty() ? "" : ", ") + std::string(step.Name);
    step.Do();
    Frame();
    ExpectWholePlanner();
  }

  std::string History;

 private:
  struct NamedStep {
    const char* Name;
    std::function<void()> Do;
  };

  int Pick(std::size_t count) { return std::uniform_int_distribution<int>(0, int(count) - 1)(_random); }

  FrontendMouseEvent Mouse(MouseButton button) { return {{button, button}, _pointer, Proxy.CurrentView()}; }
  void Move() {
    // Often back to a place where something was drawn.
    _pointer = {100.f * (1 + Pick(8)), 100.f * (1 + Pick(6))};
    Proxy.Actions.Input.OnMouseMove(Mouse(MouseButton::None));
  }
  void Click() {
    Move();
    Proxy.Actions.Input.OnMouseDown(Mouse(MouseButton::Left));
    Proxy.Actions.Input.OnMouseUp(Mouse(MouseButton::Left));
  }
  void Drag() {
    Move();
    Proxy.Actions.Input.OnMouseDown(Mouse(MouseButton::Left));
    for (int i = 0; i < 3; ++i) {
      _pointer += Float2(30, 10);
      Proxy.Actions.Input.OnMouseMove(Mouse(MouseButton::Left));
      Frame();
    }
    Proxy.Actions.Input.OnMouseUp(Mouse(MouseButton::Left));
  }
  void Press(Key key, Modifier modifier = Modifier::None) {
    Proxy.Actions.Input.OnKeyDown({key, modifier, Proxy.CurrentView()});
    Proxy.Actions.Input.OnKeyUp({key, modifier, Proxy.CurrentView()});
  }
  void DrawWalls() {
    if (State.ActiveViewType == ViewTypes::Floor && !RoomExtensions::IsClosed(ShownRoom()))
      UHelper::SetWallCreateModeTool(Context);
  }
  // Lengths are for the wall that is drawn or selected.
  void TypeLength() {
    if (State.IsCreateModeToolActive || Proxy.Framework.SelectionManager->GetSelection<Wall>())
      Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromCM(10 * (1 + Pick(60))));
  }
  void LayTiles() {
    if (!UHelper::RegionViewActive(Context)) return;
    UHelper::SetRegionAssignTool(Context, New<TiledRegionFactory>(MakeSchema(500, 500)));
    Frame();
    Click();
  }
  void PlaceBlock() {
    if (State.ActiveViewType != ViewTypes::Wall) return;
    const auto metadata = New<MuralMetadata>(MultilingualStringContainer(), "3", MultilingualStringContainer());
    UHelper::SetBlockCreateTool(Context, New<DefaultBlockFactory>(metadata, Distance3::FromMM(500, 300, 900)));
    Frame();
    Click();
  }
  // Coverings have none.
  bool HasNeighbours() { return State.RightPanel.ActiveTabPage() != UiTabPage::Tile; }
  void StartAnew() {
    Dialogs.clear();
    Proxy.Actions.TopStrip.OnNewDocumentButtonClick();
    if (Dialogs.empty()) return;
    const DialogParameters question = Dialogs.front();
    (Pick(2) ? question.DialogNoAction : question.DialogCancelAction)();
  }

  bool IsInRoom(const Ref<ModelObject>& element) {
    return !element || As<SurfaceRegion>(element) || RoomExtensions::Contains(ShownRoom(), *element);
  }

  void ExpectWholePlanner() {
    const auto selection = Proxy.Framework.SelectionManager->Selection();
    const auto wall = As<Wall>(selection);
    const bool isDrawing = Has(State.ActiveViewType, ViewType::WallDrawingView);
    EXPECT_TRUE(IsInRoom(selection));
    EXPECT_TRUE(IsInRoom(State.Misc.LastSelectedWall));
    EXPECT_EQ(Has(State.ActiveViewType, ViewType::View2D), Context.CurrentView2D() != nullptr);
    const bool isCreating = State.IsCreateModeToolActive;
    EXPECT_TRUE(isCreating == isDrawing || UHelper::RegionViewActive(Context));
    EXPECT_EQ(State.TopStrip.CanUndo(), !isCreating && Context.CommandsManager().CanUndo());
    EXPECT_TRUE(!wall || State.RightPanel.WallTab.WallThickness() == wall->Thickness);
    EXPECT_TRUE(isDrawing || !RoomExtensions::IsClosed(ShownRoom()) ||
                RoomExtensions::IsClockwiseWindingOrder(ShownRoom()))
        << "bodies lie inside";
  }

  UiCommandContext& Context = Proxy.Actions.Context;
  UiState& State = Context.UiState;
  UiProxyActions& Actions = Proxy.Actions;
  std::mt19937 _random;
  Float2 _pointer;

  const std::vector<NamedStep> _steps = {
      {"click", [this] { Click(); }},
      {"click again", [this] { Click(); }},
      {"click once more", [this] { Click(); }},
      {"move", [this] { Move(); }},
      {"drag", [this] { Drag(); }},
      {"draw walls", [this] { DrawWalls(); }},
      {"draw button", [this] { Actions.RightPanel.WallTab.OnButtonDrawWallsClick(); }},
      {"close room", [this] { Actions.RightPanel.WallTab.OnCloseRoomButtonClick(); }},
      {"right angles", [this] { Actions.RightPanel.WallTab.OnButtonOrthoModeClick(); }},
      {"length", [this] { TypeLength(); }},
      {"height", [this] { Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromCM(240 + Pick(30))); }},
      {"pan", [this] { Actions.BottomStrip.OnPanButtonClick(); }},
      {"ruler", [this] { Actions.BottomStrip.OnRulerButtonClick(); }},
      {"center", [this] { Actions.Misc.OnCenterSelectionButtonClick(); }},
      {"keep the room", [this] { Actions.SaveUI.RequestSerializedRoom(); }},
      {"Ctrl+Z", [this] { Press(Key::Z, Modifier::Control); }},
      {"Ctrl+Y", [this] { Press(Key::Y, Modifier::Control); }},
      {"Ctrl+C", [this] { Press(Key::C, Modifier::Control); }},
      {"Ctrl+V", [this] { Press(Key::V, Modifier::Control); }},
      {"Delete", [this] { Press(Key::Delete); }},
      {"Escape", [this] { Press(Key::Escape); }},
      {"Tab", [this] { Press(Key::Tab); }},
      {"floor plan", [this] { Actions.TopStrip.OnButtonFloorViewClick(); }},
      {"elevation", [this] { Actions.TopStrip.OnButtonWallViewClick(); }},
      {"floor covering", [this] { UHelper::SetFloorRegionView(Context); }},
      {"wall covering", [this] { UHelper::SetWallRegionView(Context, State.Misc.LastSelectedWall); }},
      {"lay tiles", [this] { LayTiles(); }},
      {"draw region",
       [this] {
         if (UHelper::RegionViewActive(Context)) UHelper::SetRectangularRegionCreateTool(Context);
       }},
      {"edit region",
       [this] {
         if (UHelper::RegionViewActive(Context)) UHelper::SetRegionEditModeTool(Context);
       }},
      {"block", [this] { PlaceBlock(); }},
      {"3D", [this] { Actions.TopStrip.OnView3DButtonClick(); }},
      {"next",
       [this] {
         if (HasNeighbours()) Actions.Misc.OnNextItemButtonClick();
       }},
      {"previous",
       [this] {
         if (HasNeighbours()) Actions.Misc.OnPreviousItemButtonClick();
       }},
      {"T shape",
       [this] {
         if (Pick(5) == 0) Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
       }},
      {"new",
       [this] {
         if (Pick(5) == 0) StartAnew();
       }},
  };
};

TEST(MonkeyTest, FindsNothingThatBreaksThePlanner) {
  const char* steps = std::getenv("MONKEY_STEPS");  // for a long run
  const int Steps = steps ? std::atoi(steps) : 250;
  for (unsigned seed = 1; seed <= 4; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    Monkey monkey(seed);
    for (int step = 0; step < Steps; ++step) {
      ASSERT_NO_THROW(monkey.Step()) << monkey.History;
      if (HasFailure()) FAIL() << monkey.History;
    }
  }
}

}  // namespace
}  // namespace tessor
