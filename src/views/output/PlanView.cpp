#include "views/output/PlanView.h"

#include <algorithm>

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "utility/Text.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/dimensions/AreaLabel.h"
#include "views/dimensions/DimensionDrawer.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/drawers/WallDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/output/PrintHelper.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/wallfloor/WallOutlineBehavior.h"

namespace tessor {

namespace {

constexpr float LineSpacing = 9;  // from the wall to a label, and from line to line, in mm on paper

// Whether the wall's length label fits outside the wall. At an inner corner, another wall can lie where the label of a
// short wall would go.
bool HasRoomOutside(const Wall& wall, const Room& room, float zoom) {
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const Float2 along = (side.End - side.Start).Normalize();
  const Float2 label = side.GetSegmentCenterPoint() + along.CcwOrt() * (wall.Thickness.ToMM() + LineSpacing / zoom);
  for (const float onPaper : {-4.0f, 0.0f, 4.0f})  // mm: the label's start, middle and end
    for (const Ref<Wall>& other : room.Walls)
      if (WallDrawer::IsOverWall(*other, Distance2::FromMM(label + along * (onPaper / zoom)))) return false;
  return true;
}

// The wall's dimension lines: a chain for its doors and windows, and further out its whole length. They stand outside
// the room, clear of tiles and furniture, unless there is no room for them there.
std::vector<DimensionParameters> GetDimensions(const Wall& wall, const Room& room, float zoom) {
  const Distance2 start = wall.StartKnot->Location, end = wall.EndKnot->Location;
  std::vector<DimensionParameters> lines = PrintHelper::MeasureOpenings(wall, room, wall.Thickness);
  if (lines.empty() && !HasRoomOutside(wall, room, zoom))
    return {PrintHelper::MakeDimension(end, start, Distance::Zero)};

  const Distance beyondOpenings = Distance::FromMM(lines.empty() ? 0 : LineSpacing / zoom);
  lines.insert(lines.begin(), PrintHelper::MakeDimension(start, end, wall.Thickness + beyondOpenings));
  return lines;
}

// Keeps lengths off the floor's area, since the lengths outside one wall of a concave room can lie on its floor.
class PlanDimensionDrawer : public DimensionDrawer {
 public:
  explicit PlanDimensionDrawer(PlanView& view) : DimensionDrawer(view), _framework(view.Framework) {}

 private:
  void ReservePlaces(LabelPlacer& labels) const override {
    if (const auto area = AreaLabel::Make(_framework.Room())) labels.Reserve(*area);
  }

  Framework& _framework;
};

bool IsInRoof(const Aperture& opening, const Room& room) {
  return As<RoofBevel>(RoomExtensions::GetBoundParent(room, opening)) != nullptr;
}

// Adapts a drawable for printing, which has no transparent colours and loses very thin lines: a door's swing gets a
// thicker pen. What would hide the picture of an object or what stands below a window in the roof loses its fill.
void UsePrintedLook(IUiAdapterShape& shape, const Room& room) {
  if (auto* swing = dynamic_cast<UiAdapterShape<Pie>*>(&shape)) {
    swing->Change()->Pen = {Settings::ConstructionStrokeColor, Settings::PdfViewWallStrokeThickness.ToMM()};
  } else if (auto* outline = dynamic_cast<UiAdapterShape<PolygonShape>*>(&shape)) {
    const auto opening = shape.Tags.FindTagOfType<InteractiveItemTag<Aperture>>();
    if (shape.Tags.FindTagOfType<SecondaryItemTag<RoomObject>>() || (opening && IsInRoof(*opening->Entity, room)))
      outline->Change()->Brush.Color = Colors::Empty;
  }
}

}  // namespace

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
  _dimensionDrawer = New<PlanDimensionDrawer>(*this);
  _dimensions = _dimensionDrawer->AddLines(DimensionRank::View);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
  AddDimensions();
  AddAreaDimension();
}

// Dimension lines keep their size in pixels, so each new zoom changes their extent in the room, which changes the zoom
// that fits. In the smallest picture they take more than a third of the space, and the zoom needs four rounds to
// settle.
void PlanView::FrameWithDimensions(float additionalScale) {
  for (int round = 0; round < 4; round++) {
    ZoomOffsetHelper::FrameAll(*this, false, additionalScale);
    AddDimensions();
    AddAreaDimension();
  }
}

AngleDimensionParameters PlanView::GetAngleDimensionParameters(const Ref<WallKnot2>& joint) {
  AngleDimensionParameters angle = MakeAngleParameters(AngleDimensionShape(joint));
  angle.DimensionsColor = angle.DimensionsTextColor = Settings::DimensionsPlanViewColor;
  return angle;
}

void PlanView::Update() {
  for (const Ref<IUiAdapterShape>& shape : _drawingLayer->Items()) UsePrintedLook(*shape, Framework.Room());
  _dimensions->ClearDimensions();  // the old dimensions were made for another zoom
  // The first round zooms to fit the bare plan and adds its dimension lines; the second zooms to fit those too.
  for (int round = 0; round < 2; round++) {
    ZoomOffsetHelper::FrameAll(*this, false, ZoomOffsetHelper::FrameScale);
    const TemporaryDpi textSize = PrintHelper::UseTextSizeOfPaper(*this);
    AddDimensions();
    AddAreaDimension();
  }
}

void PlanView::AddDimensions() {
  const Room& room = Framework.Room();
  std::vector<DimensionParameters> lines;
  for (const Ref<Wall>& wall : room.Walls)
    std::ranges::move(GetDimensions(*wall, room, Zoom()), std::back_inserter(lines));
  _dimensions->SetDrawnParameters(lines);
}

void PlanView::AddAreaDimension() {
  _drawingLayer->RemoveItems(_areaDimension);
  _areaDimension.clear();
  const std::optional<Text> label = AreaLabel::Make(Framework.Room());
  if (!label) return;
  Text text = *label;
  text.Brush = {Settings::DimensionsPlanViewColor};

  const float size =
      float(text.Size) * CoordinateSpaceConverter::ScreenToWorld(Settings::ScreenPixelSize, Zoom()).ToMM();
  const float halfWidth = 0.3f * size * float(ToUtf32(text.TheText).size() + 1);
  const Float2 top = text.BasePoint - Float2(0, 0.8f * size), bottom = text.BasePoint + Float2(0, 0.8f * size);
  const Float2 half(halfWidth, 0);
  PolygonShape box({top - half, top + half, bottom + half, bottom - half},
                   {Settings::DimensionsPlanViewAreaBackgroundBrushColor},
                   {Settings::DimensionsPlanViewAreaBackgroundPenColor});

  _areaDimension = {MakeDrawable(std::move(box), ZIndexHint::Dimension, {New<RoomAreaTextTag>()}),
                    MakeDrawable(std::move(text), ZIndexHint::Dimension, {New<RoomAreaTextTag>()})};
  _drawingLayer->AddItems(_areaDimension);
}

void PlanView::Deactivate() {
  View2DBase::Deactivate();
  _dimensionDrawer->Deactivate();
}

IDimensionDrawer* PlanView::GetDimensionDrawer() { return _dimensionDrawer.get(); }

Tools PlanView::GetStaticBehaviors() { return {New<WallOutlineBehavior>(Settings::WallStrokeThickness)}; }

Ref<IDrawingLayer2D> PlanView::MakeViewDrawingLayer() { return _drawingLayer; }

Ref<EntityHighlightBehaviorBase> PlanView::GetHighlightBehavior() { return {}; }

}  // namespace tessor
