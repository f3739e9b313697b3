/*
 * Rays, planes, boxes, spheres and view frustums are tested against each other in space. Turned
 * boxes are checked against meshes of their own faces, and single triangles against GLM, both with
 * seeded random input; the remaining tests use values that can be worked out by hand. Two
 * conventions run through them and must be kept apart: whether a distance is a length or a
 * multiple of the ray's direction, and whether a plane was made from a point or from coefficients.
 */
#include <gtest/gtest.h>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>
#include <random>

#include "math/measurements/Distance.h"
#include "math/meshes/SpaceRays.h"
#include "math/meshes/TriangleMeshBuilder.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/Frustum.h"
#include "math/primitives/OrientedBoundingBox.h"
#include "math/vectors/Float4x4.h"

namespace tessor {
namespace {

using Box3 = BoundingBoxN<Float3>;

// Yields points in a cube of the given reach from a fixed seed. The braces in Next fix the order
// of the draws as X, Y, Z, so the sequence doesn't depend on how arguments are evaluated.
class RandomPoints {
 public:
  Float3 Next(float reach) {
    std::uniform_real_distribution<float> coordinate(-reach, reach);
    return {coordinate(_random), coordinate(_random), coordinate(_random)};
  }

 private:
  std::mt19937 _random{7};
};

TriangleMesh MakeMesh(const OrientedBoundingBox& box) {
  auto v = box.GetVertices();
  TriangleMeshBuilder builder;
  // Each row lists the corners of one face in the order that makes it look outwards. The order
  // matters, because RayMeshIntersection ignores triangles that face away from the ray.
  const int faces[][4] = {{0, 3, 2, 1}, {4, 5, 6, 7}, {0, 1, 5, 4}, {1, 2, 6, 5}, {2, 3, 7, 6}, {3, 0, 4, 7}};
  for (const auto& [a, b, c, d] : faces) AddRectangle(builder, v[a], v[b], v[c], v[d]);
  return builder.BuildMesh();
}

TEST(Intersect, TurnedBoxIsHitWhereItsFacesAre) {
  RandomPoints random;
  int hits = 0;
  for (int i = 0; i < 2000; i++) {
    Float3 angles = random.Next(180);
    OrientedBoundingBox box(random.Next(100), {1000, 200, 2000}, Angle::FromDegrees(angles.X),
                            Angle::FromDegrees(angles.Y), Angle::FromDegrees(angles.Z));
    // A distance of 5000 puts the origin well outside the box. From within, the ray would meet
    // just the backs of the faces, and the mesh would report no hit.
    Float3 origin = random.Next(1).Normalize() * 5000;
    // The ray aims at a point up to 900 from the middle on each axis, beyond the thin sides of the
    // box, so that some rays miss. Its direction is not normalized.
    Ray<Float3> ray{origin, random.Next(900) - origin};
    auto onBox = Intersect::s(ray, box);
    auto onMesh = RayMeshIntersection(ray, MakeMesh(box));
    ASSERT_EQ(onBox.has_value(), onMesh.has_value()) << i;
    if (!onBox) continue;
    hits++;
    EXPECT_LT(onBox->HitPoint.DistanceTo(onMesh->HitPoint), 0.1f);
    EXPECT_NEAR(onBox->Distance, ray.Origin.DistanceTo(onBox->HitPoint), 0.1f);
  }
  // If nearly all rays missed, the comparisons above would hardly be reached, so a minimum of hits
  // is required.
  EXPECT_GT(hits, 500);
}

TEST(Intersect, RayAndBox) {
  Box3 box({-1, -1, -1}, {1, 1, 1});
  auto hit = Intersect::s(Ray<Float3>{{-5, 0, 0}, {2, 0, 0}}, box);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->HitPoint, Float3(-1, 0, 0));
  // The distance is a length: from -5 to -1 it is 4, although the direction of length 2 covers it
  // in two steps.
  EXPECT_EQ(hit->Distance, 4);
  // A ray that starts inside the box hits at once, even without a direction.
  EXPECT_EQ(Intersect::s(Ray<Float3>{{0, 0, 0}, {0, 0, 0}}, box)->Distance, 0);
  EXPECT_FALSE(Intersect::s(Ray<Float3>{{-5, 0, 0}, {-1, 0, 0}}, box));
  EXPECT_FALSE(Intersect::s(Ray<Float3>{{-5, 3, 0}, {1, 0, 0}}, box));

  BoundingBoxN<Float2> flat({1, -1}, {2, 1});
  // The direction has no Y part and the origin lies exactly on the upper edge, where dividing by
  // the direction would give 0 / 0.
  EXPECT_TRUE(Intersect::s(Ray<Float2>{{0, 1}, {1, 0}}, flat)) << "along its edge";
  EXPECT_FALSE(Intersect::s(Ray<Float2>{{0, 2}, {1, 0}}, flat));
  EXPECT_FALSE(Intersect::s(Ray<Float2>{{0, 0}, {-1, 0}}, flat));
  EXPECT_TRUE(Intersect::s(Ray<Float2>{{1.5f, 0}, {3, 5}}, flat));
}

TEST(Intersect, Spheres) {
  BoundingSphere sphere{{0, 0, 10}, 2};
  // The near side of the sphere is at 10 - 2 = 8, whatever the length of the direction. From an
  // origin inside, the distance is 0.
  EXPECT_EQ(sphere.Intersects(Ray<Float3>{{0, 0, 0}, {0, 0, 5}}), 8);
  EXPECT_EQ(sphere.Intersects(Ray<Float3>{{0, 0, 9}, {0, 0, -1}}), 0);
  EXPECT_FALSE(sphere.Intersects(Ray<Float3>{{0, 0, 0}, {0, 0, -1}}));
  EXPECT_FALSE(sphere.Intersects(Ray<Float3>{{0, 3, 0}, {0, 0, 1}}));
  // The point of the box nearest to the middle of the sphere is (1, 0.5, 0.5), exactly 1 away.
  // Touching counts here, but not between two spheres.
  EXPECT_TRUE(Intersect::s(Box3({0, 0, 0}, {1, 1, 1}), BoundingSphere{{2, 0.5f, 0.5f}, 1}));
  EXPECT_FALSE(Intersect::s(Box3({0, 0, 0}, {1, 1, 1}), BoundingSphere{{2, 0.5f, 0.5f}, 0.99f}));
  EXPECT_FALSE(Intersect::s(BoundingSphere{{0, 0, 0}, 1}, BoundingSphere{{3, 0, 0}, 2})) << "only touching";
}

TEST(Intersect, PlanesAndTriangles) {
  // Both describe the plane at Z = 5 but store D with opposite signs, -5 and 5. The ray calls
  // below take the first form and the line calls the second; a plane in the wrong form would be
  // mirrored to Z = -5.
  Plane byCoefficients(0, 0, 1, -5), byPoint({0, 0, 5}, {0, 0, 1});
  // This result is a multiple of the direction and not a length: 2.5 times 2 reaches Z = 5.
  EXPECT_EQ(Intersect::s(Ray<Float3>{{0, 0, 0}, {0, 0, 2}}, byCoefficients), 2.5f);
  EXPECT_EQ(Intersect::s(Ray<Float3>{{0, 0, 5}, {0, 0, 1}}, byCoefficients), 0);
  EXPECT_FALSE(Intersect::s(Ray<Float3>{{0, 0, 6}, {0, 0, 1}}, byCoefficients));
  // A line has no beginning, so the plane is found although it lies behind the start in the line's
  // direction.
  EXPECT_EQ(Intersect::s(byPoint, LineN<Float3>({1, 2, 9}, {0, 0, 1})), Float3(1, 2, 5));
  EXPECT_FALSE(Intersect::s(byPoint, LineN<Float3>({1, 2, 9}, {1, 0, 0})));

  Float3 a(0, 0, 1), b(1, 0, 1), c(0, 1, 1);
  auto hit = Intersect::s(Ray<Float3>{{0.25f, 0.5f, 5}, {0, 0, -1}}, a, b, c);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Distance, 4);
  // U is the weight of c and V that of b: the point (0.25, 0.5) lies half of the way towards c and
  // a quarter towards b.
  EXPECT_EQ(hit->BarycentricU, 0.5f);
  EXPECT_EQ(hit->BarycentricV, 0.25f);
  EXPECT_FALSE(Intersect::s(Ray<Float3>{{0.5f, 0.5f, 5}, {0, 0, -1}}, a, b, c)) << "on the edge opposite of a";
  // With two equal corners the triangle has no area and can't be hit.
  EXPECT_FALSE(Intersect::s(Ray<Float3>{{0, 0, 5}, {0, 0, -1}}, a, b, b));
}

TEST(SpaceRay, MeetsAPlaneOnBothSidesOfItsOrigin) {
  Ray<Float3> ray{{0, 0, 0}, {0, 0, 2}};
  auto ahead = RayPlaneIntersection(ray, Plane({0, 0, 5}, {0, 0, 1}));
  ASSERT_TRUE(ahead);
  EXPECT_EQ(ahead->HitPoint, Float3(0, 0, 5));
  // The distance is a length although the direction has length 2. It is negative for a plane
  // behind the origin, so callers who want hits ahead must check the sign.
  EXPECT_EQ(ahead->Distance, 5);
  EXPECT_EQ(RayPlaneIntersection(ray, Plane({0, 0, -5}, {0, 0, 1}))->Distance, -5);
  EXPECT_FALSE(RayPlaneIntersection(ray, Plane({1, 0, 0}, {1, 0, 0})));
}

TEST(SpaceRay, EntersTheNearestFrontOfAMesh) {
  std::vector<Float3> corners{{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
  TriangleMesh triangle(corners, std::vector{0, 1, 2});
  Ray<Float3> down{{0.2f, 0.2f, 5}, {0, 0, -1}};
  // The ray starts at Z = 5 going down: the floor at 9 is behind it, and of those at 3 and 0 the
  // upper one is met first.
  TriangleMesh floors = triangle.Combine(triangle.Translate({0, 0, 3})).Combine(triangle.Translate({0, 0, 9}));
  EXPECT_EQ(RayMeshIntersection(down, floors)->HitPoint, Float3(0.2f, 0.2f, 3));
  EXPECT_FALSE(RayMeshIntersection(down, triangle.Invert())) << "it faces away";
  EXPECT_FALSE(RayMeshIntersection({{0.2f, 0, 5}, {0, 1, 0}}, triangle)) << "seen from its edge";
  TriangleMesh broken = triangle;
  // Three corners allow the indices 0 to 2, so 3 and -1 are refused, and so is a list of four,
  // which isn't made of whole triangles.
  for (const std::vector<int32_t>& indices : {std::vector{0, 1, 3}, {0, -1, 2}, {0, 1, 2, 0}}) {
    broken.Indices = indices;
    EXPECT_THROW(RayMeshIntersection(down, broken), IndexOutOfRangeError);
  }
}

TEST(SpaceRay, HitsTheTrianglesThatGlmHits) {
  RandomPoints random;
  auto toGlm = [](const Float3& v) { return glm::vec3(v.X, v.Y, v.Z); };
  const Float3 axes[] = {Float3::UnitX(), Float3::UnitY(), Float3::UnitZ()};
  int hits = 0;
  for (int i = 0; i < 3000; i++) {
    const Float3 middle = random.Next(20000);
    const Float3 a = middle + random.Next(50), b = middle + random.Next(50), c = middle + random.Next(50);
    // Odd rounds take a free direction. Even ones run along an axis, where two parts of the
    // direction are exactly 0.
    const Float3 direction = i % 2 ? random.Next(3) : axes[i % 3];
    // The origin lies 2000 times the direction back from the triangle, and the triangle itself may
    // be far from zero, so precision is tested along with the logic.
    const Ray<Float3> ray{middle + random.Next(10) - direction * 2000, direction};
    glm::vec2 where;
    float distance = 0;
    // The dot product is negative when the triangle faces the ray. It is checked first because the
    // mesh test rejects backs, which GLM may accept.
    const bool isHit =
        Float3::Dot(Float3::Cross(b - a, c - a), direction) < 0 &&
        glm::intersectRayTriangle(toGlm(ray.Origin), toGlm(direction), toGlm(a), toGlm(b), toGlm(c), where, distance);
    const auto hit = RayMeshIntersection(ray, TriangleMesh({a, b, c}, {0, 1, 2}));
    ASSERT_EQ(hit.has_value(), isHit) << i;
    if (!hit) continue;
    // GLM measures in multiples of the direction, so the point is rebuilt from the direction as it
    // was passed, without normalizing it.
    ASSERT_TRUE(hit->HitPoint.EpsilonEquals(ray.Origin + direction * distance, 0.01f)) << i;
    hits++;
  }
  EXPECT_GT(hits, 100);
}

TEST(Plane, HasTwoReadings) {
  Plane byPoint({0, 0, 5}, {0, 0, 1});
  // Made from a point, D is the dot product of point and normal. Made from coefficients, D is
  // added to it: X = 3 and D = -2 give the distance 1 below.
  EXPECT_EQ(byPoint.D, 5);
  EXPECT_TRUE(byPoint.IsFront({0, 0, 6}));
  EXPECT_FALSE(byPoint.IsFront({0, 0, 4}));
  EXPECT_EQ(Plane(1, 0, 0, -2).Distance({3, 0, 0}), 1);
  EXPECT_EQ(Plane({0, 0, 0}, {1, 0, 0}, {0, 1, 0}), Plane(0, 0, 1, 0));
}

TEST(Plane, TellsSides) {
  Plane floor(0, 0, 1, 0);
  EXPECT_EQ(Plane::Intersects(floor, Box3({-1, -1, 1}, {1, 1, 2})), PlaneIntersectionType::Front);
  EXPECT_EQ(Plane::Intersects(floor, Box3({-1, -1, -2}, {1, 1, -1})), PlaneIntersectionType::Back);
  EXPECT_EQ(Plane::Intersects(floor, Box3({-1, -1, -1}, {1, 1, 1})), PlaneIntersectionType::Intersecting);
  EXPECT_EQ(BoundingSphere({0, 0, 3}, 1).Intersects(floor), PlaneIntersectionType::Front);
  EXPECT_EQ(Plane::CalculateIntersectionPoint({1, 0, 0, -1}, {0, 1, 0, -2}, {0, 0, 1, -3}), Float3(1, 2, 3));
}

TEST(Plane, MovesWithItsPoints) {
  // Normalizing makes Distance a true length, 24 / √14 or about 6.41 for the point above. The move
  // consists of rotations and a shift, which leave lengths alone, so that value must survive it.
  Plane plane = Plane(1, 2, 3, -6).Normalize();
  Float3 on(1, 1, 1), above(5, 5, 5);
  Float4x4 move = Float4x4::RotationX(0.3f) * Float4x4::RotationY(1) * Float4x4::Translation(7, 8, 9);
  Plane moved = Plane::Transform(plane, move);
  EXPECT_NEAR(moved.Distance(on.TransformCoordinate(move)), 0, 1e-5);
  EXPECT_NEAR(moved.Distance(above.TransformCoordinate(move)), plane.Distance(above), 1e-5);
}

TEST(Sphere, ContainsAndMerges) {
  BoundingSphere sphere{{0, 0, 0}, 2};
  // The surface itself is not part of the sphere for a point: a distance equal to the radius is
  // Disjoint.
  EXPECT_EQ(sphere.Contains(Float3(0, 0, 2)), ContainmentType::Disjoint);
  EXPECT_EQ(sphere.Contains(Float3(0, 0, 1.9f)), ContainmentType::Contains);
  // The corners are √3, about 1.73, from the middle and so within the radius of 2.
  EXPECT_EQ(sphere.Contains(Box3({-1, -1, -1}, {1, 1, 1})), ContainmentType::Contains);
  EXPECT_EQ(sphere.Contains(Box3({-1, -1, -1}, {1, 1, 3})), ContainmentType::Intersects);
  EXPECT_EQ(ConstrainPointOnSphere(sphere, {0, 0, 10}), Float3(0, 0, 2));
  EXPECT_EQ(ConstrainPointOnSphere(sphere, {0, 0, 1}), Float3(0, 0, 1));
  // Along X the spheres cover -1 to 1 and 2 to 4, so the merged one covers -1 to 4: middle 1.5,
  // radius 2.5. A sphere that already contains the other stays as it is.
  EXPECT_EQ((BoundingSphere{{0, 0, 0}, 1}.Merge({{3, 0, 0}, 1})), BoundingSphere({1.5f, 0, 0}, 2.5f));
  EXPECT_EQ(sphere.Merge({{1, 0, 0}, 1}), sphere);
  // The middle is that of the box around the points; their average would be (2/3, 2/3, 0).
  EXPECT_EQ(BoundingSphere::FromPoints(std::vector<Float3>{{0, 0, 0}, {2, 0, 0}, {0, 2, 0}}).Center, Float3(1, 1, 0));
}

TEST(Frustum, SeesWhatTheCameraSees) {
  // The view is 2 wide and 2 high at a depth of 1, so at depth Z it reaches Z to each side. A box
  // that begins at X = 200 is therefore outside at depths of 40 to 50.
  Frustum frustum = Frustum::FromViewProjection(Float4x4::LookAtLH({0, 0, 0}, {0, 0, 1}, {0, 1, 0}),
                                                Float4x4::PerspectiveLH(2, 2, 1, 100));
  EXPECT_EQ(frustum.Contains(Float3(0, 0, 50)), ContainmentType::Contains);
  EXPECT_EQ(frustum.Contains(Box3({-1, -1, 40}, {1, 1, 50})), ContainmentType::Contains);
  EXPECT_EQ(frustum.Contains(Box3({-1, -1, 90}, {1, 1, 110})), ContainmentType::Intersects);
  // No corner of this box is in view, yet the frustum passes through it, so testing the corners
  // alone would not do.
  EXPECT_EQ(frustum.Contains(Box3({-1000, -1000, 40}, {1000, 1000, 50})), ContainmentType::Intersects) << "around it";
  EXPECT_EQ(frustum.Contains(Box3({200, -1, 40}, {300, 1, 50})), ContainmentType::Disjoint);
  // The far plane is at 100: with radius 4 the sphere begins at 101, with radius 6 at 99.
  EXPECT_EQ(frustum.Contains(BoundingSphere{{0, 0, 105}, 4}), ContainmentType::Disjoint);
  EXPECT_TRUE(frustum.Intersects(BoundingSphere{{0, 0, 105}, 6}));

  // A plain copy shares its planes with the original, so narrowing one changes both. Clone makes
  // planes of its own.
  Frustum before = frustum.Clone(), shared = frustum;
  frustum.Narrow(Box3({-5, -5, 40}, {5, 5, 50}));
  // The side plane has to pass through the box corner at depth 40, which needs a wider angle than
  // the one at 50. At depth 45 it then reaches about 5.6, so X = 20 drops out.
  EXPECT_NEAR(shared.GetPlane(FrustumPlane::Right).Distance({5, 0, 40}), 0, 1e-4);
  EXPECT_EQ(shared.GetPlane(FrustumPlane::Far), before.GetPlane(FrustumPlane::Far));
  EXPECT_EQ(before.Contains(Float3(20, 0, 45)), ContainmentType::Contains);
  EXPECT_NE(shared.Contains(Float3(20, 0, 45)), ContainmentType::Contains);
}

TEST(BoundingBox, ExtensionsForOneSpaceOnly) {
  BoundingBoxN<Float2> flat({0, 0}, {1, 1});
  // The gaps are 4 - 1 = 3 along X and 5 - 1 = 4 along Y, which makes 5 between the nearest
  // corners.
  EXPECT_EQ(DistanceTo(flat, BoundingBoxN<Float2>({4, 5}, {6, 6})), Distance::FromMM(5));
  EXPECT_EQ(Box3::FromPoints(GetCorners(Box3({1, 2, 3}, {4, 5, 6}))), Box3({1, 2, 3}, {4, 5, 6}));
  EXPECT_EQ(Transform(Box3({0, 0, 0}, {1, 1, 1}), Float4x4::Translation(1, 2, 3)), Box3({1, 2, 3}, {2, 3, 4}));
}

}  // namespace
}  // namespace tessor
