#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/constraints/BoxSpace.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/tools/FreeMovement.h"
#include "views/plan/tools/ItemEditTool.h"
#include "views/plan/tools/SocketPlugging.h"

namespace tessor {

// Moves and turns the selected mural or object in the plan, and sizes murals. Objects have the size of their catalogue;
// those with a pin can be plugged into others.
class MuralRoomObjectMoveResizeBehavior : public ItemEditTool<FloorView> {
 public:
  MuralRoomObjectMoveResizeBehavior();

  void OnEvent(const IEvent& busEvent) override { _freeMovement.OnEvent(busEvent); }
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  void RegisterSnappings();
  bool Edits(const IPickableItem& item) const override;
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  Ref<CommandBase> MakeLastStep() override;
  void OnDragEnded() override { _freeMovement.EndDrag(); }

  const BoxObjectPositionInfo& Box() const;
  bool MayBeReshapedTo(const BoxObjectPositionInfo& box) const;

  // The box as the drag would leave it. Without snapping, `snapped` and `unsnapped` are both the pointer's position.
  BoxObjectPositionInfo GetBoxAt(Distance2 snapped, Distance2 unsnapped) const;
  BoxObjectPositionInfo GetMovedBox(Distance2 snapped, Distance2 unsnapped) const;
  BoxObjectPositionInfo GetSizedBox(Distance2 pointer) const;
  BoxObjectPositionInfo GetTurnedBox(Distance2 pointer) const;

  SocketPlugging _plugging{*this, [this] { return As<RoomObject>(Item()); }};
  FreeMovement _freeMovement{*this};
  bool _isAspectLocked = false;

  // The state of the current drag.
  BoxObjectPositionInfo _startBox;
  Distance2 _grip;  // from the pointer to what it drags: the middle of the box, or a handle
  bool _isOutside = false;
  bool _isSlightlyInWall = false;  // and may stay so, or the box could not be sized or turned at all
  std::optional<BoxSpace> _space;  // empty if the box may go anywhere
};

}  // namespace tessor
