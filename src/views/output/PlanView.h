#pragma once
#include "views/base/View2DBase.h"
#include "views/dimensions/DimensionLines.h"

namespace tessor {

class DimensionDrawer;
class FloorViewDrawingLayer;
struct WallKnot2;

// The plan of the whole room as a picture or on paper: drawn once, with the tiles on the floor, the lengths of the
// walls and the area of the floor. Nothing can be selected there.
class PlanView : public View2DBase {
 public:
  PlanView(tessor::Framework& framework, IUiAdapter* uiAdapter);

  CoordinateSpace2d GetCoordinateSpace() const override { return CoordinateSpace2d::XYSpace(); }
  tessor::ApertureLook ApertureLook() const override { return tessor::ApertureLook::Plan; }
  IDimensionDrawer* GetDimensionDrawer() override;
  Tools GetStaticBehaviors() override;
  void Deactivate() override;

  // Zooms to fit the plan with its dimensions into the view, with a margin of `additionalScale` as in `FrameAll`.
  void FrameWithDimensions(float additionalScale);
  // Makes the plan ready to be printed on paper of the view's size.
  void Update();

  // Not used by the planner:
  // The angle at a joint of two walls, in the colour of the plan's lengths.
  static AngleDimensionParameters GetAngleDimensionParameters(const Ref<WallKnot2>& joint);

 protected:
  void OnInitialised() override;

 private:
  Ref<IDrawingLayer2D> MakeViewDrawingLayer() override;
  Ref<EntityHighlightBehaviorBase> GetHighlightBehavior() override;
  void AddDimensions();
  void AddAreaDimension();

  const Ref<FloorViewDrawingLayer> _drawingLayer;
  Ref<DimensionDrawer> _dimensionDrawer;
  std::unique_ptr<DimensionLines> _dimensions;
  Shapes _areaDimension;  // the area's label and its background; empty without a floor
};

}  // namespace tessor
