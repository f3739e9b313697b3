/*
 * Tests the web side of the catalogue against a Loopback server in the same process.
 * WebCatalogueTest lets the server answer from the containers on the device, so that lists from
 * the web can be compared with those of the selector's services. CatalogueDownloadTest makes up
 * its answers from atomic switches, which the test sets and the server's thread reads; Start then
 * plays the start scene and tells which card it ends on. In both fixtures the server is declared
 * before the stage, so it is listening before the stage exists and stops after the stage is gone.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <list>
#include <sstream>

#include "catalogue/protocol/CDNProtocol.pb.h"
#include "catalogue/protocol/GroutProtocol.pb.h"
#include "catalogue/protocol/MaterialProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/Stage.h"
#include "engine/services/Files.h"
#include "frontend/LogOutput.h"
#include "frontend/Loopback.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/catalogue/DatabaseProcessorUI.h"
#include "frontend/catalogue/DatabaseVersion.h"
#include "frontend/catalogue/OnDemandDatabaseProcessor.h"
#include "frontend/catalogue/WwwCatalogServices.h"
#include "frontend/catalogue/WwwResourceFetcher.h"
#include "frontend/ui/kit/Kit.h"
#include "geometry/RenderGeometry.h"
#include "model/UseTextsOf.h"
#include "model/services/ITexture.h"
#include "model/text/Localization.h"
#include "utility/Base64.h"

namespace tessor {
namespace {

std::string AsText(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

// Drops the leading slash and cuts at the others: "/data/tiles/YWJj/ZGVm" gives "data", "tiles",
// "YWJj" and "ZGVm". The path must not be empty, since substr(1) would throw.
std::vector<std::string> Split(const std::string& path) {
  std::vector<std::string> parts;
  std::istringstream stream(path.substr(1));
  for (std::string part; std::getline(stream, part, '/');) parts.push_back(part);
  return parts;
}

// Answers from the containers on this device, as the maker's service does from its own.
std::optional<std::string> AnswerFromContainers(const httplib::Request& request) {
  const std::vector<std::string> parts = Split(request.path);
  const auto named = [&](const CatalogueKind* kind) { return parts.at(1) == kind->WebName; };
  // One star is for the iterator, the other for the pointer that it refers to. The path must name
  // a known kind, as the result is used without a check.
  const CatalogueKind& kind = **std::ranges::find_if(CatalogueKinds::All, named);
  const std::string& what = parts.at(0);
  // Ids stand in the path as Base64, while the containers use the plain text. A request for
  // "/preview/tiles/YWJj/ZGVm" opens the container of "abc" and reads the preview "def.png".
  const auto id = [&](int part) { return BytesFromBase64String(parts.at(part)); };
  // The list of makers belongs to the kind and not to one container, so it is answered before the
  // third part of the path is needed.
  if (what == "vendors") return AsText(engine::Files::Read(kind.PathOf(kind.VendorList)));
  const QPX::Reader container(kind.ContainerOf(id(2)).string());
  if (what == "series") return AsText(container.ReadBinaryFile("series.bdata"));
  if (what == "objectlist") return AsText(container.ReadBinaryFile("series/" + id(3) + ".bdata"));
  if (what == "preview") return AsText(container.ReadBinaryFile("binary_data/Previews/" + id(3) + ".png"));
  if (what == "data") return AsText(container.ReadBinaryFile("data/" + id(3) + ".bdata"));
  // Loopback turns this into the status 404.
  return std::nullopt;
}

class WebCatalogueTest : public testing::Test {
 protected:
  // Returns the answer to `request`, or nullopt if the request fails.
  template <class T, class Request>
  std::optional<T> Ask(Request request) {
    // A failure counts as an answer too, but leaves `answer` empty. The test itself does not fail
    // by it, since some tests provoke errors.
    std::optional<T> answer;
    int answers = 0;
    request(
        [&](T value) {
          answer = std::move(value);
          ++answers;
        },
        [&](const DataRetrievalException&) { ++answers; });
    while (answers == 0) {
      _stage.Frames();
      std::this_thread::yield();
    }
    // A few more frames give a mistaken second callback the chance to arrive and be counted.
    _stage.Frames(3);
    EXPECT_EQ(answers, 1);
    return answer;
  }

  // The server's thread reads this without a lock, so change it only while no request is under
  // way.
  std::optional<std::string> _reply;  // if set, the server sends this instead of the right answer
  Loopback _server{[this](const httplib::Request& request) { return _reply ? _reply : AnswerFromContainers(request); }};
  engine::Stage _stage{[](engine::SceneObject& scene) { scene.Add<CatalogServiceSelector>(); }};
  CatalogServiceSelector& _selector = *engine::SceneObject::FindFirst<CatalogServiceSelector>();
  // Needs the server's address and the selector, and must stay below both, because members are
  // initialised in the order of their declaration.
  WebCatalogue _web{_server.Address(), _selector.Starter()};
};

TEST_F(WebCatalogueTest, ListsWhatTheContainersHold) {
  const auto list = [&](ICatalogService& service) {
    std::vector<std::string> names;
    const auto roots =
        Ask<ICatalogService::RootNodes>([&](auto done, auto failed) { service.GetRootNodesList(done, failed); });
    // Choosing the maker by its name and not by its position makes both services look at the same
    // one, even if they list their makers in different orders.
    const auto maker = std::ranges::min(*roots, {}, [](const auto& root) { return root->Name; });
    const auto series = Ask<ICatalogService::ChildNodes>(
        [&](auto done, auto failed) { service.GetChildNodesList(maker, done, failed); });
    const auto items = Ask<ICatalogService::Items>(
        [&](auto done, auto failed) { service.GetItemList(maker, series->front(), done, failed); });
    for (const Ref<ICatalogItem>& item : *items) names.push_back(item->Id() + " " + item->DisplayName());
    const auto preview =
        Ask<Ref<ITexture>>([&](auto done, auto failed) { service.GetPreview(items->front(), 128, done, failed); });
    EXPECT_TRUE(preview && (*preview)->Size().X >= 100);
    return names;
  };
  WwwTileCatalogService tiles(_web);
  WwwRoomObjectCatalogService objects(_web);
  WwwGroutCatalogService grouts(_web);
  // Both sides rest on the same containers. The left one goes through the server and the web
  // protocol, the right one through the selector's services.
  EXPECT_EQ(list(grouts), list(*_selector.Services().GroutCatalogService));
  EXPECT_EQ(list(tiles), list(*_selector.Services().TileCatalogService));
  EXPECT_EQ(list(objects), list(*_selector.Services().RoomObjectCatalogService));
}

TEST_F(WebCatalogueTest, AsksForEachResourceAtItsAddress) {
  WwwResourceFetcher fetcher(_web, New<WwwRoomObjectCatalogService>(_web));
  // No download can make sense of this reply, so all of them are expected to fail. What counts is
  // the address that was asked for.
  _reply = "<html>";
  const auto addressOf = [&](const auto& download) {
    EXPECT_FALSE(Ask<bool>([&](auto done, auto failed) { download->Start([=] { done(true); }, failed); }));
    // Takes the latest request and cuts off the method and the first slash: "GET
    // /texture/materials/Z2hp" becomes "texture/materials/Z2hp".
    return _server.Requests().back().substr(std::string("GET /").size());
  };
  // In Base64 "abc" is "YWJj", "def" is "ZGVm" and "ghi" is "Z2hp".
  const auto texture = [&](Ref<ITextureDescriptor> of) { return fetcher.FetchTexture(TextureIdentifier{of}); };
  EXPECT_EQ(addressOf(texture(New<TileTextureDescriptor>("abc", "def", "ghi"))), "texture/tiles/YWJj/ZGVm/Z2hp");
  // A library texture is addressed by its own id alone; the "abc" does not appear.
  EXPECT_EQ(addressOf(texture(New<MaterialLibraryTextureDescriptor>("abc", "ghi"))), "texture/materials/Z2hp");
  // A fixed word stands in the place of the manufacturer "abc", and the variant follows as a plain
  // number, not in Base64.
  EXPECT_EQ(addressOf(fetcher.FetchMaterial(TileMaterialIdentifier{{{"abc", "def"}, 3}})),
            "data/tiles/whocares/ZGVm/3");
  EXPECT_EQ(addressOf(fetcher.FetchMaterial(LibraryMaterialIdentifier{{"abc", "def"}})), "data/materials/YWJj/ZGVm");
  EXPECT_EQ(addressOf(fetcher.FetchMuralingData(SaniMuralingIdentifier{{"abc", "def"}})),
            "muraling/roomobjects/YWJj/ZGVm");
}

TEST_F(WebCatalogueTest, FetchesGeometry) {
  WwwResourceFetcher fetcher(_web, New<WwwRoomObjectCatalogService>(_web));
  // `_reply` is not set here, so AnswerFromContainers serves the file "data/301.bdata" from the
  // container of "sample-bath".
  const auto download = fetcher.FetchGeometry(GeometryIdentifier{{"sample-bath", "301"}});
  EXPECT_TRUE(Ask<bool>([&](auto done, auto failed) { download->Start([=] { done(true); }, failed); }));
  EXPECT_EQ(_server.Requests().back(),
            "GET /data/roomobjects/" + ToBase64String("sample-bath") + "/" + ToBase64String("301"));
}

TEST_F(WebCatalogueTest, AnswersEachBadReplyWithOneError) {
  WwwTileCatalogService tiles(_web);
  // Sends log lines to the stage, whose Log is searched for an error below.
  LoggerBootstrap::InitializeEngineLogger();
  _reply = "<html>Please log in</html>";
  EXPECT_FALSE(Ask<ICatalogService::RootNodes>([&](auto done, auto failed) { tiles.GetRootNodesList(done, failed); }));
  EXPECT_TRUE(std::ranges::any_of(_stage.Log, [](const std::string& line) { return line.starts_with("Error"); }));
  OrvLogger::InitializeLogger({});
  _reply.reset();
  // The same service must work again once the replies are good, so it may not hold on to the
  // failed answer.
  EXPECT_TRUE(Ask<ICatalogService::RootNodes>([&](auto done, auto failed) { tiles.GetRootNodesList(done, failed); }));
}

TEST(CatalogueKindTest, SkipsItemsThatLackAPart) {
  // Adds three items: one with just metadata, one with just the part that `complete` sets, and one
  // with both. The third alone is whole, so one item must be read. In protobuf, calling a mutable_
  // accessor is enough to make a part present, even if its fields stay unset.
  const auto listsOnlyWhole = [](const CatalogueKind& kind, auto list, auto complete) {
    list.add_objects()->mutable_metadata();
    complete(*list.add_objects());
    complete(*list.add_objects())->mutable_metadata();
    EXPECT_EQ(kind.ReadItems(EncodeMessage(list)).size(), 1u) << kind.Folder;
  };
  // The comma operator sets the dimensions and then yields the item's address, so that the caller
  // can go on to add metadata.
  const auto sized = [](auto& item) { return item.mutable_dimensions(), &item; };
  webprotocol::TileObjectsCollection withoutModule;
  sized(*withoutModule.add_objects())->mutable_metadata();
  // This item has dimensions and metadata but announces a module that it lacks. It must be skipped
  // like the other incomplete ones, which leaves one of four.
  withoutModule.mutable_objects(0)->set_hastilemodule(true);
  listsOnlyWhole(CatalogueKinds::Tiles, withoutModule, sized);
  listsOnlyWhole(CatalogueKinds::RoomObjects, webprotocol::SaniObjectsCollection(), sized);
  listsOnlyWhole(CatalogueKinds::Grouts, webprotocol::GroutCollection(),
                 [](auto& item) { return item.mutable_color(), &item; });
  listsOnlyWhole(CatalogueKinds::Materials, webprotocol::MaterialObjectCollection(),
                 [](auto& item) { return item.mutable_texturesize(), &item; });
}

// A service with one manufacturer of tiles, and in some tests another one before it, whose catalogue is bad.
class CatalogueDownloadTest : public testing::Test {
 protected:
  // ErrorText recognises a card by its localized text, so the texts must be loaded before a test
  // starts.
  CatalogueDownloadTest() { UseTextsOf("English"); }

  // Runs in the server's thread. The first switch that applies decides: offline gives 404 for
  // every path, then come empty replies, then the paths that are to fail.
  std::optional<std::string> Answer(const httplib::Request& request) {
    if (!_online) return std::nullopt;
    if (_saysNothing) return "";
    // The initial value "none" matches no path, as paths begin with a slash.
    if (request.path.starts_with(_broken.load())) return std::nullopt;
    if (_hasMovedToGrout && request.path.starts_with("/cdn/vendors/")) {
      webprotocol::VendorCollection vendors;
      // Just the request for grout gets a maker. Any other kind, tiles included, is sent a valid
      // but empty list.
      if (request.path == "/cdn/vendors/Grout/9") AddVendor(vendors, "grouts", "Other Grout");
      return vendors.SerializeAsString();
    }
    if (request.path == "/cdn/vendors/Tile/9") {
      webprotocol::VendorCollection vendors;
      if (_badCatalogue.load()) AddVendor(vendors, "bad", "Sample Clay");
      AddVendor(vendors, "maker", "Other Clay");
      return vendors.SerializeAsString();
    }
    if (request.path == "/cdn/version/Tile/9") {
      webprotocol::DatabaseVersions versions;
      webprotocol::DatabaseVersion& version = *versions.add_databases();
      version.set_brandid("maker");
      version.set_serverversion(_version);
      return versions.SerializeAsString();
    }
    if (request.path == "/cdn/size") return "250000";
    // The port is chosen when the server starts, so the address of the files is put together from
    // the Host header and leads back to this server.
    if (request.path == "/cdn/address") return "http://" + request.get_header_value("Host") + "/files/";
    if (request.path == "/files/v9/Tile/bad.qpx") {
      const std::string bad = _badCatalogue.load();
      if (bad == "none") return std::nullopt;
      if (bad == "error") throw std::runtime_error("The server fails.");  // which gives the status 500
      return bad;
    }
    if (request.path == "/files/v9/Tile/maker.qpx") return _damaged ? "<html>" : MakeContainer();
    return "";  // no manufacturers of other kinds
  }
  static void AddVendor(webprotocol::VendorCollection& vendors, const char* id, const char* name) {
    webprotocol::VendorData& vendor = *vendors.add_vendors();
    vendor.set_id(id);
    *vendor.mutable_name() = ProtocolStringContainerBuilder::CreateWithEnglish(name);
  }
  // Packs a container with nothing but its version data, anew for each request, so that a change
  // of `_version` shows in the next download. For version 7 the text is
  // {"ProtocolVersion":9,"DatabaseVersion":7}.
  std::string MakeContainer() const {
    QPX::Writer container;
    container.AddFile("package.data",
                      std::string_view("{\"ProtocolVersion\":9,\"DatabaseVersion\":" + std::to_string(_version) + "}"));
    return AsText(container.Pack());
  }

  // Runs the start scene and returns where it ends: "Planner", or the name of one of its cards.
  std::string Start(bool download) {
    bool done = false;
    DatabaseProcessorUI* display = nullptr;
    _stage.Application().Scene().AddChild("UI Root", [&](engine::SceneObject& made) {
      Kit::BuildRoot(made);
      display = &DatabaseProcessorUI::Build(made);
    });
    OnDemandDatabaseProcessor processor(_server.Address(), *display, [&] { done = true; });
    display->Run(processor.StartDbUpdate());
    std::string shown;
    // Later checks override earlier ones: an error card that is showing wins even if `done` is set
    // in the same frame. The loop ends when one of the outcomes has been seen.
    while (shown.empty()) {
      _stage.Frames();
      std::this_thread::yield();
      if (done) shown = "Planner";
      if (engine::SceneObject::Find("ErrorUI")->Active()) shown = ErrorText();
      if (!engine::SceneObject::Find("UserInputRequestObject")->Active()) continue;
      if (!download) shown = "Question";
      // The loop goes on after this and waits for the planner or an error. A question card still
      // active in the next pass would start the download once more.
      if (download) display->Run(processor.DownloadDatabaseQueue());
    }
    // The cards are removed while `processor` and `done` still exist. The next Start looks its
    // cards up by name and must not find these.
    engine::SceneObject::Find("UI Root")->Destroy();
    _stage.Frames();
    return shown;
  }
  static std::string ErrorText() {
    const auto labels = engine::SceneObject::Find("ErrorUI")->Below<engine::Label>();
    const auto says = [&](const std::string& text) {
      return std::ranges::any_of(labels, [&](const engine::Label* label) { return label->Text() == text; });
    };
    if (says(Localization::Format("UI_STARTUP_DB_DAMAGED", {"Sample Clay"}))) return "Damaged: Sample Clay";
    return says(Localization::Get("UI_STARTUP_DB_NO_INTERNET")) ? "No internet" : "Error";
  }
  // Reads the version from the file on the device, and gives 0 if there is none.
  std::int64_t Installed() { return DatabaseVersion::Of(engine::Files::Data() + "/Tile/maker.qpx").value_or(0); }

  std::atomic<bool> _online = true, _damaged = false, _saysNothing = false, _hasMovedToGrout = false;
  // Null means that the bad maker is not listed. A pointer to a literal fits into std::atomic,
  // which a std::string does not.
  std::atomic<const char*> _badCatalogue = nullptr;  // its content, "none" or "error"
  std::atomic<const char*> _broken = "none";         // requests whose paths begin like this fail
  std::atomic<int> _version = 7;
  Loopback _server{[this](const httplib::Request& request) { return Answer(request); }};
  engine::Stage _stage{[](engine::SceneObject&) {}};
};

TEST_F(CatalogueDownloadTest, AsksBeforeItDownloadsAndKeepsWhatIsCurrent) {
  EXPECT_EQ(Start(false), "Question");
  EXPECT_EQ(Installed(), 0);
  EXPECT_EQ(Start(true), "Planner");
  EXPECT_EQ(Installed(), 7);
  EXPECT_EQ(Start(false), "Planner");
  // Any difference counts, not just a higher number: 7 is installed and the server now offers 6.
  _version = 6;
  EXPECT_EQ(Start(false), "Question") << "the server went back to an older one";
}

TEST_F(CatalogueDownloadTest, LeavesTheOldCatalogueWhenADownloadFails) {
  EXPECT_EQ(Start(true), "Planner");
  _version = 8;
  _damaged = true;
  EXPECT_EQ(Start(true), "Error");
  // The reply for version 8 was no container, and must not have replaced the file of version 7.
  EXPECT_EQ(Installed(), 7);
}

TEST_F(CatalogueDownloadTest, ABadCatalogueKeepsNobodyFromTheOthers) {
  // The bad container is in turn cut short, not found, and answered with a server error.
  for (const char* bad : {"half a catal", "none", "error"}) {
    _badCatalogue = bad;
    EXPECT_EQ(Start(true), "Damaged: Sample Clay") << bad;
    EXPECT_EQ(Installed(), 7);
    // Without this, the version 7 of the round before would still be there, and the next round
    // could not show that the good maker was downloaded despite the bad one.
    std::filesystem::remove(CatalogueKinds::Tiles.ContainerOf("maker"));
  }
}

TEST_F(CatalogueDownloadTest, KeepsItsMakersWhenTheServerSendsNothing) {
  EXPECT_EQ(Start(true), "Planner");
  _saysNothing = true;
  // An empty reply is also a valid protobuf message without any makers. It must not wipe the
  // stored list.
  EXPECT_EQ(Start(false), "Planner");
  EXPECT_FALSE(engine::Files::Read(CatalogueKinds::Tiles.PathOf("tile_vendors.data")).empty());
}

TEST_F(CatalogueDownloadTest, GetsOtherKindsWhenTheServerNamesNoMakersOfTiles) {
  EXPECT_EQ(Start(true), "Planner");
  _hasMovedToGrout = true;
  EXPECT_EQ(Start(false), "Question") << "a maker of grout is new";
  EXPECT_FALSE(engine::Files::Read(CatalogueKinds::Tiles.PathOf("tile_vendors.data")).empty());
}

TEST_F(CatalogueDownloadTest, OpensWithoutInternetOnceAllIsThere) {
  _stage.Application().Device.Network = engine::Network::None;
  EXPECT_EQ(Start(false), "No internet");
  // Without a network the start must end before anything is sent.
  EXPECT_TRUE(_server.Requests().empty());
  _stage.Application().Device.Network = engine::Network::Local;
  // Now there is a network but the server refuses every request, which has to show as a general
  // error.
  _online = false;
  EXPECT_EQ(Start(false), "Error");
  _online = true;
  EXPECT_EQ(Start(true), "Planner");
  _online = false;
  EXPECT_EQ(Start(false), "Planner");
  _online = true;
  // Version 8 would normally lead to the question. Here one of the requests on the way to it fails
  // each time, and the planner must open with the installed version 7.
  _version = 8;
  for (const char* request : {"/cdn/vendors", "/cdn/version", "/cdn/size"}) {
    _broken = request;
    EXPECT_EQ(Start(false), "Planner") << request;
  }
}

TEST_F(CatalogueDownloadTest, TwoPlannersMayDownloadAtOnce) {
  int done = 0;
  // A list leaves its elements in place when it grows, while a vector would move the first
  // processor after its routine has used it.
  std::list<OnDemandDatabaseProcessor> processors;
  std::vector<DatabaseProcessorUI*> displays;
  const auto await = [this](std::vector<engine::RoutineHandle> routines) {
    while (std::ranges::any_of(routines, &engine::RoutineHandle::Running)) _stage.Frames();
  };
  for (int i = 0; i < 2; ++i) {
    displays.push_back(&DatabaseProcessorUI::Build(_stage.Application().Scene().AddChild("UI Root", Kit::BuildRoot)));
    processors.emplace_back(_server.Address(), *displays.back(), [&] { ++done; });
    // Each check runs to its end before any download begins, so both processors find the same
    // catalogue missing and queue it.
    await({displays.back()->Run(processors.back().StartDbUpdate())});
  }
  // Both routines advance in the same frames, so the two downloads of one container overlap. Each
  // must still report that it is done, and the file must end up readable.
  await({displays[0]->Run(processors.front().DownloadDatabaseQueue()),
         displays[1]->Run(processors.back().DownloadDatabaseQueue())});
  EXPECT_EQ(done, 2);
  EXPECT_EQ(Installed(), 7);
}

}  // namespace
}  // namespace tessor
