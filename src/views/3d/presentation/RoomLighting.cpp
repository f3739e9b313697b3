/*
 * Places one light and a set of reflection probes in the room, and tells mirrors which probe to
 * use. `Rebuild` makes the light anew and splits the floor into wings, from which
 * `CreateReflectionProbes` makes the probes. `UpdateReflections` then moves them: towards the
 * mirrors they serve, back into the room if need be, and away from furniture. New probes are new
 * scene objects and the mirrors' materials are not touched along with them, so
 * `UpdateMirrorMaterials` has to be called again for the mirrors afterwards.
 */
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
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/3d/DrawingLayers3D.h"
#include "views/3d/presentation/ConcaveRoomPartitioner.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

constexpr float LightAboveCenter = 500;  // mm

Ref<SceneObject> MakeObjectAt(const Float3& location) {
  GeometryTransform transform;
  transform.Position = location;
  const auto object = New<SceneObject>();
  object->SetTransform(transform);
  return object;
}

float ThicknessOfWallAt(const LineSegment& side, const Room& room) {
  // A side of the outline belongs to a wall only if both ends match exactly and in the same order.
  // Any other side gets the default thickness.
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

OrientedBoundingBox BoxOf(const IBoxPositionedItem& item) {
  return {item.Position->Location.ToMM(), item.Position->Scale.ToMM(), item.Position->Rotation};
}

// What can stand in the way of a reflection probe.
struct Obstacles {
  explicit Obstacles(const Room& room)
      : Outline(FloorExtensions::GetInnerFloorPolygon(room)), Walls(PolygonTools::GetSegments(Outline, true)) {
    for (const Ref<Mural>& mural : room.Murals) Furniture.push_back(BoxOf(*mural));
    for (const Ref<RoomObject>& object : room.Objects) Furniture.push_back(BoxOf(*object));
  }

  // `Outline` must stay declared before `Walls`: members are initialized in this order, and
  // `Walls` is computed from it.
  std::vector<Float2> Outline;
  std::vector<LineSegment> Walls;
  std::vector<OrientedBoundingBox> Furniture;
};

// How far the point is from the box; zero within it.
float GetDistance(const OrientedBoundingBox& box, const Float3& point) {
  Float3 beyond;
  for (int i = 0; i < 3; ++i) {
    // Along each axis of the box, only what exceeds half its size counts. A point 700 mm from the
    // middle of a box 1000 mm wide is 200 mm beyond it; with 150 mm beyond on a second axis, the
    // distance is 250 mm.
    const float along = std::abs(Float3::Dot(point - box.Center, box.Axis[size_t(i)]));
    beyond += box.Axis[size_t(i)] * std::max(along - box.Scale[i] / 2, 0.0f);
  }
  return beyond.Length();
}

// A place for a reflection probe that should stand at `wanted`. What stands right beside a probe would fill its picture
// and hide the rest of the room, so the probe steps aside, but no farther than it gains by that.
Float3 FindPlaceAwayFrom(const Obstacles& obstacles, const Float3& wanted) {
  constexpr float FarEnough = 300, Step = 100, LongestWay = 1000, FromWalls = 100;  // mm
  std::vector<OrientedBoundingBox> near;
  std::ranges::copy_if(obstacles.Furniture, std::back_inserter(near), [&](const OrientedBoundingBox& box) {
    return GetDistance(box, wanted) < LongestWay + FarEnough;
  });
  // Clearance counts up to 300 mm, and each 4 mm of way cost 1. From a wanted place inside a
  // cupboard, rated 0, a place 400 mm aside with full clearance is rated 300 - 100 = 200. A way of
  // 1200 mm or more can therefore never pay.
  const auto rate = [&](const Float3& place) {
    float free = FarEnough;
    for (const OrientedBoundingBox& box : near) free = std::min(free, GetDistance(box, place));
    return free - place.DistanceTo(wanted) / 4;
  };

  Float3 best = wanted;
  float bestRating = rate(wanted);
  // The exact comparison works because `free` keeps its initial value when nothing is closer, and
  // the way is zero here.
  if (bestRating == FarEnough) return best;
  const auto isInRoom = [&](const Float2& place) {
    const auto isNear = [&](const LineSegment& wall) { return wall.DistanceTo(place) < FromWalls; };
    return PolygonTools::ContainsPoint(obstacles.Outline, place) && std::ranges::none_of(obstacles.Walls, isNear);
  };
  // Tries a grid of 21 by 21 places around the wanted one, all at the same height.
  for (float x = -LongestWay; x <= LongestWay; x += Step) {
    for (float y = -LongestWay; y <= LongestWay; y += Step) {
      const Float3 place = wanted + Float3(x, y, 0);
      const float rating = rate(place);
      // The rating is tested first, so the outline and walls are only searched for places that
      // would be an improvement. With equal ratings, the earlier place is kept.
      if (rating <= bestRating || !isInRoom(place.XY())) continue;
      best = place;
      bestRating = rating;
    }
  }
  return best;
}

bool IsMirror(const MaterialComponent& component) {
  return component.Material()->String["preset"] == Settings::SanitaryMirrorMaterialPresetName;
}

}  // namespace

std::optional<Float2> RoomLighting::TryPlacePointInsideRoom(const Room& room, const Float2& point) {
  const std::vector<Float2> outline = FloorExtensions::GetInnerFloorPolygon(room);
  const std::vector<LineSegment> sides = PolygonTools::GetSegments(outline, true);
  const auto nearest = std::ranges::min_element(
      sides, std::less(), [&](const LineSegment& side) { return side.DistanceToLineSegmentSquared(point); });
  // A room without an outline has no sides, and the point stays where it is.
  if (nearest == sides.end()) return std::nullopt;

  const float thickness = ThicknessOfWallAt(*nearest, room);
  const Float2 onWall = nearest->GetNearestPointOnLineSegment(point);
  // From outside, the direction to the wall also leads on into the room. A point 400 mm outside a
  // wall 100 mm thick ends up 100 mm inside the outline.
  if (!PolygonTools::ContainsPoint(outline, point)) return onWall + DirectionTo(point, onWall) * thickness;
  if (nearest->DistanceTo(point) >= thickness) return std::nullopt;
  // From inside, the direction to the wall would lead out, so the side's own direction is used.
  // This relies on the outline running so that the room lies clockwise of each side.
  return onWall + DirectionTo(nearest->Start, nearest->End).CwOrt() * thickness;
}

RoomLighting::RoomLighting(SimpleDrawingLayer3D& layer) : _layer(layer) {}

RoomLighting::Probe RoomLighting::MakeProbe(const Float3& middle, const BoundingBoxN<Float3>& box, int importance) {
  const Probe probe{MakeObjectAt(middle), New<ReflectionProbeComponent>(), box, middle};
  const Float3 halfSize = box.GetDimensions() / 2;
  probe.Component->SetProbeType(ReflectionProbeType::Environment);
  // The box is relative to the probe, so it is given as half sizes around zero.
  // `UpdateReflections` later makes up for the probe not standing in its middle.
  probe.Component->SetReflectionProbeBox({-halfSize, halfSize});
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
}

void RoomLighting::CreateReflectionProbes(const Room& room, const std::vector<BoundingBoxN<Float2>>& wings) {
  // The old probes have to leave the layer before the list is overwritten, as it is what refers to
  // them.
  for (const Probe& probe : _probes) _layer.RemoveItem(probe.Object);
  const Float3 middle = RoomExtensions::GetTopViewRoomCentroid(room).ToMM();
  const auto bounds = Geom2D::Convert::ToBoundingBox(room.Floor->Face->Area.GetBounds());
  _probes = {MakeProbe(PlaceInsideRoom(middle, room), UpToTheWallTops(bounds, room), 1)};
  // A single wing would only repeat the probe of the whole room. The wings' probes get the higher
  // importance, since their boxes overlap the one of the whole room.
  if (wings.size() > 1) {
    for (const BoundingBoxN<Float2>& wing : wings) {
      const BoundingBoxN<Float3> box = UpToTheWallTops(wing, room);
      _probes.push_back(MakeProbe(box.GetCenter(), box, 2));
    }
  }
  // Done before the probes enter the layer, so that they are added at their final places.
  UpdateReflections(room);
  for (const Probe& probe : _probes) _layer.AddItem(probe.Object);
}

void RoomLighting::UpdateReflections(const Room& room) {
  const Obstacles obstacles(room);
  const std::vector<Ref<RoomObject>> mirrors = FindMirrors();
  for (const Probe& probe : _probes) {
    Float3 wanted = GetBestPlace(probe, mirrors);
    // The middle between mirrors in different wings can be outdoors.
    if (!PolygonTools::ContainsPoint(obstacles.Outline, wanted.XY())) wanted = PlaceInsideRoom(wanted, room);
    GeometryTransform transform;
    transform.Position = FindPlaceAwayFrom(obstacles, wanted);
    probe.Object->SetTransform(transform);
    // The offset keeps the covered box in place while the probe moves: with the middle of the box
    // at x = 2000 and the probe at 2300, it is -300.
    probe.Component->SetBoundingBoxOffset(probe.Box.GetCenter() - transform.Position);  // has the probe rendered again
  }
}

std::vector<Ref<RoomObject>> RoomLighting::FindMirrors() const {
  std::vector<Ref<RoomObject>> mirrors;
  for (const Ref<SceneObject>& object : _layer.Items()) {
    // Only top-level objects are considered, so an item is found once and not again through its
    // children.
    const auto item = object->Parent() ? Ref<RoomObject>() : GetCarriedItem<RoomObject>(*object);
    if (!item) continue;
    const auto materials = GetComponentsInChildren<MaterialComponent>(*object);
    if (std::ranges::any_of(materials, [](const auto& material) { return IsMirror(*material); }))
      mirrors.push_back(item);
  }
  return mirrors;
}

// A probe stands in the middle of the mirrors that show its picture, so that what is near lies in them where it should.
// Other glossy surfaces show it only faintly, whatever its place.
Float3 RoomLighting::GetBestPlace(const Probe& probe, std::span<const Ref<RoomObject>> mirrors) const {
  Float3 sum;
  float count = 0;
  for (const Ref<RoomObject>& mirror : mirrors) {
    // Compares addresses, so `probe` must be an element of `_probes` itself and not a copy.
    if (&FindProbe(*mirror) != &probe) continue;
    sum += mirror->Position->Location.ToMM();
    ++count;
  }
  return count == 0 ? probe.Middle : sum / count;
}

const RoomLighting::Probe& RoomLighting::FindProbe(const RoomObject& object) const {
  const Float3 location = object.Position->Location.ToMM();
  const Probe* found = &_probes.front();
  // The last box that contains the object wins. As the whole room comes first, a wing takes
  // precedence over it, and an object in no box at all falls back to the whole room. `_probes`
  // must not be empty.
  for (const Probe& probe : _probes)
    if (probe.Box.Contains(location)) found = &probe;
  return *found;
}

void RoomLighting::UpdateMirrorMaterials(SceneObject& object, const RoomObject& roomObject) {
  if (_probes.empty()) return;
  const std::string id = std::to_string(FindProbe(roomObject).Object->Id());
  for (const auto& component : GetComponentsInChildren<MaterialComponent>(object)) {
    if (!IsMirror(*component)) continue;
    // The material is changed in place, so it must belong to this object alone; one shared with
    // other objects would change their reflection too.
    component->Material()->String.Set("reflection_sceneobject_id", id);
    component->Touch();
  }
}

}  // namespace tessor
