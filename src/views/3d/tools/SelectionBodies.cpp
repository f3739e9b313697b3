#include "views/3d/tools/SelectionBodies.h"

#include "geometry/MeshBuilder.h"
#include "geometry/Ring.h"
#include "geometry/shapes/Polygon.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/vectors/VectorExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/settings/Settings.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor::SelectionBodies {
namespace {

constexpr float Margin = 50;  // mm by which a selection body is made larger than its element

std::vector<Float2> GetOutline(const ConstructionFace& face) {
  const auto rings = Geom2D::RingTools::ShapeToRings(face.Area, Settings::DefaultAreaFlatness);
  return rings.empty() ? std::vector<Float2>() : rings.front().Points.ToZelcraftPointCollection();
}

// Moves each corner outwards along both of its edges.
std::vector<Float2> PushOut(const std::vector<Float2>& outline) {
  std::vector<Float2> pushed;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Float2 previous = outline[(i + outline.size() - 1) % outline.size()];
    const Float2 next = outline[(i + 1) % outline.size()];
    pushed.push_back(outline[i] + (DirectionTo(previous, outline[i]) + DirectionTo(next, outline[i])) * Margin);
  }
  return pushed;
}

// A prism from the outline on the plane `front` to the same outline `depth` behind it.
TriangleMesh BuildPrism(const std::vector<Float2>& outline, const CoordinateSpace2d& front, float depth) {
  if (outline.size() < 3) return {};
  const Area area{Geom2D::Polygon(outline)};
  return MeshBuilder::ExtrudePolygon(front.ToGlobalSpace(outline), -front.Normal, depth)
      .Combine(Face3dBuilder::ToMesh(area, Settings::DefaultAreaFlatness, front))
      .Combine(Face3dBuilder::ToMesh(area, Settings::DefaultAreaFlatness, front.Shift(-depth)).Invert());
}

void AddOutlines(const Geom2D::RingCollection& rings, const CoordinateSpace2d& plane, const Float3& cameraLocation,
                 std::vector<TriangleMesh>& strips) {
  for (const Geom2D::Ring& ring : rings) {
    const std::vector<Float2> path = ring.Points.ToZelcraftPointCollection();
    strips.push_back(MeshBuilder::BuildStrokeOnPath(cameraLocation, path, plane));
    strips.push_back(MeshBuilder::BuildBorder(plane.ToGlobalSpace(path), cameraLocation, plane.Normal));
    AddOutlines(ring.InnerRings, plane, cameraLocation, strips);
  }
}

}  // namespace

TriangleMesh AroundPickBox(const SceneObject& object) {
  const auto collision = GetComponentOfType<OrientedBoundingBoxCollisionComponent>(object);
  if (!collision) return {};
  return MeshBuilder::BuildCuboid(
      GetGlobalLocationBoundingBox(collision->OBB(), GetGlobalTransformForObject(object)).GrowBy(Margin));
}

TriangleMesh Around(const CornerMural& mural) {
  const ConstructionFace& top = *mural.TopFace;
  if (!top.CoordinateSpace) return {};
  return BuildPrism(PushOut(GetOutline(top)), top.CoordinateSpace->Shift(Margin),
                    mural.Position->Scale.Z.ToMM() + 2 * Margin);
}

TriangleMesh Around(const RoofBevel& roofBevel) {
  const ConstructionFace& front = *roofBevel.FrontFace;
  if (!front.CoordinateSpace) return {};
  const float thickness = Settings::DefaultWallThickness.ToMM();
  return BuildPrism(GetOutline(front), front.CoordinateSpace->Shift(0.2f * thickness), 1.4f * thickness);
}

TriangleMesh OutlineOf(const SurfaceRegion& region, const CoordinateSpace2d& plane, const Float3& cameraLocation) {
  std::vector<TriangleMesh> strips;
  AddOutlines(Geom2D::RingTools::ShapeToRings(region.FinalArea, Settings::DefaultAreaFlatness), plane, cameraLocation,
              strips);
  return TriangleMesh::Combine(strips);
}

}  // namespace tessor::SelectionBodies
