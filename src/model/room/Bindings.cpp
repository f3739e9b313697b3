/*
 * Answers which element follows which by scanning the room's list of bindings, comparing elements
 * by address and not by content. GetParents climbs by repeated calls of TryGetParentBinding, and
 * IsBoundTo searches the list it returns, whereas IsBoundToDirect looks at one binding at a time.
 * No index is kept, so each step upwards costs another pass over the list.
 */
#include "model/room/Bindings.h"

#include <algorithm>

namespace tessor::BindingExtensions {

Ref<Binding> TryGetParentBinding(const ModelObject& item, const Room& room) {
  for (const Ref<Binding>& binding : room.Bindings)
    if (binding->Child->DataModelChild().get() == &item) return binding;
  return {};
}

std::vector<Ref<Binding>> GetChildBindings(const ModelObject& item, const Room& room) {
  std::vector<Ref<Binding>> bindings;
  for (const Ref<Binding>& binding : room.Bindings)
    if (binding->Parent->DataModelParent().get() == &item) bindings.push_back(binding);
  return bindings;
}

std::vector<Ref<ModelObject>> GetParents(const ModelObject& item, const Room& room) {
  std::vector<Ref<ModelObject>> parents;
  for (Ref<Binding> binding = TryGetParentBinding(item, room); binding;
       binding = TryGetParentBinding(*parents.back(), room)) {
    Ref<ModelObject> parent = binding->Parent->DataModelParent();
    // The item itself is never put in the list, so it needs its own test: if A follows B and B
    // follows A, GetParents(A) gives just B.
    if (parent.get() == &item || std::ranges::count(parents, parent)) break;
    parents.push_back(std::move(parent));
  }
  return parents;
}

bool IsBoundTo(const ModelObject& item, const ModelObject& other, const Room& room) {
  return std::ranges::any_of(GetParents(item, room),
                             [&](const Ref<ModelObject>& parent) { return parent.get() == &other; });
}

bool IsBoundToDirect(const ModelObject& item, const ModelObject& other, const Room& room) {
  return std::ranges::any_of(room.Bindings, [&](const Ref<Binding>& binding) {
    const Ref<ModelObject> parent = binding->Parent->DataModelParent(), child = binding->Child->DataModelChild();
    return (parent.get() == &item && child.get() == &other) || (parent.get() == &other && child.get() == &item);
  });
}

}  // namespace tessor::BindingExtensions
