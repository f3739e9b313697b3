#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/primitives/LineSegment.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"
#include "views/dimensions/DimensionLines.h"

namespace tessor {

// Measures from one point to another, by a drag or by two taps. The length stays until the next one is measured. It
// goes to the edges of what the view shows, and elsewhere to the grid.
//
// On hand-held devices both ends have a handle beside them, so that the finger doesn't cover what it measures.
class RulerBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  RulerBehavior();

  void OnActivate() override;
  void OnDeactivate() override;
  void OnMouseDown(const ToolMouseEvent& e) override;
  void OnMouseMove(const ToolMouseEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  void OnTap(const TouchEvent& e) override;
  void OnDrag(const TouchEvent& e) override;
  std::vector<Distance2> GetSnappingPoints(const PointEventPosition& pointer) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _overlay; }

 private:
  void Start(Distance2 position);
  void Move(Distance2 position);
  void End();
  bool TryTakeHandle(Distance2 finger);
  Distance2 ToHandle() const;  // the offset from an end of the ruler to its handle
  void Draw();
  void DrawEnd(Distance2 end);
  void DrawSquare(Distance2 center);

  std::unique_ptr<DimensionLines> _length;
  const Ref<SimpleDrawingLayer2D> _overlay = New<SimpleDrawingLayer2D>("ruler");
  bool _isShown = false;
  Distance2 _start, _end;
  Distance2* _moved = nullptr;   // points to `_start` or `_end` while that follows the pointer; else null
  bool _isHeldByHandle = false;  // the finger holds the handle beside the ruler's end, not the end itself
  std::vector<LineSegment> _edgesAtPointer;
  // Nobody pulls a ruler exactly straight: its end goes to the lines that lead straight away from the edges at its
  // start.
  std::vector<LineSegment> _waysAcross, _waysAtPointer;
  std::optional<Distance2> _pointer;  // the mouse's position, where the next measurement would start
};

}  // namespace tessor
