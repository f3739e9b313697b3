#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "math/meshes/TriangleMesh.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/Intersect.h"
#include "math/primitives/OrientedBoundingBox.h"
#include "model/elements/ModelObject.h"
#include "utility/Ref.h"
#include "utility/WeakEvent.h"
#include "views/3d/scene/IComponent.h"

// The components that scene objects are made of. Every setter notifies the owning object, and through it the view.
namespace tessor {

class CameraComponent;
class CollisionComponent;
class GeometryFilterComponent;
class GeometryRendererComponent;
class ItemCarrierComponent;
class LightComponent;
class MaterialComponent;
class ReflectionProbeComponent;
class Camera;
struct GeometryTransform;
struct Material;

// A visitor over the kinds of components. Kinds that it doesn't override are ignored.
class IComponentVisitor {
 public:
  virtual ~IComponentVisitor() = default;
  virtual void Visit(GeometryFilterComponent&) {}
  virtual void Visit(CollisionComponent&) {}
  virtual void Visit(GeometryRendererComponent&) {}
  virtual void Visit(MaterialComponent&) {}
  virtual void Visit(ItemCarrierComponent&) {}
  virtual void Visit(CameraComponent&) {}
  virtual void Visit(LightComponent&) {}
  virtual void Visit(ReflectionProbeComponent&) {}
};
using ComponentVisitorBase = IComponentVisitor;

// Holds an object's mesh. A visible object has this component, a GeometryRendererComponent and a MaterialComponent.
class GeometryFilterComponent : public IComponent {
 public:
  explicit GeometryFilterComponent(TriangleMesh mesh) : _mesh(std::move(mesh)) {}
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  const TriangleMesh& Mesh() const { return _mesh; }
  void SetMesh(TriangleMesh value) { Set(_mesh, std::move(value)); }

 private:
  TriangleMesh _mesh;
};

class GeometryRendererComponent : public IComponent {
 public:
  enum class RenderingMode { Full = 0, None = 1, ShadowsOnly = 2, NoShadows = 3 };
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  void SetReceiveShadows(bool value) { SetIfNew(_receiveShadows, value); }
  RenderingMode Mode() const { return _mode; }
  void SetMode(RenderingMode value) { SetIfNew(_mode, value); }
  bool RenderWithReflection() const { return _renderWithReflection; }  // whether mirrors show the object
  void SetRenderWithReflection(bool value) { SetIfNew(_renderWithReflection, value); }

  // Not used by the planner:
  bool ReceiveShadows() const { return _receiveShadows; }

 private:
  bool _receiveShadows = true, _renderWithReflection = true;
  RenderingMode _mode = RenderingMode::Full;
};

class MaterialComponent : public IComponent {
 public:
  explicit MaterialComponent(Ref<tessor::Material> material) : _material(std::move(material)) {}
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  const Ref<tessor::Material>& Material() const { return _material; }
  void SetMaterial(Ref<tessor::Material> value) { Set(_material, std::move(value)); }

 private:
  Ref<tessor::Material> _material;
};

// The shape that the pointer hits.
class CollisionComponent : public IComponent {
 public:
  using RayHit = Intersect::RayHitResult<Float3>;
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  bool CollisionEnabled() const { return _collisionEnabled; }
  void SetCollisionEnabled(bool value) { Set(_collisionEnabled, value); }
  // The nearest hit, with its distance along the ray. `transform` is the object's place in the room.
  virtual std::optional<RayHit> TryGetRayIntersection(const GeometryTransform& transform,
                                                      const Ray<Float3>& ray) const = 0;

 private:
  bool _collisionEnabled = true;
};

// A collision shape made of triangles, which a ray hits only from their front. Of the object's rotations, only the one
// about z is applied to them.
class HullCollisionComponent : public CollisionComponent {
 public:
  explicit HullCollisionComponent(TriangleMesh mesh);
  std::optional<RayHit> TryGetRayIntersection(const GeometryTransform& transform,
                                              const Ray<Float3>& ray) const override;

  const TriangleMesh HullMesh;

 private:
  const BoundingBoxN<Float3> _bounds;
};

class OrientedBoundingBoxCollisionComponent : public CollisionComponent {
 public:
  explicit OrientedBoundingBoxCollisionComponent(const OrientedBoundingBox& obb) : _obb(obb) {}
  std::optional<RayHit> TryGetRayIntersection(const GeometryTransform& transform,
                                              const Ray<Float3>& ray) const override;

  const OrientedBoundingBox& OBB() const { return _obb; }

  // Not used by the planner:
  void SetOBB(const OrientedBoundingBox& value) { Set(_obb, value); }

 private:
  OrientedBoundingBox _obb;
};

// The element of the room that the object stands for.
class ItemCarrierComponent : public IComponent {
 public:
  explicit ItemCarrierComponent(Ref<ModelObject> datamodelItem) : DatamodelItem(std::move(datamodelItem)) {}
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  const Ref<ModelObject> DatamodelItem;
};

// Puts the camera into the scene. Every movement of the camera is reported as an update of this component.
class CameraComponent : public IComponent, public IWeakEventHandleOwner {
 public:
  explicit CameraComponent(Ref<tessor::Camera> camera);
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }
  WeakEventHandle& Handle() override { return _handle; }

  void SetCamera(Ref<tessor::Camera> value);

  // Not used by the planner:
  const Ref<tessor::Camera>& Camera() const { return _camera; }

 private:
  Ref<tessor::Camera> _camera;
  WeakEventHandle _handle;
};

class LightComponent : public IComponent {
 public:
  explicit LightComponent(float radius) : _radius(radius) {}
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  float Radius() const { return _radius; }

  // Not used by the planner:
  void SetRadius(float value) { Set(_radius, value); }

 private:
  float _radius;
};

enum class ReflectionProbeType { Realtime = 0, Environment = 1 };

// A reflection probe: it captures the surroundings that the mirrors within its box show.
class ReflectionProbeComponent : public IComponent {
 public:
  void Accept(IComponentVisitor& visitor) override { visitor.Visit(*this); }

  const BoundingBoxN<Float3>& ReflectionProbeBox() const { return _box; }
  void SetReflectionProbeBox(const BoundingBoxN<Float3>& value) { Set(_box, value); }
  const Float3& BoundingBoxOffset() const { return _boxOffset; }  // of the box's centre from the object
  void SetBoundingBoxOffset(const Float3& value) { Set(_boxOffset, value); }
  ReflectionProbeType ProbeType() const { return _probeType; }
  void SetProbeType(ReflectionProbeType value) { Set(_probeType, value); }
  int Importance() const { return _importance; }
  void SetImportance(int value) { Set(_importance, value); }

  // The ids of the scene objects that the probe doesn't show.
  const std::vector<std::int64_t>& IgnoredObjects() const { return _ignoredObjects; }

  // Not used by the planner:
  void AddIgnoredObject(std::int64_t id);
  void RemoveIgnoredObject(std::int64_t id);

 private:
  std::vector<std::int64_t> _ignoredObjects;
  BoundingBoxN<Float3> _box;
  Float3 _boxOffset;
  ReflectionProbeType _probeType = ReflectionProbeType::Realtime;
  int _importance = 0;
};

}  // namespace tessor
