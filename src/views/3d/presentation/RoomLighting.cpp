#include "views/3d/presentation/RoomLighting.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "geometry/Convert.h"
#include "geometry/Material.h"
#include "math/polygons/PolygonTools.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/3d/DrawingLayers3D.h"
#include "views/3d/presentation/ConcaveRoomPartitioner.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

constexpr float LightAboveCenter = 500;  // mm
// What stands within this distance of a probe, in mm, would fill its picture, and so colour every glossy surface.
constexpr float TooNearToMirror = 750;

Ref<SceneObject> MakeObjectAt(const Float3& location) {
  GeometryTransform transform;
  transform.Position = location;
  const auto object = New<SceneObject>();
  object->SetTransform(transform);
  return object;
}

float ThicknessOfWallAt(const LineSegment& side, const Room& room) {
  for (const Ref<Wall>& wall : room.Walls)
    if (wall->StartKnot->Location.ToMM() == side.Start && wall->EndKnot->Location.ToMM() == side.End)
      return wall->Thickness.ToMM();
  return Settings::DefaultWallThickness.ToMM();
}

Float3 PlaceInsideRoom(const Float3& point, const Room& room) {
  return Float3(RoomLighting::TryPlacePointInsideRoom(room, point.XY()).value_or(point.XY()), point.Z);
}

BoundingBoxN<Float3> UpToTheWallTops(const BoundingBoxN<Float2>& box, const Room& room) {
  return {Float3(box.Minimum, 0), Float3(box.Maximum, room.WallHeight.ToMM())};
}

// Whether the object can be left out of a picture of the room without leaving a hole in the room's walls.
bool IsLoose(const SceneObject& object, const Room& room) {
  const auto carrier = GetComponentOfType<ItemCarrierComponent>(object);
  if (!carrier) return false;
  const Ref<ModelObject>& item = carrier->DatamodelItem;
  return As<Mural>(item) || As<RoomObject>(item) ||
         (As<Aperture>(item) && BindingExtensions::GetParentOfType<Mural>(*item, room));
}

bool IsNear(const Float3& point, const OrientedBoundingBox& box) {
  const auto isWithin = [way = point - box.Center](const Float3& axis, float length) {
    return std::abs(Float3::Dot(way, axis)) < length / 2 + TooNearToMirror;
  };
  return isWithin(box.Axis[0], box.Scale.X) && isWithin(box.Axis[1], box.Scale.Y) && isWithin(box.Axis[2], box.Scale.Z);
}

}  // namespace

std::optional<Float2> RoomLighting::TryPlacePointInsideRoom(const Room& room, const Float2& point) {
  const std::vector<Float2> outline = FloorExtensions::GetInnerFloorPolygon(room);
  const std::vector<LineSegment> sides = PolygonTools::GetSegments(outline, true);
  const auto nearest = std::ranges::min_element(
      sides, std::less(), [&](const LineSegment& side) { return side.DistanceToLineSegmentSquared(point); });
  if (nearest == sides.end()) return std::nullopt;

  const float thickness = ThicknessOfWallAt(*nearest, room);
  const Float2 onWall = nearest->GetNearestPointOnLineSegment(point);
  if (!PolygonTools::ContainsPoint(outline, point)) return onWall + DirectionTo(point, onWall) * thickness;
  if (nearest->DistanceTo(point) >= thickness) return std::nullopt;
  return onWall + DirectionTo(nearest->Start, nearest->End).CwOrt() * thickness;
}

RoomLighting::RoomLighting(SimpleDrawingLayer3D& layer) : _layer(layer) {}

RoomLighting::Probe RoomLighting::MakeProbe(const Float3& location, const BoundingBoxN<Float3>& box, int importance) {
  const Probe probe{MakeObjectAt(location), New<ReflectionProbeComponent>(), box};
  const Float3 halfSize = box.GetDimensions() / 2;
  probe.Component->SetProbeType(ReflectionProbeType::Environment);
  probe.Component->SetReflectionProbeBox({-halfSize, halfSize});
  probe.Component->SetBoundingBoxOffset(box.GetCenter() - location);
  probe.Component->SetImportance(importance);
  probe.Object->AddComponent(probe.Component);
  return probe;
}

void RoomLighting::Rebuild(const Room& room) {
  if (_light) _layer.RemoveItem(_light);
  const Float3 middle = RoomExtensions::GetTopViewRoomCentroid(room).ToMM();
  _light = MakeObjectAt(PlaceInsideRoom(middle + Float3(0, 0, LightAboveCenter), room));
  _light->AddComponent(New<LightComponent>(RoomExtensions::GetTopViewWallBounds(room).GetMaxExtent().ToMM()));
  _layer.AddItem(_light);
  CreateReflectionProbes(room, ConcaveRoomPartitioner::BreakUpArea(room.Floor->Face->Area));
  UpdateReflections(room);
}

void RoomLighting::CreateReflectionProbes(const Room& room, const std::vector<BoundingBoxN<Float2>>& wings) {
  for (const Probe& probe : _probes) _layer.RemoveItem(probe.Object);
  const Float3 middle = RoomExtensions::GetTopViewRoomCentroid(room).ToMM();
  const auto bounds = Geom2D::Convert::ToBoundingBox(room.Floor->Face->Area.GetBounds());
  _probes = {MakeProbe(PlaceInsideRoom(middle, room), UpToTheWallTops(bounds, room), 1)};
  for (const BoundingBoxN<Float2>& wing : wings) {
    const BoundingBoxN<Float3> box = UpToTheWallTops(wing, room);
    _probes.push_back(MakeProbe(box.GetCenter(), box, 2));
  }
  for (const Probe& probe : _probes) _layer.AddItem(probe.Object);
}

void RoomLighting::UpdateReflections(const Room& room) {
  for (const Probe& probe : _probes) {
    const std::vector<std::int64_t> ignoredBefore = probe.Component->IgnoredObjects();
    for (const std::int64_t id : ignoredBefore) probe.Component->RemoveIgnoredObject(id);
  }
  for (const Ref<SceneObject>& object : _layer.Items()) {
    if (object->Parent()) continue;  // goes with its parent
    const auto collision = GetComponentOfType<OrientedBoundingBoxCollisionComponent>(*object);
    if (!collision || !IsLoose(*object, room)) continue;
    const auto box = GetGlobalLocationBoundingBox(collision->OBB(), GetGlobalTransformForObject(*object));
    for (const Probe& probe : _probes)
      if (IsNear(probe.Object->Transform().Position, box))
        for (const std::int64_t id : GetFlatHierarchyIds(*object)) probe.Component->AddIgnoredObject(id);
  }
  for (const Probe& probe : _probes) probe.Component->Touch();
}

void RoomLighting::UpdateMirrorMaterials(SceneObject& object, const RoomObject& roomObject) {
  if (_probes.empty()) return;
  const Float3 location = roomObject.Position->Location.ToMM();
  for (const auto& component : GetComponentsInChildren<MaterialComponent>(object)) {
    Material& material = *component->Material();
    if (material.String["preset"] != Settings::SanitaryMirrorMaterialPresetName) continue;
    const Probe* seen = &_probes.front();
    for (const Probe& probe : _probes)
      if (probe.Box.Contains(location)) seen = &probe;
    material.String.Set("reflection_sceneobject_id", std::to_string(seen->Object->Id()));
    component->Touch();
  }
}

}  // namespace tessor
