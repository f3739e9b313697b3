/*
 * Drops the dimension lines that are too short, or lets their longer neighbours take them in. Both
 * ways use the same strict limit, so a line of exactly the minimum length is kept. Joining works
 * on a chain of lines that all run the same way, each starting where another ends.
 */
#include "views/dimensions/ParameterModifiers.h"

#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"

namespace tessor {
namespace {

bool IsShort(const DimensionParameters& line) {
  return line.Point1.DistanceTo(line.Point2) < Settings::MinimumDimensionSize;
}

// The order matters: the end of `first` must meet the start of `second`. The tolerance absorbs
// rounding in the coordinates.
bool Continues(const DimensionParameters& first, const DimensionParameters& second) {
  return first.Point2.ToMM().EpsilonEquals(second.Point1.ToMM(), 1e-4f);
}

// Stretches a dimension line to run from `from` to `to`, so that it takes in a short neighbour. The result isn't
// editable, since it spans two measurements.
DimensionParameters Stretch(DimensionParameters line, Distance2 from, Distance2 to) {
  // The line passed in is the short one, so whatever isn't overwritten here comes from it and not
  // from its neighbour.
  line.Text = DistanceFormatter::GetCurrentUnitsDimensionString(from.DistanceTo(to), false);
  line.Point1 = from;
  line.Point2 = to;
  line.OnEdited = false;
  line.ThisEditType = {};
  line.DimensionEditDirection = {};
  return line;
}

}  // namespace

std::vector<DimensionParameters> LengthParameterModifier::ProcessDimensionParameters(
    std::vector<DimensionParameters> lines) {
  std::erase_if(lines, IsShort);
  return lines;
}

std::vector<DimensionParameters> JoinParameterModifier::JoinShortDimensions(
    const std::vector<DimensionParameters>& lines) {
  std::vector<DimensionParameters> kept = LengthParameterModifier::ProcessDimensionParameters(lines), joined;
  for (const DimensionParameters& line : lines) {
    if (!IsShort(line)) continue;
    for (const DimensionParameters& other : kept) {
      if (Continues(other, line)) joined.push_back(Stretch(line, other.Point1, line.Point2));
      if (Continues(line, other)) joined.push_back(Stretch(line, line.Point1, other.Point2));
    }
    // The neighbours are replaced by their stretched copies. They can go only now, as the loop
    // above still walks through `kept`.
    std::erase_if(kept, [&](const auto& other) { return Continues(other, line) || Continues(line, other); });
  }
  kept.insert(kept.end(), joined.begin(), joined.end());
  return kept;
}

std::optional<DimensionParameters> LengthParameterModifier::ProcessDimensionParameter(const DimensionParameters& line) {
  return IsShort(line) ? std::nullopt : std::optional(line);
}

}  // namespace tessor
