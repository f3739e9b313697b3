#pragma once
#include <array>

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

struct BoxObjectPositionInfo;

// The corners of a box, in mm. Front is its side towards its positive Y, and right the one towards its positive X.
struct BlockCornerPoints {
  Float3 LeftBottomBack, LeftBottomFront, LeftTopBack, LeftTopFront;
  Float3 RightBottomBack, RightBottomFront, RightTopBack, RightTopFront;

  std::array<Float3, 8> Enumerate() const {
    return {LeftBottomBack,  LeftBottomFront,  LeftTopBack,  LeftTopFront,
            RightBottomBack, RightBottomFront, RightTopBack, RightTopFront};
  }

  // Not used by the planner:
  // Replaces each corner by transform(corner).
  template <class Function>
  void Transform(Function transform) {
    for (Float3* corner : {&LeftBottomBack, &LeftBottomFront, &LeftTopBack, &LeftTopFront, &RightBottomBack,
                           &RightBottomFront, &RightTopBack, &RightTopFront})
      *corner = transform(*corner);
  }
};

// The planes of the six faces of a box.
struct BlockCoordinateSpaces {
  CoordinateSpace2d Back, Bottom, Front, Left, Right, Top;
};

namespace BlockExtensions {

// The planes of the faces as apertures use them: on the front and on the back x runs down and y level.
BlockCoordinateSpaces GetSpacesInverted(const BlockCornerPoints& corners);

// Not used by the planner:
BlockCornerPoints GetCorners(const BoxObjectPositionInfo& position);
// The planes of the faces as blocks use them: on the four sides x runs level and y down.
BlockCoordinateSpaces GetSpaces(const BlockCornerPoints& corners);
// The bounds of two opposite corners. They enclose the whole box only if it isn't rotated.
BoundingBoxN<Float3> GetBoundingBox(const BoxObjectPositionInfo& position);

}  // namespace BlockExtensions

}  // namespace tessor
