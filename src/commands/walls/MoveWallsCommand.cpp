#include "commands/walls/MoveWallsCommand.h"

#include <algorithm>
#include <cmath>

#include "commands/updates/DrawnAreas.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// How much longer a wall gets at the one end: by as much as that end moves away from the other along the wall, which
// can turn as it does. But where both ends move the same way, the wall goes along itself and takes with it what lies on
// it. So no end counts for more than the wall has really grown.
float GetGrowthAt(Distance2 was, Distance2 is, Distance2 otherWas, Distance2 otherIs) {
  const Float2 before = (was - otherWas).ToMM(), after = (is - otherIs).ToMM();
  const float way = Float2::Dot((is - was).ToMM(), before + after) / (before.Length() + after.Length());
  return std::clamp(after.Length() - before.Length(), std::min(way, 0.0f), std::max(way, 0.0f));
}

// An area as it lies on its side of the room, which can be several walls in line.
struct PlacedArea {
  Ref<SurfaceRegion> Area;
  Geom2D::Rectangle2D Bounds;
  float GrowthBefore;  // of the side, up to the start of the area's own surface
};
using Areas = std::vector<PlacedArea>;

// Whether two areas touch, or one lies within the other. Areas that were pushed over each other, as by a mistyped
// length, still have nothing to do with each other.
bool AreOneTiling(const PlacedArea& area, const PlacedArea& other) {
  const Geom2D::Rectangle2D &a = area.Bounds, &b = other.Bounds;
  const double width = std::min(a.MaxX(), b.MaxX()) - std::max(a.MinX(), b.MinX());
  const double height = std::min(a.MaxY(), b.MaxY()) - std::max(a.MinY(), b.MinY());
  const double least = std::min(width, height);
  const auto isWithin = [&](const Geom2D::Rectangle2D& inner) {
    return width > inner.Width - Tolerances::Touching && height > inner.Height - Tolerances::Touching;
  };
  return least > -Tolerances::Touching && (least < Tolerances::Touching || isWithin(a) || isWithin(b));
}

std::vector<Areas> GetTilings(const Areas& areas) {
  std::vector<Areas> tilings;
  for (const PlacedArea& area : areas) {
    Areas joined{area};
    std::erase_if(tilings, [&](const Areas& tiling) {
      const bool isJoined =
          std::ranges::any_of(tiling, [&](const PlacedArea& other) { return AreOneTiling(area, other); });
      if (isJoined) joined.insert(joined.end(), tiling.begin(), tiling.end());
      return isJoined;
    });
    tilings.push_back(std::move(joined));
  }
  return tilings;
}

// The height of the highest area that was put at the corner to which `way` leads on the side, and not at the other one.
double GetHeightAtCorner(const Areas& areas, Float2 way) {
  double highest = 0;
  for (const auto& [area, bounds, growth] : areas)
    if (DrawnAreas::IsPutAtEnd(*area, way) && !DrawnAreas::IsPutAtEnd(*area, -way))
      highest = std::max(highest, bounds.Height);
  return highest;
}

}  // namespace

MoveWallsCommand::MoveWallsCommand(Room& room, const WallPlaces& places, MovedBy by) : _room(room), _by(by) {
  for (const WallPlace& place : places) {
    _walls.push_back(place.Wall);
    for (const Corner& corner : {Corner{place.Wall->StartKnot, place.Start}, {place.Wall->EndKnot, place.End}})
      if (!FindCorner(*corner.Knot)) _corners.push_back(corner);
  }
}

const MoveWallsCommand::Corner* MoveWallsCommand::FindCorner(const WallKnot& knot) const {
  const auto corner = std::ranges::find(_corners, &knot, [](const Corner& each) { return each.Knot.get(); });
  return corner == _corners.end() ? nullptr : &*corner;
}

// The steps of a drag move the same corners. What lies on the walls is placed as if one step had done it all, so that
// the way of the hand doesn't matter.
bool MoveWallsCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const MoveWallsCommand*>(&later);
  if (!command || _by != MovedBy::Hand || command->_by != MovedBy::Hand ||
      !std::ranges::all_of(command->_corners, [&](const Corner& corner) { return FindCorner(*corner.Knot); }))
    return false;
  ExchangePlaces();
  _areas = {};
  _openings.clear();
  Prepare();
  ExchangePlaces();
  return true;
}

bool MoveWallsCommand::HasEffect() const {
  return std::ranges::any_of(_corners,
                             [](const Corner& corner) { return !LooksSame(corner.Knot->Location, corner.Place); });
}

Distance2 MoveWallsCommand::GetPlace(const WallKnot& knot) const {
  const Corner* corner = FindCorner(knot);
  return corner ? corner->Place : knot.Location;
}

float MoveWallsCommand::GetGrowth(const Wall& wall) const {
  return (GetPlace(*wall.StartKnot).DistanceTo(GetPlace(*wall.EndKnot)) - WallExtensions::Length(wall)).ToMM();
}

void MoveWallsCommand::Prepare() {
  for (const Ref<Wall>& wall : _room.Walls)
    if (_by == MovedBy::Measure) {
      if (!OrthoWallMoveHelper::GetWallInLine(*wall, *wall->StartKnot)) KeepAtCorners(wall);
    } else if (FindCorner(*wall->StartKnot) || FindCorner(*wall->EndKnot)) {
      KeepInRoom(wall);
    }
}

void MoveWallsCommand::KeepInRoom(const Ref<Wall>& wall) {
  const Distance2 start = wall->StartKnot->Location, end = wall->EndKnot->Location;
  const Distance2 newStart = GetPlace(*wall->StartKnot), newEnd = GetPlace(*wall->EndKnot);
  const float growth = GetGrowthAt(start, newStart, end, newEnd);
  _areas.Add(*wall->FrontFace, {growth, 0});
  _areas.Add(*wall->BackFace, {GetGrowthAt(end, newEnd, start, newStart), 0});
  std::vector<Ref<ModelObject>> hosts{wall};
  for (const Ref<RoofBevel>& slope : BindingExtensions::GetBoundChildren<RoofBevel>(*wall, _room)) {
    _areas.Add(*slope->FrontFace, {growth, 0});
    hosts.push_back(slope);
  }
  for (const Ref<ModelObject>& host : hosts)
    for (const Ref<Binding>& binding : BindingExtensions::GetChildBindings(*host, _room))
      if (const auto opening = As<ApertureBindingChild>(binding->Child))
        _openings.emplace_back(opening, opening->RelativeDistance.X + Distance::FromMM(growth));
}

// `first` is where a side of the room starts. A joint of walls in line is no corner.
void MoveWallsCommand::KeepAtCorners(const Ref<Wall>& first) {
  Areas front, back, onSlopes;
  float start = 0, growth = 0;  // of the side, up to the wall
  for (Ref<Wall> wall = first; wall; wall = OrthoWallMoveHelper::GetWallInLine(*wall, *wall->EndKnot)) {
    const auto add = [&](Areas& areas, const ConstructionFace& face, float before, float growthBefore) {
      for (const Ref<SurfaceRegion>& area : face.Regions()) {
        const Geom2D::Rectangle2D bounds = area->OriginalArea.GetBounds();
        areas.push_back({area, {bounds.X + before, bounds.Y, bounds.Width, bounds.Height}, growthBefore});
      }
    };
    add(front, *wall->FrontFace, start, growth);
    for (const Ref<RoofBevel>& slope : BindingExtensions::GetBoundChildren<RoofBevel>(*wall, _room))
      add(onSlopes, *slope->FrontFace, start, growth);
    start += WallExtensions::Length(*wall).ToMM();
    growth += GetGrowth(*wall);
    add(back, *wall->BackFace, -start, -growth);  // counted from the other corner, but for the whole side
  }
  for (PlacedArea& area : back) area.GrowthBefore += growth;
  for (const Areas& side : {front, back, onSlopes})
    for (const Areas& tiling : GetTilings(side)) {
      const bool isAtLast = GetHeightAtCorner(tiling, Float2::UnitX()) >
                            GetHeightAtCorner(tiling, -Float2::UnitX()) + Tolerances::Touching;
      for (const PlacedArea& area : tiling) _areas.Add(area.Area, {(isAtLast ? growth : 0) - area.GrowthBefore, 0});
    }
}

void MoveWallsCommand::ExchangePlaces() {
  for (Corner& corner : _corners) std::swap(corner.Knot->Location, corner.Place);
  _areas.Exchange();
  for (auto& [opening, place] : _openings) std::swap(opening->RelativeDistance.X, place);
}

void MoveWallsCommand::Exchange(IUpdatesManager& updates) {
  ExchangePlaces();
  const auto isMoved = [&](const WallKnot& corner) { return GetPlace(corner) != corner.Location; };
  for (const Ref<Wall>& wall : _walls)
    if (isMoved(*wall->StartKnot) || isMoved(*wall->EndKnot)) NotifyMoved(*wall, updates);
  updates.Ceiling().NotifyInvalidated(_room.Ceiling);
  updates.Floor().NotifyInvalidated(_room.Floor);
}

}  // namespace tessor
