#include "frontend/scene3d/EnvironmentManager.h"

#include <algorithm>

#include "engine/graphics/MeshRenderer.h"
#include "model/Settings.h"

namespace tessor::EnvironmentManager {
namespace {

constexpr float HalfSide = 300, Depth = -1.6f, Metre = 10;  // below the slab of the floor

void AddGround(engine::SceneObject& object, const engine::Material& material) {
  const auto mesh = New<engine::Mesh>();
  for (const Float2 corner : {Float2(-1, -1), Float2(-1, 1), Float2(1, 1), Float2(1, -1)}) {
    const Float2 place = corner * HalfSide;
    mesh->Points.emplace_back(place.X, Depth, place.Y);
    mesh->Normals.push_back(Float3::UnitY());
    mesh->TextureCoordinates.push_back(place / Metre);
  }
  mesh->Indices = {0, 1, 2, 0, 2, 3};
  auto& renderer = object.Add<engine::MeshRenderer>();
  renderer.Mesh = mesh;
  renderer.Material = New<engine::Material>(material);
  renderer.Draws = true;
}

// One line along two sides, which repeat.
Ref<engine::Texture> MakeGridCell() {
  constexpr int side = 128, width = 2;
  const auto cell = New<engine::Texture>(side, side);
  cell->Wrap = engine::TextureWrap::Repeat;
  for (int i = 0; i < side * side; ++i) {
    const std::uint8_t grey = i % side < width || i / side < width ? 186 : 222;
    cell->Edit()[std::size_t(i)] = {grey, grey, grey, 255};
  }
  return cell;
}

}  // namespace

const std::vector<Environment>& Environments() {
  static const std::vector<Environment> environments = {
      {Settings::DefaultEnvironmentIdentificationName,
       [](engine::SceneObject& ground) {
         AddGround(ground, {"MobileTexturedEmissive", {1, 1, 1, 1}, MakeGridCell()});
       },
       true},
      {"Garden",
       [](engine::SceneObject& ground) {
         AddGround(ground, {"MobileColoredEmissive", {0.62f, 0.72f, 0.52f, 1}});
       }},
      {"Studio", {}}};
  return environments;
}

const Environment& GetEnvironment(std::string_view name) {
  const auto& all = Environments();
  const auto found = std::ranges::find(all, name, &Environment::IdentificationName);
  return found == all.end() ? all.front() : *found;
}

}  // namespace tessor::EnvironmentManager
