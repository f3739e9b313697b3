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

// Autosaves a copy of the room while the user works, which a RoomRecovery offers at the next start if the project was
// not saved. It also decides what happens when the user closes the planner.
class AutoSaveMonitor : public Panel, public engine::ICloseListener {
 public:
  int SaveIntervalSeconds = 60;  // at least, between two copies; PlannerScene.cpp has it done more often

  void DocumentSaved();  // call after saving the project; deletes the autosave copy
  void StorePendingChanges();

  void OnStarted() override;  // not OnCreated, since the front end must exist first
  void OnFrame() override;
  void OnQuit() override { StorePendingChanges(); }
  void OnCloseRequested() override;
  void OnDestroyed() override;

 private:
  SavedProject& Saved() const;
  void TakeOver(AutosaveSlot copy, const ProjectPlace& place);
  void FollowStoredProject();
  void CountAsUnsaved(ProjectPlace place);
  Routine AskCloud(std::function<void()> then);
  Routine RememberOpened();
  Routine AskToBreakOff();
  void ForgetCopy();
  void Autosave();
  void AutosaveFinishedRoom();
  void StoreAutosaveData(const Bytes& roomData);

  std::optional<AutosaveSlot> _slot;  // for the copy of the open room; taken when the first one is stored
  bool _documentInvalidated = false;  // the room has changed since the last save or autosave
  bool _hasFailed = false;            // the last autosave, and the user was told
  double _nextAutosave = 0;           // seconds since the program's start; a change is not stored before that
  double _nextLook = 0;               // when to look whether the stored project is still the same
  engine::Alive<SaveOpenUI> _dialog;
  engine::RoutineHandle _rememberingOpened;
};

}  // namespace tessor
