#pragma once
#include <optional>

#include "frontend/ui/Panel.h"
#include "utility/Stream.h"

namespace tessor {

// Keeps a copy of the room while the user works, and offers it at the next start if the project was not saved.
class AutoSaveMonitor : public Panel {
 public:
  int SaveIntervalSeconds = 60;

  void DocumentSaved();  // the copy is not needed any more
  void StorePendingChanges();

  void OnStarted() override;  // when the front end exists
  void OnFrame() override;
  void OnQuit() override { StorePendingChanges(); }

 private:
  void OfferCopy(const std::string& copy);
  void Restore(const std::string& copy);
  void Autosave();
  void StoreAutosaveData(const Bytes& roomData);

  bool _documentInvalidated = false;        // since it was stored
  std::optional<double> _lastAutosaveTime;  // seconds since the program's start
};

}  // namespace tessor
