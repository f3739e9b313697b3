#include "commands/walls/WallConstraint.h"

#include <algorithm>
#include <cmath>

#include "commands/walls/GivingWay.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/WallAddRemoveHelper.h"
#include "commands/walls/WallCollisionConstraint.h"
#include "commands/walls/WallLength.h"
#include "commands/walls/WallPlaces.h"
#include "commands/walls/WallThinning.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/RoomClone.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using Walls = std::vector<Ref<Wall>>;

void AddNew(Walls& walls, const Walls& more) {
  for (const Ref<Wall>& wall : more)
    if (!std::ranges::count(walls, wall)) walls.push_back(wall);
}

Walls WithNeighbors(const Walls& walls) {
  Walls all = walls;
  for (const Ref<Wall>& wall : walls) AddNew(all, WallExtensions::GetNeighborWalls(*wall));
  return all;
}

// How short each wall may become.
std::vector<Distance> GetLeastLengths(const Room& room) {
  return SelectArray(
      room.Walls, [](const Ref<Wall>& wall) { return WallConstraint::GetLeastLength(WallExtensions::Length(*wall)); });
}

bool HasShortWall(const Room& room, const std::vector<Distance>& leastLengths) {
  return !std::ranges::equal(room.Walls, leastLengths, [](const Ref<Wall>& wall, Distance least) {
    return WallExtensions::Length(*wall) >= least;
  });
}

bool IsFoldedBack(const WallKnot2& corner) {
  const Float2 next = WallTools::GetDirection(*Ref<Wall>(corner.NextWall));
  const Float2 previous = WallTools::GetDirection(*Ref<Wall>(corner.PreviousWall));
  return std::abs(GetAngle(next, previous).ToDegrees()) >= 180 - Settings::MinimumWallAngle.ToDegrees();
}

bool IsBadCorner(const Ref<WallKnot>& knot) {
  const Ref<WallKnot2> corner = As<WallKnot2>(knot);
  return corner && IsFoldedBack(*corner);
}

// Whether the wall and one of its neighbours run back over each other. In orthogonal mode that happens where two walls
// in line share a length and one takes more than there is.
bool EndsInFold(const Ref<Wall>& wall) { return IsBadCorner(wall->StartKnot) || IsBadCorner(wall->EndKnot); }

// Checks the moved knot and the knots at the other ends of its walls.
bool HasBadAngles(const Ref<WallKnot>& moved) {
  return IsBadCorner(moved) || std::ranges::any_of(WallTools::GetWalls(*moved), [&](const Ref<Wall>& wall) {
           return IsBadCorner(WallTools::GetAnotherKnot(*wall, *moved));
         });
}

// A fast drag can jump over the opposite walls without ever colliding. That reverses the outline's winding, and would
// put the room on the outer side of all its walls.
bool IsTurnedInsideOut(const Room& before, const Room& after) {
  const auto doubledArea = [](const Room& room) {
    float area = 0;
    for (const Ref<Wall>& wall : room.Walls)
      area += Float2::ScalarCross(wall->StartKnot->Location.ToMM(), wall->EndKnot->Location.ToMM());
    return area;
  };
  return RoomExtensions::IsClosed(before) && doubledArea(before) > 0 && doubledArea(after) <= 0;
}

// While an outline is open, nobody knows on which side of it the room will lie, nor where the next wall will cut the
// body of the last one. So until it is closed, only the inner sides of the walls must keep clear of each other.
void IgnoreBodiesOfOpenOutline(const Room& room) {
  if (RoomExtensions::IsClosed(room)) return;
  for (const Ref<Wall>& wall : room.Walls) wall->Thickness = Distance::FromMM(1);
}

// The open ends over which one of the walls runs. If its body lies on the far side of such an end, nothing collides,
// but no wall could close the room any more.
std::vector<Ref<WallKnot1>> FindEndsRunOver(const Room& room, const Walls& walls) {
  std::vector<Ref<WallKnot1>> ends = GetOpenEnds(room);
  std::erase_if(ends, [&](const Ref<WallKnot1>& end) {
    const Float2 place = end->Location.ToMM();
    return std::ranges::none_of(walls, [&](const Ref<Wall>& wall) {
      const LineSegment line = WallExtensions::GetInternalSegmentInNativeUnits(*wall);
      return line.DistanceTo(place) < Tolerances::Unseen &&
             !IsTooShort(Distance::FromMM(std::min(place.DistanceTo(line.Start), place.DistanceTo(line.End))));
    });
  });
  return ends;
}

bool HaveNewOnes(const std::vector<Ref<WallKnot1>>& now, const std::vector<Ref<WallKnot1>>& before) {
  return !std::ranges::all_of(now, [&](const Ref<WallKnot1>& end) { return std::ranges::count(before, end) > 0; });
}

bool CanBeJoined(const Room& room, const Ref<WallKnot>& knot) {
  const Ref<WallKnot1> end = As<WallKnot1>(knot);
  return end && FindMeeting(room, end);
}

// Moves the knot by delta and tells whether the result is forbidden. It changes `room`, which must be a copy.
bool IsForbidden(const Room& room, const Ref<WallKnot>& knot, Distance2 delta, bool isOrthogonal) {
  Walls moved = WallTools::GetWalls(*knot);
  if (moved.empty()) throw InvalidOperationError("The knot has no walls.");
  const std::vector<Distance> leastLengths = GetLeastLengths(room);
  const std::vector<Ref<WallKnot1>> runOver = FindEndsRunOver(room, moved);
  if (isOrthogonal) {
    moved = WithNeighbors(OrthoWallMoveHelper::MoveOrthogonally(knot, delta));
    if (moved.empty()) return true;
  } else {
    knot->Location = knot->Location + delta;
  }

  IgnoreBodiesOfOpenOutline(room);
  if (HasShortWall(room, leastLengths)) return true;
  const auto isInTheWay = [&] {
    if (HaveNewOnes(FindEndsRunOver(room, moved), runOver)) return true;
    if (isOrthogonal)
      return std::ranges::any_of(moved, EndsInFold) || WallCollisionConstraint::CollidesAnywhere(room, moved);
    return HasBadAngles(knot) || WallCollisionConstraint::Collides(room, moved);
  };
  return isInTheWay() && !CanBeJoined(room, knot);
}

// A copy of a room in which walls have been moved. They are as thin as they may become.
class MovedWalls {
 public:
  MovedWalls(const Room& room, const WallPlaces& places, const Ref<Wall>& gone = {})
      : _before(room), _clone(room), _trial(*_clone.GetClonedRoom()) {
    if (gone) TakeOut(_clone.GetClonedWall(*gone));
    for (const WallPlace& place : places) _moved.push_back(_clone.GetClonedWall(*place.Wall));
    _runOver = FindEndsRunOver(_trial, _moved);
    _leastLengths = SelectArray(_trial.Walls, [](const Ref<Wall>& wall) {
      return std::min(WallExtensions::Length(*wall), ShortestWall) - LengthRounding;
    });
    for (const WallPlace& place : places) {
      Wall& wall = *_clone.GetClonedWall(*place.Wall);
      wall.Measure = GivingWay::FindMeasure(*place.Wall);
      if (wall.Measure) wall.Measure->Present = place.Start.DistanceTo(place.End);
      wall.StartKnot->Location = place.Start;
      wall.EndKnot->Location = place.End;
    }
    IgnoreBodiesOfOpenOutline(_trial);
    for (const Ref<Wall>& wall : _trial.Walls) wall->Thickness = std::min(wall->Thickness, ThinnestWall);
  }

  template <class TKnot>
  Ref<TKnot> Get(const Ref<TKnot>& knot) const {
    return As<TKnot>(_clone.GetClonedKnot(*knot));
  }
  void AddWall(Distance2 start, Distance2 end) {
    const bool isReversed = WallAddRemoveHelper::IsReversed(_trial, start, end);
    if (isReversed) std::swap(start, end);
    AddNew(_moved, WithNeighbors({WallAddRemoveHelper::CreateAttachedWall(_trial, start, end, false, isReversed)}));
    _leastLengths.push_back(ShortestWall - LengthRounding);
    for (const Ref<Wall>& wall : _trial.Walls) wall->Thickness = ThinnestWall;
  }
  bool CanBeJoined() const {
    return std::ranges::any_of(GetOpenEnds(_trial), [&](const Ref<WallKnot1>& end) {
      return std::ranges::count(_moved, Ref<Wall>(end->Wall)) && FindMeeting(_trial, end);
    });
  }
  bool AreForbidden() const {
    return HasShortWall(_trial, _leastLengths) || std::ranges::any_of(_moved, EndsInFold) ||
           IsTurnedInsideOut(_before, _trial) || HaveNewOnes(FindEndsRunOver(_trial, _moved), _runOver) ||
           WallCollisionConstraint::CollidesAnywhere(_trial, _moved);
  }

 private:
  void TakeOut(const Ref<Wall>& wall) {
    WallAddRemoveHelper::RemoveWall(_trial, wall);
    const std::vector<Ref<WallKnot1>> ends = GetOpenEnds(_trial);
    JoinKnotsHelper::JoinKnots(*ends[0], *ends[1], ends[0]->Location);
  }

  const Room& _before;
  const RoomClone _clone;
  Room& _trial;
  Walls _moved;
  std::vector<Distance> _leastLengths;
  std::vector<Ref<WallKnot1>> _runOver;
};

// Moves both knots of the wall by `delta`, or with `isOrthogonal` to where GetOrthogonalMove puts them. Returns false,
// and moves nothing, if that finds no place for one of them.
bool TryMove(Wall& wall, Distance2 delta, bool isOrthogonal) {
  std::optional<Distance2> start = wall.StartKnot->Location + delta, end = wall.EndKnot->Location + delta;
  if (isOrthogonal) {
    start = WallExtensions::GetOrthogonalMove(wall, *wall.StartKnot, delta);
    end = WallExtensions::GetOrthogonalMove(wall, *wall.EndKnot, delta);
  }
  if (!start || !end) return false;
  wall.StartKnot->Location = *start;
  wall.EndKnot->Location = *end;
  return true;
}

}  // namespace

Distance WallConstraint::GetLeastLength(Distance present) {
  return (IsTooShort(present) ? std::min(present, ShortestWall) : Settings::MinimumWallLength) - LengthRounding;
}

bool WallConstraint::IsConstrainedKnot(const Room& room, const WallKnot& knot, Distance2 delta, bool isOrthogonal,
                                       const WallMeasure* measure) {
  const RoomClone trial(room);
  if (measure) WallTools::GetWalls(*trial.GetClonedKnot(knot)).front()->Measure = *measure;
  return IsForbidden(*trial.GetClonedRoom(), trial.GetClonedKnot(knot), delta, isOrthogonal) ||
         IsTurnedInsideOut(room, *trial.GetClonedRoom());
}

bool WallConstraint::IsConstrainedWall(const Room& room, const Wall& wall, Distance2 delta, bool isOrthogonal) {
  const RoomClone trial(room);
  const Ref<Wall> moved = trial.GetClonedWall(wall);
  const std::vector<Distance> leastLengths = GetLeastLengths(room);
  if (!TryMove(*moved, delta, isOrthogonal)) return true;
  IgnoreBodiesOfOpenOutline(*trial.GetClonedRoom());

  const Walls reached = WithNeighbors({moved});
  return HasShortWall(*trial.GetClonedRoom(), leastLengths) || HasBadAngles(moved->StartKnot) ||
         HasBadAngles(moved->EndKnot) || IsTurnedInsideOut(room, *trial.GetClonedRoom()) ||
         WallCollisionConstraint::CollidesAnywhere(*trial.GetClonedRoom(), reached);
}

bool WallConstraint::IsConstrainedWallCreation(const Room& room, Distance2 wallStart, Distance2 mousePosition,
                                               const WallMeasure* measure) {
  if (wallStart.DistanceTo(mousePosition) <= ShortestWall) return true;
  const Ref<Room> trial = RoomClone(room).GetClonedRoom();
  const bool isReversed = WallAddRemoveHelper::IsReversed(*trial, wallStart, mousePosition);
  if (isReversed) std::swap(wallStart, mousePosition);
  const Ref<Wall> wall = WallAddRemoveHelper::CreateAttachedWall(*trial, wallStart, mousePosition, true, isReversed);
  if (measure) wall->Measure = *measure;
  const Ref<WallKnot> end = isReversed ? wall->StartKnot : wall->EndKnot;
  IgnoreBodiesOfOpenOutline(*trial);
  const bool blocksGap = !FindEndsRunOver(*trial, {wall}).empty() && !CanBeJoined(*trial, end);
  return blocksGap || IsForbidden(*trial, end, {}, false);
}

bool WallConstraint::IsConstrainedWallSize(const Wall& wall, Distance2 newEndKnotPosition, Distance width,
                                           const Room& room, bool orthogonal) {
  const RoomClone trial(room);
  const Ref<Wall> resized = trial.GetClonedWall(wall);
  resized->Thickness = width;
  return IsForbidden(*trial.GetClonedRoom(), resized->EndKnot, newEndKnotPosition - wall.EndKnot->Location,
                     orthogonal) ||
         IsTurnedInsideOut(room, *trial.GetClonedRoom());
}

bool WallConstraint::IsConstrainedOutline(const Room& room, const WallPlaces& places, const Ref<Wall>& gone) {
  const MovedWalls trial(room, places, gone);
  return trial.AreForbidden() && !trial.CanBeJoined();
}

bool WallConstraint::IsConstrainedMeeting(const Room& room, const Meeting& meeting) {
  MovedWalls trial(room, meeting.Places);
  const Ref<WallKnot1> brought = trial.Get(meeting.Brought), other = trial.Get(meeting.Other);
  if (meeting.IsWallMissing)
    trial.AddWall(brought->Location, other->Location);
  else
    JoinKnotsHelper::JoinKnots(*brought, *other, brought->Location);
  return trial.AreForbidden();
}

bool WallConnectionConstraint::ConstrainKnotConnection(const Room& room, const Ref<WallKnot>& knot1,
                                                       const Ref<WallKnot>& knot2) {
  if (!knot1 || !knot2) return false;
  const auto isKnotOfAny = [&](const Ref<WallKnot>& knot, Ref<WallKnot> Wall::*end) {
    return std::ranges::count(room.Walls, knot, [&](const Ref<Wall>& wall) { return (*wall).*end; }) > 0;
  };
  return (isKnotOfAny(knot1, &Wall::StartKnot) && isKnotOfAny(knot2, &Wall::StartKnot)) ||
         (isKnotOfAny(knot1, &Wall::EndKnot) && isKnotOfAny(knot2, &Wall::EndKnot));
}

}  // namespace tessor
