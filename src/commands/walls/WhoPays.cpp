#include "commands/walls/WhoPays.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "commands/walls/WallConstraint.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using OutlineFit::Change, OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::Sides,
    OutlineFit::Vector;
using WhoPays::Payer, WhoPays::Settlement;
using Payers = std::vector<Payer>;

// The price list. The unit is what it costs if a measured length is wrong by 1 mm afterwards. Whatever leads back to
// what was measured is free, but no length comes back by more than the gap: after a small correction, nobody looks for
// large changes.
namespace price {

// Each mm of a length.
constexpr double Length = 1;
constexpr double CorrectedLength = 10;      // somebody has just looked at it again
constexpr double LengthThatHasPaid = 0.5;   // better one length that keeps changing than two
constexpr double LengthTakenAlong = 0.1;    // the side turns with its corner, which hardly changes its length
constexpr double LengthNotMeasured = 0.02;  // nobody knows it, but people have seen where they drew the side

// Each length that changes, be it for free. So few do.
constexpr double AnyLength = 0.1;

// A jog of 10 cm is hardly measured wrong by 3 cm, but a long wall may be. So each mm costs more where a length changes
// by more than this share of it: half as much again at a quarter. Up to this share, a jog pays like any wall. If it
// were dearer, two corrected lengths would push each other away for ever before the jog doubles that is really wrong.
constexpr double LargeShare = 0.2;
constexpr double BeyondLargeShare = 10;

// Each mm by which a side turns away, 1 m from its corner. Nobody measures directions, and walls are seldom quite
// square. But one sees if a wall leans by more than 6 cm for each metre. Whoever plans quite another length wants
// another size, and no other angles: each mm beyond these 6 cm costs twice as much at 10 cm more, three times at 20.
constexpr double Direction = 0.1;
constexpr double RightAngle = 0.13;  // if it goes: people see that, so it stays where two ways are nearly as good
constexpr double LargeTurn = 60;
constexpr double BeyondLargeTurn = 10;
constexpr double DoublesAt = 100;

// Each mm by which the end of the side moves aside whose length was told. Nobody has asked it to turn.
constexpr double OwnDirection = 2;

// Each mm of the gap, for each metre of walls that leave their lines with something at them: it would then stand in the
// wall or away from it.
constexpr double LeavingThings = 0.1;

// The same for any wall, if the start of the first side of a closed room stays. So the end of that side moves, and as
// little else as can be. It is so cheap that it only decides between ways that are nearly equally good: after a
// correction by 60 cm, each metre of walls that moves counts as much as 1 mm of a length.
constexpr double Moving = 1 / 600.0;

}  // namespace price

constexpr double Metre = 1000;      // mm
constexpr double Unchanged = 0.01;  // mm; less is rounding
constexpr double InLine = 2;        // mm; what stands at a wall still does so if the wall moves by less

// How much of a change leads away from `known`.
double GetPartAway(double before, double after, double known) {
  const double change = std::abs(after - before);
  const bool comesBack = (after > before) == (known > before);
  return comesBack ? std::max(0.0, change - std::abs(known - before)) : change;
}

// Whether the side turns and gets another length, as its corner takes it along.
bool IsTakenAlong(const Payer& payer, Vector after) {
  return payer.Follows && std::abs(std::abs(after) - std::abs(payer.Way)) > Unchanged;
}

double GetPriceOfLength(const Payer& payer, Vector after, double gap) {
  const double before = std::abs(payer.Way), length = std::abs(after);
  if (payer.KeepsLength || std::abs(length - before) < Unchanged) return 0;
  if (!payer.IsMeasured) return price::AnyLength + std::abs(length - before) * price::LengthNotMeasured;
  const double away = GetPartAway(before, length, std::clamp(payer.Length, before - gap, before + gap));
  const double perMm = payer.IsCorrected && !payer.HasGivenWay ? price::CorrectedLength
                       : IsTakenAlong(payer, after)            ? price::LengthTakenAlong
                       : payer.HasGivenWay                     ? price::LengthThatHasPaid
                                                               : price::Length;
  const double share = away / before, beyond = std::max(0.0, share - price::LargeShare);
  const double surcharge = price::BeyondLargeShare * beyond;
  return price::AnyLength + away * perMm * (1 + surcharge);
}

double GetPriceOfDirection(const Payer& payer, Vector after) {
  // The slanted side that nobody has measured runs as the others need it.
  if (!payer.IsMeasured && !payer.IsSquare) return 0;
  const double turn = GetPartAway(0, std::arg(after / payer.Way), -payer.Turned);
  if (payer.KeepsLength) return price::OwnDirection * turn * std::abs(after);
  const double beyond = IsTakenAlong(payer, after) ? 0 : std::max(0.0, turn * Metre - price::LargeTurn);
  const double perMm = payer.IsSquare ? price::RightAngle : price::Direction;
  return perMm * turn * Metre + price::BeyondLargeTurn * beyond * (1 + beyond / price::DoublesAt);
}

// How many metres of wall leave their lines if the start of the side `fixed` stays.
struct Moved {
  double Occupied = 0, All = 0;
};
Moved GetMoved(const Payers& payers, const Sides& sides, size_t fixed) {
  Moved moved;
  Vector corner = payers[fixed].Start;
  for (size_t i = 0; i < sides.size(); i++) {
    const size_t side = (fixed + i) % sides.size();
    const Payer& payer = payers[side];
    const Vector direction = GetDirection(sides[side].Way);
    const auto isInLine = [&](Vector move) { return std::abs(Cross(move, direction)) <= InLine; };
    const bool startStays = isInLine(corner - payer.Start);
    corner += sides[side].Way;
    if (!startStays || !isInLine(corner - payer.End)) {
      const double length = std::abs(payer.End - payer.Start) / Metre;
      moved.All += length;
      if (payer.IsOccupied) moved.Occupied += length;
    }
  }
  return moved;
}

// Finds the place for the outline at which the fewest walls leave what stands at them, and the whole price.
Settlement Settle(const Payers& payers, const Sides& sides, double gap) {
  const Moved first = GetMoved(payers, sides, 0);
  const auto getPrice = [&](const Moved& moved) {
    return moved.Occupied * price::LeavingThings + first.All * price::Moving;
  };
  Settlement best{sides, 0, getPrice(first)};
  for (size_t fixed = 1; fixed < payers.size() && first.Occupied > 0; fixed++)
    if (const double moving = getPrice(GetMoved(payers, sides, fixed));
        moving < best.Price - Unchanged * price::Moving) {
      best.Price = moving;
      best.Fixed = fixed;
    }
  best.Price *= gap;
  for (size_t i = 0; i < payers.size(); i++)
    best.Price += GetPriceOfLength(payers[i], sides[i].Way, gap) + GetPriceOfDirection(payers[i], sides[i].Way);
  return best;
}

std::vector<Change> GetChanges(const Payers& payers) {
  std::vector<Change> changes;
  for (size_t i = 0; i < payers.size(); i++) {
    if (!payers[i].KeepsLength) changes.push_back({i, Change::Length});
    if (!payers[i].KeepsDirection) changes.push_back({i, Change::Direction});
  }
  return changes;
}

// Whether each side still runs where it did, and is long enough to be built.
bool AreSound(const Payers& payers, const Sides& sides) {
  const double shortest = WallConstraint::ShortestWall.ToMM();
  for (size_t i = 0; i < payers.size(); i++) {
    const double before = std::abs(payers[i].Way), after = std::abs(sides[i].Way);
    if (Dot(payers[i].Way, sides[i].Way) <= 0 || after < std::min(before, shortest)) return false;
  }
  return true;
}

// The sides if all of them turn back to where they were before they paid; nothing if they don't fit there.
std::optional<Sides> TurnBack(const Payers& payers) {
  Sides sides;
  for (const Payer& payer : payers) sides.push_back({payer.Way * std::polar(1.0, -payer.Turned)});
  const Vector gap = GetGap(sides);
  sides.back().Way += gap;
  return std::abs(gap) < Tolerances::Unseen ? std::optional(sides) : std::nullopt;
}

}  // namespace

std::vector<Settlement> WhoPays::FindWaysToClose(const Payers& payers) {
  Sides sides;
  for (const Payer& payer : payers) sides.push_back({payer.Way});
  const double gap = std::abs(GetGap(sides));
  const std::vector<Change> changes = GetChanges(payers);
  std::vector<Settlement> ways;
  for (size_t i = 0; i < changes.size(); i++)
    for (size_t j = i + 1; j < changes.size(); j++)
      for (const Sides& closed : CloseBy(sides, changes[i], changes[j]))
        if (AreSound(payers, closed)) ways.push_back(Settle(payers, closed, gap));
  if (const auto back = TurnBack(payers); back && AreSound(payers, *back)) ways.push_back(Settle(payers, *back, gap));
  std::ranges::stable_sort(ways, {}, &Settlement::Price);
  return ways;
}

}  // namespace tessor
