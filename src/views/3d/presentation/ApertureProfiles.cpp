/*
 * Sweeps flat cross-sections into the meshes of frames and bars. A catalogue shape is first fitted
 * to its real size. Each frame side is then extruded along an edge of the box and cut at both ends
 * by planes through the outer and inner corners, so that neighbouring sides meet without overlap.
 * A doubled frame is two such frames, one behind the other.
 */
#include "views/3d/presentation/ApertureProfiles.h"

#include "geometry/Convert.h"
#include "geometry/ExtrudeMaker.h"
#include "geometry/shapes/AffineTransform.h"
#include "model/products/IndexedShape.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::ApertureProfiles {
namespace {

struct FrameSide {
  Float2 Start, End, InnerEnd, InnerStart;
};

TriangleMesh ConstructSide(const Area& profile, const FrameSide& side, const CoordinateSpace2d& plane) {
  const Float2 inwards = (side.End - side.Start).CcwOrt();
  // A side without length has no direction to extrude along, so it adds an empty mesh.
  if (inwards.Length() < 1e-5f) return {};
  const Float3 out = -plane.Normal, start = plane.ToGlobalSpace(side.Start), end = plane.ToGlobalSpace(side.End);
  // Each cutting plane runs through an outer corner, its inner corner and a point straight out
  // from the face. The 10 only has to differ from zero to span the plane.
  const Plane startMitre(start, plane.ToGlobalSpace(side.InnerStart), start + out * 10);
  const Plane endMitre(end, plane.ToGlobalSpace(side.InnerEnd), end + out * 10);
  return ExtrudeMaker({start, out, plane.ToGlobalSpaceNormal(inwards)}, endMitre, startMitre).Extrude(profile);
}

// Turns the profile by 180°, and moves it so that its bounds start at the origin.
Area TurnByHalf(const Area& profile) {
  // Negating both axes takes x from 10..40 to -40..-10, and adding the old maximum of 40 gives
  // 0..30.
  const Float2 end = Geom2D::Convert::ToBoundingBox(profile.GetBounds()).Maximum;
  return profile.Transform(AffineTransform::GetScaleInstance(-1, -1)).Translate(end.X, end.Y);
}

}  // namespace

Area FitProfileShape(float width, float height, const IndexedShape& profile) {
  const IndexedShape turned = profile.Rotate(Angle::FromDegrees(90));
  const auto bounds = BoundingBoxN<Float2>::FromPoints(turned.Coords);
  const Float2 size = bounds.GetDimensions();
  // The minimum goes to the origin before scaling, so the result starts at zero. A turned shape of
  // 40 by 80 fitted to 20 by 60 is scaled by 0.5 and 0.75. It needs an extent in both directions,
  // as its size is a divisor.
  return turned.Translate(-bounds.Minimum).Scale({width / size.X, height / size.Y}).GetArea();
}

TriangleMesh ConstructFrameExtrusion(const Area& profile, const BoundingBoxN<Float2>& box, float width,
                                     const CoordinateSpace2d& plane, bool hasBottom, bool reversed) {
  const Area swept = reversed ? TurnByHalf(profile) : profile;
  const Float2 low = box.Minimum, high = box.Maximum;
  // Without a bottom, the inner corners stay level with the lower edge, so the uprights end square
  // there instead of mitred.
  const Float2 innerLow = low + Float2(width, hasBottom ? width : 0), innerHigh = high - Float2(width);
  const Float2 bottomLeft = low, topLeft(low.X, high.Y), topRight = high, bottomRight(high.X, low.Y);
  const Float2 innerBottomLeft = innerLow, innerTopLeft(innerLow.X, innerHigh.Y), innerTopRight = innerHigh,
               innerBottomRight(innerHigh.X, innerLow.Y);
  // The sides follow one another round the box, so the same perpendicular points inwards for each.
  std::vector<FrameSide> sides{{bottomLeft, topLeft, innerTopLeft, innerBottomLeft},
                               {topLeft, topRight, innerTopRight, innerTopLeft},
                               {topRight, bottomRight, innerBottomRight, innerTopRight}};
  if (hasBottom) sides.push_back({bottomRight, bottomLeft, innerBottomLeft, innerBottomRight});

  return TriangleMesh::Combine(
      SelectArray(sides, [&](const FrameSide& side) { return ConstructSide(swept, side, plane); }));
}

TriangleMesh ConstructDoubledFrameGeometry(const IndexedShape& profile, const BoundingBoxN<Float2>& box, float width,
                                           float thickness, const CoordinateSpace2d& plane, bool hasBottom) {
  const Area whole = FitProfileShape(thickness, width, profile);
  const float half = thickness / 2;
  Area inner = whole, outer = whole;
  inner.Intersect(Area(half, 0, half, width));
  outer.Intersect(Area(0, 0, half, width));
  // With a thickness of 80, the inner half fills the depth from 40 back to 0 and the outer half
  // from 80 back to 40, because profiles extend against the normal.
  return ConstructFrameExtrusion(inner.Translate(-half, 0), box, width, plane.Shift(half), hasBottom)
      .Combine(ConstructFrameExtrusion(outer, box, width, plane.Shift(thickness), hasBottom));
}

TriangleMesh ConstructBar(const Area& profile, float length) {
  return ExtrudeMaker(CoordinateSpace2d::XYSpace(), 0, length).Extrude(profile);
}

}  // namespace tessor::ApertureProfiles
