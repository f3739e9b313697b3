#include "commands/walls/EnteredSizes.h"

#include <algorithm>

#include "commands/walls/GivingWay.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

constexpr Distance Negligible = Distance::FromMM(5);

// Lists changes such as "302 cm became 300 cm", each only once. As a whole they are `sentence`.
class ChangeList {
 public:
  void Add(Distance entered, Distance present) {
    const auto text = [](Distance size) { return DistanceFormatter::GetCurrentUnitsDimensionString(size, true); };
    std::string change = Localization::Format("CORE_MESSAGEBOX_LENGTH_CHANGE", {text(entered), text(present)});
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

// Whether the lengths of the closed room were measured, all but one at most. A wall that was only clicked there is as
// long as the others say, so its length is as good as theirs. Whoever clicks more walls is planning.
bool IsMeasured(const Room& room) {
  const auto isTyped = [](const Ref<Wall>& wall) { return GivingWay::GetMeasure(*wall).IsTyped; };
  return std::ranges::count_if(room.Walls, isTyped) + 1 >= std::ssize(room.Walls);
}

}  // namespace

void EnteredSizes::NoteLength(Ref<Wall> wall, Distance length) {
  std::erase_if(_lengths, [&](const Entry& entry) { return entry.Wall == wall; });
  _lengths.push_back({std::move(wall), length, length});
}

void EnteredSizes::NoteAll(const Room& room) {
  const bool isClosed = RoomExtensions::IsClosed(room), isMeasured = isClosed && IsMeasured(room);
  for (const Ref<Wall>& wall : room.Walls) {
    _thicknesses.push_back({wall, wall->Thickness, wall->Thickness});
    for (const Ref<Aperture>& opening : BindingExtensions::GetBoundChildren<Aperture>(*wall, room)) {
      const Distance width = std::min(opening->FullSize.X, WallExtensions::Length(*wall));
      _openings.push_back({wall, width, width});
    }
    const WallMeasure measure = GivingWay::GetMeasure(*wall);
    const bool isRight = measure.Present.EpsilonEquals(measure.Length, Negligible);
    const bool counts = (measure.IsTyped || isMeasured) && (!isClosed || measure.IsCorrected || isRight);
    if (!counts) continue;
    NoteLength(wall, measure.Length);
    _lengths.back().Expected = measure.Present;
  }
}

void EnteredSizes::NoteCorrection(const Room& room, const Ref<Wall>& wall, Distance length) {
  NoteAll(room);
  if (RoomExtensions::IsClosed(room))
    for (Entry& entry : _lengths)
      if (!GivingWay::GetMeasure(*entry.Wall).IsCorrected &&
          entry.Expected.EpsilonEquals(WallExtensions::Length(*wall), Negligible))
        entry.Expected = length;
  NoteLength(wall, length);
}

std::string EnteredSizes::DescribeChanges() const {
  ChangeList lengths, thicknesses, openings;
  for (const auto& [wall, entered, expected] : _lengths)
    if (const Distance length = WallExtensions::Length(*wall);
        !length.EpsilonEquals(entered, Negligible) && !length.EpsilonEquals(expected, Negligible))
      lengths.Add(entered, length);
  for (const auto& [wall, entered, expected] : _thicknesses)
    if (wall->Thickness < entered) thicknesses.Add(entered, wall->Thickness);
  for (const auto& [wall, entered, expected] : _openings)
    if (const Distance length = WallExtensions::Length(*wall); length < entered - Negligible)
      openings.Add(entered, length);
  std::string text;
  for (const std::string& sentence : {lengths.Describe("CORE_MESSAGEBOX_LENGTHS_DONT_CLOSE_TEXT"),
                                      thicknesses.Describe("CORE_MESSAGEBOX_WALLS_OVERLAP_TEXT"),
                                      openings.Describe("CORE_MESSAGEBOX_OPENINGS_TOO_WIDE_TEXT")})
    text += (text.empty() || sentence.empty() ? "" : " ") + sentence;
  return text;
}

}  // namespace tessor
