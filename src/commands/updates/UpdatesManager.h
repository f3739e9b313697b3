#pragma once
#include <functional>
#include <tuple>
#include <vector>

#include "commands/updates/CollectionUpdates.h"
#include "commands/updates/UpdateRoom.h"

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

// Code that changes the room reports the change here. Once a frame, what depends on the changed elements is rebuilt,
// and then the events are raised, in this order: floor, ceiling, knots, walls, roof slopes, murals, faces, apertures,
// room objects, then the change of tools, the whole room, any change and the selection.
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
  // Raised once after all the events above. Whoever only wants to know that something in the room looks different needs
  // no other event.
  virtual EventOut<>& RoomChanged() = 0;
  virtual EventOut<>& ChangeSelection() = 0;

  // False while a command is done but not committed: nothing is rebuilt then.
  virtual void SetChangesCommited(bool value) = 0;

  virtual void InvalidateObject(const Ref<ModelObject>& object) = 0;  // an element of any kind but a knot
  virtual void InvalidateRoom() = 0;                                  // everything is rebuilt
  virtual void NotifyLengthsCorrected() = 0;  // walls that change in this frame weren't changed by hand
  virtual void SelectionChanged() = 0;
  // Queues a change of tools, which runs after the frame's element events. Only the last toolSwap of a frame runs.
  virtual void ReplaceBehaviors(std::function<void()> toolSwap) = 0;
  virtual void ExecuteOnceOnFrameEnd(std::function<void()> frameEndAction) = 0;

  // The update pass: rebuilds what depends on the changed elements, and raises the events.
  virtual void UpdateConnectorsAndRaiseEvents(tessor::Room& room) = 0;

  // Not used by the planner:
  // Like InvalidateRoom, but raises RoomInvalidated at once.
  virtual void InvalidateRoomImmidiate() = 0;
};

class UpdatesManager : public IUpdatesManager {
 public:
  UpdatesManager();
  ~UpdatesManager() override;

  ICollectionUpdates<tessor::Floor>& Floor() override { return Listener<tessor::Floor>(); }
  ICollectionUpdates<tessor::Ceiling>& Ceiling() override { return Listener<tessor::Ceiling>(); }
  ICollectionUpdates<tessor::WallKnot>& WallKnot() override { return Listener<tessor::WallKnot>(); }
  ICollectionUpdates<tessor::Wall>& Wall() override { return Listener<tessor::Wall>(); }
  ICollectionUpdates<tessor::RoofBevel>& RoofBevel() override { return Listener<tessor::RoofBevel>(); }
  ICollectionUpdates<tessor::Mural>& Mural() override { return Listener<tessor::Mural>(); }
  CollectionUpdatesListener<tessor::ConstructionFace>& ConstructionFace() override {
    return Listener<tessor::ConstructionFace>();
  }
  ICollectionUpdates<tessor::Aperture>& Aperture() override { return Listener<tessor::Aperture>(); }
  ICollectionUpdates<tessor::RoomObject>& RoomObject() override { return Listener<tessor::RoomObject>(); }
  EventOut<>& RoomInvalidated() override { return _roomInvalidatedEvent; }
  EventOut<>& RoomChanged() override { return _roomChangedEvent; }
  EventOut<>& ChangeSelection() override { return _changeSelectionEvent; }

  bool ChangesCommited() const { return _changesCommited; }
  void SetChangesCommited(bool value) override { _changesCommited = value; }

  void InvalidateObject(const Ref<ModelObject>& object) override;
  void InvalidateRoom() override;
  void NotifyLengthsCorrected() override { _touched.AreLengthsCorrected = true; }
  void SelectionChanged() override { _selectionChanged = true; }
  void ReplaceBehaviors(std::function<void()> toolSwap) override { _toolSwap = std::move(toolSwap); }
  void ExecuteOnceOnFrameEnd(std::function<void()> frameEndAction) override;

  void UpdateConnectorsAndRaiseEvents(tessor::Room& room) override;
  void FrameEnd();  // runs the ExecuteOnceOnFrameEnd actions, also those queued meanwhile

  // Not used by the planner:
  void InvalidateRoomImmidiate() override;

 private:
  template <class T>
  CollectionUpdatesListener<T>& Listener() {
    return std::get<CollectionUpdatesListener<T>>(_listeners);
  }
  template <class Use>
  void ForEachListener(Use use) {
    std::apply([&](auto&... listener) { (use(listener), ...); }, _listeners);
  }
  TouchedObjects GetPendingObjects();
  void ClearEvents();
  void RebuildRoom(tessor::Room& room, const ObjectSet& pending);
  void RaiseEvents();

  // The order of the listeners is the order in which their events are raised.
  std::tuple<CollectionUpdatesListener<tessor::Floor>, CollectionUpdatesListener<tessor::Ceiling>,
             CollectionUpdatesListener<tessor::WallKnot>, CollectionUpdatesListener<tessor::Wall>,
             CollectionUpdatesListener<tessor::RoofBevel>, CollectionUpdatesListener<tessor::Mural>,
             CollectionUpdatesListener<tessor::ConstructionFace>, CollectionUpdatesListener<tessor::Aperture>,
             CollectionUpdatesListener<tessor::RoomObject>>
      _listeners;
  Event<> _roomInvalidatedEvent, _roomChangedEvent, _changeSelectionEvent;
  std::function<void()> _toolSwap;
  std::deque<std::function<void()>> _frameEndActions;
  TouchedObjects _touched;  // accumulates over the frames in which a command is open
  bool _changesCommited = true;
  bool _roomInvalidated = false;
  bool _roomChanged = false;
  bool _selectionChanged = false;
};

}  // namespace tessor
