#include <gtest/gtest.h>

#include "model/elements/Wall.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/commands/AttachmentCommands.h"
#include "viewmodel/commands/CommandTools.h"

namespace tessor {
namespace {

TEST(ReadyMadeRoom, KeepsTheNotesOfTheProjectAndDropsThoseOfTheOldRoom) {
  PlannerStage planner;
  UiProxyActions& actions = planner.Proxy.Actions;
  actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  planner.Select(planner.ShownRoom().Walls.front());
  AttachmentCommands::SetSelectionValue(actions.Context, "notes", std::string("Damp"));
  AttachmentCommands::SetDocumentValue(actions.Context, "customer", std::string("Ada"));
  const auto& attachments = planner.Proxy.Framework.Document->AttachmentCollection;
  ASSERT_EQ(attachments.size(), 2u);

  actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  ASSERT_EQ(attachments.size(), 1u);
  EXPECT_EQ(attachments.front()->AttachmentStringIdentifier, "customer");
}

TEST(ReadyMadeRoom, IsNoReasonToSaveAProjectThatHasOnlyNotes) {
  PlannerStage planner;
  UiCommandContext& context = planner.Proxy.Actions.Context;
  planner.Proxy.Actions.Misc.CreateDefaultRoom();
  AttachmentCommands::SetDocumentValue(context, "customer", std::string("Ada"));
  bool replaced = false;
  AskToSave(
      context, [&] { replaced = true; }, Replaced::Room);
  EXPECT_TRUE(replaced);
  EXPECT_TRUE(planner.Dialogs.empty());
}

}  // namespace
}  // namespace tessor
