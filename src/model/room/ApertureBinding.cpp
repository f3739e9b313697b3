#include "model/room/ApertureBinding.h"

#include "model/room/Bindings.h"

namespace tessor {
namespace {

template <class TParent, class THost>
Ref<Binding> Bind(const Ref<Aperture>& child, const Ref<THost>& host) {
  const Ref<IAperturable> aperturable = MakeAperturable(host);
  const Ref<ApertureBindingChild> binding = New<ApertureBindingChild>(child, aperturable);
  binding->RelativeDistance = BindingHelper::GetRelativeDistance(*child, *aperturable);
  return New<Binding>(New<TParent>(host), binding);
}

}  // namespace

Ref<Construction> BindingHelper::GetBindedParentConstruction(const Binding& binding) {
  const Ref<Construction> host = As<Construction>(binding.Parent->DataModelParent());
  if (!host) throw NotImplementedError("Binding parent is not implemented!");
  return host;
}

Ref<Binding> BindingHelper::BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent) {
  if (const Ref<Wall> wall = As<Wall>(parent)) return Bind<WallBindingParent>(child, wall);
  if (const Ref<Mural> mural = As<Mural>(parent)) return Bind<MuralBindingParent>(child, mural);
  if (const Ref<RoofBevel> roofBevel = As<RoofBevel>(parent)) return Bind<RoofBevelBindingParent>(child, roofBevel);
  throw NotImplementedError("Binding parent is not implemented!");
}

Distance2 BindingHelper::GetRelativeDistance(const Aperture& child, const IAperturable& aperturable) {
  const CoordinateSpace2d& frame = child.FrontHalfCoordinateSpace();
  const Distance3 middleOfWidth = frame.ToGlobalSpace(Distance2(Distance::Zero, child.Scale.X / 2));
  const AperturableData host =
      aperturable.GetAperturableData(middleOfWidth, child.Scale.X, child.Scale.Z, child.MountingHeight);
  if (!host.ConstrainedSegment) return Distance2::Zero;

  const Float2 place =
      host.ConstrainedSegment->GetNearestPointOnLineSegment(host.CoordinateSpace.Project(frame.Origin).ToNativeUnits());
  return {Distance::FromNativeUnits(host.PlaceableSegment.Start.DistanceTo(place)), Distance::Zero};
}

}  // namespace tessor
