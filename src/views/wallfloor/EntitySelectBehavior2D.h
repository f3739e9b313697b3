#pragma once
#include "model/IPickableItem.h"
#include "views/ToolBehavior.h"
#include "views/View2DBase.h"

namespace tessor {

// Selects the element that is clicked or tapped, and forgets one that leaves the room.
class EntitySelectBehavior2D : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnTap(const TouchEvent&) override { TrySelectObject(); }
  void OnMouseUp(const ToolMouseEvent& e) override;

 protected:
  virtual bool CanSelect(const IPickableItem& item) const { return item.IsSelectable(); }

 private:
  void TrySelectObject();
  void OnRemoved(const Ref<ModelObject>& element);
};

}  // namespace tessor
