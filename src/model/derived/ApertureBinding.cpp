/*
 * Ties an opening to the wall, mural or roof slope that holds it, and works out where it then lies
 * and how large it can be. Binding projects the opening's front into the side that GetSideOfHost
 * picks and keeps the distance along that side as RelativeDistance. GetPlaceInFace and
 * GetPlaceInHost later turn this distance and the MountingHeight into a place on the face; the
 * second also fits the opening into the face's bounds. Stored places include the offset from
 * GetCornerOfFace, so code that reads or writes them has to convert with it.
 */
#include "model/derived/ApertureBinding.h"

#include <algorithm>
#include <limits>

#include "math/polygons/PolygonBuilder.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/RoofBevelExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// The lower left corner of the host's face, from the point from which the places of its openings are kept.
Distance2 GetCornerOfFace(const Ref<ModelObject>& host) {
  const Ref<RoofBevel> slope = As<RoofBevel>(host);
  // Walls and murals need no offset, since their places already count from the face's own corner.
  // A slope whose face has been cut away entirely has no bounds to take one from.
  if (!slope || slope->FrontFace->Area.IsEmpty()) return {};
  const Geom2D::Rectangle2D bounds = slope->FrontFace->Area.GetBounds();
  // y runs down the face, so MaxY is its lower edge. With the foot at 2400 and MaxY at 2300, that
  // edge lies 100 above the foot.
  return Distance2::FromMM(float(bounds.MinX()), RoofBevelExtensions::GetFoot(*slope) - float(bounds.MaxY()));
}

// How far along its host the opening lies. Zero if the host has no face for the opening.
Distance GetRelativeDistance(const Aperture& child, const IAperturable& aperturable) {
  const AperturableData side = BindingHelper::GetSideOfHost(aperturable, child);
  if (!side.ConstrainedSegment) return {};
  const Float2 origin = side.CoordinateSpace.Project(child.FrontHalfCoordinateSpace().OriginNative);
  // ConstrainedSegment limits where the opening may go, so an origin beyond its end is pulled back
  // to that end. The distance is still measured from the start of PlaceableSegment.
  const Float2 place = side.ConstrainedSegment->GetNearestPointOnLineSegment(origin);
  const Distance along = Distance::FromMM(side.PlaceableSegment.Start.DistanceTo(place));
  return along + GetCornerOfFace(aperturable.AperturableObject()).X;
}

// THost is the type of the host, TParent the binding's parent for it, and TAperturable the wrapper
// through which the child asks the host for its sides.
template <class TParent, class TAperturable, class THost>
Ref<Binding> Bind(const Ref<Aperture>& child, const Ref<THost>& host) {
  const Ref<IAperturable> aperturable = New<TAperturable>(host);
  const Ref<ApertureBindingChild> binding = New<ApertureBindingChild>(child, aperturable);
  binding->RelativeDistance.X = GetRelativeDistance(*child, *aperturable);
  return New<Binding>(New<TParent>(host), binding);
}

// The middle of the box's side along which an opening runs, as seen from above. Unlike the opening's own middle, it
// can't be nearer to another side, however small the box is.
Float2 GetMiddleOfSide(const BoxObjectPositionInfo& box, const CoordinateSpace2d& opening) {
  const Float2 direction = opening.DirectionY.XY();
  const auto corners = PolygonBuilder::MakeRectangle(box.Location.XY().ToMM(), box.Scale.XY().ToMM(), box.Rotation);
  LineSegment side;
  float least = std::numeric_limits<float>::infinity();
  for (size_t i = 0; i < corners.size(); i++) {
    const LineSegment edge(corners[i], corners[(i + 1) % corners.size()]);
    // The side that runs opposite to the opening's DirectionY wins outright: with a DirectionY of
    // (1, 0), an edge from (500, 0) to (0, 0) has the direction (-1, 0), and the sum is zero. Its
    // distance of -1 beats any real one. If no side runs like this, for example because the box
    // was turned, the side nearest to the opening's origin is taken.
    const bool runsAgainst = ((edge.End - edge.Start).Normalize() + direction).EpsilonEquals({}, 0.01f);
    const float distance = runsAgainst ? -1 : edge.DistanceTo(opening.OriginNative.XY());
    if (distance >= least) continue;
    side = edge;
    least = distance;
  }
  return side.GetSegmentCenterPoint();
}

// The bounds of a rotated face have rounding errors.
Distance ShrinkInto(Distance hostSize, Distance size) {
  // A size that exceeds the host by no more than the tolerance is kept as it is, so that rounding
  // doesn't alter an opening that fits exactly.
  return size <= hostSize + Distance::FromMM(Tolerances::Rounding) ? size : hostSize;
}

// In a host of 3000, an opening of 900 that starts at 2500 moves back to 2100, and one that starts
// at -50 moves to 0. The lower limit is applied last because ShrinkInto can leave a size slightly
// above hostSize, which makes the upper limit negative.
Distance ClampWithin(Distance hostSize, Distance start, Distance size) {
  return std::max(Distance::Zero, std::min(start, hostSize - size));
}

}  // namespace

Ref<Construction> BindingHelper::GetBindedParentConstruction(const Binding& binding) {
  const Ref<Construction> host = As<Construction>(binding.Parent->DataModelParent());
  if (!host) throw NotImplementedError("Binding parent is not implemented!");
  return host;
}

Ref<Binding> BindingHelper::BindAperture(const Ref<Aperture>& child, const Ref<Construction>& parent) {
  // The type of the host decides which pair of binding parent and aperturable goes together. A new
  // type of host needs its own branch here, and AperturableHelper::GetAperturable must accept it
  // too.
  if (const Ref<Wall> wall = As<Wall>(parent)) return Bind<WallBindingParent, WallAperturable>(child, wall);
  if (const Ref<Mural> mural = As<Mural>(parent)) return Bind<MuralBindingParent, MuralAperturable>(child, mural);
  if (const Ref<RoofBevel> roofBevel = As<RoofBevel>(parent))
    return Bind<RoofBevelBindingParent, RoofBevelAperturable>(child, roofBevel);
  throw NotImplementedError("Binding parent is not implemented!");
}

AperturableData BindingHelper::GetSideOfHost(const IAperturable& host, const CoordinateSpace2d& frame, Distance3 size) {
  Distance3 point;  // walls and roof slopes have one side for openings, whatever the point
  if (const Ref<Mural> mural = As<Mural>(host.AperturableObject()))
    point = {Distance2::FromMM(GetMiddleOfSide(*mural->Position, frame)), Distance::Zero};
  AperturableData side = host.GetAperturableData(point, size.X, size.Z, Distance::Zero);
  if (!side.ConstructionFace) return side;
  // Moves both segments up or down the face to the height of the frame's origin, and not along it.
  // With the origin at y = 600 and the segment at y = 0, the shift is (0, 600).
  const Float2 toFrame(0, side.CoordinateSpace.Project(frame.OriginNative).Y - side.PlaceableSegment.Start.Y);
  side.PlaceableSegment = side.PlaceableSegment.Shift(toFrame);
  side.ConstrainedSegment = side.ConstrainedSegment->Shift(toFrame);
  return side;
}

AperturableData BindingHelper::GetSideOfHost(const IAperturable& host, const Aperture& aperture) {
  return GetSideOfHost(host, aperture.FrontHalfCoordinateSpace(), aperture.Scale);
}

AperturableData BindingHelper::GetSideOfHost(const Ref<ModelObject>& host, const CoordinateSpace2d& frame,
                                             Distance3 size) {
  return GetSideOfHost(*AperturableHelper::GetAperturable(host), frame, size);
}

AperturableData BindingHelper::GetSideOfHost(const Ref<ModelObject>& host, const Aperture& aperture) {
  return GetSideOfHost(*AperturableHelper::GetAperturable(host), aperture);
}

// The inverse of SetPlaceInFace; both must use the same corner. With a slope's corner at (200,
// 100), a RelativeDistance of 1200 and a MountingHeight of 900 give the place (1000, 800).
Distance2 BindingHelper::GetPlaceInFace(const ApertureBindingChild& opening) {
  return Distance2(opening.RelativeDistance.X, opening.Item->MountingHeight) -
         GetCornerOfFace(opening.Aperturable->AperturableObject());
}

void BindingHelper::SetPlaceInFace(ApertureBindingChild& opening, Distance2 place) {
  const Distance2 corner = GetCornerOfFace(opening.Aperturable->AperturableObject());
  opening.RelativeDistance.X = place.X + corner.X;
  opening.Item->MountingHeight = place.Y + corner.Y;
}

Distance BindingHelper::GetMountingHeightFor(const Aperture& aperture, const ConstructionFace& face) {
  if (!face.CoordinateSpace) throw InvalidOperationError("The host has not been placed yet.");
  // The origin of the opening's front is its upper corner, so adding the height gives its lower
  // edge.
  const Distance top = face.CoordinateSpace->Project(aperture.FrontHalfCoordinateSpace().Origin).Y;
  const Distance bottom = Distance::FromMM(float(face.Area.GetBounds().MaxY()));
  // In a wall whose MaxY is 2700, an opening with its top at 600 and a height of 1200 gets 2700 -
  // 1800 = 900. For the front face of a slope, MaxY cancels out against the one in
  // GetCornerOfFace, which leaves the height above the foot.
  return GetCornerOfFace(face.Parent.Get()).Y + bottom - (top + aperture.Scale.Z);
}

PlaceInHost BindingHelper::GetPlaceInHost(const ApertureBindingChild& opening, const ConstructionFace& face) {
  const Aperture& aperture = *opening.Item;
  const Ref<ModelObject> host = opening.Aperturable->AperturableObject();
  const Distance2 place = GetPlaceInFace(opening);
  // An empty face has no bounds to fit into, so the opening keeps the place and size that the user
  // gave it.
  if (face.Area.IsEmpty()) return {place.X, place.Y, aperture.FullSize};

  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();
  // A wall holds its openings below its full height (y = 0), and not below the roof slopes that cut it, so that the
  // user sees when a slope passes through an opening.
  const Distance2 room = Distance2::FromMM(float(bounds.Width), float(As<Wall>(host) ? bounds.MaxY() : bounds.Height));
  // The size has to be settled first, since the room left for moving depends on it. An opening
  // 2000 wide in a face of 1500 becomes 1500 wide and then can only start at 0.
  const Distance2 size(ShrinkInto(room.X, aperture.FullSize.X), ShrinkInto(room.Y, aperture.FullSize.Y));
  return {ClampWithin(room.X, place.X, size.X), ClampWithin(room.Y, place.Y, size.Y), size};
}

PlaceInHost BindingHelper::GetPlaceInHost(const Aperture& aperture, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, room);
  // Without a binding there is no host to measure along or to shrink into, so only the opening's
  // own values remain.
  if (!binding) return {Distance::Zero, aperture.MountingHeight, aperture.FullSize};
  const Ref<ApertureBindingChild> opening = As<ApertureBindingChild>(binding->Child);
  const Ref<ConstructionFace> face = GetSideOfHost(*opening->Aperturable, aperture).ConstructionFace;
  return face ? GetPlaceInHost(*opening, *face)
              : PlaceInHost{opening->RelativeDistance.X, aperture.MountingHeight, aperture.FullSize};
}

}  // namespace tessor
