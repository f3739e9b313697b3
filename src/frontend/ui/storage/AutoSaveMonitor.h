#pragma once
#include <optional>

#include "engine/ICloseListener.h"
#include "frontend/ui/panel/Panel.h"
#include "frontend/ui/storage/AutosaveSlot.h"
#include "utility/Stream.h"

namespace tessor {

class SaveOpenUI;
class SavedProject;
struct ProjectPlace;

// Autosaves a copy of the room while the user works, and offers it at the next start if the project was not saved. It
// also decides what happens when the user closes the planner.
class AutoSaveMonitor : public Panel, public engine::ICloseListener {
 public:
  int SaveIntervalSeconds = 60;

  void DocumentSaved();  // call after saving the project; deletes the autosave copy
  void StorePendingChanges();

  void OnStarted() override;  // not OnCreated, since the front end must exist first
  void OnFrame() override;
  void OnQuit() override { StorePendingChanges(); }
  void OnCloseRequested() override;
  void OnDestroyed() override;

 private:
  SavedProject& Saved() const;
  void OfferCopy(const Bytes& room);
  void Restore(const Bytes& room, const ProjectPlace& place);
  void RestoreAlone(const Bytes& room, const ProjectPlace& place);
  void PutBack(const Bytes& room, const Ref<Stream>& project);
  void FollowStoredProject();
  Routine NoteOpenedProject();
  Routine AskToBreakOff();
  void ForgetCopy();
  void Autosave();
  void AutosaveFinishedRoom();
  void StoreAutosaveData(const Bytes& roomData);

  std::optional<AutosaveSlot> _slot;
  bool _documentInvalidated = false;        // the room has changed since the last save or autosave
  std::optional<double> _lastAutosaveTime;  // seconds since the program's start
  engine::Alive<SaveOpenUI> _dialog;
  engine::RoutineHandle _notingOpenedProject;
  bool _hasStoredCopy = false;  // whether the autosave copy exists and was written by this run of the program
};

}  // namespace tessor
