/*
 * Checks at which walls a block or an object counts as standing. Each test builds a room on a
 * RoomStage, puts the things of a table into it one after another and compares the answer of
 * RoomExtensions with the expected walls. The first test asks StandsAt about each wall of a room
 * that is laid out at four angles, and the second asks FindWallOf about an object before a low
 * block.
 */
#include "commands/RoomStage.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoomExtensions.h"

namespace tessor {
namespace {

using Indices = std::vector<size_t>;

TEST(FaceRelations, TellAtWhichWallsAThingStandsHoweverTheRoomIsTurned) {
  // The chimney breast is the walls 1 to 3. The partition, walls 5 to 7, is thinner than two walls.
  const std::vector<Float2> corners{{0, 0},       {1800, 0},    {1800, 400}, {2200, 400}, {2200, 0},    {4000, 0},
                                    {4000, 1500}, {4100, 1500}, {4100, 0},   {6000, 0},   {6000, 3000}, {0, 3000}};
  // Wall i runs from corner i to the next one. What counts is the gap and not the center: at 300,
  // a depth of 400 leaves a gap of 100, which is still at the wall, while 301 leaves 101, which
  // isn't.
  const struct {
    const char* What;
    Float2 Center;
    Float3 Size;
    // At 45 degrees, 600 by 400 reaches (300 + 200) * 0.707 = 354 towards the wall, so a center at
    // 504 leaves 150 and one at 400 leaves 46.
    float Degrees;
    Indices Walls;
  } things[] = {{"at a wall", {900, 200}, {600, 400, 900}, 0, {0}},
                {"10 cm before it", {900, 300}, {600, 400, 900}, 0, {0}},
                {"farther away", {900, 301}, {600, 400, 900}, 0, {}},
                {"in a corner", {300, 2800}, {600, 400, 900}, 0, {10, 11}},
                {"let into a wall", {900, 3060}, {600, 100, 900}, 0, {10}},
                {"behind a wall", {900, 3400}, {600, 400, 900}, 0, {10}},
                {"askew, farther away", {900, 504}, {600, 400, 900}, 45, {}},
                {"askew, with one corner near it", {900, 400}, {600, 400, 900}, 45, {0}},
                {"before a chimney breast, but mostly beside it", {2700, 450}, {1200, 100, 200}, 0, {2}},
                {"beside it, as deep as it is", {1500, 200}, {600, 400, 900}, 0, {0, 1}},
                {"at one side of a partition", {3800, 800}, {400, 600, 900}, 0, {5}},
                {"at its end", {4050, 1600}, {100, 200, 900}, 0, {6}}};
  for (const float degrees : {0.0f, 90.0f, 35.0f, 217.0f}) {
    const Angle turn = Angle::FromDegrees(degrees);
    RoomStage stage;
    std::vector<Float2> turned;
    for (const Float2 corner : corners) turned.push_back(Rotate(corner, turn));
    stage.AddWalls(turned);
    for (const auto& thing : things) {
      const Ref<Mural> block = stage.AddBlock(Rotate(thing.Center, turn), thing.Size, degrees + thing.Degrees);
      Indices walls;
      for (size_t i = 0; i < corners.size(); i++)
        if (RoomExtensions::StandsAt(*stage.Room, *block, *stage.Room->Walls[i])) walls.push_back(i);
      EXPECT_EQ(walls, thing.Walls) << thing.What << ", turned by " << degrees;
      // Takes the block away, so that the next thing is alone in the room.
      stage.Undo();
    }
  }
}

TEST(FaceRelations, AThingBeforeALedgeStandsAtTheWallBehindIt) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  stage.AddBlock({1500, 100}, {1000, 200, 1100});
  stage.AddBlock({3000, 400}, {200, 800, 2000});  // a partition
  // The ledge ends at Y = 200 and the toilet is 540 deep, so at 470 its back touches the ledge and
  // at 480 it is 10 mm away. Sideways it reaches 180 back, so at 380 it touches too, but not with
  // its back.
  const struct {
    const char* What;
    Float2 Center;
    float Degrees;
    bool IsAtWall;
  } things[] = {{"with its back to the ledge", {1500, 470}, 0, true},
                {"on it", {1500, 400}, 0, true},
                {"before it", {1500, 480}, 0, false},
                {"sideways", {1500, 380}, 90, false},
                {"askew", {1500, 470}, 20, false},
                {"beside it", {2400, 470}, 0, false},
                {"at the end of a partition", {3000, 1070}, 0, false}};
  const auto data = New<RoomObjectData>();
  for (const auto& thing : things) {
    const auto toilet = New<RoomObject>(data);
    *toilet->Position = {Distance3::FromMM(thing.Center.X, thing.Center.Y, 200), Angle::FromDegrees(thing.Degrees),
                         Distance3::FromMM(360, 540, 400)};
    // This replaces the former toilet. No command runs here, so the room has to be rebuilt by hand
    // before it is asked.
    stage.Room->Objects = {toilet};
    stage.Rebuild();
    EXPECT_EQ(RoomExtensions::FindWallOf(toilet, *stage.Room), thing.IsAtWall ? stage.Room->Walls[0] : nullptr)
        << thing.What;
  }
}

}  // namespace
}  // namespace tessor
