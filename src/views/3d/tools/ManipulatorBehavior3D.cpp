#include "views/3d/tools/ManipulatorBehavior3D.h"

#include <cmath>

#include "commands/core/CommandBase.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/ISelectionManager.h"
#include "views/3d/View3D.h"
#include "views/3d/tools/ToolObjects.h"

namespace tessor {
namespace {

enum Slot { PreviewSlot, ManipulatorSlot };

// An arrow that is this close to the line of sight is hardly more than a dot.
const Angle LeastVisible = Angle::FromDegrees(26);

}  // namespace

ManipulatorBehavior3D::ManipulatorBehavior3D()
    : Preview(New<SimpleDrawingLayer3D>("edited element")),
      _overlay(New<CompositeDrawingLayer3D>("edit in 3d")),
      _drag(*this) {
  _overlay->SetChildNode(PreviewSlot, Preview);
  _drag.Ended = [this] {
    Preview->Clear();
    _manipulator->Highlight(Manipulator::None);
  };
}

void ManipulatorBehavior3D::OnDeactivate() {
  _drag.TakeBack();
  SelectionFollower3D::OnDeactivate();
}

void ManipulatorBehavior3D::Refresh() {
  Ref<IPickableItem> item = Context().SelectionManager().Selection();
  if (item && (!item->IsEditable() || !RoomExtensions::Contains(Context().Room(), *item))) item = {};
  const bool isOther = item != _selection;
  if (isOther) _drag.TakeBack();
  _selection = item;
  if (IsDragging()) return PlaceHandles();
  // What is done to the element can change its handles: in a casing, it can't be lifted any more.
  const auto handles = TryEdit(item) ? std::optional(GetHandles()) : std::nullopt;
  if (isOther || handles != _handles) {
    _handles = handles;
    _manipulator = handles ? std::make_unique<Manipulator>(handles->Elements, handles->Angle) : nullptr;
    _overlay->SetChildNode(ManipulatorSlot, _manipulator ? _manipulator->GetDrawingLayer() : Ref<IDrawingLayer3D>());
  }
  PlaceHandles();
}

void ManipulatorBehavior3D::PlaceHandles() {
  if (_manipulator) _manipulator->SetTransform(ToolObjects::GetHandleTransform(GetCenter(), *View().Camera));
}

// The handle under the pointer. In the middle of the element, nobody sees what is moved by an arrow that points at the
// viewer. There, the element moves across the view instead.
std::optional<View3DBoxObjectManipulator::Grab> ManipulatorBehavior3D::FindHandle() const {
  const auto handle = _manipulator->GetTransformState(View().HitTestResults3D);
  if (!handle) return handle;
  const Float3& eye = View().Camera->Location();
  const Way way = GetWay(handle->Element);
  const bool isDot = std::abs(Dot(way.Direction, DirectionTo(eye, GetCenter()))) > std::cos(LeastVisible.ToRadians());
  return isDot && _manipulator->IsInMiddle(*handle, eye) ? _manipulator->Exchange(*handle, way.Across) : handle;
}

void ManipulatorBehavior3D::HighlightHandle() {
  if (!_manipulator) return;
  const auto handle = FindHandle();
  _manipulator->Highlight(handle ? handle->Element : Manipulator::None);
}

void ManipulatorBehavior3D::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) TryBegin(e);
}

void ManipulatorBehavior3D::OnMouseMove(const ToolMouseEvent& e) {
  if (_drag.Running())
    Drag(e);
  else
    HighlightHandle();
}

void ManipulatorBehavior3D::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Left)) End();
}

void ManipulatorBehavior3D::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start) TryBegin(e);
  if (e.Phase == TouchPhase2::Move && _drag.Running()) Drag(e);
  if (e.Phase == TouchPhase2::End || e.Phase == TouchPhase2::Canceled) End();
}

void ManipulatorBehavior3D::TryBegin(const PointerPositions& pointer) {
  if (!_manipulator || _drag.Running()) return;
  const auto handle = FindHandle();
  if (!handle || !Begin(*handle, pointer)) return;
  _manipulator->Highlight(handle->Element);
  _drag.Begin(/*holdsView=*/true);
  Context().IsSelectionLocked = false;  // a mere click selects what is behind the handle
}

void ManipulatorBehavior3D::Drag(const PointerPositions& pointer) {
  if (pointer.IsClick) return;
  Context().IsSelectionLocked = true;
  Move(pointer);
  PlaceHandles();
}

void ManipulatorBehavior3D::End() {
  _drag.End([this] { return RoomExtensions::Contains(Context().Room(), *_selection) ? Finish() : Ref<CommandBase>(); });
}

}  // namespace tessor
