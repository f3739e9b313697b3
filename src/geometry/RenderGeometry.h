#pragma once
#include <functional>
#include <vector>

#include "geometry/Material.h"
#include "math/meshes/TriangleMesh.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4x4.h"
#include "utility/Ref.h"

namespace tessor {

struct MaterialObject;

// What is drawn in 3D, without an engine: a tree of groups whose leaves are meshes with their materials. Trees don't
// change; every transformation makes a new one.
struct IGeometry : std::enable_shared_from_this<IGeometry> {
  using Mapping = std::function<Ref<const MaterialObject>(const MaterialObject&)>;
  using Visitor = std::function<void(const MaterialObject&)>;

  virtual ~IGeometry() = default;
  virtual Ref<const IGeometry> Transform(const Mapping& mapping) const = 0;
  virtual void Visit(const Visitor& visitor) const = 0;
};

// A leaf of the tree: a mesh with its material.
struct MaterialObject : IGeometry {
  MaterialObject(TriangleMesh mesh, Ref<const tessor::Material> material);

  Ref<const IGeometry> Transform(const Mapping& mapping) const override;
  void Visit(const Visitor& visitor) const override { visitor(*this); }

  const TriangleMesh Mesh;
  const Ref<const tessor::Material> Material;

  // Not used by the planner:
  static const Ref<const MaterialObject>& Empty();
};

// A node of the tree that only holds other nodes.
struct GeometryGroup : IGeometry {
  explicit GeometryGroup(std::vector<Ref<const IGeometry>> children) : Children(std::move(children)) {}

  Ref<const IGeometry> Transform(const Mapping& mapping) const override;
  void Visit(const Visitor& visitor) const override;

  const std::vector<Ref<const IGeometry>> Children;
};

namespace GeometryExtensions {
BoundingBoxN<Float3> GetBoundingBox(const IGeometry& geometry);  // all zero if the geometry has no meshes
Ref<const IGeometry> Transform(const IGeometry& geometry, const Float4x4& matrix);
Ref<const IGeometry> Transform(const IGeometry& geometry,
                               const std::function<TriangleMesh(const TriangleMesh&)>& mapping);

// Not used by the planner:
std::vector<Ref<const MaterialObject>> GetObjects(const IGeometry& geometry);
Float3 GetDimensions(const IGeometry& geometry);
Ref<const IGeometry> Translate(const IGeometry& geometry, Float3 by);
// Flattens the tree: its meshes end up in one group at most, and empty meshes are dropped.
Ref<const IGeometry> Optimize(const Ref<const IGeometry>& geometry);

}  // namespace GeometryExtensions

}  // namespace tessor
