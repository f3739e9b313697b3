#pragma once
#include "math/measurements/Distance3.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float2.h"

namespace tessor {

class ToolManager;
struct FrontendMouseEvent;
struct IResourcesProvider;
struct KeyboardEvent;
struct PointEventPosition;
struct TouchEvent;

struct IInputEventsListener {
  virtual ~IInputEventsListener() = default;
  virtual void OnMouseDown(const FrontendMouseEvent& e) = 0;
  virtual void OnMouseMove(const FrontendMouseEvent& e) = 0;
  virtual void OnMouseScroll(const FrontendMouseEvent& e) = 0;
  virtual void OnMouseUp(const FrontendMouseEvent& e) = 0;
  virtual void OnDoubleTap(const TouchEvent& e) = 0;
  virtual void OnKeyDown(const KeyboardEvent& e) = 0;
  virtual void OnKeyUp(const KeyboardEvent& e) = 0;
  virtual void OnTap(const TouchEvent& e) = 0;
  virtual void OnDrag(const TouchEvent& e) = 0;
  virtual void OnDrag2Fingers(const TouchEvent& e) = 0;
  virtual void OnDrag3Fingers(const TouchEvent& e) = 0;
  virtual void OnPinch(const TouchEvent& e) = 0;
};

// What the user works in: the floor plan, a wall, a covering, the room in 3D.
class IView : public IInputEventsListener {
 public:
  virtual Float2 PixelSize() const = 0;
  virtual void SetPixelSize(Float2 value) = 0;
  // The part of the view that no panel covers, in pixels.
  virtual BoundingBoxN<Float2> WorkArea() const = 0;
  virtual void SetWorkArea(const BoundingBoxN<Float2>& value) = 0;

  virtual tessor::ToolManager& ToolManager() = 0;
  virtual IResourcesProvider& ResourcesProvider() = 0;
  // Ends the view's tools and subscriptions. A deactivated view is never used again.
  virtual void Deactivate() = 0;
  virtual void OnTick() = 0;  // once a frame

  // Gives a point in all three coordinate systems, from any one of them: pixels, the view's plane or the room.
  virtual PointEventPosition CalculateWorldPosition(Float2 pixel) const = 0;
  virtual PointEventPosition CalculateWorldPosition(Distance2 position) const = 0;
  virtual PointEventPosition CalculateWorldPosition(Distance3 position) const = 0;
  // Finds the shapes under the pointer and stores them as the view's hit test results.
  virtual void UpdateHitTest(const PointEventPosition& snapped) = 0;
};

}  // namespace tessor
