#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "model/elements/Aperture.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Aperturables.h"
#include "model/room/Room.h"

namespace tessor {

// The leading side of a binding: the element that the child follows.
struct BindingParent {
  virtual ~BindingParent() = default;
  virtual Ref<ModelObject> DataModelParent() const = 0;
};

struct WallBindingParent : BindingParent {
  explicit WallBindingParent(Ref<tessor::Wall> wall) : Wall(std::move(wall)) {}
  Ref<ModelObject> DataModelParent() const override { return Wall; }
  const Ref<tessor::Wall> Wall;
};

struct MuralBindingParent : BindingParent {
  explicit MuralBindingParent(Ref<tessor::Mural> mural) : Mural(std::move(mural)) {}
  Ref<ModelObject> DataModelParent() const override { return Mural; }
  const Ref<tessor::Mural> Mural;
};

struct RoofBevelBindingParent : BindingParent {
  explicit RoofBevelBindingParent(Ref<tessor::RoofBevel> roofBevel) : RoofBevel(std::move(roofBevel)) {}
  Ref<ModelObject> DataModelParent() const override { return RoofBevel; }
  const Ref<tessor::RoofBevel> RoofBevel;
};

struct WallKnotBindingParent : BindingParent {
  explicit WallKnotBindingParent(Ref<tessor::WallKnot> knot) : WallKnot(std::move(knot)) {}
  Ref<ModelObject> DataModelParent() const override { return WallKnot; }
  const Ref<tessor::WallKnot> WallKnot;
};

struct RoomObjectBindingParent : BindingParent {
  explicit RoomObjectBindingParent(Ref<tessor::RoomObject> roomObject) : RoomObject(std::move(roomObject)) {}
  Ref<ModelObject> DataModelParent() const override { return RoomObject; }
  const Ref<tessor::RoomObject> RoomObject;
};

struct RoomObjectSocketBindingParent : BindingParent {
  RoomObjectSocketBindingParent(Ref<tessor::RoomObject> roomObject, Ref<Punkt> socket)
      : RoomObject(std::move(roomObject)), Socket(std::move(socket)) {}
  Ref<ModelObject> DataModelParent() const override { return RoomObject; }
  const Ref<tessor::RoomObject> RoomObject;
  const Ref<Punkt> Socket;
};

// Whether the update pass moves a bound child along with its parent even if the child has already changed in that pass.
// An Atomic child then stays where it is; a NonAtomic one, which is a door or window, is always moved.
enum class UpdateStage { Atomic = 0, NonAtomic = 1 };

struct BindingChild {
  virtual ~BindingChild() = default;
  virtual Ref<ModelObject> DataModelChild() const = 0;
  virtual tessor::UpdateStage UpdateStage() const { return tessor::UpdateStage::Atomic; }
};

template <class T>
struct ItemBindingChild : BindingChild {
  explicit ItemBindingChild(Ref<T> item) : Item(std::move(item)) {}
  Ref<ModelObject> DataModelChild() const override { return Item; }
  const Ref<T> Item;
};

// Keeps the child's placement in its parent's frame.
struct RectangularObjectPlacement {
  Angle RelativeAngle;
  Distance3 RelativeLocation;
};

template <class T>
struct RectangularObjectBindingChildBase : ItemBindingChild<T>, RectangularObjectPlacement {
  using ItemBindingChild<T>::ItemBindingChild;
};

struct SanitaryMuralBindingChild : RectangularObjectBindingChildBase<Mural> {
  using RectangularObjectBindingChildBase::RectangularObjectBindingChildBase;
};
struct CornerMuralBindingChild : RectangularObjectBindingChildBase<Mural> {
  using RectangularObjectBindingChildBase::RectangularObjectBindingChildBase;
};
struct RoomObjectBindingChild : RectangularObjectBindingChildBase<RoomObject> {
  using RectangularObjectBindingChildBase::RectangularObjectBindingChildBase;
};
struct RoomObjectPinBindingChild : RectangularObjectBindingChildBase<RoomObject> {
  RoomObjectPinBindingChild(Ref<RoomObject> roomObject, Ref<Punkt> pin)
      : RectangularObjectBindingChildBase(std::move(roomObject)), Pin(std::move(pin)) {}
  const Ref<Punkt> Pin;
};
struct RoofBevelBindingChild : ItemBindingChild<RoofBevel> {
  using ItemBindingChild::ItemBindingChild;
};
struct ApertureBindingChild : ItemBindingChild<Aperture> {
  ApertureBindingChild(Ref<tessor::Aperture> item, Ref<IAperturable> aperturable)
      : ItemBindingChild(std::move(item)), Aperturable(std::move(aperturable)) {}
  tessor::UpdateStage UpdateStage() const override { return tessor::UpdateStage::NonAtomic; }

  Ref<IAperturable> Aperturable;  // the host in which the opening was placed
  Angle RelativeAngle;            // seen from above, relative to the host's angle
  Distance2 RelativeDistance;     // X: along the host to the opening's left edge; see BindingHelper::GetPlaceInFace
};

// Makes one element, the child, follow another, the parent. An element is the child of one binding at most.
struct Binding {
  Binding(Ref<BindingParent> parent, Ref<BindingChild> child) : Parent(std::move(parent)), Child(std::move(child)) {}
  const Ref<BindingParent> Parent;
  const Ref<BindingChild> Child;
};

namespace BindingExtensions {

// The first binding whose child is `item`, or null.
Ref<Binding> TryGetParentBinding(const ModelObject& item, const Room& room);
std::vector<Ref<Binding>> GetChildBindings(const ModelObject& item, const Room& room);

template <class TChild>
std::vector<Ref<TChild>> GetBoundChildren(const ModelObject& item, const Room& room) {
  std::vector<Ref<TChild>> children;
  for (const Ref<Binding>& binding : GetChildBindings(item, room))
    if (Ref<TChild> child = As<TChild>(binding->Child->DataModelChild())) children.push_back(child);
  return children;
}

// The item's parent, that parent's parent, and so on. Objects plugged into each other could form a cycle, so the list
// stops before an element would repeat.
std::vector<Ref<ModelObject>> GetParents(const ModelObject& item, const Room& room);

// The nearest of the item's parents that is a T, or null.
template <class T>
Ref<T> GetParentOfType(const ModelObject& item, const Room& room) {
  for (const Ref<ModelObject>& parent : GetParents(item, room))
    if (Ref<T> found = As<T>(parent)) return found;
  return {};
}

// Whether `other` is among the parents of `item`.
bool IsBoundTo(const ModelObject& item, const ModelObject& other, const Room& room);
// Whether one binding connects the two, in either direction.
bool IsBoundToDirect(const ModelObject& item, const ModelObject& other, const Room& room);

// Not used by the planner:
// The bound children of all the items, in the order of the items.
template <class TChild, class TItem>
std::vector<Ref<TChild>> GetBoundChildren(const std::vector<Ref<TItem>>& items, const Room& room) {
  std::vector<Ref<TChild>> children;
  for (const Ref<TItem>& item : items)
    for (Ref<TChild>& child : GetBoundChildren<TChild>(*item, room)) children.push_back(std::move(child));
  return children;
}

}  // namespace BindingExtensions

}  // namespace tessor
