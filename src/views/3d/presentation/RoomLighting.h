#pragma once
#include <optional>
#include <span>
#include <vector>

#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float3.h"
#include "utility/Ref.h"

namespace tessor {

class LightComponent;
class ReflectionProbeComponent;
class SceneObject;
class SimpleDrawingLayer3D;
struct Room;
struct RoomObject;

// The light in the room, and the reflection probes for its mirrors: one probe in each wing (a nearly convex part of the
// floor, such as one leg of an L), and one for whatever lies in no wing or reaches out of it.
class RoomLighting {
 public:
  explicit RoomLighting(SimpleDrawingLayer3D& layer);

  void Rebuild(const Room& room);  // call after the walls or the floor have changed
  // Has the probes rendered again after the room's look has changed, from places where no furniture blocks their view.
  void UpdateReflections(const Room& room);
  // Replaces all reflection probes by one for the whole room and, if it has several wings, one for each of them.
  void CreateReflectionProbes(const Room& room, const std::vector<BoundingBoxN<Float2>>& wings);
  // Gives the object's mirrors the reflection probe of the part of the room in which it stands, once there are probes.
  void UpdateMirrorMaterials(SceneObject& object, const RoomObject& roomObject);

  // Moves a point that lies outside the room, or too close to a wall, into the room by the thickness of the nearest
  // wall. Empty if the point can stay where it is.
  static std::optional<Float2> TryPlacePointInsideRoom(const Room& room, const Float2& point);

 private:
  struct Probe {
    Ref<SceneObject> Object;
    Ref<ReflectionProbeComponent> Component;
    BoundingBoxN<Float3> Box;  // the space that the probe covers, in room coordinates
    Float3 Middle;             // where the probe stands if there is no furniture
  };
  const Probe& FindProbe(const RoomObject& object) const;  // whose picture the object's mirrors show
  std::vector<Ref<RoomObject>> FindMirrors() const;
  Float3 GetBestPlace(const Probe& probe, std::span<const Ref<RoomObject>> mirrors) const;
  static Probe MakeProbe(const Float3& middle, const BoundingBoxN<Float3>& box, int importance);

  SimpleDrawingLayer3D& _layer;
  Ref<SceneObject> _light;
  std::vector<Probe> _probes;  // the probe of the whole room comes first
};

}  // namespace tessor
