/*
 * Checks how ResourceDownloadManager queues, shares, caches and drops downloads, with a fetcher
 * that needs no network. A test sets Next, calls Load and then lets FinishCurrent complete the
 * running download, which may start the next in the queue. Handlers append to Heard, so one string
 * shows who was told, of what and in which order. Fetched counts the downloaders created and
 * Started those that were run; the gap between them shows what was waiting, dropped or ready from
 * the start.
 */
#include <gtest/gtest.h>

#include <random>

#include "catalogue/resources/IResourceFetcher.h"
#include "catalogue/resources/ResourcesProvider.h"
#include "catalogue/resources/RoomResourcesMonitor.h"
#include "commands/updates/UpdatesManager.h"
#include "geometry/RenderGeometry.h"
#include "model/LoggedErrors.h"
#include "model/catalogue/CatalogItems.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Geometry = Ref<const IGeometry>;

const DataRetrievalException Offline(0, "offline", "Fake :: Start", "");

// Later waits for FinishCurrent, while AtOnce, Error and Throws settle inside Start. Ready has its
// result from construction on and needs no Start.
enum class Answer { Later, AtOnce, Ready, Error, Throws };

// Loads geometries that exist already, and answers as the test asks it to.
struct FakeFetcher : IResourceFetcher {
  struct GeometryDownloader : ResourceDownloaderBase<Geometry> {
    // The answer is fixed when the downloader is created, not when it starts. A queued download
    // therefore keeps its answer when the test changes Next for the following one.
    explicit GeometryDownloader(FakeFetcher& fetcher) : Fetcher(fetcher), HowTo(fetcher.Next) {
      if (HowTo == Answer::Ready) SetResult(MaterialObject::Empty());
    }
    void Start(std::function<void()> onCompleted, ICatalogService::Failed onError) override {
      EXPECT_FALSE(Fetcher.Finish) << "two downloads at a time";
      ++Fetcher.Started;
      if (HowTo == Answer::Throws) throw InvalidOperationError("broken");
      if (HowTo == Answer::Error) return onError(Offline);
      const auto finish = [=, this] {
        SetResult(MaterialObject::Empty());
        onCompleted();
      };
      if (HowTo == Answer::AtOnce) return finish();
      Fetcher.Finish = finish;
    }
    FakeFetcher& Fetcher;
    Answer HowTo;
  };

  std::string BackendServiceUrl() const override { return "https://catalogue.example"; }
  Downloader<Geometry> FetchGeometry(const GeometryIdentifier&) override {
    ++Fetched;
    return New<GeometryDownloader>(*this);
  }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return {}; }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const TileMaterialIdentifier&) override { return {}; }
  Downloader<Ref<const Material>> FetchMaterial(const LibraryMaterialIdentifier&) override { return {}; }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override { return {}; }

  // Finish must be empty before the call, because completing one download may start the next,
  // which checks that Finish is empty and then stores its own.
  void FinishCurrent() { std::exchange(Finish, {})(); }

  Answer Next = Answer::Later;
  std::function<void()> Finish;  // completes the running download
  int Fetched = 0, Started = 0;
};

class ResourceDownload : public testing::Test {
 protected:
  Ref<IDownloadToken> Load(const std::string& id) { return Provider->StartLoadingGeometry({"Orvane", id}); }
  Ref<IDownloadToken> Load(const std::string& id, std::string name) {
    const Ref<IDownloadToken> token = Load(id);
    // The handlers are added after the request, when it may already be settled. An error from
    // inside the request still reaches them; a result that was already there doesn't, and the
    // caller has to ask IsDownloaded.
    token->DownloadFinished([this, name] { Heard += name + " "; });
    token->DownloadError([this, name](const DataRetrievalException& e) { Heard += name + ":" + e.what() + " "; });
    return token;
  }

  Ref<FakeFetcher> Fetcher = New<FakeFetcher>();
  Ref<ResourceDownloadManager> Manager = New<ResourceDownloadManager>(Fetcher);
  Ref<IResourcesProvider> Provider = Manager->MakeResourceProvider();
  std::string Heard;
};

TEST_F(ResourceDownload, EqualRequestsShareOneDownload) {
  // The bath waits while the basin loads. The second request for the basin joins the first, so it
  // is answered before the bath although it came later.
  const auto first = Load("basin", "first"), other = Load("bath", "other"), second = Load("basin", "second");
  EXPECT_EQ(Fetcher->Started, 1);
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "first second ");
  EXPECT_TRUE(ResultOf<Geometry>(*second));
  EXPECT_FALSE(other->IsDownloaded());
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "first second other ");

  EXPECT_TRUE(Load("bath", "late")->IsDownloaded());
  EXPECT_EQ(Fetcher->Fetched, 2);
  EXPECT_EQ(Heard, "first second other ");
}

TEST_F(ResourceDownload, EveryFailureReachesWhoWaitsAndTheQueueGoesOn) {
  const auto slow = Load("slow", "slow");
  Fetcher->Next = Answer::Error;
  const auto offline = Load("offline", "offline");
  Fetcher->Next = Answer::Throws;
  const auto broken = Load("broken", "broken");
  Fetcher->Next = Answer::Later;
  const auto last = Load("last", "last");
  // Finishing "slow" sets off a chain: "offline" starts and reports its error, "broken" starts and
  // throws, and "last" starts and stays open. The second call finishes that one. The exception
  // arrives as a DataRetrievalException with the same text.
  Fetcher->FinishCurrent();
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "slow offline:offline broken:broken last ");

  // A caller also hears of the error if the download fails synchronously, inside the request.
  Fetcher->Next = Answer::Throws;
  Heard.clear();
  const auto again = Load("broken", "again");
  EXPECT_EQ(Heard, "again:broken ");
  // Four downloads before and one now: a failure isn't cached, so the next request tries again.
  EXPECT_EQ(Fetcher->Fetched, 5);
}

TEST_F(ResourceDownload, SubscribersWhoFailAreLoggedAndKeepNobodyWaiting) {
  const auto loadAndFail = [this](const std::string& id) {
    const Ref<IDownloadToken> token = Load(id);
    token->DownloadFinished([] { throw InvalidOperationError(); });
    token->DownloadError([](const DataRetrievalException& error) { throw error; });
    return token;
  };
  const auto basin = loadAndFail("basin"), sameBasin = Load("basin", "basin");
  Fetcher->Next = Answer::Error;
  const auto bath = loadAndFail("bath"), sameBath = Load("bath", "bath");
  Fetcher->Next = Answer::AtOnce;
  const auto shelf = loadAndFail("shelf"), sameShelf = Load("shelf", "shelf");
  Fetcher->Next = Answer::Later;
  const auto last = Load("last", "last");

  // One call settles basin, bath and shelf in turn, and in each the first subscriber throws: once
  // from a late result, once from an error and once from a result inside Start. That makes three
  // logged errors, and the second subscriber of each still hears.
  EXPECT_EQ(ErrorsLoggedBy([&] { Fetcher->FinishCurrent(); }).size(), 3u);
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "basin bath:offline shelf last ");
  EXPECT_TRUE(Manager->IsIdle());
}

TEST_F(ResourceDownload, WhatNobodyWaitsForLeavesTheQueue) {
  const auto running = Load("running", "running");
  auto waiting = Load("waiting", "waiting");
  waiting->Release();
  EXPECT_THROW(waiting->Release(), ArgumentError);
  Fetcher->FinishCurrent();
  EXPECT_EQ(Fetcher->Started, 1);

  waiting = Load("waiting", "again");
  EXPECT_EQ(Fetcher->Fetched, 2);  // the download that had not been started
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "running again ");
}

TEST_F(ResourceDownload, TheLastUsedAreKept) {
  Fetcher->Next = Answer::Ready;
  const int limit = Settings::GeometryIdentifierResourceLimit;
  for (int i = 0; i < limit; ++i) Load(std::to_string(i));
  // Using "1" and "0" again makes them recent, which leaves "2" as the one unused for longest.
  const auto held = Load("1");
  Load("0");
  Load("new");  // evicts "2" from the cache
  Load("newer");
  EXPECT_EQ(Fetcher->Fetched, limit + 2);
  for (const char* kept : {"0", "1", "new", "newer"}) Load(kept);
  EXPECT_EQ(Fetcher->Fetched, limit + 2);
  Load("2");
  EXPECT_EQ(Fetcher->Fetched, limit + 3);
  // A downloader that is ready when created is never put through Start.
  EXPECT_EQ(Fetcher->Started, 0);
}

TEST_F(ResourceDownload, ClearingTheCachesForgetsNobodyWhoWaits) {
  const auto running = Load("running", "running"), waiting = Load("waiting", "waiting");
  Manager->ClearCaches();
  Fetcher->FinishCurrent();
  Fetcher->FinishCurrent();
  EXPECT_EQ(Heard, "running waiting ");
  Load("running");
  // Two downloads before and one now: a result that was still on its way when the caches were
  // cleared reaches those who wait, but doesn't serve later requests.
  EXPECT_EQ(Fetcher->Fetched, 3);
}

TEST_F(ResourceDownload, TheGeometryOfTheRoomStaysLoaded) {
  Fetcher->Next = Answer::Ready;
  UpdatesManager updates;
  Room room(Distance::FromM(2.5f));
  const RoomResourcesMonitor monitor(updates, *Manager, [&]() -> const Room& { return room; });
  const auto add = [&](const char* id) {
    const auto metadata = New<RoomObjectData::SaniMetadata>();
    // Brand and id must match what Load asks for, or the last check would count other geometries.
    metadata->BrandID = "Orvane";
    metadata->ObjectID = id;
    const auto data = New<RoomObjectData>();
    data->Metadata = metadata;
    room.Objects.push_back(New<RoomObject>(data));
  };
  add("basin");
  add("bath");
  // The basin and the bath get no notice of their own, just this refresh of the whole room. The
  // shelf is announced singly, and its event goes out with UpdateConnectorsAndRaiseEvents.
  updates.InvalidateRoomImmidiate();
  add("shelf");
  updates.RoomObject().NotifyAdded(room.Objects.back());
  updates.UpdateConnectorsAndRaiseEvents(room);
  EXPECT_EQ(Fetcher->Fetched, 3);

  // Twice the limit of other geometries would push the room's three out of the cache if nothing
  // else kept them.
  for (int i = 0; i < 2 * Settings::GeometryIdentifierResourceLimit; ++i) Load(std::to_string(i));
  Fetcher->Fetched = 0;
  for (const char* id : {"basin", "bath", "shelf"}) Load(id);
  EXPECT_EQ(Fetcher->Fetched, 0);
}

// However requests, answers and releases are interleaved, each holder of a token is notified exactly once.
TEST_F(ResourceDownload, EveryHolderHearsOnce) {
  // The fixed seed gives the same sequence in every run, so a failure can be repeated.
  std::mt19937 random(7);
  struct Request {
    Ref<IDownloadToken> Token;
    bool MustHear;
    int Heard = 0;
  };
  // The handlers keep references to their request. A list leaves the others in place when one is
  // added or erased; a vector would move them.
  std::list<Request> requests;
  for (int step = 0; step < 3000; ++step) {
    const auto choice = random() % 10;
    if (choice < 5) {
      Fetcher->Next = Answer(random() % 5);
      Request& request = requests.emplace_back();
      request.Token = Load(std::to_string(random() % 60));
      // Whoever finds the geometry loaded is never notified; anyone else must hear once, be it of
      // success or failure.
      request.MustHear = !request.Token->IsDownloaded();
      request.Token->DownloadFinished([&request] { ++request.Heard; });
      request.Token->DownloadError([&request, release = random() % 2 == 0](const DataRetrievalException&) {
        ++request.Heard;
        // Half of the holders let go from inside the error handler, while the manager is still
        // notifying.
        if (release) request.Token->Release();
      });
    } else if (choice < 8) {
      if (Fetcher->Finish) Fetcher->FinishCurrent();
    } else if (!requests.empty()) {
      const auto released = std::next(requests.begin(), random() % requests.size());
      // A holder who leaves early may have heard nothing yet, but never more than it was due. Once
      // it is erased, its handlers must not run, as their request is gone.
      EXPECT_LE(released->Heard, released->MustHear);
      requests.erase(released);
    }
  }
  while (Fetcher->Finish) Fetcher->FinishCurrent();
  // The queue has been drained, so "at most" now becomes "exactly": 1 for those who had to wait, 0
  // for the rest.
  for (const Request& request : requests) EXPECT_EQ(request.Heard, request.MustHear);
}

}  // namespace
}  // namespace tessor
