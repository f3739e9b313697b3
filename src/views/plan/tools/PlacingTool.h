#pragma once
#include <memory>
#include <vector>

#include "math/measurements/Distance2.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/dimensions/DimensionLines.h"
#include "views/drawing/DrawingLayers.h"
#include "views/plan/tools/FreeMovement.h"

namespace tessor {

struct CompositeDimensionedShape;
struct PointerPositions;

// Places a new element: a preview follows the pointer until the left button is released, or the finger is lifted. It is
// hidden while the pointer is elsewhere.
// The view model replaces the tool when that has happened, or when the last wall of the room is removed.
class PlacingTool : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnPointerLeft() override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return Overlay; }

 protected:
  // If `snaps` is false, `MovePreview` gets the pointer's own position in both arguments.
  explicit PlacingTool(bool snaps);

  virtual void MovePreview(Distance2 snapped, Distance2 unsnapped) = 0;
  // Puts the element where the preview is, selects it and tells the view model. Returns false if the element can't go
  // there; the preview then keeps following the pointer.
  virtual bool Place() = 0;
  // Called when the room's last wall is removed: tells the view model that the tool can't place its element any more.
  virtual void Cancel() = 0;

  void FollowPointer(const PointerPositions& pointer);
  void TryPlace();
  bool IsOver() const { return _isOver; }
  // Shows dimension lines for the preview. They can't be edited, since the element isn't in the room yet.
  void ShowDimensions(std::vector<DimensionParameters> lines);
  void ShowDimensions(CompositeDimensionedShape& preview);  // measures `preview` first

  const Ref<SimpleDrawingLayer2D> Preview;     // shown from the pointer's first movement on
  const Ref<CompositeDrawingLayer2D> Overlay;  // the preview and whatever else the tool adds
  tessor::FreeMovement FreeMovement{*this};

 private:
  void End();

  const bool _snaps;
  std::unique_ptr<DimensionLines> _dimensions;  // null in a view without dimensions
  bool _isOver = false;                         // placed or cancelled; the tool waits for the view model to replace it
};

}  // namespace tessor
