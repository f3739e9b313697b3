#pragma once
#include <unordered_map>

#include "model/room/Bindings.h"

namespace tessor {

// A copy of a room on which a change can be tried. Its walls have their thickness and their knots, but nothing that
// covers them, so that a copy costs little.
class RoomClone {
 public:
  // What to copy besides the walls. With CopyBindings, every kind of element that is bound must be copied too.
  enum CopyFlags {
    CopyWalls = 0,
    CopyMurals = 2,
    CopyApertures = 4,
    CopyRoomObjects = 8,
    CopyBindings = 16,
    CopyRoofBevels = 32
  };

  // Raises an InvalidOperationError when the walls aren't joined properly.
  explicit RoomClone(const Room& room, int flags = CopyWalls);

  Ref<Room> GetClonedRoom() const { return _room; }
  // The copy of an element of the room. These raise an InvalidOperationError for one that wasn't copied.
  Ref<Wall> GetClonedWall(const Wall& source) const { return GetCloned(source); }
  Ref<WallKnot> GetClonedKnot(const WallKnot& source) const { return GetCloned(source); }

  // Not used by the planner:
  Ref<Mural> GetClonedMurals(const Mural& source) const { return GetCloned(source); }
  Ref<Aperture> GetClonedAperture(const Aperture& source) const { return GetCloned(source); }
  Ref<RoomObject> GetClonedRoomObject(const RoomObject& source) const { return GetCloned(source); }
  Ref<RoofBevel> GetClonedRoofBevel(const RoofBevel& source) const { return GetCloned(source); }

 private:
  template <class T>
  Ref<T> GetCloned(const T& source) const {
    return As<T>(Find(source));
  }
  template <class T>
  Ref<T> GetCloned(const Ref<T>& source) const {
    return source ? GetCloned(*source) : Ref<T>();
  }
  Ref<ModelObject> Find(const ModelObject& source) const;

  void CloneWalls(const Room& room);
  template <class T>
  void CloneElements(const std::vector<Ref<T>>& sources, std::vector<Ref<T>>& clones);
  Ref<BindingParent> CloneParent(const Ref<BindingParent>& parent) const;
  Ref<BindingChild> CloneChild(const Ref<BindingChild>& child) const;

  Ref<Room> _room;
  std::unordered_map<const ModelObject*, Ref<ModelObject>> _clones;  // from each source element to its copy
};

}  // namespace tessor
