/*
 * Builds the geometry of an opening from its tree of elements, as one group of parts in
 * millimetres. `PlaceOpening` gives the plane and the box of the whole opening, and `AddElements`
 * walks down the tree, placing each element within the box of its parent. The type of an element
 * picks the `Build` overload that makes its part. An element that yields no part still passes its
 * place on to its children.
 */
#include "views/3d/presentation/Aperture3dBuilder.h"

#include <algorithm>

#include "geometry/RenderGeometry.h"
#include "math/meshes/TriangleMeshBuilder.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/products/ApertureElements.h"
#include "model/services/OrvLogger.h"
#include "views/3d/presentation/ApertureProfiles.h"
#include "views/3d/presentation/TextureCoordinateBuilder.h"

namespace tessor {
namespace {

// An element's plane and its box in that plane. Seen from the side to which the opening opens, x is right and y is up.
struct Placement {
  CoordinateSpace2d Plane;
  BoundingBoxN<Float2> Box;
};

Placement PlaceOpening(const Aperture& aperture) {
  const CoordinateSpace2d& front = aperture.FrontHalfCoordinateSpace();
  const Float3 size = aperture.Scale.ToMM();
  // The front half's x direction runs down the opening and its y direction across it, so a step of
  // the height along x leads to the lower left corner.
  Float3 corner = front.OriginNative + front.DirectionX * size.Z, right = front.DirectionY;
  // Seen from the other side, left and right change places. For an opening 900 wide and 200 thick,
  // the corner moves 900 across and 200 along the normal, and `right` is reversed.
  if (aperture.OpeningDirection == OpeningDirections::Outside) {
    corner = corner + right * size.X + front.Normal * size.Y;
    right = -right;
  }
  return {CoordinateSpace2d(corner, right, -front.DirectionX).Shift(aperture.DepthInHost()),
          ApertureExtensions::GetFrontalWallBounds(aperture).ToNative()};
}

// Places an element within its parent. The layout is measured from the lower left corner or, if `isMirrored` (hinges on
// the right), from the upper right one.
Placement PlaceWithin(const Placement& parent, const ElementLayout& layout, float baseThickness, bool isMirrored) {
  const BoundingBoxN<Float2> space = parent.Box.ShrinkBy(layout.EdgeShiftAll.ToMM());
  // Adds a share of the parent's space to a fixed length: 50 percent of 1000 mm with -20 mm gives
  // 480 mm.
  const auto measure = [whole = space.GetDimensions()](float xPercent, float yPercent, Distance x, Distance y) {
    return Float2(whole.X * xPercent / 100 + x.ToMM(), whole.Y * yPercent / 100 + y.ToMM());
  };
  const Float2 size = measure(layout.WidthRel, layout.HeightRel, layout.WidthAbs, layout.HeightAbs);
  const Float2 shift = measure(layout.ShiftXRel, layout.ShiftYRel, layout.ShiftXAbs, layout.ShiftYAbs);
  Float2 corner = space.Minimum + shift;
  // In a space from 0 to 1000, a shift of 100 and a size of 300 give 100 to 400, or 600 to 900
  // when mirrored.
  if (isMirrored) {
    corner = space.Maximum - shift - size;
    // Keeps a tall element from starting below the space: with a height of 2000, a size of 2000
    // and a shift of 100, the corner would be at -100 and is raised to 0.
    corner.Y = std::max(corner.Y, space.Minimum.Y);
  }
  const float forward = layout.ShiftNormalRel * baseThickness / 100 + layout.ShiftNormalAbs.ToMM();
  return {parent.Plane.Shift(-forward), {corner, corner + size}};
}

// Whether the element is left out because it is meant for hinges on the other side. On a leaf that opens outwards, the
// handle changes sides.
bool IsForOtherHinges(const ConstructiveElement& element, const Aperture& aperture) {
  // An element without an orientation fits hinges on both sides.
  if (element.DestinationOrientation == TransformOrientation::Undefined) return false;
  bool isLeft = element.DestinationOrientation == TransformOrientation::Left;
  // A handle marked as left is thus used with right hinges if the opening opens outwards, and with
  // left hinges otherwise.
  if (dynamic_cast<const HandleElement*>(&element) && aperture.OpeningDirection == OpeningDirections::Outside)
    isLeft = !isLeft;
  return aperture.HingesDirection != (isLeft ? HingesDirections::Left : HingesDirections::Right);
}

Ref<const IGeometry> MakeTextured(const TriangleMesh& mesh, const Ref<const Material>& material) {
  constexpr float pictureSize = 1000;
  return New<MaterialObject>(TextureCoordinateBuilder::ApplyBoxMapping(mesh, pictureSize), material);
}

Ref<const IGeometry> Build(const DoubleSideFrameElement& frame, const Placement& place, const Aperture& aperture) {
  // The fixed width and the share of the opening's base width add up: 10 mm and 50 percent of 60
  // mm give 40 mm. The thickness works the same way.
  const Distance width = frame.FrameWidthAbs + aperture.Data->BaseWidth() * (frame.FrameWidthRel / 100);
  const Distance thickness = frame.FrameThicknessAbs + aperture.Data->BaseThickness() * (frame.FrameThicknessRel / 100);
  return MakeTextured(ApertureProfiles::ConstructDoubledFrameGeometry(frame.Profile, place.Box, width.ToMM(),
                                                                      thickness.ToMM(), place.Plane, frame.BottomFrame),
                      frame.InnerMaterial);
}

Ref<const IGeometry> Build(const RubberSealantElement& seal, const Placement& place, const Aperture&) {
  const float width = seal.Width.ToMM();
  const Area profile = ApertureProfiles::FitProfileShape(seal.Thickness.ToMM(), width, seal.Profile);
  // The seal goes without the texture mapping that frames, bars and panes get.
  return New<MaterialObject>(ApertureProfiles::ConstructFrameExtrusion(profile, place.Box, width, place.Plane, true),
                             seal.Material);
}

Ref<const IGeometry> Build(const SingleProfileElement& bar, const Placement& place, const Aperture& aperture) {
  const Distance3& opening = aperture.Scale;
  // The shares refer to the whole opening, not to the parent's box. In an opening 1200 mm wide,
  // 100 percent of the width and -100 mm give a bar of 1100 mm.
  const Distance length =
      opening.X * (bar.WidthRelative / 100) + opening.Z * (bar.HeightRelative / 100) + bar.LengthAbs;
  const Area profile =
      ApertureProfiles::FitProfileShape(bar.ProfileWidth.ToMM(), bar.ProfileThickness.ToMM(), bar.Profile);
  // The bar is turned about its own origin before it is moved to its place. Turning it afterwards
  // would swing it away from the corner.
  const TriangleMesh turned =
      ApertureProfiles::ConstructBar(profile, length.ToMM())
          .Transform(Float4x4::RotationX(-bar.Rotation.X) * Float4x4::RotationY(-bar.Rotation.Y) *
                     Float4x4::RotationZ(-bar.Rotation.Z))
          .Normalize();

  const CoordinateSpace2d& plane = place.Plane;
  const Distance up = opening.Z * (bar.ShiftZRelative / 100) + bar.ShiftZ;
  const Float3 corner = plane.ToGlobalSpace(place.Box.Minimum + Float2(0, up.ToMM()));
  // The bar was rotated with z up and y as the viewing direction; `toRoom` maps those axes onto the opening's plane.
  const auto toRoom = [&](const Float3& v) {
    return plane.DirectionX * v.X - plane.Normal * v.Y + plane.DirectionY * v.Z;
  };
  // Points are turned and moved to the corner, while directions are only turned.
  return MakeTextured(turned.Transform([&](const Float3& point) { return corner + toRoom(point); }, toRoom),
                      bar.Material);
}

void AddPane(TriangleMeshBuilder& builder, const Placement& place, float thickness) {
  const Float2 low = place.Box.Minimum, high = place.Box.Maximum;
  const CoordinateSpace2d& front = place.Plane;
  const CoordinateSpace2d back = front.Shift(-thickness);
  // The corners run from the lower left over the upper left and the upper right to the lower
  // right, and `f` and `b` share these indices for the two sides.
  const Float2 corners[] = {low, {low.X, high.Y}, high, {high.X, low.Y}};
  Float3 f[4], b[4];
  std::ranges::transform(corners, f, [&](const Float2& corner) { return front.ToGlobalSpace(corner); });
  std::ranges::transform(corners, b, [&](const Float2& corner) { return back.ToGlobalSpace(corner); });
  // The corners of all six rectangles run the same way round when seen from outside the pane. A
  // new order for one of them would make it face inwards.
  AddRectangle(builder, f[0], f[3], f[2], f[1]);
  AddRectangle(builder, b[0], b[1], b[2], b[3]);
  AddRectangle(builder, f[1], f[2], b[2], b[1]);
  AddRectangle(builder, f[0], b[0], b[3], f[3]);
  AddRectangle(builder, f[2], f[3], b[3], b[2]);
  AddRectangle(builder, f[1], b[1], b[0], f[0]);
}

Ref<const IGeometry> Build(const GlassElement& glass, Placement place, const Aperture&) {
  const float pane = glass.GlassThickness.ToMM();
  // Spreads what the panes leave of the total thickness over the gaps: three panes of 4 mm in 36
  // mm leave two gaps of 12 mm, so the panes start at 0, 16 and 32 mm. A single pane has no gap,
  // which also avoids a division by zero.
  const float gap = glass.GlassNumber > 1
                        ? (glass.Thickness.ToMM() - pane * float(glass.GlassNumber)) / float(glass.GlassNumber - 1)
                        : 0;
  TriangleMeshBuilder builder;
  for (int i = 0; i < glass.GlassNumber; ++i) {
    AddPane(builder, place, pane);
    place.Plane = place.Plane.Shift(-(gap + pane));
  }
  return MakeTextured(builder.BuildMesh(), glass.Material);
}

// The handle is fixed halfway up the right edge of its box.
Ref<const IGeometry> Build(const HandleElement& element, const Placement& place, const Aperture&) {
  const Ref<IApertureCatalogService>& catalogue = AperturesDatabase::Instance;
  const Ref<const HandleItem> handle = catalogue ? catalogue->GetHandle(element.HandleID) : Ref<const HandleItem>();
  // Without a catalogue, a known handle or a pin to fix it by, the result is null and
  // `AddElements` adds no part.
  if (!handle || !handle->Geometry.Pin) {
    OrvLogger::Warn("The catalogue has no handle " + std::to_string(element.HandleID) + " that can be fixed.");
    return {};
  }
  const IGeometry& geometry = *handle->Geometry.Geometry;
  const Punkt socket{.Location = place.Plane.ToGlobalSpace({place.Box.Maximum.X, place.Box.GetCenter().Y}),
                     .OrtX = place.Plane.DirectionX,
                     .OrtZ = -place.Plane.Normal};
  // The geometry is first moved so that the lowest corner of its bounding box lies at the origin.
  // The pin's position therefore counts from that corner.
  return GeometryExtensions::Transform(geometry,
                                       Float4x4::Translation(-GeometryExtensions::GetBoundingBox(geometry).Minimum) *
                                           Punkt::BuildTransform(*handle->Geometry.Pin, socket));
}

template <class... Kinds>
Ref<const IGeometry> BuildAsOneOf(const ConstructiveElement& element, const Placement& place,
                                  const Aperture& aperture) {
  Ref<const IGeometry> geometry;
  // The cast gives null for each kind that the element isn't, so only a matching `Build` runs. The
  // result stays null for an element of none of the kinds.
  const auto buildAs = [&](const auto* typed) {
    if (typed) geometry = Build(*typed, place, aperture);
  };
  (buildAs(dynamic_cast<const Kinds*>(&element)), ...);
  return geometry;
}

void AddElements(std::vector<Ref<const IGeometry>>& parts, const std::vector<Ref<ConstructiveElement>>& elements,
                 const Placement& parent, const Aperture& aperture) {
  for (const Ref<ConstructiveElement>& element : elements) {
    // Only elements at the top of the tree are mirrored. Their children are measured from the
    // lower left corner of a parent that already has its mirrored place.
    const bool isMirrored = !element->ParentElement && aperture.HingesDirection == HingesDirections::Right;
    const Placement place = PlaceWithin(parent, element->Layout, aperture.Data->BaseThickness().ToMM(), isMirrored);
    if (!IsForOtherHinges(*element, aperture)) {
      const auto part =
          BuildAsOneOf<DoubleSideFrameElement, RubberSealantElement, SingleProfileElement, GlassElement, HandleElement>(
              *element, place, aperture);
      if (part) parts.push_back(part);
    }
    // Children are visited even if their parent was left out, and each is checked for its own
    // hinges.
    AddElements(parts, element->ChildElements, place, aperture);
  }
}

}  // namespace

Ref<const IGeometry> Aperture3dBuilder::MakeAperture(const Aperture& aperture) {
  std::vector<Ref<const IGeometry>> parts;
  AddElements(parts, aperture.Data->Elements, PlaceOpening(aperture), aperture);
  return New<GeometryGroup>(std::move(parts));
}

}  // namespace tessor
