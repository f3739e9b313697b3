#include "model/settings/SizeRounding.h"

#include <cmath>

#include "model/settings/Settings.h"

namespace tessor {

Distance RoundSize(Distance size) {
  const Distance metric = size.Round(Distance::FromMM(1));
  if (Settings::OutputUnits != Settings::Units::Imperial) return metric;
  const Distance imperial = Distance::FromInches(std::nearbyint(size / Distance::FromInches(1) * 32) / 32);
  return (imperial - size).Abs() < (metric - size).Abs() ? imperial : metric;
}

Distance3 RoundSize(Distance3 size) { return {RoundSize(size.X), RoundSize(size.Y), RoundSize(size.Z)}; }

}  // namespace tessor
