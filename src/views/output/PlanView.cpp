#include "views/output/PlanView.h"

#include <algorithm>

#include "math/polygons/PolygonTools.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/project/Framework.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "utility/Text.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/dimensions/DimensionDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/output/PrintHelper.h"
#include "views/plan/floor/FloorViewDrawingLayer.h"
#include "views/wallfloor/WallOutlineBehavior.h"
#include "views/wallfloor/ZoomOffsetHelper.h"

namespace tessor {

namespace {

constexpr float LineSpacing = 9;  // from the wall to a label, and from line to line, in mm on paper

DimensionParameters MakeDimension(Float2 start, Float2 end, Distance offset) {
  return PrintHelper::MakeDimension(Distance2::FromMM(start), Distance2::FromMM(end), offset);
}

// At an inner corner, another wall can lie where the length of a short one would be written.
bool HasRoomOutside(const Wall& wall, const Room& room, float zoom) {
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const Float2 along = (side.End - side.Start).Normalize();
  const Float2 label = side.GetSegmentCenterPoint() + along.CcwOrt() * (wall.Thickness.ToMM() + LineSpacing / zoom);
  for (const float onPaper : {-4.0f, 0.0f, 4.0f})  // mm: the label's start, middle and end
    for (const Ref<Wall>& other : room.Walls)
      if (WallDrawer::IsOverWall(*other, Distance2::FromMM(label + along * (onPaper / zoom)))) return false;
  return true;
}

// How doors and windows divide the wall, and beyond that its length. Both stand outside, clear of tiles and furniture.
std::vector<DimensionParameters> GetDimensions(const Wall& wall, const Room& room, float zoom) {
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  std::vector<DimensionParameters> lines{MakeDimension(side.Start, side.End, wall.Thickness)};

  std::vector<Float2> points;
  for (const Ref<Aperture>& aperture : BindingExtensions::GetBoundChildren<Aperture>(wall, room)) {
    const BlockCornerPoints corners = ApertureExtensions::GetCorners(*aperture);
    for (const Float3& edge : {corners.LeftTopFront, corners.RightTopFront})
      points.push_back(side.GetNearestPointOnLineSegment(edge.XY()));
  }
  if (points.empty())
    return HasRoomOutside(wall, room, zoom) ? lines : std::vector{MakeDimension(side.End, side.Start, Distance::Zero)};

  points.insert(points.end(), {side.Start, side.End});
  std::ranges::sort(points, {}, [&](Float2 point) { return Float2::Distance(side.Start, point); });
  for (std::size_t i = 1; i < points.size(); i++)
    lines.push_back(MakeDimension(points[i - 1], points[i], wall.Thickness));
  lines.front().DimensionOffset = wall.Thickness + Distance::FromMM(LineSpacing / zoom);
  return lines;
}

// Paper takes no transparent colours, and loses the thinnest lines of a screen.
void UsePrintedLook(IUiAdapterShape& shape) {
  if (auto* swing = dynamic_cast<UiAdapterShape<Pie>*>(&shape)) {
    swing->Change()->Pen = {Settings::ConstructionStrokeColor, Settings::PdfViewWallStrokeThickness.ToMM()};
  } else if (auto* outline = dynamic_cast<UiAdapterShape<PolygonShape>*>(&shape)) {
    if (shape.Tags.FindTagOfType<SecondaryItemTag<RoomObject>>()) outline->Change()->Brush.Color = Colors::Empty;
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
  _dimensionDrawer = New<DimensionDrawer>(*this);
  SetDimensionDrawingLayer(_dimensionDrawer->GetDrawingLayer());
}

void PlanView::Update() {
  for (const Ref<IUiAdapterShape>& shape : _drawingLayer->Items()) UsePrintedLook(*shape);
  // The dimensions follow the zoom, and have to find room on the paper themselves: the second round allows for that.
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
  _dimensionDrawer->SetDrawnParameters(lines);
  _dimensionDrawer->UpdateDimensions();
}

void PlanView::AddAreaDimension() {
  _drawingLayer->RemoveItems(_areaDimension);
  _areaDimension.clear();
  const std::vector<Float2> floor = FloorExtensions::GetInnerFloorPolygon(Framework.Room());
  const float area = PolygonTools::GetArea(floor);
  if (area == 0) return;

  Text text;
  text.TheText = DistanceFormatter::GetCurrentUnitsAreaString(Distance::FromNativeUnits(area), true);
  text.BasePoint = PolygonTools::ComputeCentroid(floor);
  text.BasePointPosition = BasePointPosition::Middle;
  text.Brush = {Settings::DimensionsPlanViewColor};
  text.Size = Settings::AreaDimensionTextSize;

  const float size = float(text.Size);
  const float halfWidth = 3 * size * float(ToUtf32(text.TheText).size() + 1);
  const Float2 top = text.BasePoint - Float2(0, 8 * size), bottom = text.BasePoint + Float2(0, 8 * size);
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
