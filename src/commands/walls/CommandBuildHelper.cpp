/*
 * Gives a wall a typed length as one undo step, and works out the text for the user when it can't
 * have that length. The command and the refusal of a wall both rest on the same search for a
 * correction, so they agree on which lengths are possible. The command does nothing until a
 * correction is found, then moves walls, records measures and closes or joins the outline in that
 * order. The refusal only tries lengths and leaves the room as it is.
 */
#include "commands/walls/CommandBuildHelper.h"

#include <cmath>

#include "commands/elements/DeleteCommands.h"
#include "commands/walls/GivingWay.h"
#include "commands/walls/MoveWallsCommand.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineClosing.h"
#include "commands/walls/WallCommands.h"
#include "commands/walls/WallConstraint.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

// How the wall can get that length; nothing if it can't.
std::optional<GivingWay::Correction> FindCorrection(const Room& room, const Ref<Wall>& wall, Distance length,
                                                    bool orthogonal) {
  if (length < WallConstraint::GetLeastLength(WallExtensions::Length(*wall))) return {};
  // The first correction whose outline breaks no constraint wins, so the order of the candidates
  // is their order of preference.
  for (const GivingWay::Correction& correction : GivingWay::FindCorrections(room, wall, length, orthogonal))
    if (!WallConstraint::IsConstrainedOutline(room, correction.Places, correction.Needless)) return correction;
  return {};
}

// What is known of the wall that has just got the typed length.
WallMeasure MakeMeasure(const Wall& wall, Distance length, bool isRoomClosed, bool orthogonal) {
  // The old IsTyped has to be read before it is set below. A first length typed in an open room
  // gives IsCorrected = false and sets MayTurn; a second one gives IsCorrected = true and keeps
  // MayTurn.
  WallMeasure measure = wall.Measure.value_or(WallMeasure{.Length = {}, .Present = {}, .IsTyped = false});
  if (!measure.IsTyped) measure.MayTurn = !orthogonal;
  measure.IsCorrected = isRoomClosed || measure.IsTyped;
  measure.Length = measure.Present = length;
  measure.IsTyped = true;
  measure.HasGivenWay = false;
  return measure;
}

}  // namespace

bool CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(Framework& framework, Distance length, bool orthogonal) {
  return TryBuildAndCommitSetWallLengthCommand(framework.SelectionManager->GetSelection<Wall>(), framework, length,
                                               orthogonal);
}

bool CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(const Ref<Wall>& wall, Framework& framework,
                                                               Distance length, bool orthogonal) {
  // A missing wall throws, because false is kept for a length that the wall can't have.
  if (!wall) throw InvalidOperationError("Trying to change size for an unselected wall");
  Room& room = framework.Room();
  const auto correction = FindCorrection(room, wall, length, orthogonal);
  if (!correction) return false;
  const auto& [places, needless, follower, movesStart] = *correction;
  // Taken before the steps below, since removing a needless wall opens the outline and would
  // change the answer.
  const bool isClosed = RoomExtensions::IsClosed(room);
  UndoStep step(*framework.CommandsAcceptor);
  if (needless) step.Do(WallDeleteCommandMaker::CreateWallDeleteCommand(needless, room));
  if (movesStart)
    step.Do(New<MoveWallsCommand>(room, places, MovedBy::Hand));
  else
    step.Do(GivingWay::MakeFittingCommand(room, places, isClosed));
  const WallMeasure measure = MakeMeasure(*wall, length, isClosed, orthogonal);
  step.Do(New<SetWallMeasureCommand>(wall, measure));
  // The wall opposite is meant to be as long from now on. So it doesn't come back like one that has given way.
  if (follower) {
    WallMeasure meant = GivingWay::GetMeasure(*follower);
    meant.Length = meant.Present;
    meant.HasGivenWay = false;
    step.Do(New<SetWallMeasureCommand>(follower, meant));
  }
  // The ends are looked up only now, after the removal and the move. At least two are expected,
  // and the first one's location is where they join.
  if (needless) {
    const auto ends = GetOpenEnds(room);
    step.Do(New<JoinKnotsCommand>(room, ends[0], ends[1], ends[0]->Location));
  }
  if (isClosed) step.Do(New<ThinWallsCommand>(room));
  // This is the knot that the correction has moved: the wall's start, or the end of the last wall
  // that follows it. If it isn't a WallKnot1, no meeting is sought.
  const Ref<WallKnot1> end =
      As<WallKnot1>(movesStart ? wall->StartKnot : GivingWay::GetWallsFrom(wall).back()->EndKnot);
  if (const auto meeting = end ? FindMeeting(room, end) : std::nullopt) step.Do(MakeJoiningCommand(room, *meeting));
  // A length that is only confirmed is no step of undo, but it counts as measured from now on.
  if (!step.Commit()) wall->Measure = measure;
  return true;
}

std::string CommandBuildHelper::ExplainRefusal(const Ref<Wall>& wall, Framework& framework, Distance length,
                                               bool orthogonal) {
  return ExplainRefusal(WallExtensions::Length(*wall), length, [&](Distance tried) {
    return FindCorrection(framework.Room(), wall, tried, orthogonal).has_value();
  });
}

std::string CommandBuildHelper::ExplainRefusal(Distance possible, Distance refused,
                                               const std::function<bool(Distance)>& isPossible) {
  const Distance shortest = Settings::MinimumWallLength;
  if (refused < shortest)
    return Localization::Format("CORE_MESSAGEBOX_LENGTH_TOO_SHORT_TEXT",
                                {DistanceFormatter::GetCurrentUnitsDimensionString(shortest, true)});
  // Without a possible length to begin with, there is no limit to search for.
  if (!isPossible(possible)) return Localization::Get("CORE_MESSAGEBOX_LENGTH_REFUSED_TEXT");
  // Halves the gap while `possible` stays a length that works and `refused` one that doesn't,
  // whichever is longer. With 3000 and 4000 mm and a limit of 3300, 3500 becomes `refused`, then
  // 3250 becomes `possible`, until they are within 1 mm.
  while (!possible.EpsilonEquals(refused, Distance::FromMM(1))) {
    const Distance middle = (possible + refused) / 2;
    (isPossible(middle) ? possible : refused) = middle;
  }
  const bool isTooLong = possible < refused;
  // Rounds to whole millimetres away from the refused side, so that the text doesn't name a length
  // beyond the limit: 3299.6 becomes 3299 if the typed length was too long, 2400.3 becomes 2401 if
  // it was too short.
  const float mm = isTooLong ? std::floor(possible.ToMM()) : std::ceil(possible.ToMM());
  return Localization::Format(isTooLong ? "CORE_MESSAGEBOX_LENGTH_BLOCKED_TEXT" : "CORE_MESSAGEBOX_LENGTH_NEEDED_TEXT",
                              {DistanceFormatter::GetCurrentUnitsDimensionString(Distance::FromMM(mm), true)});
}

}  // namespace tessor
