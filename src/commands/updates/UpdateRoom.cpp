#include "commands/updates/UpdateRoom.h"

#include <algorithm>
#include <unordered_map>

#include "commands/updates/BindingUpdaters.h"
#include "commands/updates/FaceAreas.h"
#include "commands/updates/FaceOutlines.h"
#include "commands/updates/UpdateSafely.h"
#include "model/Bindings.h"
#include "model/ConstructionFace.h"
#include "model/FloorAndCeiling.h"
#include "model/RoomExtensions.h"

namespace tessor {
namespace {

// Whatever reshapes walls also reports their knots or the ceiling. A wall alone only holds something that changed.
bool IsShellTouched(const TouchedObjects& touched) {
  return touched.IsWholeRoom || std::ranges::any_of(touched.Objects.Items(), [&](const Ref<ModelObject>& object) {
           return As<WallKnot>(object) || As<RoofBevel>(object) || As<Floor>(object) || As<Ceiling>(object) ||
                  (As<Wall>(object) && touched.Added.Contains(*object));
         });
}

ObjectSet GetElements(const Room& room) {
  ObjectSet elements;
  elements.AddAll(room.Walls);
  elements.AddAll(room.Murals);
  elements.AddAll(room.RoofBevels);
  elements.AddAll(room.Apertures);
  elements.AddAll(room.Objects);
  elements.Add(room.Floor);
  elements.Add(room.Ceiling);
  return elements;
}

// Brings what is bound to the changed elements along, and in turn what is bound to that. Every element moves once at
// most, so that a ring of bindings ends.
void MoveBoundObjects(const Room& room, const ObjectSet& placed, ObjectSet& changed, ObjectSet& reshaped) {
  for (size_t i = 0; i < changed.Items().size(); i++) {
    const Ref<ModelObject> parent = changed.Items()[i];
    for (const Ref<Binding>& binding : room.Bindings) {
      if (binding->Parent->DataModelParent() != parent) continue;
      UpdateSafely([&] {
        BindingChild& child = *binding->Child;
        const Ref<ModelObject> item = child.DataModelChild();
        const BindingUpdateInfo info = GetUpdateInfo(*binding->Parent);
        if (placed.Contains(*item)) UpdateBinding(child, info);
        const bool isFollowing = changed.Add(item);
        // An opening always follows its host: how far it is along that was settled when it was placed.
        if (isFollowing || child.UpdateStage() == UpdateStage::NonAtomic) UpdateTarget(child, info);
        if (const Ref<Mural> mural = As<Mural>(item); mural && isFollowing) {
          reshaped.Add(mural);
          FaceOutlines::UpdateMural(room, *mural);
        }
      });
    }
  }
}

// The faces of these elements, and those that lie or lay on them or beside them.
std::vector<bool> FindAffectedFaces(const Room& room, const FaceRelations& relations, const ObjectSet& reshaped) {
  std::vector<bool> isChanged, isAffected;
  std::unordered_map<const ModelObject*, size_t> places;
  for (const auto& [face, element] : relations.Faces) {
    places.emplace(face.get(), isChanged.size());
    isChanged.push_back(reshaped.Contains(*element));
  }
  isAffected = isChanged;

  for (size_t i = 0; i < isChanged.size(); i++) {
    if (!isChanged[i]) continue;
    for (const auto* partners : {&relations.Cutouts[i], &relations.Overlaps[i]})
      for (const int partner : *partners) isAffected[size_t(partner)] = true;
  }

  // Relations that were: a group counts as changed when one of its faces is, or is gone.
  const auto isGoneOrChanged = [&](const Ref<ModelObject>& face) {
    const auto place = places.find(face.get());
    return place == places.end() || isChanged[place->second];
  };
  const auto affect = [&](const Ref<ModelObject>& face) {
    const auto place = places.find(face.get());
    if (place != places.end()) isAffected[place->second] = true;
  };
  ObjectSet changedGroups;
  for (const Ref<IIndicator>& indicator : room.Indicators) {
    if (!indicator->IsIntrusive()) continue;
    if (As<SurfaceJoinIndicator>(indicator)) {
      if (isGoneOrChanged(indicator->Object1())) changedGroups.Add(indicator->Object2());
    } else if (isGoneOrChanged(indicator->Object1()) || isGoneOrChanged(indicator->Object2())) {
      affect(indicator->Object1());
      affect(indicator->Object2());
    }
  }
  for (const Ref<IIndicator>& indicator : room.Indicators)
    if (changedGroups.Contains(*indicator->Object2())) affect(indicator->Object1());
  return isAffected;
}

}  // namespace

std::vector<Ref<ModelObject>> UpdateRoom(Room& room, const TouchedObjects& touched) {
  const bool isWholeRoom = touched.IsWholeRoom;
  ObjectSet changed, editedFaces;
  for (const Ref<ModelObject>& object : touched.Objects.Items()) {
    if (const Ref<ConstructionFace> face = As<ConstructionFace>(object)) {
      editedFaces.Add(face);
      if (const Ref<Construction> owner = face->Parent) FaceOutlines::PlaceBackgrounds(*owner);
    } else {
      changed.Add(object);
    }
  }

  ObjectSet reshaped = touched.Added;  // whose faces lie on others, or others on them, as they didn't before
  if (IsShellTouched(touched)) {
    std::vector<Ref<ModelObject>> shell;
    UpdateSafely([&] { shell = FaceOutlines::UpdateShell(room); });
    reshaped.AddAll(shell);
    if (!isWholeRoom) changed.AddAll(shell);
  }
  const auto updateOutlines = [&](const auto& elements, auto update) {
    for (const auto& element : elements) {
      if (!isWholeRoom && !changed.Contains(*element)) continue;
      reshaped.Add(element);
      UpdateSafely([&] { update(room, *element); });
    }
  };
  updateOutlines(room.Murals, FaceOutlines::UpdateMural);
  MoveBoundObjects(room, touched.Objects, changed, reshaped);
  updateOutlines(room.Apertures, FaceOutlines::UpdateAperture);

  const FaceRelations relations(room);
  const bool isFirstWall =
      std::ranges::all_of(room.Walls, [&](const Ref<Wall>& wall) { return touched.Added.Contains(*wall); });
  const std::vector<bool> affected = isWholeRoom || isFirstWall  // from which on faces are cut at all
                                         ? std::vector<bool>(relations.Faces.size(), true)
                                         : FindAffectedFaces(room, relations, reshaped);
  const std::vector<Ref<ConstructionFace>> changedFaces = UpdateFaceAreas(room, relations, affected, editedFaces);

  room.Indicators = FindProximities(room);
  for (Ref<IIndicator>& indicator : relations.MakeIndicators()) room.Indicators.push_back(std::move(indicator));

  if (isWholeRoom) changed = GetElements(room);
  std::vector<Ref<ModelObject>> result;
  for (const Ref<ModelObject>& element : changed.Items())
    if (RoomExtensions::Contains(room, *element)) result.push_back(element);
  for (const Ref<ConstructionFace>& face : changedFaces) {
    const Ref<ModelObject> element = ConstructionFaceExtensions::GetRoomElementTopLevelParent(*face);
    if (!changed.Contains(*element)) result.push_back(face);
  }
  return result;
}

}  // namespace tessor
