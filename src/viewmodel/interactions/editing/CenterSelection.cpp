#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <utility>

#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/WallTools.h"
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

Distance DistanceToBack(const Wall& wall, const BoxObjectPositionInfo& box) {
  return WallExtensions::DistanceTo(wall, Get2DKeyPointLocation(box, KeyPoint::TopMiddle));
}

// Whether the wall runs along the box's back. The back may reach past the wall's end, where the next wall can be in
// line with it.
bool IsCloseBehind(const Wall& wall, const BoxObjectPositionInfo& box) {
  const Distance reach = Settings::ProximityIndicatorDistance + Distance::FromMM(Tolerances::Touching);
  const Float2 normal = WallTools::GetDirection(wall).CwOrt();
  const auto isNearLine = [&](KeyPoint corner) {
    const Distance2 fromStart = Get2DKeyPointLocation(box, corner) - wall.StartKnot->Location;
    return std::abs(Float2::Dot(fromStart.ToMM(), normal)) <= reach.ToMM();
  };
  return DistanceToBack(wall, box) <= reach && isNearLine(KeyPoint::TopLeft) && isNearLine(KeyPoint::TopRight);
}

// The wall along which a box slides: the one close behind its back, else the one that it touches, as with its back to
// the room. A box that stands free slides along the wall nearest to its back.
std::optional<Edge> GetWallAlong(const Room& room, const BoxObjectPositionInfo& box) {
  if (room.Walls.empty()) return {};
  const Ref<Wall> wall = std::ranges::min(room.Walls, {}, [&](const Ref<Wall>& candidate) {
    const bool touches = WallExtensions::DistanceTo(*candidate, box) <= Distance::FromMM(Tolerances::Touching);
    return std::pair(IsCloseBehind(*candidate, box) ? 0 : touches ? 1 : 2, DistanceToBack(*candidate, box));
  });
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
  BoxInteractions::SetLocation<T>(context, BoxInteractions::GetPanelPosition(box) + way);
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
