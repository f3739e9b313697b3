#include "engine/graphics/ViewDrawing.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>
#include <tuple>
#include <utility>

#include "engine/App.h"
#include "engine/SceneObject.h"
#include "engine/graphics/GlProgram.h"
#include "engine/graphics/GpuCube.h"
#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SceneDrawing.h"
#include "math/primitives/BoundingSphere.h"
#include "math/primitives/Frustum.h"

namespace tessor::engine {
namespace {

constexpr int PictureUnit = 0, BumpUnit = 1, CubeUnit = 2;
constexpr std::size_t MostLights = 4;  // as many as the shader takes
constexpr float Everywhere = 1e6f;     // the range of the camera's own lamp
constexpr float RoundingOfPlaces = 0.01f;

Float3 Colour(const Float4& colour) { return {colour.X, colour.Y, colour.Z}; }

template <class T>
T ValueOf(const Material& material, const char* name, T otherwise) {
  const auto found = material.Values.find(name);
  const T* value = found == material.Values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

BoundingSphere Moved(const BoundingSphere& sphere, const Float4x4& world) {
  float scale = 0;
  for (const Float3& axis : {Float3::UnitX(), Float3::UnitY(), Float3::UnitZ()}) {
    scale = std::max(scale, axis.TransformNormal(world).Length());
  }
  return {sphere.Center.TransformCoordinate(world), sphere.Radius * scale};
}

// The bounds of the box after it has been moved and turned.
BoundingBoxN<Float3> Moved(const BoundingBoxN<Float3>& box, const Float4x4& world) {
  const Float3 size = box.GetDimensions();
  Float3 movedSize;
  for (const Float3& edge : {Float3(size.X, 0, 0), Float3(0, size.Y, 0), Float3(0, 0, size.Z)}) {
    const Float3 moved = edge.TransformNormal(world);
    movedSize += Float3(std::abs(moved.X), std::abs(moved.Y), std::abs(moved.Z));
  }
  return BoundingBoxN<Float3>::Inflate(box.GetCenter().TransformCoordinate(world), movedSize);
}

Float4 PlaceAndRange(const PointLight& light) {
  return {Float3().TransformCoordinate(light.Object().World()), light.Range};
}

// Turns on anisotropic filtering for the bound texture, without which a floor's grain blurs a few steps ahead. Mesa's
// software renderer is left out: it offers the filter, but leaves specks at the edges of small triangles.
void SharpenAtLowAngles() {
  static const bool possible = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic") &&
                               !App::Current().Graphics.Name.starts_with("llvmpipe");
  if (possible) glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY_EXT, 8);
}

// Sets the material's uniforms anew for each draw, since its values may change between frames and its textures arrive
// late.
void SetMaterial(const GlProgram& program, const Material& material) {
  program.Set("materialColour", material.Colour);
  program.Set("hasPicture", int(material.MainTexture != nullptr));
  if (material.MainTexture) {
    program.Set("sharpness", material.MainTexture->MipBias);
    material.MainTexture->Bind(PictureUnit);
    SharpenAtLowAngles();
  }
  const auto bumps = ValueOf<Ref<Texture>>(material, "_BumpMap", {});
  program.Set("bumpScale", bumps ? ValueOf(material, "_BumpScale", 1.0f) : 0.0f);
  if (bumps) bumps->Bind(BumpUnit);
  program.Set("shine", Colour(ValueOf(material, "_SpecColor", Float4(0.5f, 0.5f, 0.5f, 1))));
  program.Set("glossiness", std::clamp(ValueOf(material, "_Glossiness", 0.5f), 0.0f, 1.0f));
  program.Set("metalness", float(ValueOf(material, "_Metalness", 0)));
  program.Set("reflectivity", ValueOf(material, "_Reflect", 0.5f));
}

}  // namespace

ViewDrawing::ViewDrawing(const View& view, SceneDrawing& scene) : _view(view), _scene(scene) {
  const Frustum visible = Frustum::FromViewProjection(_view.Projection, Float4x4::Identity());
  for (const MeshRenderer* renderer : _scene.Meshes) {
    if (!renderer->Draws || renderer->Shadows == ShadowCasting::Only || !renderer->Mesh || !renderer->Material)
      continue;
    const SceneObject& object = renderer->Object();
    if (!(_view.Layers >> object.Layer & 1) || std::ranges::count(_view.Ignored, &object)) continue;

    const Float4x4 world = object.World();
    const BoundingSphere bounds = Moved(GpuMesh::Of(*renderer->Mesh).Bounds(), world);
    if (!visible.Intersects(bounds)) continue;
    const Shading& shading = scene.Surfaces.Of(renderer->Material->Shader);
    std::vector<Item>* const lists[] = {&_solid, &_transparent, &_overlay};
    lists[int(shading.Pass)]->push_back({renderer, &shading, world, bounds.Center});
  }
  for (const ReflectionProbe* probe : _scene.Probes)
    if (probe->Cube()) _probes.push_back({probe, probe->Bounds().GrowBy(RoundingOfPlaces)});

  // Solid meshes are sorted by shader and material, so that consecutive draws share their program and textures.
  std::ranges::stable_sort(_solid, std::less(), [](const Item& item) {
    return std::tuple(item.Shading, item.Renderer->Material.get(), item.Renderer->Mesh.get());
  });
  std::ranges::stable_sort(_transparent, std::greater(),
                           [this](const Item& item) { return Float3::DistanceSquared(item.Centre, _view.Eye); });
}

void ViewDrawing::Draw(const Rect& pixels, Float2 shift, const std::function<void()>& afterSolids) const {
  const Float4x4 projection =
      _view.Projection * Float4x4::Translation({2 * shift.X / pixels.Width, 2 * shift.Y / pixels.Height, 0});
  glViewport(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
  glDisable(GL_CULL_FACE);
  glDisable(GL_BLEND);
  Clear(pixels);

  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  DrawItems(_solid, projection);
  if (_view.Sky) DrawSky();  // after the solid meshes, so that only uncovered pixels are shaded
  glDisable(GL_DEPTH_TEST);
  if (afterSolids) afterSolids();

  glEnable(GL_DEPTH_TEST);
  glEnable(GL_BLEND);
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(GL_FALSE);
  glEnable(GL_POLYGON_OFFSET_FILL);  // against z-fighting where a transparent preview touches a wall
  glPolygonOffset(-1, -2);
  DrawItems(_transparent, projection);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_BLEND);
  glDepthMask(GL_TRUE);
  if (!_overlay.empty()) glClear(GL_DEPTH_BUFFER_BIT);
  DrawItems(_overlay, projection);
}

ViewDrawing::Contents ViewDrawing::GetContents() const {
  Contents contents;
  contents.View = _view;
  const Material* previous = nullptr;
  for (const std::vector<Item>* items : {&_solid, &_transparent, &_overlay}) {
    for (const Item& item : *items) {
      const Material* material = item.Renderer->Material.get();
      if (material != std::exchange(previous, material)) contents.Materials.push_back(*material);
      contents.Things.push_back({item.Renderer->Mesh, item.World, contents.Materials.size() - 1});
    }
  }
  for (const PointLight* light : _scene.Lights)
    contents.Lights.insert(contents.Lights.end(), {PlaceAndRange(*light), light->Colour});
  for (const ReflectionProbe* probe : _scene.Probes) contents.Cubes.push_back(probe->Cube());
  contents.AreCubesRefined = _scene.AreReflectionsRefined();
  return contents;
}

// The probe whose cube map the item reflects: the most important one whose bounds hold all of it. Beyond the bounds the
// reflection would change along a line, so what reaches out of them all takes the least important probe, which covers
// the most. Null if no probe that has a cube map holds the item's centre.
const ReflectionProbe* ViewDrawing::FindProbe(const Item& item) const {
  const BoundingBoxN<Float3> box = Moved(GpuMesh::Of(*item.Renderer->Mesh).Box(), item.World);
  const ReflectionProbe* best = nullptr;
  int bestRank = 0;
  for (const auto& [probe, bounds] : _probes) {
    if (!bounds.Contains(item.Centre)) continue;
    const bool holdsAll = bounds.Contains(box.Minimum) && bounds.Contains(box.Maximum);
    const int rank = holdsAll ? probe->Importance : -probe->Importance;
    if (best && rank <= bestRank) continue;
    best = probe;
    bestRank = rank;
  }
  return best;
}

void ViewDrawing::Clear(const Rect& pixels) const {
  const Float4& colour = _view.Background;
  glEnable(GL_SCISSOR_TEST);
  glScissor(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
  glClearColor(colour.X, colour.Y, colour.Z, colour.W);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  constexpr float facingNoWay[] = {0.5f, 0.5f, 0.5f, 1};
  glClearBufferfv(GL_COLOR, 1, facingNoWay);  // of the surfaces' normals, if they are drawn too (see EffectDrawing)
  glDisable(GL_SCISSOR_TEST);
}

void ViewDrawing::DrawSky() const {
  const GlProgram& program = GlContext::Current().Program("Sky");
  program.Use();
  program.Set("fromScreen", _view.Projection.Invert());
  program.Set("eye", _view.Eye);
  program.Set("background", Colour(_view.Background));
  program.Set("ground", Colour(_view.Ground));
  GlContext::Current().FillViewport();
}

void ViewDrawing::DrawItems(std::span<const Item> items, const Float4x4& projection) const {
  const Shading* shading = nullptr;
  const Material* material = nullptr;
  const GlProgram* program = nullptr;
  for (const Item& item : items) {
    if (shading != item.Shading) {
      shading = item.Shading;
      program = &UseProgram(*shading, projection);
      material = nullptr;
    }
    if (material != item.Renderer->Material.get()) {
      material = item.Renderer->Material.get();
      SetMaterial(*program, *material);
    }
    if (shading->Reflects) SetSurroundings(*program, item);
    program->Set("world", item.World);
    program->Set("normalWorld", item.World.Invert().Transpose());
    GpuMesh::Of(*item.Renderer->Mesh).Draw();
  }
}

const GlProgram& ViewDrawing::UseProgram(const Shading& shading, const Float4x4& projection) const {
  const GlProgram& program = GlContext::Current().Program("Surface", shading.Words);
  program.Use();
  program.Set("projection", projection);
  program.Set("eye", _view.Eye);
  program.Set("picture", PictureUnit);
  program.Set("bumps", BumpUnit);
  program.Set("surroundings", CubeUnit);
  SetLights(program);
  return program;
}

void ViewDrawing::SetLights(const GlProgram& program) const {
  const auto set = [&](std::size_t index, const Float4& placeAndRange, const Float4& colour) {
    const std::string element = "[" + std::to_string(index) + "]";
    program.Set(("lights" + element).c_str(), placeAndRange);
    program.Set(("lightColours" + element).c_str(), Colour(colour));
  };
  const std::size_t count = std::min(_scene.Lights.size(), MostLights);
  for (std::size_t i = 0; i < count; ++i) set(i, PlaceAndRange(*_scene.Lights[i]), _scene.Lights[i]->Colour);
  if (count == 0) set(0, {_view.Eye, Everywhere}, {1, 1, 1, 1});
  program.Set("lightCount", std::max(int(count), 1));
}

// Binds the cube map that the item reflects. A mirror's material names one in "_Cube"; other items take a probe's.
void ViewDrawing::SetSurroundings(const GlProgram& program, const Item& item) const {
  Ref<CubeTexture> cube = ValueOf<Ref<CubeTexture>>(*item.Renderer->Material, "_Cube", {});
  Float3 boxStart = Colour(ValueOf(*item.Renderer->Material, "_EnvBoxStart", Float4()));
  Float3 boxSize = Colour(ValueOf(*item.Renderer->Material, "_EnvBoxSize", Float4()));
  const ReflectionProbe* probe = !cube && item.Renderer->UsesProbes ? FindProbe(item) : nullptr;
  if (probe) {
    cube = probe->Cube();
    boxStart = probe->Bounds().Minimum;
    boxSize = probe->BoxProjection ? probe->Bounds().GetDimensions() : Float3();
  }

  program.Set("surroundingsLevels", cube ? float(std::max(GpuCube::Of(*cube).Levels(), 1)) : 0.0f);
  if (!cube) return;
  GpuCube::Of(*cube).Bind(CubeUnit);
  program.Set("surroundingsCentre", cube->Centre);
  program.Set("boxStart", boxStart);
  program.Set("boxSize", boxSize);
}

}  // namespace tessor::engine
