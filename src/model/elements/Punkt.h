#pragma once
#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4x4.h"

namespace tessor {

struct RoomObject;

// A connection point of a catalogue object, in mm from the smallest corner of the object's catalogue box. Held by
// Ref, since a socket is recognised by its identity.
struct Punkt {
  enum class PunktType { Pin = 0, Socket = 1, SnappingPoint = 2 };
  enum class ConnectionType { Armature = 0 };

  Float3 Location;
  Float3 OrtX;  // directions of the point's own axes
  Float3 OrtZ;
  PunktType ConnectionPointType = PunktType::Pin;
  int ConnectionId = 0;
  ConnectionType Type = ConnectionType::Armature;

  static bool IsSocketPinCompatible(const Punkt& socket, const Punkt& pin);
  // Turns and moves the object of the pin so that the pin's place and axes become those of the socket.
  static Float4x4 BuildTransform(const Punkt& pin, const Punkt& socket);

  // Where the centre of the pinned object, stretched from its catalogue size to `scale`, must be so that this pin
  // meets the socket.
  Distance3 GetPinToSocketLocation(Distance3 catalogueSize, Distance3 scale, Distance3 worldSocketPosition,
                                   Angle socketObjectRotation) const;
};

namespace PunktExtensions {
Float3 GetWorldSocketPosition(const Punkt& socket, const RoomObject& owner);
Float3 GetRelativeSocketPosition(const Punkt& socket, const RoomObject& owner);  // from the owner's centre
}  // namespace PunktExtensions

}  // namespace tessor
