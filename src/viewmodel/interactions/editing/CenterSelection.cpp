#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <utility>
#include <vector>

#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/elements/ApertureInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "views/base/View2DBase.h"
#include "views/drawers/WallDrawer.h"

namespace tessor {

namespace {

using BoxObjectPositionInfoExtensions::Get2DKeyPointLocation;

struct Edge {
  Float3 Start, End;  // room coordinates, mm
};

// The sides of a box as seen from above: its back, left, right and front.
std::array<LineSegment, 4> GetSides(const BoxObjectPositionInfo& box) {
  using enum KeyPoint;
  const auto side = [&](KeyPoint start, KeyPoint end) {
    return LineSegment(Get2DKeyPointLocation(box, start).ToMM(), Get2DKeyPointLocation(box, end).ToMM());
  };
  return {side(TopLeft, TopRight), side(BottomLeft, TopLeft), side(TopRight, BottomRight),
          side(BottomRight, BottomLeft)};
}

// Walls lean in old houses, and a box needn't be turned with them.
bool AreParallel(const LineSegment& side, const LineSegment& wall) {
  constexpr float mostAskew = 0.18f;  // the sine of 10°
  const Float2 along = DirectionTo(side.Start, side.End), across = DirectionTo(wall.Start, wall.End).CwOrt();
  return std::abs(Float2::Dot(along, across)) < mostAskew;
}

// How much of the walls runs along the side of a box and close to it. Walls that only meet its ends don't count.
float GetLengthAlong(const LineSegment& side, const std::vector<LineSegment>& walls) {
  constexpr float least = 10;
  const float reach = Settings::ProximityIndicatorDistance.ToMM() + Tolerances::Touching;
  const Float2 along = DirectionTo(side.Start, side.End);
  float total = 0;
  for (const LineSegment& wall : walls) {
    if (!AreParallel(side, wall) || side.DistanceTo(wall) > reach) continue;
    const auto [start, end] =
        std::minmax({Float2::Dot(wall.Start - side.Start, along), Float2::Dot(wall.End - side.Start, along)});
    const float length = std::min(end, side.Length()) - std::max(start, 0.0f);
    if (length > least) total += length;
  }
  return std::round(total);  // else the noise of floats would choose between sides of the same length
}

// The side with which a box stands at a wall: its back if it touches a wall or has one close along half of it, else the
// side along which most of the walls run that the box touches, else the back if any wall is close to it.
std::optional<LineSegment> FindSideAtWall(const Room& room, const BoxObjectPositionInfo& box) {
  std::vector<LineSegment> walls, touched;
  for (const Ref<Wall>& wall : room.Walls) {
    walls.push_back(WallExtensions::GetInternalSegmentInNativeUnits(*wall));
    if (WallExtensions::DistanceTo(*wall, box).ToMM() <= Tolerances::Touching) touched.push_back(walls.back());
  }
  const std::array<LineSegment, 4> sides = GetSides(box);
  const LineSegment& back = sides[0];
  const auto measure = [&](const LineSegment& side) { return GetLengthAlong(side, touched); };
  const float closeToBack = GetLengthAlong(back, walls);
  if (measure(back) > 0 || closeToBack >= back.Length() / 2) return back;
  const LineSegment& longest = *std::ranges::max_element(sides, {}, measure);
  if (measure(longest) > 0) return longest;
  return closeToBack > 0 ? std::optional(back) : std::nullopt;
}

// The wall along which a box slides. Of those parallel to the side with which the box stands at a wall, it is the one
// nearest to the middle of that side: before a shallow niche, the one in it. A box that stands free, or between the
// walls beside a cut corner, slides along the wall behind it.
std::optional<Edge> GetWallAlong(const Room& room, const BoxObjectPositionInfo& box) {
  if (room.Walls.empty()) return {};
  const std::optional<LineSegment> side = FindSideAtWall(room, box);
  const Float2 middle = side.value_or(GetSides(box)[0]).GetSegmentCenterPoint();
  const auto rank = [&](const Ref<Wall>& wall) {
    const LineSegment innerSide = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
    return std::pair(side && !AreParallel(*side, innerSide), innerSide.DistanceTo(middle));
  };
  const Ref<Wall> wall = std::ranges::min(room.Walls, {}, rank);
  return Edge{{wall->StartKnot->Location.ToMM(), 0}, {wall->EndKnot->Location.ToMM(), 0}};
}

// The side of the shown wall's outline that is nearest to the box in the elevation.
std::optional<Edge> GetNearestSide(const UiCommandContext& context, const BoxObjectPositionInfo& box) {
  const auto wall = UHelper::GetShownWall(context);
  if (!wall) return {};
  const CoordinateSpace2d plane = context.CurrentView2D()->GetCoordinateSpace();
  const Float2 center = plane.Project(box.Location.ToMM());
  const std::vector<Float2> outline = Distance2::ToMmArray(WallDrawer::GetWallViewWallPolygon(*wall));
  std::optional<Edge> nearest;
  float distance = std::numeric_limits<float>::infinity();
  for (size_t i = 0; i < outline.size(); i++) {
    const LineSegment side(outline[i], outline[(i + 1) % outline.size()]);
    if (side.DistanceTo(center) >= distance) continue;
    distance = side.DistanceTo(center);
    nearest = {plane.ToGlobalSpace(side.Start), plane.ToGlobalSpace(side.End)};
  }
  return nearest;
}

std::optional<Edge> GetEdgeToCenterAt(const UiCommandContext& context, const BoxObjectPositionInfo& box) {
  const ViewType shown = context.UiState.ActiveViewType;
  if (shown == ViewTypes::Wall) return GetNearestSide(context, box);
  if (shown == ViewTypes::Floor || shown == ViewType::View3D) return GetWallAlong(context.Framework.Room(), box);
  return {};
}

// Moves the box parallel to the edge until it is level with the edge's middle. Its distance from the edge stays.
template <class T>
void CenterBox(UiCommandContext& context, const BoxObjectPositionInfo& box) {
  const auto edge = GetEdgeToCenterAt(context, box);
  if (!edge) return;
  const Float3 along = (edge->End - edge->Start).Normalize();
  const Float3 toMiddle = (edge->Start + edge->End) / 2 - box.Location.ToMM();
  const Distance3 way = Distance3::FromMM(along * Float3::Dot(toMiddle, along));
  BoxInteractions::SetLocation<T>(context, BoxInteractions::GetPanelPosition(context.Framework.Room(), box) + way);
}

}  // namespace

void SelectionInteractions::Center(UiCommandContext& context) {
  const ISelectionManager& selectionManager = *context.Framework.SelectionManager;
  if (const auto mural = selectionManager.GetSelection<Mural>())
    CenterBox<Mural>(context, *mural->Position);
  else if (const auto object = selectionManager.GetSelection<RoomObject>())
    CenterBox<RoomObject>(context, *object->Position);
  else if (selectionManager.GetSelection<Aperture>())
    CenterAperture(context);
}

void SelectionInteractions::CenterAperture(UiCommandContext& context) {
  const auto aperture = Selected<Aperture>(context, "No aperture selected");
  if (!RoomExtensions::GetBoundParent(context.Framework.Room(), *aperture))
    throw InvalidOperationError("Aperture is not bound!");
  ApertureInteractions::Center(context, aperture);
}

}  // namespace tessor
