/*
 * Each refresh takes back the old colours and works out new ones from the view's latest hit test
 * results and the selection. A handle that the table lists takes precedence: elements are coloured
 * only when there is none under the pointer. Changes to drawables go through `_highlights`, which
 * must restore them before the next refresh colours anything.
 */
#include "views/wallfloor/EntityHighlightBehavior.h"

#include "model/elements/SurfaceRegion.h"
#include "model/project/ISelectionManager.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawing/FindShape.h"
#include "views/input/InputEvents.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {
namespace {

template <class T>
const T* Find(const std::unordered_map<std::type_index, T>& table, const IPickableItem& item) {
  // `typeid` on a reference gives the dynamic type, so an item of a derived class isn't found
  // under its base class.
  const auto found = table.find(typeid(item));
  return found == table.end() ? nullptr : &found->second;
}

}  // namespace

void EntityHighlightBehavior::OnEvent(const IEvent& busEvent) {
  if (dynamic_cast<const ToolChangeEvent*>(&busEvent)) RefreshHighlights();
}

void EntityHighlightBehavior::OnMouse() {
  if (!Context().IsSelectionLocked) RefreshHighlights();
}

void EntityHighlightBehavior::OnDrag(const TouchEvent& e) {
  const bool isOver = e.Phase == TouchPhase2::End, isLocked = Context().IsSelectionLocked;
  // While a tool locks the selection, the colours from before stay, among them those of the
  // dragged handle. At the end of the drag everything is cleared, and only the selection is
  // coloured again.
  if (isOver || !isLocked) _highlights.RemoveHighlights();
  if (!isOver && !isLocked) HighlightHandle();
  HighlightSelection(false);
}

// There is no hover highlight while a tool locks the selection, or the element last hovered would stay highlighted.
void EntityHighlightBehavior::RefreshHighlights() {
  _highlights.RemoveHighlights();
  if (Settings::IsHandHeldDevice || Context().IsSelectionLocked) {
    HighlightSelection(false);
  } else if (!HighlightHandle()) {
    // The order matters: a selected element without a `SelectedHoverColor` is filled twice, and
    // the hover colour has to come last to show.
    HighlightSelection(true);
    HighlightHover();
  }
}

bool EntityHighlightBehavior::HighlightHandle() {
  const auto results = HitTestResultExtensions::FindResultsWithDatamodelItems(View().HitTestResults2D);
  if (results.empty()) return false;
  // Only the topmost item counts. A handle that lies beneath some other item gets no highlight,
  // and the result is false, so that the elements are coloured instead.
  const IPickableItem& handle = *results.back().DatamodelItem;
  const HandleHighlight* highlight = Find(_table.Handles, handle);
  if (highlight) (*highlight)(handle, View().VisibleShapes(), _highlights);
  return highlight;
}

void EntityHighlightBehavior::HighlightSelection(bool isUnderPointer) {
  const Ref<IPickableItem> selection = Context().SelectionManager().Selection();
  const ElementHighlight* highlight = selection ? Find(_table.Elements, *selection) : nullptr;
  if (!highlight) return;
  // Without a `SelectedHoverColor` the element gets its `SelectedColor` here even under the
  // pointer.
  const bool looksHovered = isUnderPointer && highlight->SelectedHoverColor &&
                            HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *selection);
  Highlight(*highlight, *selection, looksHovered ? *highlight->SelectedHoverColor : highlight->SelectedColor);
}

void EntityHighlightBehavior::HighlightHover() {
  const Ref<IPickableItem> item = FindPointedItem(View().HitTestResults2D);
  const ElementHighlight* highlight = item ? Find(_table.Elements, *item) : nullptr;
  if (!highlight) return;
  // `HighlightSelection` has already given a selected element its `SelectedHoverColor`.
  if (highlight->SelectedHoverColor && item == Context().SelectionManager().Selection()) return;
  const auto shape = Highlight(*highlight, *item, highlight->HoverColor);
  if (!shape || !highlight->HoverStrokeColor) return;
  _highlights.SetStrokeColor(shape, *highlight->HoverStrokeColor);
  using namespace IUIAdapterShapeExtensions;
  // The hover stroke also goes to the area shapes that carry a region tag for this item, not just
  // to the drawable that was filled.
  for (const auto& edge : FindShapesWithTag<AreaShape, SecondaryItemTag<SurfaceRegion>>(View().VisibleShapes(), *item))
    _highlights.SetStrokeColor(edge, *highlight->HoverStrokeColor);
}

Ref<IUiAdapterShape> EntityHighlightBehavior::Highlight(const ElementHighlight& highlight, const IPickableItem& item,
                                                        Float4 color) {
  const auto shape = highlight.Find(View().VisibleShapes(), item);
  if (shape) _highlights.Fill(shape, color, highlight.Hint);
  return shape;
}

}  // namespace tessor
