#pragma once
#include "views/plan/floor/FloorView.h"
#include "views/plan/tools/ItemEditTool.h"
#include "views/wallfloor/AperturePlacement.h"

namespace tessor {

struct Aperture;

namespace FloorBehaviors {

// Moves the selected door or window along its host or to another one, and changes its width by handles.
class ApertureMoveResizeBehavior : public ItemEditTool<FloorView> {
 public:
  ApertureMoveResizeBehavior();

  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;

 private:
  bool Edits(const IPickableItem& item) const override;
  void DrawHandles() override;
  void StartDrag(Distance2 pointer) override;
  Ref<CommandBase> MakeStep(const PointerPositions& pointer) override;

  // Where the drag puts the opening for this pointer position; empty where the opening doesn't fit.
  std::optional<AperturePlacement> FindPlacement(Distance2 pointer) const;
  std::optional<AperturePlacement> FindMoved(Distance2 pointer) const;
  std::optional<AperturePlacement> FindSized(Distance2 pointer) const;

  // The opening and the pointer as they were at the start of the drag.
  ApertureEditInfo _start;
  Distance2 _startPointer;
  float _grip = 0;           // from the pointer to the opening's middle, along its width; mm
  Roof _roof = Roof::Stops;  // cuts an opening that reached into it
};

}  // namespace FloorBehaviors

}  // namespace tessor
