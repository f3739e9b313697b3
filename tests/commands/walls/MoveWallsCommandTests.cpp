/*
 * Checks where windows and covered areas end up when MoveWallsCommand brings walls to new places,
 * and what undo gives back. When a wall is dragged by hand, they stay where they are in the room;
 * when a length is corrected, they keep to the start of their wall or to the corner at its end.
 * CoveredRoom covers walls, reads the areas back and makes the commands. A drag is a row of
 * commands with one Commit after them, whereas Edit makes each correction a step of undo.
 */
#include "commands/walls/MoveWallsCommand.h"

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "geometry/Convert.h"

namespace tessor {
namespace {

// The left and the right side of an area, from the start of its wall, and its height above the floor.
struct Covered {
  int Left, Right, Height;
  bool operator==(const Covered&) const = default;
};

std::ostream& operator<<(std::ostream& out, const Covered& area) {
  return out << area.Left << " to " << area.Right << ", " << area.Height << " high";
}

// A rectangular room, 3 m wide, whose first and third wall can be covered.
struct CoveredRoom : RoomStage {
  explicit CoveredRoom(const std::vector<Float2>& corners = {{0, 0}, {3000, 0}, {3000, 2400}, {0, 2400}}) {
    AddWalls(corners);
  }

  // Lays an area of this width and height on the wall, standing on the floor. Y grows downwards on
  // a face, so the floor is at MaxY and the middle lies half the height above it.
  void Cover(size_t wall, const Covered& area) {
    const ConstructionFace& face = *Room->Walls[wall]->FrontFace;
    const float width = float(area.Right - area.Left), height = float(area.Height);
    const Geom2D::Vector2D middle(area.Left + width / 2, face.Area.GetBounds().MaxY() - height / 2);
    const auto place = AffineTransform::CreateTransform(width, height, 0, middle);
    NoSelection selection;
    Edit(New<CreateRegionCommand>(selection, New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(place), place),
                                  Room->Walls[wall]->FrontFace, false));
  }
  // The areas come in the order in which the face holds them, and the comparisons depend on it.
  std::vector<Covered> Read(size_t wall) const {
    std::vector<Covered> areas;
    for (const Ref<SurfaceRegion>& area : Room->Walls[wall]->FrontFace->Regions()) {
      const auto bounds = area->OriginalArea.GetBounds();
      areas.push_back(
          {int(std::lround(bounds.MinX())), int(std::lround(bounds.MaxX())), int(std::lround(bounds.Height))});
    }
    return areas;
  }
  // Brings the left wall, which is the last one, or the right one to this place.
  Ref<CommandBase> Move(size_t wall, float x, MovedBy by) const {
    // Only X changes, so the wall moves parallel to itself if it runs along Y.
    const Distance2 start = Mm(x, Room->Walls[wall]->StartKnot->Location.Y.ToMM());
    const Distance2 end = Mm(x, Room->Walls[wall]->EndKnot->Location.Y.ToMM());
    return New<MoveWallsCommand>(*Room, WallPlaces{{Room->Walls[wall], start, end}}, by);
  }
};

// Indices into a room with four corners; a joint in the first side shifts them by one.
constexpr size_t RightWall = 1, LeftWall = 3;

// The first wall is measured from its left end, and the third from its right one.
TEST(MoveWallsCommand, LeavesOpeningsAndAreasWhereTheyAreInTheRoomWhenAWallIsDragged) {
  CoveredRoom room;
  std::vector<Ref<Aperture>> windows;
  for (const size_t i : {0, 2}) {
    room.Cover(i, {400, 1000, 500});
    windows.push_back(room.AddAperture(room.Room->Walls[i], {500, 600}, 1500, 900));
  }
  const auto read = [&] {
    std::vector<int> places;
    for (size_t i = 0; i < windows.size(); i++) {
      const ConstructionFace& wall = *room.Room->Walls[2 * i]->FrontFace;
      const Float2 middle = ToZelcraftVector(wall.Regions()[0]->Transform.Offset());
      places.push_back(int(std::lround(wall.CoordinateSpace->ToGlobalSpace(middle).X)));
      places.push_back(int(std::lround(windows[i]->FrontHalfCoordinateSpace().OriginNative.X)));
    }
    return places;
  };
  const std::vector<int> before = read();
  for (const auto& [wall, x] : {std::pair(RightWall, 3500), {LeftWall, -500}, {RightWall, 2700}, {LeftWall, 300}}) {
    const float from = room.Room->Walls[wall]->StartKnot->Location.X.ToMM();
    // The drag passes its goal and comes back: from 3000 to 3500 it goes over 3100 and 3650. The
    // last step is exactly the goal, since std::lerp gives its end at 1.
    for (const float part : {0.2f, 1.3f, 1.0f})
      room.Commands.Do(room.Move(wall, std::lerp(from, float(x), part), MovedBy::Hand));
    room.Commands.Commit();
    room.Frame();
    EXPECT_EQ(read(), before) << "wall " << wall << " at " << x;
  }
  for (int i = 0; i < 4; i++) {
    room.Undo();
    EXPECT_EQ(read(), before);
  }
  EXPECT_EQ(room.Room->Walls[0]->StartKnot->Location, Mm(0, 0)) << "each drag is one step of undo";
}

// Both ends of the front of a bay can move along it when it is dragged.
TEST(MoveWallsCommand, TakesAlongWhatLiesOnAWallOnlyAsFarAsBothItsEndsMoveAlongIt) {
  const struct {
    float Start, End;  // where the front is dragged to; it was from 1000 to 3000
    float Window;      // how far it is then from the start
  } cases[] = {{1300, 2700, 400}, {1300, 3300, 700}, {1300, 3500, 700}, {500, 2900, 1100}, {1000, 3000, 700}};
  // The window moves by what both ends have in common. From 1000 and 3000 to 1300 and 3500 they
  // share 300, so it stays 700 from the start. To 1300 and 2700 they move against each other, so
  // it stays at 1700 in the room, which is 400 from the start.
  for (const auto& [start, end, expected] : cases) {
    SCOPED_TRACE(testing::Message() << "from " << start << " to " << end);
    RoomStage room;
    room.AddWalls({{0, 0}, {1000, -1000}, {3000, -1000}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const Ref<Wall> front = room.Room->Walls[1];
    const Ref<Aperture> window = room.AddAperture(front, {600, 600}, 700, 900);
    const auto getDistance = [&] {
      return front->FrontFace->CoordinateSpace->Project(window->FrontHalfCoordinateSpace().OriginNative).X;
    };
    // The way there doesn't matter.
    for (const auto& [x, otherX] : {std::pair(1000.0f, 3200.0f), {900, 2500}, {1400, 3100}, {start, end}})
      room.Commands.Do(
          New<MoveWallsCommand>(*room.Room, WallPlaces{{front, Mm(x, -1200), Mm(otherX, -1200)}}, MovedBy::Hand));
    room.Commands.Commit();
    room.Frame();
    // The whole drag counts, not its steps. Added up step by step, the way to 1300 and 2700 would
    // shift the window by 0, -100, 500 and -100, and leave it 700 from the start instead of 400.
    EXPECT_NEAR(getDistance(), expected, 0.1f);
    room.Undo();
    EXPECT_NEAR(getDistance(), 700, 0.1f);
    EXPECT_EQ(front->StartKnot->Location, Mm(1000, -1000)) << "a drag is one step of undo";
  }
}

TEST(MoveWallsCommand, IsNoStepOfUndoIfTheDragEndsWhereItBegan) {
  CoveredRoom room;
  const Ref<WallKnot> corner = room.Room->Walls[0]->StartKnot;
  room.Commands.Clear();
  // The steps add up to nothing, and Commit tells by false that there was nothing to keep.
  for (const Distance2 step : {Mm(100, 0), Mm(0, 100), Mm(-100, -100)})
    room.Commands.Do(OrthoWallMoveHelper::GetOrthogonalMoveCommand(*room.Room, corner, step));
  EXPECT_FALSE(room.Commands.Commit());
}

TEST(MoveWallsCommand, KeepsAreasAtTheirCornersWhenALengthIsCorrected) {
  // Both lists are measured from the start of the wall, so they hold for either moving wall. An
  // area at one corner keeps its width; beside it, the one that fills the rest takes up the 100,
  // as does one that reaches both corners.
  const struct {
    const char* Name;
    std::vector<Covered> Drawn, After;  // when the wall has become 100 longer
  } cases[] = {
      {"a shower at the start", {{0, 900, 2500}}, {{0, 900, 2500}}},
      {"a shower at the end", {{2100, 3000, 2500}}, {{2200, 3100, 2500}}},
      {"one at each", {{0, 900, 2500}, {2100, 3000, 2500}}, {{0, 900, 2500}, {2200, 3100, 2500}}},
      {"a shower at the start, and the rest", {{0, 900, 2500}, {900, 3000, 1200}}, {{0, 900, 2500}, {900, 3100, 1200}}},
      {"a bath at the end, and the rest", {{1300, 3000, 2500}, {0, 1300, 1200}}, {{1400, 3100, 2500}, {0, 1400, 1200}}},
      {"two of one height", {{0, 900, 1200}, {900, 3000, 1200}}, {{0, 900, 1200}, {900, 3100, 1200}}},
      {"from corner to corner", {{0, 3000, 1200}}, {{0, 3100, 1200}}},
      {"at no corner", {{1000, 1600, 1200}}, {{1000, 1600, 1200}}}};
  for (const auto& [name, drawn, after] : cases)
    for (const size_t moving : {LeftWall, RightWall}) {
      SCOPED_TRACE(std::string(name) + (moving == LeftWall ? ", the left wall moves" : ", the right wall moves"));
      CoveredRoom room;
      for (const Covered& area : drawn) room.Cover(0, area);
      const Ref<Aperture> window = room.AddAperture(room.Room->Walls[0], {500, 600}, 1700, 900);
      const auto getDistance = [&] {
        return std::lround(room.Room->Walls[0]
                               ->FrontFace->CoordinateSpace->Project(window->FrontHalfCoordinateSpace().OriginNative)
                               .X);
      };
      const float place = moving == LeftWall ? 0 : 3000;
      room.Edit(room.Move(moving, moving == LeftWall ? -100 : 3100, MovedBy::Measure));
      EXPECT_EQ(room.Read(0), after);
      // The window keeps its 1700 from the start even when the start itself goes to -100, so it
      // then moves in the room.
      EXPECT_EQ(getDistance(), 1700);
      room.Edit(room.Move(moving, place, MovedBy::Measure));
      EXPECT_EQ(room.Read(0), drawn) << "corrected back";
      room.Undo();
      EXPECT_EQ(room.Read(0), after);
      room.Undo();
      EXPECT_EQ(room.Read(0), drawn);
    }
}

TEST(MoveWallsCommand, BringsAreasBackThatAMistypedLengthPushedOverEachOther) {
  const std::vector<Covered> drawn{{0, 900, 2500}, {1000, 3000, 1200}};
  CoveredRoom room;
  for (const Covered& area : drawn) room.Cover(0, area);
  // At 1200, areas of 900 and 2000 have no room side by side. Back at 3000, both widths and the
  // gap of 100 between them are expected again.
  for (const float x : {1200.0f, 3000.0f}) room.Edit(room.Move(RightWall, x, MovedBy::Measure));
  EXPECT_EQ(room.Read(0), drawn);
}

// People see one side of the room, and no joint.
TEST(MoveWallsCommand, KeepsAreasTogetherThatMeetAtAJointOfWallsInLine) {
  // In the second case the shower runs from 1700 to 3000 along both walls and keeps its 1300:
  // afterwards it begins at 1800, with 200 before the joint and 1100 after it.
  const struct {
    const char* Name;
    std::vector<Covered> First, Second, FirstAfter, SecondAfter;  // when the side has become 100 longer at its end
  } cases[] = {{"from corner to corner", {{0, 2000, 1200}}, {{0, 1000, 1200}}, {{0, 2000, 1200}}, {{0, 1100, 1200}}},
               {"a shower over the joint, and the rest",
                {{0, 1700, 1200}, {1700, 2000, 2500}},
                {{0, 1000, 2500}},
                {{0, 1800, 1200}, {1800, 2000, 2500}},
                {{0, 1100, 2500}}}};
  for (const auto& [name, first, second, firstAfter, secondAfter] : cases) {
    SCOPED_TRACE(name);
    CoveredRoom room({{0, 0}, {2000, 0}, {3000, 0}, {3000, 2400}, {0, 2400}});
    for (const Covered& area : first) room.Cover(0, area);
    for (const Covered& area : second) room.Cover(1, area);
    room.Edit(room.Move(2, 3100, MovedBy::Measure));
    EXPECT_EQ(room.Read(0), firstAfter);
    EXPECT_EQ(room.Read(1), secondAfter);
    room.Edit(room.Move(2, 3000, MovedBy::Measure));
    EXPECT_EQ(room.Read(0), first) << "corrected back";
    EXPECT_EQ(room.Read(1), second) << "corrected back";
  }
}

}  // namespace
}  // namespace tessor
