#include "views/output/WallMultiView.h"

#include "model/ConstructionFace.h"
#include "model/Framework.h"
#include "model/Room.h"
#include "model/RoomExtensions.h"
#include "model/RoomObject.h"
#include "model/Settings.h"
#include "model/Wall.h"
#include "model/WallExtensions.h"
#include "views/EntityHighlightBehaviorBase.h"
#include "views/dimensions/Dimension2D.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/output/PrintHelper.h"
#include "views/output/WallMultiViewOutputHelper.h"

namespace tessor {

namespace {

using Box = BoundingBoxN<Float2>;

struct ObjectAtWall {
  int Number;
  Box Bounds;
  Area VisibleArea;  // what lies on the wall
};

Box ToBox(const Rectangle2D& bounds) {
  return Box::FromStartAndDimensions(float(bounds.X), float(bounds.Y), float(bounds.Width), float(bounds.Height));
}

Area ToArea(const Box& box) {
  const Float2 size = box.GetDimensions();
  return Area(box.Minimum.X, box.Minimum.Y, size.X, size.Y);
}

std::vector<ObjectAtWall> GetObjectsAt(const Wall& wall, const Room& room) {
  constexpr double SmallestWidth = 1;  // mm
  std::vector<ObjectAtWall> found;
  for (std::size_t i = 0; i < room.Objects.size(); i++) {
    const RoomObject& object = *room.Objects[i];
    if (!RoomExtensions::IsObjectInProximityWith(room.Indicators, object, wall)) continue;
    const std::vector<Distance2> outline = BoxObjectPositionedItemDrawer::GetWallViewPolygon(
        *object.Position, WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room));
    const Box bounds = Box::FromPoints(Distance2::ToMmArray(outline));
    Area visible = ToArea(bounds);
    visible.Intersect(wall.FrontFace->Area);
    if (visible.GetBounds().Width >= SmallestWidth) found.push_back({int(i) + 1, bounds, std::move(visible)});
  }
  return found;
}

}  // namespace

void WallMultiView::Update() {
  const TemporaryDpi textSize = PrintHelper::FitToPaper(*this);
  DrawWalls();
}

void WallMultiView::DrawWalls() {
  _drawing->Clear();
  float start = 0;
  for (const Ref<Wall>& wall : Framework.Room().Walls) {
    const int lines = DrawWallWithObjects(*wall, start);
    start += WallExtensions::Length(*wall).ToMM() + DistanceBetweenDimensionLines() * float(lines + 2);
  }
}

int WallMultiView::DrawWallWithObjects(const Wall& wall, float start) {
  const Room& room = Framework.Room();
  const Area& face = wall.FrontFace->Area;
  const std::vector<ObjectAtWall> objects = GetObjectsAt(wall, room);
  WallMultiViewOutputHelper dimensions(ToBox(face.GetBounds()), DistanceBetweenDimensionLines());
  for (const ObjectAtWall& object : objects) dimensions.AddNewLine(object.Bounds);

  const float wallStart = start + DistanceBetweenDimensionLines() * float(dimensions.GetVerticalLeftLinesCount());
  const Float4 fill = Settings::ConstructionFillColor * 1.5f;
  // On paper, things with the place of a wall would cover the objects.
  _drawing->AddItem(
      MakeDrawable(AreaShape(face.Move(wallStart, 0), {fill}, {Colors::Black}), ZIndexHint::WallHightlight));
  for (const ObjectAtWall& object : objects) DrawRoomObject(object.VisibleArea.Move(wallStart, 0), object.Number);

  const auto draw = [&](Float2 from, Float2 to, float offset) {
    DrawDimension(from + Float2(wallStart, 0), to + Float2(wallStart, 0), offset);
  };
  const float length = WallExtensions::Length(wall).ToMM(), foot = room.WallHeight.ToMM();
  draw({length, foot}, {0, foot}, 0);
  dimensions.DrawHorizontalLines(draw);
  dimensions.DrawVerticalLines(draw);
  return dimensions.GetVerticalLinesCount();
}

void WallMultiView::DrawRoomObject(const Area& outline, int number) {
  _drawing->AddItem(MakeDrawable(
      AreaShape(outline, {Settings::WallViewRoomObjectFillColor}, {Settings::WallViewRoomObjectStrokeColor}),
      ZIndexHint::RoomObject));
  Text text;
  text.TheText = std::to_string(number);
  text.Size = Settings::DimensionsTextSize;
  text.Brush = {Colors::Black};
  text.BasePoint = ToBox(outline.GetBounds()).GetCenter();
  text.BasePointPosition = BasePointPosition::Middle;
  _drawing->AddItem(MakeDrawable(std::move(text), ZIndexHint::Dimension));
}

void WallMultiView::DrawDimension(Float2 start, Float2 end, float offset) {
  const DimensionParameters line =
      PrintHelper::MakeDimension(Distance2::FromMM(start), Distance2::FromMM(end), Distance::FromMM(offset));
  _drawing->AddItems(Dimension2D(line, Zoom()).GetShapes());
}

float WallMultiView::DistanceBetweenDimensionLines() const {
  return CoordinateSpaceConverter::ScreenToWorld(Distance::FromMM(8), Zoom()).ToMM();
}

Ref<EntityHighlightBehaviorBase> WallMultiView::GetHighlightBehavior() { return {}; }

}  // namespace tessor
