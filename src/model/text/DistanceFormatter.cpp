/*
 * Turns a length or an area into display text. The functions for the current units read the output
 * setting on each call and hand over to a metric or an imperial formatter. Metric numbers and all
 * areas are rounded and then joined with a translated unit name by Write, while inches become
 * whole numbers and fractions in WriteInches.
 */
#include "model/text/DistanceFormatter.h"

#include <cmath>
#include <cstdlib>
#include <numeric>

#include "math/numbers/MathF.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "utility/NumberText.h"

namespace tessor::DistanceFormatter {
namespace {

const Distance Millimetre = Distance::FromMM(1);

bool IsImperial() { return Settings::OutputUnits == Settings::Units::Imperial; }

std::string Write(float number, std::string_view unitKey, bool withUnit) {
  const std::string text = NumberText::General(number);
  return withUnit ? text + " " + Localization::Get(unitKey) : text;
}

// Formats whole inches and a reduced fraction of 32nds. A fraction that rounds to 32/32 is carried into the inches.
std::string WriteInches(float inches) {
  // Rounding to two decimals before the cut lifts 5.996 to 6, which leaves no 32nds. 5.99 is cut
  // to 5 and leaves 31.68, which rounds to 32 and needs the carry.
  int whole = int(MathF::Round(inches, 2));
  // Captures by reference, so the call after the carry counts from the raised inches: 5.99 gives
  // 32 against 5, then 0 against 6.
  const auto count32nds = [&] { return int(std::nearbyint(double(inches - float(whole)) * 32)); };
  if (count32nds() == 32) ++whole;
  const int fraction = std::abs(count32nds());
  if (fraction == 0) return std::to_string(whole);
  // 48.5 leaves 16 of 32; divided by 16 that is 1/2, and the text becomes 48 1/2.
  const int divisor = std::gcd(fraction, 32);
  const std::string text = std::to_string(fraction / divisor) + "/" + std::to_string(32 / divisor);
  return whole == 0 ? text : std::to_string(whole) + " " + text;
}

}  // namespace

std::string GetCurrentUnitsDimensionString(Distance length, bool withUnit) {
  return IsImperial() ? GetInchesString(length) : GetCMString(length, withUnit);
}

std::string GetCurrentSmallUnitsDimensionString(Distance length, bool withUnit) {
  return IsImperial() ? GetInchesString(length) : GetMMString(length, withUnit);
}

std::string GetCurrentUnitsAreaString(Distance area, bool withUnit) {
  return IsImperial() ? GetSquareFootString(area, withUnit) : GetSquareMetersString(area, withUnit);
}

std::string GetCMString(Distance length, bool withUnit) {
  return Write(length.Round(Millimetre).ToCM(), "CORE_DIMENSIONS_UNITS_CM", withUnit);
}

std::string GetMMString(Distance length, bool withUnit) {
  return Write(MathF::Round(length.ToMM(), 2), "CORE_DIMENSIONS_UNITS_MM", withUnit);
}

std::string GetInchesString(Distance length) {
  // The sign is taken off first and put back afterwards, so the fraction is worked out for
  // positive lengths only. A length of -0.2 mm rounds to 0 and gets no minus.
  const std::string text = WriteInches(length.Abs().ToMM() * 0.0393701f);
  return (length < Distance::Zero && text != "0" ? "-" : "") + text + '"';
}

std::string GetSquareMetersString(Distance area, bool withUnit) {
  return Write(MathF::Round(area.Round(Millimetre).ToSquareM(), 2), "CORE_AREA_UNITS_M", withUnit);
}

std::string GetSquareFootString(Distance area, bool withUnit) {
  return Write(MathF::Round(area.Round(Millimetre).ToSquareFoot(), 2), "CORE_AREA_UNITS_FEET", withUnit);
}

}  // namespace tessor::DistanceFormatter
