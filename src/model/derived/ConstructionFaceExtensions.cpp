/*
 * Traces a face back to the room element it belongs to, and bounds its outline with a rectangle in
 * the face's own plane.
 */
#include "geometry/shapes/tools/RingTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"

namespace tessor {

namespace ConstructionFaceExtensions {

Ref<ModelObject> GetRoomElementTopLevelParent(const ConstructionFace& face) {
  const Ref<Construction> parent = face.Parent;
  if (const Ref<HalfAperture> half = As<HalfAperture>(parent)) {
    // An aperture is reported through its front half alone; a half that isn't its aperture's
    // FrontHalf, or has no aperture, yields a null reference, which callers have to expect.
    const Ref<Aperture> aperture = half->Aperture;
    return aperture && aperture->FrontHalf == half ? aperture : Ref<Aperture>();
  }
  if (As<Wall>(parent) || As<RoofBevel>(parent) || As<Mural>(parent) || As<Floor>(parent) || As<Ceiling>(parent))
    return parent;
  throw NotImplementedError("ConstructionFace does not have parent element");
}

std::vector<Distance2> GetFaceBackgroundBox(const ConstructionFace& face, double flatness) {
  const Geom2D::RingCollection rings = Geom2D::RingTools::ShapeToRings(face.Area, flatness);
  if (rings.empty()) return {};
  // The first ring alone is measured, so further pieces of the area don't widen the box.
  const auto box = BoundingBoxN<Float2>::FromPoints(rings.front().Points.ToZelcraftPointCollection());
  return Distance2::FromNativeArray(GetPolygon(box));
}

}  // namespace ConstructionFaceExtensions

}  // namespace tessor
