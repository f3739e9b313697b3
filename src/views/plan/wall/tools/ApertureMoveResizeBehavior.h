#pragma once
#include <optional>

#include "commands/core/EditInfos.h"
#include "views/plan/wall/tools/WallItemEditTool.h"
#include "views/wallfloor/SpaceBelowRoof.h"

namespace tessor {

struct Aperture;

namespace WallBehaviors {

// Moves and sizes the selected door or window within its host wall or roof slope. The opening never leaves its host,
// even with free movement on, and one that sticks out of it is pulled in by the first step of a move. In a wall it
// stays below the roof slopes, like a new one, unless it reaches into a slope already.
class ApertureMoveResizeBehavior : public WallItemEditTool {
 public:
  ApertureMoveResizeBehavior();

 private:
  bool Edits(const IPickableItem& item) const override;
  Frame GetFrame() const override;
  bool CanBeSized() const override;
  void StartDrag(Distance2 pointer) override;
  Frame ClampMoved(const Frame& frame) const override;
  bool MayBeSizedTo(const Frame& frame) const override;
  Ref<CommandBase> MakeCommand(const Frame& frame) const override;

  Ref<Aperture> Opening() const;

  ApertureEditInfo _start;                   // the opening at the start of the drag
  std::optional<SpaceBelowRoof> _belowRoof;  // in the shown wall, unless the opening reached into the roof
};

}  // namespace WallBehaviors

}  // namespace tessor
