#pragma once
#include <optional>

#include "engine/ICloseListener.h"
#include "frontend/ui/panel/Panel.h"
#include "utility/Ref.h"
#include "utility/Stream.h"

namespace tessor {

class SaveOpenUI;
struct Document;

// Autosaves a copy of the room while the user works, and offers it at the next start if the project was not saved. It
// also decides whether the window may close: at once if the project is saved, and otherwise only after a question.
class AutoSaveMonitor : public Panel, public engine::ICloseListener {
 public:
  int SaveIntervalSeconds = 60;
  bool KeepsCopy = true;  // there is only one autosave slot, so only one of several running planners may use it

  void DocumentSaved();  // call after saving the project; deletes the autosave copy
  void StorePendingChanges();

  void OnStarted() override;  // not OnCreated, since the front end must exist first
  void OnFrame() override;
  void OnQuit() override { StorePendingChanges(); }
  void OnCloseRequested() override;

 private:
  void OfferCopy(const std::string& copy);
  void Restore(const std::string& copy);
  Routine NoteOpenedProject();
  void FollowStoredProject();
  bool IsSaved() const;
  Routine AskToBreakOff();
  void ForgetCopy();
  void Autosave();
  void StoreAutosaveData(const Bytes& roomData);

  bool _documentInvalidated = false;        // the room has changed since the last save or autosave
  std::optional<double> _lastAutosaveTime;  // seconds since the program's start
  std::weak_ptr<Document> _document;        // the previous frame's document, to notice a replaced one
  // The project that was last saved or opened, which "New" doesn't change. The open one counts as saved while its
  // content is the same and that project is still in its place.
  std::string _savedContent;  // as ContentOf writes it
  std::string _place;         // as IFileSaveProvider::PlaceOf names it
  engine::Alive<SaveOpenUI> _dialog;
  engine::RoutineHandle _notingOpenedProject;
  bool _hasStoredCopy = false;  // whether the autosave copy exists and was written by this run of the program
};

}  // namespace tessor
