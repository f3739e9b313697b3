#pragma once
#include <utility>

#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/vectors/Angle.h"
#include "model/elements/KeyPoint.h"
#include "utility/Ref.h"

namespace tessor {

// The placement of an upright box: its centre, its turn about the vertical axis and its size.
struct BoxObjectPositionInfo {
  Distance3 Location;
  Angle Rotation;
  Distance3 Scale{Distance::FromCM(10), Distance::FromCM(10), Distance::FromCM(10)};

  bool operator==(const BoxObjectPositionInfo&) const = default;

  // These resize the box along its own axes. Its sides towards negative X, negative Y and the floor stay in place.
  void SetScaleX(Distance value);
  void SetScaleY(Distance value);
  void SetScaleZ(Distance value);
  void SetScale(Distance3 value);
};

struct IBoxPositionedItem {
  virtual ~IBoxPositionedItem() = default;
  // Position is held by Ref, since a command gives the item a new record and keeps the old one for undo.
  Ref<BoxObjectPositionInfo> Position = New<BoxObjectPositionInfo>();
};

namespace BoxObjectPositionInfoExtensions {

// A side of the box seen from above. Its top is the side towards its negative Y.
enum class Side { None = 0, Top = 1, Bottom = 2, Left = 3, Right = 4 };

// A point of the box seen from above; the multipliers count half sizes from the centre along the box's own axes.
Distance2 Get2DKeyPointLocation(const BoxObjectPositionInfo& info, KeyPoint point);
Distance2 Get2DKeyPointLocation(const BoxObjectPositionInfo& info, Float2 multipliers);

// Not used by the planner:
// These raise an ArgumentOutOfRangeError for Side::None.
std::pair<KeyPoint, KeyPoint> GetKeyPoints(Side side);  // the two ends of the side, clockwise
Side GetOppositeSide(Side side);
Side GetNextClockwiseSide(Side side);
Side GetPreviousClockwiseSide(Side side);
// Top at 0°, Right at 90°, Bottom at 180° and Left at 270°, each within epsilon; Side::None for any other angle.
Side GetSideFromAngle(Angle angle, Angle epsilon);
// These convert only the Location to and from a matrix; the Rotation is ignored.
void SetPositionFromTransform(BoxObjectPositionInfo& info, const Float4x4& transform);
Float4x4 GetTransformFromPosition(const BoxObjectPositionInfo& info);
// The side towards the box's positive Y as a plane, moved into the box by depthOffset: x runs along the side, y up, and
// the origin is the lower corner at the box's negative X.
CoordinateSpace2d GetCoordinateSpace2D(const BoxObjectPositionInfo& info, Distance depthOffset);

}  // namespace BoxObjectPositionInfoExtensions

}  // namespace tessor
