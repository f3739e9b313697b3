/*
 * Runs the planner scene with a small catalogue held in memory and checks the side browser: its
 * lists, search, filters, series panel and the ways to put an object into the room.
 * BuildSceneWithCatalogue replaces the step that starts the planner, so that the proxy gets
 * Bathroom for the entries and GreyPictures for their images. The tests then click widgets by
 * name, count the visible tiles and look at the room. They reach the same Bathroom through the
 * proxy to make it fail or to hold an answer back.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Picture.h"
#include "app/PlannerScene.h"
#include "catalogue/NoResources.h"
#include "engine/Stage.h"
#include "engine/ui/TextInput.h"
#include "frontend/Frontend.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/ui/sidebrowser/Sidebrowser.h"
#include "frontend/ui/sidebrowser/SidebrowserHeaderUI.h"
#include "model/room/Room.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

using engine::SceneObject;

// Every picture is a grey box; there are no shapes.
struct GreyPictures : NoResources {
  // Reports its failure from within Start, so a caller hears of it before Start returns.
  struct NoShape : ResourceDownloaderBase<Ref<const IGeometry>> {
    void Start(std::function<void()>, ICatalogService::Failed onError) override {
      onError(DataRetrievalException(0, "none", "", ""));
    }
  };
  struct Grey : ResourceDownloaderBase<Ref<ITexture>> {
    void Start(std::function<void()> onCompleted, ICatalogService::Failed) override {
      const auto picture = New<engine::Texture>(4, 4);
      std::ranges::fill(picture->Edit(), engine::Pixel{200, 200, 200, 255});
      // The result has to be set before onCompleted, since whoever is told of the completion may
      // read it at once.
      SetResult(New<CoreTexture>(picture, true));
      onCompleted();
    }
  };
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return New<Grey>(); }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return New<Grey>(); }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override { return New<NoShape>(); }
};

// Offers two makers with three series each. Answers come during the call itself, unless IsSlow
// holds the items back. With HasMakers or HasItems cleared, the matching request calls onError
// instead.
struct Bathroom : IRoomObjectCatalogService {
  bool DatabasesAvailable() const override { return true; }
  void GetRootNodesList(Done<RootNodes> onDone, Failed onError) override {
    if (!HasMakers) return onError(DataRetrievalException(0, "none", "", ""));
    onDone(
        {New<SidebrowserManufacturerItem>("1", "Nordbad", true), New<SidebrowserManufacturerItem>("2", "Aqua", false)});
  }
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> maker, Done<ChildNodes> onDone, Failed) override {
    onDone({New<SidebrowserSeriesItem>("1", maker->Name + " Classic", true),
            New<SidebrowserSeriesItem>("2", maker->Name + " Basic", false),
            New<SidebrowserSeriesItem>("-1", "All series", false)});
  }
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode> series, Done<Items> onDone,
                   Failed onError) override {
    if (!HasItems) return onError(DataRetrievalException(0, "none", "", ""));
    Items items;
    // A Classic series has 12 items, numbered 0 to 11: even numbers are basins and odd ones tubs,
    // so six of each. Any other series has just "Wash basin 0", which is therefore found in every
    // series.
    const int count = series->Name.ends_with("Classic") ? 12 : 1;
    for (int i = 0; i < count; ++i) {
      const bool isBasin = i % 2 == 0;
      const auto metadata = New<RoomObjectData::SaniMetadata>();
      metadata->ObjectID = std::to_string(i);
      metadata->BrandID = "1";
      metadata->Name = MultilingualStringContainer((isBasin ? "Wash basin " : "Bath tub ") + std::to_string(i));
      metadata->Subcategory = MultilingualStringContainer(isBasin ? "Basins" : "Tubs");
      const auto data = New<RoomObjectData>();
      data->Metadata = metadata;
      data->Dimensions = Distance3::FromCM(60, 45, 20);
      items.push_back(New<RoomObjectInfo>(data));
    }
    // Holds copies of the callback and the items, so it can be called long after this method has
    // returned. The next successful request replaces it.
    Deliver = [onDone, items] { onDone(items); };
    if (!IsSlow) Deliver();
  }
  // These two never call back, neither with a result nor with an error.
  void GetPreview(Ref<const IPrevievableItem>, int, Done<Ref<ITexture>>, Failed) override {}
  void GetSaniMuralingData(std::string, std::string, Done<SaniMuralingData>, Failed) override {}

  bool HasMakers = true, HasItems = true;
  bool IsSlow = false;  // items arrive only when the test calls Deliver
  std::function<void()> Deliver;
};

void BuildSceneWithCatalogue(SceneObject& scene) {
  BuildPlannerScene(scene);
  // The Frontend exists once the planner scene is built, and its start function must be replaced
  // before it is called; hence the place right after BuildPlannerScene.
  SceneObject::FindFirst<Frontend>()->StartPlanner = [](IUiAdapter& frontend) {
    PlannerServices services;
    services.RoomObjectCatalogService = New<Bathroom>();
    return New<UiProxy>("Tests", frontend, services, New<GreyPictures>());
  };
}

class SidebrowserSceneTest : public testing::Test {
 protected:
  // Without a window unless a derived fixture asks for one. A room is drawn at once, because
  // objects can't be placed without it.
  explicit SidebrowserSceneTest(engine::AppSetup setup = engine::Stage::Windowless())
      : _stage(BuildSceneWithCatalogue, std::move(setup)) {
    _frontend.Proxy()->Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
    _stage.Frames(3);
  }
  void Click(const char* name) {
    _stage.Click(*SceneObject::Find(name));
    _stage.Frames(2);
  }
  // The cast holds because BuildSceneWithCatalogue has passed in a Bathroom. Changes to its flags
  // affect the requests that follow, not the entries already shown.
  Bathroom& Catalogue() { return *As<Bathroom>(_frontend.Proxy()->Actions.Context.UiState.RoomObjectCatalogService); }
  int CountTiles() const {
    int shown = 0;
    // A tile counts if it and everything above it are active, so hidden tiles are left out. Each
    // true adds 1.
    for (const auto* tile : SceneObject::FindAll<SidebrowserItemPreview>()) shown += tile->Object().ActiveInTree();
    return shown;
  }

  engine::Stage _stage;
  // Must follow _stage, which builds the scene that this is looked up in.
  Frontend& _frontend = *SceneObject::FindFirst<Frontend>();
};

struct SidebrowserPictureTest : SidebrowserSceneTest {
  SidebrowserPictureTest() : SidebrowserSceneTest(engine::Stage::Windowed(1280, 800)) {}

  // Compares a strip of the window, `width` pixels wide from the rail's right edge, with the stored picture `name`.
  void ExpectShown(const std::string& name, int width) {
    constexpr int left = 64, bottom = 48, height = 800 - 2 * 48;
    // The strip leaves out 48 pixels at top and bottom, so it is 704 high. Its row y begins at
    // pixel (48 + y) * 1280 + 64 of the window.
    const Ref<engine::Texture> window = _stage.Picture();
    engine::Texture part(width, height);
    for (int y = 0; y < height; ++y)
      std::ranges::copy(window->Pixels().subspan((bottom + y) * window->Width() + left, width),
                        part.EditRows(y, 1).begin());
    ExpectPicture(name, part);
  }
};

TEST_F(SidebrowserPictureTest, ShowsToolsAndCatalogues) {
  ExpectShown("sidebrowser_walls.png", 232);
  Click("Objects");
  EXPECT_EQ(CountTiles(), 12);
  Click("Series");
  // The open series panel lies beside the tiles, so the strip is 140 pixels wider.
  ExpectShown("sidebrowser_objects.png", 232 + 140);
}

TEST_F(SidebrowserSceneTest, TheHeadOverAFailedListShowsWhatHasCome) {
  Bathroom& catalogue = Catalogue();
  const SidebrowserHeaderUI& header = *SceneObject::FindFirst<SidebrowserHeaderUI>();
  catalogue.HasMakers = catalogue.HasItems = false;
  Click("Objects");
  EXPECT_EQ(header.VendorName->Text(), "") << "that of the tab before";
  // HasItems stays false, so the retry gets the makers and series but no items. The head must show
  // them although the list below has failed again.
  catalogue.HasMakers = true;
  _frontend.Proxy()->Actions.Sidebrowser.OnRetryButtonClick();
  _stage.Frames(2);
  EXPECT_EQ(header.VendorName->Text(), "Nordbad");
  EXPECT_TRUE(header.FixedSeriesButton->Object().ActiveInTree()) << "the other series can be chosen";
}

TEST_F(SidebrowserSceneTest, FindsByNameAndByKind) {
  Click("Objects");
  Click("Search");
  // Capitals must find "Bath tub 1" to "Bath tub 11", six of the twelve entries, so case plays no
  // part in the search.
  _stage.Type("TUB");
  _stage.Frames(2);
  EXPECT_EQ(CountTiles(), 6);
  _stage.Type("xyz");
  _stage.Frames(2);
  EXPECT_EQ(CountTiles(), 0);
  EXPECT_TRUE(SceneObject::Find("No results")->ActiveInTree());
  _stage.Key(SDLK_ESCAPE);
  _stage.Frames(2);
  EXPECT_EQ(CountTiles(), 12) << "the search is given up";
}

TEST_F(SidebrowserSceneTest, AFilterIsChosenAndCleared) {
  Click("Objects");
  Click("Kind");
  Click("Tubs");
  EXPECT_EQ(CountTiles(), 6);
  // The part that clears the filter is reached by its position, the last child of the button's
  // first child. A change to that layout has to be followed here.
  _stage.Click(*SceneObject::Find("Kind")->Children().front()->Children().back());
  EXPECT_EQ(CountTiles(), 12);
}

TEST_F(SidebrowserSceneTest, TheFiltersGoWithTheirEntries) {
  Click("Objects");
  // Set after the first list has arrived, so that just the request caused by the next choice is
  // held back.
  Catalogue().IsSlow = true;
  Click("Series");
  _stage.Click(*SceneObject::Find("Entries")->Children().front());
  _stage.Frames(2);
  EXPECT_FALSE(SceneObject::Find("Kind")) << "its list would close when the new entries arrive";
  Catalogue().Deliver();
  _stage.Frames(2);
  // One tile shows that the series chosen was not the Classic one, whose twelve were there before.
  EXPECT_EQ(CountTiles(), 1);
  EXPECT_TRUE(SceneObject::Find("Kind"));
}

TEST_F(SidebrowserSceneTest, AListOpensAtItsFirstEntry) {
  const auto choose = [this](const char* button) {
    Click(button);
    _stage.Click(*SceneObject::Find("Entries")->Children().front());
    _stage.Frames(2);
  };
  _stage.Frames(2, 1);  // right after the start, all widgets still follow each other in every frame
  Click("Objects");
  // The scroll view is kept for the whole test, across all changes of its entries.
  const auto& list = *SceneObject::Find("Wash basin 0")->Above<engine::ScrollView>();
  // The position proves something just because the twelve tiles don't fit and the list could be
  // scrolled.
  EXPECT_FALSE(list.Fits());
  EXPECT_EQ(list.Position(), 0);

  choose("Series");
  EXPECT_EQ(CountTiles(), 1);
  Catalogue().IsSlow = true;
  choose("Maker");
  // The old tile must go as soon as another maker is chosen, before the new items arrive. The list
  // then grows from nothing to twelve, and its first entry must still be in view.
  EXPECT_EQ(CountTiles(), 0);
  Catalogue().Deliver();
  _stage.Frames(2);
  EXPECT_EQ(CountTiles(), 12);
  EXPECT_TRUE(list.Shows(*SceneObject::Find("Wash basin 0")->Get<engine::Widget>()));
}

TEST_F(SidebrowserSceneTest, AnOpenListKeepsTheKeys) {
  Click("Objects");
  // Together with the next click this makes a double click, which starts the tool for placing the
  // basin. No frames are run between the two.
  _stage.Click(*SceneObject::Find("Wash basin 0"));
  Click("Wash basin 0");
  Click("Kind");
  ASSERT_TRUE(SceneObject::Find("Drop-down List"));
  // The open list must take both keys and be closed after them, while the tool stays active.
  for (const SDL_Keycode key : {SDLK_DELETE, SDLK_ESCAPE}) _stage.Key(key);
  EXPECT_FALSE(SceneObject::Find("Drop-down List"));
  EXPECT_TRUE(_frontend.Proxy()->Properties.State.IsCreateModeToolActive) << "either key would end the tool";
}

TEST_F(SidebrowserSceneTest, AClickOnATileShowsHowItIsUsed) {
  const SceneObject& arrow = *SceneObject::Find("DragAndDropHelpArrow");
  EXPECT_FALSE(arrow.Active()) << "there is a room";
  Click("Objects");
  Click("Wash basin 0");
  EXPECT_TRUE(arrow.Active());
  Click("Search");
  EXPECT_FALSE(arrow.Active());

  // After this call the arrow's text asks for a room, so the rest of the test covers a planner
  // without one.
  _frontend.Proxy()->Actions.Misc.CreateDefaultRoom();
  Click("Objects");
  Click("Wash basin 0");
  Click("Wash basin 0");
  EXPECT_TRUE(arrow.Active()) << "a double click can't do anything either";
  EXPECT_EQ(arrow.Below<engine::Label>(true).front()->Key(), "This needs a room. Begin under Walls");
}

TEST_F(SidebrowserSceneTest, TheListOfSeriesPushesTheCameraSliderAside) {
  const engine::Widget& slider = *SceneObject::Find("CameraHightSlider")->Get<engine::Widget>();
  slider.Object().SetActive(true);
  const float before = slider.ScreenRect().X;
  Click("Objects");
  Click("Series");
  EXPECT_EQ(slider.ScreenRect().X, before + ManufacturerSeriesPanel::Width);
  // Another tab closes the series panel, and the slider must return to exactly where it was.
  Click("Help");
  EXPECT_EQ(slider.ScreenRect().X, before);
}

TEST_F(SidebrowserSceneTest, AClickInTheRoomClosesTheListOfSeriesAndDoesItsWork) {
  Click("Objects");
  Click("Series");
  const SceneObject& seriesList = *SceneObject::Find("ManufacturerSeriesPanel");
  _stage.Click(*SceneObject::Find("Wash basin 0"));
  Click("Wash basin 0");
  // Clicks on a tile leave the series panel open; a click in the room is what closes it.
  EXPECT_TRUE(seriesList.Active());
  _stage.MoveTo({640, 450});
  // A single click must both close the panel and place the object, so that the user needn't click
  // twice.
  _stage.Press();
  _stage.Release();
  _stage.Frames(3);
  EXPECT_FALSE(seriesList.Active());
  EXPECT_EQ(_frontend.Proxy()->Framework.Room().Objects.size(), 1);
}

TEST_F(SidebrowserSceneTest, DragsAnObjectIntoTheRoom) {
  Click("Objects");
  Click("Series");
  const SceneObject& seriesList = *SceneObject::Find("ManufacturerSeriesPanel");
  const Room& room = _frontend.Proxy()->Framework.Room();
  const Float2 tile = SceneObject::Find("Wash basin 0")->Get<engine::Widget>()->ScreenRect().Centre();
  _stage.MoveTo(tile);
  _stage.Press();
  // Ten steps to the right that sink slightly, from (50, -10) to (500, -100) relative to the tile.
  // The button stays down, so the panel has to close during the drag and not at its end.
  for (int x = 50; x <= 500; x += 50) _stage.MoveTo(tile + Float2(x, -x / 5));
  EXPECT_FALSE(seriesList.Active()) << "it would cover a part of the room";
  _stage.Frames(3);
  _stage.MoveTo({640, 450});
  _stage.Release();
  _stage.Frames(3);
  EXPECT_EQ(room.Objects.size(), 1);
  EXPECT_EQ(CountTiles(), 12) << "the tile itself stays";
  // The drop target is there for the drag alone and must be off again afterwards.
  EXPECT_FALSE(SceneObject::Find("DropCollider")->Active());
  for (const std::string& line : _stage.Log) EXPECT_FALSE(line.starts_with("Error")) << line;
}

}  // namespace
}  // namespace tessor
