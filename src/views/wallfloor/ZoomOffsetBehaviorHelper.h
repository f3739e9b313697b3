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
// finger pan, the right button drags a rectangle that is framed then, and a shortcut frames everything.
//
// A button can be pressed or released over a panel, where the view doesn't hear of it.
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

  // The place at which a pan starts stays under the pointer.
  void DoMouseDown(const ToolMouseEvent& e);
  void DoMouseMove(const ToolMouseEvent& e);
  void EndPan();
  void EndDrag() { _dragStart.reset(); }  // of a finger; its next move starts anew

  // Shows the rectangle.
  Ref<IDrawingLayer2D> GetToolFeedbackLayer() const { return _drawingLayer; }

 private:
  void Pan(Distance2 from, Distance2 to);
  void ShowRectangle(Distance2 end);
  void EndRectangle();

  View2DBase& _view;
  SimpleDrawingHold _simpleWhilePanned;
  std::optional<Distance2> _panStart, _dragStart;  // of the mouse, and of a finger
  std::optional<Distance2> _rectangleStart;
  Ref<SimpleDrawingLayer2D> _drawingLayer;
  Ref<UiAdapterShape<PolygonShape>> _rectangle;  // while it is shown
};

}  // namespace tessor
