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

TEST(ProjectPlaceTest, TellsRoundedLengthsFromOtherNames) {
  const struct {
    const char *Before, *Now;
    bool IsSame;
  } cases[] = {{"1500 mm", "1499.9999 mm", true}, {"1500 mm", "1500.1 mm", false}, {"1E-08", "0", true},
               {"Tile 7", "Tile 07", false},      {"1e999", "2e999", false},       {"Tile 7", "Tile 7b", false}};
  for (const auto& [before, now, isSame] : cases)
    EXPECT_EQ(ProjectPlace{.State = std::string("notes\n") + before}.WasIn(std::string("notes\n") + now), isSame)
        << before << ", " << now;
  EXPECT_FALSE(ProjectPlace{.State = "Call 7\nroom"}.WasIn("Call 7.0001\nroom")) << "a note";
}

TEST(SavedProjectTest, FollowsAProjectThatIsRenamedAfterItHasArrivedWithoutAnAnswer) {
  SavedProject saved;
  const ProjectPlace bath{.Name = "Bath", .Address = "cloud/Bath", .State = "sent\n"};
  const ProjectPlace hall{.Name = "Hall", .Address = "cloud/Hall"};
  for (const bool isNew : {true, false}) {
    saved.Become(isNew ? ProjectPlace() : ProjectPlace{.Address = bath.Address, .State = "read\n"});
    saved.Send(bath);
    saved.Rename(bath, hall);
    EXPECT_TRUE(saved.KnowsState({.Address = hall.Address, .State = "sent\n"}));
    EXPECT_FALSE(saved.Knows(bath));
    EXPECT_EQ(saved.Place().Name, isNew ? "" : "Hall");
  }
}

TEST(SavedProjectTest, IgnoresWhatACloudTellsOfTheProjectBefore) {
  SavedProject saved;
  const ProjectPlace bath{.Address = "cloud/Bath", .State = "read\n"}, hall{.Address = "cloud/Hall", .State = "read\n"};
  saved.Become(hall);
  saved.Tell(bath, {});
  EXPECT_EQ(saved.Now(), ProjectNow::Unknown);
  saved.Tell(hall, {});
  EXPECT_EQ(saved.Now(), ProjectNow::Gone);
}

TEST(ProjectPlaceTest, DoesNotTellComputersWithOtherCataloguesApart) {
  Document document;
  document.Room = LoadRoom("l-shape");
  MemoryStream here, there;
  DocumentSerializer::SerializeDocument(document, "http://here/", here);
  DocumentSerializer::SerializeDocument(document, "http://there/", there);
  EXPECT_EQ(ProjectPlace::StateOf(here), ProjectPlace::StateOf(there));
}

TEST(SavedProjectTest, AnOlderProjectThatIsOnlySavedAgainIsTheSame) {
  const auto stateOf = [](const Document& document) {
    MemoryStream file;
    DocumentSerializer::SerializeDocument(document, "", file);
    return ProjectPlace::StateOf(file);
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
  EXPECT_TRUE(saved.KnowsState({.Address = "cloud/Bath", .State = stateOf(document)}));
  document.Room->WallHeight = Distance::FromM(3);
  EXPECT_FALSE(saved.KnowsState({.Address = "cloud/Bath", .State = stateOf(document)}));
}

}  // namespace
}  // namespace tessor
