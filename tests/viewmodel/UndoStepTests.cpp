/*
 * Uses the controls of ControlStage on a furnished room and demands that each use leaves one undo
 * step or none. The first test goes through all Editing controls once per selection, the second
 * through the Looking controls that are offered. Both rely on ExpectAtMostOneStep, which compares
 * the room's JSON before the use with the JSON after the undo and hands on an empty history. The
 * constructor must change the furniture before it creates the room.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "files/RoomDifference.h"
#include "files/RoomJson.h"
#include "model/text/JsonValues.h"
#include "viewmodel/Controls.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/interactions/document/RoomInteractions.h"

namespace tessor {
namespace {

// Tries every control with every kind of selection, even where the panels wouldn't offer the control.
class UndoStepTest : public testing::Test, public ControlStage {
 protected:
  UndoStepTest() : ControlStage(1) {
    // No control must find its work done already.
    Furniture.Door->OpeningDirection = OpeningDirections();
    Furniture.Cabinet->Position->Scale.X += Distance::FromMM(100);
    const AffineTransform aside = AffineTransform::CreateTransform(800, 600, 0.3, {1400, 1200});
    Furniture.Picture->Transform = aside;
    Furniture.Picture->OriginalArea = Area(-0.5, -0.5, 1, 1).Transform(aside);
    Furniture.Room->Walls[3]->FrontFace->AddRegion(New<EmptyRegion>(Area(100, 100, 300, 300), AffineTransform()));
    RoomCreationHelper::CreateRoom(Context, Furniture.Room);
    Frame();
  }

  // The room as JSON without the outlines of regions, because a recomputed outline may begin at another corner.
  std::string Saved() {
    // Empties the value and keeps the key: "area":"1,2" becomes "area":"". The next search starts
    // at the closing quote.
    std::string text = WriteJson(SerializeRoom(ShownRoom()));
    constexpr std::string_view Key = R"("area":")";
    for (std::size_t at = 0; (at = text.find(Key, at)) != std::string::npos;) {
      at += Key.size();
      text.erase(at, text.find('"', at) - at);
    }
    return text;
  }

  // Uses the control and returns whether that made an undo step; the step is undone again.
  bool ExpectAtMostOneStep(const Control& control) {
    SCOPED_TRACE(control.Name);
    CommandsManager& commands = Context.CommandsManager();
    const std::string before = Saved();
    bool isRefused = false;
    // A control may refuse by throwing InvalidOperationError, but then it must not leave a step
    // behind.
    try {
      control.Use();
    } catch (const InvalidOperationError&) {
      isRefused = true;
    }
    Frame();
    const bool hasStep = commands.CanUndo();
    EXPECT_FALSE(isRefused && hasStep);
    if (hasStep) commands.Undo();
    Frame();
    // One Undo must use up the history; a control that made two steps still has one here.
    EXPECT_FALSE(commands.CanUndo());
    EXPECT_EQ(FindDifference(Saved(), before), "");
    // The next call takes CanUndo as the sign of its own step, so nothing may remain from this
    // one.
    commands.Clear();
    return hasStep;
  }

  EquippedRoom Furniture{31};
};

TEST_F(UndoStepTest, ACommandIsOneStepOrNone) {
  LeftPanelActions& tabs = Actions.LeftPanel;
  const struct {
    const char* Name;
    Ref<IPickableItem> Selection;
    void (LeftPanelActions::*OpenTab)();
  } cases[] = {{"nothing", {}, &LeftPanelActions::OnWallMuralTabClick},
               {"wall", Furniture.FrontWall, &LeftPanelActions::OnWallMuralTabClick},
               {"pillar", Furniture.Pillar, &LeftPanelActions::OnWallMuralTabClick},
               {"slope", Furniture.Slope, &LeftPanelActions::OnWallMuralTabClick},
               {"door", Furniture.Door, &LeftPanelActions::OnApertureTabClick},
               {"cabinet", Furniture.Cabinet, &LeftPanelActions::OnSaniTabClick},
               {"tiles", Furniture.Tiles, &LeftPanelActions::OnTileTabClick},
               {"picture", Furniture.Picture, &LeftPanelActions::OnMaterialTabClick}};
  Actions.TopStrip.OnView3DButtonClick();  // where everything can be selected
  // Begins with all names and loses one as soon as its control makes a step for some selection.
  std::set<std::string> withoutStep;
  for (const Control& control : Editing) withoutStep.insert(control.Name);
  for (const auto& [name, selection, openTab] : cases) {
    SCOPED_TRACE(name);
    (tabs.*openTab)();
    for (const Control& control : Editing) {
      // Selected anew each time, because the control before may have changed the selection.
      selection ? Select(selection) : Proxy.Framework.SelectionManager->QueueForDeselect();
      if (ExpectAtMostOneStep(control)) withoutStep.erase(control.Name);
    }
  }
  EXPECT_EQ(withoutStep, std::set<std::string>{"close room"}) << "the room is closed; all others had their turn";
}

// Without a step nothing is undone, so the JSON must be the same straight after the use.
TEST_F(UndoStepTest, LookingAroundIsNoStep) {
  for (const Control& control : Looking) {
    if (control.IsOffered()) {
      EXPECT_FALSE(ExpectAtMostOneStep(control)) << control.Name;
    }
  }
}

}  // namespace
}  // namespace tessor
