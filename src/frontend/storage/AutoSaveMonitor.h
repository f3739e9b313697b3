#pragma once
#include <optional>

#include "engine/ICloseListener.h"
#include "frontend/ui/panel/Panel.h"
#include "utility/Ref.h"
#include "utility/Stream.h"

namespace tessor {

struct Document;

// Keeps a copy of the room while the user works, and offers it at the next start if the project was not saved.
// The window doesn't close over unsaved work without a question.
class AutoSaveMonitor : public Panel, public engine::ICloseListener {
 public:
  int SaveIntervalSeconds = 60;
  bool KeepsCopy = true;  // there is one place for it: of several running planners only one may

  void DocumentSaved();        // the copy is not needed any more
  void DocumentInvalidated();  // the project may not be stored any more
  void StorePendingChanges();

  void OnStarted() override;  // when the front end exists
  void OnFrame() override;
  void OnQuit() override { StorePendingChanges(); }
  void OnCloseRequested() override;

 private:
  void OfferCopy(const std::string& copy);
  void Restore(const std::string& copy);
  Routine NoteOpenedProject();
  bool IsSaved() const;
  void ForgetCopy();
  void Autosave();
  void StoreAutosaveData(const Bytes& roomData);

  bool _documentInvalidated = false;        // since it was stored
  std::optional<double> _lastAutosaveTime;  // seconds since the program's start
  std::weak_ptr<Document> _document;        // in the last frame
  std::string _savedContent;                // as it was last saved or opened
  engine::RoutineHandle _notingOpenedProject;
  bool _hasStoredCopy = false;  // else the copy is one of an earlier run
};

}  // namespace tessor
