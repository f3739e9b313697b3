/*
 * Derives the box of an opening from its size and the plane of its front, and resizes it by
 * changing both. The plane's origin is the upper left front corner: DirectionX runs down,
 * DirectionY to the right and the normal to the back. GetCorners builds on this, and the centre
 * and the face planes come from its corners. The setters store the new size and, where the origin
 * isn't on the part that must stay in place, shift the front half through MoveFront.
 */
#include "model/derived/ApertureExtensions.h"

#include "model/derived/AperturableHelper.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"

namespace tessor::ApertureExtensions {
namespace {

// Shifts the front half without turning it. Its FrontFace and BackFace are both set again, so that
// they stay DepthInHost apart.
void MoveFront(Aperture& aperture, Float3 by) {
  const CoordinateSpace2d moved = ShiftCoordinatSpaceByDelta(aperture.FrontHalfCoordinateSpace(), by);
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(*aperture.FrontHalf, moved, aperture.DepthInHost());
}

}  // namespace

BlockCornerPoints GetCorners(Distance3 scale, const CoordinateSpace2d& space) {
  // The parts of scale don't match the plane's axes by name: X, the width, goes along DirectionY;
  // Y, the depth, along the normal; and Z, the height, along DirectionX.
  const Float3 right = space.DirectionY * scale.X.ToNativeUnits(), back = space.Normal * scale.Y.ToNativeUnits(),
               down = space.DirectionX * scale.Z.ToNativeUnits(), corner = space.OriginNative;
  return {.LeftBottomBack = corner + down + back,
          .LeftBottomFront = corner + down,
          .LeftTopBack = corner + back,
          .LeftTopFront = corner,
          .RightBottomBack = corner + right + down + back,
          .RightBottomFront = corner + right + down,
          .RightTopBack = corner + right + back,
          .RightTopFront = corner + right};
}

BlockCornerPoints GetCorners(const Aperture& aperture) {
  return GetCorners(aperture.Scale, aperture.FrontHalfCoordinateSpace());
}

BlockCoordinateSpaces GetSpacesInverted(const Aperture& aperture) {
  return BlockExtensions::GetSpacesInverted(GetCorners(aperture));
}

Float3 GetCenter(Distance3 scale, const CoordinateSpace2d& space) {
  const BlockCornerPoints corners = GetCorners(scale, space);
  return Float3::Lerp(corners.LeftTopFront, corners.RightBottomBack, 0.5f);
}

Float3 GetCenter(const Aperture& aperture) { return GetCenter(aperture.Scale, aperture.FrontHalfCoordinateSpace()); }

Angle TopViewGetAngle(const Aperture& aperture) {
  return Float3::UnitX().AngleTo(aperture.FrontHalfCoordinateSpace().DirectionY, Float3::UnitZ());
}

Distance2Rectangle GetFrontalWallBounds(const Aperture& aperture) { return {Distance2::Zero, aperture.Scale.XZ()}; }

CoordinateSpace2d ShiftCoordinatSpaceByDelta(const CoordinateSpace2d& space, Float3 delta) {
  return space.MoveTo(space.OriginNative + delta);
}

// The origin is on the left edge, so the plane needn't move. FullSize changes too, because it
// holds the size that the user wants and from which the opening is fitted into its host.
void SetScaleX(Aperture& aperture, Distance value) { aperture.Scale.X = aperture.FullSize.X = value; }

void SetScaleY(Aperture& aperture, Distance value) {
  // The growth has to be taken before Scale.Y is overwritten. From 200 to 300, the front moves 50
  // against the normal, and the back ends up 50 further the other way. FullSize has no depth to
  // update.
  const float growth = (value - aperture.Scale.Y).ToNativeUnits();
  aperture.Scale.Y = value;
  MoveFront(aperture, -aperture.FrontHalfCoordinateSpace().Normal * (growth / 2));
}

void SetScaleZ(Aperture& aperture, Distance value) {
  const float growth = (value - aperture.Scale.Z).ToNativeUnits();
  // FullSize.Y is the height, whereas Scale.Y is the depth.
  aperture.Scale.Z = aperture.FullSize.Y = value;
  // The origin is at the top, so the growth goes upwards: from 2000 to 2100 the origin rises by
  // 100 and the lower edge stays.
  MoveFront(aperture, -aperture.FrontHalfCoordinateSpace().DirectionX * growth);
}

void SetScale(Aperture& aperture, Distance3 scale) {
  SetScaleX(aperture, scale.X);
  SetScaleY(aperture, scale.Y);
  SetScaleZ(aperture, scale.Z);
}

}  // namespace tessor::ApertureExtensions
