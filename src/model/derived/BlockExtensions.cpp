/*
 * Turns a box's position, size and rotation into its eight corners, and the corners into the
 * planes of its six faces. The two sets of planes differ in the order of their axes: x cross y
 * points out of the box in GetSpaces and into it in GetSpacesInverted. Code that takes planes from
 * one set therefore can't switch to the other without turning its coordinates and the side it
 * faces.
 */
#include "model/derived/BlockExtensions.h"

#include "math/vectors/Float3Extensions.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor::BlockExtensions {

BlockCornerPoints GetCorners(const BoxObjectPositionInfo& position) {
  const Float3 center = position.Location.ToNativeUnits(), half = position.Scale.ToNativeUnits() / 2;
  // Corners of a box that reaches from -1 to 1 on each axis; multiplied by half the size they
  // become offsets from the centre. For a size of (1000, 600, 800), LeftBottomFront becomes (-500,
  // 300, -400).
  BlockCornerPoints corners{.LeftBottomBack = {-1, -1, -1},
                            .LeftBottomFront = {-1, 1, -1},
                            .LeftTopBack = {-1, -1, 1},
                            .LeftTopFront = {-1, 1, 1},
                            .RightBottomBack = {1, -1, -1},
                            .RightBottomFront = {1, 1, -1},
                            .RightTopBack = {1, -1, 1},
                            .RightTopFront = {1, 1, 1}};
  // The scaling has to come before the rotation, or a turned box would be skewed instead of
  // keeping its right angles.
  corners.Transform(
      [&](Float3 unit) { return center + RotateAround(half * unit, Float3::UnitZ(), position.Rotation); });
  return corners;
}

BlockCoordinateSpaces GetSpaces(const BlockCornerPoints& c) {
  const auto plane = CoordinateSpace2d::FromPoints;  // takes the origin, a point along x and a point along y
  return {.Back = plane(c.RightTopBack, c.LeftTopBack, c.RightBottomBack),
          .Bottom = plane(c.LeftBottomFront, c.RightBottomFront, c.LeftBottomBack),
          .Front = plane(c.LeftTopFront, c.RightTopFront, c.LeftBottomFront),
          .Left = plane(c.LeftTopBack, c.LeftTopFront, c.LeftBottomBack),
          .Right = plane(c.RightTopFront, c.RightTopBack, c.RightBottomFront),
          .Top = plane(c.LeftTopBack, c.RightTopBack, c.LeftTopFront)};
}

// The front plane starts at LeftTopFront with x down and y to the right, which matches the plane
// of an aperture's front. On the left and right sides y still runs down.
BlockCoordinateSpaces GetSpacesInverted(const BlockCornerPoints& c) {
  const auto plane = CoordinateSpace2d::FromPoints;
  return {.Back = plane(c.RightTopBack, c.RightBottomBack, c.LeftTopBack),
          .Bottom = plane(c.LeftBottomBack, c.RightBottomBack, c.LeftBottomFront),
          .Front = plane(c.LeftTopFront, c.LeftBottomFront, c.RightTopFront),
          .Left = plane(c.LeftTopFront, c.LeftTopBack, c.LeftBottomFront),
          .Right = plane(c.RightTopBack, c.RightTopFront, c.RightBottomBack),
          .Top = plane(c.LeftTopFront, c.RightTopFront, c.LeftTopBack)};
}

BoundingBoxN<Float3> GetBoundingBox(const BoxObjectPositionInfo& position) {
  const BlockCornerPoints corners = GetCorners(position);
  // For a box of 1000 by 1000 turned by 45 degrees, these two corners lie on one line parallel to
  // an axis, so the bounds have no width across it.
  return {corners.LeftBottomBack, corners.RightTopFront};
}

}  // namespace tessor::BlockExtensions
