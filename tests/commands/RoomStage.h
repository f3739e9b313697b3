#pragma once
#include <gtest/gtest.h>

#include "commands/core/CommandsManager.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoofBevelCommands.h"
#include "commands/updates/UpdatesManager.h"
#include "commands/walls/MoveWallsCommand.h"
#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"
#include "model/services/OrvLogger.h"

// RoomStage: a room whose faces are kept up to date by the update pass, as in the running planner.
namespace tessor {

inline Distance2 Mm(float x, float y) { return Distance2::FromMM(x, y); }

// The update pass only logs its errors, so this logger turns them into test failures.
struct FailOnErrors : IOrvLoggerOutput {
  void EmitLogString(LogLevel level, const std::string& line) override {
    if (level >= LogLevel::Error) ADD_FAILURE() << line;
  }
};

struct RoomStage {
  explicit RoomStage(Ref<tessor::Room> room = New<tessor::Room>(Distance::FromMM(2500))) : Room(std::move(room)) {
    OrvLogger::InitializeLogger(std::make_shared<FailOnErrors>());
    Rebuild();
  }

  void Frame() { Updates->UpdateConnectorsAndRaiseEvents(*Room); }
  void Rebuild() {
    Updates->InvalidateRoom();
    Frame();
  }

  void Edit(Ref<CommandBase> command) {
    DoAndCommit(Commands, std::move(command));
    Frame();
  }
  void Undo() {
    Commands.Undo();
    Frame();
  }

  // What the planner does when a typed length brings a wall there.
  Ref<CommandBase> Correct(size_t wall, Distance2 start, Distance2 end) const {
    return New<MoveWallsCommand>(*Room, WallPlaces{{Room->Walls[wall], start, end}}, MovedBy::Measure);
  }

  // Adds a closed ring of walls through `corners` (mm).
  void AddWalls(const std::vector<Float2>& corners) {
    tessor::AddWalls(*Room, corners, Outline::Closed);
    Rebuild();
  }

  // Adds a door or window that starts `along` mm along the face, as seen from the room.
  Ref<Aperture> AddAperture(const ConstructionFace& face, Float2 size, float along, float mountingHeight) {
    const CoordinateSpace2d plane = face.CoordinateSpace.value();
    const float top = float(face.Area.GetBounds().MaxY()) - mountingHeight - size.Y;
    const CoordinateSpace2d place(plane.ToGlobalSpace({along, top}), plane.DirectionY, plane.DirectionX);
    const Distance3 scale = Distance3::FromMM(size.X, 150, size.Y);
    const auto command =
        New<CreateApertureCommand>(*Room, scale, New<ConstructiveAperture>(), place, face.Parent, face);
    DoAndCommit(Commands, command);
    Frame();
    return command->NewAperture;
  }
  Ref<Aperture> AddAperture(const Ref<Wall>& wall, Float2 size, float along, float mountingHeight) {
    return AddAperture(*wall->FrontFace, size, along, mountingHeight);
  }

  // Adds a roof slope that starts `belowTop` mm below the wall's top.
  Ref<RoofBevel> AddSlope(const Ref<Wall>& wall, float belowTop, float degrees) {
    const auto command = New<CreateRoofBevelCommand>(*Room, Distance::FromMM(belowTop), Angle::FromDegrees(degrees));
    const Ref<RoofBevel> slope = command->NewRoofBevel;
    Commands.Do(command);
    Commands.Do(BindingHelper::MakeObjectBindingCommand(*Room, wall, New<RoofBevelBindingChild>(slope)));
    Edit(New<InvalidateRoofBevelNeighborsCommand>(slope, *Room));
    return slope;
  }

  // Adds a box-shaped block that stands on the floor.
  Ref<Mural> AddBlock(Float2 center, Float3 size, float degrees = 0) {
    const Distance3 location = Distance3::FromMM(center.X, center.Y, size.Z / 2);
    const DefaultBlockFactory factory(nullptr, Distance3::FromMM(size));
    const auto command = New<CreateBlockCommand>(*Room, location, Angle::FromDegrees(degrees), factory);
    DoAndCommit(Commands, command);
    Frame();
    return command->NewBlock;
  }

  const Ref<UpdatesManager> Updates = New<UpdatesManager>();
  CommandsManager Commands{Updates};
  const Ref<tessor::Room> Room;
};

// The area of the face's background region, in m².
inline double BackgroundOf(const ConstructionFace& face) {
  return face.BackgroundRegion->FinalArea.CalculateArea() / 1e6;
}

}  // namespace tessor
