#include "commands/updates/BindingUpdaters.h"

#include "commands/updates/FaceRelations.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/ApertureBinding.h"
#include "model/room/Bindings.h"

namespace tessor {
namespace {

BindingUpdateInfo AtPoint(Distance3 point, Angle rotation = {}) { return {{point, rotation}, point}; }

BindingUpdateInfo GetInfo(const Wall& wall) {
  const float height = float(wall.FrontFace->Area.GetBounds().Height);
  const Float2 center = WallExtensions::GetCenterInNativeUnits(wall);
  const Distance3 size(WallExtensions::Length(wall), wall.Thickness, Distance::FromNativeUnits(height));
  return {{Distance3::FromNativeUnits({center, 0}), WallExtensions::Angle(wall), size},
          Distance3::FromNativeUnits({center, height / 2}),
          false};
}

BindingUpdateInfo GetInfo(const Mural& mural) {
  const BoxObjectPositionInfo& position = *mural.Position;
  return {position, {position.Location.XY(), position.Location.Z - position.Scale.Z / 2}};
}

// A point in the middle of the host's side along which the opening runs, as seen from above. GetAperturableData picks
// the host's face by it.
Float3 GetKeyPoint(const BoxObjectPositionInfo& host, Float2 direction, Float2 apertureOrigin) {
  const std::vector<Float2> corners = Distance2::ToMmArray(GetTopViewPolygon(host));
  LineSegment side;
  float least = std::numeric_limits<float>::infinity();
  for (size_t i = 0; i < corners.size(); i++) {
    const LineSegment edge(corners[i], corners[(i + 1) % corners.size()]);
    const bool runsAgainst = ((edge.End - edge.Start).Normalize() + direction).EpsilonEquals({}, 0.01f);
    const float distance = runsAgainst ? -1 : edge.DistanceTo(apertureOrigin);
    if (distance >= least) continue;
    side = edge;
    least = distance;
  }
  const Float3 center = host.Location.ToNativeUnits();
  const float reach = center.XY().DistanceTo(side.GetSegmentCenterPoint());
  return {center.XY() + Float2(-direction.Y, direction.X) * reach, center.Z};
}

void PlaceAperture(const ApertureBindingChild& child, const BindingUpdateInfo& parent) {
  Aperture& aperture = *child.Item;
  const CoordinateSpace2d present = aperture.FrontHalfCoordinateSpace();
  const Float3 direction =
      RotateAround(Float3::UnitX(), Float3::UnitZ(), parent.CurrentLocation.Rotation + child.RelativeAngle);
  const Float3 keyPoint = GetKeyPoint(parent.CurrentLocation, direction.XY(), present.OriginNative.XY());
  const AperturableData host = child.Aperturable->GetAperturableData(
      Distance3::FromNativeUnits(keyPoint), aperture.Scale.X, aperture.Scale.Z, aperture.MountingHeight);
  if (!host.ConstructionFace) throw InvalidOperationError("The host has no side for its opening.");

  const PlaceInHost place = BindingHelper::GetPlaceInHost(child, *host.ConstructionFace);
  const Distance2 fromStart(place.Along, aperture.MountingHeight - place.MountingHeight);  // the face's y runs down
  const Float3 origin = host.CoordinateSpace.ToGlobalSpace(host.PlaceableSegment.Start + fromStart.ToNativeUnits());
  const CoordinateSpace2d placement(origin, host.CoordinateSpace.DirectionY, host.CoordinateSpace.DirectionX);
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(*aperture.FrontHalf, placement, aperture.MountingDepth);
  aperture.Scale.Y = host.Thickness;
}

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
  if (const auto* socket = dynamic_cast<const RoomObjectSocketBindingParent*>(&parent)) {
    const Float3 location = PunktExtensions::GetWorldSocketPosition(*socket->Socket, *socket->RoomObject);
    return AtPoint(Distance3::FromNativeUnits(location), socket->RoomObject->Position->Rotation);
  }
  const Ref<ModelObject> item = parent.DataModelParent();
  if (const auto wall = As<Wall>(item)) return GetInfo(*wall);
  if (const auto mural = As<Mural>(item)) return GetInfo(*mural);
  if (const auto bevel = As<RoofBevel>(item)) return GetUpdateInfo(*bevel);
  if (const auto knot = As<WallKnot>(item)) return AtPoint({knot->Location, Distance::Zero});
  if (const auto object = As<RoomObject>(item)) return AtPoint(object->Position->Location, object->Position->Rotation);
  throw NotImplementedError("Binding parent is not implemented!");
}

RoofBevelBindingUpdateInfo GetUpdateInfo(const RoofBevel& bevel) {
  const CoordinateSpace2d& plane = bevel.FrontFace->CoordinateSpace.value();
  const Float3 along = plane.DirectionX, outwards(along.Y, -along.X, along.Z);
  const Float3 foot = plane.ToGlobalSpace({0, float(bevel.FrontFace->Area.GetBounds().MaxY())});
  const Float3 top(foot.XY() - outwards.XY().Normalize() * bevel.Depth().ToNativeUnits(), plane.OriginNative.Z);
  const Angle tilt = outwards.AngleTo(plane.DirectionY, along);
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
    position.Location = pinned->Pin->GetPinToSocketLocation(pinned->Item->Data->Dimensions, position.Scale,
                                                            parent.CurrentLocation.Location, position.Rotation);
  } else {
    if (!parent.CarriesChildren) placement->RelativeLocation.Z = position.Location.Z - parent.CurrentOrigin.Z;
    position.Location = parent.CurrentOrigin + RotateAround(placement->RelativeLocation, Float3::UnitZ(), rotation);
  }
}

void UpdateBinding(BindingChild& child, const BindingUpdateInfo& parent) {
  const Angle rotation = parent.CurrentLocation.Rotation;
  if (auto* aperture = dynamic_cast<ApertureBindingChild*>(&child)) {
    aperture->RelativeAngle = ApertureExtensions::TopViewGetAngle(*aperture->Item) - rotation;
  } else if (RectangularObjectPlacement* placement = GetPlacement(child)) {
    const BoxObjectPositionInfo& position = PositionOf(child);
    placement->RelativeAngle = position.Rotation - rotation;
    placement->RelativeLocation = RotateAround(position.Location - parent.CurrentOrigin, Float3::UnitZ(), -rotation);
  }
}

void KeepWindowsInPlace(const Room& room, const RoofBevel& bevel, const CoordinateSpace2d& oldPlane,
                        const Geom2D::Rectangle2D& oldBounds) {
  const CoordinateSpace2d& plane = bevel.FrontFace->CoordinateSpace.value();
  const bool isReversed = Float3::Dot(plane.DirectionX, oldPlane.DirectionX) < 0;
  // If the slope's wall was reversed, ReverseOutlineCommand has already corrected each window's RelativeDistance.
  if (isReversed) return;
  const Geom2D::Rectangle2D bounds = bevel.FrontFace->Area.GetBounds();
  for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(bevel, room)) {
    const Ref<ApertureBindingChild> window = As<ApertureBindingChild>(binding->Child);
    if (!window) continue;
    window->RelativeDistance.X += Distance::FromNativeUnits(float(oldBounds.MinX() - bounds.MinX()));
    // MountingHeight is corrected only if the plane is the same, so that another slope's cut moved the bounds. If this
    // slope's own plane changed, its windows keep their distance from its lower edge.
    if (plane == oldPlane)
      window->Item->MountingHeight += Distance::FromNativeUnits(float(bounds.MaxY() - oldBounds.MaxY()));
  }
}

void KeepStoredWindowsInPlace(const Room& room, const RoofBevel& bevel) {
  const ConstructionFace& face = *bevel.FrontFace;
  if (face.Area.IsEmpty()) return;
  const CoordinateSpace2d& plane = face.CoordinateSpace.value();
  const auto differ = [](Distance a, Distance b) { return std::abs((a - b).ToMM()) > FaceRelations::Touching; };
  for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(bevel, room)) {
    const Ref<ApertureBindingChild> window = As<ApertureBindingChild>(binding->Child);
    if (!window) continue;
    const CoordinateSpace2d& frame = window->Item->FrontHalfCoordinateSpace();
    // The oldest file formats store a roof window upright, not in the slope's plane, so its frame can't give its place.
    if (!frame.Normal.EpsilonEquals(-plane.Normal, 0.001f)) continue;
    const Distance along =
        plane.Project(frame.Origin).X - Distance::FromNativeUnits(float(face.Area.GetBounds().MinX()));
    const Distance sill = ApertureExtensions::GetMountingHeightFor(*window->Item, face);
    const PlaceInHost place = BindingHelper::GetPlaceInHost(*window, face);
    if (differ(along, place.Along)) window->RelativeDistance.X = along;
    if (differ(sill, place.MountingHeight)) window->Item->MountingHeight = sill;
  }
}

}  // namespace tessor
