/*
 * Converts between the place a child has relative to its parent and its place in the room.
 * GetUpdateInfo reduces a parent to an origin and a rotation, and the other functions measure from
 * these. UpdateTarget goes from the recorded place to the room, UpdateBinding the other way.
 * Openings take a path of their own, since they lie in a face of their host: PlaceAperture
 * computes their frame from the face, and RestoreStoredPlace computes the place in the face from a
 * stored frame.
 */
#include "commands/updates/BindingUpdaters.h"

#include <algorithm>

#include "commands/updates/FaceRelations.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoofBevelExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoofBevel.h"
#include "model/room/Bindings.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

BindingUpdateInfo AtPoint(Distance3 point, Angle rotation = {}) { return {{point, rotation}, point}; }

// The location lies on the floor, but the origin at half the height of the front face, so the
// origin rises when the wall grows. The final false makes UpdateTarget compensate for that.
BindingUpdateInfo GetInfo(const Wall& wall) {
  const float height = float(wall.FrontFace->Area.GetBounds().Height);
  const Float2 center = WallExtensions::GetCenterInNativeUnits(wall);
  const Distance3 size(WallExtensions::Length(wall), wall.Thickness, Distance::FromNativeUnits(height));
  return {{Distance3::FromNativeUnits({center, 0}), WallExtensions::Angle(wall), size},
          Distance3::FromNativeUnits({center, height / 2}),
          false};
}

// Children are measured from the bottom of the mural, not its centre: with the centre at 1200 and
// a height of 400, the origin is at 1000.
BindingUpdateInfo GetInfo(const Mural& mural) {
  const BoxObjectPositionInfo& position = *mural.Position;
  return {position, {position.Location.XY(), position.Location.Z - position.Scale.Z / 2}};
}

// The point of the face's plane where the opening's origin, its upper left corner, is.
Float2 GetOrigin(const PlaceInHost& place, const ConstructionFace& face) {
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();
  // With MaxY 2500, a mounting height of 900 and an opening 1200 high, y is 2500 - 2100 = 400.
  return {float(bounds.MinX()) + place.Along.ToMM(),
          float(bounds.MaxY()) - (place.MountingHeight + place.Size.Y).ToMM()};  // the face's y runs down
}

// How thick the host is where an opening with this origin goes through it. The sides of a slope aren't parallel, and a
// steep one can be thinner than the walls.
Distance GetThickness(const AperturableData& host, Float2 origin, Distance height) {
  if (!As<RoofBevel>(host.ConstructionFace->Parent.Get())) return host.Thickness;
  const CoordinateSpace2d &front = host.CoordinateSpace, &back = *host.OppositeConstructionFace->CoordinateSpace;
  // Starting from the host's own thickness makes that the upper limit. If the slope measures 280
  // at the upper corner and 240 at the lower one, a host of 300 gives 240.
  float least = host.Thickness.ToMM();
  for (const Float2 point : {origin, origin + Float2(0, height.ToMM())}) {
    const Float3 behind = back.ToGlobalSpace(back.ReprojectPoint(point, front));
    least = std::min(least, front.ToGlobalSpace(point).DistanceTo(behind));
  }
  return Distance::FromMM(least);
}

void PlaceAperture(const ApertureBindingChild& child, const BindingUpdateInfo& parent) {
  Aperture& aperture = *child.Item;
  const CoordinateSpace2d& present = aperture.FrontHalfCoordinateSpace();
  // The direction the opening should have now, from the parent's new rotation. The present frame
  // still has the old one and contributes only its origin and X axis to the choice of the side.
  const Float3 direction =
      RotateAround(Float3::UnitX(), Float3::UnitZ(), parent.CurrentLocation.Rotation + child.RelativeAngle);
  const AperturableData side = BindingHelper::GetSideOfHost(
      *child.Aperturable, {present.OriginNative, present.DirectionX, direction}, aperture.Scale);
  if (!side.ConstructionFace) throw InvalidOperationError("The host has no side for its opening.");
  if (side.ConstructionFace->Area.IsEmpty()) return;  // hidden by others; the opening shows again where it was

  const PlaceInHost place = BindingHelper::GetPlaceInHost(child, *side.ConstructionFace);
  const CoordinateSpace2d& face = side.CoordinateSpace;
  const Float2 onFace = GetOrigin(place, *side.ConstructionFace);
  const Float3 origin = face.ToGlobalSpace(onFace);
  // Width and height come from the recorded place, while the depth is measured anew, as the host's
  // thickness may have changed.
  aperture.Scale = {place.Size.X, GetThickness(side, onFace, place.Size.Y), place.Size.Y};
  // The face's axes go in swapped, so the opening's normal is opposite to that of the face.
  // RestoreStoredPlace relies on this when it compares the normals.
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(*aperture.FrontHalf, {origin, face.DirectionY, face.DirectionX},
                                                        aperture.DepthInHost());
}

// Returns the item's own position, so writing to it moves the item. Callers must have got a
// placement from GetPlacement first, as the cast isn't checked here.
BoxObjectPositionInfo& PositionOf(const BindingChild& child) {
  return *As<IBoxPositionedItem>(child.DataModelChild())->Position;
}

// The child's recorded place in its parent's frame; null for apertures, roof slopes and corner murals.
RectangularObjectPlacement* GetPlacement(BindingChild& child) {
  if (dynamic_cast<CornerMuralBindingChild*>(&child)) return nullptr;
  return dynamic_cast<RectangularObjectPlacement*>(&child);
}

}  // namespace

BindingUpdateInfo GetUpdateInfo(const BindingParent& parent) {
  // Tested before the model objects, because the children of a socket are measured from the
  // socket's position in the room. Only the rotation is that of the object.
  if (const auto* socket = dynamic_cast<const RoomObjectSocketBindingParent*>(&parent)) {
    const Float3 location = PunktExtensions::GetWorldSocketPosition(*socket->Socket, *socket->RoomObject);
    return AtPoint(Distance3::FromNativeUnits(location), socket->RoomObject->Position->Rotation);
  }
  const Ref<ModelObject> item = parent.DataModelParent();
  if (const auto wall = As<Wall>(item)) return GetInfo(*wall);
  if (const auto mural = As<Mural>(item)) return GetInfo(*mural);
  // Only the base part is returned here; the plane of the slope is dropped.
  if (const auto bevel = As<RoofBevel>(item)) return GetUpdateInfo(*bevel);
  if (const auto knot = As<WallKnot>(item)) return AtPoint({knot->Location, Distance::Zero});
  if (const auto object = As<RoomObject>(item)) return AtPoint(object->Position->Location, object->Position->Rotation);
  throw NotImplementedError("Binding parent is not implemented!");
}

RoofBevelBindingUpdateInfo GetUpdateInfo(const RoofBevel& bevel) {
  const CoordinateSpace2d& plane = bevel.FrontFace->CoordinateSpace.value();
  // The wall's direction turned by a right angle in plan: (1, 0) becomes (0, -1).
  const Float3 along = plane.DirectionX, outwards(along.Y, -along.X, along.Z);
  const Float3 foot = plane.ToGlobalSpace({0, RoofBevelExtensions::GetFoot(bevel)});
  // From the foot, back by the depth against the outward direction and up by the distance from the
  // wall's top.
  const Float3 top(foot.XY() - outwards.XY().Normalize() * bevel.Depth().ToNativeUnits(),
                   foot.Z + bevel.DistanceFromWallTop.ToNativeUnits());
  const Angle tilt = outwards.AngleTo(plane.DirectionY, along);
  // Turns the face's Y axis by what its present tilt lacks to the slope's angle. With a tilt of
  // 40° and an angle of 45°, it turns by 5°; if they agree, it stays.
  return {AtPoint(Distance3::FromNativeUnits(top)),
          {top, along, RotateAround(plane.DirectionY, along, bevel.Angle - tilt)}};
}

void UpdateTarget(BindingChild& child, const BindingUpdateInfo& parent) {
  if (const auto* aperture = dynamic_cast<const ApertureBindingChild*>(&child)) return PlaceAperture(*aperture, parent);
  RectangularObjectPlacement* placement = GetPlacement(child);
  if (!placement) return;

  const Angle rotation = parent.CurrentLocation.Rotation;
  BoxObjectPositionInfo& position = PositionOf(child);
  position.Rotation = rotation + placement->RelativeAngle;
  if (const auto* pinned = dynamic_cast<const RoomObjectPinBindingChild*>(&child)) {
    // A pinned child is placed by its pin, and its RelativeLocation isn't used. The rotation has
    // to be set before, since it is passed in here.
    position.Location = pinned->Pin->GetPinToSocketLocation(pinned->Item->Data->Dimensions, position.Scale,
                                                            parent.CurrentLocation.Location, position.Rotation);
  } else {
    // Records the child's present height anew, so that the next line gives it back unchanged. If a
    // wall grows from 2500 to 2700, its origin rises from 1250 to 1350; for a child at 900, Z goes
    // from -350 to -450, and it stays at 900.
    if (!parent.CarriesChildren) placement->RelativeLocation.Z = position.Location.Z - parent.CurrentOrigin.Z;
    position.Location = parent.CurrentOrigin + RotateAround(placement->RelativeLocation, Float3::UnitZ(), rotation);
  }
}

void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent) {
  const Angle rotation = parent.CurrentLocation.Rotation;
  if (auto* aperture = dynamic_cast<ApertureBindingChild*>(&child)) {
    // Only the angle is recorded for an opening; its place along the face and its mounting height
    // stay as they were.
    aperture->RelativeAngle = ApertureExtensions::TopViewGetAngle(*aperture->Item) - rotation;
  } else if (RectangularObjectPlacement* placement = GetPlacement(child)) {
    const BoxObjectPositionInfo& position = PositionOf(child);
    placement->RelativeAngle = position.Rotation - rotation;
    // Turned back by the parent's rotation, so the offset is in the parent's own axes. With a
    // parent turned by 180°, an offset of (300, 0) is stored as (-300, 0).
    placement->RelativeLocation = RotateAround(position.Location - parent.CurrentOrigin, Float3::UnitZ(), -rotation);
  }
}

void RestoreStoredPlace(ApertureBindingChild& opening, const BindingUpdateInfo& parent) {
  UpdateBinding(opening, parent);
  Aperture& aperture = *opening.Item;
  const Ref<ConstructionFace> face = BindingHelper::GetSideOfHost(*opening.Aperturable, aperture).ConstructionFace;
  if (!face || face->Area.IsEmpty()) return;
  Distance2 place(opening.RelativeDistance.X, aperture.MountingHeight);
  // Set first, so that GetPlaceInHost below works from the values of the file, and the difference
  // shows how far the stored frame is from them.
  BindingHelper::SetPlaceInFace(opening, place);

  const CoordinateSpace2d& plane = *face->CoordinateSpace;
  const CoordinateSpace2d& frame = aperture.FrontHalfCoordinateSpace();
  const bool isInPlaneOfFace = frame.Normal.EpsilonEquals(-plane.Normal, 0.001f);
  if (!isInPlaneOfFace) return;  // such a frame doesn't tell a place in the face
  const Float2 stored = plane.Project(frame.OriginNative);
  const Float2 difference = stored - GetOrigin(BindingHelper::GetPlaceInHost(opening, *face), *face);
  const Geom2D::Rectangle2D bounds = face->Area.GetBounds();
  // Each axis is corrected on its own, by the reverse of GetOrigin. A stored y of 400 with MaxY
  // 2500 and a height of 1200 gives a mounting height of 900. Smaller differences leave the
  // recorded value as it is.
  if (std::abs(difference.X) > Tolerances::Touching) place.X = Distance::FromMM(stored.X - float(bounds.MinX()));
  if (std::abs(difference.Y) > Tolerances::Touching)
    place.Y = Distance::FromMM(float(bounds.MaxY()) - stored.Y) - aperture.Scale.Z;
  BindingHelper::SetPlaceInFace(opening, place);
}

}  // namespace tessor
