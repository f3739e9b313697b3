/*
 * Checks that windows and covered areas stay where they are in the room when a wall beside theirs
 * is moved and KeepPlacesCommand runs afterwards. The places are read once before the moves, and
 * the same list is expected after each move and after each undo.
 */
#include "commands/walls/KeepPlacesCommand.h"

#include "commands/NoSelection.h"
#include "commands/RoomStage.h"
#include "commands/coverings/RegionCommands.h"
#include "commands/walls/WallCommands.h"
#include "geometry/Convert.h"

namespace tessor {
namespace {

// The first wall is measured from its left end, and the third from its right one.
TEST(KeepPlacesCommand, LeavesOpeningsAndAreasWhereTheyAreInTheRoom) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {3000, 0}, {3000, 2400}, {0, 2400}});
  Room& room = *stage.Room;
  NoSelection selection;
  std::vector<Ref<SurfaceRegion>> areas;
  std::vector<Ref<Aperture>> windows;
  for (const size_t i : {0, 2}) {
    const auto place = AffineTransform::CreateTransform(600, 500, 0, {700, 2250});
    areas.push_back(New<EmptyRegion>(Area(400, 2000, 600, 500), place));
    stage.Edit(New<CreateRegionCommand>(selection, areas.back(), room.Walls[i]->FrontFace, false));
    windows.push_back(stage.AddAperture(room.Walls[i], {500, 600}, 1500, 900));
  }
  const auto read = [&] {
    std::vector<int> places;
    for (size_t i = 0; i < areas.size(); i++) {
      const CoordinateSpace2d& wall = *room.Walls[2 * i]->FrontFace->CoordinateSpace;
      const Float2 middle = ToZelcraftVector(areas[i]->Transform.Offset());
      // Compared in the room and not along the wall, since a wall's start can move: the second
      // area's middle is at 3000 - 700 = 2300, so with the right wall at 3500 it is 1200 from the
      // start.
      places.push_back(int(std::lround(wall.ToGlobalSpace(middle).X)));
      places.push_back(int(std::lround(windows[i]->FrontHalfCoordinateSpace().OriginNative.X)));
    }
    return places;
  };
  const std::vector<int> before = read();
  for (const auto& [wall, x] : {std::pair(1, 3500), {3, -500}, {1, 2700}, {3, 300}}) {
    const Distance2 start = Mm(float(x), room.Walls[wall]->StartKnot->Location.Y.ToMM()),
                    end = Mm(float(x), room.Walls[wall]->EndKnot->Location.Y.ToMM());
    // Not committed by itself, so the next command joins it and one undo takes back both.
    stage.Commands.Do(New<WallMoveCommand>(room.Walls[wall], room.Floor, room.Ceiling, start, end));
    stage.Edit(New<KeepPlacesCommand>(room));
    EXPECT_EQ(read(), before) << "wall " << wall << " at " << x;
  }
  for (int i = 0; i < 4; i++) {
    stage.Undo();
    EXPECT_EQ(read(), before);
  }
}

}  // namespace
}  // namespace tessor
