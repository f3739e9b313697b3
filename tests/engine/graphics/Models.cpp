/*
 * Builds simple meshes, a tile texture and the scene objects that show them, for tests that draw
 * 3D scenes. Rectangle and Box both gather their sides through AddRectangle, while Sphere makes
 * its own grid of points. Show and AddCamera hang the results below a parent object and return
 * references to components which that object owns.
 */
#include "Models.h"

#include <cmath>
#include <numbers>

namespace tessor::engine {
namespace {

// Appends one side to the mesh. The side faces along up × right: right = x and up = y give a
// normal of -z. Neither vector may have length 0, as the tangent divides by it.
void AddRectangle(Mesh& mesh, Float3 lowerLeft, Float3 right, Float3 up, float pictureSize) {
  const auto first = std::uint32_t(mesh.Points.size());
  const Float3 normal = Float3::Cross(up, right).Normalize();
  // A wall 40 wide with pictureSize 3 gets coordinates from 0 to 13.3, so its texture has to
  // repeat.
  const float width = right.Length() / pictureSize, height = up.Length() / pictureSize;
  for (const Float2 corner : {Float2(0, 0), Float2(0, 1), Float2(1, 1), Float2(1, 0)}) {
    mesh.Points.push_back(lowerLeft + right * corner.X + up * corner.Y);
    mesh.Normals.push_back(normal);
    mesh.TextureCoordinates.emplace_back(corner.X * width, corner.Y * height);
    // Normal × tangent points down the side (-z × x = -y); the -1 turns it upwards, as the texture
    // runs.
    mesh.Tangents.emplace_back(right * (1 / right.Length()), -1.0f);
  }
  for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh.Indices.push_back(first + corner);
}

}  // namespace

Ref<Mesh> Rectangle(Float3 lowerLeft, Float3 right, Float3 up, float pictureSize) {
  auto mesh = New<Mesh>();
  AddRectangle(*mesh, lowerLeft, right, up, pictureSize);
  return mesh;
}

Ref<Mesh> Box(Float3 from, Float3 to) {
  auto mesh = New<Mesh>();
  // Expects `from` below `to` on each axis; the right and up vectors below are chosen so that all
  // six normals then point outwards.
  const Float3 x(to.X - from.X, 0, 0), y(0, to.Y - from.Y, 0), z(0, 0, to.Z - from.Z);
  AddRectangle(*mesh, from, x, y, 1);
  AddRectangle(*mesh, from + x, z, y, 1);
  AddRectangle(*mesh, from + x + z, -x, y, 1);
  AddRectangle(*mesh, from + z, -z, y, 1);
  AddRectangle(*mesh, from + y, x, z, 1);
  AddRectangle(*mesh, from + z, x, -z, 1);
  return mesh;
}

Ref<Mesh> Sphere(Float3 centre, float radius) {
  constexpr int Rings = 24, Sides = 48;
  auto mesh = New<Mesh>();
  for (int ring = 0; ring <= Rings; ++ring) {
    for (int side = 0; side <= Sides; ++side) {
      const double polar = std::numbers::pi * ring / Rings, around = 2 * std::numbers::pi * side / Sides;
      const Float3 normal(float(std::sin(polar) * std::cos(around)), float(std::cos(polar)),
                          float(std::sin(polar) * std::sin(around)));
      mesh->Points.push_back(centre + normal * radius);
      mesh->Normals.push_back(normal);
      // The last ring and side only close the grid. Side 48 repeats the place of side 0, and a
      // cell starting there would run into the next ring.
      if (ring == Rings || side == Sides) continue;
      const auto corner = std::uint32_t(ring * (Sides + 1) + side), below = corner + Sides + 1;
      mesh->Indices.insert(mesh->Indices.end(), {corner, corner + 1, below, corner + 1, below + 1, below});
    }
  }
  return mesh;
}

MeshRenderer& Show(SceneObject& parent, Ref<Mesh> mesh, Material material, int layer) {
  SceneObject& object = parent.AddChild("Shape", [&](SceneObject& child) {
    auto& renderer = child.Add<MeshRenderer>();
    renderer.Mesh = std::move(mesh);
    // Each object gets a material of its own, whereas the mesh may be shared.
    renderer.Material = New<Material>(std::move(material));
    renderer.Draws = true;
  });
  object.Layer = layer;
  return *object.Get<MeshRenderer>();
}

Camera& AddCamera(SceneObject& parent, Float3 position, Float3 euler) {
  SceneObject& object = parent.AddChild("Camera");
  object.Position = position;
  object.Euler = euler;
  return object.Add<Camera>();
}

Ref<Texture> TilePicture(Pixel tile, Pixel grout) {
  constexpr int Side = 64;
  auto picture = New<Texture>(Side, Side);
  picture->Wrap = TextureWrap::Repeat;
  // Two pixels of grout along two edges suffice, as repeating puts them between neighbours. At
  // pictureSize 3 the joint is 3 × 2/64, about 0.09 wide.
  for (int i = 0; i < Side * Side; ++i) picture->Edit()[i] = i % Side < 2 || i / Side < 2 ? grout : tile;
  return picture;
}

}  // namespace tessor::engine
