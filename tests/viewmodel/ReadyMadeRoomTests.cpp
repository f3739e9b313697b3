/*
 * Checks what becomes of a project when another room takes the place of its current one, mostly by
 * opening a room written as JSON. The tests look at which notes and which saved place remain,
 * which wall sizes the new room gets, and what the user is told or asked. Each test has its own
 * PlannerStage, but Settings and AperturesDatabase::Instance are static and shared by them all.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "commands/core/CommandsManager.h"
#include "files/FurnishedRoom.h"
#include "files/RoomJson.h"
#include "model/elements/Wall.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"

namespace tessor {
namespace {

TEST(ReadyMadeRoom, KeepsTheNotesOfTheProjectAndDropsThoseOfTheOldRoom) {
  PlannerStage planner;
  UiProxyActions& actions = planner.Proxy.Actions;
  actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  planner.Select(planner.ShownRoom().Walls.front());
  AttachmentInteractions::SetSelectionValue(actions.Context, "notes", std::string("Damp"));
  AttachmentInteractions::SetDocumentValue(actions.Context, "customer", std::string("Ada"));
  // A reference, so it also shows the collection after the second room. This relies on the planner
  // keeping the same Document.
  const auto& attachments = planner.Proxy.Framework.Document->AttachmentCollection;
  // One note belongs to the selected wall and one to the document. Only the latter may outlive the
  // wall.
  ASSERT_EQ(attachments.size(), 2u);

  actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  ASSERT_EQ(attachments.size(), 1u);
  EXPECT_EQ(attachments.front()->AttachmentStringIdentifier, "customer");
}

TEST(ReadyMadeRoom, HasTheWallsOfTheSettings) {
  // Written before the defaults change, so the 212 cm and 11 cm below can't have come from the
  // text.
  const std::string text = WriteJson(SerializeRoom(*MakeFurnishedRoom()));
  Settings::DefaultWallHeight = Distance::FromCM(212);
  Settings::DefaultWallThickness = Distance::FromCM(11);
  PlannerStage planner;
  RoomInteractions::OpenTemplate(planner.Proxy.Actions.Context, text);
  planner.Frame();
  EXPECT_EQ(planner.ShownRoom().WallHeight, Settings::DefaultWallHeight);
  for (const Ref<Wall>& wall : planner.ShownRoom().Walls) EXPECT_EQ(wall->Thickness, Settings::DefaultWallThickness);
  // Opening a room must leave nothing to undo.
  EXPECT_FALSE(planner.Proxy.Actions.Context.CommandsManager().CanUndo());
  Settings::SetMetricSystem();
}

TEST(ReadyMadeRoom, KeepsItsThinPartition) {
  const Ref<Room> room = MakeFurnishedRoom();
  // Both thicknesses are checked: the 7 cm must neither be replaced by the default nor spread to
  // the next wall.
  const Distance partition = Distance::FromCM(7), outerWall = room->Walls[1]->Thickness;
  room->Walls[0]->Thickness = partition;
  PlannerStage planner;
  RoomInteractions::OpenTemplate(planner.Proxy.Actions.Context, WriteJson(SerializeRoom(*room)));
  EXPECT_EQ(planner.ShownRoom().Walls[0]->Thickness, partition);
  EXPECT_EQ(planner.ShownRoom().Walls[1]->Thickness, outerWall);
}

TEST(ReadyMadeRoom, BeginsANewProjectUnlessNotesStay) {
  const std::string text = WriteJson(SerializeRoom(*MakeFurnishedRoom()));
  // The loop variable is a std::string, not a char pointer, so that note.empty() works. Setting an
  // empty note must count as having none.
  for (const std::string note : {"", "Call Ada"}) {
    PlannerStage planner;
    UiCommandContext& context = planner.Proxy.Actions.Context;
    planner.Proxy.Actions.Misc.CreateDefaultRoom();
    AttachmentInteractions::SetDocumentValue(context, "note", note);
    context.UiState.Saved.Become({.Name = "Bath", .Address = "Bath"});
    RoomInteractions::OpenTemplate(context, text);
    // Without a note the project forgets where it was saved. With one it is still the project
    // called Bath.
    EXPECT_EQ(context.UiState.Saved.Place().Name, note.empty() ? "" : "Bath");
  }
}

TEST(ReadyMadeRoom, SaysWhyItDoesNotOpen) {
  const std::string withDoor = WriteJson(SerializeRoom(*MakeFurnishedRoom()));
  AperturesDatabase::Instance = {};  // as if the catalogue of openings couldn't be read
  PlannerStage planner;
  RoomInteractions::OpenTemplate(planner.Proxy.Actions.Context, withDoor);
  // Stops the test here if there is no dialog, since front() needs one.
  ASSERT_EQ(planner.Dialogs.size(), 1u);
  EXPECT_EQ(planner.Dialogs.front().DialogText, Localization::Get("CORE_MESSAGEBOX_OPEN_UNKNOWN_OPENING_TEXT"));
}

TEST(ReadyMadeRoom, IsNoReasonToSaveAProjectThatHasOnlyNotes) {
  PlannerStage planner;
  UiCommandContext& context = planner.Proxy.Actions.Context;
  planner.Proxy.Actions.Misc.CreateDefaultRoom();
  AttachmentInteractions::SetDocumentValue(context, "customer", std::string("Ada"));
  bool replaced = false;
  // Replaced::Room says that only the room goes. The customer note would stay, so the action must
  // run at once, without a question.
  AskToSave(
      context, [&] { replaced = true; }, Replaced::Room);
  EXPECT_TRUE(replaced);
  EXPECT_TRUE(planner.Dialogs.empty());
}

}  // namespace
}  // namespace tessor
