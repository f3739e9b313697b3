#pragma once
#include <optional>

#include "math/measurements/Distance2.h"
#include "views/base/SimpleDrawingHold.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

struct KeyboardEvent;
struct PolygonShape;
struct ToolMouseEvent;
struct TouchEvent;
template <class TShape>
class UiAdapterShape;

// What input does to the zoom and the offset of a 2D view: the wheel and two fingers zoom, the middle button and one
// finger pan, the right button drags a rectangle to zoom to, and a shortcut fits everything in.
// A button can be pressed or released over a panel, where the view gets no event, so each move checks the held buttons.
class ZoomOffsetBehaviorHelper {
 public:
  explicit ZoomOffsetBehaviorHelper(View2DBase& view);

  void OnMouseDown(const ToolMouseEvent& e);
  void OnMouseMove(const ToolMouseEvent& e);
  void OnMouseUp(const ToolMouseEvent& e);
  void OnMouseScroll(const ToolMouseEvent& e);
  void OnDrag(const TouchEvent& e);
  void OnPinch(const TouchEvent& e);
  void OnKeyUp(const KeyboardEvent& e);
  void OnDeactivate();

  // These pan with whichever button the caller chooses. The point at which the pan starts stays under the pointer.
  void DoMouseDown(const ToolMouseEvent& e);
  void DoMouseMove(const ToolMouseEvent& e);
  void EndPan();
  void EndDrag() { _lastTouch.reset(); }  // ends a finger's pan; its next move starts a new one

  // The layer that shows the zoom rectangle.
  Ref<IDrawingLayer2D> GetToolFeedbackLayer() const { return _drawingLayer; }

 private:
  void Pan(Distance2 from, Distance2 to);
  void ShowRectangle(Distance2 end);
  void EndRectangle();

  View2DBase& _view;
  SimpleDrawingHold _simpleWhilePanned;
  std::optional<Distance2> _panStart;  // where the mouse's pan started
  std::optional<Float2> _lastTouch;    // the finger's last pixel while it pans
  std::optional<Distance2> _rectangleStart;
  Ref<SimpleDrawingLayer2D> _drawingLayer;
  Ref<UiAdapterShape<PolygonShape>> _rectangle;  // null unless the zoom rectangle is shown
};

}  // namespace tessor
