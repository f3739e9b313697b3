/*
 * Mirrors the model's scene into engine objects while listening to the view. Each model object
 * gets two engine objects, one to show and one for reflection probes, kept in _objects under its
 * id. Add creates the pair and Update repositions it; both then send components through Parts,
 * which turns them into meshes, materials, lights and probes. Parents must be added before their
 * children, and an object must be in _objects before Parts is built for it.
 */
#include "frontend/scene3d/Creator3D.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/graphics/MeshRenderer.h"
#include "frontend/scene3d/EnvironmentManager.h"
#include "frontend/scene3d/QualityManager.h"
#include "math/primitives/Distance2Rectangle.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

// One engine unit is 100 mm, so a wall of 2500 mm is 25 units high.
constexpr float UnitsPerMm = 0.01f;

// Turns (1, 2, 3) into (-1, 3, 2). Swapping two axes and negating one amounts to a rotation, so
// nothing is mirrored, and CreateMesh can keep the order of the indices and the W of the tangents.
// Sizes have no direction, so the function below only swaps.
constexpr Float3 ConvertCoordinateSystem(const Float3& direction) { return {-direction.X, direction.Z, direction.Y}; }
constexpr Float3 ConvertSizeWithScaling(const Float3& mm) { return Float3(mm.X, mm.Z, mm.Y) * UnitsPerMm; }

template <class T, class Convert>
auto ConvertAll(const SharedArray<T>& items, Convert convert) {
  std::vector<T> converted;
  converted.reserve(items.size());
  for (const T& item : items) converted.push_back(convert(item));
  return converted;
}

Ref<engine::Mesh> CreateMesh(const TriangleMesh& source) {
  const auto mesh = New<engine::Mesh>();
  mesh->Points = ConvertAll(source.Points, ConvertCoordinateSystemWithScaling);
  mesh->Normals = ConvertAll(source.Normals, ConvertCoordinateSystem);
  mesh->TextureCoordinates.assign(source.TextureCoordinates.begin(), source.TextureCoordinates.end());
  mesh->Tangents = ConvertAll(
      source.Tangents, [](const Float4& tangent) { return Float4(ConvertCoordinateSystem(tangent.XYZ()), tangent.W); });
  mesh->Indices.assign(source.Indices.begin(), source.Indices.end());
  return mesh;
}

void Place(engine::SceneObject& object, const GeometryTransform& transform) {
  object.Position = ConvertCoordinateSystemWithScaling(transform.Position);
  // The Y and Z angles change places along with their axes.
  object.Euler = {transform.AngleXPlane.ToDegrees(), transform.AngleZPlane.ToDegrees(),
                  transform.AngleYPlane.ToDegrees()};
  object.Scale = {transform.Scale.X, transform.Scale.Z, transform.Scale.Y};
}

template <class T>
T& GetOrAdd(engine::SceneObject& object) {
  // Reusing a present component keeps repeated updates from adding a second one to the same
  // object.
  T* present = object.Get<T>();
  return present ? *present : object.Add<T>();
}

void SetMode(engine::MeshRenderer& renderer, GeometryRendererComponent::RenderingMode mode) {
  using Mode = GeometryRendererComponent::RenderingMode;
  using engine::ShadowCasting;
  // An object that only casts shadows must still be drawn; its shadow setting is what hides it.
  // Modes other than the three named here draw without shadows.
  renderer.Draws = mode != Mode::None;
  renderer.Shadows = mode == Mode::Full          ? ShadowCasting::On
                     : mode == Mode::ShadowsOnly ? ShadowCasting::Only
                                                 : ShadowCasting::Off;
}

// The distance of the near clipping plane, in mm. It grows with the room and with the way to it, because a close near
// plane costs depth precision: from afar, joints would show through tiles, and a mirror's back through its glass. It
// never reaches the floor, though, or a camera just above the tiles would look through them.
float GetNearDistance(const Camera& camera, const Room& room) {
  constexpr float Least = 20, ShareOfView = 0.005f, ShareOfWay = 0.05f, TopOfTiles = 3;
  const Float3 eye = camera.Location();
  const Distance2Rectangle walls = RoomExtensions::GetTopViewWallBounds(room);
  const Float2 from = walls.Minimum.ToMM(), to = walls.Maximum.ToMM();
  // Measures from the eye to the nearest point of the box above the tiles, up to the given height.
  // From inside the box this is 0.
  const auto wayToRoomOf = [&](float height) {
    const Float3 nearest(std::clamp(eye.X, from.X, to.X), std::clamp(eye.Y, from.Y, to.Y),
                         std::clamp(eye.Z, TopOfTiles, height));
    return eye.DistanceTo(nearest);
  };
  const float farthest =
      eye.DistanceTo(RoomExtensions::GetTopViewRoomCenter(room).ToMM()) + walls.GetMaxExtent().ToMM() / 2;
  // From 8000 mm outside the room, with the farthest part 12000 mm away, the candidates are 20, 60
  // and 400 mm, and 400 wins.
  const float wanted = std::max({Least, ShareOfView * farthest, ShareOfWay * wayToRoomOf(room.WallHeight.ToMM())});
  // The near plane is flat, so a point at the edge of the view has a smaller depth than its
  // distance, by the cosine of half the viewing angle. At 20 mm above the tiles and 60 degrees,
  // the limit is about 17 mm.
  return std::min(wanted, wayToRoomOf(TopOfTiles) * std::cos(camera.FieldOfView().ToRadians() / 2));
}

}  // namespace

// Applies a scene object's components to its engine object and to the copy that only reflection probes see (its twin),
// or removes them if IsRemoved is set.
class Creator3D::Parts : public IComponentVisitor {
 public:
  // Throws if the object has no entry in _objects. The entry is held by reference, so it must not
  // be erased while this visitor is in use.
  Parts(Creator3D& owner, const SceneObject& source)
      : _owner(owner), _source(source), _twins(owner._objects.at(source.Id())) {}

  // Update sets this anew before each change; Add leaves it false.
  bool IsRemoved = false;

  void Visit(GeometryFilterComponent& filter) override {
    const Ref<engine::Mesh> mesh = IsRemoved ? Ref<engine::Mesh>() : CreateMesh(filter.Mesh());
    for (engine::MeshRenderer* renderer : Renderers()) renderer->Mesh = mesh;
  }

  void Visit(GeometryRendererComponent& component) override {
    const auto [object, reflection] = Renderers();
    // SetMode then adjusts only the shown object. The twin stays drawn in every mode, and its
    // layer alone decides whether probes see it, so an object hidden from the camera can still
    // appear in a mirror.
    object->Draws = reflection->Draws = !IsRemoved;
    if (IsRemoved) return;
    SetMode(*object, component.Mode());
    object->UsesProbes = true;
    _twins.Reflection->Layer = component.RenderWithReflection() ? ReflectionIncludeLayer : ReflectionIgnoreLayer;
  }

  void Visit(MaterialComponent& component) override {
    if (IsRemoved) return;
    const Material& source = *component.Material();
    const Ref<engine::Material> material = _owner._materials->GetOrAddMaterial(source);
    for (engine::MeshRenderer* renderer : Renderers()) renderer->Material = material;
    // A mirror's material names the object whose probe supplies its reflection. The id is stored
    // as text, and std::stoll throws if it isn't a number, which ends the handling of this object
    // only.
    if (source.String["preset"] == Settings::SanitaryMirrorMaterialPresetName)
      if (const std::string& probe = source.String["reflection_sceneobject_id"]; !probe.empty())
        _owner._probes.AddMirror(std::stoll(probe), material);
  }

  void Visit(CameraComponent&) override { _owner.UpdateCamera(); }

  void Visit(LightComponent& component) override {
    // A removed light is switched off, not deleted, so that it can be reused if the component
    // returns.
    auto& light = GetOrAdd<engine::PointLight>(*_twins.Object);
    light.Range = component.Radius() * UnitsPerMm;
    light.SetActive(!IsRemoved);
  }

  // The room's probes use box projection, so that reflections line up with its walls. Probes of single objects have a
  // fixed resolution, and are skipped at the lowest quality.
  void Visit(ReflectionProbeComponent& component) override {
    const bool isOfRoom = component.ProbeType() == ReflectionProbeType::Environment;
    if (!isOfRoom && QualityProperties::Quality() == QualityProperties::GraphicsQuality::Low) return;
    auto& probe = GetOrAdd<engine::ReflectionProbe>(*_twins.Object);
    probe.SetActive(!IsRemoved);
    if (IsRemoved) return _owner._probes.Remove(_source.Id());
    probe.Centre = ConvertCoordinateSystemWithScaling(component.BoundingBoxOffset());
    // The scale is applied before the conversion, while both factors still use the model's order
    // of axes.
    probe.Size = ConvertSizeWithScaling(component.ReflectionProbeBox().GetDimensions() *
                                        GetGlobalTransformForObject(_source).Scale);
    probe.BoxProjection = isOfRoom;
    probe.Resolution = isOfRoom ? QualityProperties::GlobalReflectionProbeResolution()
                                : QualityProperties::ObjectReflectionProbeResolution;
    probe.Importance = component.Importance();
    // A bit mask with the single layer that Visit for the renderer component gives to reflecting
    // twins.
    probe.Layers = 1u << ReflectionIncludeLayer;
    _owner._probes.Add(_source.Id(), probe, component.IgnoredObjects());
  }

 private:
  // The shown object comes first, its twin second. Missing renderers are created here, so mesh,
  // material and mode can arrive in any order.
  std::array<engine::MeshRenderer*, 2> Renderers() const {
    return {&GetOrAdd<engine::MeshRenderer>(*_twins.Object), &GetOrAdd<engine::MeshRenderer>(*_twins.Reflection)};
  }

  Creator3D& _owner;
  const SceneObject& _source;
  const Twins& _twins;
};

void Creator3D::OnCreated() {
  // Must come before SetListener, because the material components of reported objects need
  // _materials.
  _materials.emplace(View->SharedResourcesProvider(), [this] { _probes.RefreshReflections(); });
  AddScenery();
  UpdateCamera();
  Run(RefreshReflectionsLater());
  View->SetListener(this);
}

// Keeps the view from calling a listener that no longer exists.
void Creator3D::OnDestroyed() { View->SetListener(nullptr); }

void Creator3D::OnFrame() { _probes.OnFrame(); }

// Renders the probes again after a second, when most of the models and textures that mirrors show have loaded.
Routine Creator3D::RefreshReflectionsLater() {
  co_await Wait::Seconds(1);
  _probes.RefreshReflections();
}

// An unknown id gives an empty Twin instead of an exception.
ReflectionProbes::Twin Creator3D::FindTwin(std::int64_t id) const {
  const auto twins = _objects.find(id);
  return twins == _objects.end() ? ReflectionProbes::Twin() : twins->second.Reflection;
}

void Creator3D::AddScenery() {
  const EnvironmentManager::Environment& environment = EnvironmentManager::GetEnvironment(Environment);
  // Environments with a grid add their terrain only if ShowsGrid is set; those without one always
  // do.
  if (!environment.HasGrid || ShowsGrid) Object().AddChild("Scenery", environment.Terrain);
  MainCamera->Ground = environment.Ground;
  if (environment.Backdrop) {
    MainCamera->Clear = engine::Camera::Clearing::Colour;
    MainCamera->Background = *environment.Backdrop;
  }
}

void Creator3D::UpdateCamera() {
  const tessor::Camera& camera = *View->Camera;
  engine::SceneObject& eye = MainCamera->Object();
  eye.Position = ConvertCoordinateSystemWithScaling(camera.Location());
  // A pan of 180 degrees becomes a turn of 0 about the engine's Y axis. Roll stays 0.
  eye.Euler = {camera.Tilt().ToDegrees(), camera.Pan().ToDegrees() - 180, 0};
  MainCamera->FieldOfView = camera.FieldOfView().ToDegrees();
  MainCamera->Near = GetNearDistance(camera, View->Framework.Room()) * UnitsPerMm;
}

// Errors are caught per object: the view reports each change only once, so an exception would lose the other changes.
void Creator3D::SceneObjectAdded(SceneObject& object) {
  engine::Guard([&] { Add(object); });
}
void Creator3D::SceneObjectUpdated(SceneObject& object) {
  engine::Guard([&] { Update(object); });
}

void Creator3D::Add(SceneObject& object) {
  // Objects without a parent hang both twins below this component's own object.
  Twins parents{&Object(), &Object()};
  if (const SceneObject* parent = object.Parent()) {
    const auto known = _objects.find(parent->Id());
    if (known == _objects.end())
      throw InvalidOperationError("No parent with id " + std::to_string(parent->Id()) +
                                  " for obj. id: " + std::to_string(object.Id()));
    parents = known->second;
  }
  const std::string name = std::to_string(object.Id());
  engine::SceneObject& shown = parents.Object->AddChild(name);
  engine::SceneObject& reflection = parents.Reflection->AddChild(name + " (reflection target)");
  // Probes see the twin unless a renderer component moves it to the other layer.
  reflection.Layer = ReflectionIncludeLayer;
  // Must be stored before Parts is constructed, which looks it up.
  _objects[object.Id()] = {&shown, &reflection};
  Place(shown, object.Transform());
  Place(reflection, object.Transform());

  // Every component is visited below, so changes still queued would be applied a second time by
  // the next Update.
  object.ClearComponentChangeQueue();
  Parts parts(*this, object);
  for (const Ref<IComponent>& component : object.GetComponents()) component->Accept(parts);
}

void Creator3D::Update(SceneObject& object) {
  const std::vector<ComponentChange> changes = object.GetChangedComponents();
  const Twins& twins = _objects.at(object.Id());
  Place(*twins.Object, object.Transform());
  Place(*twins.Reflection, object.Transform());
  Parts parts(*this, object);
  for (const ComponentChange& change : changes) {
    // Changes are applied in their given order, so for a component removed and then added again
    // the addition has the last word.
    parts.IsRemoved = std::holds_alternative<ComponentRemoved>(change);
    std::visit([&](const auto& record) { record.Component->Accept(parts); }, change);
  }
}

// When a whole tree of objects is removed, the view calls this for each of them, the children before their parents.
void Creator3D::SceneObjectRemoved(SceneObject& object) {
  // An object can be unknown here if Add threw because its parent was missing.
  const auto twins = _objects.find(object.Id());
  if (twins == _objects.end()) return;
  for (const auto& twin : {twins->second.Object, twins->second.Reflection})
    if (twin) twin->Destroy();
  _objects.erase(twins);
}

}  // namespace tessor
