#include "views/output/WallMultiView.h"

#include <algorithm>
#include <limits>
#include <span>

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/room/Bindings.h"
#include "model/room/ElementOrder.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/OfType.h"
#include "views/base/EntityHighlightBehaviorBase.h"
#include "views/dimensions/Dimension2D.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/output/ItemsTableHelper.h"
#include "views/output/PrintHelper.h"
#include "views/output/WallMultiViewOutputHelper.h"
#include "views/plan/BodyTags.h"

namespace tessor {

namespace {

using Box = BoundingBoxN<Float2>;

constexpr float DimensionSpacing = 9;  // between dimension lines, in mm on a screen
constexpr float DimensionSize = 0.7f;  // the size of dimensions on paper relative to the screen: a page holds many
constexpr int LinesBetweenWalls = 2;   // the gap between walls, in dimension line spacings
constexpr float SmallestScale = 1 / 100.0f;  // for a room without objects at its walls

// The limits at which dimension labels stay legible. Objects such as taps are only centimetres wide, so they need a
// larger scale than bare walls; and a label in inches (19 7/16") is twice as long as a metric one (49.4).
struct Legibility {
  float SmallestScale;  // for a room with objects at its walls
  float LabelWidth;     // the width of a dimension label at SmallestScale, in mm of the room
};

Legibility GetLegibility() {
  return Settings::OutputUnits == Settings::Units::Metric ? Legibility{1 / 40.0f, 240} : Legibility{1 / 28.0f, 400};
}

Box ToBox(const Rectangle2D& bounds) {
  return Box::FromStartAndDimensions(float(bounds.X), float(bounds.Y), float(bounds.Width), float(bounds.Height));
}

Area ToArea(const Box& box) {
  const Float2 size = box.GetDimensions();
  return Area(box.Minimum.X, box.Minimum.Y, size.X, size.Y);
}

// What is drawn of one wall, in the plane of its front.
struct Elevation {
  struct Object {
    int Number;
    Area VisibleArea;  // the part of the object's outline within the wall's face
    ShapeTags Tags;
  };

  float Length, Foot;
  Area Face;
  WallMultiViewOutputHelper Dimensions;
  ShapeTags Tags;
  std::vector<Area> Openings = {};
  std::vector<Object> Objects = {};  // large ones first, so that they hide no small ones
};

Elevation MakeElevation(const Ref<Wall>& shownWall, const Room& room, const ItemsTableHelper& items, float labelWidth) {
  const Wall& wall = *shownWall;
  const CoordinateSpace2d plane = WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room);
  const Area& face = wall.FrontFace->Area;
  Elevation plan{WallExtensions::Length(wall).ToMM(),
                 room.WallHeight.ToMM(),
                 face,
                 {ToBox(face.GetBounds()), labelWidth},
                 BodyTags(shownWall, Settings::WallPickTolerance)};
  // What of an opening or object is before the wall's face. A roof slope can leave out some or all of it, and an object
  // may reach past a corner. Only what is drawn is measured.
  const auto getVisible = [&](const Box& bounds) {
    Area visible = ToArea(bounds);
    visible.Intersect(face);
    const Rectangle2D left = visible.GetBounds();
    return std::min(left.Width, left.Height) < Tolerances::Unseen ? Area() : visible;
  };

  for (const Ref<Aperture>& aperture : BindingExtensions::GetBoundChildren<Aperture>(wall, room)) {
    const Box bounds = Box::FromPoints(Distance2::ToMmArray(ApertureDrawer::GetWallViewShape(*aperture, plane)));
    Area visible = getVisible(bounds);
    if (visible.IsEmpty()) continue;
    plan.Dimensions.AddOpening(ToBox(visible.GetBounds()));
    plan.Openings.push_back(std::move(visible));
  }
  for (const Ref<RoomObject>& object : OfType<RoomObject>(RoomExtensions::GetBoxesAt(room, wall))) {
    const Box bounds = Box::FromPoints(
        Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(*object->Position, plane)));
    Area visible = getVisible(bounds);
    if (visible.IsEmpty()) continue;
    ShapeTags tags = BodyTags(object, Settings::SaniPickTolerance,
                              BoxObjectPositionedItemDrawer::GetPickDepth(*object->Position, plane));
    tags.Add(New<SecondaryItemTag<RoomObject>>(object));
    plan.Dimensions.AddNewLine(ToBox(visible.GetBounds()));
    plan.Objects.push_back({items.GetId(*object) + 1, std::move(visible), std::move(tags)});
  }
  std::ranges::stable_sort(plan.Objects, std::greater(),
                           [](const Elevation::Object& object) { return object.VisibleArea.CalculateArea(); });
  return plan;
}

// The scale at which the walls fill the paper side by side. Their dimension lines take the same space at any scale.
float GetScale(std::span<const Elevation> plans, Float2 paper) {
  Float2 walls, lines;
  for (const Elevation& plan : plans) {
    walls = {walls.X + plan.Length, plan.Foot};
    lines.X += float(plan.Dimensions.GetVerticalLinesCount() + LinesBetweenWalls);
    lines.Y = std::max(lines.Y, float(plan.Dimensions.GetHorizontalLinesCount() + 1));
  }
  const Float2 left = paper - lines * (DimensionSpacing * DimensionSize);
  // The walls get at least a quarter of the paper. If the dimension lines then don't fit, they shrink when the page is
  // fitted.
  return std::min(std::max(left.X, paper.X / 4) / walls.X, std::max(left.Y, paper.Y / 4) / walls.Y);
}

std::vector<Elevation> MakeElevations(const Room& room, std::size_t first, std::size_t end, float labelWidth) {
  const ItemsTableHelper items(room.Objects);
  const std::vector<Ref<Wall>> walls = OrderWalls(room);
  std::vector<Elevation> plans;
  for (std::size_t i = first; i < end; i++) plans.push_back(MakeElevation(walls[i], room, items, labelWidth));
  return plans;
}

// The label with an object's number: in the object's middle, or as near to it as the other labels allow.
Text MakeNumber(int number, const Area& object, LabelPlacer& labels) {
  Text text;
  text.TheText = std::to_string(number);
  text.Size = Settings::DimensionsTextSize;
  text.Brush = {Colors::Black};
  text.BasePoint = ToBox(object.GetBounds()).GetCenter();
  text.BasePointPosition = BasePointPosition::Middle;

  const Float2 step = labels.Measure(text).HalfSize;
  std::vector<Float2> shifts;
  for (const float steps : {1.0f, 2.0f, 3.0f, 4.0f})
    for (const Float2 way : {Float2(1, 0), Float2(-1, 0), Float2(0, 1), Float2(0, -1)})
      shifts.push_back(Float2::Modulate(way, step) * steps);
  labels.Place(text, shifts);
  return text;
}

// Draws one elevation with its numbers and dimension lines, with the wall's start at x = `start`.
void DrawWallWithObjects(SimpleDrawingLayer2D& drawing, const Elevation& plan, float start, float zoom) {
  const auto fill = [&](const Area& area, Float4 color, Float4 outline, ZIndexHint hint, const ShapeTags& tags) {
    drawing.AddItem(New<UiAdapterShape<AreaShape>>(AreaShape(area.Move(start, 0), {color}, {outline}), hint, tags));
  };
  // Walls and openings get the z-index hints of their highlights, because those are printed first. With their usual
  // hints they would cover the objects on paper: see `GetDrawOrder` in report/RoomPlan.cpp.
  fill(plan.Face, Settings::ConstructionFillColor * 1.5f, Colors::Black, ZIndexHint::WallHightlight, plan.Tags);
  for (const Area& opening : plan.Openings)
    fill(opening, Settings::ApertureBodyFillColor, Settings::ApertureBodyStrokeColor, ZIndexHint::ApertureHighlight,
         {});
  for (const Elevation::Object& object : plan.Objects)
    fill(object.VisibleArea, Settings::WallViewRoomObjectFillColor, Settings::WallViewRoomObjectStrokeColor,
         ZIndexHint::RoomObject, object.Tags);

  // Small objects get their numbers placed first: a large one has room for its number elsewhere.
  LabelPlacer labels(zoom);
  for (auto object = plan.Objects.rbegin(); object != plan.Objects.rend(); ++object)
    drawing.AddItem(MakeDrawable(MakeNumber(object->Number, object->VisibleArea.Move(start, 0), labels),
                                 ZIndexHint::Dimension, {New<DimensionTextTag>("")}));

  std::vector<Dimension2D> lines;
  const auto measure = [&](Float2 from, Float2 to, float offset) {
    const Float2 shift(start, 0);
    lines.emplace_back(PrintHelper::MakeDimension(Distance2::FromMM(from + shift), Distance2::FromMM(to + shift),
                                                  Distance::FromMM(offset)),
                       zoom);
  };
  measure({plan.Length, plan.Foot}, {0, plan.Foot}, 0);
  plan.Dimensions.DrawHorizontalLines(measure);
  plan.Dimensions.DrawVerticalLines(measure);
  Dimension2D::PlaceLabels(lines, labels);
  for (const Dimension2D& line : lines) drawing.AddItems(line.GetShapes());
}

}  // namespace

std::vector<DimensionParameters> WallMultiView::GetDimensions(const Wall& wall) const {
  std::vector<DimensionParameters> lines = PrintHelper::MeasureOpenings(wall, Framework.Room(), Distance::Zero);
  lines.insert(lines.begin(),
               PrintHelper::MakeDimension(wall.StartKnot->Location, wall.EndKnot->Location, wall.Thickness));
  return lines;
}

// Parts the walls into pages, each with as many as can be read on it. All pages get the smallest scale that one of them
// needs. The report then fits all pages to its paper by one factor.
void WallMultiView::Update() {
  const Float2 paper = PrintHelper::GetPrintableSize(*this);
  const auto [smallestWithObjects, labelWidth] = GetLegibility();
  const std::vector<Elevation> plans = MakeElevations(Framework.Room(), 0, Framework.Room().Walls.size(), labelWidth);
  const bool hasObjects = std::ranges::any_of(plans, [](const Elevation& plan) { return !plan.Objects.empty(); });
  const float smallest = hasObjects ? smallestWithObjects : SmallestScale;

  _pageEnds = {0};
  _scale = std::numeric_limits<float>::infinity();
  while (_pageEnds.back() < plans.size()) {
    const std::size_t first = _pageEnds.back();
    const auto getScale = [&](std::size_t end) {
      return GetScale(std::span(plans).subspan(first, end - first), paper);
    };
    std::size_t end = first + 1;
    while (end < plans.size() && getScale(end + 1) >= smallest) end++;
    _scale = std::min(_scale, getScale(end));
    _pageEnds.push_back(end);
  }
  _page = 0;
  _drawing->Clear();
  ShowNextPage();
}

bool WallMultiView::ShowNextPage() {
  if (_page + 1 >= _pageEnds.size()) return false;
  // A wall that is too long for a legible scale leaves less of the room for each label.
  const auto [smallest, labelWidth] = GetLegibility();
  std::vector<Elevation> plans = MakeElevations(Framework.Room(), _pageEnds[_page], _pageEnds[_page + 1],
                                                labelWidth * std::max(smallest / _scale, 1.0f));
  _page++;
  _drawing->Clear();

  SetZoom(_scale / DimensionSize);
  const TemporaryDpi textSize = PrintHelper::UseTextSizeOfPaper(*this);
  const float spacing = DimensionSpacing / Zoom();
  float start = 0;
  for (Elevation& plan : plans) {
    plan.Dimensions.UpdateZoom(spacing);
    DrawWallWithObjects(*_drawing, plan, start + spacing * float(plan.Dimensions.GetVerticalLeftLinesCount()), Zoom());
    start += plan.Length + spacing * float(plan.Dimensions.GetVerticalLinesCount() + LinesBetweenWalls);
  }
  return true;
}

Ref<EntityHighlightBehaviorBase> WallMultiView::GetHighlightBehavior() { return {}; }

}  // namespace tessor
