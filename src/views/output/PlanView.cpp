#include "views/output/PlanView.h"

#include "model/Framework.h"
#include "model/Room.h"
#include "model/Settings.h"
#include "views/EntityHighlightBehaviorBase.h"
#include "views/drawers/WallOutlineBehavior.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"

namespace tessor {

PlanView::PlanView(tessor::Framework& framework, IUiAdapter* uiAdapter)
    : View2DBase(framework, uiAdapter),
      _drawingLayer(New<FloorViewDrawingLayer>(FloorViewDrawingLayer::ToleranceSet::FromSettings(), "Plan view")) {}

void PlanView::OnInitialised() {
  const Room& room = Framework.Room();
  _drawingLayer->Refresh(room.Walls);
  _drawingLayer->Refresh(room.Murals);
  _drawingLayer->Refresh(room.Objects);
  _drawingLayer->Refresh(room.Apertures);
  _drawingLayer->DrawTiling(*room.Floor);
  _drawingLayer->UpdateAreaDimension(room);
}

Tools PlanView::GetStaticBehaviors() { return {New<WallOutlineBehavior>(Settings::WallStrokeThickness)}; }

Ref<IDrawingLayer2D> PlanView::MakeViewDrawingLayer() { return _drawingLayer; }

Ref<EntityHighlightBehaviorBase> PlanView::GetHighlightBehavior() { return {}; }

}  // namespace tessor
