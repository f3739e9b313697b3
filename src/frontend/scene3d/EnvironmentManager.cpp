#include "frontend/scene3d/EnvironmentManager.h"

#include <algorithm>

#include "engine/graphics/MeshRenderer.h"
#include "frontend/scene3d/Patterns.h"
#include "model/settings/Settings.h"

namespace tessor::EnvironmentManager {
namespace {

// In platform units of 100 mm. Depth puts the ground below the floor slab.
constexpr float HalfSide = 1500, Depth = -1.6f, Metre = 10;
constexpr const char* Unlit = "MobileTexturedColoredEmissive";
constexpr Float4 Grass{0.62f, 0.74f, 0.48f, 1};
constexpr float GrassDepth = 0.4f;  // how much darker than Grass the darkest speckles are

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

// Paints one cell of the ground's grid, with a line along two of its sides, so that repeating it gives the grid.
Ref<engine::Texture> PaintGridCell() {
  constexpr int side = 256, width = 2;
  return PaintPattern(side, [](int x, int y) { return x < width || y < width ? 0.9f : 1.0f; });
}

}  // namespace

const std::vector<Environment>& Environments() {
  static const std::vector<Environment> environments = {
      {Settings::DefaultEnvironmentIdentificationName,
       [](engine::SceneObject& ground) {
         AddGround(ground, {Unlit, {0.66f, 0.70f, 0.73f, 1}, PaintGridCell()});
       },
       true},
      {.IdentificationName = "Garden",
       .Terrain =
           [](engine::SceneObject& ground) {
             AddGround(ground, {Unlit, Grass, PaintSpeckles(GrassDepth)});
           },
       .Ground = Grass * (1 - GrassDepth / 2)},
      {.IdentificationName = "Studio", .Terrain = {}, .Backdrop = Float4(0.93f, 0.92f, 0.90f, 1)}};
  return environments;
}

const Environment& GetEnvironment(std::string_view name) {
  const auto& all = Environments();
  const auto found = std::ranges::find(all, name, &Environment::IdentificationName);
  return found == all.end() ? all.front() : *found;
}

}  // namespace tessor::EnvironmentManager
