#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"
#include "views/3d/tools/ManipulatorBehavior3D.h"
#include "views/constraints/BoxSpace.h"

namespace tessor {

struct CommandBase;

// Moves and turns the selected object or mural. It stays within the walls, and an object also above the floor. A block
// can be sunk into it until its top is there.
class BoxObjectMoveBehavior3D : public ManipulatorBehavior3D {
 private:
  void Refresh() override;
  bool TryEdit(const Ref<IPickableItem>& item) override;
  Handles GetHandles() const override;
  Float3 GetCenter() const override { return _item->Position->Location.ToMM(); }
  Way GetWay(Manipulator::ManipulatorElement handle) const override;

  bool Begin(const Manipulator::Grab& grab, const PointerPositions& pointer) override;
  void Move(const PointerPositions& pointer) override;
  Ref<CommandBase> Finish() override;

  void CarryAlong() const;
  BoxObjectPositionInfo Shift(const Float2& pointerMove);
  BoxObjectPositionInfo Turn(const Float2& pixel) const;

  Ref<IBoxPositionedItem> _item;

  // The state of the current drag.
  Manipulator::Grab _grab;
  std::optional<BoxSpace> _space;
  BoxObjectPositionInfo _start, _box;  // the item's box at the start, and now
  Float3 _goal;                        // where the drag would put the item if walls didn't stop it
  Distance2 _pointer;                  // the pointer's last position on the screen
};

}  // namespace tessor
