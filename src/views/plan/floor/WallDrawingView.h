#pragma once
#include "views/base/View2DBase.h"

namespace tessor {

class FloorViewDrawingLayer;
struct Wall;

// The plan in which the outline of the room is drawn, wall by wall. Nothing can be selected there.
class WallDrawingView : public View2DBase {
 public:
  WallDrawingView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  // This view doesn't add the drawer's layer itself: the wall drawing tool shows it in its overlay.
  IDimensionDrawer* GetDimensionDrawer() override { return _dimensionDrawer.get(); }
  Tools GetStaticBehaviors() override;
  void Deactivate() override;

  // The wall that is being drawn, which is filled in a colour of its own; or null.
  Ref<Wall> ManipulatedWall() const { return _manipulatedWall; }
  void SetManipulatedWall(Ref<Wall> wall);

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  void Refresh(const Ref<Wall>& wall);

  const Ref<FloorViewDrawingLayer> _drawingLayer;
  Ref<IDimensionDrawer> _dimensionDrawer;
  Ref<Wall> _manipulatedWall;
};

}  // namespace tessor
