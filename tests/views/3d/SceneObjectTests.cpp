/*
 * Checks the tree of scene objects, the notices they send about their components, and picking by
 * ray. An object passes on changes of its components to its listeners and also collects them until
 * GetChangedComponents is called. Parent links and notices must end cleanly when an object, a
 * parent or a component goes away. Picking combines each object's transform with its collision
 * shape and sorts the hits by distance.
 */
#include "views/3d/scene/SceneObject.h"

#include <gtest/gtest.h>

#include "geometry/Material.h"
#include "utility/Errors.h"
#include "views/3d/Camera.h"
#include "views/3d/Picking.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

GeometryTransform At(const Float3& position, float degrees = 0, const Float3& scale = {1, 1, 1}) {
  return {Angle(), Angle(), Angle::FromDegrees(degrees), position, scale};
}

// The square from (0, 0) to (100, 100), which faces up.
TriangleMesh Square() { return {{{0, 0, 0}, {100, 0, 0}, {100, 100, 0}, {0, 100, 0}}, {0, 1, 2, 0, 2, 3}}; }

std::string Describe(const std::vector<ComponentChange>& changes) {
  static constexpr const char* Names[] = {"added ", "removed ", "updated "};
  std::string text;
  // The index of the variant picks the name, so the names must be in the order of its
  // alternatives.
  for (const ComponentChange& change : changes) text += Names[change.index()];
  return text;
}

// Registers with its own address as the key and signs off in its destructor, so the object must
// outlive the counter. The tests declare it after the object for that reason.
struct ChangeCounter {
  explicit ChangeCounter(SceneObject& object) : Object(object) {
    object.AddChanged(this, [this](SceneObject&) { ++Count; });
  }
  ~ChangeCounter() { Object.RemoveChanged(this); }
  SceneObject& Object;
  int Count = 0;
};

TEST(SceneObject3D, HasOneParentAtATime) {
  const auto a = New<SceneObject>(), b = New<SceneObject>(), child = New<SceneObject>();
  // The declarations above run from left to right, so a and b get successive ids.
  EXPECT_EQ(b->Id(), a->Id() + 1);
  ChangeCounter changes(*child);
  a->AddChild(child);
  // Adding a child twice is an error, but setting the parent it already has does nothing; neither
  // of them notifies, so the count stays at 1.
  EXPECT_THROW(a->AddChild(child), InvalidOperationError);
  child->SetParent(a.get());
  EXPECT_EQ(changes.Count, 1);

  child->SetParent(b.get());
  EXPECT_TRUE(a->Children().empty());
  EXPECT_EQ(b->Children(), std::vector{child});
  // b is the parent of child, so this would close a circle in the tree, as would an object that is
  // its own parent.
  EXPECT_THROW(child->AddChild(b), InvalidOperationError);
  EXPECT_THROW(b->SetParent(b.get()), InvalidOperationError);

  b->RemoveChild(*child);
  EXPECT_EQ(child->Parent(), nullptr);
  EXPECT_TRUE(b->Children().empty());
}

TEST(SceneObject3D, OutlivesItsParentAndItsListenersEnd) {
  const auto child = New<SceneObject>();
  const auto component = New<LightComponent>(1.0f);
  {
    const auto parent = New<SceneObject>();
    parent->AddChild(child);
    parent->AddComponent(component);
  }
  EXPECT_EQ(child->Parent(), nullptr);
  component->SetRadius(2);  // its object is gone, so nobody is notified
}

TEST(SceneObject3D, ReportsWhatHappenedToItsComponents) {
  const auto object = New<SceneObject>();
  ChangeCounter changes(*object);
  const auto renderer = New<GeometryRendererComponent>();
  const auto filter = New<GeometryFilterComponent>(Square());
  object->AddComponent(filter);
  object->AddComponent(renderer);
  // Added components are recorded for GetChangedComponents, but they do not call the listeners.
  EXPECT_EQ(changes.Count, 0);
  // Setting the same mesh counts as a change, unlike setting the same mode further down. The two
  // calls notify twice but appear as a single update.
  filter->SetMesh(filter->Mesh());
  filter->Touch();
  EXPECT_EQ(changes.Count, 2);
  EXPECT_EQ(Describe(object->GetChangedComponents()), "added added updated ");
  // Reading the list empties it, so the next caller gets only what has changed since.
  EXPECT_EQ(Describe(object->GetChangedComponents()), "");

  renderer->SetMode(GeometryRendererComponent::RenderingMode::Full);  // the mode it already has
  EXPECT_EQ(changes.Count, 2);
  renderer->SetMode(GeometryRendererComponent::RenderingMode::None);
  object->RemoveComponent(renderer);
  // The renderer has been removed, so this is not heard any more. The count of 3 comes from the
  // change of the mode alone, as the removal is recorded without a notice.
  renderer->SetReceiveShadows(false);
  EXPECT_EQ(changes.Count, 3);
  EXPECT_EQ(Describe(object->GetChangedComponents()), "removed updated ");
}

TEST(SceneObject3D, KnowsWhatItsComponentsNeed) {
  SceneObject object;
  const MaterialComponent material(New<Material>());
  EXPECT_FALSE(object.ValidateComponentRelations(material));
  EXPECT_FALSE(object.ValidateComponentRelations(GeometryRendererComponent()));
  EXPECT_TRUE(object.ValidateComponentRelations(LightComponent(1)));
  // The renderer is what the material was lacking; the light needs no other component at all.
  object.AddComponent(New<GeometryRendererComponent>());
  EXPECT_TRUE(object.ValidateComponentRelations(material));
}

TEST(SceneObject3D, FollowsTheCamera) {
  const auto first = New<Camera>(), second = New<Camera>();
  const auto object = New<SceneObject>();
  const auto component = New<CameraComponent>(first);
  object->AddComponent(component);
  ChangeCounter changes(*object);
  first->SetPan(Angle());
  first->SetLocation({0, 0, 5});
  EXPECT_EQ(changes.Count, 2);
  // Changing the camera is a notice in itself, the third. After it the first camera is no longer
  // heard, and only the second one counts.
  component->SetCamera(second);
  first->SetPan(Angle());
  EXPECT_EQ(changes.Count, 3);
  second->SetTilt(Angle());
  EXPECT_EQ(changes.Count, 4);
}

TEST(SceneObject3D, AnswersForItsTree) {
  const auto root = New<SceneObject>(), left = New<SceneObject>(), leaf = New<SceneObject>(),
             right = New<SceneObject>();
  root->AddChild(left);
  left->AddChild(leaf);
  root->AddChild(right);
  leaf->AddComponent(New<LightComponent>(1.0f));
  right->AddComponent(New<LightComponent>(2.0f));
  // Parents come before their children and siblings in the order they were added, so left's whole
  // branch precedes right.
  EXPECT_EQ(GetFlatHierarchyIds(*root), (std::vector{root->Id(), left->Id(), leaf->Id(), right->Id()}));
  EXPECT_EQ(GetSceneObjectsWithComponentOfType<LightComponent>(*root), (std::vector{leaf, right}));
  EXPECT_EQ(GetComponentsInChildren<LightComponent>(*left).size(), 1u);
  EXPECT_EQ(GetParentCount(*leaf), 2);
  EXPECT_TRUE(HasParent(*leaf, *root));
  EXPECT_FALSE(HasParent(*leaf, *leaf));
  EXPECT_FALSE(HasParent(*leaf, *right));
  EXPECT_EQ(GetTreeParent({leaf, root}), root);

  root->SetTransform(At({1000, 0, 0}, 90, {2, 2, 2}));
  leaf->SetTransform(At({100, 0, 0}, 10));
  // Positions and angles are added and scales multiplied: 1000 + 100, 90 + 10 and 2 * 1. The
  // leaf's offset of 100 is neither turned nor scaled by the root.
  EXPECT_EQ(GetGlobalTransformForObject(*leaf), At({1100, 0, 0}, 100, {2, 2, 2}));
}

Ref<SceneObject> Solid(Ref<CollisionComponent> shape, const GeometryTransform& transform) {
  auto object = New<SceneObject>();
  object->AddComponent(std::move(shape));
  object->SetTransform(transform);
  return object;
}

TEST(Picking, FindsTheNearestFirst) {
  const auto hull = New<HullCollisionComponent>(Square());
  const auto box = New<OrientedBoundingBoxCollisionComponent>(OrientedBoundingBox({0, 0, 0}, {100, 100, 100}, Angle()));
  const auto low = Solid(hull, At({0, 0, 0})), alike = Solid(hull, At({0, 0, 0}));
  const auto middle = Solid(box, At({50, 50, 200})), high = Solid(hull, At({0, 0, 500}));
  const auto turned = Solid(hull, At({0, 0, 300}, 180));                // to the other side of the z axis
  const auto wide = Solid(hull, At({-100, 100, 100}, -90, {3, 4, 1}));  // from (-100, -200) to (300, 100)
  const auto disabled = New<HullCollisionComponent>(Square());
  disabled->SetCollisionEnabled(false);
  // The first object has no shape and the last one's is switched off. At height 600 the latter
  // would otherwise be the first hit.
  const std::vector<Ref<SceneObject>> objects{
      New<SceneObject>(), low, alike, middle, high, turned, wide, Solid(disabled, At({0, 0, 600}))};

  const auto hits = PickHelper::TryPickItem(objects, {{20, 80, 1000}, {0, 0, -1}});
  std::vector<Ref<SceneObject>> hitObjects;
  for (const HitTestResult3D& hit : hits) hitObjects.push_back(hit.BoundObject);
  // Going down from 1000, the ray meets 500, 250, 100 and twice 0. Equal distances keep the order
  // of the list, so low comes before alike. The turned square lies at negative x and y and is
  // missed.
  EXPECT_EQ(hitObjects, (std::vector{high, middle, wide, low, alike}));
  ASSERT_EQ(hits.size(), 5u);
  // The box is centred at 200 and 100 high, so its top is at 250.
  EXPECT_LT(Float3::Distance(hits[1].IntersectionPoint, {20, 80, 250}), 0.01f);
  EXPECT_LT(Float3::Distance(hits[2].IntersectionPoint, {20, 80, 100}), 0.01f);

  EXPECT_TRUE(PickHelper::TryPickItem({low}, {{20, 80, -1000}, {0, 0, 1}}).empty()) << "only from the front";
  EXPECT_TRUE(PickHelper::TryPickItem(objects, {{20, 80, 1000}, {0, 0, 1}}).empty());
  // Near the far corner of the wide square, which is reached only if the scale is applied before
  // the turn. The other way round, x would end at 200.
  EXPECT_EQ(PickHelper::TryPickItem({wide}, {{290, -190, 1000}, {0, 0, -1}}).size(), 1u);
  EXPECT_EQ(PickHelper::TryPickItem({turned}, {{-20, -80, 1000}, {0, 0, -1}}).size(), 1u);
}

}  // namespace
}  // namespace tessor
