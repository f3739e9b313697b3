#pragma once
#include "frontend/ui/panel/Panel.h"
#include "frontend/ui/storage/AutosaveSlot.h"
#include "viewmodel/SavedProject.h"

namespace tessor {

struct StoredProject;

// Asks about the rooms that earlier planners have left behind, the latest one first, until one is restored or a
// question is just closed. The others stay for the next start.
class RoomRecovery : public Panel {
 public:
  // Gets the copy of the restored room, which is open now, and the project that the room belongs to.
  using OnRestored = std::function<void(AutosaveSlot copy, const ProjectPlace& place)>;
  void Offer(OnRestored onRestored);

  void OnDestroyed() override;

 private:
  enum class Answer { None, Restore, Delete, Later };
  // The stored project that a room belongs to, and what has become of it.
  struct Owner {
    ProjectPlace Place;  // without an address for a room that was never saved
    ProjectNow Now = ProjectNow::Unknown;
    Ref<StoredProject> Stored;
  };

  Routine OfferCopies();
  Routine FindOwner(Bytes room, double patience, Ref<Owner> owner);
  Routine Ask(Ref<Owner> owner, bool isOneOfMany);
  void DeleteCopy();
  static Routine PauseBetweenQuestions();
  Routine Restore(Bytes room, Ref<Owner> owner);
  bool PutIntoProject(const Bytes& room, const Owner& owner);
  bool RestoreAlone(const Bytes& room);
  void TellThatNotesAreMissing(const Owner& owner);
  void HandOver(const ProjectPlace& place);

  std::deque<AutosaveSlot> _copies;  // the question is about the first one
  Answer _answer = Answer::None;
  OnRestored _onRestored;
};

}  // namespace tessor
