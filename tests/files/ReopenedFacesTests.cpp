// The visible areas of the faces are recomputed when a room is opened, and must come out as they were before saving.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "commands/RoomStage.h"
#include "commands/walls/WallCommands.h"
#include "files/RoomJson.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/products/SurfaceMaterial.h"

namespace tessor {
namespace {

Ref<Room> SaveAndParse(const Room& room) { return ParseRoom(ParseJson(WriteJson(SerializeRoom(room)))); }

// A textured region whose angle identifies it after reopening.
Ref<SurfaceRegion> MakeMaterialAt(float degrees, const Area& area) {
  const auto material = New<SurfaceMaterial>(SurfaceMaterial{Mm(500, 400), New<SurfaceMaterial::MaterialMetadata>()});
  const auto region = New<TexturedSurfaceRegion>(area, AffineTransform(), material);
  region->TexturingAngle = Angle::FromDegrees(degrees);
  return region;
}

std::vector<long> GetMaterialsShown(const Room& room) {
  std::vector<long> angles;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room)))
    for (const auto& region : ConstructionFaceExtensions::GetRegionsOfType<TexturedSurfaceRegion>(*face))
      if (!region->FinalArea.IsEmpty()) angles.push_back(std::lround(region->TexturingAngle.ToDegrees()));
  return angles;
}

Ref<const MuralMetadata> MakeShelfMetadata() {
  return New<MuralMetadata>(MultilingualStringContainer("Shelf"), "7", MultilingualStringContainer("S"));
}

TEST(ReopenedFaces, WallsInLineKeepTheirCoverings) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {1000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  ConstructionFace &shorter = *stage.Room->Walls[0]->FrontFace, &longer = *stage.Room->Walls[1]->FrontFace;
  shorter.BackgroundRegion = MakeMaterialAt(10, shorter.Area);
  longer.BackgroundRegion = MakeMaterialAt(20, longer.Area);
  stage.Rebuild();
  EXPECT_EQ(GetMaterialsShown(*RoomStage(SaveAndParse(*stage.Room)).Room), (std::vector{10l, 20l}));

  // In older projects, the covering of the longer wall was laid over the shorter one, too.
  longer.BackgroundRegion->OriginalArea = Area(-1000, 0, 4000, 2500);
  const RoomStage opened(SaveAndParse(*stage.Room));
  EXPECT_EQ(GetMaterialsShown(*opened.Room), (std::vector{20l}));
  EXPECT_NEAR(BackgroundOf(*opened.Room->Walls[0]->FrontFace), 10, 0.001);
}

// For coordinates of 10 m and more, a file keeps only hundredths of a millimetre.
TEST(ReopenedFaces, ABlockFarFromTheOriginStillHidesItsSlantedWall) {
  for (float degrees = 5; degrees < 90; degrees += 9) {
    const auto place = [&](Float2 point) { return Rotate(point, Angle::FromDegrees(degrees)) + Float2(11000, 10500); };
    RoomStage stage;
    stage.AddWalls({place({0, 0}), place({4000, 0}), place({4000, 3000}), place({0, 3000})});
    stage.AddBlock(place({2000, 100}), {1000, 200, 1200}, degrees)->Metadata = MakeShelfMetadata();
    const RoomStage opened(SaveAndParse(*stage.Room));
    EXPECT_NEAR(BackgroundOf(*opened.Room->Walls[0]->FrontFace), 8.8, 0.001) << degrees;
  }
}

TEST(ReopenedFaces, ARoomWithoutWallsShowsNoRegionOfItsFloor) {
  RoomStage stage;
  stage.Room->Floor->Face->AddRegion(MakeMaterialAt(10, Area(0, 0, 1000, 1000)));
  EXPECT_TRUE(GetMaterialsShown(*RoomStage(SaveAndParse(*stage.Room)).Room).empty());
}

}  // namespace
}  // namespace tessor
