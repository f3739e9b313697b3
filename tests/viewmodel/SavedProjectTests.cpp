/*
 * Checks how a saved project is tracked while a cloud stores it. The tests put a SavedProject at a
 * place with Become, feed it sendings, renames and reports, and then ask where it is and whether a
 * given state is still its own. States come from plain text or from a document serialised in
 * memory.
 */
#include "viewmodel/SavedProject.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/DocumentSerializer.h"
#include "files/ProjectArchive.h"
#include "model/RecordedRooms.h"
#include "model/project/Document.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

TEST(SavedProjectTest, FollowsAProjectThatIsRenamedAfterItHasArrivedWithoutAnAnswer) {
  SavedProject saved;
  const ProjectPlace bath{.Name = "Bath", .Address = "cloud/Bath", .State = ProjectState::FromText("sent")};
  const ProjectPlace hall{.Name = "Hall", .Address = "cloud/Hall"};
  for (const bool isNew : {true, false}) {
    saved.Become(isNew ? ProjectPlace()
                       : ProjectPlace{.Address = bath.Address, .State = ProjectState::FromText("read")});
    saved.Send(bath);
    EXPECT_TRUE(saved.Rename(bath, hall));
    EXPECT_EQ(saved.Expected().front().Name, "Hall");
    // A new project has no place before its sending is answered, so the rename reaches only the
    // expected place.
    EXPECT_EQ(saved.Place().Name, isNew ? "" : "Hall");
    if (!isNew) {
      // The state that was sent counts as the same, although the place was opened with the state
      // "read".
      EXPECT_EQ(saved.Compare(bath.State), ProjectNow::Same);
    }
    EXPECT_FALSE(saved.Rename(bath, hall)) << "nothing is there any more";
  }
}

TEST(SavedProjectTest, IgnoresWhatACloudTellsOfTheProjectBefore) {
  SavedProject saved;
  const ProjectPlace bath{.Address = "cloud/Bath"}, hall{.Address = "cloud/Hall"};
  saved.Become(hall);
  saved.Tell(bath, ProjectState::OfDeleted());
  EXPECT_EQ(saved.Now(), ProjectNow::Unknown);
  saved.Tell(hall, ProjectState::OfDeleted());
  EXPECT_EQ(saved.Now(), ProjectNow::Gone);
}

TEST(SavedProjectTest, AnOlderProjectThatIsOnlySavedAgainIsTheSame) {
  const auto stateOf = [](const Document& document) {
    MemoryStream file;
    DocumentSerializer::SerializeDocument(document, "", file);
    return ProjectState::Of(file);
  };
  Document document;
  document.Room = LoadRoom("l-shape");
  DocumentSerializer::PreSerializationComplete = [](ProjectArchive& project) {
    Json room = ReadJson(project, "rooms/0.data");
    room.erase("ceiling");  // as it was once
    SetJson(project, "rooms/0.data", room);
  };
  SavedProject saved;
  saved.Become({.Address = "cloud/Bath", .State = stateOf(document)});
  saved.Remember(document);
  EXPECT_EQ(saved.Compare(stateOf(document)), ProjectNow::Same);
  // Tolerating the older format must not hide a real edit of the model.
  document.Room->WallHeight = Distance::FromM(3);
  EXPECT_EQ(saved.Compare(stateOf(document)), ProjectNow::Changed);
}

}  // namespace
}  // namespace tessor
