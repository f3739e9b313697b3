/*
 * Turns input into changes of a view's offset and zoom. A mouse pan remembers the world place
 * where it began and pulls it back under the pointer at each move, whereas a finger pan goes from
 * one touch pixel to the next. A right-button rectangle passes through three stages: its start is
 * recorded, it is drawn once it is large enough, and its release zooms to it. EndPan and
 * EndRectangle may be called at any time, also when nothing is under way.
 */
#include "views/wallfloor/ZoomOffsetBehaviorHelper.h"

#include "math/primitives/BoundingBoxExtensions.h"
#include "model/settings/Settings.h"
#include "views/base/View2DBase.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/KeyboardShortcuts.h"

namespace tessor {

namespace {

constexpr float MinimumZoomArea = 5;                        // mm²; a drag along an axis spans no rectangle
constexpr Distance MinimumZoomFrame = Distance::FromMM(5);  // on the screen; a hand slips by less when it clicks
// Negative, so a gesture delta of 1800 adds -0.1 to the zoom.
constexpr float PinchZoomPerUnit = -1 / 18000.f;

// Both limits must hold: 1000 mm by 0 mm has no area and fails however long it is, and a large
// area fails while it looks tiny on the screen.
bool IsWorthFraming(const Distance2Rectangle& rectangle, float zoom) {
  return rectangle.Area().ToMM() > MinimumZoomArea &&
         CoordinateSpaceConverter::WorldToScreen(rectangle.GetMaxExtent(), zoom) >= MinimumZoomFrame;
}

}  // namespace

ZoomOffsetBehaviorHelper::ZoomOffsetBehaviorHelper(View2DBase& view)
    : _view(view), _simpleWhilePanned(view), _drawingLayer(New<SimpleDrawingLayer2D>("zoom rectangle")) {}

void ZoomOffsetBehaviorHelper::OnMouseDown(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Middle)) DoMouseDown(e);
  if (Has(e.Pressed, MouseButton::Right)) _rectangleStart = e.UnsnappedPosition.World2DPosition;
}

void ZoomOffsetBehaviorHelper::OnMouseMove(const ToolMouseEvent& e) {
  if (Has(e.Pressed, MouseButton::Middle))
    DoMouseMove(e);
  else
    EndPan();
  // Unlike a pan, a rectangle can't begin during a move: without a start from a press in the view,
  // the held right button draws nothing.
  if (!Has(e.Pressed, MouseButton::Right)) {
    EndRectangle();
  } else if (_rectangleStart) {
    ShowRectangle(e.UnsnappedPosition.World2DPosition);
  }
}

void ZoomOffsetBehaviorHelper::OnMouseUp(const ToolMouseEvent& e) {
  if (Has(e.ChangedButton, MouseButton::Middle)) EndPan();
  if (!Has(e.ChangedButton, MouseButton::Right) || !_rectangleStart) return;
  // Built before EndRectangle, which clears the start. A rectangle that has been dragged back to
  // almost nothing is removed without zooming.
  const Distance2Rectangle rectangle(*_rectangleStart, e.UnsnappedPosition.World2DPosition);
  EndRectangle();
  if (IsWorthFraming(rectangle, _view.Zoom())) ZoomOffsetHelper::FrameSelection(_view, rectangle, true);
}

void ZoomOffsetBehaviorHelper::OnMouseScroll(const ToolMouseEvent& e) {
  if (e.ScrollDelta > 0) ZoomOffsetHelper::ZoomIn(_view, e.UnsnappedPosition);
  if (e.ScrollDelta < 0) ZoomOffsetHelper::ZoomOut(_view, e.UnsnappedPosition);
}

// If a tool or the selection took the drag's Start event, the pan starts at the first Move event that arrives here. The
// view stops waiting only at a Move event, since a tool can take the drag after this has seen its Start event.
void ZoomOffsetBehaviorHelper::OnDrag(const TouchEvent& e) {
  if (e.Phase == TouchPhase2::Move && _lastTouch) {
    _view.StopWaiting();
    // The last touch is kept as a pixel and converted only now, so that both ends use the same
    // zoom and offset, even if a pinch has changed them in between.
    Pan(_view.CalculateWorldPosition(*_lastTouch).World2DPosition,
        _view.CalculateWorldPosition(e.PixelPosition()).World2DPosition);
  } else if (e.Phase == TouchPhase2::Start || e.Phase == TouchPhase2::Move) {
    // The first event only sets the point to pan from. A running animation would otherwise go on
    // moving the view under the finger.
    ZoomOffsetHelper::StopAnimation(_view);
  } else {
    return EndDrag();
  }
  _lastTouch = e.PixelPosition();
}

void ZoomOffsetBehaviorHelper::OnPinch(const TouchEvent& e) {
  ZoomOffsetHelper::Pinch(_view, e.UnsnappedPosition, e.GestureDelta * PinchZoomPerUnit);
}

void ZoomOffsetBehaviorHelper::OnKeyUp(const KeyboardEvent& e) {
  if (KeyboardShortcuts::FrameAll.Matches(e)) _view.FrameAll(true);
}

void ZoomOffsetBehaviorHelper::OnDeactivate() {
  EndPan();
  EndRectangle();
}

void ZoomOffsetBehaviorHelper::DoMouseDown(const ToolMouseEvent& e) {
  ZoomOffsetHelper::StopAnimation(_view);
  _panStart = e.UnsnappedPosition.World2DPosition;
  _simpleWhilePanned.Set(true);
}

// The start isn't moved along, since each pan brings that place back under the pointer. Without a
// start the pan begins at this move.
void ZoomOffsetBehaviorHelper::DoMouseMove(const ToolMouseEvent& e) {
  if (_panStart)
    Pan(*_panStart, e.UnsnappedPosition.World2DPosition);
  else
    DoMouseDown(e);
}

// From 1000 mm to 1200 mm lowers the offset by 200 mm, which puts the place at 1000 mm where the
// pointer is.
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
  // Once shown, the rectangle follows the pointer at any size; the limits only delay its first
  // appearance.
  if (_rectangle) {
    _rectangle->Change()->Path = path;
  } else if (IsWorthFraming(rectangle, _view.Zoom())) {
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
