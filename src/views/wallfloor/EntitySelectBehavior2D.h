#pragma once
#include "model/elements/IPickableItem.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"

namespace tessor {

// Selects the element that is clicked or tapped.
class EntitySelectBehavior2D : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnTap(const TouchEvent&) override { TrySelectObject(); }
  void OnMouseUp(const ToolMouseEvent& e) override;

 protected:
  virtual bool CanSelect(const IPickableItem& item) const { return item.IsSelectable(); }

 private:
  void TrySelectObject();
};

}  // namespace tessor
