#include "frontend/ui/kit/DragDropItem.h"

#include <cmath>

#include "engine/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"

namespace tessor {

using engine::SceneObject;

namespace {

std::vector<engine::Alive<UIDragDropItemReparent>> draggedItems;

}  // namespace

// `draggedItems` can hold stale entries: the drag of a copy and a drag that was handed over end without OnDragDropEnd.
std::vector<UIDragDropItemReparent*> UIDragDropItemReparent::DraggedItems() {
  std::vector<UIDragDropItemReparent*> items;
  for (const auto& item : draggedItems)
    if (item && item->_dragging) items.push_back(item.Get());
  return items;
}

void UIDragDropItemReparent::OnPress(bool down) {
  const Ref<engine::PointerTouch> touch = engine::App::Current().Pointer.Touch;
  if (!Interactable || !touch || touch->Button != 0) return;
  if (down && !_touch) {
    _touch = touch;
    _pressedAt = engine::App::Current().Time();
  } else if (!down && _touch == touch) {
    _touch = {};
  }
}

void UIDragDropItemReparent::OnFrame() {
  const bool waits = Restriction == Restriction::PressAndHold && _touch && !_dragging;
  if (waits && engine::App::Current().Time() - _pressedAt > PressAndHoldDelay) StartDragging();
}

void UIDragDropItemReparent::OnDragStart() {
  if (!_touch || engine::App::Current().Pointer.Touch != _touch) return;
  const float across = std::abs(_touch->Total.X), along = std::abs(_touch->Total.Y);
  switch (Restriction) {
    case Restriction::None:
      return StartDragging();
    case Restriction::Horizontal:
      if (across >= along) StartDragging();
      return;
    case Restriction::Vertical:
      if (along >= across) StartDragging();
      return;
    case Restriction::PressAndHold:
      return;
  }
}

void UIDragDropItemReparent::StartDragging() {
  if (!Interactable || _dragging) return;
  if (CloneOnDrag) return DragCopy();
  _dragging = true;
  OnDragDropStart();
}

// The copy takes over the touch, and this item behaves as if it had been released.
void UIDragDropItemReparent::DragCopy() {
  SceneObject& copy = Object().Clone();
  if (_touch->Pressed == engine::Alive<SceneObject>(&Object()))
    _touch->Current = _touch->Pressed = _touch->Dragged = _touch->Last = &copy;
  UIDragDropItemReparent& dragged = *copy.Get<UIDragDropItemReparent>();
  dragged._touch = std::exchange(_touch, {});
  dragged._dragging = true;
  dragged.OnDragDropStart();
  for (engine::Component* component : Object().Components()) {
    component->OnPress(false);
    component->OnHover(false);
  }
}

void UIDragDropItemReparent::OnDrag(Float2 pixels) {
  if (!_dragging) return HasLeftSideways() ? CatchUpWithTouch() : Component::OnDrag(pixels);
  const engine::UiRoot* root = Object().Above<engine::UiRoot>();
  OnDragDropMove(pixels * (root ? root->UnitsPerPixel() : 1));
}

// A drag that began vertically scrolls the list. If it then goes sideways by more than the item's width, the user meant
// to drag the item.
bool UIDragDropItemReparent::HasLeftSideways() const {
  return Restriction == Restriction::Horizontal && _touch && engine::App::Current().Pointer.Touch == _touch &&
         std::abs(_touch->Total.X) > Object().Get<engine::Widget>()->ScreenRect().Width;
}

void UIDragDropItemReparent::CatchUpWithTouch() {
  const Ref<engine::PointerTouch> touch = _touch;
  StartDragging();
  UIDragDropItemReparent* dragged = touch->Dragged ? touch->Dragged->Get<UIDragDropItemReparent>() : nullptr;
  if (!dragged || !dragged->_dragging) return;
  dragged->OnDrag(touch->Position - dragged->Object().Get<engine::Widget>()->ScreenRect().Centre());
}

void UIDragDropItemReparent::OnDragEnd() { StopDragging(engine::App::Current().Pointer.Hovered()); }
void UIDragDropItemReparent::OnDisabled() { StopDragging(engine::App::Current().Pointer.Hovered()); }

void UIDragDropItemReparent::StopDragging(SceneObject* target) {
  if (std::exchange(_dragging, false)) OnDragDropRelease(target);
}

void UIDragDropItemReparent::OnDragDropStart() {
  std::erase_if(draggedItems, [this](const auto& item) { return !item || item.Get() == this; });
  draggedItems.push_back(this);
  SetInList(false);
  _startingParent = Object().Parent();
  MoveTo(*ReparentTarget);
}

void UIDragDropItemReparent::OnDragDropMove(Float2 delta) {
  Object().Position.X += delta.X;
  Object().Position.Y += delta.Y;
}

void UIDragDropItemReparent::OnDragDropRelease(SceneObject* /*surface*/) {
  if (CloneOnDrag) return Object().Destroy();
  SetInList(true);
  if (_startingParent) MoveTo(*_startingParent);
  OnDragDropEnd();
}

void UIDragDropItemReparent::OnDragDropEnd() {
  std::erase_if(draggedItems, [this](const auto& item) { return item.Get() == this; });
}

// While the item is dragged outside its list, it must neither scroll the list nor take the pointer, so that the drop
// target below it is found.
void UIDragDropItemReparent::SetInList(bool inList) {
  if (auto* scroll = Object().Get<engine::DragScroll>()) scroll->SetActive(inList);
  if (auto* button = Object().Get<engine::Button>())
    button->SetActive(inList);
  else
    Object().Get<engine::Widget>()->TakesPointer = inList;
}

// Reparents the item and keeps its position on the screen, unless the new parent's grid places it.
void UIDragDropItemReparent::MoveTo(SceneObject& parent) {
  const engine::Widget& widget = *Object().Get<engine::Widget>();
  const engine::Rect shown = widget.RectIn(parent);
  engine::Grid* before = Object().Parent()->Above<engine::Grid>();
  Object().SetParent(parent);
  Object().Position = {shown.X + widget.Pivot.X * shown.Width, shown.Y + widget.Pivot.Y * shown.Height, 0};
  for (engine::Grid* grid : {before, parent.Above<engine::Grid>()})
    if (grid) grid->Layout();
}

}  // namespace tessor
