/*
 * Copies a room element by element and joins the copied walls to the copied knots. The constructor
 * copies the walls first, then the elements chosen by the flags and the bindings last, because
 * CloneParent and CloneChild look up both ends of a binding among the copies. The map _clones,
 * filled by CloneWalls and CloneElements, leads from each source element to its copy, and Find
 * throws for one that isn't there.
 */
#include "model/room/RoomClone.h"

#include <algorithm>

#include "model/room/RoomVerifier.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// The clone's connection point that corresponds to `punkt` of the source: both list them in the same order.
Ref<Punkt> CounterpartOf(const Ref<Punkt>& punkt, const RoomObject& source, const RoomObject& clone) {
  // The position in the list links the two: the punkt at index 2 of the source gives the one at
  // index 2 of the clone. A punkt that the source doesn't list gives null.
  const std::vector<Ref<Punkt>>& punkts = source.Data->Punkts;
  const auto found = std::ranges::find(punkts, punkt);
  return found == punkts.end() ? Ref<Punkt>() : clone.Data->Punkts.at(found - punkts.begin());
}

template <class TChild, class... Args>
Ref<BindingChild> ClonePlaced(const TChild& source, const Args&... args) {
  const Ref<TChild> clone = New<TChild>(args...);
  // The cast limits the assignment to the angle and location. The item, which is const, has
  // already been set through the constructor's arguments.
  static_cast<RectangularObjectPlacement&>(*clone) = source;
  return clone;
}

}  // namespace

// Of the room's own fields only the wall height is taken over: the name and description keep their
// defaults, and the floor and ceiling are new. The flags are combined as bits, so CopyMurals and
// CopyBindings together are 18.
RoomClone::RoomClone(const Room& room, int flags) : _room(New<Room>(room.WallHeight)) {
  CloneWalls(room);
  if (flags & CopyMurals) CloneElements(room.Murals, _room->Murals);
  if (flags & CopyApertures) CloneElements(room.Apertures, _room->Apertures);
  if (flags & CopyRoomObjects) CloneElements(room.Objects, _room->Objects);
  if (flags & CopyRoofBevels) CloneElements(room.RoofBevels, _room->RoofBevels);
  if (flags & CopyBindings)
    for (const Ref<Binding>& binding : room.Bindings)
      _room->Bindings.push_back(New<Binding>(CloneParent(binding->Parent), CloneChild(binding->Child)));
  if (!RoomVerifier::VerifyWallsConnections(*_room)) throw InvalidOperationError("Copied room is invalid!");
}

Ref<ModelObject> RoomClone::Find(const ModelObject& source) const {
  const auto clone = _clones.find(&source);
  if (clone == _clones.end()) throw InvalidOperationError("The copy of the room doesn't have this element.");
  return clone->second;
}

// Walls and knots refer to each other, so this takes three passes: the knots, the walls with their
// copied knots, and then the references from the knots back to the walls. The last pass can't be
// merged into the second, since a joint's NextWall may not have been copied yet. A null reference
// stays null, because GetCloned passes it through.
void RoomClone::CloneWalls(const Room& room) {
  const std::vector<Ref<WallKnot>> knots = RoomExtensions::EnumerateKnots(room);
  for (const Ref<WallKnot>& knot : knots) _clones[knot.get()] = CloneOf(*knot);
  for (const Ref<Wall>& wall : room.Walls) {
    const Ref<Wall> clone = New<Wall>();
    clone->Thickness = wall->Thickness;
    clone->Measure = wall->Measure;
    clone->StartKnot = GetCloned(wall->StartKnot);
    clone->EndKnot = GetCloned(wall->EndKnot);
    _clones[wall.get()] = clone;
    _room->Walls.push_back(clone);
  }
  for (const Ref<WallKnot>& knot : knots) {
    if (const Ref<WallKnot1> openEnd = As<WallKnot1>(knot)) GetCloned(openEnd)->Wall = GetCloned(openEnd->Wall.Get());
    if (const Ref<WallKnot2> joint = As<WallKnot2>(knot)) {
      GetCloned(joint)->PreviousWall = GetCloned(joint->PreviousWall.Get());
      GetCloned(joint)->NextWall = GetCloned(joint->NextWall.Get());
    }
  }
}

template <class T>
void RoomClone::CloneElements(const std::vector<Ref<T>>& sources, std::vector<Ref<T>>& clones) {
  for (const Ref<T>& source : sources) {
    clones.push_back(CloneOf(*source));
    // The map holds the same object as the room's list, so a binding made later refers to the
    // element that is in the copied room.
    _clones[source.get()] = clones.back();
  }
}

// Keeps the class of the parent and replaces its element with the copy. A new class of parent
// needs a branch here, or copying a room that uses it with CopyBindings throws.
Ref<BindingParent> RoomClone::CloneParent(const Ref<BindingParent>& parent) const {
  if (const auto wall = As<WallBindingParent>(parent)) return New<WallBindingParent>(GetCloned(wall->Wall));
  if (const auto mural = As<MuralBindingParent>(parent)) return New<MuralBindingParent>(GetCloned(mural->Mural));
  if (const auto bevel = As<RoofBevelBindingParent>(parent))
    return New<RoofBevelBindingParent>(GetCloned(bevel->RoofBevel));
  if (const auto knot = As<WallKnotBindingParent>(parent)) return New<WallKnotBindingParent>(GetCloned(knot->WallKnot));
  if (const auto object = As<RoomObjectBindingParent>(parent))
    return New<RoomObjectBindingParent>(GetCloned(object->RoomObject));
  if (const auto object = As<RoomObjectSocketBindingParent>(parent)) {
    const Ref<RoomObject> clone = GetCloned(object->RoomObject);
    // The socket is found by its index within the copied object, as the two objects have separate
    // lists of connection points.
    return New<RoomObjectSocketBindingParent>(clone, CounterpartOf(object->Socket, *object->RoomObject, *clone));
  }
  throw NotSupportedError("This kind of binding can't be copied.");
}

// The rectangular kinds go through ClonePlaced, which carries over their placement relative to the
// parent. A RoofBevelBindingChild has nothing but its item to keep.
Ref<BindingChild> RoomClone::CloneChild(const Ref<BindingChild>& child) const {
  if (const auto mural = As<SanitaryMuralBindingChild>(child)) return ClonePlaced(*mural, GetCloned(mural->Item));
  if (const auto mural = As<CornerMuralBindingChild>(child)) return ClonePlaced(*mural, GetCloned(mural->Item));
  if (const auto object = As<RoomObjectBindingChild>(child)) return ClonePlaced(*object, GetCloned(object->Item));
  if (const auto object = As<RoomObjectPinBindingChild>(child)) {
    const Ref<RoomObject> clone = GetCloned(object->Item);
    return ClonePlaced(*object, clone, CounterpartOf(object->Pin, *object->Item, *clone));
  }
  if (const auto bevel = As<RoofBevelBindingChild>(child)) return New<RoofBevelBindingChild>(GetCloned(bevel->Item));
  if (const auto aperture = As<ApertureBindingChild>(child)) {
    const auto clone = New<ApertureBindingChild>(GetCloned(aperture->Item), aperture->Aperturable);
    // An aperture's angle and distance aren't part of RectangularObjectPlacement, so ClonePlaced
    // can't carry them over and they are assigned one by one.
    clone->RelativeAngle = aperture->RelativeAngle;
    clone->RelativeDistance = aperture->RelativeDistance;
    return clone;
  }
  throw NotSupportedError("This kind of binding can't be copied.");
}

}  // namespace tessor
