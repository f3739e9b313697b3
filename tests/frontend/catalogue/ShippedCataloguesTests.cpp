/*
 * Runs the catalogue services and the resource fetcher of a CatalogServiceSelector in an engine
 * stage and checks the items, pictures, geometry and room templates that they deliver. The
 * services answer through callbacks; Ask turns such a request into a plain return value by running
 * frames until a callback has come. Get does this for downloads, and ListAll uses it to walk from
 * roots through children to items. Some tests first damage container files in the data folder, or
 * change environment variables and static settings. They put the variables and settings back,
 * because other tests run in the same process.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <thread>

#include "catalogue/container/QPX.h"
#include "engine/Stage.h"
#include "engine/services/Files.h"
#include "files/RoomJson.h"
#include "frontend/LogOutput.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/catalogue/QPXCatalogServices.h"
#include "geometry/RenderGeometry.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/products/ApertureSerializer.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "model/room/RoomVerifier.h"
#include "model/services/ITexture.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"

namespace tessor {
namespace {

class ShippedItems : public testing::Test {
 protected:
  // Waits for a service's answer, however long its thread takes. A request that fails also fails the test.
  template <class T, class Request>
  T Ask(Request request) {
    // Both callbacks write to these locals by reference, so the method must not return before one
    // of them has run.
    std::optional<T> answer;
    bool failed = false;
    request([&](T value) { answer = std::move(value); },
            [&](const DataRetrievalException& error) {
              ADD_FAILURE() << error.Url << ": " << error.what();
              failed = true;
            });
    // There is no time limit: a request that calls neither callback keeps the test here.
    while (!answer && !failed) {
      _stage.Frames();
      std::this_thread::yield();
    }
    // After a failure the caller gets an empty value, for example a list without entries, so that
    // the loops in ListAll simply go on. The failure itself is already recorded.
    return answer.value_or(T());
  }

  template <class T>
  T Get(const Ref<ResourceDownloaderBase<T>>& download) {
    // The completion callback of a download carries no value, so a wrapper hands `true` to Ask. If
    // the download fails, Ask returns false and the result is not read.
    const bool completed = Ask<bool>([&](auto done, auto failed) { download->Start([=] { done(true); }, failed); });
    // std::any_cast throws unless the result holds exactly a T.
    return completed ? std::any_cast<T>(download->Result()) : T();
  }

  // Every item that the catalogue lists, each with its preview.
  template <class TItem>
  std::vector<Ref<TItem>> ListAll(const Ref<ICatalogService>& service) {
    std::vector<Ref<TItem>> all;
    for (const auto& root :
         Ask<ICatalogService::RootNodes>([&](auto done, auto failed) { service->GetRootNodesList(done, failed); })) {
      for (const auto& child : Ask<ICatalogService::ChildNodes>(
               [&](auto done, auto failed) { service->GetChildNodesList(root, done, failed); })) {
        for (const auto& item : Ask<ICatalogService::Items>(
                 [&](auto done, auto failed) { service->GetItemList(root, child, done, failed); })) {
          EXPECT_FALSE(item->DisplayName().empty()) << item->Id();
          // The preview is requested at 128 but passes from a height of 100, so its size need not
          // match the request. After a failed request it is null, which the check tests first.
          const auto preview =
              Ask<Ref<ITexture>>([&](auto done, auto failed) { service->GetPreview(item, 128, done, failed); });
          EXPECT_TRUE(preview && preview->Size().Y >= 100) << item->DisplayName();
          // Duplicates stay in: an item listed under two roots is counted twice, which matters for
          // the minimum numbers that the tests expect.
          all.push_back(As<TItem>(item));
        }
      }
    }
    return all;
  }

  // A material without a diffuse picture passes, but one that names a picture must be able to load
  // it. A failed ASSERT leaves just this helper, so the caller's loop continues with its next
  // item.
  void ExpectPictures(const Ref<const Material>& material, const std::string& item) {
    ASSERT_TRUE(material) << item;
    const auto picture = material->Texture["diffuse"];
    EXPECT_TRUE(!picture || Get(Fetcher().FetchTexture(TextureIdentifier{picture}))) << item;
  }

  // Looked up at each call instead of being kept, so that it also finds the selector after a test
  // has loaded the scene again.
  CatalogServiceSelector& Selector() { return *engine::SceneObject::FindFirst<CatalogServiceSelector>(); }
  const PlannerServices& Services() { return Selector().Services(); }
  IResourceFetcher& Fetcher() { return *Selector().ResourceFetcher(); }

  engine::Stage _stage{[](engine::SceneObject& scene) { scene.Add<CatalogServiceSelector>(); }};
};

TEST_F(ShippedItems, HaveTilesWithAPictureForEachVariant) {
  EXPECT_TRUE(Selector().MandatoryDatabasesAvailable());
  const auto tiles = ListAll<TileInfo>(Services().TileCatalogService);
  EXPECT_GT(tiles.size(), 30u);
  for (const Ref<TileInfo>& tile : tiles) {
    const auto [id, manufacturer] = tile->GetInfo();
    // The first and the last variant stand for those between them. For a tile with one variant the
    // list is {1, 1}, and the same material is fetched twice.
    for (const int variant : {1, tile->Metadata->TileVariantsCount})
      ExpectPictures(Get(Fetcher().FetchMaterial(TileMaterialIdentifier{{{manufacturer, id}, variant}})), id);
  }
}

TEST_F(ShippedItems, HaveObjectsAsLargeAsTheirGeometry) {
  const auto objects = ListAll<RoomObjectInfo>(Services().RoomObjectCatalogService);
  EXPECT_GT(objects.size(), 20u);
  for (const Ref<RoomObjectInfo>& object : objects) {
    const auto [id, manufacturer] = object->GetInfo();
    const auto geometry = Get(Fetcher().FetchGeometry(GeometryIdentifier{{manufacturer, id}}));
    ASSERT_TRUE(geometry) << id;
    const Float3 size = GeometryExtensions::GetDimensions(*geometry);
    // The catalogue's dimensions are converted to millimetres, the unit in which the geometry is
    // measured here.
    EXPECT_TRUE(size.EpsilonEquals(object->Data->Dimensions.ToMM(), 0.01f)) << object->DisplayName();
    geometry->Visit([&](const MaterialObject& part) { ExpectPictures(part.Material, object->DisplayName()); });

    const auto top = Get(Fetcher().FetchTexture(TextureIdentifier{object->Data->TopPreviewDescriptor()}));
    ASSERT_TRUE(top) << id;
    // The picture from above must have the proportions of the object to within 5 percent. For a
    // size of 1700 by 750 the ratio is 2.267, so the picture's ratio may lie between 2.153 and
    // 2.380.
    EXPECT_NEAR(top->Size().X / top->Size().Y, size.X / size.Y, 0.05f * size.X / size.Y) << object->DisplayName();
  }
}

TEST_F(ShippedItems, HaveACasingForTheBath) {
  const auto casing = Get(Fetcher().FetchMuralingData(SaniMuralingIdentifier{{"sample-bath", "301"}}));
  EXPECT_EQ(casing.MuralHeight, Distance::FromMM(545));
  EXPECT_GT(casing.SanitaryMuralOuterArea.CalculateArea(), casing.SanitaryMuralInnerCutoutArea.CalculateArea());
}

TEST_F(ShippedItems, HaveGroutsAndMaterials) {
  EXPECT_GT(ListAll<GroutInfo>(Services().GroutCatalogService).size(), 10u);
  const auto materials = ListAll<SurfaceMaterialInfo>(Services().MaterialLibraryCatalogService);
  EXPECT_GT(materials.size(), 40u);  // each is listed for its maker and among all brands
  for (const Ref<SurfaceMaterialInfo>& material : materials) {
    const auto [id, manufacturer] = material->GetInfo();
    ExpectPictures(Get(Fetcher().FetchMaterial(LibraryMaterialIdentifier{{manufacturer, id}})), id);
  }
}

TEST_F(ShippedItems, HaveDoorsAndWindowsThatProjectsFindAgain) {
  const auto openings = ListAll<ApertureInfo>(Services().ApertureCatalogDatabase);
  EXPECT_GE(openings.size(), 8u);
  for (const Ref<ApertureInfo>& opening : openings) {
    const auto found = Services().ApertureCatalogDatabase->GetItem(opening->ManufacturerId, opening->Id());
    ASSERT_TRUE(found) << opening->Id();
    // The aperture is rebuilt from the item's Cap, and its metadata must still name the same id
    // and maker.
    EXPECT_EQ(ApertureSerializer::LoadAperture(found->Cap)->Metadata->GetInfo(), opening->GetInfo());
  }
  EXPECT_TRUE(Services().ApertureCatalogDatabase->GetHandle(1)->Geometry.Pin);
  EXPECT_FALSE(Services().ApertureCatalogDatabase->GetItem("Orvane apertures", "no such door"));
}

TEST_F(ShippedItems, HaveRoomTemplatesInBothUnits) {
  const Ref<IRoomTemplateCatalogService>& service = Services().RoomTemplatesCatalogService;
  const auto templates =
      Ask<ICatalogService::Items>([&](auto done, auto failed) { service->GetItemList({}, {}, done, failed); });
  ASSERT_EQ(templates.size(), 5u);
  EXPECT_EQ(templates.front()->Id(), "rectangle");
  const auto load = [&](const Ref<ICatalogItem>& item) {
    Ref<Room> room;
    // The callback has to run before GetTemplateData returns, because `room` is dereferenced right
    // after it.
    service->GetTemplateData(item, [&](const std::string& text) { room = ParseRoom(ParseJson(text)); });
    EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(*room)) << item->Id();
    return room;
  };
  for (const Ref<ICatalogItem>& item : templates) {
    const Ref<Room> metric = load(item);
    // The unit system is a global setting that affects how a template is loaded. It is switched
    // for this one load and put back at once, or the following templates and tests would get
    // imperial rooms.
    Settings::SetImperialSystem();
    const Ref<Room> imperial = load(item);
    Settings::SetMetricSystem();
    EXPECT_EQ(metric->Walls.size(), imperial->Walls.size()) << item->Id();
    // Without this difference the second load could be the metric room again, and the equal number
    // of walls would prove nothing.
    EXPECT_NE(metric->Walls[0]->Thickness, imperial->Walls[0]->Thickness) << item->Id();
    // The placing tools bind no object to a wall. One that was bound would move and be deleted with that wall. But a
    // basin and its mixer are plugged in, so that they go along with their vanity unit.
    for (const Ref<RoomObject>& object : metric->Objects) {
      EXPECT_FALSE(BindingExtensions::GetParentOfType<Wall>(*object, *metric)) << item->Id();
      // Both sides must agree: an object with a pin but no parent object fails, and so does one
      // with a parent object but no pin.
      EXPECT_EQ(bool(RoomObjectDataExtensions::GetPin(*object->Data)),
                bool(BindingExtensions::GetParentOfType<RoomObject>(*object, *metric)))
          << item->Id();
    }
    EXPECT_TRUE(Ask<Ref<ITexture>>([&](auto done, auto failed) { service->GetPreview(item, 128, done, failed); }));
  }
  EXPECT_EQ(load(templates.back())->Apertures.size(), 2u);
}

TEST_F(ShippedItems, ReplaceWhatIsDamagedAndKeepWhatIsNewer) {
  const std::string folder = engine::Files::Data() + "/Tile/";
  // The temporary stream closes the file at the end of this statement, so the text is on disk
  // before the check runs. Container 1 is now damaged, 2 is missing, and 3 is untouched; its write
  // time tells whether it was written again.
  std::ofstream(folder + "1.qpx") << "a login page";
  std::filesystem::remove(folder + "2.qpx");
  const auto unchanged = std::filesystem::last_write_time(folder + "3.qpx");
  BuildInDatabaseProcessor::CheckDatabasesAtOnce();
  EXPECT_TRUE(QPX::Reader::IsValid(folder + "1.qpx"));
  EXPECT_TRUE(QPX::Reader::IsValid(folder + "2.qpx"));
  EXPECT_EQ(std::filesystem::last_write_time(folder + "3.qpx"), unchanged);
}

TEST_F(ShippedItems, LeaveOutAContainerThatTurnsOutUnreadable) {
  std::ofstream(engine::Files::Data() + "/Tile/1.qpx") << "a login page";
  QPXTileCatalogService tiles(Selector().Starter(), {});
  // The damaged container still counts here. It drops off the list when GetQPXResource fails to
  // read it, hence `listed - 1` below.
  const std::size_t listed = tiles.Containers.GetManufacturers().size();
  LoggerBootstrap::InitializeEngineLogger();
  // Empties the log so that the count at the end covers the reads alone. Three attempts must leave
  // one line together, not one line each.
  _stage.Log.clear();
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(tiles.Containers.GetQPXResource("1"));
  EXPECT_EQ(tiles.Containers.GetManufacturers().size(), listed - 1);
  EXPECT_EQ(_stage.Log.size(), 1u);
}

TEST_F(ShippedItems, HaveGroutsWithoutAnythingOnTheDevice) {
  std::filesystem::remove_all(engine::Files::Data() + "/Grout");
  // A new service is made because the selector's own was set up while the folder still existed.
  EXPECT_GT(ListAll<GroutInfo>(New<QPXBuiltInGroutCatalogService>(Selector().Starter(), SortingRule())).size(), 10u);
}

TEST_F(ShippedItems, AreSortedByTheRuleOfTheirTab) {
  // Loads the scene again under the given rules and returns the width and id of each tile in the
  // first series of the first maker, in the order of the service.
  const auto firstSeries = [this](const char* rules) {
    setenv("TESSOR_SORTING", rules, 1);
    Deployment::Apply();
    _stage.Application().LoadScene(0);
    _stage.Frames();
    // The rules are withdrawn before the services are asked, so the order seen below must come
    // from what they took over while the scene was loaded.
    unsetenv("TESSOR_SORTING");
    Deployment::Current = {};
    ICatalogService& service = *Services().TileCatalogService;
    const auto maker = Ask<ICatalogService::RootNodes>([&](auto done, auto failed) {
                         service.GetRootNodesList(done, failed);
                       }).front();
    const auto series = Ask<ICatalogService::ChildNodes>([&](auto done, auto failed) {
                          service.GetChildNodesList(maker, done, failed);
                        }).front();
    std::vector<std::pair<float, std::string>> tiles;
    for (const auto& item :
         Ask<ICatalogService::Items>([&](auto done, auto failed) { service.GetItemList(maker, series, done, failed); }))
      tiles.emplace_back(As<TileInfo>(item)->Metadata->FormatWidth, item->Id());
    return tiles;
  };
  const auto listed = firstSeries("[]");
  auto widestFirst = listed;
  // A stable sort keeps tiles of equal width in their listed order: widths 30, 60a, 60b become
  // 60a, 60b, 30. The service has to break ties the same way.
  std::ranges::stable_sort(widestFirst, std::greater(), [](const auto& tile) { return tile.first; });
  // If the tiles were listed widest first anyway, the next check would pass without any sorting.
  ASSERT_NE(widestFirst, listed);
  // The first rule belongs to another tab and must be passed over, although it comes before the
  // one for tiles.
  EXPECT_EQ(firstSeries(R"([{"tab": "Sani", "memberType": "Tile.TileMetadata", "memberName": "Name"},
      {"tab": "Tile", "memberType": "Tile.TileMetadata", "memberName": "FormatWidth", "sortingOrder": "Descending"}])"),
            widestFirst);
  EXPECT_EQ(firstSeries(R"([{"tab": "Tile", "memberType": "Tile.TileMetadata", "memberName": "SeriesName"}])"), listed);
}

TEST_F(ShippedItems, AnswerEachBadRequestWithOneError) {
  const auto preview = [&](const std::string& manufacturer, const std::string& id) {
    struct Item : IPrevievableItem {
      PrevievableItemInfo GetInfo() const override { return Info; }
      PrevievableItemInfo Info;
    };
    const auto item = New<Item>();
    // The info takes the id first, while this lambda takes the manufacturer first.
    item->Info = {id, manufacturer};
    int answers = 0, errors = 0;
    Services().TileCatalogService->GetPreview(
        item, 128, [&](Ref<ITexture>) { ++answers; }, [&](const DataRetrievalException&) { ++errors; });
    // Runs a fixed number of frames instead of stopping at the first callback, so that a second
    // callback would be counted too.
    _stage.Frames(50);
    return std::pair(answers, errors);
  };
  // The cases are an unknown tile of a known maker, an unknown maker, and a maker's id that leads
  // out of the tile folder. Each must give no picture and one error, the pair (0, 1).
  for (const auto& [manufacturer, id] : {std::pair("1", "no such tile"), {"no such maker", "1"}, {"../Sani/x", "1"}})
    EXPECT_EQ(preview(manufacturer, id), std::pair(0, 1)) << manufacturer;
}

}  // namespace
}  // namespace tessor
