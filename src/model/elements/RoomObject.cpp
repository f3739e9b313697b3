/*
 * Copies placed catalogue objects, finds their connection points and computes how catalogue
 * geometry is stretched, turned and moved into the room. A search by place projects the sockets'
 * world positions into a plane and takes the first one near the pin. A second pass over the same
 * list then finds the owner by the socket's address, which works only while objects don't share
 * points.
 */
#include "model/elements/RoomObject.h"

#include <algorithm>

#include "model/settings/Settings.h"

namespace tessor {

Ref<RoomObjectData> RoomObjectData::Clone() const {
  Ref<RoomObjectData> clone = New<RoomObjectData>(*this);
  // The copied list still refers to the original's points, so each is replaced by a new one.
  // Metadata stays shared.
  for (Ref<Punkt>& punkt : clone->Punkts) punkt = New<Punkt>(*punkt);
  return clone;
}

Ref<ITextureDescriptor> RoomObjectData::TopPreviewDescriptor() const {
  return New<RoomObjectTopPreviewTextureDescriptor>(Metadata->BrandID, Metadata->ObjectID);
}

Ref<IPickableItem> RoomObject::Clone() const {
  Ref<RoomObject> clone = New<RoomObject>(Data->Clone());
  clone->Position = New<BoxObjectPositionInfo>(*Position);
  return clone;
}

std::vector<Ref<Punkt>> RoomObjectDataExtensions::GetSockets(const RoomObjectData& data) {
  // Only the list is copied: its entries are the object's own points, so a caller can still look
  // up their owner by address.
  std::vector<Ref<Punkt>> sockets = data.Punkts;
  std::erase_if(sockets,
                [](const Ref<Punkt>& punkt) { return punkt->ConnectionPointType != Punkt::PunktType::Socket; });
  return sockets;
}

Ref<Punkt> RoomObjectDataExtensions::GetPin(const RoomObjectData& data) {
  const auto pin = std::ranges::find(data.Punkts, Punkt::PunktType::Pin,
                                     [](const Ref<Punkt>& punkt) { return punkt->ConnectionPointType; });
  return pin == data.Punkts.end() ? Ref<Punkt>() : *pin;
}

namespace RoomObjectExtensions {

Ref<RoomObject> GetRoomObjectWithSocket(const std::vector<Ref<RoomObject>>& objects, const Punkt& socket) {
  for (const Ref<RoomObject>& object : objects)
    for (const Ref<Punkt>& punkt : object->Data->Punkts)
      if (punkt.get() == &socket) return object;
  return {};
}

Ref<Punkt> GetSocketAtLocation(const std::vector<Ref<RoomObject>>& objects, Distance2 pinPositionInSpace,
                               const CoordinateSpace2d& space) {
  for (const Ref<RoomObject>& object : objects)
    for (const Ref<Punkt>& socket : RoomObjectDataExtensions::GetSockets(*object->Data)) {
      // Projection drops the distance along the plane's normal, so a socket in front of or behind
      // the pin matches too. Among several matches, the order of objects and then of their points
      // decides.
      const Float2 position = space.Project(PunktExtensions::GetWorldSocketPosition(*socket, *object));
      if (Distance2::FromNativeUnits(position).EpsilonEquals(pinPositionInSpace, Settings::SocketAttachEpsilon))
        return socket;
    }
  return {};
}

Ref<Punkt> GetSocketAtLocation(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                               const CoordinateSpace2d& space) {
  return GetSocketAtLocation(objects, space.Project(pinPosition), space);
}

Ref<RoomObject> GetRoomObjectWithSocketAtPosition(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                                                  const CoordinateSpace2d& space) {
  return TryGetRoomObjectAndSocketAtPosition(objects, pinPosition, space).Object;
}

SocketHit TryGetRoomObjectAndSocketAtPosition(const std::vector<Ref<RoomObject>>& objects, Distance3 pinPosition,
                                              const CoordinateSpace2d& space) {
  const Ref<Punkt> socket = GetSocketAtLocation(objects, pinPosition, space);
  return socket ? SocketHit{GetRoomObjectWithSocket(objects, *socket), socket} : SocketHit();
}

Float3 GetStretching(Distance3 catalogueSize, Distance3 size) {
  // An axis without a catalogue size keeps the factor 1, which avoids a division by zero.
  // Otherwise, 600 mm stretched to 900 mm gives 1.5.
  const auto stretch = [](float from, float to) { return from == 0 ? 1 : to / from; };
  return Float3::Map(stretch, catalogueSize.ToNativeUnits(), size.ToNativeUnits());
}

GeometryTransform GetRoomObjectTransform(const RoomObject& object) {
  const BoxObjectPositionInfo& position = *object.Position;
  GeometryTransform transform;
  transform.AngleZPlane = position.Rotation;
  transform.Position = position.Location.ToNativeUnits();
  // The position's Scale is a size in the room, while the transform needs a factor on the
  // catalogue geometry.
  transform.Scale = GetStretching(object.Data->Dimensions, position.Scale);
  return transform;
}

}  // namespace RoomObjectExtensions

}  // namespace tessor
