#include "views/plan/tools/ItemEditTool.h"

#include <algorithm>
#include <limits>

#include "commands/core/CommandBase.h"
#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/SurfaceRegion.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/wallfloor/PointedItem.h"

namespace tessor {

ItemEditToolBase::ItemEditToolBase() : Drag(*this), _overlay(New<SimpleDrawingLayer2D>("item edit")) {
  Drag.Ended = [this] {
    Refresh();
    OnDragEnded();
  };
}

void ItemEditToolBase::OnActivate() {
  const auto refresh = [this](const auto&...) { Refresh(); };
  SubscribeTo(*this, Context().SelectionManager().SelectionChanged(), refresh);
  SubscribeTo(*this, View().ZoomChanged(), refresh);
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), refresh);
}

void ItemEditToolBase::OnDeactivate() {
  Drag.TakeBack();
  ToolBehavior2D::OnDeactivate();
}

void ItemEditToolBase::OnTick() {
  if (!std::exchange(_isStale, false)) return;
  const Ref<IPickableItem> item = FindItem();
  if (item != _item) {
    Drag.TakeBack();
    _choice = _lastPress;
  }
  _item = item;
  RedrawHandles();
}

void ItemEditToolBase::RedrawHandles() {
  _overlay->Clear();
  _handles.clear();
  if (_item) DrawHandles();
  const auto dragged = std::ranges::find_if(
      _handles, [&](const Gizmo& handle) { return !handle.Click && Is(handle.Does) && handle.Side == _dragged.Side; });
  Light(dragged == _handles.end() ? nullptr : &*dragged);
}

Ref<IPickableItem> ItemEditToolBase::FindItem() const {
  const Ref<IPickableItem> item = Context().SelectionManager().Selection();
  // `RoomExtensions::Contains` doesn't know regions; the region tool's `Edits` looks for them on the face.
  const bool exists = item && (As<SurfaceRegion>(item) || RoomExtensions::Contains(Context().Room(), *item));
  return exists && Edits(*item) ? item : Ref<IPickableItem>();
}

void ItemEditToolBase::AddSizeHandle(Float2 side, Float2 place) {
  AddHandle({TransformState::Sizing, side, MakeSizeHandle(place, View().Zoom()), Settings::HighlightGizmoColor},
            Settings::SizeGizmoPickTolerance);
}

void ItemEditToolBase::AddRotationHandle(Float2 middleOfSide, Float2 outwards, Distance tolerance) {
  const RotationHandle handle = MakeRotationHandle(middleOfSide, outwards, View().Zoom());
  AddDecoration(handle.Line);
  AddHandle({TransformState::Rotating, {}, handle.Circle, Settings::HighlightRotatorGizmoColor}, tolerance);
}

void ItemEditToolBase::AddDragOutline(const std::vector<Distance2>& outline) {
  if (!Drag.Running()) return;
  AddDecoration(
      MakeDrawable(PolygonShape(Distance2::ToMmArray(outline), {Colors::Empty}, {Settings::ConstructionStrokeColor}),
                   ZIndexHint::Gizmo, {New<BlockRoomObjectResizePreviewTag>()}));
}

// A handle without a `PickableShapeTag` of its own is made to pick the edited item. The item then looks hovered, and
// stays selected, when the pointer is on the handle.
void ItemEditToolBase::AddHandle(Gizmo handle, Distance tolerance) {
  if (!handle.Shape->Tags.FindTagOfType<PickableShapeTag>())
    handle.Shape->Tags.Add(New<PickableShapeTag>(_item, tolerance, std::numeric_limits<float>::max()));
  _overlay->AddItem(handle.Shape);
  _handles.push_back(std::move(handle));
}

// Handles that are clicked appear with the selection, so also below the pointer that has just selected the item.
// Whoever clicks there again, to be sure, doesn't mean them.
const ItemEditToolBase::Gizmo* ItemEditToolBase::FindHandle(const PointerPositions& pointer, Distance slip) const {
  const bool mayRepeat = _choice && IsAtPress(*_choice, pointer.UnsnappedPosition.PixelPosition, slip);
  const Float2 place = pointer.UnsnappedPosition.World2DPosition.ToMM();
  const auto rank = [&](const Gizmo& handle) {
    return std::pair(bool(handle.Click), Float2::Distance(handle.Shape->Shape()->GetBoundingRect().GetCenter(), place));
  };
  const Gizmo* best = nullptr;
  for (const Gizmo& handle : _handles) {
    if (IsHit(handle) && !(handle.Click && mayRepeat) && (!best || rank(handle) < rank(*best))) best = &handle;
  }
  return best;
}

// A press that enters a typed length has hit a handle that was drawn anew since. A wall's corner is known by its knot.
bool ItemEditToolBase::IsHit(const Gizmo& handle) const {
  const auto& results = View().HitTestResults2D;
  const Ref<IPickableItem> picked = handle.Shape->Tags.FindTagOfType<PickableShapeTag>()->DatamodelObject;
  if (picked != _item) return HitTestResultExtensions::ContainsObject(results, *picked);
  return std::ranges::count(results, handle.Shape, &HitTestResult2D::Shape) > 0;
}

bool ItemEditToolBase::IsHandle(const Ref<IUiAdapterShape>& shape) const {
  return std::ranges::count(_handles, shape, &Gizmo::Shape) > 0;
}

bool ItemEditToolBase::IsBesideItem(Float2 place) const {
  const float reach = CoordinateSpaceConverter::ScreenToWorld(MouseSlip(), View().Zoom()).ToMM();
  return std::ranges::any_of(View().VisibleShapes(), [&](const Ref<IUiAdapterShape>& shape) {
    const auto tag = shape->Tags.FindTagOfType<PickableShapeTag>();
    return tag && tag->DatamodelObject == _item && !IsHandle(shape) && shape->Shape()->ContainsPoint(place, reach);
  });
}

// What a click selects there. Handles don't hide what lies below them. But the size handles are on the edges of the
// item, and whoever clicks an edge doesn't mean what is beside it.
Ref<IPickableItem> ItemEditToolBase::FindClicked(const PointerPositions& pointer) const {
  std::vector<HitTestResult2D> results = View().HitTestResults2D;
  std::erase_if(results, [this](const HitTestResult2D& result) { return IsHandle(result.Shape); });
  const bool isOnItem = HitTestResultExtensions::ContainsObject(results, *_item);
  if (!isOnItem && IsBesideItem(pointer.UnsnappedPosition.World2DPosition.ToMM())) return _item;
  return FindPointedItem(std::move(results), &IPickableItem::IsSelectable);
}

bool ItemEditToolBase::IsOverMovableItem() const {
  return HitTestResultExtensions::ContainsObject(View().HitTestResults2D, *_item);
}

// Highlights the hovered handle, or none for null. A handle that is clicked is so small that it also gets a wide
// outline; one that is dragged is drawn above the other handles instead.
void ItemEditToolBase::Light(const Gizmo* handle) {
  _highlights.RemoveHighlights();
  if (!handle || !handle->HoverColor) return;
  _highlights.Fill(handle->Shape, *handle->HoverColor, handle->Click ? ZIndexHint::None : ZIndexHint::HighlightedGizmo);
  if (handle->Click) _highlights.SetPen(handle->Shape, {*handle->HoverColor, 2});
}

void ItemEditToolBase::OnMouseDown(const ToolMouseEvent& e) {
  if (!Has(e.ChangedButton, MouseButton::Left)) return;
  _lastPress = e.UnsnappedPosition.PixelPosition;
  Begin(e, false);
}

void ItemEditToolBase::OnMouseMove(const ToolMouseEvent& e) {
  if (_choice && !IsAtPress(*_choice, e.UnsnappedPosition.PixelPosition)) _choice.reset();
  if (Drag.Running()) return Move(e);
  Light(FindHandle(e));
}

void ItemEditToolBase::OnMouseUp(const ToolMouseEvent& e) {
  if (!Has(e.ChangedButton, MouseButton::Left)) return;
  End(e);
  if (const auto click = std::exchange(_click, {}); click && e.IsClick) click();
}

void ItemEditToolBase::OnTap(const TouchEvent& e) {
  _lastPress = e.UnsnappedPosition.PixelPosition;
  const Gizmo* handle = FindHandle(e, FingerSlip);
  _choice.reset();
  if (handle && handle->Click) handle->Click();
}

void ItemEditToolBase::OnDrag(const TouchEvent& e) {
  const bool isOver = e.Phase != TouchPhase2::Start && e.Phase != TouchPhase2::Move;
  if (!Drag.Running()) Light(isOver ? nullptr : FindHandle(e));
  if (e.Phase == TouchPhase2::Start)
    Begin(e, true);
  else if (e.Phase == TouchPhase2::Move)
    Move(e);
  else if (isOver)
    End(e);
}

void ItemEditToolBase::Begin(const PointerPositions& pointer, bool isTouch) {
  _click = {};
  if (!_item || Drag.Running()) return;
  const Gizmo* handle = FindHandle(pointer);
  if (handle && handle->Click) _click = std::exchange(handle, nullptr)->Click;
  if (!handle && !IsOverMovableItem()) return;
  if (!_click)
    _click = [this, clicked = FindClicked(pointer)] {
      if (clicked) Context().SelectionManager().QueueForSelection(clicked);
    };
  _dragged = handle ? *handle : Gizmo();
  StartDrag(pointer.UnsnappedPosition.World2DPosition);
  Drag.Begin(isTouch);
}

void ItemEditToolBase::Move(const PointerPositions& pointer) {
  if (!Drag.Running() || pointer.IsClick) return;
  if (const auto step = MakeStep(pointer)) Context().CommandsAcceptor().Do(step);
}

void ItemEditToolBase::End(const PointerPositions& pointer) {
  if (!Drag.Running()) return;
  Drag.End([&] {
    Move(pointer);
    return pointer.IsClick ? Ref<CommandBase>() : MakeLastStep();
  });
}

}  // namespace tessor
