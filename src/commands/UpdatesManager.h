#pragma once
#include <functional>

#include "utility/Ref.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct Aperture;
struct Ceiling;
class ConstructionFace;
struct Floor;
struct ModelObject;
struct Mural;
struct RoofBevel;
struct Room;
struct RoomObject;
struct Wall;
struct WallKnot;

// The changes of one kind of element. A notice is kept until the end of the frame; its event follows then, once for
// each element.
template <class T>
struct ICollectionUpdates {
  virtual ~ICollectionUpdates() = default;
  virtual EventOut<const Ref<T>&>& Added() = 0;
  virtual EventOut<const Ref<T>&>& Invalidated() = 0;
  virtual EventOut<const Ref<T>&>& Removed() = 0;

  virtual void NotifyAdded(Ref<T> item) = 0;
  virtual void NotifyInvalidated(Ref<T> item) = 0;
  virtual void NotifyRemoved(Ref<T> item) = 0;
};

// Whoever changes the room reports it here. Once a frame, what depends on the changed elements is rebuilt, and then
// everybody hears of the changes. The events come in this order: floor, ceiling, knots, walls, roof slopes, murals,
// faces, apertures, room objects, then the change of tools, the whole room and the selection.
struct IUpdatesManager {
  virtual ~IUpdatesManager() = default;

  virtual ICollectionUpdates<tessor::Floor>& Floor() = 0;
  virtual ICollectionUpdates<tessor::Ceiling>& Ceiling() = 0;
  virtual ICollectionUpdates<tessor::WallKnot>& WallKnot() = 0;
  virtual ICollectionUpdates<tessor::Wall>& Wall() = 0;
  virtual ICollectionUpdates<tessor::RoofBevel>& RoofBevel() = 0;
  virtual ICollectionUpdates<tessor::Mural>& Mural() = 0;
  virtual ICollectionUpdates<tessor::ConstructionFace>& ConstructionFace() = 0;
  virtual ICollectionUpdates<tessor::Aperture>& Aperture() = 0;
  virtual ICollectionUpdates<tessor::RoomObject>& RoomObject() = 0;
  virtual EventOut<>& RoomInvalidated() = 0;
  virtual EventOut<>& ChangeSelection() = 0;

  // False while a command is done but not committed: nothing is rebuilt then.
  virtual void SetChangesCommited(bool value) = 0;

  virtual void InvalidateObject(const Ref<ModelObject>& object) = 0;  // an element of any kind but a knot
  virtual void InvalidateRoom() = 0;                                  // everything is rebuilt
  virtual void InvalidateRoomImmidiate() = 0;                         // the same, and its event comes at once
  virtual void SelectionChanged() = 0;
  // Runs at the end of the frame's changes. Only the last one of a frame does.
  virtual void ReplaceBehaviors(std::function<void()> toolSwap) = 0;
  virtual void ExecuteOnceOnFrameEnd(std::function<void()> frameEndAction) = 0;

  virtual void UpdateConnectorsAndRaiseEvents(tessor::Room& room) = 0;
};

}  // namespace tessor
