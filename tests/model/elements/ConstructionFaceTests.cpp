/*
 * Checks how a face of a wall stacks its surface regions and how faces and regions are copied.
 * Each region has an index that sets its place in the stack, above the background at 0. Copies
 * must keep look and order but share no regions with their source.
 */
#include "model/elements/ConstructionFace.h"

#include <gtest/gtest.h>

#include "model/elements/Wall.h"
#include "model/products/SurfaceMaterial.h"

namespace tessor {
namespace {

struct Face : testing::Test {
  Ref<Wall> wall = New<Wall>();
  // Refers to a face that the wall owns, so the wall must be declared first and live as long as
  // the fixture.
  ConstructionFace& face = *wall->FrontFace;
  Ref<SurfaceRegion> a = New<EmptyRegion>(), b = New<EmptyRegion>(), c = New<EmptyRegion>();
};

TEST_F(Face, StacksItsRegions) {
  for (const auto& region : {a, b, c}) face.AddRegion(region);
  EXPECT_EQ(face.Regions(), (std::vector{a, b, c}));
  face.RemoveRegion(*b);
  EXPECT_EQ(face.Regions(), (std::vector{a, c}));
  face.RemoveRegion(*a);
  face.AddRegion(a);
  // The regions got 1, 2 and 3. A region that returns goes on top, above c at 3, and not back to
  // its old place.
  EXPECT_EQ(face.GetRegionZIndex(*a), 4);
  // Index 2 is free since b was removed, so b can go back below c.
  face.AddRegion(b, 2);
  EXPECT_EQ(face.Regions(), (std::vector{b, c, a}));
  EXPECT_EQ(face.GetRegionZIndex(*face.BackgroundRegion), 0);

  const Ref<SurfaceRegion> other = New<EmptyRegion>();
  // An index holds one region, and 2 belongs to b again. The next line fails for another reason: a
  // is already in the stack.
  EXPECT_THROW(face.AddRegion(other, 2), InvalidOperationError);
  EXPECT_THROW(face.AddRegion(a), ArgumentError);
  EXPECT_THROW(face.GetRegionZIndex(*other), InvalidOperationError);
  EXPECT_EQ(face.Regions().size(), 3u) << "what was refused stays out";
}

TEST_F(Face, CopiesTheStackAndGoesOnAboveIt) {
  face.CoordinateSpace = CoordinateSpace2d::YZSpace();
  face.IsReverseIn3D = true;
  face.AddRegion(a);
  face.AddRegion(b);
  face.RemoveRegion(*a);

  const Ref<Wall> other = New<Wall>();
  const Ref<ConstructionFace> clone = face.Clone(*other);
  EXPECT_EQ(clone->Parent.Get(), other);
  EXPECT_EQ(clone->CoordinateSpace, face.CoordinateSpace);
  EXPECT_TRUE(clone->IsReverseIn3D);
  ASSERT_EQ(clone->Regions().size(), 1u);
  EXPECT_FALSE(clone->ContainsRegion(*b));
  clone->AddRegion(c);
  // The copied region keeps index 2 although it is the only one. Counting regions instead would
  // give c the same index.
  EXPECT_EQ(clone->GetRegionZIndex(*c), 3);
  EXPECT_TRUE(New<ConstructionFace>(*wall, false)->Clone(*other)->CanJoin());
}

TEST_F(Face, CopiedTextureLooksLikeItsSource) {
  SurfaceMaterial plaster;
  plaster.DefaultTextureSize = Distance2::FromMM(500, 500);
  const auto region =
      New<TexturedSurfaceRegion>(Area(0, 0, 2000, 1000), AffineTransform(), New<const SurfaceMaterial>(plaster));
  EXPECT_EQ(region->WorldTextureSize, plaster.DefaultTextureSize);
  // These values differ from the material's default of 500 mm, so a clone that merely started
  // afresh from its material would fail.
  region->WorldTextureSize = Distance2::FromMM(300, 200);
  region->TexturingAngle = Angle::FromDegrees(30);
  region->StartingPointOffset = Distance2::FromMM(5, 7);
  // The clone must build its final area from the full area, not take over this one.
  region->FinalArea.Reset();

  const Ref<TexturedSurfaceRegion> clone = CloneOf(*region);
  EXPECT_EQ(clone->MaterialInfo, region->MaterialInfo);
  EXPECT_EQ(clone->WorldTextureSize, Distance2::FromMM(300, 200));
  EXPECT_EQ(clone->TexturingAngle, Angle::FromDegrees(30));
  EXPECT_EQ(clone->StartingPointOffset, Distance2::FromMM(5, 7));
  EXPECT_EQ(clone->FinalArea.GetBounds(), Rectangle2D(0, 0, 2000, 1000)) << "whole until it is clipped";
}

}  // namespace
}  // namespace tessor
