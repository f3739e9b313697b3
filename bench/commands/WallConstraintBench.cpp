#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "commands/walls/WallConstraint.h"
#include "model/room/Room.h"
#include "model/room/RoomClone.h"
#include "model/room/RoomsMaker.h"
#include "model/settings/Settings.h"

// A round room of 40 walls. Checking whether a wall may be moved happens several times for each move of the pointer, so
// it should cost only a small multiple of copying the room, on which copy the move is tried.
namespace tessor {
namespace {

Ref<Room> MakeRoundRoom() {
  constexpr int walls = 40;
  std::vector<Distance2> corners;
  for (int i = 0; i < walls; i++) {
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / walls;
    corners.push_back(Distance2::FromMM(8000 * std::cos(angle), 8000 * std::sin(angle)));
  }
  Ref<Room> room = New<Room>(Settings::DefaultWallHeight);
  RoomsMaker::AddWalls(*room, corners, RoomsMaker::Outline::Closed);
  return room;
}

void Clone(benchmark::State& state) {
  const Ref<Room> room = MakeRoundRoom();
  for (auto _ : state) benchmark::DoNotOptimize(RoomClone(*room).GetClonedRoom());
}
BENCHMARK(Clone)->Unit(benchmark::kMicrosecond);

void MoveWall(benchmark::State& state) {
  const Ref<Room> room = MakeRoundRoom();
  const bool isOrthogonal = state.range(0) != 0;
  for (auto _ : state)
    benchmark::DoNotOptimize(
        WallConstraint::IsConstrainedWall(*room, *room->Walls[7], Distance2::FromMM(10, 5), isOrthogonal));
}
BENCHMARK(MoveWall)->Arg(false)->Arg(true)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
