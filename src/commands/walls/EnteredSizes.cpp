#include "commands/walls/EnteredSizes.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "commands/walls/GivingWay.h"
#include "commands/walls/MeantOutline.h"
#include "commands/walls/OpenEnds.h"
#include "commands/walls/OutlineFit.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/Localization.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

constexpr Distance Negligible = Distance::FromMM(5);
constexpr Distance Slight = Distance::FromMM(30);        // for a length that has given way before, which was told then
constexpr Distance VisiblyAside = Distance::FromMM(20);  // for the end of a wall

std::string ToText(Distance size) { return DistanceFormatter::GetCurrentUnitsDimensionString(size, true); }

// Lists changes such as "302 cm became 300 cm", each only once. As a whole they are `sentence`.
class ChangeList {
 public:
  void Add(Distance entered, Distance present, const char* form = "CORE_MESSAGEBOX_LENGTH_CHANGE") {
    std::string change = Localization::Format(form, {ToText(entered), ToText(present)});
    if (std::ranges::count(_changes, change) == 0) _changes.push_back(std::move(change));
  }
  std::string Describe(const char* sentence) const {
    std::string list;
    for (const std::string& change : _changes) list += (list.empty() ? "" : ", ") + change;
    return list.empty() ? list : Localization::Format(sentence, {list});
  }

 private:
  std::vector<std::string> _changes;
};

// By how much each of the walls isn't square to most of them.
std::vector<Angle> GetSlants(const std::vector<Ref<Wall>>& walls) {
  const OutlineFit::Sides sides = GivingWay::GetSides(walls);
  if (sides.empty()) return {};
  const OutlineFit::Vector main = OutlineFit::GetMainDirection(sides);
  return SelectArray(sides, [&](const OutlineFit::Side& side) { return OutlineFit::GetSlant(side.Way, main); });
}

// How slanted people expect each wall of the room to be at most. In a closed room they see how it runs, and still know
// it after a wall was removed. While it is open, one that is hardly slanted counts as square. But a wall that was drawn
// slanted may run as it has to, and so may the only one that was drawn without right angles, and all walls while
// several were only clicked.
std::vector<Angle> GetExpectedSlants(const Room& room) {
  const auto isFree = [](const Ref<Wall>& wall) { return GivingWay::GetMeasure(*wall).MayTurn; };
  const auto isTyped = [](const Ref<Wall>& wall) { return GivingWay::GetMeasure(*wall).IsTyped; };
  const bool isOneFree = std::ranges::count_if(room.Walls, isFree) == 1;
  const bool wasClosed =
      RoomExtensions::IsClosed(room) ||
      std::ranges::any_of(GetOpenEnds(room), [](const Ref<WallKnot1>& end) { return end->OpenedAt.has_value(); });
  const bool isSketch = std::ranges::count_if(room.Walls, isTyped) + 1 < std::ssize(room.Walls);
  std::vector<Angle> slants = GetSlants(room.Walls);
  for (size_t i = 0; i < slants.size(); i++) {
    if (isSketch || slants[i] >= MeantOutline::LargestMiss || (isOneFree && isFree(room.Walls[i])))
      slants[i] = Angle::FromDegrees(90);
    else if (!wasClosed)
      slants[i] = {};
  }
  return slants;
}

// The only wall whose length nobody has typed; null if there are several.
Ref<Wall> FindUntypedWall(const Room& room) {
  std::vector<Ref<Wall>> walls = room.Walls;
  std::erase_if(walls, [](const Ref<Wall>& wall) { return GivingWay::GetMeasure(*wall).IsTyped; });
  return walls.size() == 1 ? walls.front() : nullptr;
}

// Whether the wall was taken out of the outline, whose other walls meet without it.
bool IsGone(const Wall& wall) {
  const Ref<Wall> previous = WallExtensions::PreviousWall(wall);
  return previous && WallExtensions::NextWall(*previous).get() != &wall;
}

}  // namespace

void EnteredSizes::NoteLength(Ref<Wall> wall, Distance length) {
  std::erase_if(_lengths, [&](const Entry& entry) { return entry.Wall == wall; });
  _lengths.push_back({std::move(wall), length, length, Negligible});
}

void EnteredSizes::NoteAll(const Room& room) {
  const bool isClosed = RoomExtensions::IsClosed(room);
  _walls = room.Walls;
  _expectedSlants = GetExpectedSlants(room);
  for (const Ref<Wall>& wall : room.Walls) {
    _thicknesses.push_back({wall, wall->Thickness, wall->Thickness});
    for (const Ref<Aperture>& opening : BindingExtensions::GetBoundChildren<Aperture>(*wall, room)) {
      const Distance width = std::min(opening->FullSize.X, WallExtensions::Length(*wall));
      _openings.push_back({wall, width, width});
    }
    const WallMeasure measure = GivingWay::GetMeasure(*wall);
    const bool isRight = measure.Present.EpsilonEquals(measure.Length, Negligible);
    if (!measure.IsTyped) continue;
    NoteLength(wall, measure.Length);
    _lengths.back().Expected = measure.Present;
    if (isClosed && !measure.IsCorrected && !isRight) _lengths.back().Tolerance = Slight;
  }
}

void EnteredSizes::NoteCorrection(const Room& room, const Ref<Wall>& wall, Distance length) {
  NoteAll(room);
  const bool isClosed = RoomExtensions::IsClosed(room);
  if (!isClosed) _expectedSlants = GetSlants(room.Walls);  // nothing has to give way yet, so all run as people see them
  if (const Ref<Wall> untyped = isClosed ? FindUntypedWall(room) : nullptr; untyped && untyped != wall) {
    const Distance present = WallExtensions::Length(*untyped), correction = length - WallExtensions::Length(*wall);
    const Distance drawn = GivingWay::GetMeasure(*untyped).Length;
    _lengths.push_back({untyped, drawn, present, std::min(present / 2, correction.Abs() + Negligible), false});
  }
  // Who types the length again that the others had changed doesn't expect them to change in turn.
  if (isClosed && !GivingWay::GetMeasure(*wall).Length.EpsilonEquals(length, Negligible))
    for (Entry& entry : _lengths)
      if (!GivingWay::GetMeasure(*entry.Wall).IsCorrected &&
          entry.Expected.EpsilonEquals(WallExtensions::Length(*wall), Negligible))
        (entry.IsTyped ? entry.Expected : entry.Size) = length;
  NoteLength(wall, length);
}

std::string EnteredSizes::DescribeChanges(bool hasRightAngles) const {
  ChangeList lengths, others, thicknesses, openings, leaning;
  for (const auto& [wall, entered, expected, tolerance, isTyped] : _lengths) {
    const Distance length = WallExtensions::Length(*wall);
    if (IsGone(*wall)) {
      if (isTyped) others.Add(entered, {}, "CORE_MESSAGEBOX_WALL_GONE");
    } else if (!length.EpsilonEquals(entered, Negligible) && !length.EpsilonEquals(expected, tolerance)) {
      isTyped ? lengths.Add(entered, length) : others.Add(expected, length);
    }
  }
  for (const Entry& entry : _thicknesses)
    if (entry.Wall->Thickness < entry.Size) thicknesses.Add(entry.Size, entry.Wall->Thickness);
  for (const Entry& entry : _openings)
    if (const Distance length = WallExtensions::Length(*entry.Wall); length < entry.Size - Negligible)
      openings.Add(entry.Size, length);
  const std::vector<Angle> slants = GetSlants(_walls);
  for (size_t i = 0; i < slants.size(); i++) {
    const Distance length = WallExtensions::Length(*_walls[i]);
    const auto getAside = [&](Angle slant) { return length * std::sin(slant.ToRadians()); };
    if (getAside(slants[i]) - getAside(_expectedSlants[i]) > VisiblyAside)
      leaning.Add(length, getAside(slants[i]), "CORE_MESSAGEBOX_WALL_LEANS");
  }
  std::vector<std::string> sentences{lengths.Describe("CORE_MESSAGEBOX_LENGTHS_DONT_CLOSE_TEXT")};
  if (!sentences.front().empty() && hasRightAngles)
    sentences.push_back(Localization::Get("CORE_MESSAGEBOX_LENGTHS_DONT_CLOSE_ADVICE"));
  sentences.push_back(others.Describe("CORE_MESSAGEBOX_OTHER_WALLS_CHANGED_TEXT"));
  sentences.push_back(leaning.Describe("CORE_MESSAGEBOX_WALLS_LEAN_TEXT"));
  sentences.push_back(thicknesses.Describe("CORE_MESSAGEBOX_WALLS_OVERLAP_TEXT"));
  sentences.push_back(openings.Describe("CORE_MESSAGEBOX_OPENINGS_TOO_WIDE_TEXT"));
  std::string text;
  for (const std::string& sentence : sentences) text += (text.empty() || sentence.empty() ? "" : " ") + sentence;
  return text;
}

}  // namespace tessor
