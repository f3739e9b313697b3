#pragma once
#include <optional>

#include "math/measurements/Distance2.h"
#include "math/vectors/GeometryTransform.h"
#include "views/3d/ToolBehavior3D.h"

namespace tessor {

struct PointerPositions;

// Places a new element in 3D: a preview follows the pointer until the left button is released, or the finger is lifted.
// A click with the right button cancels. In both cases the view model then replaces the tool. The preview is hidden
// while the pointer is elsewhere.
class PlacingBehavior3D : public ToolBehaviorBase3D {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnPointerLeft() override { _overlay->SetChildNode(PreviewSlot, {}); }
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer3D> GetToolOverlay() override { return _overlay; }

 protected:
  // What a click does before there is a preview. A lifted finger always places.
  enum class EarlyClick { Places, Ignored };
  explicit PlacingBehavior3D(EarlyClick earlyClick);

  // The point where the pointer meets a wall, or else the floor's plane; empty if it points above the horizon.
  std::optional<Float3> FindTarget(const PointerPositions& pointer) const;
  void ShowBox(const Float3& size, const GeometryTransform& transform);

  const Ref<SimpleDrawingLayer3D> Preview;

 private:
  virtual void MovePreview(const PointerPositions& pointer) = 0;
  // Puts the element where the preview is, selects it and tells the view model. Returns false if the element can't go
  // there; the preview then keeps following the pointer.
  virtual bool Place() = 0;
  virtual void Cancel() = 0;  // tells the view model that nothing was placed

  void FollowPointer(const PointerPositions& pointer);

  static constexpr int PreviewSlot = 0;
  const Ref<CompositeDrawingLayer3D> _overlay;
  const EarlyClick _earlyClick;
  const Ref<SceneObject> _box;
  Distance2 _previousPosition;  // of the pointer, on the screen
};

}  // namespace tessor
