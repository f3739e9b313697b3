#pragma once
#include "math/measurements/Distance2.h"
#include "math/primitives/LineSegment.h"

namespace tessor {

// A straight piece of a plan between two points.
struct Segment {
  Distance2 End, Start;

  Segment() = default;
  Segment(Distance2 start, Distance2 end) : End(end), Start(start) {}

  bool operator==(const Segment&) const = default;

  // A unit vector, or zero for a segment without a length.
  Float2 Direction() const { return Start.DirectionTo(End); }
  Distance Length() const { return Start.DistanceTo(End); }
  LineSegment ToNative() const { return {Start.ToNativeUnits(), End.ToNativeUnits()}; }

  Distance DistanceTo(Distance2 point) const {
    return Distance::FromNativeUnits(ToNative().DistanceTo(point.ToNativeUnits()));
  }
  Distance DistanceTo(const Segment& other) const {
    return Distance::FromNativeUnits(ToNative().DistanceTo(other.ToNative()));
  }
};

}  // namespace tessor
