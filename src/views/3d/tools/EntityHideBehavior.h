#pragma once
#include <map>
#include <unordered_set>
#include <vector>

#include "model/elements/IPickableItem.h"
#include "views/3d/ToolBehavior3D.h"

namespace tessor {

class WallOverlappingHelper;
struct Room;
struct Wall;

// Hides what stands between the camera and the inside of the room: the walls on the camera's side with all that stands
// at them, roof slopes seen from outside, and from above the ceiling. The room itself never changes.
class EntityHideBehavior : public ToolBehaviorBase3D {
 public:
  void OnActivate() override;
  void OnAfterActivate() override { QueueVisibilityUpdated(); }
  void OnTick() override;
  void QueueVisibilityUpdated() { _visibilityUpdateQueued = true; }

 private:
  using Items = std::unordered_set<Ref<ModelObject>>;

  void OnSelectionChanged();
  void UpdateVisibility();
  Items FindWhatHidesTheRoom() const;
  void KeepShown(Items& hidden);

  Items _hiddenObjects;
  // Elements that were selected while a wall near them was hidden, each with the walls near it. They stay visible until
  // one of those walls is shown again.
  std::map<Ref<ModelObject>, std::vector<Ref<Wall>>> _temporaryShownObjects;
  Ref<IPickableItem> _currentSelection;
  bool _visibilityUpdateQueued = false;
};

}  // namespace tessor
