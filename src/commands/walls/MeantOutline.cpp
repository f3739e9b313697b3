#include "commands/walls/MeantOutline.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>

#include "commands/walls/WallLength.h"
#include "model/settings/Settings.h"
#include "model/settings/Tolerances.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

using MeantOutline::Explanation, MeantOutline::DrawnSide, MeantOutline::LargestMiss;
using OutlineFit::Change, OutlineFit::Cross, OutlineFit::Dot, OutlineFit::GetDirection, OutlineFit::Sides,
    OutlineFit::Vector;

// The price list. The unit is a typed length that was read wrong by 1 mm.
namespace cost {

// Each mm of a typed length, and half as much again if that is all of it: short walls are hardly read wrong by much. If
// cheaper, short walls get lost; if dearer, a wrong length leaves a stump.
constexpr double Length = 1;
constexpr double WholeLength = 0.5;
// So many times as much: somebody has looked at it again. If cheaper, it changes in place of others; if dearer, rooms
// lean or stay open whose lengths were all measured again, each a little wrong.
constexpr double CorrectedLength = 2;

// Each mm by which a clicked end lies beside its place, up to a step of the grid and beyond it. It never costs more
// than if the length had been typed. If cheaper, rooms close where a jog is missing; if dearer, typed lengths change in
// place of clicked ones.
constexpr double Click = 0.2;
constexpr double Step = 100;  // mm
constexpr double ClickBeyondStep = 2;

// A side that was pointed out 15° beside its direction; each degree counts. If cheaper, slanted walls turn where one is
// missing; if dearer, right lengths change.
constexpr double PointedOut = 75;
constexpr double FarBeside = 15 * std::numbers::pi / 180;

// A room that looks square, yet isn't, costs the first of these, and each wall that leans by 8° the second; others
// count by the square of their angle. Both count by the share of walls that were drawn without right angles: who turns
// them off for one wall wants that one to lean. If cheaper, walls lean where a short one is missing; if dearer, right
// lengths change in old houses.
constexpr double NotSquare = 20;
constexpr double Leaning = 200;
constexpr double LeansByMuch = 8 * std::numbers::pi / 180;

// A missing wall of 10 cm; one of 20 cm costs half as much. If cheaper, wrong lengths leave stumps; if dearer, jogs get
// lost.
constexpr double MissingWall = 100;
// So many times as much if it goes on in line with its neighbour, as where drawing began beside a door. If cheaper, a
// wrong length leaves a stump; if dearer, right ones change.
constexpr double GoingOn = 3.5;
// More if the missing wall is slanted, and still more if it hardly is. If cheaper, it leans for a wrong length; if
// dearer, others turn at a bay.
constexpr double Slanted = 55;
constexpr double HardlySlanted = 150;

// The side with which drawing began is too long, since it began beyond the corner. It costs more if any side was drawn
// without right angles, and so may lean. If cheaper, it is cut where others lean; if dearer, the right last length is
// refused.
constexpr double BegunBeyond = 150;
constexpr double BegunBeyondOrLeaning = 225;

// More walls follow. If cheaper, complete rooms stay open; if dearer, they close before the last walls are drawn.
constexpr double MoreFollow = 20;
// Nothing can follow, so a length was mistyped. If cheaper, right lengths are refused; if dearer, wrong ones are taken.
constexpr double Mistyped = 250;

// Each mm of the wall that a button drew, if the last one was drawn anew with another length: nobody has told how long
// it is, so it follows. But more walls may be wanted in place of the former one. If cheaper, rooms get smaller where a
// niche is to come; if dearer, a piece in line fills what a misread length has left.
constexpr double LengthOfRest = 0.01;

// Each metre of walls that move. It only decides between equals.
constexpr double Moving = 0.05;

}  // namespace cost

constexpr double Unmoved = 1;  // mm; nobody sees less
constexpr double InLine = 40;  // mm; by as much, lengths that were read wrong bring a side out of its line

// The sides as they were drawn, as they are if those that look square are square, and what they have in common.
struct Sketch {
  const std::vector<DrawnSide>& Drawn;
  Vector Axis;  // most sides run along it or square to it
  Sides Meant = {};
  std::vector<bool> LooksSquare = {};  // by side, for those that may turn
  double ShareDrawnFree = 0;   // of the sides beside such a one, the part that was drawn without right angles, too
  bool HasRightAngles = true;  // for a missing wall
  bool IsAnyTyped = false, IsAnyFree = false;
  size_t Begun = 0;           // the side with which drawing began
  bool ClosesByLast = false;  // the one that was drawn last only ends too early or too late
};

// The direction to which most sides are nearly parallel or square. People draw along the window, so it is that if it
// can be. But a clicked side stays as people see it, and so does what is exactly square to it. A side that wasn't
// pointed out can't turn either: in an opened project it may run a little beside the window.
Vector GetAxis(const std::vector<DrawnSide>& drawn) {
  const auto isAxis = [&](Vector axis, Angle most) {
    double beside = 0, all = 0;
    for (const DrawnSide& side : drawn) {
      all += std::abs(side.Way);
      if (OutlineFit::GetSlant(side.Way, axis) > most) beside += std::abs(side.Way);
    }
    return beside < all / 2;
  };
  for (const DrawnSide& side : drawn)
    if (!side.IsTyped && isAxis(side.Way, OutlineFit::Askew)) return GetDirection(side.Way);
  for (const DrawnSide& side : drawn)
    if (!side.IsPointedOut && isAxis(side.Way, LargestMiss)) return GetDirection(side.Way);
  if (isAxis(1, LargestMiss)) return 1;
  for (const DrawnSide& side : drawn)
    if (isAxis(side.Way, LargestMiss)) return GetDirection(side.Way);
  return 1;
}

// The way along the axis, or square to it, that is as long and leads nearly there.
Vector MakeSquare(Vector way, Vector axis) {
  const double along = Dot(axis, way), across = Cross(axis, way), length = std::abs(way);
  return std::abs(along) > std::abs(across) ? axis * std::copysign(length, along)
                                            : axis * Vector(0, std::copysign(length, across));
}

Sketch Understand(const std::vector<DrawnSide>& drawn, bool beganAtEnd, bool hasRightAngles = true) {
  Sketch sketch{.Drawn = drawn, .Axis = GetAxis(drawn), .Begun = beganAtEnd ? drawn.size() - 1 : 0};
  sketch.HasRightAngles = hasRightAngles;
  sketch.IsAnyTyped = std::ranges::any_of(drawn, &DrawnSide::IsTyped);
  const auto free = std::ranges::count(drawn, true, &DrawnSide::IsPointedOut);
  sketch.IsAnyFree = free > 0;
  if (free > 1) sketch.ShareDrawnFree = double(free - 1) / double(drawn.size() - 1);
  // Who turns right angles off for one wall means it as it is pointed out.
  const Angle largestMiss = LargestMiss * float(sketch.ShareDrawnFree);
  for (const DrawnSide& side : drawn) {
    const bool looksSquare =
        side.IsPointedOut && side.IsTyped && OutlineFit::GetSlant(side.Way, sketch.Axis) < largestMiss;
    sketch.LooksSquare.push_back(looksSquare);
    sketch.Meant.push_back({looksSquare ? MakeSquare(side.Way, sketch.Axis) : side.Way});
  }
  const Vector last = beganAtEnd ? sketch.Meant.front().Way : sketch.Meant.back().Way;
  sketch.ClosesByLast = std::abs(Cross(GetDirection(last), OutlineFit::GetGap(sketch.Meant))) < InLine;
  return sketch;
}

double Square(double value) { return value * value; }

double GetPriceOfLength(const Sketch& sketch, size_t side, Vector after, bool isComplete) {
  const double before = std::abs(sketch.Meant[side].Way), change = std::abs(after) - before;
  const double misread = std::abs(change) * cost::Length * (1 + cost::WholeLength * std::abs(change) / before);
  if (sketch.Drawn[side].IsCorrected) return misread * cost::CorrectedLength;
  if (side != sketch.Begun || change > 0 || !isComplete) return misread;
  return std::min(misread, sketch.IsAnyFree ? cost::BegunBeyondOrLeaning : cost::BegunBeyond);
}

double GetPriceOfClick(const Sketch& sketch, double beside) {
  const double perMm = sketch.IsAnyTyped ? cost::Click : cost::Length;
  return std::min(beside, cost::Step) * perMm + std::max(0.0, beside - cost::Step) * cost::ClickBeyondStep;
}

double GetPriceOfPointing(Vector pointedOut, Vector way) {
  return cost::PointedOut * std::abs(std::arg(way / pointedOut)) / cost::FarBeside;
}

double GetPriceToLean(const Sketch& sketch, double turn) {
  return sketch.ShareDrawnFree * cost::Leaning * Square(turn / cost::LeansByMuch);
}

double GetPriceOfRest(Vector before, Vector after) {
  return cost::MoreFollow + std::abs(std::abs(after) - std::abs(before)) * cost::LengthOfRest +
         GetPriceOfPointing(before, after);
}

double GetPriceOfSides(const Sketch& sketch, const Sides& closed) {
  const bool isComplete = closed.size() == sketch.Drawn.size();
  double sum = 0;
  bool isSquare = true;
  for (size_t i = 0; i < sketch.Drawn.size(); i++) {
    const Vector before = sketch.Meant[i].Way, after = closed[i].Way;
    if (std::abs(after - before) < Tolerances::Rounding) continue;
    if (!sketch.Drawn[i].IsTyped) {
      const double length = GetPriceOfLength(sketch, i, after, isComplete),
                   beside = std::abs(Cross(GetDirection(before), after));
      const double asClicked =
          std::min(GetPriceOfClick(sketch, std::abs(after - before)), length + beside * cost::Length);
      const bool follows = sketch.Drawn[i].IsRest && isComplete && sketch.ClosesByLast;
      sum += follows ? std::min(asClicked, GetPriceOfRest(before, after)) : asClicked;
      continue;
    }
    sum += GetPriceOfLength(sketch, i, after, isComplete);
    const double beside = std::abs(Cross(GetDirection(before), after));
    if (beside < Tolerances::Rounding) continue;
    sum += GetPriceOfPointing(sketch.Drawn[i].Way, after) - GetPriceOfPointing(sketch.Drawn[i].Way, before);
    if (!sketch.LooksSquare[i]) continue;
    sum += GetPriceToLean(sketch, std::arg(after / before));
    isSquare = false;
  }
  return sum + (isSquare ? 0 : cost::NotSquare * sketch.ShareDrawnFree);
}

// Whether the ends of the way are less than `beside` from being straight above or beside each other.
bool IsStraight(Vector way, Vector axis, double beside = Unmoved) {
  return std::min(std::abs(Dot(axis, way)), std::abs(Cross(axis, way))) < beside;
}

// Whether a wall looks nearly square, or is so short that nobody points out how it runs. Then a wrong length explains
// why it isn't square.
bool IsHardlySlanted(Vector way, Vector axis) {
  constexpr double hardlyAside = 100, littleAside = 250;  // mm
  constexpr Angle nearlySquare = Angle::FromDegrees(12);
  return IsStraight(way, axis, hardlyAside) ||
         (IsStraight(way, axis, littleAside) && OutlineFit::GetSlant(way, axis) < nearlySquare);
}

// What it costs that the missing wall is slanted. Without right angles, it leans like any other.
double GetPriceOfSlant(const Sketch& sketch, Vector missing) {
  if (IsStraight(missing, sketch.Axis)) return 0;
  if (sketch.HasRightAngles) return cost::Slanted + (IsHardlySlanted(missing, sketch.Axis) ? cost::HardlySlanted : 0);
  const double lean = GetPriceToLean(sketch, OutlineFit::GetSlant(missing, sketch.Axis).ToRadians());
  return std::min(cost::Slanted, cost::NotSquare * sketch.ShareDrawnFree + lean);
}

// Whether the wall is needed only because one of the two sides was drawn too short.
bool GoesOn(Vector missing, Vector last, Vector first) {
  return std::ranges::any_of(std::array{last, first}, [&](Vector side) {
    return Dot(side, missing) > 0 && std::abs(Cross(GetDirection(side), missing)) < InLine;
  });
}

// What it costs that a wall is missing between the last side and the first one, whichever way it runs.
double GetPriceOfMissing(Vector missing, Vector last, Vector first) {
  const double price = cost::MissingWall * Settings::MinimumWallLength.ToMM() / std::abs(missing);
  return price * (GoesOn(missing, last, first) ? cost::GoingOn : 1);
}

// How many metres of walls leave their lines if the start of the side `fixed` stays.
double GetMoved(const Sides& drawn, const Sides& closed, size_t fixed) {
  const auto before = OutlineFit::PlaceSides(drawn, 0, 0),
             after = OutlineFit::PlaceSides(closed, fixed, before[fixed].Start);
  double moved = 0;
  for (size_t i = 0; i < drawn.size(); i++)
    if (OutlineFit::LeavesLine(before[i], after[i])) moved += std::abs(drawn[i].Way) / 1000;
  return moved;
}

// Whether the second side runs back over the first one.
bool IsFoldedBack(Vector first, Vector second) {
  return Dot(first, second) < 0 && std::abs(Cross(GetDirection(first), second)) < Unmoved;
}

// Whether all sides can be built, and the missing one runs over no other.
bool IsSound(const Sketch& sketch, Sides closed) {
  const double shortest = ShortestWall.ToMM();
  if (closed.size() > sketch.Drawn.size()) {
    const Vector missing = closed.back().Way;
    closed.pop_back();
    if (std::abs(missing) < shortest || IsFoldedBack(closed.back().Way, missing) ||
        IsFoldedBack(missing, closed.front().Way))
      return false;
  }
  return OutlineFit::RunAsBefore(sketch.Meant, closed, shortest);
}

Explanation Rate(const Sketch& sketch, const Sides& closed) {
  Explanation explanation{.Sides = closed, .Price = GetPriceOfSides(sketch, closed)};
  if (closed.size() > sketch.Drawn.size()) {
    explanation.IsWallMissing = true;
    explanation.IsMissingSlanted = !IsStraight(closed.back().Way, sketch.Axis);
    const Vector missing = closed.back().Way;
    explanation.Price += GetPriceOfMissing(missing, closed[closed.size() - 2].Way, closed.front().Way);
    explanation.Price += GetPriceOfSlant(sketch, missing);
  }
  for (size_t i = 0; i < sketch.Drawn.size(); i++) {
    const Vector before = sketch.Meant[i].Way, after = closed[i].Way;
    explanation.Turns.push_back(std::arg(after / before));
    if (std::abs(std::abs(after) - std::abs(before)) > InLine) explanation.Mistakes++;
    if (std::abs(Cross(GetDirection(before), after)) > InLine) explanation.Mistakes++;
  }
  const Sides drawn = SelectArray(sketch.Drawn, [](const DrawnSide& side) { return OutlineFit::Side{side.Way}; });
  double least = HUGE_VAL;
  for (size_t fixed = 0; fixed < sketch.Drawn.size(); fixed++)
    if (const double moved = GetMoved(drawn, closed, fixed); moved < least) least = moved, explanation.Fixed = fixed;
  explanation.Price += least * cost::Moving;
  return explanation;
}

// What the drawn sides can do.
std::vector<Change> GetChanges(const Sketch& sketch) {
  std::vector<Change> changes;
  for (size_t i = 0; i < sketch.Drawn.size(); i++) {
    changes.push_back({i, Change::Length});
    if (sketch.Drawn[i].IsPointedOut) changes.push_back({i, Change::Direction});
  }
  return changes;
}

bool AreAlike(const Explanation& a, const Explanation& b) {
  return std::ranges::equal(a.Sides, b.Sides, [](const OutlineFit::Side& first, const OutlineFit::Side& second) {
    return std::abs(first.Way - second.Way) < Tolerances::Rounding;
  });
}

// Whether the side that runs from `start` comes so near to `place` that no wall fits between them.
bool IsNear(Vector place, Vector start, Vector way) {
  const double along = std::clamp(Dot(GetDirection(way), place - start), 0.0, std::abs(way));
  return std::abs(start + GetDirection(way) * along - place) < ShortestWall.ToMM();
}

// Whether one of the two sides at the gap ends at the other one, or crosses it.
bool IsBlocked(Vector first, Vector last, Vector gap) {
  const Vector end = -gap, start = end - last;  // of the last side, seen from the start of the first one
  const auto areApart = [](Vector line, Vector a, Vector b) { return Cross(line, a) * Cross(line, b) < 0; };
  const bool cross = areApart(first, start, end) && areApart(last, -start, first - start);
  return cross || IsNear({}, start, last) || IsNear(end, {}, first);
}

}  // namespace

std::vector<Explanation> MeantOutline::Explain(const std::vector<DrawnSide>& drawn, bool beganAtEnd,
                                               bool hasRightAngles) {
  const Sketch sketch = Understand(drawn, beganAtEnd, hasRightAngles);
  const std::vector<Change> changes = GetChanges(sketch);
  std::vector<Explanation> explanations;
  const auto add = [&](const std::vector<Sides>& ways) {
    for (const Sides& closed : ways)
      if (IsSound(sketch, closed)) explanations.push_back(Rate(sketch, closed));
  };
  add(OutlineFit::CloseByTwo(sketch.Meant, changes));

  // A wall is missing. It closes the gap as it is, or straight, and then another side makes up for the rest.
  Sides longer = sketch.Meant;
  const Vector gap = OutlineFit::GetGap(longer);
  longer.push_back({gap});
  add({longer});
  for (const Vector axis : {sketch.Axis, sketch.Axis * Vector(0, 1)}) {
    longer.back().Way = std::copysign(1.0, Dot(axis, gap)) * axis;
    for (const Change& change : changes) add(OutlineFit::CloseBy(longer, {drawn.size(), Change::Length}, change));
  }
  std::ranges::stable_sort(explanations, {}, &Explanation::Price);
  explanations.erase(std::ranges::unique(explanations, AreAlike).begin(), explanations.end());
  return explanations;
}

double MeantOutline::GetPriceToGoOn(const std::vector<DrawnSide>& drawn, bool beganAtEnd) {
  const Sketch sketch = Understand(drawn, beganAtEnd);
  const Vector gap = OutlineFit::GetGap(sketch.Meant);
  Vector gapAsDrawn;  // where no wall fits into it, none follows
  for (const DrawnSide& side : drawn) gapAsDrawn -= side.Way;
  const double least = std::min(std::abs(gap), std::abs(gapAsDrawn));
  const bool isSmall = IsTooShort(Distance::FromMM(float(least)));
  const bool isLastTyped = (beganAtEnd ? drawn.front() : drawn.back()).IsTyped;
  if (!isLastTyped) return isSmall ? HUGE_VAL : 0;  // people see where they let it end
  if (IsBlocked(sketch.Meant.front().Way, sketch.Meant.back().Way, gap)) return cost::Mistyped;
  if (isSmall) return HUGE_VAL;
  return cost::MoreFollow;
}

double MeantOutline::GetPriceOfTwoWalls(const std::vector<DrawnSide>& drawn) {
  const Sketch sketch = Understand(drawn, false);
  const Vector gap = OutlineFit::GetGap(sketch.Meant);
  const Vector along = Dot(sketch.Axis, gap) * sketch.Axis, across = gap - along;
  if (std::min(std::abs(along), std::abs(across)) < Settings::MinimumWallLength.ToMM()) return HUGE_VAL;
  const Vector last = sketch.Meant.back().Way, first = sketch.Meant.front().Way;
  return GetPriceOfMissing(along, last, first) + GetPriceOfMissing(across, last, first) + cost::MoreFollow;
}

bool MeantOutline::CanMissTwoWalls(const std::vector<DrawnSide>& drawn, bool towardsEnd) {
  const Sketch sketch = Understand(drawn, false);
  const Vector last = sketch.Meant.back().Way, first = sketch.Meant.front().Way;
  const Vector from = GetDirection(towardsEnd ? first : last), to = towardsEnd ? last : first;
  // The first one stands square to the side from which it goes on.
  const Vector second = Dot(from, OutlineFit::GetGap(sketch.Meant)) * from;
  return !IsFoldedBack(to, second);
}

}  // namespace tessor
