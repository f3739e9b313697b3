/*
 * Keeps a map from ids to elements and one from element addresses to ids, which Add fills
 * together.
 */
#include "files/RoomElements.h"

namespace tessor {

void RoomElements::Add(int id, Ref<ModelObject> element) {
  // Comes first, since the next statement moves from `element`. If the id is taken, emplace keeps
  // the earlier element.
  _ids[element.get()] = id;
  if (!_elements.emplace(id, std::move(element)).second)
    throw FormatError("Two elements of the room have the same number.");
}

int RoomElements::IdOf(const Ref<ModelObject>& element) const {
  if (const auto found = _ids.find(element.get()); found != _ids.end()) return found->second;
  throw MissingElementError("The element isn't in the room any more.");
}

const Ref<ModelObject>& RoomElements::Find(int id) const {
  if (const auto found = _elements.find(id); found != _elements.end()) return found->second;
  throw MissingElementError("The room has no element " + std::to_string(id) + ".");
}

}  // namespace tessor
