#include "engine/graphics/SceneDrawing.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "engine/App.h"
#include "engine/SceneRunner.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GlProgram.h"
#include "engine/graphics/GpuCube.h"
#include "engine/graphics/ViewDrawing.h"
#include "math/vectors/MathHelper.h"

namespace tessor::engine {
namespace {

constexpr float ProbeNear = 0.5f, ProbeFar = 3000;
constexpr int SamplesOfFace = 4;  // for each exposure

// Float4x4's projections give depths from 0 to 1, but OpenGL wants them from -1 to 1.
Float4x4 ToOpenGl(const Float4x4& projection) {
  return projection * Float4x4::Scaling(1, 1, 2) * Float4x4{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, -1, 1};
}

Float4x4 ProjectionOf(const Camera& camera, const Rect& pixels) {
  const float shape = pixels.Height > 0 ? pixels.Width / pixels.Height : 1;
  return camera.Object().World().Invert() *
         ToOpenGl(
             Float4x4::PerspectiveFovLH(MathHelper::ToRadians(camera.FieldOfView), shape, camera.Near, camera.Far));
}

// The view-projection matrix for one face of a cube map. It flips y, since cube maps store their faces upside down.
Float4x4 FaceProjection(const Float3& eye, int face) {
  static constexpr struct {
    Float3 Forward, Up;
  } Directions[] = {{{1, 0, 0}, {0, 1, 0}},  {{-1, 0, 0}, {0, 1, 0}}, {{0, 1, 0}, {0, 0, -1}},
                    {{0, -1, 0}, {0, 0, 1}}, {{0, 0, 1}, {0, 1, 0}},  {{0, 0, -1}, {0, 1, 0}}};
  const auto& direction = Directions[face];
  return Float4x4::LookAtLH(eye, eye + direction.Forward, direction.Up) *
         ToOpenGl(Float4x4::PerspectiveFovLH(MathHelper::ToRadians(90), 1, ProbeNear, ProbeFar)) *
         Float4x4::Scaling(1, -1, 1);
}

Float3 PlaceOf(const Component& component) { return Float3().TransformCoordinate(component.Object().World()); }

// Gives the view the sky or the plain background of the camera.
void SetSurroundings(View& view, const Camera& camera) {
  constexpr Float4 grey{0.55f, 0.55f, 0.55f, 1};
  view.Sky = camera.Clear == Camera::Clearing::Sky;
  view.Background = camera.Background;
  view.Ground = camera.Ground.value_or(camera.Background * 0.45f + grey * 0.55f);
}

View ViewOf(const Camera& camera) {
  const Rect pixels = camera.PixelRect();
  View view{ProjectionOf(camera, pixels), PlaceOf(camera), camera.Layers, {}, {pixels.Width, pixels.Height}};
  SetSurroundings(view, camera);
  return view;
}

bool IsVisible(const Camera& camera) {
  return GlContext::Exists() && camera.PixelRect().Width > 0 && camera.PixelRect().Height > 0;
}

int Samples() { return App::Current().Graphics.Samples; }

bool HasEffect(const PostEffects& effects) { return effects.Active && (effects.Global || effects.FastAntialiasing); }

bool IsExposed(const PostEffects& effects) { return HasEffect(effects) || effects.Exposures > 1; }

void BindTarget(const Camera& camera, int samples) {
  camera.Target ? camera.Target->BindAsTarget(samples) : GlContext::Current().BindWindow();
}

}  // namespace

void SceneDrawing::DrawFrame() {
  _isRefining = false;
  std::vector<Alive<Camera>> cameras(Cameras.begin(), Cameras.end());
  std::ranges::stable_sort(cameras, std::less(), [](const Alive<Camera>& camera) { return camera->Depth; });
  for (const Alive<Camera>& camera : cameras) {
    if (camera) Guard([&] { Draw(*camera); });
  }

  if (Probes.empty()) _retiredCubes.clear();
  while (!_waitingProbes.empty() && !_waitingProbes.front()) _waitingProbes.pop_front();
  if (_waitingProbes.empty() && (_isRefining || AreReflectionsRefined())) return;
  _isRefining = true;  // the cameras will show what follows in the next frame
  Guard([&] { _waitingProbes.empty() ? RefineReflections() : TakeFace(*_waitingProbes.front()); });
}

void SceneDrawing::DrawFinished(const Camera& camera) {
  if (IsVisible(camera) && IsExposed(camera.Effects)) {
    while (!AreReflectionsRefined()) RefineReflections();
    const ViewDrawing view(ViewOf(camera), *this);
    for (_effects.Follow(camera, view); !_effects.IsFinished();) _effects.Expose(camera, view);
  }
  Draw(camera);
}

void SceneDrawing::Draw(const Camera& camera) {
  const Rect pixels = camera.PixelRect();
  const View view = ViewOf(camera);
  bool inSteps = false;
  if (IsVisible(camera)) {
    const ViewDrawing drawing(view, *this);
    if (Expose(camera, drawing)) {
      BindTarget(camera, 0);
      _effects.Show(camera);
    } else {
      // The window's framebuffer is not multisampled, so antialiasing takes a detour through _unfinished.
      inSteps = !camera.Target && Samples() > 0;
      inSteps ? BindUnfinished() : BindTarget(camera, Samples());
      drawing.Draw(pixels);
    }
  }
  App::Current().Immediate.Start(view.Projection, pixels);
  SceneRunner::Current().CallRendered(camera.Object());
  if (inSteps) ShowFinished(pixels);
}

// Adds an exposure to the picture in _effects, and returns whether that is to be shown. Without effects, a scene that
// has just changed is drawn directly instead, which is quicker.
bool SceneDrawing::Expose(const Camera& camera, const ViewDrawing& view) {
  if (!IsExposed(camera.Effects)) return false;
  const bool changed = _effects.Follow(camera, view), isShown = HasEffect(camera.Effects) || !changed;
  if (isShown) _effects.Expose(camera, view);
  _isRefining = !_effects.IsFinished();
  return isShown;
}

void SceneDrawing::BindUnfinished() {
  const DeviceInfo& device = App::Current().Device;
  _unfinished.Resize(device.Width, device.Height);
  _unfinished.BindAsTarget(Samples());
}

void SceneDrawing::ShowFinished(const Rect& pixels) {
  const GlProgram& program = GlContext::Current().Program("Effects", "COPY");
  GlContext::Current().BindWindow();
  glViewport(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  program.Use();
  program.Set("picture", 0);
  _unfinished.Bind(0);
  GlContext::Current().FillViewport();
}

// Allocating a cube map costs the driver tens of megabytes, so one that a probe has replaced is reused, unless a
// mirror's material still refers to it.
Ref<CubeTexture> SceneDrawing::TakeCube(int side) {
  Ref<CubeTexture> cube = std::exchange(_retiredCubes[side], {});
  if (cube.use_count() != 1) cube = New<CubeTexture>();
  cube->Side = side;
  return cube;
}

// The probe's view from the cube map's centre through one of its faces, with the sky or background of the first camera
// that draws into the window.
View SceneDrawing::ViewOfFace(const ReflectionProbe& probe, const CubeTexture& cube, int face) const {
  View view{FaceProjection(cube.Centre, face), cube.Centre, probe.Layers, {}, {float(cube.Side), float(cube.Side)}};
  for (const Alive<SceneObject>& ignored : probe.Ignored) view.Ignored.push_back(ignored.Get());
  const auto main = std::ranges::find_if(Cameras, [](const Camera* camera) { return !camera->Target; });
  if (main != Cameras.end()) SetSurroundings(view, **main);
  return view;
}

// Renders the next face of the probe's cube map.
void SceneDrawing::TakeFace(ReflectionProbe& probe) {
  const int face = probe._facesTaken++;
  if (face == 0) {
    probe._next = TakeCube(std::max(probe.Resolution, 1));
    probe._next->Centre = PlaceOf(probe);
  }
  const bool isLast = face == ReflectionProbe::Faces - 1;
  if (GlContext::Exists()) {
    const CubeTexture& cube = *probe._next;
    const View view = ViewOfFace(probe, cube, face);
    GpuCube::Of(cube).BindAsTarget(face);
    ViewDrawing(view, *this).Draw({0, 0, view.Size.X, view.Size.Y});
    if (isLast) GpuCube::Of(cube).Finish();
  }

  if (!isLast) return;
  if (probe._cube) _retiredCubes[probe._cube->Side] = probe._cube;
  probe._cube = std::move(probe._next);
  probe._facesTaken = probe._exposures = 0;
  ++probe._finished;
  _waitingProbes.pop_front();
}

bool SceneDrawing::AreReflectionsRefined() const { return std::ranges::all_of(Probes, &ReflectionProbe::IsRefined); }

// Replaces the faces of the finished cube maps by the means of several exposures, one exposure with each call, until
// all are refined. A single rendering shows a tile joint either a whole pixel wide or not at all, which a mirror would
// enlarge.
void SceneDrawing::RefineReflections() {
  ReflectionProbe& probe = **std::ranges::find_if_not(Probes, &ReflectionProbe::IsRefined);
  const auto [face, exposure] = std::div(probe._exposures++, ReflectionProbe::ExposuresOfFace);
  if (!GlContext::Exists()) return;

  const CubeTexture& cube = *probe._cube;
  const View view = ViewOfFace(probe, cube, face);
  const Rect pixels{0, 0, view.Size.X, view.Size.Y};
  _face.Resize(cube.Side, cube.Side);
  _face.BindAsTarget(SamplesOfFace);
  ViewDrawing(view, *this).Draw(pixels, Exposures::ShiftOf(exposure));
  GpuCube::Of(cube).BindAsTarget(face);
  Exposures::AddToMean(_face, exposure);
  if (probe.IsRefined()) GpuCube::Of(cube).Finish();
}

}  // namespace tessor::engine
