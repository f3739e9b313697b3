#pragma once
#include "commands/core/ElementCommands.h"
#include "commands/core/ExchangeCommand.h"
#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

enum class HingesDirections;
enum class OpeningDirections;
struct ApertureEditInfo;
struct Construction;
struct ConstructiveAperture;

// Puts a door or window into a wall, block or roof slope.
class CreateApertureCommand : public CreateElementCommand<Aperture> {
 public:
  // The opening keeps its height in targetConstructionFace when that face changes. With a null parentAperturable the
  // opening isn't bound to any host.
  CreateApertureCommand(Room& room, Distance3 apertureDimensions, Ref<const ConstructiveAperture> data,
                        const CoordinateSpace2d& coordinateSpace, const Ref<Construction>& parentAperturable,
                        const ConstructionFace& targetConstructionFace);

  const Ref<Aperture> NewAperture;

 private:
  CreateApertureCommand(Room& room, const Ref<Aperture>& aperture, const Ref<Construction>& host);
};

struct DeleteApertureCommand : DeleteElementCommand<Aperture> {
  using DeleteElementCommand::DeleteElementCommand;
};

// Moves or resizes a door or window, and binds it to `parent`, which may be another host than before.
class ApertureMoveResizeCommand : public ExchangeCommand {
 public:
  ApertureMoveResizeCommand(Room& room, Ref<Aperture> item, Ref<Construction> parent, const ApertureEditInfo& newInfo,
                            Ref<ConstructionFace> targetConstructionFace);
  bool Absorb(const CommandBase& later) override;
  bool HasEffect() const override;

 private:
  struct Placement {
    Distance3 Scale;
    Distance2 FullSize;
    CoordinateSpace2d Space;
    Distance MountingHeight;
    Ref<tessor::Binding> Binding;
  };
  void Prepare() override;
  void Exchange(IUpdatesManager& updates) override;
  Placement GetPresent() const;
  void Put(const Placement& placement);

  Room& _room;
  const Ref<Aperture> _aperture;
  Placement _placement;
  const Ref<Construction> _host;
  const Ref<ConstructionFace> _targetFace;
};

struct SetApertureHingesDirection : SetValueCommand<HingesDirections> {
  SetApertureHingesDirection(const Ref<Aperture>& aperture, HingesDirections newDirection);
};

struct SetApertureOpeningDirection : SetValueCommand<OpeningDirections> {
  SetApertureOpeningDirection(const Ref<Aperture>& aperture, OpeningDirections newDirection);
};

struct SetApertureMountingDepth : SetValueCommand<Distance> {
  SetApertureMountingDepth(const Ref<Aperture>& aperture, Distance depth);
};

// Moves the opening along its host. newDistance.X is the way from the left edge of the host's face.
struct SetApertureRelativeDistanceCommand : SetValueCommand<Distance2> {
  SetApertureRelativeDistanceCommand(const Ref<Binding>& binding, Distance2 newDistance);
};

}  // namespace tessor
