#include "files/RoomRepair.h"

#include <unordered_set>

#include "model/elements/WallKnot.h"
#include "model/room/Bindings.h"
#include "model/text/DamageReport.h"

namespace tessor {
namespace {

using ElementSet = std::unordered_set<Ref<ModelObject>>;

// Openings, roof slopes and corner murals take their place from their parent, which has to be of the right kind.
bool SuitsItsChild(const Binding& binding) {
  const Ref<ModelObject> parent = binding.Parent->DataModelParent(), child = binding.Child->DataModelChild();
  if (const auto opening = As<ApertureBindingChild>(binding.Child))
    return opening->Aperturable->AperturableObject() == parent;
  if (As<RoofBevel>(child)) return bool(As<Wall>(parent));
  if (As<CornerMural>(child)) return bool(As<WallKnot2>(parent));
  return parent != child;
}

void RemoveUnsuitableBindings(Room& room) {
  ElementSet bound;
  const auto isUnsuitable = [&](const Ref<Binding>& binding) {
    return !SuitsItsChild(*binding) || !bound.insert(binding->Child->DataModelChild()).second;
  };
  if (std::erase_if(room.Bindings, isUnsuitable)) DamageReport::Add("A binding that makes no sense is left out.");
}

// Removes the elements of the kind `Dependent` that have no binding, and the bindings of what followed them.
template <class Dependent, class T>
void RemoveUnbound(Room& room, std::vector<Ref<T>>& elements, const std::string& kind) {
  ElementSet bound, removed;
  for (const Ref<Binding>& binding : room.Bindings) bound.insert(binding->Child->DataModelChild());
  for (const Ref<T>& element : elements)
    if (As<Dependent>(element) && !bound.contains(element)) removed.insert(element);
  if (removed.empty()) return;

  DamageReport::Add(kind + " that is bound to nothing is left out.");
  std::erase_if(elements, [&](const Ref<T>& element) { return removed.contains(element); });
  std::erase_if(room.Bindings,
                [&](const Ref<Binding>& binding) { return removed.contains(binding->Parent->DataModelParent()); });
}

}  // namespace

void RepairRoom(Room& room) {
  RemoveUnsuitableBindings(room);
  RemoveUnbound<RoofBevel>(room, room.RoofBevels, "A roof slope");
  RemoveUnbound<CornerMural>(room, room.Murals, "A corner mural");
  RemoveUnbound<Aperture>(room, room.Apertures, "An opening");  // last, since its host may have gone
}

}  // namespace tessor
