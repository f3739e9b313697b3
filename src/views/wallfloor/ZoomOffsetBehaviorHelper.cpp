#include "views/wallfloor/ZoomOffsetBehaviorHelper.h"

#include "math/primitives/BoundingBoxExtensions.h"
#include "model/settings/Settings.h"
#include "views/base/View2DBase.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/KeyboardShortcuts.h"
#include "views/wallfloor/ZoomOffsetHelper.h"

namespace tessor {

namespace {

constexpr float MinimumZoomArea = 5;  // mm²; a smaller rectangle is a click
constexpr float PinchZoomPerUnit = -1 / 18000.f;

bool IsWorthFraming(const Distance2Rectangle& rectangle) { return rectangle.Area().ToMM() > MinimumZoomArea; }

}  // namespace

ZoomOffsetBehaviorHelper::ZoomOffsetBehaviorHelper(View2DBase& view)
    : _view(view), _simpleWhilePanned(view), _drawingLayer(New<SimpleDrawingLayer2D>("zoom rectangle")) {}

void ZoomOffsetBehaviorHelper::OnMouseDown(const ToolMouseEvent& e) {
  const Distance2 position = e.UnsnappedPosition.World2DPosition;
  if (Has(e.ChangedButton, MouseButton::Middle)) StartPan(position);
  if (Has(e.Pressed, MouseButton::Right)) _rectangleStart = position;
}

void ZoomOffsetBehaviorHelper::OnMouseMove(const ToolMouseEvent& e) {
  const Distance2 position = e.UnsnappedPosition.World2DPosition;
  if (Has(e.Pressed, MouseButton::Middle))
    PanTo(position);
  else
    EndPan();
  if (!Has(e.Pressed, MouseButton::Right)) {
    EndRectangle();
  } else if (_rectangleStart) {
    ShowRectangle(position);
  }
}

void ZoomOffsetBehaviorHelper::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Middle)) EndPan();
  if (!Has(e.ChangedButton, MouseButton::Right) || !_rectangleStart) return;
  const Distance2Rectangle rectangle(*_rectangleStart, e.UnsnappedPosition.World2DPosition);
  EndRectangle();
  if (IsWorthFraming(rectangle)) ZoomOffsetHelper::FrameSelection(_view, rectangle, true);
}

void ZoomOffsetBehaviorHelper::OnMouseScroll(const ToolMouseEvent& e) {
  if (e.ScrollDelta > 0) ZoomOffsetHelper::ZoomIn(_view, e.UnsnappedPosition);
  if (e.ScrollDelta < 0) ZoomOffsetHelper::ZoomOut(_view, e.UnsnappedPosition);
}

void ZoomOffsetBehaviorHelper::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Start) {
    ZoomOffsetHelper::StopAnimation(_view);
    _dragStart = e.World2DPosition();
  } else if (e.Phase == TouchPhase2::Move) {
    Pan(_dragStart, e.World2DPosition());
  }
}

void ZoomOffsetBehaviorHelper::OnPinch(const TouchEvent& e) {
  ZoomOffsetHelper::Pinch(_view, e.UnsnappedPosition, e.GestureDelta * PinchZoomPerUnit);
}

void ZoomOffsetBehaviorHelper::OnKeyUp(const KeyboardEvent& e) {
  if (KeyboardShortcuts::FrameAll.Matches(e)) ZoomOffsetHelper::FrameAll(_view, true, ZoomOffsetHelper::FrameScale);
}

void ZoomOffsetBehaviorHelper::OnDeactivate() {
  EndPan();
  EndRectangle();
}

void ZoomOffsetBehaviorHelper::StartPan(Distance2 at) {
  ZoomOffsetHelper::StopAnimation(_view);
  _panStart = at;
  _simpleWhilePanned.Set(true);
}

void ZoomOffsetBehaviorHelper::PanTo(Distance2 position) {
  if (_panStart)
    Pan(*_panStart, position);
  else
    StartPan(position);
}

void ZoomOffsetBehaviorHelper::Pan(Distance2 from, Distance2 to) {
  _view.SetViewOffset(_view.ViewOffset() + (from - to));
}

void ZoomOffsetBehaviorHelper::EndPan() {
  _panStart.reset();
  _simpleWhilePanned.Set(false);
}

void ZoomOffsetBehaviorHelper::ShowRectangle(Distance2 end) {
  const Distance2Rectangle rectangle(*_rectangleStart, end);
  const auto corners = GetPolygon(rectangle.ToNative());
  const std::vector<Float2> path(corners.begin(), corners.end());
  if (_rectangle) {
    _rectangle->Change()->Path = path;
  } else if (IsWorthFraming(rectangle)) {
    const PolygonShape shape(path, {Settings::ZoomToSelectionFillColor}, {Settings::ZoomToSelectionStrokeColor});
    _rectangle = MakeDrawable(shape, ZIndexHint::HighlightedGizmo, {New<ZoomToSelectionPreviewTag>()});
    _drawingLayer->AddItem(_rectangle);
  }
}

void ZoomOffsetBehaviorHelper::EndRectangle() {
  _rectangleStart.reset();
  if (_rectangle) _drawingLayer->RemoveItem(_rectangle);
  _rectangle = {};
}

}  // namespace tessor
