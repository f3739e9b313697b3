#pragma once
#include <optional>
#include <vector>

#include "model/ITilingSchema.h"
#include "views/SimpleDrawingHold.h"
#include "views/ToolBehavior.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/plan/region/RegionView.h"
#include "views/plan/tools/EditDrag.h"
#include "views/wallfloor/ShapeHighlights.h"

namespace tessor {

// Moves, sizes and turns the selected region by its handles, and moves the point from which its tiles are laid. Of the
// background only the latter can be changed.
class RegionEditBehavior : public ToolBehaviorBase2D<RegionView> {
 public:
  RegionEditBehavior();

  void OnActivate() override;
  void OnDeactivate() override;
  void OnTick() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  std::unique_ptr<ISnapMovementProvider> GetSnapMovementProvider(const PointEventPosition& pointer) override;

 private:
  enum class Manipulation { None, Moving, Sizing, Rotating, Offsetting, TakingKeyPoint };
  struct Handle {
    Manipulation Does = Manipulation::None;
    Float2 Multipliers = {};  // where it is on the region's frame, or on its face if it is a key point
    Ref<IUiAdapterShape> Shape = {};
    Float4 HoverColor = {};
  };

  void RegisterSnappings();
  bool Is(Manipulation manipulation) const { return _drag.Running() && _handle.Does == manipulation; }
  bool IsReshaping() const { return _drag.Running() && _handle.Does != Manipulation::Offsetting; }

  void Begin(const PointerPositions& pointer, bool isTouch);
  void Move(const PointerPositions& pointer);
  void End(const PointerPositions& pointer);
  void OnDragEnded();

  // What the drag has done up to this place of the pointer.
  AffineTransform GetDelta(Distance2 place) const;
  Distance2 GetStartingPointOffset(Distance2 place) const;
  Ref<CommandBase> MakeCommand(Distance2 place) const;
  void ShowPreview(Distance2 place);

  const Handle* FindHandle() const;  // under the pointer, or none
  void DrawHandles(const AffineTransform& placement);
  void AddHandle(Handle handle);
  void AddKeyPoint(const TilingRegionKeyPointParameters& point);

  const Ref<SimpleDrawingLayer2D> _overlay;
  Ref<SurfaceRegion> _region;  // the selected one, if it is on the face
  std::vector<Handle> _handles;
  std::vector<TilingRegionKeyPointParameters> _keyPoints;
  ShapeHighlights _highlights;
  bool _isStale = true;  // the region has changed: once its tiles are laid, the handles follow

  EditDrag _drag;
  Handle _handle;  // that is dragged
  PointEventPosition _start;
  Distance2 _startingPointOffset;  // at the start of the drag
  bool _hasMoved = false;
  std::optional<SimpleDrawingHold> _simpleWhileDragged;
};

}  // namespace tessor
