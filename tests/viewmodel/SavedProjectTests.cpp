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

TEST(ProjectStateTest, TellsRoundedLengthsFromOtherNames) {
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
  EXPECT_EQ(compare("Call 7\nroom", "Call 7.0001\nroom"), ProjectNow::Changed) << "a note";
}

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
    EXPECT_EQ(saved.Place().Name, isNew ? "" : "Hall");
    if (!isNew) EXPECT_EQ(saved.Compare(bath.State), ProjectNow::Same);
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

TEST(ProjectStateTest, DoesNotTellComputersWithOtherCataloguesApart) {
  Document document;
  document.Room = LoadRoom("l-shape");
  MemoryStream here, there;
  DocumentSerializer::SerializeDocument(document, "http://here/", here);
  DocumentSerializer::SerializeDocument(document, "http://there/", there);
  EXPECT_EQ(ProjectState::Of(here).Text(), ProjectState::Of(there).Text());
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
  document.Room->WallHeight = Distance::FromM(3);
  EXPECT_EQ(saved.Compare(stateOf(document)), ProjectNow::Changed);
}

}  // namespace
}  // namespace tessor
