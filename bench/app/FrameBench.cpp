// Whole frames of the planner at 1280 x 800, driven by the mouse, in a tiled hall of 100 walls and 24 windows with
// 20,000 tiles on its floor. The rows "Largest" are for a hall of 60 walls with 30,000 tiles, 150 objects and 12
// blocks. Run with SDL_VIDEODRIVER=offscreen.
//
// The reported time is the CPU time of the planner's thread in milliseconds, without the OpenGL draw calls; the goal is
// 16. The counter "longest" is the slowest run, and "rasteriser" the time that drawing the last frame adds on all
// threads.
#include <SDL.h>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include <algorithm>
#include <ctime>
#include <functional>

#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "commands/core/CommandsManager.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "engine/Stage.h"
#include "frontend/Frontend.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/elements/WallKnot.h"
#include "model/products/Tile.h"
#include "model/project/ISelectionManager.h"
#include "model/room/RoomsMaker.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/coverings/CoveringInteractions.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "views/base/View2DBase.h"
#include "views/base/ViewManipulatorExtensions.h"

namespace tessor {
namespace {

constexpr int Left = 0, Right = 1, Middle = 2;  // mouse buttons
constexpr Float2 Centre{650, 400};              // the centre of the area between the panels, in pixels

struct HallPlan {
  float Length, Depth, Tile;  // mm
  int Niches;                 // in each long side
  int Blocks, Washbasins;     // that stand on the floor
};
// The measures of the first hall are whole tiles, so that many start points give the same layout. In the second one
// nothing fits, as in real rooms.
constexpr HallPlan Fitted{25000, 7500, 98, 12, 0, 1}, Largest{30030, 9770, 97, 7, 12, 136};

// The last wall is the end wall at x = 0.
std::vector<Distance2> GetCorners(const HallPlan& hall) {
  std::vector<Distance2> corners{Distance2::Zero};
  const float pitch = (hall.Length - 1000) / float(hall.Niches);
  for (int i = 0; i < hall.Niches; i++)
    for (const Float2 corner : {Float2(-500, 0), Float2(-500, -500), Float2(500, -500), Float2(500, 0)})
      corners.push_back(Distance2::FromMM(corner + Float2(1500 + pitch * float(i), 0)));
  corners.push_back(Distance2::FromMM(hall.Length, 0));
  for (std::size_t i = corners.size(); i-- > 0;)
    corners.push_back({corners[i].X, Distance::FromMM(hall.Depth) - corners[i].Y});
  return corners;
}

// Tiles the face in half bond, the costly case in which each tile has a joint of its own.
void Cover(ConstructionFace& face, Distance side) {
  const auto metadata = New<Tile::TileMetadata>();
  metadata->BrandID = "1";
  metadata->ObjectID = "11002";
  metadata->TileVariantsCount = 1;
  const auto tile = New<Tile>(Tile{metadata, side, side});
  const auto schema = New<SimpleTilingSchema>(tile, Distance::FromMM(2), Distance());
  schema->SetBanding(2);
  face.BackgroundRegion = TiledRegionFactory(schema).MakeRegion(face.Area, face.BackgroundRegion->Transform);
}

Ref<RoomObjectData> MakeWashbasin() {
  const auto metadata = New<RoomObjectData::SaniMetadata>();
  metadata->BrandID = "sample-bath";
  metadata->ObjectID = "101";
  const auto data = New<RoomObjectData>();
  data->Metadata = metadata;
  data->Dimensions = Distance3::FromMM(600, 450, 200);
  return data;
}

// Places for `count` things on the floor, in three rows along the hall.
std::vector<Distance2> SpreadOut(const HallPlan& hall, int count) {
  std::vector<Distance2> places;
  for (int i = 0; i < count; i++)
    places.push_back(Distance2::FromMM(hall.Length * (float(i / 3) + 0.5f) / float((count + 2) / 3),
                                       hall.Depth * float(i % 3 + 1) / 4));
  return places;
}

// Each niche has a window and a washbasin. The last object stands in the middle.
Ref<Room> MakeHall(const HallPlan& hall) {
  const auto room = New<Room>(Distance::FromMM(2500));
  const auto updates = New<UpdatesManager>();
  CommandsManager commands(updates);
  RoomsMaker::AddWalls(*room, GetCorners(hall), RoomsMaker::Outline::Closed);
  updates->InvalidateRoom();
  updates->UpdateConnectorsAndRaiseEvents(*room);

  const auto addWashbasin = [&](Distance2 place) {
    const BoxObjectPositionInfo box{{place, Distance::FromMM(700)}, Angle()};
    DoAndCommit(commands, New<CreateRoomObjectCommand>(*room, box, MakeWashbasin()));
  };
  const auto window = New<ConstructiveAperture>();
  window->Metadata = New<ConstructiveAperture::ApertureMetadata>("Window", MultilingualStringContainer());
  const Distance tile = Distance::FromMM(hall.Tile);
  Cover(*room->Floor->Face, tile);
  for (const Ref<Wall>& wall : room->Walls) {
    Cover(*wall->FrontFace, tile);
    const auto isInNiche = [&](const WallKnot& knot) {
      return knot.Location.Y.ToMM() < 0 || knot.Location.Y.ToMM() > hall.Depth;
    };
    if (!isInNiche(*wall->StartKnot) || !isInNiche(*wall->EndKnot)) continue;
    const CoordinateSpace2d plane = wall->FrontFace->CoordinateSpace.value();
    const CoordinateSpace2d place(plane.ToGlobalSpace({200, 500}), plane.DirectionY, plane.DirectionX);
    DoAndCommit(commands, New<CreateApertureCommand>(*room, Distance3::FromMM(600, 150, 1000), window, place, wall,
                                                     *wall->FrontFace));
    addWashbasin(Distance2::FromMM(plane.Shift(250).ToGlobalSpace(Float2(500, 0)).XY()));
  }
  for (const Distance2 place : SpreadOut(hall, hall.Washbasins - 1)) addWashbasin(place);
  addWashbasin(Distance2::FromMM(hall.Length / 2, hall.Depth / 2));
  const DefaultBlockFactory blocks(New<MuralMetadata>(MultilingualStringContainer(), "", MultilingualStringContainer()),
                                   Distance3::FromMM(613, 411, 900));
  for (const Distance2 place : SpreadOut(hall, hall.Blocks))
    DoAndCommit(commands, New<CreateBlockCommand>(*room, Distance3(place, Distance::FromMM(450)), Angle(), blocks));
  updates->UpdateConnectorsAndRaiseEvents(*room);
  return room;
}

struct OpenHall : InteractionCommand {
  explicit OpenHall(const HallPlan& hall) : Opened(hall) {}
  void Run(UiCommandContext& context) override { RoomCreationHelper::CreateRoom(context, MakeHall(Opened)); }
  const HallPlan Opened;
};

// Covers the selected region, as a click in the catalogue does.
struct TryTile : InteractionCommand {
  explicit TryTile(float side) : Side(side) {}
  void Run(UiCommandContext& context) override {
    const auto metadata = New<Tile::TileMetadata>();
    metadata->BrandID = "1";
    metadata->ObjectID = std::to_string(Side);
    metadata->TileVariantsCount = 1;
    const Distance3 size = Distance3::FromMM(Side, Side, 10);
    CoveringInteractions::AssignTilingToSelectedRegion(
        context, New<TileInfo>(metadata, size, Distance::FromMM(2), Distance(), nullptr));
  }
  const float Side;
};

// Replaces an OpenGL function by one that does nothing, until the LeftOut is destroyed.
template <class... Args>
class LeftOut {
 public:
  explicit LeftOut(void (*&function)(Args...)) : _function(function), _real(std::exchange(function, Nothing)) {}
  ~LeftOut() { _function = _real; }

 private:
  static void Nothing(Args...) {}
  void (*&_function)(Args...);
  void (*_real)(Args...);
};

struct WithoutRasteriser {
  decltype(LeftOut(glClear)) Clear{glClear};
  decltype(LeftOut(glDrawArrays)) Arrays{glDrawArrays};
  decltype(LeftOut(glDrawElements)) Elements{glDrawElements};
  decltype(LeftOut(glBlitFramebuffer)) Blit{glBlitFramebuffer};
};

// Times `work` in milliseconds on a CPU clock, so that other programs on the machine don't distort the result.
double TimeOf(clockid_t clock, const std::function<void()>& work) {
  timespec start, end;
  clock_gettime(clock, &start);
  work();
  clock_gettime(clock, &end);
  return double(end.tv_sec - start.tv_sec) * 1e3 + double(end.tv_nsec - start.tv_nsec) / 1e6;
}

engine::AppSetup WithPlanner() {
  engine::AppSetup setup = engine::Stage::Windowed(1280, 800);
  setup.Product = "Tessor";
  setup.Scenes = {BuildPlannerScene};
  return setup;
}

class Session : public engine::Stage {
 public:
  Session(benchmark::State& state, const HallPlan& hall) : Stage(BuildStartScene, WithPlanner()), _state(state) {
    while (!engine::SceneObject::FindFirst<Frontend>()) Frames();
    Planner().RunAndLog(New<OpenHall>(hall));
    MoveTo(Centre);
    Settle();
  }

  UiProxy& Planner() const { return *engine::SceneObject::FindFirst<Frontend>()->Proxy(); }
  Room& Hall() const { return Planner().Framework.Room(); }
  Ref<Wall> EndWall() const { return Hall().Walls.back(); }
  Ref<TiledSurfaceRegion> FloorTiles() const { return As<TiledSurfaceRegion>(Hall().Floor->Face->BackgroundRegion); }
  Float2 PixelOf(Distance2 place) const {
    const Float2 pixel = ViewManipulatorExtensions::WorldToPixel(*Planner().CurrentView2D(), place);
    return {pixel.X, 800 - pixel.Y};
  }

  void Select(const Ref<IPickableItem>& item) { Planner().Framework.SelectionManager->QueueForSelection(item); }
  void TurnWheel(float steps) {
    SDL_Event event{};
    event.type = SDL_MOUSEWHEEL;
    event.wheel.preciseY = steps;
    Application().Handle(event);
    Frames();
  }
  // Runs frames until the textures are loaded and the animations have ended.
  void Settle() {
    Frames(100);
    while (Planner().CurrentView2D() && Planner().CurrentView2D()->SimpleDrawingMode()) Frames();
  }

  void Count(const char* name, double value) { _state.counters[name] = value; }
  // Measures `step(i)` for i = 0, 1, ..., each after a `prepare(i)` that isn't timed.
  void Measure(const std::function<void(int)>& step, const std::function<void(int)>& prepare = {}) {
    double longest = 0;
    int i = 0;
    for (auto _ : _state) {
      if (prepare) prepare(i);
      const double time = TimeOf(CLOCK_THREAD_CPUTIME_ID, [&] { step(i++); });
      _state.SetIterationTime(time / 1e3);
      longest = std::max(longest, time);
    }
    _state.counters["longest"] = longest;
    _state.counters["rasteriser"] = TimeOfRasteriser();
    for (const std::string& line : Log)
      if (line.starts_with("E")) _state.SkipWithError(line.c_str());
  }

 private:
  double TimeOfRasteriser() {
    const auto frame = [this] {
      Frames();
      glFinish();
    };
    frame();
    const double without = TimeOf(CLOCK_PROCESS_CPUTIME_ID, frame);
    _withoutRasteriser.reset();
    frame();  // a warm-up frame, which compiles the shaders
    return TimeOf(CLOCK_PROCESS_CPUTIME_ID, frame) - without;
  }

  benchmark::State& _state;
  std::optional<WithoutRasteriser> _withoutRasteriser{std::in_place};
};

// The views to measure in. Each function switches to its view from the plan.
using View = void (*)(Session&);
void Plan(Session& session) { session.Planner().Actions.TopStrip.OnButtonFloorViewClick(); }
void PlanWithJoints(Session& session) { session.Planner().Actions.LeftPanel.OnSaniTabClick(); }
void Elevation(Session& session) { session.Planner().Actions.TopStrip.OnButtonWallViewClick(); }
void Surface(Session& session) { session.Planner().Actions.LeftPanel.OnRegionTabClick(); }
void Room3D(Session& session) { session.Planner().Actions.TopStrip.OnView3DButtonClick(); }

// A triangle wave: rises from 0 to `reach` and falls back, by one for each `i`.
float Swing(int i, int reach) { return float(reach - std::abs(i % (2 * reach) - reach)); }

// The actions to measure. Input is read at the end of a frame and the view reacts in the next, so a measurement of a
// single event includes both frames.
using Action = void (*)(Session&);

void AtRest(Session& session) {
  session.Measure([&](int) { session.Frames(); });
}

// The pointer moves in and out of the room.
void PointerMoves(Session& session) {
  session.Measure([&](int i) { session.MoveTo(Centre + Float2(Swing(i, 7) * 9, Swing(i, 5) * 60)); });
}

template <int Button>
void PointerDrags(Session& session) {
  session.Press(Button);
  session.Measure([&](int i) { session.MoveTo(Centre + Float2(9, 3) * Swing(i + 1, 10)); });
}

void PanEnds(Session& session) {
  const auto pan = [&](int i) {
    session.Press(Middle);
    session.MoveTo(Centre + Float2(9, 3) * Swing(i + 1, 1));
    session.Frames();
  };
  session.Measure(
      [&](int) {
        session.Release(Middle);
        session.Frames();
      },
      pan);
}

void WheelTurns(Session& session) {
  session.Measure([&](int i) { session.TurnWheel(i % 10 < 5 ? 1 : -1); });
}

// Presses the left button on the end wall, and returns the pointer's position.
Float2 GrabWall(Session& session) {
  const Ref<Wall> wall = session.EndWall();
  const Distance2 middle = (wall->StartKnot->Location + wall->EndKnot->Location) / 2;
  const Float2 grip = session.PixelOf(middle - Distance2(wall->Thickness / 2, Distance::FromMM(1000)));
  session.MoveTo(grip);
  session.Press(Left);
  return grip;
}

void WallIsDragged(Session& session) {
  const Float2 grip = GrabWall(session);
  session.Measure([&](int i) { session.MoveTo(grip - Float2(3 + 3 * Swing(i, 10), 0)); });
}

void WallIsReleased(Session& session) {
  const auto drag = [&](int i) {
    session.MoveTo(GrabWall(session) + Float2(i % 2 ? 20 : -20, 0));
    session.Frames();
  };
  session.Measure(
      [&](int) {
        session.Release(Left);
        session.Frames();
      },
      drag);
}

// Drags what stands on the floor to and fro.
template <class T>
void Drag(Session& session, const Ref<T>& item) {
  session.Select(item);
  session.Frames(2);
  const Float2 grip = session.PixelOf(item->Position->Location.XY());
  session.MoveTo(grip);
  session.Press(Left);
  session.Measure([&](int i) { session.MoveTo(grip + Float2(7, 5) * Swing(i + 1, 15)); });
}
void ObjectIsDragged(Session& session) { Drag(session, session.Hall().Objects.back()); }
void BlockIsDragged(Session& session) { Drag(session, session.Hall().Murals.back()); }

void ObjectIsTurned(Session& session) {
  session.Select(session.Hall().Objects.back());
  session.Settle();
  session.Measure([&](int i) {
    session.Planner().Actions.RightPanel.SaniTab.OnRoomObjectRotationChanged(Angle::FromDegrees(float(i + 1)));
    session.Frames();
  });
}

void RegionIsDrawn(Session& session) {
  session.Planner().Actions.RightPanel.RegionTab.OnDrawRectangularRegionClick();
  session.Frames(2);
  PointerDrags<Left>(session);
}

void TilesAreShifted(Session& session) {
  session.Planner().Actions.LeftPanel.OnTileTabClick();
  session.Select(session.FloorTiles());
  session.Settle();
  session.Measure([&](int) {
    session.Planner().Actions.RightPanel.TileTab.OnTiledRegionLeftStepButtonClick(Distance::FromMM(10));
    session.Frames();
  });
}

// Selecting the tiled floor rates its start points, which "Tiles" offers. The angle changes before each run, so that
// the rating isn't cached.
void FloorIsSelected(Session& session) {
  session.Planner().Actions.LeftPanel.OnTileTabClick();
  const auto region = session.FloorTiles();
  const auto turn = [&](int i) {
    session.Planner().Framework.SelectionManager->QueueForDeselect();
    region->TilingSchema->SetAngle(Angle::FromDegrees(i % 2 ? 90 : 0));
    session.Planner().Framework.UpdatesManager->InvalidateRoom();
    session.Frames(2);
  };
  session.Measure(
      [&](int) {
        session.Select(region);
        session.Frames();
      },
      turn);
}

// The angle changes in each run, by quarters.
void FloorIsTurned(Session& session) {
  session.Planner().Actions.LeftPanel.OnTileTabClick();
  session.Select(session.FloorTiles());
  session.Settle();
  session.Measure([&](int i) {
    session.Planner().Actions.RightPanel.TileTab.OnTiledRegionAngleChanged(Angle::FromDegrees(i % 2 ? 0 : 90));
    session.Frames();
  });
}

std::size_t UsedMemory() {
  const auto heap = mallinfo2();
  return heap.uordblks + heap.hblkhd;
}

// Covers the floor with one tile after the other. `kept` is the memory in kB that each former covering still takes.
void TilesAreTried(Session& session) {
  session.Planner().Actions.LeftPanel.OnTileTabClick();
  session.Select(session.FloorTiles());
  session.Settle();
  const auto tryTile = [&](int i) {
    session.Planner().RunAndLog(New<TryTile>(i % 2 ? 97.0f : 96.0f));
    session.Frames(2);
  };
  for (int i = 0; i < 4; i++) tryTile(i);
  const std::size_t before = UsedMemory();
  constexpr int more = 40;
  for (int i = 0; i < more; i++) tryTile(i);
  const double kept = (double(UsedMemory()) - double(before)) / more / 1024;
  session.Measure(tryTile);
  session.Count("kept", kept);
}

void ReportIsMade(Session& session) {
  session.Measure([&](int) {
    session.Planner().Actions.SaveUI.SaveFloorPlan(Distance2::FromMM(297, 210), "Hall", [](const auto&) {});
  });
}

void In(benchmark::State& state, const HallPlan& hall, View view, Action action) {
  Session session(state, hall);
  session.Select(session.EndWall());
  session.Frames();
  view(session);
  session.Settle();
  action(session);
}

void Enter(benchmark::State& state, View view) {
  Session session(state, Fitted);
  const auto leave = [&](int) {
    session.Planner().Actions.LeftPanel.OnWallMuralTabClick();
    session.Select(session.EndWall());
    (view == Plan ? Elevation : Plan)(session);
    session.Settle();
  };
  session.Measure(
      [&](int) {
        view(session);
        session.Frames();
      },
      leave);
}

template <class... Args>
void Register(const std::string& name, int runs, Args... args) {
  benchmark::RegisterBenchmark(name.c_str(), args...)->UseManualTime()->Iterations(runs)->Unit(benchmark::kMillisecond);
}

const bool AreRegistered = [] {
  const std::pair<std::string, View> views[] = {{"Plan", Plan},
                                                {"PlanWithJoints", PlanWithJoints},
                                                {"Elevation", Elevation},
                                                {"Surface", Surface},
                                                {"3D", Room3D}};
  for (const auto& [name, view] : views) {
    Register(name + "/Enter", 3, Enter, view);
    Register(name + "/AtRest", 20, In, Fitted, view, AtRest);
    Register(name + "/PointerMoves", 20, In, Fitted, view, PointerMoves);
    Register(name + "/Zoom", 20, In, Fitted, view, WheelTurns);
    if (view == Room3D) continue;
    Register(name + "/Pan", 20, In, Fitted, view, PointerDrags<Middle>);
    Register(name + "/PanEnds", 4, In, Fitted, view, PanEnds);
  }
  Register("Plan/WallIsDragged", 20, In, Fitted, Plan, WallIsDragged);
  Register("Plan/WallIsReleased", 4, In, Fitted, Plan, WallIsReleased);
  Register("PlanWithJoints/ObjectIsDragged", 20, In, Fitted, PlanWithJoints, ObjectIsDragged);
  Register("Largest/BlockIsDragged", 20, In, Largest, Plan, BlockIsDragged);
  Register("Surface/RegionIsDrawn", 20, In, Fitted, Surface, RegionIsDrawn);
  Register("Surface/TilesAreShifted", 4, In, Fitted, Surface, TilesAreShifted);
  Register("Surface/FloorIsSelected", 2, In, Fitted, Surface, FloorIsSelected);
  Register("Largest/FloorIsSelected", 4, In, Largest, Surface, FloorIsSelected);
  Register("Largest/FloorIsTurned", 4, In, Largest, Surface, FloorIsTurned);
  Register("Largest/TilesAreTried", 4, In, Largest, Surface, TilesAreTried);
  Register("Largest/ReportIsMade", 2, In, Largest, Plan, ReportIsMade);
  Register("3D/CameraTurns", 20, In, Fitted, Room3D, PointerDrags<Right>);
  Register("3D/ObjectIsTurned", 10, In, Fitted, Room3D, ObjectIsTurned);
  Register("3D/TilesAreShifted", 4, In, Fitted, Room3D, TilesAreShifted);
  return true;
}();

}  // namespace
}  // namespace tessor
