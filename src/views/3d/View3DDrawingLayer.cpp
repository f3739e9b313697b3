/*
 * Keeps the room's scene objects in step with its model. Update events lead to `Show`, which
 * builds a new tree and swaps it in through `Replace`, while faces and room objects arrive through
 * callbacks of their loaders. Lookups, replacements and removals go through `_carriers`, so it
 * must change together with the layer's items. Events only flag the light and the reflections, and
 * `OnTick` brings them up to date once for all events of a frame. `RebuildScene` has to run first,
 * since it creates the `_lighting` that the other methods use.
 */
#include "views/3d/View3DDrawingLayer.h"

#include <algorithm>
#include <type_traits>
#include <utility>

#include "catalogue/resources/ResourcesProvider.h"
#include "commands/updates/UpdatesManager.h"
#include "geometry/RenderGeometry.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/project/Framework.h"
#include "model/room/Bindings.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/Scene3DBuilder.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

// The mural's own object has only a box to be hit by the pointer. What is seen of it comes from
// `ShowFaces`. The object has no transform, so the box is given in the room's coordinates.
Ref<SceneObject> MakeMural(const Ref<Mural>& mural) {
  const BoxObjectPositionInfo& position = *mural->Position;
  const auto object = New<SceneObject>();
  object->AddComponent(New<OrientedBoundingBoxCollisionComponent>(
      OrientedBoundingBox(position.Location.ToMM(), position.Scale.ToMM(), position.Rotation)));
  object->AddComponent(New<ItemCarrierComponent>(mural));
  return object;
}

// The opening's scene object, with two empty children that will hold the faces of the reveal.
Ref<SceneObject> MakeAperture(const Ref<Aperture>& aperture) {
  const Ref<SceneObject> object = Scene3DBuilder::MakeAperture(aperture);
  for (const Ref<HalfAperture>& half : {aperture->FrontHalf, aperture->BackHalf}) {
    const auto reveal = New<SceneObject>();
    // Carrying the half makes the child findable by `FindSceneObject`, through which `ShowFaces`
    // gets the parent for the half's faces.
    reveal->AddComponent(New<ItemCarrierComponent>(half));
    object->AddChild(reveal);
  }
  return object;
}

}  // namespace

View3DDrawingLayer::View3DDrawingLayer(View3D& owner, const Ref<IResourcesProvider>& resources)
    : SimpleDrawingLayer3D("3d view drawing layer"),
      _owner(owner),
      _materialLoader(resources),
      _geometryLoader(resources) {
  IUpdatesManager& updates = *owner.Framework.UpdatesManager;
  Follow(updates.Floor());
  Follow(updates.Ceiling());
  Follow(updates.Wall());
  Follow(updates.RoofBevel());
  Follow(updates.Mural());
  Follow(updates.Aperture());
  // Only changes of single faces matter here, as `ShowFaces` adds the faces along with their
  // element.
  SubscribeTo(*this, updates.ConstructionFace().Invalidated(), [this](const auto& face) { Show(face); });
  // The roof slopes cut the blocks, and change the ceiling whenever they change.
  SubscribeTo(*this, updates.Ceiling().Invalidated(), [this](const auto&) {
    for (const Ref<Mural>& mural : _owner.Framework.Room().Murals)
      if (!_shownInThisFrame.contains(mural.get())) Show(mural);
  });
  // Room objects don't go through `Follow`, because a change only moves the existing tree and
  // updates its mirrors, without loading the geometry again.
  SubscribeTo(*this, updates.RoomObject().Added(), [this](const auto& object) { Show(object); });
  SubscribeTo(*this, updates.RoomObject().Invalidated(), [this](const auto& object) { UpdateRoomObject(*object); });
  SubscribeTo(*this, updates.RoomObject().Removed(), [this](const auto& object) {
    // `Remove` handles only the downloads of faces, and does nothing while the object has no tree.
    // A geometry callback that still ran afterwards would put the object back.
    _objectDownloads.erase(object.get());
    Remove(*object);
  });
  SubscribeTo(*this, updates.RoomInvalidated(), [this] { RebuildScene(); });
}

template <class T>
void View3DDrawingLayer::Follow(ICollectionUpdates<T>& updates) {
  const auto show = [this](const Ref<T>& item) {
    if (!_shownInThisFrame.contains(item.get())) Show(item);
  };
  SubscribeTo(*this, updates.Added(), show);
  SubscribeTo(*this, updates.Invalidated(), show);
  SubscribeTo(*this, updates.Removed(), [this](const Ref<T>& item) {
    Remove(*item);
    if (std::is_same_v<T, Wall>) _isLightingOutdated = true;
  });
}

// Ends the downloads and the subscriptions together, as both have callbacks that change the layer.
void View3DDrawingLayer::NotifyDeactivated() {
  _faceDownloads.clear();
  _objectDownloads.clear();
  _handle.UnsubscribeAll();
  _handle.Dispose();
}

void View3DDrawingLayer::RebuildScene() {
  Clear();
  _carriers.clear();
  _faceDownloads.clear();
  _objectDownloads.clear();
  _shownInThisFrame.clear();
  _lighting.emplace(*this);
  // The light is only flagged here, so the next tick builds it, also when the method returns early
  // below.
  _isLightingOutdated = true;

  const auto camera = New<SceneObject>();
  camera->AddComponent(New<CameraComponent>(_owner.Camera));
  AddItem(camera);
  const Room& room = _owner.Framework.Room();
  if (!room.Floor->Face->CoordinateSpace) return;  // a new room: an event follows once its faces are positioned

  // Openings come first, while their hosts have no scene object. `ShowHost` then leaves the hosts
  // alone, and each is built just once below.
  for (const auto& aperture : room.Apertures) Show(aperture);
  for (const auto& mural : room.Murals) Show(mural);
  for (const auto& object : room.Objects) Show(object);
  for (const auto& wall : room.Walls) Show(wall);
  for (const auto& roofBevel : room.RoofBevels) Show(roofBevel);
  Show(room.Ceiling);
  Show(room.Floor);
  // Forget that the elements were just built: the room may have edits that the update pass hasn't processed yet, and
  // the events for those edits must not be skipped as duplicates.
  _shownInThisFrame.clear();
}

void View3DDrawingLayer::OnTick() {
  _shownInThisFrame.clear();
  // The flag is cleared before the work, so a change that sets it during the rebuild counts for
  // the next tick.
  const bool isLightingOutdated = std::exchange(_isLightingOutdated, false);
  const Room& room = _owner.Framework.Room();
  // If the light is due for a rebuild, the reflections get no update of their own, but their flag
  // is cleared all the same.
  if (std::exchange(_areReflectionsOutdated, false) && !isLightingOutdated) _lighting->UpdateReflections(room);
  if (!isLightingOutdated) return;
  _lighting->Rebuild(room);
  // After a rebuild of the light, the mirrors need their materials set again. Objects without a
  // tree are skipped, and get theirs from `UpdateRoomObject` once they are loaded.
  for (const Ref<RoomObject>& object : room.Objects)
    if (const auto tree = FindSceneObject(*object)) _lighting->UpdateMirrorMaterials(*tree, *object);
}

void View3DDrawingLayer::Show(const Ref<Wall>& wall) {
  Replace(*wall, Scene3DBuilder::MakeWall(_owner.Framework.Room(), wall));
  ShowFaces(*wall);
  // Showing a wall or the floor calls for a new light. Other elements leave it at outdated
  // reflections.
  _isLightingOutdated = true;
}

void View3DDrawingLayer::Show(const Ref<RoofBevel>& roofBevel) {
  Replace(*roofBevel, Scene3DBuilder::MakeRoofBevel(roofBevel));
  ShowFaces(*roofBevel);
}

void View3DDrawingLayer::Show(const Ref<Mural>& mural) {
  Replace(*mural, MakeMural(mural));
  ShowFaces(*mural);
}

void View3DDrawingLayer::Show(const Ref<Aperture>& aperture) {
  ShowHost(*aperture);
  Replace(*aperture, MakeAperture(aperture));
  // The halves are found through the children that `MakeAperture` made, so the opening's tree must
  // be in place by now.
  ShowFaces(*aperture->FrontHalf);
  ShowFaces(*aperture->BackHalf);
}

// Rebuilds the wall, mural or slope that hosts the opening, since the opening cuts a hole into it.
void View3DDrawingLayer::ShowHost(const Aperture& aperture) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, _owner.Framework.Room());
  if (!binding) return;
  const Ref<ModelObject> host = binding->Parent->DataModelParent();
  // A host that isn't in the scene is left to its own `Show`. One already rebuilt in this frame
  // has its holes, so two changed openings in one wall rebuild the wall once.
  if (!FindSceneObject(*host) || _shownInThisFrame.contains(host.get())) return;
  if (const auto wall = As<Wall>(host)) Show(wall);
  if (const auto mural = As<Mural>(host)) Show(mural);
  if (const auto roofBevel = As<RoofBevel>(host)) Show(roofBevel);
}

void View3DDrawingLayer::Show(const Ref<Floor>& floor) {
  Replace(*floor, Scene3DBuilder::MakeFloor(_owner.Framework.Room(), floor));
  ShowFaces(*floor);
  _isLightingOutdated = true;
}

void View3DDrawingLayer::Show(const Ref<Ceiling>& ceiling) {
  Replace(*ceiling, Scene3DBuilder::MakeCeiling(ceiling));
  ShowFaces(*ceiling);
}

void View3DDrawingLayer::Show(const Ref<ConstructionFace>& face) {
  const Ref<Construction> construction = face->Parent;
  // If the whole element was rebuilt in this frame, `ShowFaces` has already started its faces
  // anew.
  if (!construction || !FindSceneObject(*face) || _shownInThisFrame.contains(construction.get())) return;
  const auto faces = construction->AllFaces();
  // A face can still name a parent that no longer lists it, and such a face isn't built again.
  if (std::ranges::find(faces, face) == faces.end()) return;
  Remove(*face);
  ShowFace(face, *FindSceneObject(*construction));
}

void View3DDrawingLayer::ShowFaces(const Construction& construction) {
  // The element's tree must already be registered, which is why each `Show` calls `Replace` before
  // this.
  const Ref<SceneObject> parent = FindSceneObject(construction);
  for (const Ref<ConstructionFace>& face : construction.AllFaces()) ShowFace(face, *parent);
}

void View3DDrawingLayer::ShowFace(const Ref<ConstructionFace>& face, SceneObject& parent) {
  if (!face->CoordinateSpace) return;  // the update pass hasn't positioned the face yet
  // Storing the new tokens replaces those of an earlier download for the same face.
  _faceDownloads[face.get()] = Construction3DBuilder::BuildConstructionFace(
      _owner.Framework.Room(), face, parent, _materialLoader, [this](const Ref<SceneObject>& object) {
        AddTree(object);
        _areReflectionsOutdated = true;
      });
}

// Shows the object as a box first, and with its own geometry once that is downloaded.
void View3DDrawingLayer::Show(const Ref<RoomObject>& roomObject) {
  // The box has no place or rotation of its own, since `UpdateRoomObject` places the whole tree
  // through its transform.
  const OrientedBoundingBox box({}, roomObject->Data->Dimensions.ToMM(), Angle());
  _objectDownloads[roomObject.get()] =
      _geometryLoader.LoadRoomObject(*roomObject, [this, box, roomObject](const IGeometry& geometry) {
        Replace(*roomObject, Scene3DBuilder::TransformToSceneObjectHierarchy(
                                 geometry, roomObject, New<OrientedBoundingBoxCollisionComponent>(box)));
        // Each call of the callback brings a new tree without the room object's transform, so it
        // has to be placed every time.
        UpdateRoomObject(*roomObject);
      });
}

void View3DDrawingLayer::UpdateRoomObject(const RoomObject& roomObject) {
  const Ref<SceneObject> tree = FindSceneObject(roomObject);
  if (!tree) return;
  tree->SetTransform(RoomObjectExtensions::GetRoomObjectTransform(roomObject));
  _lighting->UpdateMirrorMaterials(*tree, roomObject);
  _areReflectionsOutdated = true;
}

Ref<SceneObject> View3DDrawingLayer::FindSceneObject(const ModelObject& item) const {
  const auto carrier = _carriers.find(&item);
  return carrier == _carriers.end() ? Ref<SceneObject>() : carrier->second;
}

void View3DDrawingLayer::Replace(const ModelObject& item, const Ref<SceneObject>& tree) {
  // The old tree has to go first: `AddTree` uses `try_emplace`, which would keep the old entry.
  // The mark is set last, because `Remove` erases it.
  Remove(item);
  AddTree(tree);
  _shownInThisFrame.insert(&item);
}

void View3DDrawingLayer::AddTree(const Ref<SceneObject>& top) {
  AddItemWithChildren(top);
  ForEachInTree(*top, [this](SceneObject& object) {
    if (const auto carrier = GetComponentOfType<ItemCarrierComponent>(object))
      _carriers.try_emplace(carrier->DatamodelItem.get(), object.shared_from_this());
  });
  if (IsHidden(*top)) SetVisible(*top, false);
}

void View3DDrawingLayer::Remove(const ModelObject& item) {
  const Ref<SceneObject> tree = FindSceneObject(item);
  if (!tree) return;
  // The entries are erased while the tree is still whole, as `RemoveItemWithChildren` detaches the
  // children and a walk from the top would then miss them.
  ForEachInTree(*tree, [this](const SceneObject& object) {
    if (const auto carrier = GetComponentOfType<ItemCarrierComponent>(object)) {
      _carriers.erase(carrier->DatamodelItem.get());
      _faceDownloads.erase(carrier->DatamodelItem.get());
    }
  });
  RemoveItemWithChildren(tree);
  // Lets an element that is removed and added again within one frame be shown again.
  _shownInThisFrame.erase(&item);
  _areReflectionsOutdated = true;
}

// Whether the object or an ancestor stands for a hidden element. Objects that a download adds later must be hidden too.
bool View3DDrawingLayer::IsHidden(const SceneObject& object) const {
  const auto carrier = GetComponentOfType<ItemCarrierComponent>(object);
  if (carrier && _owner.IsCurrentlyHidden(carrier->DatamodelItem)) return true;
  return object.Parent() && IsHidden(*object.Parent());
}

}  // namespace tessor
