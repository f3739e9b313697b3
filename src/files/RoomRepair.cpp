#include "files/RoomRepair.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_set>

#include "model/derived/WallExtensions.h"
#include "model/elements/WallKnot.h"
#include "model/room/Bindings.h"
#include "model/settings/InputLimits.h"
#include "model/settings/Settings.h"
#include "model/text/DamageReport.h"
#include "utility/Errors.h"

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

// Removes the damaged elements, together with all bindings from and to them, and adds that to the DamageReport.
template <class T, class Predicate>
void LeaveOut(Room& room, std::vector<Ref<T>>& elements, const std::string& what, Predicate isDamaged) {
  ElementSet removed;
  for (const Ref<T>& element : elements)
    if (isDamaged(element)) removed.insert(element);
  if (removed.empty()) return;

  DamageReport::Add(what + " is left out.");
  std::erase_if(elements, [&](const Ref<T>& element) { return removed.contains(element); });
  std::erase_if(room.Bindings, [&](const Ref<Binding>& binding) {
    return removed.contains(binding->Parent->DataModelParent()) || removed.contains(binding->Child->DataModelChild());
  });
}

template <class Dependent, class T>
void LeaveOutUnbound(Room& room, std::vector<Ref<T>>& elements, const std::string& kind) {
  ElementSet bound;
  for (const Ref<Binding>& binding : room.Bindings) bound.insert(binding->Child->DataModelChild());
  LeaveOut(room, elements, kind + " that is bound to nothing",
           [&](const Ref<T>& element) { return As<Dependent>(element) && !bound.contains(element); });
}

// Whether both axes have the length 1 and stand at right angles.
bool IsPlane(const CoordinateSpace2d& space) {
  constexpr float rounding = 0.01f;
  return std::ranges::all_of(std::array{space.DirectionX, space.DirectionY, space.Normal},
                             [](Float3 axis) { return std::abs(axis.Length() - 1) < rounding; });
}

void LeaveOutShapeless(Room& room) {
  LeaveOut(room, room.Apertures, "An opening that lies in no plane",
           [](const Ref<Aperture>& opening) { return !IsPlane(opening->FrontHalfCoordinateSpace()); });
  LeaveOut(room, room.Murals, "A mural without an outline or a plane", [](const Ref<Mural>& mural) {
    return As<FreeMural>(mural) && (mural->MuralShape.IsEmpty() || !IsPlane(mural->Space));
  });
}

// An element of zero size can be neither drawn nor picked, so it is made just large enough for the user to correct it.
void GiveExtent(Distance& size) {
  if (size >= InputLimits::SmallestSize) return;
  size = Settings::MinimumBlockSize;
  DamageReport::Add("A size of zero or less is replaced.");
}

void GiveExtent(Distance3& size) {
  for (Distance* side : {&size.X, &size.Y, &size.Z}) GiveExtent(*side);
}

void GiveExtents(Room& room) {
  GiveExtent(room.WallHeight);
  for (const Ref<Wall>& wall : room.Walls) GiveExtent(wall->Thickness);
  for (const Ref<Mural>& mural : room.Murals) GiveExtent(mural->Position->Scale);
  for (const Ref<RoomObject>& object : room.Objects) GiveExtent(object->Position->Scale);
  for (const Ref<Aperture>& opening : room.Apertures) {
    GiveExtent(opening->Scale);
    opening->SetSize(opening->Scale);
  }
}

}  // namespace

void RepairRoom(Room& room) {
  for (const Ref<Wall>& wall : room.Walls)
    if (WallExtensions::Length(*wall) < InputLimits::SmallestSize) throw FormatError("A wall has no length.");
  GiveExtents(room);
  LeaveOutShapeless(room);
  RemoveUnsuitableBindings(room);
  LeaveOutUnbound<RoofBevel>(room, room.RoofBevels, "A roof slope");
  LeaveOutUnbound<CornerMural>(room, room.Murals, "A corner mural");
  LeaveOutUnbound<Aperture>(room, room.Apertures, "An opening");  // last: a host may have been removed above
}

}  // namespace tessor
