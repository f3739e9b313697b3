/*
 * Keeps handles on the selected element and turns a press, its moves and the release into
 * commands. Changes of the selection, the zoom or the room just mark the handles as stale, and the
 * next tick finds the element again and draws them anew. Mouse and touch share one path: Begin
 * picks a handle or the element itself, Move performs the steps that the derived class makes, and
 * End closes the drag.
 */
#include "views/plan/floor/tools/ItemEditTool.h"

#include <algorithm>

#include "commands/CommandBase.h"
#include "commands/UpdatesManager.h"
#include "model/ISelectionManager.h"
#include "model/Room.h"
#include "model/RoomExtensions.h"
#include "model/Settings.h"
#include "views/plan/tools/SizeHandle.h"

namespace tessor {

ItemEditTool::ItemEditTool() : Drag(*this), _overlay(New<SimpleDrawingLayer2D>("item edit")) {
  Drag.Ended = [this] { _isStale = true; };
}

void ItemEditTool::OnActivate() {
  const auto refresh = [this](const auto&...) { _isStale = true; };
  IUpdatesManager& updates = Context().UpdatesManager();
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);
  SubscribeTo(*this, View().ZoomChanged(), refresh);
  SubscribeTo(*this, updates.RoomInvalidated(), refresh);
  SubscribeTo(*this, updates.Aperture().Invalidated(), refresh);
  SubscribeTo(*this, updates.Mural().Invalidated(), refresh);
  SubscribeTo(*this, updates.RoomObject().Invalidated(), refresh);
}

void ItemEditTool::OnDeactivate() {
  Drag.End();
  ToolBehaviorBase2D::OnDeactivate();
}

void ItemEditTool::OnTick() {
  // Many changes between two ticks cost one redraw. The flag is cleared first, so a change that
  // comes during the redraw is kept for the next tick.
  if (!std::exchange(_isStale, false)) return;
  const Ref<IPickableItem> item = FindItem();
  // The element can leave the room or lose the selection in the middle of a drag, which must not
  // go on with another one.
  if (item != _item) Drag.End();
  _item = item;
  _overlay->Clear();
  _handles.clear();
  if (_item) DrawHandles();
}

Ref<IPickableItem> ItemEditTool::FindItem() const {
  const Ref<IPickableItem> item = Context().SelectionManager().Selection();
  const bool isEdited = item && item->IsEditable() && Edits(*item) && RoomExtensions::Contains(Context().Room(), *item);
  return isEdited ? item : Ref<IPickableItem>();
}

void ItemEditTool::AddSizeHandle(Float2 side, Float2 place) {
  AddHandle({Manipulation::Sizing, side, MakeSizeHandle(place, View().Zoom())}, Settings::SizeGizmoPickTolerance);
}

void ItemEditTool::AddRotationHandle(Float2 middleOfSide, Float2 outwards) {
  const RotationHandle handle = MakeRotationHandle(middleOfSide, outwards, View().Zoom());
  AddDecoration(handle.Line);
  AddHandle({Manipulation::Rotating, {}, handle.Circle}, Settings::BlockPickTolerance);
}

// The element looks as if the pointer were over it, and stays selected.
void ItemEditTool::AddHandle(Handle handle, Distance tolerance) {
  handle.Shape->Tags.Add(New<PickableShapeTag>(_item, tolerance));
  _overlay->AddItem(handle.Shape);
  _handles.push_back(std::move(handle));
}

// The result points into `_handles`, so it holds only until the next redraw.
const ItemEditTool::Handle* ItemEditTool::FindHandle() const {
  const auto& hits = View().HitTestResults2D;
  const auto found = std::ranges::find_if(_handles, [&](const Handle& handle) {
    return std::ranges::count(hits, handle.Shape, &HitTestResult2D::Shape) > 0;
  });
  return found == _handles.end() ? nullptr : &*found;
}

void ItemEditTool::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) Begin(e, false);
}

void ItemEditTool::OnMouseMove(const ToolMouseEvent& e) {
  if (Drag.Running()) return Move(e);
  // Restored first, so that at most one handle is highlighted.
  _highlights.Restore();
  if (const Handle* handle = FindHandle())
    _highlights.Fill(handle->Shape, handle->Does == Manipulation::Rotating ? Settings::HighlightRotatorGizmoColor
                                                                           : Settings::HighlightGizmoColor);
}

void ItemEditTool::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End(e);
}

// A phase that is neither start, move nor stationary ends the drag.
void ItemEditTool::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start)
    Begin(e, true);
  else if (e.Phase == TouchPhase2::Move)
    Move(e);
  else if (e.Phase != TouchPhase2::Stationary)
    End(e);
}

void ItemEditTool::Begin(const PointerPositions& pointer, bool isTouch) {
  if (!_item || Drag.Running()) return;
  const Handle* handle = FindHandle();
  if (!handle && !HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *_item)) return;
  // Copied, since a redraw during the drag clears `_handles`. Without a handle, the default one
  // stands for moving the whole element.
  _dragged = handle ? *handle : Handle();
  _startPixel = pointer.UnsnappedPosition.PixelPosition;
  _hasMoved = false;
  StartDrag(pointer.UnsnappedPosition.World2DPosition);
  Drag.Begin(isTouch);
}

void ItemEditTool::Move(const PointerPositions& pointer) {
  // A press that stays on its pixel makes no step. Once the pointer has left it, coming back there
  // does count, so that the element can return to where it was.
  if (!Drag.Running() || (!_hasMoved && pointer.UnsnappedPosition.PixelPosition == _startPixel)) return;
  _hasMoved = true;
  if (const auto step = MakeStep(pointer)) Context().CommandsAcceptor().Do(step);
}

void ItemEditTool::End(const PointerPositions& pointer) {
  if (!Drag.Running()) return;
  // The release may be at a point that no move has reported, so it is handled as one more move.
  // After a mere click `_hasMoved` is still false, and no last step is made.
  Move(pointer);
  Drag.End(_hasMoved ? MakeLastStep() : Ref<CommandBase>());
}

}  // namespace tessor
