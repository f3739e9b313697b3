#include "commands/walls/WhoPays.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "commands/walls/WallLength.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using OutlineFit::Change, OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::Side,
    OutlineFit::Sides, OutlineFit::Vector;
using WhoPays::Payer, WhoPays::Settlement;

// The price list. The unit is what it costs if a measured length is wrong by 1 mm afterwards. Whatever leads back to
// what was measured is free, but no length comes back by more than the gap: after a small correction, nobody looks for
// large changes.
namespace price {

// Each mm of a length.
constexpr double Length = 1;
// Somebody has just looked at it again. If cheaper, it changes in place of one at which nobody has; if dearer, walls
// lean where the room gets another size.
constexpr double CorrectedLength = 10;
// Better one length that keeps changing than two. If cheaper, a short wall goes on to change that is far too short by
// then; if dearer, each correction changes another length.
constexpr double LengthThatHasPaid = 0.5;
// Whoever gives a side another size means the one opposite, too. If cheaper, the room gets another size where a wrong
// length could go on to change; if dearer, walls lean, or a chimney changes and the room doesn't.
constexpr double LengthOpposite = 0.9;
// The side turns with its corner, which hardly changes its length. If cheaper, a right length changes where another
// wall could lean a little; if dearer, it changes where this one could.
constexpr double LengthTakenAlong = 0.1;
// Nobody knows it, but people have seen where they drew the side. If cheaper, it changes where a slanted wall could
// turn to its place; if dearer, square walls lean in its place.
constexpr double LengthNotTold = 0.02;

// Each length that changes, be it for free. So few do: without this price, others come back that nobody looks for.
constexpr double AnyLength = 0.1;

// A jog of 10 cm is hardly measured wrong by 3 cm, but a long wall may be. So each mm costs more where a length changes
// by more than this share of it: half as much again at a quarter. Up to this share, a jog pays like any wall. If
// cheaper, jogs shrink or double where the room gets another size; if dearer, two corrected lengths push each other
// away for ever, though the jog between them is wrong.
constexpr double LargeShare = 0.2;
constexpr double BeyondLargeShare = 10;

// Each mm by which a side turns away, 1 m from its corner. Nobody measures directions, and walls are seldom quite
// square. But one sees if a wall leans by more than 6 cm for each metre. Whoever plans quite another length wants
// another size, and no other angles: each mm beyond these 6 cm costs twice as much at 10 cm more, three times at 20. If
// cheaper, walls lean for another size; if dearer, right lengths change where a wall could lean a little.
constexpr double Direction = 0.1;
constexpr double RightAngle = 0.13;  // if it goes: people see that, so it stays where two ways are nearly as good
constexpr double LargeTurn = 60;
constexpr double BeyondLargeTurn = 10;
constexpr double DoublesAt = 100;

// But a slanted side may turn by much after a small correction, to where it belongs. So what is beyond a large turn
// counts by the share of the correction that is more than an error in measuring, and by this one at least. If cheaper,
// slanted sides turn for another size; if dearer, right lengths push each other away for ever.
constexpr double LeastShareForSlanted = 0.2;

// Each mm by which the ends of sides move aside if right angles are off now, but weren't when the room was drawn. It
// counts by the share of the correction that is more than an error in measuring. If cheaper, a room leans that gets
// another size; if dearer, walls change that were measured right, though another one could lean a little.
constexpr double LeansForSize = 20;
constexpr double ErrorInMeasuring = 90;  // mm

// A misread length has left a trace that goes with it: a piece in line with its neighbour, or a wall that only leans
// for that. Such a trace is as large as the mistake, but for reading errors: each mm between them counts by its square,
// up to a limit. If cheaper, walls go that have nothing to do with the correction; if dearer, stumps stay.
constexpr double Trace = 20;
constexpr double BesideTrace = 0.25;
constexpr double MostBesideTrace = 35;  // mm; in old houses, six lengths are hardly off by more together

// Each mm by which the end of the side moves aside whose length was told. Nobody has asked it to turn. If cheaper, it
// does so in place of others; dearer makes no difference.
constexpr double OwnDirection = 2;

// Each mm of the gap, for each metre of walls that leave their lines with something at them: it would then stand in the
// wall or away from it. If cheaper, the wall of a bath moves though the one opposite could; if dearer, lengths change
// where this wall could lean a little.
constexpr double LeavingThings = 0.1;

// The same for any wall, if the start of the first side of a closed room stays. So the end of that side moves, and as
// little else as can be. But if the side opposite changes, too, either the wall between the two moves, or the rest of
// the room. It is so cheap that it only decides between ways that are nearly equally good: after a correction by 60 cm,
// each metre of walls that moves counts as much as 1 mm of a length. If cheaper, two walls lean in place of one; if
// dearer, right lengths change so that fewer walls move.
constexpr double Moving = 1 / 600.0;

}  // namespace price

constexpr double Metre = 1000;        // mm
constexpr double Unchanged = 0.01;    // mm; less is rounding
constexpr double ReadingErrors = 20;  // mm; several lengths that were read on a tape are off by as much together

constexpr Angle MostLeaning = Angle::FromDegrees(12);  // a wall that is more slanted is meant so

// A side with the part that it can play.
struct Part : Payer {
  Vector Way;                   // as it is to be, with the gap that this leaves
  bool IsUntold = false;        // nobody has told this length, but all others: it just fills what they leave
  bool KeepsLength = false;     // this length was just told, so others pay for it
  bool KeepsDirection = false;  // its direction is known
  bool IsSquare = false;        // it runs at right angles to others
  bool IsOpposite = false;      // it belongs to the told side, as both sides of a room or a niche do
  bool Follows = false;         // it may turn as far as the corner takes it that it shares with the told length
};

// The outline with the new length, before anything makes up for the gap that this leaves.
struct Draft {
  std::vector<Part> Parts;
  double ShareForSize = 0;      // of the correction: what is more than an error in measuring
  bool WasDrawnSquare = false;  // some side was
  std::optional<size_t> Gone;   // the side that goes as a trace
  double PriceOfTrace = 0;
};

Sides GetSides(const Draft& draft) {
  return SelectArray(draft.Parts, [](const Part& part) { return Side{part.Way}; });
}

// How much of a change leads away from `known`.
double GetPartAway(double before, double after, double known) {
  const double change = std::abs(after - before);
  const bool comesBack = (after > before) == (known > before);
  return comesBack ? std::max(0.0, change - std::abs(known - before)) : change;
}

bool GetsAnotherLength(const Part& part, Vector after) {
  return std::abs(std::abs(after) - std::abs(part.Way)) > Unchanged;
}

// Whether the side turns and gets another length, as its corner takes it along.
bool IsTakenAlong(const Part& part, Vector after) {
  return part.Follows && GetsAnotherLength(part, after) && std::abs(Cross(GetDirection(part.Way), after)) > Unchanged;
}

double GetPriceOfLength(const Part& part, Vector after, double gap) {
  const double before = std::abs(part.Way), length = std::abs(after);
  if (part.KeepsLength || !GetsAnotherLength(part, after)) return 0;
  if (part.IsUntold) return price::AnyLength + std::abs(length - before) * price::LengthNotTold;
  const double away = GetPartAway(before, length, std::clamp(part.Length, before - gap, before + gap));
  const double perMm = part.IsCorrected && !part.HasGivenWay ? price::CorrectedLength
                       : IsTakenAlong(part, after)           ? price::LengthTakenAlong
                       : part.HasGivenWay                    ? price::LengthThatHasPaid
                       : part.IsOpposite                     ? price::LengthOpposite
                                                             : price::Length;
  const double share = away / before, beyond = std::max(0.0, share - price::LargeShare);
  const double surcharge = part.IsOpposite ? 0 : price::BeyondLargeShare * beyond;
  return price::AnyLength + away * perMm * (1 + surcharge);
}

// By how much the side turns away from where it was.
double GetTurn(const Part& part, Vector after) {
  // The slanted side that nobody has measured runs as the others need it.
  if (part.IsUntold && !part.IsSquare) return 0;
  return GetPartAway(0, std::arg(after / part.Way), -part.Turned);
}

double GetPriceOfDirection(const Part& part, Vector after, double shareForSize) {
  const double turn = GetTurn(part, after);
  if (part.KeepsLength) return price::OwnDirection * turn * std::abs(after);
  const double beyond = IsTakenAlong(part, after) ? 0 : std::max(0.0, turn * Metre - price::LargeTurn);
  const double perMm = part.IsSquare ? price::RightAngle : price::Direction;
  const double share = part.IsSquare ? 1 : std::max(price::LeastShareForSlanted, shareForSize);
  return perMm * turn * Metre + price::BeyondLargeTurn * beyond * (1 + beyond / price::DoublesAt) * share;
}

// How many metres of wall leave their lines if the start of the side `fixed` stays.
struct Moved {
  double Occupied = 0, All = 0;
};
Moved GetMoved(const std::vector<Part>& parts, const Sides& sides, size_t fixed) {
  const std::vector<OutlineFit::Place> places = OutlineFit::PlaceSides(sides, fixed, parts[fixed].Start);
  Moved moved;
  for (size_t i = 0; i < parts.size(); i++) {
    if (!OutlineFit::LeavesLine({parts[i].Start, parts[i].End}, places[i])) continue;
    const double length = std::abs(parts[i].End - parts[i].Start) / Metre;
    moved.All += length;
    if (parts[i].IsOccupied) moved.Occupied += length;
  }
  return moved;
}

// The side opposite the told one, if it gets another length, too.
std::optional<size_t> FindFollower(const std::vector<Part>& parts, const Sides& sides) {
  for (size_t i = 0; i < parts.size(); i++)
    if (parts[i].IsOpposite && GetsAnotherLength(parts[i], sides[i].Way)) return i;
  return {};
}

// Finds the place for the outline at which the fewest walls leave what stands at them, and the whole price.
Settlement Rate(const Draft& draft, const Sides& sides, double gap) {
  const std::vector<Part>& parts = draft.Parts;
  const Moved first = GetMoved(parts, sides, 0);
  const std::optional<size_t> follower = FindFollower(parts, sides);
  const auto getPrice = [&](const Moved& moved) {
    return moved.Occupied * price::LeavingThings + (follower ? moved : first).All * price::Moving;
  };
  Settlement best{.Sides = sides, .Gone = draft.Gone, .Follower = follower, .Price = getPrice(first)};
  for (size_t fixed = 1; fixed < parts.size() && (first.Occupied > 0 || follower); fixed++)
    if (const double moving = getPrice(GetMoved(parts, sides, fixed));
        moving < best.Price - Unchanged * price::Moving) {
      best.Price = moving;
      best.Fixed = fixed;
    }
  best.Start = parts[best.Fixed].Start;
  best.Price = best.Price * gap + draft.PriceOfTrace;
  for (size_t i = 0; i < parts.size(); i++) {
    const Vector after = sides[i].Way;
    best.Turns.push_back(std::arg(after / parts[i].Way));
    best.Price += GetPriceOfLength(parts[i], after, gap) + GetPriceOfDirection(parts[i], after, draft.ShareForSize);
    if (draft.WasDrawnSquare && (parts[i].IsSquare || IsTakenAlong(parts[i], after)))
      best.Price += GetTurn(parts[i], after) * std::abs(after) * draft.ShareForSize * price::LeansForSize;
  }
  return best;
}

std::vector<Change> GetChanges(const std::vector<Part>& parts) {
  std::vector<Change> changes;
  for (size_t i = 0; i < parts.size(); i++) {
    if (!parts[i].KeepsLength) changes.push_back({i, Change::Length});
    if (!parts[i].KeepsDirection) changes.push_back({i, Change::Direction});
  }
  return changes;
}

// The sides if all of them turn back to where they were before they paid; nothing if they don't fit there.
std::optional<Sides> TurnBack(const std::vector<Part>& parts) {
  Sides sides = SelectArray(parts, [](const Part& part) { return Side{part.Way * std::polar(1.0, -part.Turned)}; });
  const Vector gap = GetGap(sides);
  sides.back().Way += gap;
  return std::abs(gap) < Tolerances::Unseen ? std::optional(sides) : std::nullopt;
}

// The only side whose length nobody has told: it just fills what the others leave. Whoever clicks several walls is
// planning, and means their lengths, too.
const Payer* FindUntold(const std::vector<Payer>& payers) {
  const bool isOne = std::ranges::count(payers, false, &Payer::IsTyped) == 1;
  return isOne ? &*std::ranges::find(payers, false, &Payer::IsTyped) : nullptr;
}

// Whether the side is as long as the first one, and runs back.
bool RunsBack(const Payer& payer, const Payer& first) {
  constexpr double same = 5;  // mm
  return std::abs(payer.End - payer.Start + first.End - first.Start) < same;
}

// Whether this side belongs to the first one: they are equally long, and face each other in a room, a niche or a
// chimney. But two shafts in the corners of a room look like a niche between them, which is wider than the walls beside
// it.
bool IsOpposite(const std::vector<Payer>& payers, size_t side) {
  const size_t count = payers.size();
  if ((side != 2 && side + 2 != count) || !RunsBack(payers[side], payers.front())) return false;
  const auto getWay = [&](size_t i) { return payers[i % count].End - payers[i % count].Start; };
  const size_t between = side == 2 ? 1 : count - 1;
  const Vector beside = getWay(between + count - 2) + getWay(between + 2);
  const double goingOn = Dot(GetDirection(getWay(between)), beside);
  return goingOn < 0 || goingOn > std::abs(getWay(between));
}

// Whether the first side is as long as one that runs back. Such lengths confirm each other, so none was misread: who
// changes one of them wants another size of the room.
bool IsConfirmed(const std::vector<Payer>& payers) {
  const Payer* const untold = FindUntold(payers);
  return std::ranges::any_of(payers,
                             [&](const Payer& payer) { return &payer != untold && RunsBack(payer, payers.front()); });
}

// The outline in which all other sides stay as they are.
Draft MakeDraft(const std::vector<Payer>& payers, double length, bool isConfirmed, bool hasRightAngles) {
  Draft draft;
  Sides sides, asMeasured;
  for (const Payer& payer : payers) {
    sides.push_back({payer.End - payer.Start});
    asMeasured.push_back({sides.back().Way * std::polar(1.0, -payer.Turned)});
  }
  const double correction = std::abs(length - std::abs(sides.front().Way));
  // Who measures again has seen how long the last side became.
  const Payer* const untold = isConfirmed || correction <= 2 * ReadingErrors ? nullptr : FindUntold(payers);
  for (size_t i = 0; i < payers.size(); i++) {
    Part part{payers[i], sides[i].Way};
    // A side that only became square as it gave way doesn't count as such.
    part.IsSquare = OutlineFit::IsSquare(sides, i) && OutlineFit::IsSquare(asMeasured, i);
    part.IsUntold = &payers[i] == untold;
    part.IsOpposite = IsOpposite(payers, i);
    part.KeepsLength = i == 0;
    part.KeepsDirection = hasRightAngles && part.IsSquare;
    part.Follows = !hasRightAngles && (i == 1 || i + 1 == payers.size());
    draft.Parts.push_back(part);
  }
  Vector& way = draft.Parts.front().Way;
  const auto wasDrawnSquare = [](const Payer& payer) { return payer.IsTyped && !payer.IsPointedOut; };
  draft.WasDrawnSquare = std::ranges::any_of(payers, wasDrawnSquare);
  if (correction > price::ErrorInMeasuring) draft.ShareForSize = 1 - price::ErrorInMeasuring / correction;
  way = GetDirection(way) * length;
  return draft;
}

// The draft without a trace, with its price; nothing if it leaves too much for one.
std::optional<Draft> AddPriceOfTrace(Draft draft) {
  const double beside = std::abs(GetGap(GetSides(draft)));
  if (beside > price::MostBesideTrace) return {};
  draft.PriceOfTrace = price::Trace + price::BesideTrace * beside * beside;
  return draft;
}

bool GoesOnInLine(const Draft& draft, size_t side) {
  const size_t count = draft.Parts.size();
  const Vector way = draft.Parts[side].Way;
  return std::ranges::any_of(std::array{(side + 1) % count, (side + count - 1) % count}, [&](size_t neighbour) {
    const Vector direction = GetDirection(draft.Parts[neighbour].Way);
    return Dot(direction, way) > 0 && std::abs(Cross(direction, way)) < ReadingErrors;
  });
}

// The draft without this side, if it can be a trace: it holds nothing, and it goes on in line with a neighbour or is
// the only one whose length nobody has told.
std::optional<Draft> TakeAway(Draft draft, size_t side) {
  const Part part = draft.Parts[side];
  if (!part.IsBare || !(part.IsUntold || GoesOnInLine(draft, side))) return {};
  // The first side takes the place of the one before it. So its end stays where it is.
  if (side + 1 == draft.Parts.size()) draft.Parts.front().Start = part.Start;
  draft.Parts.erase(draft.Parts.begin() + std::ptrdiff_t(side));
  draft.Gone = side;
  return AddPriceOfTrace(draft);
}

// The draft in which this side stands straight, if it leans a little and nobody has pointed it out like that.
std::optional<Draft> StandStraight(Draft draft, size_t side) {
  const Vector main = GetDirection(OutlineFit::GetMainDirection(GetSides(draft)));
  Part& part = draft.Parts[side];
  const double along = Dot(main, part.Way), across = Cross(main, part.Way);
  const bool leans =
      std::min(std::abs(along), std::abs(across)) > ReadingErrors && OutlineFit::GetSlant(part.Way, main) < MostLeaning;
  if (!leans || (part.IsTyped && part.IsPointedOut)) return {};
  part.Way = std::abs(along) > std::abs(across) ? main * along : main * Vector(0, across);
  part.IsSquare = part.KeepsDirection = true;
  return AddPriceOfTrace(draft);
}

// Whether some side gets longer by far more than the gap is wide, or what a draft has left of it: two that are nearly
// parallel can meet a kilometre away.
bool GoesFarAway(const Sides& before, const Sides& after, double gap) {
  constexpr double farthest = 20;  // times the gap; ways that make sense stay below 5
  for (size_t i = 0; i < before.size(); i++)
    if (std::abs(after[i].Way) - std::abs(before[i].Way) > farthest * gap + Tolerances::Unseen) return true;
  return false;
}

// Adds all ways to close the gap.
void AddWays(const Draft& draft, std::vector<Settlement>& ways) {
  const Sides sides = GetSides(draft);
  const double gap = std::abs(GetGap(sides));
  const auto add = [&](const Sides& closed) {
    if (OutlineFit::RunAsBefore(sides, closed, ShortestWall.ToMM()) && !GoesFarAway(sides, closed, gap))
      ways.push_back(Rate(draft, closed, gap));
  };
  std::ranges::for_each(OutlineFit::CloseByTwo(sides, GetChanges(draft.Parts)), add);
  if (const auto back = TurnBack(draft.Parts)) add(*back);
}

}  // namespace

std::vector<Settlement> WhoPays::FindWays(const std::vector<Payer>& payers, double length, bool hasRightAngles) {
  const bool isConfirmed = IsConfirmed(payers);
  const Draft draft = MakeDraft(payers, length, isConfirmed, hasRightAngles);
  std::vector<Settlement> ways;
  AddWays(draft, ways);
  for (size_t i = 1; i < payers.size() && !isConfirmed; i++)
    for (const auto& withoutTrace : {TakeAway(draft, i), StandStraight(draft, i)})
      if (withoutTrace) AddWays(*withoutTrace, ways);
  std::ranges::stable_sort(ways, {}, &Settlement::Price);
  return ways;
}

}  // namespace tessor
