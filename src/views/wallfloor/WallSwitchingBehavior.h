#pragma once
#include "views/base/ShownWall.h"
#include "views/base/ToolBehavior.h"
#include "views/base/View2DBase.h"

namespace tessor {

enum class WallIterationType;

// Shows an arrow on either side of the shown wall, which switches to the neighbouring wall. It also tells the small
// plan which wall is shown.
class WallSwitchingBehavior : public ToolBehaviorBase2D<View2DBase> {
 public:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnTap(const TouchEvent& e) override;
  void OnMouseUp(const ToolMouseEvent& e) override;
  Ref<IDrawingLayer2D> GetToolOverlay() override { return _arrows; }

  // Switches the wall if the pointer is on an arrow, and returns whether it is. For a tool that owns the pointer.
  static bool TrySwitchWall(View2DBase& view);

 private:
  IShownWall& ShownWall() const { return dynamic_cast<IShownWall&>(View()); }
  void OnWallChanged();
  void DrawArrows();
  void AddArrow(WallIterationType type, Float2 location);

  const Ref<SimpleDrawingLayer2D> _arrows = New<SimpleDrawingLayer2D>("wall switching");
};

}  // namespace tessor
