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

using Areas = std::vector<Ref<SurfaceRegion>>;

// The ends of a wall's face, the one from which its places are counted first.
struct FaceEnds {
  Distance2 First, Last;

  float Length() const { return First.DistanceTo(Last).ToMM(); }
  FaceEnds Reverse() const { return {Last, First}; }
};

// By how much places that stay in the room get farther from the first end. A wall grows at the end that moves more
// along it. If neither does, as in a small step of a drag, it grows at the one that moves at all.
float GetGrowthAtFirst(const FaceEnds& was, const FaceEnds& is) {
  const Float2 along = was.First.DirectionTo(was.Last);
  const auto getMove = [&](Distance2 from, Distance2 to) {
    return std::pair(std::abs(Float2::Dot((to - from).ToMM(), along)), from.DistanceTo(to));
  };
  return getMove(was.First, is.First) > getMove(was.Last, is.Last) ? is.Length() - was.Length() : 0;
}

// Whether two areas touch, or one lies within the other. Areas that were pushed over each other, as by a mistyped
// length, still have nothing to do with each other.
bool AreOneTiling(const SurfaceRegion& area, const SurfaceRegion& other) {
  const Geom2D::Rectangle2D a = area.OriginalArea.GetBounds(), b = other.OriginalArea.GetBounds();
  const double width = std::min(a.MaxX(), b.MaxX()) - std::max(a.MinX(), b.MinX());
  const double height = std::min(a.MaxY(), b.MaxY()) - std::max(a.MinY(), b.MinY());
  const double least = std::min(width, height);
  const bool isWithin = width > std::min(a.Width, b.Width) - Tolerances::Touching &&
                        height > std::min(a.Height, b.Height) - Tolerances::Touching;
  return least > -Tolerances::Touching && (least < Tolerances::Touching || isWithin);
}

std::vector<Areas> GetTilings(const ConstructionFace& face) {
  std::vector<Areas> tilings;
  for (const Ref<SurfaceRegion>& area : face.Regions()) {
    Areas joined{area};
    std::erase_if(tilings, [&](const Areas& tiling) {
      const bool isJoined =
          std::ranges::any_of(tiling, [&](const Ref<SurfaceRegion>& other) { return AreOneTiling(*area, *other); });
      if (isJoined) joined.insert(joined.end(), tiling.begin(), tiling.end());
      return isJoined;
    });
    tilings.push_back(std::move(joined));
  }
  return tilings;
}

// The height of the highest area that was put at the corner to which `way` leads on the face, and not at the other one.
double GetHeightAtCorner(const Areas& areas, Float2 way) {
  double highest = 0;
  for (const Ref<SurfaceRegion>& area : areas)
    if (DrawnAreas::IsPutAtEnd(*area, way) && !DrawnAreas::IsPutAtEnd(*area, -way))
      highest = std::max(highest, area->OriginalArea.GetBounds().Height);
  return highest;
}

}  // namespace

MoveWallsCommand::MoveWallsCommand(Room& room, const WallPlaces& places, MovedBy by) : _room(room), _by(by) {
  const auto add = [&](const Ref<WallKnot>& knot, Distance2 place) {
    if (place == knot->Location) return false;
    if (!FindCorner(*knot)) _corners.push_back({knot, place});
    return true;
  };
  for (const WallPlace& place : places) {
    const bool isStartMoved = add(place.Wall->StartKnot, place.Start), isEndMoved = add(place.Wall->EndKnot, place.End);
    if (isStartMoved || isEndMoved) _walls.push_back(place.Wall);
  }
}

const MoveWallsCommand::Corner* MoveWallsCommand::FindCorner(const WallKnot& knot) const {
  const auto corner = std::ranges::find(_corners, &knot, [](const Corner& each) { return each.Knot.get(); });
  return corner == _corners.end() ? nullptr : &*corner;
}

// A step of a drag moves the same corners as the one before, and so what lies on the same walls.
bool MoveWallsCommand::Absorb(const CommandBase& later) {
  const auto* command = dynamic_cast<const MoveWallsCommand*>(&later);
  return command && _by == MovedBy::Hand && command->_by == MovedBy::Hand &&
         std::ranges::all_of(command->_corners, [&](const Corner& corner) { return FindCorner(*corner.Knot); });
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

float MoveWallsCommand::GetGrowthBeyond(const Ref<Wall>& wall, Ref<WallKnot> end) const {
  float growth = 0;
  for (Ref<Wall> next = wall; (next = OrthoWallMoveHelper::GetWallInLine(*next, *end)) && next != wall;) {
    growth += GetGrowth(*next);
    end = WallTools::GetAnotherKnot(*next, *end);
  }
  return growth;
}

void MoveWallsCommand::Prepare() {
  for (const Ref<Wall>& wall : _room.Walls)
    if (_by == MovedBy::Measure)
      KeepAtCorners(wall);
    else if (FindCorner(*wall->StartKnot) || FindCorner(*wall->EndKnot))
      KeepInRoom(wall);
}

// Also what doesn't move now is noted, since a later step of the drag may move it.
void MoveWallsCommand::KeepInRoom(const Ref<Wall>& wall) {
  const FaceEnds was{wall->StartKnot->Location, wall->EndKnot->Location};
  const FaceEnds is{GetPlace(*wall->StartKnot), GetPlace(*wall->EndKnot)};
  const float growth = GetGrowthAtFirst(was, is);
  _areas.Add(*wall->FrontFace, {growth, 0});
  _areas.Add(*wall->BackFace, {GetGrowthAtFirst(was.Reverse(), is.Reverse()), 0});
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

void MoveWallsCommand::KeepAtCorners(const Ref<Wall>& wall) {
  const float growth = GetGrowth(*wall), beforeStart = GetGrowthBeyond(wall, wall->StartKnot),
              beyondEnd = GetGrowthBeyond(wall, wall->EndKnot);
  const auto keep = [&](const ConstructionFace& face, float beforeFirst, float beyondLast) {
    for (const Areas& areas : GetTilings(face)) {
      const double first = GetHeightAtCorner(areas, -Float2::UnitX()), last = GetHeightAtCorner(areas, Float2::UnitX());
      const float shift = last > first + Tolerances::Touching ? growth + beyondLast : -beforeFirst;
      for (const Ref<SurfaceRegion>& area : areas) _areas.Add(area, {shift, 0});
    }
  };
  keep(*wall->FrontFace, beforeStart, beyondEnd);
  keep(*wall->BackFace, beyondEnd, beforeStart);
  for (const Ref<RoofBevel>& slope : BindingExtensions::GetBoundChildren<RoofBevel>(*wall, _room))
    keep(*slope->FrontFace, beforeStart, beyondEnd);
}

void MoveWallsCommand::Exchange(IUpdatesManager& updates) {
  for (Corner& corner : _corners) std::swap(corner.Knot->Location, corner.Place);
  _areas.Exchange();
  for (auto& [opening, place] : _openings) std::swap(opening->RelativeDistance.X, place);
  for (const Ref<Wall>& wall : _walls) NotifyMoved(*wall, updates);
  updates.Ceiling().NotifyInvalidated(_room.Ceiling);
  updates.Floor().NotifyInvalidated(_room.Floor);
}

}  // namespace tessor
