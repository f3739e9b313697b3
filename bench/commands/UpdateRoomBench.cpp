/*
 * Times how a room of many walls is updated after four changes: the whole room invalidated, a
 * window moved, a block moved and one wall face invalidated. Each benchmark builds its own
 * LargeRoom before the timed loop, then makes its change and calls Frame in each iteration,
 * directly or through Rebuild. The time therefore covers the change as well as the update that
 * follows.
 */
#include <benchmark/benchmark.h>

#include "commands/core/CommandsManager.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/room/RoomsMaker.h"

// A room of 100 walls, each with a window. Moving one of them should take a tenth of a full rebuild at most.
namespace tessor {
namespace {

struct LargeRoom {
  LargeRoom() {
    // Bays of one metre along two long sides.
    std::vector<Distance2> corners;
    constexpr int bays = 24;
    for (int i = 0; i <= bays; i++) {
      const float depth = i % 2 ? -1000 : 0;
      corners.push_back(Distance2::FromMM(1500 * float(i), depth));
      corners.push_back(Distance2::FromMM(1500 * float(i + 1), depth));
    }
    const size_t oneSide = corners.size();
    // Mirrors the side at y = 2500, in reverse order so that the outline runs on round the room.
    // The 50 corners become 100, and a bay at -1000 comes back at 6000. The index is unsigned,
    // hence the test before the decrement.
    for (size_t i = oneSide; i-- > 0;) corners.push_back({corners[i].X, Distance::FromMM(5000) - corners[i].Y});
    RoomsMaker::AddWalls(*Room, corners, RoomsMaker::Outline::Closed);
    Rebuild();

    for (const Ref<Wall>& wall : Room->Walls) {
      const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
      const CoordinateSpace2d place(plane.ToGlobalSpace({200, 500}), plane.DirectionY, plane.DirectionX);
      DoAndCommit(Commands, New<CreateApertureCommand>(*Room, Distance3::FromMM(600, 150, 1000),
                                                       New<ConstructiveAperture>(), place, wall, *wall->FrontFace));
    }
    Frame();
  }

  void Frame() { Updates->UpdateConnectorsAndRaiseEvents(*Room); }
  void Rebuild() {
    Updates->InvalidateRoom();
    Frame();
  }

  // Must stay above Commands, which is initialised with it. All three members exist before the
  // constructor's body runs.
  const Ref<UpdatesManager> Updates = New<UpdatesManager>();
  CommandsManager Commands{Updates};
  const Ref<tessor::Room> Room = New<tessor::Room>(Distance::FromMM(2500));
};

void FullRebuild(benchmark::State& state) {
  LargeRoom room;
  for (auto _ : state) room.Rebuild();
}
BENCHMARK(FullRebuild)->Unit(benchmark::kMicrosecond);

void MoveWindow(benchmark::State& state) {
  LargeRoom room;
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*room.Room->Apertures[50], *room.Room);
  float place = 0;
  for (auto _ : state) {
    // Gives 10, 20, ..., 300, 0 and so on, so that each iteration really moves the window.
    place = place < 300 ? place + 10 : 0;
    DoAndCommit(room.Commands, New<SetApertureRelativeDistanceCommand>(binding, Distance2::FromMM(place, 0)));
    room.Frame();
  }
}
BENCHMARK(MoveWindow)->Unit(benchmark::kMicrosecond);

// A block that slides along a wall, in a room with as many blocks as walls on one side.
void MoveBlock(benchmark::State& state) {
  LargeRoom room;
  const Distance3 size = Distance3::FromMM(500, 200, 900);
  const DefaultBlockFactory factory(nullptr, size);
  const auto placeOf = [&](float x, float y) {
    return BoxObjectPositionInfo{Distance3::FromMM(x, y, 450), Angle(), size};
  };
  // Even blocks stand at y = 100 and odd ones at -900, 100 mm inside the wall line of their bay,
  // which is half their depth. Block 10 starts at x = 1500 * 10 + 400 = 15400, where the loop
  // below slides it.
  for (int i = 0; i < 24; i++)
    DoAndCommit(room.Commands,
                New<CreateBlockCommand>(*room.Room, placeOf(1500 * float(i) + 400, i % 2 ? -900 : 100), factory));
  room.Frame();
  float along = 0;
  for (auto _ : state) {
    along = along < 300 ? along + 10 : 0;
    DoAndCommit(room.Commands,
                New<MuralMoveResizeCommand>(*room.Room, room.Room->Murals[10], placeOf(15400 + along, 100)));
    room.Frame();
  }
}
BENCHMARK(MoveBlock)->Unit(benchmark::kMicrosecond);

void EditRegion(benchmark::State& state) {
  LargeRoom room;
  for (auto _ : state) {
    room.Updates->InvalidateObject(room.Room->Walls[50]->FrontFace);
    room.Frame();
  }
}
BENCHMARK(EditRegion)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
