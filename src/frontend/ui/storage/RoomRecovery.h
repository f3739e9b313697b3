#pragma once
#include "frontend/ui/panel/Panel.h"
#include "frontend/ui/storage/AutosaveSlot.h"
#include "utility/Stream.h"

namespace tessor {

struct ProjectPlace;

// Asks about the rooms that earlier planners have left behind, the latest one first, until one is restored or a
// question is just closed. The others stay for the next start.
class RoomRecovery : public Panel {
 public:
  // Gets the copy of the restored room, which is open now, and the project that the room belongs to.
  using OnRestored = std::function<void(AutosaveSlot copy, const ProjectPlace& place)>;
  void Offer(OnRestored onRestored);

  void OnDestroyed() override;

 private:
  void OfferNext();
  Routine GoOnToNext();
  ProjectPlace FindProject(const Bytes& room);
  void Restore(const Bytes& room, const ProjectPlace& place);
  void RestoreAlone(const Bytes& room, const ProjectPlace& place, const std::string& message = {});
  void PutBack(const Bytes& room, const Ref<Stream>& project, ProjectPlace place);
  void End(const ProjectPlace& place);

  std::deque<AutosaveSlot> _copies;  // the question is about the first one
  OnRestored _onRestored;
};

}  // namespace tessor
