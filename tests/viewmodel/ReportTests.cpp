/*
 * Saves a floor plan as a PDF and reads the text of its pages back. The fixture is itself a
 * PlannerStage, so tests use Proxy and Frame directly. Its Save puts a finished report in Reports
 * and a failure message in Errors. A report needs the planner's pictures, so
 * ProjectFilesCatalogService has to be set before Save.
 */
#include <gtest/gtest.h>

#include "ReadPdf.h"
#include "model/catalogue/CatalogItems.h"
#include "model/catalogue/CatalogService.h"
#include "model/services/ITexture.h"
#include "model/settings/Settings.h"
#include "utility/Base64.h"
#include "utility/Text.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/interactions/document/RoomInteractions.h"

namespace tessor {
namespace {

struct BrandMark : ITexture {
  Float2 Size() const override { return {8, 1}; }
  Bytes GetPngTexture() const override {
    const auto png = BytesFromBase64String(
        "iVBORw0KGgoAAAANSUhEUgAAAAgAAAABCAIAAABsYngUAAAAEElEQVR4nGP4z8AAR0jM/wBjtQf5FDja9QAAAABJRU5ErkJggg==");
    return Bytes(png.begin(), png.end());
  }
};

// Only previews are answered, with the same picture for every item and size. The list functions
// call neither of their callbacks.
struct PlannerPictures : ICatalogService {
  void GetRootNodesList(Done<RootNodes>, Failed) override {}
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Done<ChildNodes>, Failed) override {}
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>, Done<Items>, Failed) override {}
  void GetPreview(Ref<const IPrevievableItem>, int, Done<Ref<ITexture>> onDone, Failed) override {
    onDone(New<BrandMark>());
  }
};

struct ReportTest : testing::Test, PlannerStage {
  void Save() {
    Proxy.Actions.SaveUI.SaveFloorPlan(
        Distance2::FromMM(297, 210), "My bath",
        [this](const Ref<MemoryStream>& pdf) { Reports.push_back(pdf->Content); },
        [this](const std::string& error) { Errors.push_back(error); });
  }
  // Refers into Proxy, which exists by now because base classes are built before members.
  UiState& State = Proxy.Actions.Context.UiState;
  std::vector<Bytes> Reports;
  std::vector<std::string> Errors;
};

TEST_F(ReportTest, ShowsTheWholeRoom) {
  const EquippedRoom room(0);
  RoomCreationHelper::CreateRoom(Proxy.Actions.Context, room.Room);
  Frame();
  State.ProjectFilesCatalogService = New<PlannerPictures>();
  Save();
  // Comparing with an empty list makes a failing test print the messages.
  ASSERT_EQ(Errors, std::vector<std::string>());
  ASSERT_EQ(Reports.size(), 1u);
  // The planner's own list, not the fixture's. Nothing may be left in it once the PDF is handed
  // over.
  EXPECT_TRUE(State.Reports.empty());
  EXPECT_EQ(Settings::ScreenPixelsPerInch, 96);

  const std::vector<std::string> pages = ReadPages(Reports[0]);
  ASSERT_EQ(pages.size(), 4u);
  // One text for each page, in page order. The check for four pages also keeps the index within
  // this array.
  const char* expected[] = {"12 m²", "400", "Tiles", "600 x 350 x 800"};
  for (std::size_t i = 0; i < pages.size(); i++) {
    EXPECT_NE(pages[i].find("My bath"), std::string::npos) << i;
    EXPECT_NE(pages[i].find(expected[i]), std::string::npos) << expected[i] << " in " << pages[i];
  }
}

TEST_F(ReportTest, SaysWhyItCantBeMade) {
  Save();  // without the planner's own pictures
  EXPECT_TRUE(Reports.empty());
  EXPECT_EQ(Errors.size(), 1u);
  // A failed save must leave this static setting at 96 too, just as a successful one does.
  EXPECT_EQ(Settings::ScreenPixelsPerInch, 96);
}

}  // namespace
}  // namespace tessor
