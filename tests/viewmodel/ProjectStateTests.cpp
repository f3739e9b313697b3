/*
 * Checks which differences between two saved projects count as a change. The first tests compare
 * texts and streams directly. The last one takes the real way through the planner: a save raises
 * an event with the project's stream, its bytes are kept in one variable, and reopening reads
 * those same bytes. Each reopen therefore gets the latest save.
 */
#include "viewmodel/ProjectState.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/DocumentSerializer.h"
#include "files/FurnishedRoom.h"
#include "files/MemoryStorage.h"
#include "model/RecordedRooms.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "utility/Stream.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/document/AttachmentInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/document/StorageInteractions.h"

namespace tessor {
namespace {

TEST(ProjectStateTest, TellsRoundedLengthsFromOtherNames) {
  // 1499.9999 is 0.0001 away from 1500 and passes, while 1500.1 is 0.1 away and doesn't. 1e999 and
  // 2e999 are both too large for a double and must not become equal as infinities. Tile 07 has the
  // same value as Tile 7 but is another name.
  const struct {
    const char *Before, *Now;
    bool IsSame;
  } cases[] = {{"1500 mm", "1499.9999 mm", true}, {"1500 mm", "1500.1 mm", false}, {"1E-08", "0", true},
               {"Tile 7", "Tile 07", false},      {"1e999", "2e999", false},       {"Tile 7", "Tile 7b", false}};
  const auto compare = [](const std::string& before, const std::string& now) {
    return ProjectState::FromText(before).Compare(ProjectState::FromText(now));
  };
  for (const auto& [before, now, isSame] : cases)
    EXPECT_EQ(compare(std::string("notes\n") + before, std::string("notes\n") + now),
              isSame ? ProjectNow::Same : ProjectNow::Changed)
        << before << ", " << now;
  // The first line is compared to the letter: 7 and 7.0001 are as close as the lengths that pass
  // on the second line.
  EXPECT_EQ(compare("Call 7\nroom", "Call 7.0001\nroom"), ProjectNow::Changed) << "a note";
}

TEST(ProjectStateTest, DoesNotTellComputersWithOtherCataloguesApart) {
  Document document;
  document.Room = LoadRoom("l-shape");
  MemoryStream here, there;
  DocumentSerializer::SerializeDocument(document, "http://here/", here);
  DocumentSerializer::SerializeDocument(document, "http://there/", there);
  EXPECT_EQ(ProjectState::Of(here).Text(), ProjectState::Of(there).Text());
}

TEST(ProjectStateTest, AProjectThatIsSavedUnchangedKeepsItsState) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  context.UiState.StorageProvider = New<MemoryStorage>();
  RoomCreationHelper::CreateRoom(context, MakeFurnishedRoom());
  Bytes saved;
  // The handler runs within OnSaveButtonClick, so the bytes are there when save reads them.
  SubscribeTo(stage, stage.Proxy.WeakEvents.SaveUI.SaveDataToFileEvent,
              [&](const Ref<Stream>& project, const auto&) { saved = ReadAll(*project); });
  const auto save = [&] {
    stage.Frame();
    stage.Proxy.Actions.SaveUI.OnSaveButtonClick();
    return ProjectState::Of(MemoryStream(saved));
  };
  const auto reopen = [&] { StorageInteractions::OpenProject(context, New<MemoryStream>(saved)); };
  const auto attachPhoto = [&](const Bytes& photo) {
    // Static, so that each photo gets the same Id and only its bytes can make the difference.
    static const Guid Id = Guid::New();
    context.Framework.Document->AttachmentCollection = {
        New<ImageAttachment>(Id, Json{{"imageName", "Corner"}}, New<MemoryFile>(photo))};
  };
  // The first save and reopen give a room that comes from a file. The states compared below are
  // both taken after such a reopen.
  attachPhoto({1, 2, 3});
  save();
  reopen();
  ProjectState stored = save();
  const Bytes before = saved;
  reopen();
  EXPECT_EQ(stored.Compare(save()), ProjectNow::Same);
  // If the bytes were equal, the comparison above would prove nothing.
  EXPECT_NE(saved, before) << "the photo has another name in each file";

  const std::function<void()> changes[] = {
      [&] {
        attachPhoto({1, 2, 4});
      },
      [&] { AttachmentInteractions::SetDocumentValue(context, "note", std::string("Call Ada")); },
      [&] { stage.ShownRoom().WallHeight = Distance::FromMM(2500.1f); }};
  // The changes add up, so each is compared with the state after the one before it.
  for (const auto& change : changes) {
    change();
    const ProjectState now = save();
    // The pointer difference is the index of the change, from 0 for the photo to 2 for the wall
    // height.
    EXPECT_EQ(stored.Compare(now), ProjectNow::Changed) << &change - changes;
    stored = now;
  }

  // Rooms have more digits than a file, and after an edit their walls can be in another order.
  const auto expectSameState = [&](const Ref<Room>& room, const char* what) {
    RoomCreationHelper::CreateRoom(context, room);
    stored = save();
    reopen();
    EXPECT_EQ(stored.Compare(save()), ProjectNow::Same) << what;
  };
  expectSameState(LoadRoom("attic"), "attic");
  const Ref<Room> turned = EquippedRoom(30).Room;
  expectSameState(turned, "turned");
  // Select runs a frame, so the wall is already selected when the delete button is clicked.
  stage.Select(stage.ShownRoom().Walls[1]);
  stage.Proxy.Actions.Misc.OnDeleteButtonClick();
  expectSameState(Ref<Room>(context.Framework.Document->Room), "with an open end");
}

}  // namespace
}  // namespace tessor
