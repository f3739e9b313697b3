/*
 * Puts each recorded room through seeded runs of edits and checks two laws: partial updates leave
 * the room as a full rebuild does, and undoing and redoing leads back through the same states.
 * Both tests flatten a room into numbers with Measure and compare two such lists by position with
 * ExpectSame, so they rely on walls, murals, apertures and faces keeping their order.
 */
#include <gtest/gtest.h>

#include "commands/StageEditor.h"
#include "model/RecordedRooms.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Indicators.h"

namespace tessor {
namespace {

// A list of numbers by which rooms are compared: all positions in mm, the number of indicators, and the visible area of
// each face and region in cm². Caps are summed up, since they come and go with the outlines of their bodies.
std::vector<double> Measure(const Room& room) {
  std::vector<double> values{room.WallHeight.ToMM(), double(room.Indicators.size())};
  const auto addPoint = [&](Float3 point) { values.insert(values.end(), {point.X, point.Y, point.Z}); };
  const auto areaOf = [](const Area& area) { return area.CalculateArea() / 100; };
  for (const Ref<Wall>& wall : room.Walls) {
    addPoint({wall->StartKnot->Location.ToMM(), 0});
    addPoint({wall->EndKnot->Location.ToMM(), 0});
  }
  for (const Ref<Mural>& mural : room.Murals) addPoint(mural->Position->Location.ToMM());
  for (const Ref<Aperture>& aperture : room.Apertures) addPoint(aperture->FrontHalfCoordinateSpace().OriginNative);

  double caps = 0, coveredCaps = 0;
  for (const Ref<ConstructionFace>& face : RoomExtensions::GetAllFaces(RoomExtensions::GetAllConstructions(room))) {
    // A face that can't join adds to one of two sums instead of the list, so its coming or going
    // doesn't shift later values. Two sums, because one alone wouldn't show a cap that loses its
    // covering at the same size.
    if (!face->CanJoin()) {
      (As<EmptyRegion>(face->BackgroundRegion) ? caps : coveredCaps) += areaOf(face->BackgroundRegion->FinalArea);
      continue;
    }
    values.push_back(areaOf(face->OverlapArea));
    values.push_back(areaOf(face->BackgroundRegion->OriginalArea));
    values.push_back(areaOf(face->BackgroundRegion->FinalArea));
    for (const Ref<SurfaceRegion>& region : face->Regions()) values.push_back(areaOf(region->FinalArea));
  }
  values.insert(values.end(), {caps, coveredCaps});
  return values;
}

void ExpectSame(const std::vector<double>& values, const std::vector<double>& expected) {
  // The loop reads expected by the indexes of values, so a difference in size has to end the
  // function here.
  ASSERT_EQ(values.size(), expected.size());
  for (size_t i = 0; i < values.size(); i++) ASSERT_NEAR(values[i], expected[i], 1) << "value " << i;
}

constexpr int histories = 2, edits = 12;  // for each recorded room

TEST(UpdateRoom, LeavesTheSameRoomAfterAnEditAsAfterAFullRebuild) {
  for (const std::string& room : RecordedRooms())
    for (int seed = 0; seed < histories; seed++) {
      StageEditor editor(LoadRoom(room), unsigned(seed));
      for (int edit = 0; edit < edits; edit++) {
        SCOPED_TRACE(room + ", seed " + std::to_string(seed) + ", edit " + std::to_string(edit));
        editor.Edit();
        // Compares after edits 2, 5, 8 and 11, so that the differences of three partial updates
        // can add up before a rebuild clears them.
        if (edit % 3 != 2) continue;
        // The rebuild changes this same room, so it has to be measured first.
        const std::vector<double> partial = Measure(*editor.Stage.Room);
        editor.Stage.Rebuild();
        ASSERT_NO_FATAL_FAILURE(ExpectSame(partial, Measure(*editor.Stage.Room)));
      }
    }
}

TEST(UpdateRoom, GivesTheSameRoomBackWhenEditsAreUndone) {
  for (const std::string& room : RecordedRooms())
    for (int seed = 0; seed < histories; seed++) {
      StageEditor editor(LoadRoom(room), unsigned(seed));
      CommandsManager& commands = editor.Stage.Commands;
      for (int edit = 0; edit < edits; edit++) editor.Edit();
      while (commands.CanRedo()) editor.Redo();

      // Newest state first: each undo appends an older one, until the oldest is at the back.
      std::vector<std::vector<double>> states{Measure(*editor.Stage.Room)};
      while (commands.CanUndo()) {
        editor.Undo();
        states.push_back(Measure(*editor.Stage.Room));
      }
      while (commands.CanRedo()) {
        SCOPED_TRACE(room + ", seed " + std::to_string(seed) + ", step " + std::to_string(states.size()));
        // The back is the state the room is in now. With S2, S1, S0 listed and the room at S0,
        // popping leaves S1 at the back, which is what the redo has to give.
        states.pop_back();
        editor.Redo();
        ASSERT_NO_FATAL_FAILURE(ExpectSame(Measure(*editor.Stage.Room), states.back()));
      }
    }
}

}  // namespace
}  // namespace tessor
