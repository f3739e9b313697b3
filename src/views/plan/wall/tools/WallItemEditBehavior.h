#pragma once
#include <vector>

#include "commands/EditInfos.h"
#include "math/BoundingBoxN.h"
#include "model/BoxObjectPositionInfo.h"
#include "views/ToolBehavior.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/plan/tools/EditDrag.h"
#include "views/plan/wall/WallView.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

enum class DimensioningType;
struct CommandBase;
struct TiledSurfaceRegion;

// Moves the selected door, window, mural or object in the elevation of its wall, and sizes it by handles. Objects have
// the size of their catalogue.
class WallItemEditBehavior : public ToolBehaviorBase2D<WallView> {
 public:
  WallItemEditBehavior();

  void OnActivate() override;
  void OnDeactivate() override;
  void OnTick() override;
  void OnEvent(const IEvent& busEvent) override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  void OnKeyDown(const KeyboardEvent& e) override;
  void OnKeyUp(const KeyboardEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IConstraint> GetConstraint(const PointEventPosition& pointer) override;

 private:
  using Frame = BoundingBoxN<Float2>;  // in the plane of the view
  struct Handle {
    Float2 Place;
    Ref<IUiAdapterShape> Shape;
  };

  Ref<IPickableItem> GetItem() const;  // the selected one, if it is at the shown wall
  Frame GetFrame() const;
  bool CanBeSized() const;
  DimensioningType GetDimensioningType() const;
  std::vector<Ref<TiledSurfaceRegion>> GetTiles() const;
  void DrawHandles();
  const Handle* FindHandle() const;  // under the pointer, or none

  void Begin(const PointerPositions& pointer, bool isTouch);
  void Move(const PointerPositions& pointer);
  void End();
  Frame GetMovedFrame(Float2 snapped, Float2 unsnapped) const;
  Frame GetSizedFrame(Float2 pointer) const;
  std::vector<Float2> GetHostOutline() const;
  Ref<CommandBase> MakeCommand(const Frame& frame) const;

  const Ref<SimpleDrawingLayer2D> _overlay;
  Ref<IPickableItem> _item;
  std::vector<Handle> _handles;
  ShapeHighlights _highlights;
  bool _isStale = true;
  bool _freeMovement = false;  // the wall doesn't hold it
  bool _isAspectLocked = false;

  // Of the drag: where it started, how the item was then, and what it has come to.
  EditDrag _drag;
  PointEventPosition _start;
  Float2 _handle;  // zero while the item is moved
  Frame _startFrame, _frame;
  BoxObjectPositionInfo _startBox;
  ApertureEditInfo _startOpening;
  std::vector<Float2> _outline;  // that holds it; empty if none does
};

}  // namespace tessor
