/*
 * Puts elements into the room's lists and takes them out again so that undo restores the old
 * order. The create and delete commands share ElementPlace and call its two methods in opposite
 * order. While an element is out, its place holds the bindings that were removed with it; while it
 * is in, the room holds them. Kind tells the shared code which list and which notices belong to an
 * element type.
 */
#include "commands/core/ElementCommands.h"

#include <algorithm>

#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

// Has no general definition, so using ElementPlace with a type that isn't listed below fails to
// compile.
template <class T>
struct Kind;
template <>
struct Kind<Aperture> {
  static constexpr auto List = &Room::Apertures;
  static constexpr auto Updates = &IUpdatesManager::Aperture;
};
template <>
struct Kind<RoomObject> {
  static constexpr auto List = &Room::Objects;
  static constexpr auto Updates = &IUpdatesManager::RoomObject;
};
template <>
struct Kind<Mural> {
  static constexpr auto List = &Room::Murals;
  static constexpr auto Updates = &IUpdatesManager::Mural;
};
template <>
struct Kind<RoofBevel> {
  static constexpr auto List = &Room::RoofBevels;
  static constexpr auto Updates = &IUpdatesManager::RoofBevel;
};

// Finds the bindings in which the element is the child or the parent. The result is a separate
// list, because TakeOut erases from the room's bindings while it goes through it.
std::vector<Ref<Binding>> GetBindings(const Room& room, const Ref<ModelObject>& element) {
  std::vector<Ref<Binding>> bindings;
  for (const Ref<Binding>& binding : room.Bindings)
    if (binding->Child->DataModelChild() == element || binding->Parent->DataModelParent() == element)
      bindings.push_back(binding);
  return bindings;
}

}  // namespace

template <class T>
void ListPlace<T>::PutInto(std::vector<Ref<T>>& list) const {
  // The limit turns the default Index into an append: in a list of three items it becomes 3, the
  // end.
  list.insert(list.begin() + std::min(Index, list.size()), Item);
}

template <class T>
void ListPlace<T>::TakeOutOf(std::vector<Ref<T>>& list) {
  const auto found = std::ranges::find(list, Item);
  if (found == list.end()) throw InvalidOperationError("The room doesn't hold this any more.");
  Index = found - list.begin();
  list.erase(found);
}

template <class T>
ElementPlace<T>::ElementPlace(Room& room, Ref<T> element, Ref<Binding> binding)
    : _room(room), _element{std::move(element)} {
  // This binding has the default index, so the first PutIn appends it to the room's bindings.
  if (binding) _bindings.push_back({std::move(binding)});
}

template <class T>
void ElementPlace<T>::PutIn(IUpdatesManager& updates) {
  _element.PutInto(_room.*Kind<T>::List);
  // The bindings go back in reverse order of their removal, so that each remembered index is right again.
  for (auto binding = _bindings.rbegin(); binding != _bindings.rend(); ++binding) binding->PutInto(_room.Bindings);
  _bindings.clear();
  (updates.*Kind<T>::Updates)().NotifyAdded(Element());
  // Comes after the bindings are back, since the host is found through them.
  InvalidateHost(updates);
}

template <class T>
void ElementPlace<T>::TakeOut(IUpdatesManager& updates) {
  // Raises the error before anything is reported or unbound if the element isn't in the room.
  _element.TakeOutOf(_room.*Kind<T>::List);
  (updates.*Kind<T>::Updates)().NotifyRemoved(Element());
  if constexpr (std::is_same_v<T, Aperture>)
    for (const Ref<ConstructionFace>& face : Element()->FrontHalf->AllFaces())
      updates.ConstructionFace().NotifyRemoved(face);
  // Has to come before the bindings are removed, or the host could no longer be found.
  InvalidateHost(updates);
  // Each index is the one at the moment of removal. Bindings at 1 and 3 are remembered as 1 and 2,
  // since the second moves up when the first goes; putting back 2 and then 1 restores both
  // positions.
  for (const Ref<Binding>& binding : GetBindings(_room, Element())) {
    _bindings.push_back({binding});
    _bindings.back().TakeOutOf(_room.Bindings);
  }
}

// Invalidates the construction that the element is bound to, since a door, a window or a slope is cut out of its host.
template <class T>
void ElementPlace<T>::InvalidateHost(IUpdatesManager& updates) const {
  // An element without a parent binding has no host to rebuild, and a parent that isn't a
  // Construction is passed over below.
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*Element(), _room);
  if (!binding) return;
  if (const Ref<Construction> host = As<Construction>(binding->Parent->DataModelParent()))
    updates.InvalidateObject(host);
}

// The member functions are defined in this file, so a type that other files use with these
// templates has to be instantiated here, or linking fails.
template struct ListPlace<Wall>;
template struct ListPlace<Binding>;
template class ElementPlace<Aperture>;
template class ElementPlace<RoomObject>;
template class ElementPlace<Mural>;
template class ElementPlace<RoofBevel>;

}  // namespace tessor
