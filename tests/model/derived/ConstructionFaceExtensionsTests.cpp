/*
 * Checks how a construction face finds the room element it belongs to and which box bounds its
 * area. The lookup goes through the face's parent, so the faces are built on real walls and window
 * halves.
 */
#include <gtest/gtest.h>

#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Wall.h"

namespace tessor {
namespace {

using namespace ConstructionFaceExtensions;

TEST(ConstructionFaceExtensions, KnowsItsRoomElement) {
  Ref<Wall> wall = New<Wall>();
  const Ref<ConstructionFace> face = wall->FrontFace;
  EXPECT_EQ(GetRoomElementTopLevelParent(*face), wall);

  const auto window = New<Aperture>(New<ConstructiveAperture>());
  const auto front = New<ConstructionFace>(*window->FrontHalf, true);
  const auto back = New<ConstructionFace>(*window->BackHalf, true);
  EXPECT_EQ(GetRoomElementTopLevelParent(*front), window);
  EXPECT_FALSE(GetRoomElementTopLevelParent(*back));

  // The face doesn't keep its wall alive. Once the last reference to the wall is gone, the lookup
  // throws and doesn't return null.
  wall.reset();
  EXPECT_THROW(GetRoomElementTopLevelParent(*face), NotImplementedError);
}

TEST(ConstructionFaceExtensions, IsBoundedByItsFirstOutline) {
  const Ref<Wall> wall = New<Wall>();
  ConstructionFace& face = *wall->FrontFace;
  // A face without an area has no box, so callers must expect an empty list.
  EXPECT_TRUE(GetFaceBackgroundBox(face, 5).empty());
  face.Area = Area(100, 200, 3000, 2000);
  EXPECT_EQ(GetFaceBackgroundBox(face, 5), (std::vector{Distance2::FromMM(100, 200), Distance2::FromMM(3100, 200),
                                                        Distance2::FromMM(3100, 2200), Distance2::FromMM(100, 2200)}));
}

}  // namespace
}  // namespace tessor
