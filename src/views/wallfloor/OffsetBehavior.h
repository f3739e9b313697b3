#pragma once
#include <optional>

#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/wallfloor/ZoomOffsetBehaviorHelper.h"

namespace tessor {

// The tool that pans with the left button. Nothing can be selected meanwhile.
class OffsetBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override { _helper->OnDrag(e); }

 private:
  std::optional<ZoomOffsetBehaviorHelper> _helper;
};

}  // namespace tessor
