#pragma once
#include <optional>

#include "model/elements/IPickableItem.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/input/InputEvents.h"

namespace tessor {

// Selects the element that is clicked or tapped, or on which a drag begins that no tool takes.
class EntitySelectBehavior2D : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnTap(const TouchEvent&) override { TrySelectObject(); }
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnKeyDown(const KeyboardEvent& e) override;

 protected:
  virtual bool CanSelect(const IPickableItem& item) const { return item.IsSelectable(); }

 private:
  void TrySelectObject();

  std::optional<PointEventPosition> _press;  // of the left button, unless Escape was pressed since
};

}  // namespace tessor
