#pragma once
#include "views/base/View2DBase.h"

namespace tessor {

class FloorViewDrawingLayer;

// The room seen from above, where most of it is edited. It draws nothing until the room is invalidated.
class FloorView : public View2DBase {
 public:
  FloorView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  IDimensionDrawer* GetDimensionDrawer() override { return _dimensionDrawer.get(); }
  Tools GetStaticBehaviors() override;
  void Deactivate() override;

  // Show or hide doors, windows and roof slopes. They are hidden while a wall or a block is dragged, as they don't
  // follow the drag.
  void ShowBoundedObjects();
  void HideBoundedObjects();

  // Not used by the planner:
  FloorViewDrawingLayer& ViewLayer() const { return *_drawingLayer; }

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  void FollowRoom();
  void RecreateShapes();
  void RefreshTiling();

  const Ref<FloorViewDrawingLayer> _drawingLayer;
  Ref<IDimensionDrawer> _dimensionDrawer;
  bool _drawTiling = false;
};

}  // namespace tessor
