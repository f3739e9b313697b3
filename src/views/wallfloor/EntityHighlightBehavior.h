#pragma once
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/base/View2DBase.h"
#include "views/wallfloor/HighlightTable.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

// Colours the selected element and the one under the pointer, or the handle under the pointer together with the
// elements that it changes. Touch input gets no hover highlight on elements.
class EntityHighlightBehavior : public ToolBehaviorBase2D<View2DBase, EntityHighlightBehaviorBase> {
 public:
  explicit EntityHighlightBehavior(HighlightTable table) : _table(std::move(table)) {}

  void RefreshCachedHighlight() override { RefreshHighlights(); }

  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent&) override { OnMouse(); }
  void OnMouseMove(const ToolMouseEvent&) override { OnMouse(); }
  void OnMouseScroll(const ToolMouseEvent&) override { OnMouse(); }
  void OnMouseUp(const ToolMouseEvent&) override { OnMouse(); }
  void OnDrag(const TouchEvent& e) override;

 private:
  void OnMouse();
  void RefreshHighlights();
  bool HighlightHandle();
  void HighlightSelection(bool isUnderPointer);
  void HighlightHover();
  Ref<IUiAdapterShape> Highlight(const ElementHighlight& highlight, const IPickableItem& item, Float4 color);

  const HighlightTable _table;
  ShapeHighlights _highlights;
};

}  // namespace tessor
