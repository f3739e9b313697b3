/*
 * Ties a door or window to the wall, mural or roof slope that holds it, and works out where on the
 * host's face it lies. BindAperture picks the parent and host classes by the type of the
 * construction, and Bind measures the opening's present distance along the host and stores it in
 * the new binding. GetPlaceInHost later reads that stored distance and limits it to the bounds of
 * the face. None of these steps changes the opening or the room.
 */
#include "model/room/ApertureBinding.h"

#include <algorithm>

#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

template <class TParent, class TAperturable, class THost>
Ref<Binding> Bind(const Ref<Aperture>& child, const Ref<THost>& host) {
  const Ref<IAperturable> aperturable = New<TAperturable>(host);
  const Ref<ApertureBindingChild> binding = New<ApertureBindingChild>(child, aperturable);
  binding->RelativeDistance = BindingHelper::GetRelativeDistance(*child, *aperturable);
  return New<Binding>(New<TParent>(host), binding);
}

// Queries the host at the middle of the opening's width: the opening's edges may be nearer to other sides of a mural.
AperturableData AskHost(const Aperture& aperture, const IAperturable& host) {
  // The second coordinate of this frame runs along the opening's width, so an opening 90 cm wide
  // is queried 45 cm along it.
  const Distance3 middle =
      aperture.FrontHalfCoordinateSpace().ToGlobalSpace(Distance2(Distance::Zero, aperture.Scale.X / 2));
  return host.GetAperturableData(middle, aperture.Scale.X, aperture.Scale.Z, aperture.MountingHeight);
}

// Clamps `start` to the range from 0 to hostSize - size. The max is applied last so that an
// opening larger than its host ends at 0: with a host of 100, a size of 120 and a start of 30,
// spare is -20, the min gives -20 and the max gives 0. With a size of 40, spare is 60 and a start
// of 80 becomes 60.
Distance HoldWithin(double hostSize, Distance start, Distance size) {
  const Distance spare = Distance::FromNativeUnits(float(hostSize)) - size;
  return std::max(Distance::Zero, std::min(start, spare));
}

}  // namespace

Ref<Construction> BindingHelper::GetBindedParentConstruction(const Binding& binding) {
  const Ref<Construction> host = As<Construction>(binding.Parent->DataModelParent());
  if (!host) throw NotImplementedError("Binding parent is not implemented!");
  return host;
}

Ref<Binding> BindingHelper::BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent) {
  if (const Ref<Wall> wall = As<Wall>(parent)) return Bind<WallBindingParent, WallAperturable>(child, wall);
  if (const Ref<Mural> mural = As<Mural>(parent)) return Bind<MuralBindingParent, MuralAperturable>(child, mural);
  if (const Ref<RoofBevel> roofBevel = As<RoofBevel>(parent))
    return Bind<RoofBevelBindingParent, RoofBevelAperturable>(child, roofBevel);
  throw NotImplementedError("Binding parent is not implemented!");
}

Distance2 BindingHelper::GetRelativeDistance(const Aperture& child, const IAperturable& aperturable) {
  const CoordinateSpace2d& frame = child.FrontHalfCoordinateSpace();
  const AperturableData host = AskHost(child, aperturable);
  if (!host.ConstrainedSegment) return Distance2::Zero;

  // The opening is first moved to the nearest place where it fits. The distance is then measured
  // from the start of PlaceableSegment, not of ConstrainedSegment, so that it counts along the
  // whole level line.
  const Float2 place =
      host.ConstrainedSegment->GetNearestPointOnLineSegment(host.CoordinateSpace.Project(frame.Origin).ToNativeUnits());
  return {Distance::FromNativeUnits(host.PlaceableSegment.Start.DistanceTo(place)), Distance::Zero};
}

PlaceInHost BindingHelper::GetPlaceInHost(const ApertureBindingChild& opening, const ConstructionFace& face) {
  const Aperture& aperture = *opening.Item;
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();
  const Distance along = HoldWithin(bounds.Width, opening.RelativeDistance.X, aperture.Scale.X);
  // In a wall the MountingHeight isn't clamped, so that the user sees when a roof slope passes through the opening.
  if (As<Wall>(opening.Aperturable->AperturableObject())) return {along, aperture.MountingHeight};
  return {along, HoldWithin(bounds.Height, aperture.MountingHeight, aperture.Scale.Z)};
}

PlaceInHost BindingHelper::GetPlaceInHost(const Aperture& aperture, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, room);
  if (!binding) return {Distance::Zero, aperture.MountingHeight};
  const Ref<ApertureBindingChild> opening = As<ApertureBindingChild>(binding->Child);
  // The host is asked again because the face of a mural depends on where the opening is now.
  const Ref<ConstructionFace> face = AskHost(aperture, *opening->Aperturable).ConstructionFace;
  return face ? GetPlaceInHost(*opening, *face) : PlaceInHost{opening->RelativeDistance.X, aperture.MountingHeight};
}

}  // namespace tessor
