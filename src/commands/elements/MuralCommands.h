/*
 * Commands that add or delete one mural. The create commands share a pattern: a public constructor
 * takes the parts, a private one takes the finished mural, and a public member offers that mural
 * to the caller, who can use it for further commands in the same step. They all use the base for
 * Mural, whatever the concrete kind.
 */
#pragma once
#include "commands/core/ElementCommands.h"
#include "math/measurements/Distance3.h"
#include "math/vectors/Angle.h"

namespace tessor {

namespace Geom2D {
class Area;
}
using Geom2D::Area;
struct BoxObjectPositionInfo;
struct CoordinateSpace2d;
struct CornerMural;
struct FreeMural;
struct MuralFactory;
struct MuralMetadata;
struct SanitaryMural;
struct WallKnot;

// Adds a block. Without a `position`, its size comes from the factory.
class CreateBlockCommand : public CreateElementCommand<Mural> {
 public:
  // The size in `position` is used, and not the one of the factory.
  CreateBlockCommand(Room& room, const BoxObjectPositionInfo& position, const MuralFactory& factory);
  CreateBlockCommand(Room& room, Distance3 blockLocation, Angle blockRotation, const MuralFactory& factory);

  // Set by the constructor, so it can be used before the command is carried out.
  const Ref<Mural> NewBlock;

 private:
  CreateBlockCommand(Room& room, const Ref<Mural>& block);
};

// Adds a corner mural that is bound to `parentKnot` from the start. Through that binding it is
// deleted together with a wall that starts or ends at the knot.
class CreateCornerMuralCommand : public CreateElementCommand<Mural> {
 public:
  CreateCornerMuralCommand(Room& room, const BoxObjectPositionInfo& info, Ref<const MuralMetadata> metadata,
                           const Ref<WallKnot>& parentKnot);

  const Ref<CornerMural> NewCornerMural;

 private:
  CreateCornerMuralCommand(Room& room, const Ref<CornerMural>& mural, const Ref<WallKnot>& parentKnot);
};

// Adds a sanitary mural without a binding. BindingHelper::TryMakeSanitaryMuralBindingCommand makes
// the command that binds it to a room object.
class CreateSanitaryMuralCommand : public CreateElementCommand<Mural> {
 public:
  CreateSanitaryMuralCommand(Room& room, const Area& outterShape, const Area& innerShape, float muralSize,
                             float segmentLength, float height, bool cutCorners, const BoxObjectPositionInfo& info,
                             Ref<const MuralMetadata> metadata);

  const Ref<SanitaryMural> NewSanitaryMural;

 private:
  CreateSanitaryMuralCommand(Room& room, const Ref<SanitaryMural>& mural);
};

// Serves every kind of mural except corner murals. What is bound to the mural needs delete
// commands of its own, which MuralDeleteCommandMaker adds before this one.
struct DeleteMuralCommand : DeleteElementCommand<Mural> {
  using DeleteElementCommand::DeleteElementCommand;
};

// Adds no behaviour to its base; it only gives corner murals a command type of their own.
struct DeleteCornerMuralCommand : DeleteMuralCommand {
  using DeleteMuralCommand::DeleteMuralCommand;
};

// Not used by the planner:
class CreateFreeMuralCommand : public CreateElementCommand<Mural> {
 public:
  CreateFreeMuralCommand(Room& room, const Area& shape, const BoxObjectPositionInfo& info,
                         Ref<const MuralMetadata> metadata, const CoordinateSpace2d& space);

  const Ref<FreeMural> NewFreeMural;

 private:
  CreateFreeMuralCommand(Room& room, const Ref<FreeMural>& mural);
};

}  // namespace tessor
