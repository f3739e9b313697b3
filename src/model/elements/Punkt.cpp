#include "model/elements/Punkt.h"

#include "math/vectors/Float3Extensions.h"
#include "model/elements/RoomObject.h"

namespace tessor {
namespace {

// The offset from the centre of an object to its connection point, once the object is stretched to `size` and rotated.
Float3 GetOffset(const Punkt& punkt, Distance3 catalogueSize, Distance3 size, Angle rotation) {
  const Float3 original = punkt.Location - catalogueSize.ToNativeUnits() / 2;
  const Float3 offset = original * RoomObjectExtensions::GetStretching(catalogueSize, size);
  return RotateAround(offset, Float3::UnitZ(), rotation);
}

// The transform from the connection point's own frame to the object's coordinates.
Float4x4 GetFrame(const Punkt& punkt) {
  const Float3 &x = punkt.OrtX, &z = punkt.OrtZ, y = Float3::Cross(x, z), &origin = punkt.Location;
  return {x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, origin.X, origin.Y, origin.Z, 1};
}

}  // namespace

bool Punkt::IsSocketPinCompatible(const Punkt& socket, const Punkt& pin) {
  return socket.OrtX == pin.OrtX && socket.OrtZ == pin.OrtZ;
}

Float4x4 Punkt::BuildTransform(const Punkt& pin, const Punkt& socket) {
  return GetFrame(pin).Invert() * GetFrame(socket);
}

Distance3 Punkt::GetPinToSocketLocation(Distance3 catalogueSize, Distance3 scale, Distance3 worldSocketPosition,
                                        Angle socketObjectRotation) const {
  return worldSocketPosition - Distance3::FromNativeUnits(GetOffset(*this, catalogueSize, scale, socketObjectRotation));
}

Float3 PunktExtensions::GetRelativeSocketPosition(const Punkt& socket, const RoomObject& owner) {
  return GetOffset(socket, owner.Data->Dimensions, owner.Position->Scale, owner.Position->Rotation);
}

Float3 PunktExtensions::GetWorldSocketPosition(const Punkt& socket, const RoomObject& owner) {
  return owner.Position->Location.ToNativeUnits() + GetRelativeSocketPosition(socket, owner);
}

}  // namespace tessor
