/*
 * Times laying the tiles of a round floor, rebuilding the floor with them, and the 3D view at rest
 * and under a moving pointer. RoundRoom sets up the model, the tiled region and the view, and each
 * benchmark makes its own. Changes to the model take effect in two steps: something is marked as
 * invalid, then Frame lets the updates manager work through it. The view catches up separately, in
 * OnTick.
 */
#include <benchmark/benchmark.h>

#include "commands/updates/UpdatesManager.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/Grout.h"
#include "model/products/Tile.h"
#include "model/room/RoomsMaker.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "model/tiling/SingleTile.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObject.h"
#include "views/ViewStage.h"

// A round room of 100 walls on 20,000 tiles. Building the floor should take at most 1.5 times as long as laying its
// tiles, a frame without changes less than 0.2 ms, and a move of the pointer less than 1 ms.
namespace tessor {
namespace {

// Ignores all scene events, so no front end's work enters the timings.
struct NoFrontEnd : SceneUpdatesListener {
  void SceneObjectAdded(SceneObject&) override {}
  void SceneObjectUpdated(SceneObject&) override {}
  void SceneObjectRemoved(SceneObject&) override {}
};

struct RoundRoom {
  RoundRoom() {
    Room& room = *Framework.Document->Room;
    std::vector<Distance2> corners;
    for (int i = 0; i < 100; ++i)
      corners.push_back(Distance2::InDirection(Angle::FromDegrees(3.6f * float(i)), Distance::FromM(8)));
    RoomsMaker::AddWalls(room, corners, RoomsMaker::Outline::Closed);
    // The walls must be worked into the room first, because the region below takes the floor's
    // area from it.
    Rebuild();

    const auto metadata = New<Tile::TileMetadata>();
    metadata->TileVariantsCount = 1;
    // Tiles of 98 mm and joints of 2 mm repeat every 100 mm. A circle of 8 m radius covers about
    // 201 square metres, hence some 20,000 tiles.
    const auto tile = New<Tile>(Tile{metadata, Distance::FromMM(98), Distance::FromMM(98)});
    const auto schema = New<SimpleTilingSchema>(tile, Distance::FromMM(2), Distance());
    const Ref<ConstructionFace>& floor = room.Floor->Face;
    Region = New<TiledSurfaceRegion>(floor->Area, Geom2D::AffineTransform(), schema, GroutFactory::GetDefaultGrout());
    floor->AddRegion(Region);
    Rebuild();
    View = MakeView<View3D>(Framework, nullptr);
    View->SetPixelSize({1000, 800});
    View->SetListener(&Listener);
    // This first tick is done here so that the benchmarks start with a view that has already
    // caught up with the room.
    View->OnTick();
  }
  // Deactivates the view while the framework and the listener still exist. Members are destroyed
  // in reverse order of declaration, so View must stay declared after both, as it was given a
  // pointer to Listener.
  ~RoundRoom() { View->Deactivate(); }
  void Rebuild() const {
    Framework.UpdatesManager->InvalidateRoom();
    Frame();
  }
  void Frame() const { Framework.UpdatesManager->UpdateConnectorsAndRaiseEvents(*Framework.Document->Room); }

  // Lays the tiles with a clone of the schema, so that no cached result is used.
  TileList LayTiles() const {
    const auto schema = Region->TilingSchema->Clone();
    return schema->CalculateTiles(*schema->Tiles()[0], Region->FinalArea, 0, {}, {}, true);
  }

  tessor::Framework Framework;
  NoFrontEnd Listener;
  Ref<TiledSurfaceRegion> Region;
  Ref<View3D> View;
};

void LayTiles(benchmark::State& state) {
  const RoundRoom room;
  for (auto _ : state) benchmark::DoNotOptimize(room.LayTiles());
  // Lays the tiles once more outside the loop, just to report their number.
  state.counters["tiles"] = double(room.LayTiles()->size());
}
BENCHMARK(LayTiles)->Unit(benchmark::kMillisecond);

void BuildTheFloorWithThem(benchmark::State& state) {
  const RoundRoom room;
  for (auto _ : state) {
    // A fresh clone in each iteration makes the schema lay its tiles anew. The room is const, but
    // Region only refers to the shared object, which can still be changed.
    room.Region->TilingSchema = room.Region->TilingSchema->Clone();
    // Replacing the schema is followed by marking the floor's face, so that the next Frame
    // rebuilds this face without invalidating the whole room.
    room.Framework.UpdatesManager->ConstructionFace().NotifyInvalidated(room.Framework.Document->Room->Floor->Face);
    room.Frame();
  }
}
BENCHMARK(BuildTheFloorWithThem)->Unit(benchmark::kMillisecond);

void FrameAtRest3D(benchmark::State& state) {
  const RoundRoom room;
  // Nothing changes between the ticks, so this is what an idle view costs per frame.
  for (auto _ : state) room.View->OnTick();
  state.counters["objects"] = double(room.View->AllSceneObjects().size());
}
BENCHMARK(FrameAtRest3D)->Unit(benchmark::kMicrosecond);

void PointerMove3D(benchmark::State& state) {
  const RoundRoom room;
  float x = 0;
  // Moves one pixel further each time and starts again at 0 after 900, so every event has a new
  // position.
  for (auto _ : state) room.View->OnMouseMove({{}, {x = x < 900 ? x + 1 : 0, 400}, room.View});
}
BENCHMARK(PointerMove3D)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
