#include "commands/walls/OpenEnds.h"

#include <algorithm>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/GivingWay.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// The open ends of other walls to which `brought` can be joined, the nearest one first.
std::vector<Ref<WallKnot1>> GetEndsToJoin(const Room& room, const Ref<WallKnot1>& brought, Distance2 position) {
  std::vector<Ref<WallKnot1>> ends = GetOpenEnds(room);
  std::erase_if(ends, [&](const Ref<WallKnot1>& end) {
    return Ref<Wall>(end->Wall) == Ref<Wall>(brought->Wall) ||
           WallConnectionConstraint::ConstrainKnotConnection(room, brought, end);
  });
  std::ranges::stable_sort(ends, {}, [&](const Ref<WallKnot1>& end) { return end->Location.DistanceTo(position); });
  return ends;
}

Distance2 GetPlaceOf(const WallKnot1& end, const WallPlaces& places) {
  const WallPlace& place = *std::ranges::find(places, Ref<Wall>(end.Wall), &WallPlace::Wall);
  return place.Wall->StartKnot.get() == &end ? place.Start : place.End;
}

}  // namespace

std::vector<Ref<WallKnot1>> GetOpenEnds(const Room& room) {
  std::vector<Ref<WallKnot1>> openEnds;
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    if (const auto openEnd = As<WallKnot1>(knot)) openEnds.push_back(openEnd);
  return openEnds;
}

Ref<WallKnot1> FindEndNear(const Room& room, const Ref<WallKnot1>& brought, Distance2 position, Distance reach) {
  const std::vector<Ref<WallKnot1>> ends = GetEndsToJoin(room, brought, position);
  return !ends.empty() && ends.front()->Location.DistanceTo(position) <= reach ? ends.front() : Ref<WallKnot1>();
}

std::optional<Meeting> FindMeeting(const Room& room, const Ref<WallKnot1>& brought, const Ref<WallKnot1>& meant) {
  // Where the room has no space for the cheapest ways, it hardly has some for the others, and drags can't wait.
  constexpr size_t mostTries = 20;
  for (const Ref<WallKnot1>& end : GetEndsToJoin(room, brought, brought->Location)) {
    if (meant && end != meant) continue;
    std::vector<WallPlaces> ways = OutlineClosing::FindPlacesToMeet(room, *brought, *end, meant != nullptr);
    if (ways.size() > mostTries) ways.resize(mostTries);
    for (const WallPlaces& places : ways) {
      const Meeting meeting{brought, end, places, GetPlaceOf(*brought, places)};
      if (!WallConstraint::IsConstrainedMeeting(room, meeting)) return meeting;
    }
  }
  return {};
}

Ref<CommandBase> MakeJoiningCommand(Room& room, const Meeting& meeting) {
  const Ref<CompositeCommand> joining = New<CompositeCommand>();
  joining->Add(GivingWay::MakeFittingCommand(room, meeting.Places));
  joining->Add(New<JoinKnotsCommand>(room, meeting.Brought, meeting.Other, meeting.Corner));
  joining->Add(New<TurnBodiesOutwardsCommand>(room));
  return joining;
}

}  // namespace tessor
