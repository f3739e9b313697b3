/*
 * Walks and rebuilds trees of meshes. A group passes the visitor or mapping on to its children and
 * a leaf hands itself over, so a lambda over leaves is enough to query or change a whole tree.
 * Queries gather into a local variable through Visit; changes go through Transform, which builds
 * new groups around whatever the mapping returns.
 */
#include "geometry/RenderGeometry.h"

#include "utility/EnumerableExtensions.h"

namespace tessor {

MaterialObject::MaterialObject(TriangleMesh mesh, Ref<const tessor::Material> material)
    : Mesh(std::move(mesh)), Material(std::move(material)) {
  // Tests the member, since the parameter has been moved from by now.
  if (!Material) throw ArgumentNullError("material");
}

const Ref<const MaterialObject>& MaterialObject::Empty() {
  // Built on the first call and then shared. It needs a material although it has no mesh, because
  // the constructor rejects null.
  static const Ref<const MaterialObject> empty = New<MaterialObject>(TriangleMesh(), tessor::Material::Empty());
  return empty;
}

Ref<const IGeometry> MaterialObject::Transform(const Mapping& mapping) const { return mapping(*this); }

Ref<const IGeometry> GeometryGroup::Transform(const Mapping& mapping) const {
  return New<GeometryGroup>(
      SelectArray(Children, [&](const Ref<const IGeometry>& child) { return child->Transform(mapping); }));
}

void GeometryGroup::Visit(const Visitor& visitor) const {
  for (const Ref<const IGeometry>& child : Children) child->Visit(visitor);
}

namespace GeometryExtensions {

std::vector<Ref<const MaterialObject>> GetObjects(const IGeometry& geometry) {
  std::vector<Ref<const MaterialObject>> objects;
  geometry.Visit([&](const MaterialObject& object) {
    // The cast down holds because Visit hands over nothing but MaterialObjects. The leaf must be
    // owned by a Ref, or shared_from_this throws.
    objects.push_back(std::static_pointer_cast<const MaterialObject>(object.shared_from_this()));
  });
  return objects;
}

BoundingBoxN<Float3> GetBoundingBox(const IGeometry& geometry) {
  // No box at first, since a zero one would pull in the origin: a mesh from x = 5 to 6 would then
  // get a box from 0 to 6.
  std::optional<BoundingBoxN<Float3>> box;
  geometry.Visit([&](const MaterialObject& object) {
    if (object.Mesh.Points.empty()) return;  // its box would lie at the origin
    const BoundingBoxN<Float3> bounds = object.Mesh.Bounds();
    box = box ? box->Combine(bounds) : bounds;
  });
  return box.value_or(BoundingBoxN<Float3>());
}

Float3 GetDimensions(const IGeometry& geometry) {
  std::vector<Float3> points;
  geometry.Visit([&](const MaterialObject& object) {
    points.insert(points.end(), object.Mesh.Points.begin(), object.Mesh.Points.end());
  });
  return BoundingBoxN<Float3>::FromPoints(points).GetDimensions();
}

Ref<const IGeometry> Transform(const IGeometry& geometry,
                               const std::function<TriangleMesh(const TriangleMesh&)>& mapping) {
  return geometry.Transform([&](const MaterialObject& object) -> Ref<const MaterialObject> {
    return New<MaterialObject>(mapping(object.Mesh), object.Material);
  });
}

Ref<const IGeometry> Transform(const IGeometry& geometry, const Float4x4& matrix) {
  return Transform(geometry, [&](const TriangleMesh& mesh) { return mesh.Transform(matrix); });
}

Ref<const IGeometry> Translate(const IGeometry& geometry, Float3 by) {
  return Transform(geometry, [&](const TriangleMesh& mesh) { return mesh.Translate(by); });
}

Ref<const IGeometry> Optimize(const Ref<const IGeometry>& geometry) {
  if (!As<const GeometryGroup>(geometry)) return geometry;
  std::vector<Ref<const IGeometry>> visible;
  for (const Ref<const MaterialObject>& object : GetObjects(*geometry))
    if (!object->Mesh.IsEmpty()) visible.push_back(object);
  // Three leaves with one empty mesh become a flat group of two; with two empty meshes the
  // remaining leaf is returned without a group.
  if (visible.empty()) return MaterialObject::Empty();
  if (visible.size() == 1) return visible.front();
  return New<GeometryGroup>(std::move(visible));
}

}  // namespace GeometryExtensions

}  // namespace tessor
