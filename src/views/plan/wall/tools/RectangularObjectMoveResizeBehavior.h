#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/BoxSpace.h"
#include "views/plan/tools/FreeMovement.h"
#include "views/plan/tools/SocketPlugging.h"
#include "views/plan/wall/tools/WallItemEditTool.h"

namespace tessor {

enum class CurrentFace;

namespace WallBehaviors {

// The base of the tools that edit the selected box in the elevation. The box keeps its distance from the wall, and
// stays in the room unless free movement is on.
class RectangularObjectMoveResizeBehavior : public WallItemEditTool {
 public:
  void OnEvent(const IEvent& busEvent) override { _freeMovement.OnEvent(busEvent); }

 protected:
  void DrawHandles() override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  const BoxObjectPositionInfo& Box() const;
  std::vector<Distance2> GetOutline(const BoxObjectPositionInfo& box) const;
  BoxObjectPositionInfo MoveStartBoxTo(const Frame& frame) const;  // keeps its size and wall distance

 private:
  Frame GetFrame() const override { return Around(GetOutline(Box())); }
  void StartDrag(Distance2 pointer) override;
  void OnDragEnded() override { _freeMovement.EndDrag(); }
  Frame ClampMoved(const Frame& frame) const override;
  bool MayBeSizedTo(const Frame& frame) const override;
  Ref<CommandBase> MakeCommand(const Frame& frame) const override;
  virtual BoxObjectPositionInfo GetBoxIn(const Frame& frame) const = 0;

  FreeMovement _freeMovement{*this};

  // The state of the current drag.
  BoxObjectPositionInfo _startBox;
  bool _isOutside = false;
  std::optional<BoxSpace> _space;  // empty if the box may go anywhere
};

// Moves a block or a free mural, and sizes one that stands square to the wall.
class MuralMoveResizeBehavior : public RectangularObjectMoveResizeBehavior {
  bool Edits(const IPickableItem& item) const override;
  bool CanBeSized() const override;
  BoxObjectPositionInfo GetBoxIn(const Frame& frame) const override;
  CurrentFace GetShownSide() const;
};

// Moves an object, which has the size of its catalogue. It snaps to the tiles behind it, and one with a pin can be
// plugged into others.
class RoomObjectMoveResizeBehavior : public RectangularObjectMoveResizeBehavior {
 public:
  RoomObjectMoveResizeBehavior();

  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  bool Edits(const IPickableItem& item) const override;
  bool CanBeSized() const override { return false; }
  bool MovesUpAndDown() const override;  // false for an object with a casing, which stands on the floor
  void DrawHandles() override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  Ref<CommandBase> MakeLastStep() override;
  BoxObjectPositionInfo GetBoxIn(const Frame& frame) const override { return MoveStartBoxTo(frame); }

  Ref<RoomObject> Object() const { return As<RoomObject>(Item()); }

  SocketPlugging _plugging{*this, [this] { return Object(); }};
};

// Not used by the planner:
// Moves a corner mural, which other tools leave alone, up and down in its corner.
class CornerMuralMoveResizeBehavior : public MuralMoveResizeBehavior {
  bool Edits(const IPickableItem& item) const override;
  bool CanBeSized() const override { return false; }
  bool MovesSideways() const override { return false; }
};

}  // namespace WallBehaviors

}  // namespace tessor
