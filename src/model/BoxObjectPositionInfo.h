#pragma once
#include "math/measurements/Angle.h"
#include "math/measurements/Distance3.h"
#include "utility/Ref.h"

namespace tessor {

// The placement of an upright box: its centre, its turn about the vertical axis and its size.
struct BoxObjectPositionInfo {
  Distance3 Location;
  Angle Rotation;
  Distance3 Scale{Distance::FromCM(10), Distance::FromCM(10), Distance::FromCM(10)};

  bool operator==(const BoxObjectPositionInfo&) const = default;

  // Resize along the box's own axes. The sides towards its negative X, its negative Y and the floor stay in place.
  void SetScaleX(Distance value);
  void SetScaleY(Distance value);
  void SetScaleZ(Distance value);
  void SetScale(Distance3 value);
};

struct IBoxPositionedItem {
  virtual ~IBoxPositionedItem() = default;
  // Shared, since commands give an item a fresh record and keep the old one.
  Ref<BoxObjectPositionInfo> Position = New<BoxObjectPositionInfo>();
};

}  // namespace tessor
