/*
 * Turns the constructions of a room into scene objects that carry their model item, so that a hit
 * in the scene leads back to the model. Walls and roof slopes only get a collision shape here;
 * what is seen of them comes from their faces, which `BuildConstructionFace` builds region by
 * region. Floors and ceilings become slabs with a thickness, and apertures get their full
 * geometry. Materials of regions may arrive later, through the tokens that are returned to the
 * caller.
 */
#include "views/3d/presentation/Scene3DBuilder.h"

#include <algorithm>

#include "geometry/Convert.h"
#include "geometry/MeshBuilder.h"
#include "geometry/RenderGeometry.h"
#include "geometry/Ring.h"
#include "geometry/shapes/Polygon.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/CeilingHelper.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/3d/presentation/Aperture3dBuilder.h"
#include "views/3d/presentation/Face3dBuilder.h"
#include "views/3d/presentation/HiddenPart.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

using Face3dBuilder::ToMesh;
using Presentation::MaterialManager::GetDefaultMaterialForConstruction;

// A scene object that draws the mesh. It gets its own copy of the material, which can be changed while it is shown.
Ref<SceneObject> MakeVisible(const MaterialObject& piece) {
  const auto object = New<SceneObject>();
  object->AddComponent(New<GeometryFilterComponent>(piece.Mesh));
  object->AddComponent(New<GeometryRendererComponent>());
  object->AddComponent(New<MaterialComponent>(New<Material>(*piece.Material)));
  return object;
}

Ref<SceneObject> MakeObject(const IGeometry& geometry) {
  if (const auto* leaf = dynamic_cast<const MaterialObject*>(&geometry)) return MakeVisible(*leaf);
  const auto group = New<SceneObject>();
  // Geometry that is neither a leaf nor a group makes this cast throw `std::bad_cast`.
  for (const Ref<const IGeometry>& child : dynamic_cast<const GeometryGroup&>(geometry).Children)
    group->AddChild(MakeObject(*child));
  return group;
}

Ref<SceneObject> MakeCarrier(const Ref<CollisionComponent>& collision, const Ref<ModelObject>& item) {
  const auto object = New<SceneObject>();
  // Without a collision shape, the object still carries its item.
  if (collision) object->AddComponent(collision);
  object->AddComponent(New<ItemCarrierComponent>(item));
  return object;
}

Ref<SceneObject> MakeSlab(const TriangleMesh& mesh, const Ref<Construction>& construction) {
  const Ref<SceneObject> slab = Scene3DBuilder::TransformToSceneObjectHierarchy(
      MaterialObject(mesh, GetDefaultMaterialForConstruction(construction.get())), construction);
  // The renderers sit on objects below the carrier, so they have to be looked up through the
  // hierarchy.
  for (const auto& renderer : GetComponentsInChildren<GeometryRendererComponent>(*slab))
    renderer->SetReceiveShadows(false);
  return slab;
}

// The side walls of one outline and its cap, seen from inside.
TriangleMesh MakeCeilingPart(const Geom2D::Ring& ring, const CoordinateSpace2d& space, float thickness) {
  std::vector<Float2> outline;
  for (const Geom2D::Point2D& point : ring.Points) outline.push_back(Geom2D::Convert::Cast(point));
  outline = CeilingHelper::OptimizePolygon(std::move(outline));
  std::vector<Float3> sides = space.ToGlobalSpace(outline);
  // The side walls are extruded from the reversed outline, while the cap is built from the outline
  // in its own order.
  std::ranges::reverse(sides);
  // The sides rise along Z, and the cap is shifted against the direction of the face by the same
  // thickness to close them at the far end.
  return MeshBuilder::ExtrudePolygon(sides, Float3::UnitZ(), thickness)
      .Combine(ToMesh(Area(Geom2D::Polygon(outline)), Settings::DefaultAreaFlatness, space.Shift(-thickness)));
}

// The standard door with the order number "DIN_DOOR" is drawn larger than its opening: its frame overlaps the wall.
Ref<Aperture> EnlargeDinDoor(const Ref<Aperture>& aperture) {
  if (aperture->Data->Metadata->OrderNumber != "DIN_DOOR") return aperture;
  // Works on a clone, so the aperture in the model keeps its size.
  const Ref<Aperture> door = As<Aperture>(aperture->Clone());
  const Distance widening = Distance::FromMM(90);
  door->Scale = door->Scale + Distance3(widening, Distance::FromMM(10), Distance::Zero);
  const CoordinateSpace2d& space = aperture->FrontHalfCoordinateSpace();
  // The origin moves back by half the widening, 45 mm, so that the additional 90 mm are shared by
  // both sides.
  AperturableHelper::UpdateHalfApertureCoordinateSpaces(
      *door->FrontHalf, space.MoveTo(space.OriginNative - space.DirectionY * (widening / 2).ToMM()),
      door->DepthInHost());
  door->MountingDepth = aperture->DepthInHost() + Distance::FromMM(5.6f);
  return door;
}

}  // namespace

Ref<SceneObject> Scene3DBuilder::TransformToSceneObjectHierarchy(const IGeometry& geometry,
                                                                 Ref<ModelObject> datamodelItem,
                                                                 Ref<CollisionComponent> collision) {
  const Ref<SceneObject> top = MakeCarrier(collision, datamodelItem);
  // The geometry hangs below the carrier, not on it. `RoomLighting::FindMirrors` counts on this
  // layout: it reads the item from the top object and searches the materials beneath.
  top->AddChild(MakeObject(geometry));
  return top;
}

Ref<SceneObject> Scene3DBuilder::MakeWall(const Room& room, const Ref<Wall>& wall) {
  Distance height = room.WallHeight;
  const auto slopes = BindingExtensions::GetBoundChildren<RoofBevel>(*wall, room);
  // Under a slope the wall ends lower. With a wall height of 2500 mm and a distance of 1000 mm
  // from the top, the box is 1500 mm high and its middle is at 750 mm. If there are several
  // slopes, the first one decides.
  if (!slopes.empty()) height -= slopes.front()->DistanceFromWallTop;
  const Float3 center(WallExtensions::GetCenterInNativeUnits(*wall), height.ToMM() / 2);
  const Float3 size(WallExtensions::Length(*wall).ToMM(), wall->Thickness.ToMM(), height.ToMM());
  return MakeCarrier(
      New<OrientedBoundingBoxCollisionComponent>(OrientedBoundingBox(center, size, WallExtensions::Angle(*wall))),
      wall);
}

Ref<SceneObject> Scene3DBuilder::MakeRoofBevel(const Ref<RoofBevel>& roofBevel) {
  const ConstructionFace& front = *roofBevel->FrontFace;
  // The front face must already have its coordinate space; `value()` throws if it is missing.
  return MakeCarrier(
      New<HullCollisionComponent>(ToMesh(front.Area, Settings::Default3DAreaFlatness, front.CoordinateSpace.value())),
      roofBevel);
}

Ref<SceneObject> Scene3DBuilder::MakeFloor(const Room& room, const Ref<Floor>& floor) {
  const std::vector<Float2> outline = FloorExtensions::GetOuterFloorPolygon(room);
  // Without an outline there is nothing to extrude, but the floor still gets an object that
  // carries it.
  if (outline.empty()) return MakeCarrier({}, floor);
  const float thickness = Settings::DefaultWallThickness.ToMM();
  std::vector<TriangleMesh> parts;
  // The sides go down from the outline, and the face shifted by the same thickness closes them
  // from below.
  for (const LineSegment& side : PolygonTools::GetSegments(outline, true))
    parts.push_back(MeshBuilder::ExtrudeSegmentZDown(side, thickness));
  const ConstructionFace& face = *floor->Face;
  parts.push_back(ToMesh(face.Area, Settings::DefaultAreaFlatness, face.CoordinateSpace->Shift(-thickness)));
  // The parts are inverted together, so a new part has to be built with the same orientation as
  // the others.
  return MakeSlab(TriangleMesh::Combine(parts).Invert(), floor);
}

Ref<SceneObject> Scene3DBuilder::MakeCeiling(const Ref<Ceiling>& ceiling) {
  const ConstructionFace& face = *ceiling->Face;
  std::vector<TriangleMesh> parts;
  // An area can consist of several outlines, and each gets its own side walls and cap.
  for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRings(face.Area, Settings::DefaultAreaFlatness))
    parts.push_back(MakeCeilingPart(ring, *face.CoordinateSpace, Settings::DefaultWallThickness.ToMM()));
  return MakeSlab(TriangleMesh::Combine(parts).Invert(), ceiling);
}

Ref<SceneObject> Scene3DBuilder::MakeAperture(const Ref<Aperture>& aperture) {
  const Ref<Aperture> drawn = EnlargeDinDoor(aperture);
  const CoordinateSpace2d& space = drawn->FrontHalfCoordinateSpace();
  const OrientedBoundingBox box(ApertureExtensions::GetCenter(*drawn), drawn->Scale.ToMM(),
                                Float3::UnitZ().AngleTo(space.DirectionX, space.DirectionY), Angle(),
                                ApertureExtensions::TopViewGetAngle(*drawn));
  // Geometry and collision box follow the enlarged door, but the object carries the original
  // aperture. With the clone, a selection would lead to an item that is not in the room.
  return TransformToSceneObjectHierarchy(*Aperture3dBuilder::MakeAperture(*drawn), aperture,
                                         New<OrientedBoundingBoxCollisionComponent>(box));
}

std::vector<Ref<IDownloadToken>> Construction3DBuilder::BuildConstructionFace(
    const Room& room, const Ref<ConstructionFace>& face, SceneObject& parent, MaterialLoaderHelper& materialLoader,
    const std::function<void(const Ref<SceneObject>&)>& onLoad) {
  // Holds a copy of `onLoad`, because pieces can still arrive after this function has returned.
  // Each object is attached to its parent before it is reported.
  const auto add = [onLoad](SceneObject& to, const Ref<SceneObject>& object) {
    to.AddChild(object);
    onLoad(object);
  };
  const Ref<Construction> construction = face->Parent;
  const Ref<const Material> bare = GetDefaultMaterialForConstruction(construction.get());
  const CoordinateSpace2d& space = *face->CoordinateSpace;

  const Ref<SceneObject> faceObject = MakeCarrier({}, face);
  // The face is reported before it has any children; they are reported one by one as they are
  // added.
  add(parent, faceObject);
  // The overlapped part gets the bare material, as no region covers it, and it has no collision
  // shape.
  if (!face->OverlapArea.IsEmpty()) add(*faceObject, MakeVisible({MakeHiddenPart(*face, room), bare}));

  std::vector<Ref<IDownloadToken>> tokens;
  for (const Ref<SurfaceRegion>& region : ConstructionFaceExtensions::GetRegionsOfType<SurfaceRegion>(*face)) {
    // A region with nothing left of its area gets neither an object nor a download.
    if (region->FinalArea.IsEmpty()) continue;
    const Ref<SceneObject> regionObject =
        MakeCarrier(New<HullCollisionComponent>(Face3dBuilder::GenerateHullCollision(*region, space)), region);
    // The region's object carries the face as well, so a hit on it can be resolved to either of
    // them.
    regionObject->AddComponent(New<ItemCarrierComponent>(face));
    add(*faceObject, regionObject);
    // The captured reference keeps the region's object alive until its last piece has been
    // delivered.
    const auto show = [add, regionObject](const MaterialObject& piece) { add(*regionObject, MakeVisible(piece)); };
    for (auto& token : Face3dBuilder::BuildRegionGeometry(*region, {*face, bare, materialLoader}, show))
      tokens.push_back(std::move(token));
  }
  // The caller has to keep the tokens for as long as it wants pieces that are still downloading to
  // appear.
  return tokens;
}

}  // namespace tessor
