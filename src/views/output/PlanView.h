#pragma once
#include "views/View2DBase.h"

namespace tessor {

class FloorViewDrawingLayer;

// The plan of the whole room as a picture: drawn once, with the tiles on the floor. Nothing can be selected there.
class PlanView : public View2DBase {
 public:
  PlanView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  IDimensionDrawer* GetDimensionDrawer() override { return nullptr; }
  Tools GetStaticBehaviors() override;

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;

  const Ref<FloorViewDrawingLayer> _drawingLayer;
};

}  // namespace tessor
