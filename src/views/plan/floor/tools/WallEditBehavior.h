#pragma once
#include <optional>
#include <vector>

#include "commands/walls/EnteredSizes.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/tools/ItemEditTool.h"

namespace tessor {

struct Wall;
struct WallKnot;
struct WallKnot1;

// Moves the selected wall, or one of its knots by the handle there. An open end dropped on another one is joined to it.
class WallEditBehavior : public ItemEditTool<FloorView> {
 public:
  WallEditBehavior();

  bool OrthogonalMode = false;  // walls keep their directions while they are dragged

  void OnActivate() override;
  void OnEvent(const IEvent& busEvent) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  void RegisterSnappings();
  bool Edits(const IPickableItem& item) const override;
  bool IsOverMovableItem() const override;
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override { _lastPosition = pointer; }
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;
  Ref<CommandBase> MakeLastStep() override;
  void OnDragEnded() override;

  struct KnotMove {
    Ref<WallKnot> Knot;
    Distance2 Delta;
  };
  std::optional<KnotMove> GetKnotMove(Distance2 delta) const;
  Ref<WallKnot> MovingKnot() const;               // null while the whole wall is dragged
  std::vector<Ref<Wall>> GetMovingWalls() const;  // the walls whose shape the drag changes

  Distance2 GetDelta(Distance2 pointer) const;
  Ref<WallKnot1> FindKnotToJoin(Distance2 delta) const;
  bool IsForbidden(Distance2 delta) const;
  std::vector<Distance2> GetMovedKnots(Distance2 delta) const;
  Ref<CommandBase> MakeKnotMove(const Ref<WallKnot>& knot, Distance2 delta) const;
  Ref<CommandBase> MakeWallMove(Distance2 start, Distance2 end) const;

  Distance2 _lastPosition;     // the pointer position up to which the walls have followed
  EnteredSizes _enteredSizes;  // from before the drag closed the room; empty if it didn't
};

}  // namespace tessor
