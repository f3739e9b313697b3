/*
 * Brings the catalogues on this device in line with the server's. StartDbUpdate runs Update, which
 * refreshes the vendor lists, reads the state of the installed catalogues and fills _downloadQueue
 * with the missing ones or, if none is missing, with those whose version differs. An empty queue
 * ends in _onDone; otherwise the user is asked, and DownloadDatabaseQueue then fetches the queue
 * one by one. A network error during Update leads to the error screen only if a catalogue is
 * missing.
 */
#include "frontend/catalogue/OnDemandDatabaseProcessor.h"

#include <algorithm>
#include <charconv>
#include <filesystem>

#include "catalogue/protocol/CDNProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/services/Files.h"
#include "engine/services/HttpRequest.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/DatabaseProcessorUI.h"
#include "frontend/catalogue/DatabaseVersion.h"
#include "frontend/storage/StorageProvider.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

constexpr const char* DownloadFailed = "UI_STARTUP_DB_DOWNLOAD_ERROR_DESCRIPTION";

// The state of each manufacturer's catalogue of this kind. If the vendor list can't be read, the result is one unnamed
// entry with version 0, so that the kind counts as missing.
std::vector<LocalDatabaseState> GetLocalDatabaseInfo(const CatalogueKind& kind) {
  std::vector<LocalDatabaseState> databases;
  try {
    const auto list = ParseMessage<webprotocol::VendorCollection>(engine::Files::Read(kind.PathOf(kind.VendorList)));
    for (const auto& vendor : list.vendors()) {
      // The id becomes part of the container's path, so a vendor whose id isn't a plain name is
      // passed over.
      if (!engine::Files::IsPlainName(vendor.id())) continue;
      const auto manufacturer = ProtobufExtensions::ToSidebrowserManufacturerItem(vendor);
      const std::int64_t version = DatabaseVersion::Of(kind.ContainerOf(vendor.id())).value_or(0);
      databases.push_back({&kind, vendor.id(), manufacturer->Name, version});
    }
  } catch (const std::exception& error) {
    OrvLogger::Warn(std::string("There is no catalogue in \"") + kind.Folder + "\": " + error.what());
    databases.push_back({&kind, {}, {}});
  }
  return databases;
}

std::vector<LocalDatabaseState> GetLocalDatabaseInfos() {
  std::vector<LocalDatabaseState> all;
  for (const CatalogueKind* kind : CatalogueKinds::All)
    for (const LocalDatabaseState& database : GetLocalDatabaseInfo(*kind)) all.push_back(database);
  return all;
}

// Whether the server's vendor list may replace the installed one. An empty one doesn't if that would cost installed
// makers. Raises an error for a reply that doesn't parse, such as a network's log-in page.
bool MayReplaceVendors(const CatalogueKind& kind, const Bytes& list) {
  if (ParseMessage<webprotocol::VendorCollection>(list).vendors_size() > 0) return true;
  // The unnamed entry for an unreadable vendor list has an empty id and doesn't count as a maker,
  // so in that case even an empty list may be written.
  const auto isMaker = [](const LocalDatabaseState& database) { return !database.DefaultDatabaseId.empty(); };
  return std::ranges::none_of(GetLocalDatabaseInfo(kind), isMaker);
}

void ThrowIfFailed(const engine::HttpRequest& request) {
  if (!request.Error().empty()) throw IoError(request.Address() + ": " + request.Error());
}

// The reply to a request that has finished.
Bytes ReplyTo(const engine::HttpRequest& request) {
  ThrowIfFailed(request);
  return {request.Body().begin(), request.Body().end()};
}

std::string RequestFor(const char* what, const CatalogueKind& kind) {
  return std::string("cdn/") + what + "/" + kind.Folder + "/" + std::to_string(ProtocolVersion);
}

// Formats the byte count in the server's reply as megabytes with at most one decimal, rounding halves to even.
std::string ReadSize(const Bytes& reply) {
  // std::from_chars doesn't skip white space, so the reply is trimmed first. The whole text has to
  // be a number: "12 MB" is refused because the end isn't reached.
  const std::string_view text = Trim({reinterpret_cast<const char*>(reply.data()), reply.size()});
  std::int64_t size = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
  if (error != std::errc() || end != text.data() + text.size() || size < 0)
    throw FormatError("The server has told no size.");
  constexpr std::int64_t Tenth = 100'000;
  // Counts tenths of a megabyte. 1,250,000 gives 12 with a rest of 50,000; 12 is even, so it stays
  // at "1.2 MB". 1,350,000 gives 13, which is odd, and becomes "1.4 MB". 1,960,000 rounds up to 20
  // tenths and is shown as "2 MB".
  std::int64_t tenths = size / Tenth;
  const std::int64_t rest = size % Tenth;
  if (rest > Tenth / 2 || (rest == Tenth / 2 && tenths % 2 == 1)) ++tenths;
  const std::string fraction = tenths % 10 == 0 ? "" : "." + std::to_string(tenths % 10);
  return std::to_string(tenths / 10) + fraction + " MB";
}

}  // namespace

OnDemandDatabaseProcessor::OnDemandDatabaseProcessor(std::string backendUrl, DatabaseProcessorUI& display,
                                                     std::function<void()> onDone)
    : _backendUrl(std::move(backendUrl)), _display(display), _onDone(std::move(onDone)) {}

// Call only inside a catch block, because it logs the exception being handled.
void OnDemandDatabaseProcessor::ShowNetworkError() {
  engine::LogCurrentException();
  _display.ShowError(Localization::Get(DownloadFailed));
}

Routine OnDemandDatabaseProcessor::StartDbUpdate() {
  try {
    co_await Update();
  } catch (...) {
    ShowNetworkError();
  }
}

Routine OnDemandDatabaseProcessor::Update() {
  _display.ShowStep("Downloading database list...");
  const bool connected = engine::App::Current().Device.InternetAvailable();
  bool online = connected;  // stays true only if the server answers too
  // co_await isn't allowed in a catch block, so a failure only clears the flag and the work goes
  // on below.
  try {
    if (connected) co_await DownloadVendorFiles();
  } catch (...) {
    engine::LogCurrentException();
    online = false;
  }
  _display.Advance(0.3f);
  _display.ShowStep("Loading databases...");
  co_await Wait::NextFrame();
  // Comes before the states are read, so that they take in whatever this call changes on the
  // device.
  if (online) BuildInDatabaseProcessor::UnpackDefaults();
  const std::vector<LocalDatabaseState> databases = GetLocalDatabaseInfos();
  for (const LocalDatabaseState& database : databases)
    if (database.DefaultDatabaseVersion == 0) _downloadQueue.push_back(database);
  _display.Advance(0.2f);

  if (!online) {
    const char* error = connected ? DownloadFailed : "UI_STARTUP_DB_NO_INTERNET";
    // Without the server, installed catalogues are enough to go on; the error is shown only if one
    // is missing.
    _downloadQueue.empty() ? _onDone() : _display.ShowError(Localization::Get(error));
    co_return;
  }
  // Stands outside the try block below: with a catalogue missing, a failed question has to reach
  // StartDbUpdate, which shows the error, instead of ending in _onDone.
  if (!_downloadQueue.empty()) {
    co_await AskForDownload("UI_STARTUP_DB_DOWNLOAD_REQUIRED", "UI_STARTUP_DB_DOWNLOAD_REQUIRED_DESCRIPTION");
    co_return;
  }
  try {
    co_await CheckDatabaseUpdates(databases);
    _display.Advance(0.3f);
    if (!_downloadQueue.empty())
      co_await AskForDownload("UI_STARTUP_DB_UPDATE_AVAILABLE", "UI_STARTUP_DB_UPDATE_AVAILABLE_DESCRIPTION");
  } catch (...) {
    engine::LogCurrentException();
    _downloadQueue.clear();  // the planner opens with the installed catalogues, which are complete
  }
  // A queue that still has entries means that the question is on the screen, so _onDone has to
  // wait for the user's answer.
  if (_downloadQueue.empty()) _onDone();
}

engine::HttpRequest OnDemandDatabaseProcessor::Ask(const std::string& path) const {
  return engine::HttpRequest(_backendUrl + path, {.TimeoutSeconds = Settings::NetworkTimeout});
}

Routine OnDemandDatabaseProcessor::DownloadVendorFiles() {
  for (const CatalogueKind* kind : CatalogueKinds::All) {
    const engine::HttpRequest request = Ask(RequestFor("vendors", *kind));
    co_await request.Finished();
    // A failed or unreadable reply raises an error before anything is written, so the installed
    // list stays; the kinds already handled keep their new lists.
    const Bytes list = ReplyTo(request);
    if (!MayReplaceVendors(*kind, list)) continue;
    const std::filesystem::path file = kind->PathOf(kind->VendorList);
    std::filesystem::create_directories(file.parent_path());
    engine::Files::Write(file, list);
  }
}

// Queues every catalogue whose version differs from the server's, even if the server's is older.
Routine OnDemandDatabaseProcessor::CheckDatabaseUpdates(std::vector<LocalDatabaseState> databases) {
  for (const CatalogueKind* kind : CatalogueKinds::All) {
    const engine::HttpRequest request = Ask(RequestFor("version", *kind));
    co_await request.Finished();
    const auto versions = ParseMessage<webprotocol::DatabaseVersions>(ReplyTo(request));
    for (const LocalDatabaseState& database : databases) {
      // The maker has to be in both lists. With version 7 installed, a server version of 5 or 8
      // queues the catalogue, and 7 doesn't; a maker that the server leaves out isn't queued.
      const auto differs = [&](const webprotocol::DatabaseVersion& version) {
        return version.brandid() == database.DefaultDatabaseId &&
               version.serverversion() != database.DefaultDatabaseVersion;
      };
      if (database.DbType == kind && std::ranges::any_of(versions.databases(), differs))
        _downloadQueue.push_back(database);
    }
  }
}

Routine OnDemandDatabaseProcessor::AskForDownload(const char* title, const char* text) {
  const engine::HttpRequest request = Ask("cdn/size");
  co_await request.Finished();
  std::string question = Localization::Get(text);
  ReplaceAll(question, "%size%", ReadSize(ReplyTo(request)));
  _display.AskForDownload(title, question);
}

Routine OnDemandDatabaseProcessor::DownloadDatabaseQueue() {
  if (_downloadQueue.empty()) throw InvalidOperationError("Prepare download queue properly before invoking download!");
  try {
    co_await DownloadAll();
  } catch (...) {
    ShowNetworkError();
  }
}

Routine OnDemandDatabaseProcessor::DownloadAll() {
  // Row numbers are positions in the queue, so the queue must keep its order until the loop below
  // has ended.
  _display.ShowDownloads(SelectArray(_downloadQueue, &LocalDatabaseState::DefaultDatabaseName));
  const engine::HttpRequest request = Ask("cdn/address");
  co_await request.Finished();
  ThrowIfFailed(request);
  // Joined with what follows without a separator, so the reply has to end with its own slash.
  const std::string cdnUrl = request.Text();
  for (int row = 0; row < int(_downloadQueue.size()); ++row)
    co_await DownloadDatabase(cdnUrl, _downloadQueue[row], row);
  _downloadQueue.clear();
  if (_damagedCatalogues.empty()) co_return _onDone();
  _display.ShowError(Localization::Format("UI_STARTUP_DB_DAMAGED", {_damagedCatalogues}));
}

// A catalogue that is damaged or missing on the server doesn't keep the user from those of other makers.
Routine OnDemandDatabaseProcessor::DownloadDatabase(std::string cdnUrl, LocalDatabaseState database, int row) {
  const std::string address = cdnUrl + "v" + std::to_string(ProtocolVersion) + "/" + database.DbType->Folder + "/" +
                              database.DefaultDatabaseId + ".qpx";
  // The version is read from this temporary file first, so a download that turns out damaged never
  // touches the installed container.
  const std::filesystem::path download = StorageProvider::NewTemporaryPath();
  const engine::HttpRequest request(address, {.SaveTo = download});
  while (!request.Done()) {
    _display.ShowProgress(row, request.Progress());
    co_await Wait::NextFrame();
  }
  // A connection error ends the whole queue here, while a failure on the server's side concerns
  // this one catalogue and is only noted below.
  if (!request.ServerFailed()) ThrowIfFailed(request);
  if (request.ServerFailed() || !DatabaseVersion::Of(download)) {
    OrvLogger::Warn("There is no catalogue at " + address + ". " + request.Error());
    _damagedCatalogues += (_damagedCatalogues.empty() ? "" : ", ") + database.DefaultDatabaseName;
    co_return;
  }
  engine::Files::Replace(download, database.DbType->ContainerOf(database.DefaultDatabaseId));
  // The loop can end before it has shown the full bar, so it is set here and gets one frame to be
  // drawn.
  _display.ShowProgress(row, 1);
  co_await Wait::NextFrame();
}

}  // namespace tessor
