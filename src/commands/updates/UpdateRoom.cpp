#include "commands/updates/UpdateRoom.h"

#include <algorithm>
#include <array>

#include "commands/updates/BindingUpdaters.h"
#include "commands/updates/ConstructionFacesUpdater.h"
#include "commands/updates/FaceAreas.h"
#include "commands/updates/Solids.h"
#include "commands/updates/StoredCoverings.h"
#include "commands/updates/TileStarts.h"
#include "commands/updates/UpdateSafely.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

class RoomUpdate {
 public:
  RoomUpdate(Room& room, const TouchedObjects& touched);

  void UpdateShell();
  void UpdateMurals() { UpdateOutlines(_room.Murals); }
  void RestoreStoredOpenings();
  void MoveBoundObjects();
  void UpdateApertures() { UpdateOutlines(_room.Apertures); }
  void UpdateAreas(bool isJustOpened);
  std::vector<Ref<ModelObject>> GetChanged() const;

 private:
  bool IsShellTouched() const;
  template <class T>
  void UpdateOutlines(const std::vector<Ref<T>>& elements);
  void Follow(const Binding& binding);
  bool IsEachFaceAffected() const;
  bool IsRearranged() const;

  Room& _room;
  const TouchedObjects& _touched;
  ObjectSet _editedFaces;  // faces of which only the regions changed
  // What was touched, except faces, and what has changed with it. Once the shell is updated, all corner blocks count.
  ObjectSet _changed;
  ObjectSet _reshaped;  // new or rebuilt elements: their faces may now touch other faces than before
  std::vector<Ref<ConstructionFace>> _changedFaces;
};

RoomUpdate::RoomUpdate(Room& room, const TouchedObjects& touched)
    : _room(room), _touched(touched), _reshaped(touched.Added) {
  for (const Ref<ModelObject>& object : touched.Objects.Items()) {
    const Ref<ConstructionFace> face = As<ConstructionFace>(object);
    if (!face) {
      _changed.Add(object);
      continue;
    }
    _editedFaces.Add(face);
    if (const Ref<Construction> owner = face->Parent) ConstructionFacesUpdater::PlaceBackgrounds(*owner);
  }
}

// The shell is the walls, roof slopes, floor and ceiling. A wall that is merely invalidated doesn't count: that only
// means that something bound to it changed. Commands that reshape walls also report their knots or the ceiling.
bool RoomUpdate::IsShellTouched() const {
  return _touched.IsWholeRoom || std::ranges::any_of(_changed.Items(), [&](const Ref<ModelObject>& object) {
           return As<WallKnot>(object) || As<RoofBevel>(object) || As<Floor>(object) || As<Ceiling>(object) ||
                  (As<Wall>(object) && _touched.Added.Contains(*object));
         });
}

void RoomUpdate::UpdateShell() {
  if (!IsShellTouched()) return;
  UpdateSafely(_room, [&] {
    const std::vector<Ref<ModelObject>> shell = ConstructionFacesUpdater::CreateOrUpdateFaces(_room);
    _reshaped.AddAll(shell);
    // When the whole room is rebuilt, as after loading, the walls, slopes, floor and ceiling (`shell`) are kept out of
    // _changed. MoveBoundObjects then moves only the children of elements that were really edited.
    if (_touched.IsWholeRoom) return;
    _changed.AddAll(shell);
    // A corner block can reach along walls that don't touch its corner.
    for (const Ref<Mural>& mural : _room.Murals)
      if (As<CornerMural>(mural)) _changed.Add(mural);
  });
}

template <class T>
void RoomUpdate::UpdateOutlines(const std::vector<Ref<T>>& elements) {
  for (const Ref<T>& element : elements) {
    if (!_touched.IsWholeRoom && !_changed.Contains(*element)) continue;
    _reshaped.Add(element);
    UpdateSafely(*element, [&] { ConstructionFacesUpdater::CreateOrUpdateFaces(_room, *element); });
  }
}

// For a project that was just opened.
void RoomUpdate::RestoreStoredOpenings() {
  for (const Ref<Binding>& binding : _room.Bindings)
    if (const auto opening = As<ApertureBindingChild>(binding->Child))
      UpdateSafely(*opening->Item, [&] { RestoreStoredPlace(*opening, GetUpdateInfo(*binding->Parent)); });
}

// Openings always take their place from their hosts, so they all follow when the whole room is rebuilt. Other children
// follow only a parent that was edited: their recorded places can be out of date.
// Follow adds each child to _changed while this loop runs, so the loop reaches the children's children too. An element
// is added only once, so a cycle of bindings ends.
void RoomUpdate::MoveBoundObjects() {
  const auto follow = [&](const Binding& binding) {
    UpdateSafely(*binding.Child->DataModelChild(), [&] { Follow(binding); });
  };
  for (const Ref<Binding>& binding : _room.Bindings)
    if (_touched.IsWholeRoom && As<ApertureBindingChild>(binding->Child)) follow(*binding);
  for (size_t i = 0; i < _changed.Items().size(); i++) {
    const Ref<ModelObject> parent = _changed.Items()[i];
    for (const Ref<Binding>& binding : _room.Bindings)
      if (binding->Parent->DataModelParent() == parent) follow(*binding);
  }
}

void RoomUpdate::Follow(const Binding& binding) {
  BindingChild& child = *binding.Child;
  const Ref<ModelObject> item = child.DataModelChild();
  const BindingUpdateInfo parent = GetUpdateInfo(*binding.Parent);
  if (_touched.Objects.Contains(*item)) UpdateBinding(child, parent);
  const bool isFirstMove = _changed.Add(item);
  // An opening (the NonAtomic stage) follows its host even if it was touched itself: its distance along the host was
  // fixed when it was placed.
  if (isFirstMove || child.UpdateStage() == UpdateStage::NonAtomic) UpdateTarget(child, parent);
  if (const Ref<Mural> mural = As<Mural>(item); mural && isFirstMove) {
    _reshaped.Add(mural);
    ConstructionFacesUpdater::CreateOrUpdateFaces(_room, *mural);  // at once: the openings in the mural need its faces
  }
}

// In a room without walls no face is cut by the faces that it touches, so adding the first walls affects every face.
bool RoomUpdate::IsEachFaceAffected() const {
  return _touched.IsWholeRoom ||
         std::ranges::all_of(_room.Walls, [&](const Ref<Wall>& wall) { return _touched.Added.Contains(*wall); });
}

// Whether anything that has faces was added to the room or removed from it.
bool RoomUpdate::IsRearranged() const {
  return std::ranges::any_of(_touched.Objects.Items(), [&](const Ref<ModelObject>& object) {
    return (As<Construction>(object) || As<Aperture>(object)) &&
           (_touched.Added.Contains(*object) || !RoomExtensions::Contains(_room, *object));
  });
}

void RoomUpdate::UpdateAreas(bool isJustOpened) {
  const Solids solids(_room);
  const FaceRelations relations(_room, solids);
  if (isJustOpened) RestoreStoredCoverings(_room, relations);
  const std::vector<bool> affected = IsEachFaceAffected() ? std::vector<bool>(relations.Faces.size(), true)
                                                          : relations.FindAffected(_reshaped, _room.Indicators);
  UpdateIndicators(_room, relations);
  const auto isBlock = [](const Ref<ModelObject>& object) { return bool(As<Mural>(object)); };
  _changedFaces = ApplyFaces(_room, solids, relations,
                             {affected, _editedFaces, _changed, isJustOpened || IsRearranged(),
                              std::ranges::any_of(_touched.Objects.Items(), isBlock), _touched.AreLengthsCorrected});
  UpdateSafely(_room, [&] { TileStarts::Note(_room); });
}

std::vector<Ref<ModelObject>> RoomUpdate::GetChanged() const {
  std::vector<Ref<ModelObject>> changed;
  const auto add = [&](const auto& elements) {
    for (const auto& element : elements)
      if (_touched.IsWholeRoom || _changed.Contains(*element)) changed.push_back(element);
  };
  add(_room.Walls);
  add(_room.Murals);
  add(_room.RoofBevels);
  add(_room.Apertures);
  add(_room.Objects);
  add(std::array{_room.Floor});
  add(std::array{_room.Ceiling});

  for (const Ref<ConstructionFace>& face : _changedFaces) {
    const Ref<ModelObject> element = ConstructionFaceExtensions::GetRoomElementTopLevelParent(*face);
    if (!_touched.IsWholeRoom && !_changed.Contains(*element)) changed.push_back(face);
  }
  return changed;
}

}  // namespace

std::vector<Ref<ModelObject>> UpdateRoom(Room& room, const TouchedObjects& touched) {
  RoomUpdate update(room, touched);
  const bool isJustOpened = touched.IsWholeRoom && !room.Floor->Face->CoordinateSpace;  // no face has a plane yet
  update.UpdateShell();
  update.UpdateMurals();
  if (isJustOpened) update.RestoreStoredOpenings();
  update.MoveBoundObjects();
  update.UpdateApertures();
  update.UpdateAreas(isJustOpened);
  return update.GetChanged();
}

}  // namespace tessor
