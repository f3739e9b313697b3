/*
 * Drags, retypes and places random boxes in random rooms and checks after each change that the box
 * is still inside. Judge works out the faults from the walls and slopes with GEOS polygons, apart
 * from the constraints that the tools use. Furnished makes a room with one box that starts without
 * a fault, and the dragging tests move that box through the plan, an elevation or the 3D view.
 * Seeds are numbered by round, so a failing round can be repeated. Counts of real changes at the
 * end keep a test from passing because nothing has moved.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/GeosPolygon.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/room/WallTools.h"
#include "views/3d/tools/BoxObjectMoveBehavior3D.h"
#include "views/3d/tools/PlacingTools3D.h"
#include "views/3d/tools/ToolStage3D.h"
#include "views/constraints/BoxReshaping.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/tools/MuralCreateTools.h"
#include "views/plan/floor/tools/MuralRoomObjectMoveResizeBehavior.h"
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"
#include "views/plan/wall/tools/BoxAtWallPlacingTool.h"
#include "views/plan/wall/tools/RectangularObjectMoveResizeBehavior.h"

namespace tessor {
namespace {

// Takes the box by value and makes it smaller by `skin` on each side in plan, so that contact and
// slight overlaps don't count. The height stays; FindFault allows for that on its own.
std::vector<Float2> GetShape(BoxObjectPositionInfo box, float skin) {
  box.Scale = box.Scale - Distance3::FromMM(2 * skin, 2 * skin, 0);
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(box));
}

// Tells by GEOS what of a box is outside the room.
class Judge {
 public:
  // Copies the corners and slopes at this moment. If the room's walls or roof change later, a new
  // Judge is needed.
  explicit Judge(const Room& room)
      : _height(room.WallHeight.ToMM()), _slopes(RoofBevelHelper::CalculateCuttedBevels(room)) {
    for (const Ref<Wall>& wall : room.Walls) _corners.push_back(wall->StartKnot->Location.ToMM());
  }

  // `slack`, in mm, is how deep the box may stand in what surrounds it.
  std::string FindFault(const IBoxPositionedItem& item, float slack) const {
    const BoxObjectPositionInfo& box = *item.Position;
    const float middle = box.Location.Z.ToMM(), reach = box.Scale.Z.ToMM() / 2;
    const GeosPolygon shape(GetShape(box, slack));
    // Areas up to 1 mm² are put down to rounding, here and at the roof. The first fault found is
    // returned, and an empty text means that there is none.
    if (shape.Difference(GeosPolygon(_corners)).Area() > 1) return "in a wall";
    if (middle - reach < -slack) return "in the floor";
    if (middle + reach > _height + slack) return "in the ceiling";
    // The roof cuts blocks, but a block that is all in the roof would be lost from sight.
    const float held = dynamic_cast<const Mural*>(&item) ? middle - reach : middle + reach;
    // A slope counts just where its footprint lies. The box is at fault if it covers a part of
    // that footprint in which the roof is lower than `held`, lessened by twice the slack.
    for (const RoofSlope& slope : _slopes)
      for (const auto& part : Geom2D::RingTools::ShapeToRings(slope.Front.Footprint, 1)) {
        const GeosPolygon covered(part.Points.ToZelcraftPointCollection());
        if (GetPartBelow(slope, held - 2 * slack).Intersection(covered).Intersection(shape).Area() > 1)
          return "in the roof";
      }
    return "";
  }

 private:
  // The half of the plan on which the slope's plane is lower than that height.
  static GeosPolygon GetPartBelow(const RoofSlope& slope, float height) {
    // Stands for infinity: it is far larger than the rooms, so the rectangle acts as a half plane.
    constexpr float Far = 20000;
    const Float2 start = slope.Wall->StartKnot->Location.ToMM(), along = WallTools::GetDirection(*slope.Wall);
    const float drop = slope.Bevel->DistanceFromWallTop.ToMM();
    // The distance from the wall at which the slope reaches `height`. It starts at 2500 - drop:
    // with a drop of 1500 and 45° it starts at 1000, and a height of 1500 is reached at 500. The
    // depth is negative if the roof is higher than that already at the wall.
    const float depth = (height - 2500 + drop) / std::tan(slope.Bevel->Angle.ToRadians());
    // CwOrt points from the wall into the room. The limit keeps `end` at least 20 m before `back`,
    // because a flat slope can give a very large negative depth, which would turn the rectangle
    // inside out.
    const Float2 end = start + along.CwOrt() * std::max(depth, -Far), back = start - along.CwOrt() * (2 * Far);
    return GeosPolygon(std::vector{back - along * Far, end - along * Far, end + along * Far, back + along * Far});
  }

  std::vector<Float2> _corners;
  float _height;
  std::vector<RoofSlope> _slopes;
};

// A random box in a random room, crooked or under a roof. `atWall` is the wall at which it stands.
struct Furnished {
  explicit Furnished(unsigned seed) : Random(seed), Room(MakeRandomRoofedRoom(Random)), Verdict(*Room) {
    // One room in three loses its roof. The judge has kept the old slopes, so it is made anew.
    if (Random.Below(3) == 0) {
      Room->RoofBevels.clear();
      Room->Bindings.clear();
      Verdict = Judge(*Room);
    }
    const bool isBlock = Random.Below(2) == 0;
    if (isBlock) {
      // The empty size and place are replaced below, once a place without a fault has been found.
      RoomsMaker::AddBlock(*Room, {}, {}, {}, {});
      Item = Room->Murals[0];
    } else {
      const auto data = New<RoomObjectData>();
      data->Metadata = New<RoomObjectData::SaniMetadata>();
      Room->Objects = {New<RoomObject>(data)};
      Item = Room->Objects[0];
    }
    // Most walls have room somewhere, but a hundred attempts may still fail. Then IsPlaced stays
    // false and the tests skip the scene.
    for (int attempt = 0; attempt < 100 && !IsPlaced; attempt++) {
      AtWall = Room->Walls[Random.Below(Room->Walls.size())];
      const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(*AtWall);
      const Float2 along = WallTools::GetDirection(*AtWall);
      const Float3 size(Random.Between(80, 1200), Random.Between(80, 700), Random.Between(80, 1800));
      // The back of the box touches the wall in half of the cases and is up to 90 mm before it in
      // the others, near enough for snapping to matter.
      const Float2 place = side.Start + along * Random.Between(0, side.Length()) +
                           along.CwOrt() * (size.Y / 2 + (Random.Below(2) ? 0 : Random.Between(0, 90)));
      // Two boxes in three stand on the floor. The others hang with their underside at up to 1500.
      const bool stands = Random.Below(3) > 0;
      *As<IBoxPositionedItem>(Item)->Position = {
          Distance3::FromMM(Float3(place, size.Z / 2 + (stands ? 0 : Random.Between(0, 1500)))),
          WallExtensions::Angle(*AtWall) + Angle::FromDegrees(Random.Below(3) ? 0 : Random.Between(-40, 40)),
          Distance3::FromMM(Float3(std::round(size.X), std::round(size.Y), std::round(size.Z)))};
      // Stricter than the 2 mm that FindFault allows by default, so a fault found later comes from
      // the tool and not from the start.
      IsPlaced = FindFault(0.1f).empty();
    }
  }
  const BoxObjectPositionInfo& Box() const { return *As<IBoxPositionedItem>(Item)->Position; }
  std::string FindFault(float slack = 2) const { return Verdict.FindFault(*As<IBoxPositionedItem>(Item), slack); }

  // The order of these members matters: the room is made with Random, and the judge reads the
  // finished room.
  RandomOutlines Random;
  Ref<tessor::Room> Room;
  Judge Verdict;
  Ref<IPickableItem> Item;
  Ref<Wall> AtWall;
  bool IsPlaced = false;
};

template <class Stage>
void Prepare(Stage& stage, const Furnished& scene) {
  stage.Framework.SelectionManager->QueueForSelection(scene.Item);
  stage.Frame();
}

constexpr int Rounds = 12;

TEST(BoxesStayInside, WhereverTheyAreDraggedInThePlan) {
  int moved = 0;
  for (int round = 0; round < Rounds; round++) {
    SCOPED_TRACE(round);
    Furnished scene(unsigned(round) + 1);
    if (!scene.IsPlaced) continue;
    PlanStage<FloorView> stage(scene.Room);
    ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
    stage.Use(New<MuralRoomObjectMoveResizeBehavior>());
    Prepare(stage, scene);
    for (int drag = 0; drag < 8; drag++) {
      const BoxObjectPositionInfo before = scene.Box();
      const Float2 center = before.Location.XY().ToMM();
      const auto at = [&](Float2 place) {
        return BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(before, place).ToMM();
      };
      const float reach =
          CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, stage.View->Zoom()).ToMM();
      // Key points count in half sizes from the centre, so the side is at -1 and the rotation
      // handle 2 * reach / depth beyond it. With a depth of 400 and a reach of 100 that is -1.5,
      // which is 300 mm from the centre. The centre is listed twice to make moving more frequent.
      const Float2 grips[] = {center, center, at({1, 0}), at({1, 1}), at({0, -1 - 2 * reach / before.Scale.Y.ToMM()})};
      const Float2 from = grips[scene.Random.Below(5)];
      // Half of the drags go far, often out of the room, and the others stay near, where snapping
      // and contact decide.
      stage.Drag(from, scene.Random.Below(2) ? scene.Random.Within(4500) : from + scene.Random.Within(400));
      moved += !(scene.Box() == before);
      // Stops at the first fault, because the next drags would start from a box that is already
      // outside.
      ASSERT_EQ(scene.FindFault(), "") << drag << " from " << from.ToString() << " at " << center.ToString() << " to "
                                       << scene.Box().Location.ToMM().ToString();
    }
  }
  // At least 25 of up to 96 drags must have changed the box.
  EXPECT_GT(moved, Rounds * 2);
}

TEST(BoxesStayInside, WhereverTheyAreDraggedInAnElevation) {
  int moved = 0;
  for (int round = 0; round < Rounds; round++) {
    SCOPED_TRACE(round);
    Furnished scene(unsigned(round) + 1);
    if (!scene.IsPlaced) continue;
    PlanStage<WallView> stage(scene.Room);
    ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
    stage.View->ChangeWall(scene.AtWall);
    // One behavior serves murals and the other room objects, and the scene may hold either.
    stage.View->ReplaceBehaviors(
        {New<WallBehaviors::MuralMoveResizeBehavior>(), New<WallBehaviors::RoomObjectMoveResizeBehavior>()});
    Prepare(stage, scene);
    for (int drag = 0; drag < 8; drag++) {
      const BoxObjectPositionInfo before = scene.Box();
      const CoordinateSpace2d plane = stage.View->GetCoordinateSpace();
      // The frame is measured in the elevation's own plane and anew for each drag, since the box
      // may have moved or changed its size.
      const auto frame = BoundingBoxN<Float2>::FromPoints(
          Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(before, plane)));
      const Float2 grips[] = {
          frame.GetCenter(), frame.GetCenter(), frame.Minimum, frame.Maximum, {frame.Maximum.X, frame.GetCenter().Y}};
      const Float2 from = grips[scene.Random.Below(5)];
      // The far targets reach below the floor, to -500, and up to 3000, so that the box is also
      // pushed against the floor and the ceiling.
      const Float2 to = scene.Random.Below(2)
                            ? Float2(scene.Random.Between(-4000, 8000), scene.Random.Between(-500, 3000))
                            : from + scene.Random.Within(500);
      stage.Drag(from, to);
      moved += !(scene.Box() == before);
      ASSERT_EQ(scene.FindFault(), "") << drag << " from " << from.ToString() << " to " << to.ToString() << " now at "
                                       << scene.Box().Location.ToMM().ToString();
    }
  }
  EXPECT_GT(moved, Rounds * 2);
}

TEST(BoxesStayInside, WhereverTheyAreDraggedIn3D) {
  int moved = 0;
  for (int round = 0; round < Rounds; round++) {
    SCOPED_TRACE(round);
    Furnished scene(unsigned(round) + 1);
    if (!scene.IsPlaced) continue;
    ToolStage3D stage;
    stage.Framework.Document->Room = scene.Room;
    // The stage was made with another room, so it has to be told that its room has been exchanged.
    stage.Updates->InvalidateRoom();
    stage.Use(New<BoxObjectMoveBehavior3D>());
    Prepare(stage, scene);
    for (int drag = 0; drag < 8; drag++) {
      const BoxObjectPositionInfo before = scene.Box();
      const Float3 center = before.Location.ToMM();
      // 1150 / 1992 is the tangent of 30°, so the view looks exactly at the centre of the box,
      // from 2300 mm away. It is set again before each drag because the box moves.
      stage.LookFrom(center + Float3(-1992, 0, 1150), 90,
                     30);  // from above: level with the ring, nothing can be turned
      const Float3 handles[] = {{0, 100, 0}, {-68, -68, 0}, {0, 0, 100}};  // an arrow, the ring and the Z arrow
      // Leaves out the Z arrow for blocks, since the judge would report a sunk block as a fault.
      const size_t held = As<Mural>(scene.Item) ? 2 : 3;                   // blocks may be sunk into the floor
      stage.DragPixels(stage.PixelOf(center + handles[scene.Random.Below(held)]), scene.Random.Within(900));
      moved += !(scene.Box() == before);
      ASSERT_EQ(scene.FindFault(), "") << drag << " at " << center.ToString() << " now at "
                                       << scene.Box().Location.ToMM().ToString();
    }
  }
  EXPECT_GT(moved, Rounds * 2);
}

// A wall before which a box can stand on the floor. There may be none before a wall in a niche, or under a low slope.
Ref<Wall> FindWallWithRoomFor(Distance3 size, const Room& room, const Judge& judge) {
  // An object is the stricter probe, because the roof stops it by its top. Where it fits, a block
  // of the same size does too.
  RoomObject box(New<RoomObjectData>());
  for (const Ref<Wall>& wall : room.Walls) {
    const Float2 start = wall->StartKnot->Location.ToMM(), along = WallTools::GetDirection(*wall);
    // Tries the wall in steps of 20 mm with the back of the box touching it. The first steps reach
    // beyond the corner and are turned down by the judge.
    for (float way = 0; way < WallExtensions::Length(*wall).ToMM(); way += 20) {
      const Float2 place = start + along * way + along.CwOrt() * (size.Y.ToMM() / 2);
      *box.Position = {{Distance2::FromMM(place), size.Z / 2}, WallExtensions::Angle(*wall), size};
      if (judge.FindFault(box, 0.1f).empty()) return wall;
    }
  }
  return {};
}

// What gets smaller also stays at one of the walls at which it stood.
TEST(BoxesStayInside, WhateverSizeOrAngleIsTyped) {
  int typed = 0;
  for (int round = 0; round < 3 * Rounds; round++) {
    Furnished scene(unsigned(round) + 1);
    if (!scene.IsPlaced) continue;
    // Must match the judge, which measures a block at its underside and an object at its top.
    const Roof roof = As<Mural>(scene.Item) ? Roof::Cuts : Roof::Stops;
    for (int step = 0; step < 8; step++) {
      SCOPED_TRACE(testing::Message() << round << ", step " << step);
      const BoxObjectPositionInfo before = scene.Box();
      Distance2 size = before.Scale.XY();
      Angle turn = before.Rotation;
      const size_t choice = scene.Random.Below(3);
      if (choice == 0) size.X = Distance::FromMM(std::round(scene.Random.Between(80, 2000)));
      if (choice == 1) size.Y = Distance::FromMM(std::round(scene.Random.Between(80, 900)));
      // Up to eight steps of 22.5° to either side, so up to half a turn. This gives right angles
      // as well as slanted ones.
      if (choice == 2) turn = turn + Angle::FromDegrees(std::round(scene.Random.Between(-8, 8)) * 22.5f);
      const BoxObjectPositionInfo after = Reshape(*scene.Room, roof, before, size, turn);
      // Reshape returns a box even if the room has no place for it. Such a result isn't applied,
      // and the next step goes on from the old box.
      if (!BoxSpace::ForMovingFrom(*scene.Room, roof, before).FindNearest(after)) continue;  // there is no room for it
      *As<IBoxPositionedItem>(scene.Item)->Position = after;
      EXPECT_EQ(scene.FindFault(), "");
      typed++;
      // Makes a test for walls out of a box. It keeps a reference, so the box must live as long as
      // the test is used.
      const auto standsAt = [](const BoxObjectPositionInfo& box) {
        return [&box](const Ref<Wall>& wall) { return WallExtensions::DistanceTo(*wall, box).ToMM() < 1; };
      };
      // A copy, because the walls at which the box did not stand are erased from it.
      std::vector<Ref<Wall>> walls = scene.Room->Walls;
      std::erase_if(walls, std::not_fn(standsAt(before)));
      const bool isSmaller = choice < 2 && size.X <= before.Scale.X && size.Y <= before.Scale.Y;
      // Applies when a size was typed that isn't larger and the box stood at some wall before.
      // Then one of those walls must still be within 1 mm; after turning or growing it may have to
      // leave them.
      EXPECT_TRUE(!isSmaller || walls.empty() || std::ranges::any_of(walls, standsAt(after)));
    }
  }
  EXPECT_GT(typed, 200);
}

// Boxes that are small enough to fit into each room, but may be meant to hang higher than it allows.
TEST(BoxesStayInside, WhereverTheyArePlaced) {
  for (int round = 0; round < Rounds; round++) {
    RandomOutlines random(unsigned(round) + 1);
    const Ref<Room> room = MakeRandomRoofedRoom(random);
    const Judge judge(*room);
    const Distance3 size =
        Distance3::FromMM(random.Between(100, 500), random.Between(100, 400), random.Between(100, 300));
    const auto factory = New<DefaultBlockFactory>(nullptr, size);
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = size;
    // A box of up to 300 mm meant to hang at 2400 would end at 2700, so the tool often has to
    // bring it down.
    data->MountingHeight = Distance::FromMM(random.Between(0, 2400));
    const auto expectInside = [&](const char* view) {
      // The tool must have placed exactly one box. It is taken out again afterwards, so that it
      // isn't in the way of the next one.
      ASSERT_EQ(room->Murals.size() + room->Objects.size(), 1) << view << round;
      const IBoxPositionedItem& item =
          room->Murals.empty() ? static_cast<IBoxPositionedItem&>(*room->Objects[0]) : *room->Murals[0];
      EXPECT_EQ(judge.FindFault(item, 2), "") << view << round << " at " << item.Position->Location.ToMM().ToString();
      room->Murals.clear();
      room->Objects.clear();
    };
    // Takes functions that make the tools, because the tools differ from view to view while the
    // steps stay the same.
    const auto place = [&](auto& stage, const char* view, auto makeBlockTool, auto makeObjectTool) {
      ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
      for (const bool isBlock : {true, false}) {
        if (isBlock)
          stage.Use(makeBlockTool());
        else
          stage.Use(makeObjectTool());
        // The preview first wanders through three other places, which may be outside the room.
        // What it met there must not spoil the place of the click.
        for (int step = 0; step < 3; step++) stage.MoveTo(random.Within(4500));
        stage.Click(random.Within(4500));
        expectInside(view);
      }
    };
    PlanStage<FloorView> plan(room);
    place(
        plan, "plan ", [&] { return New<FloorBehaviors::BlockCreateBehavior>(factory); },
        [&] { return New<FloorBehaviors::RoomObjectCreateBehavior>(data); });
    ToolStage3D space;
    space.Framework.Document->Room = room;
    space.Updates->InvalidateRoom();
    // Looks down almost vertically from 9 m, so that a point on the floor can be clicked.
    space.LookFrom({0, 0, 9000}, 0, 89);
    for (const bool isBlock : {true, false}) {
      if (isBlock)
        space.Use(New<BlockCreateBehavior3D>(factory));
      else
        space.Use(New<RoomObjectCreateBehavior3D>(data));
      space.Click(Float3(random.Within(4500), 0));
      expectInside("3D ");
    }
    const Ref<Wall> wall = FindWallWithRoomFor(size, *room, judge);
    // In an elevation the box has to stand at the wall that is shown. If no wall has room for it,
    // this last part is left out for the round.
    if (!wall) continue;
    PlanStage<WallView> elevation(room);
    elevation.View->ChangeWall(wall);
    place(
        elevation, "elevation ", [&] { return New<WallBehaviors::BlockCreateBehavior>(factory); },
        [&] { return New<WallBehaviors::RoomObjectCreateBehavior>(data); });
  }
}

}  // namespace
}  // namespace tessor
