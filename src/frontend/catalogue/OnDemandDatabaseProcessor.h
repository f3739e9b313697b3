#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/services/HttpRequest.h"
#include "utility/Routine.h"

namespace tessor {

class DatabaseProcessorUI;
struct CatalogueKind;

// The catalogue of one manufacturer on this device.
struct LocalDatabaseState {
  const CatalogueKind* DbType;
  std::string DefaultDatabaseId, DefaultDatabaseName;
  std::int64_t DefaultDatabaseVersion = 0;  // 0: missing or unusable
};

// Downloads the catalogues that are missing or differ from the server's version, after the user has agreed. An
// installed catalogue is replaced only once the new one has arrived complete.
class OnDemandDatabaseProcessor {
 public:
  OnDemandDatabaseProcessor(std::string backendUrl, DatabaseProcessorUI& display, std::function<void()> onDone);

  Routine StartDbUpdate();
  Routine DownloadDatabaseQueue();  // call once the user has agreed

 private:
  engine::HttpRequest Ask(const std::string& path) const;
  Routine Update();
  Routine DownloadVendorFiles();
  Routine CheckDatabaseUpdates(std::vector<LocalDatabaseState> databases);
  Routine AskForDownload(const char* title, const char* text);
  Routine DownloadAll();
  Routine DownloadDatabase(std::string cdnUrl, LocalDatabaseState database, int row);
  void ShowNetworkError();

  std::string _backendUrl;
  DatabaseProcessorUI& _display;
  std::function<void()> _onDone;
  std::vector<LocalDatabaseState> _downloadQueue;
  std::string _damagedCatalogues;  // the names of those that the server has only damaged or not at all
};

}  // namespace tessor
