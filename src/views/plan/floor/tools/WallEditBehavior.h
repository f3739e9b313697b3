#pragma once
#include <vector>

#include "math/measurements/Distance2.h"
#include "views/ToolBehavior.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/tools/EditDrag.h"

namespace tessor {

class KnotMarker;
struct CommandBase;
struct Wall;
struct WallKnot;

// Moves the selected wall, or one of its knots by the handle there. An open end dropped on another one is joined to it.
class WallEditBehavior : public ToolBehaviorBase2D<FloorView> {
 public:
  WallEditBehavior();
  ~WallEditBehavior() override;

  bool OrthogonalMode = false;  // no wall turns

  void OnActivate() override;
  void OnDeactivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  void RegisterSnappings();
  void RefreshHandles();

  void Begin(Distance2 position, bool isTouch);
  void Move(Distance2 position);
  void End(Distance2 position);
  // None where the walls can't go there.
  Ref<CommandBase> GetMoveCommand(Distance2 position);
  Ref<CommandBase> GetWallMoveCommand(Distance2 delta) const;
  Ref<CommandBase> GetKnotMoveCommand(Distance2 position, Distance2 delta) const;
  Ref<CommandBase> TryGetJoinCommand(Distance2 position) const;
  bool IsForbidden(Distance2 delta) const;
  std::vector<Ref<Wall>> GetMovingWalls() const;

  const Ref<SimpleDrawingLayer2D> _overlay;
  std::vector<KnotMarker> _handles;  // of the selected wall, at its start and at its end
  EditDrag _drag;
  Ref<WallKnot> _movingKnot;  // or none
  Ref<Wall> _movingWall;      // or none
  Distance2 _lastPosition;    // of the pointer, up to which the walls have followed
  bool _wasMoved = false;     // since the button was pressed
};

}  // namespace tessor
