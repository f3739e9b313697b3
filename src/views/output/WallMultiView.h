#pragma once
#include "views/View2DBase.h"

namespace tessor {

namespace Geom2D {
class Area;
}
using Geom2D::Area;
struct Wall;

// All walls of the room side by side, seen from inside, with the objects that stand at them. An object has the number
// of its place in the room's list. The view is made for printing: nothing can be selected there.
class WallMultiView : public View2DBase {
 public:
  WallMultiView(tessor::Framework& framework, IUiAdapter* uiAdapter) : View2DBase(framework, uiAdapter) {}

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override { return {}; }

  // Makes the plans ready to be printed on paper of the view's size.
  void Update();

 protected:
  void OnInitialised() override { DrawWalls(); }

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override { return _drawing; }
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;

  void DrawWalls();
  // At this place along the strip. Returns how many dimension lines stand beside the wall.
  int DrawWallWithObjects(const Wall& wall, float start);
  void DrawRoomObject(const Area& outline, int number);
  void DrawDimension(Float2 start, Float2 end, float offset);
  float DistanceBetweenDimensionLines() const;  // mm of the room

  const Ref<SimpleDrawingLayer2D> _drawing = New<SimpleDrawingLayer2D>("Wall plans");
};

}  // namespace tessor
