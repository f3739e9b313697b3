/*
 * Keeps the length typed for each wall and words a message about the walls that are no longer that
 * long.
 */
#include "views/plan/floor/tools/EnteredLengths.h"

#include "model/derived/WallExtensions.h"
#include "model/text/DistanceFormatter.h"
#include "model/text/Localization.h"

namespace tessor {

void EnteredLengths::Note(Ref<Wall> wall, Distance length) {
  // A wall has one entry at most, so a newer length replaces the older one and is named last.
  std::erase_if(_lengths, [&](const Entry& entry) { return entry.Wall == wall; });
  _lengths.push_back({std::move(wall), length});
}

std::string EnteredLengths::DescribeChanges() const {
  // A wall entered as 3000 mm that is now 3004 isn't mentioned; one that is now 3020 is.
  constexpr Distance negligible = Distance::FromMM(5);
  const auto text = [](Distance length) { return DistanceFormatter::GetCurrentUnitsDimensionString(length, false); };
  std::string changes;
  for (const auto& [wall, entered] : _lengths) {
    const Distance length = WallExtensions::Length(*wall);
    if (length.EpsilonEquals(entered, negligible)) continue;
    if (!changes.empty()) changes += ", ";
    changes += Localization::Format("CORE_MESSAGEBOX_LENGTH_CHANGE", {text(entered), text(length)});
  }
  return changes.empty() ? changes : Localization::Format("CORE_MESSAGEBOX_LENGTHS_DONT_CLOSE_TEXT", {changes});
}

}  // namespace tessor
