/*
 * Turns typed text into a length. TryParse first decides whether the text is in inches; if so, the
 * inch parser handles whole numbers and fractions, otherwise the text is split into a number and a
 * metric unit name. The output setting and the current language both affect the outcome, so the
 * same text can give different lengths. Both paths end in Limit, and unreadable text gives an
 * empty result that only Parse turns into an error.
 */
#include "model/text/DistanceParser.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor::DistanceParser {
namespace {

constexpr std::string_view Digits = "0123456789.,", Blanks = " \t\r\n";

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Cuts one name from the end, and the comparison is case-sensitive. A blank before the name stays,
// so "5 in" becomes "5 " and the caller has to trim.
std::string_view WithoutNameOfInches(std::string_view text) {
  for (const std::string_view name : {"inches", "inch", "in", "Zoll"})
    if (text.ends_with(name)) return text.substr(0, text.size() - name.size());
  return text;
}

// A quote character, a slash or a name of inches decides at once, whatever the setting. Otherwise
// text counts as inches only in imperial mode and without a metric unit: there "25" is inches, but
// "25 cm" is metric.
bool IsInInches(std::string_view text) {
  if (text.find_first_of("\"/") != text.npos || WithoutNameOfInches(text) != text) return true;
  constexpr std::array MetricUnits{"CORE_DIMENSIONS_UNITS_MM", "CORE_DIMENSIONS_UNITS_CM", "CORE_DIMENSIONS_UNITS_M"};
  return Settings::OutputUnits == Settings::Units::Imperial &&
         std::ranges::none_of(MetricUnits, [&](const char* unit) { return Contains(text, Localization::Get(unit)); });
}

std::optional<Distance> WithUnit(float number, std::string_view unit) {
  const std::string centimetres = Localization::Get("CORE_DIMENSIONS_UNITS_CM");
  // The unit must match as a whole, which is why "8 ft" gives no length in metric mode.
  if (unit.empty() || unit == centimetres) return Distance::FromCM(number);
  if (unit == Localization::Get("CORE_DIMENSIONS_UNITS_MM")) return Distance::FromMM(number);
  if (unit == Localization::Get("CORE_DIMENSIONS_UNITS_M")) return Distance::FromM(number);
  return {};
}

// The search starts at the second character, so a slash counts only with something before it.
bool IsFraction(std::string_view text) { return text.find('/', 1) != text.npos; }

// Expects text that passed IsFraction, so the slash is there.
std::optional<float> ReadFraction(std::string_view text) {
  const std::size_t slash = text.find('/', 1);
  const auto numerator = NumberText::ReadFloat(text.substr(0, slash));
  const auto denominator = NumberText::ReadFloat(text.substr(slash + 1));
  if (!numerator || !denominator) return {};
  return *numerator / *denominator;
}

std::optional<float> ReadInches(std::string_view text) {
  const std::size_t blank = text.find_first_of(Blanks);
  // Without a blank the text is one number or one fraction. With a blank it must be a whole number
  // and a fraction, so "5 3" is refused.
  if (blank == text.npos) return IsFraction(text) ? ReadFraction(text) : NumberText::ReadFloat(text);

  const auto whole = NumberText::ReadFloat(text.substr(0, blank));
  const std::string_view rest = Trim(text.substr(blank));
  const auto fraction = IsFraction(rest) ? ReadFraction(rest) : std::nullopt;
  if (!whole || !fraction) return {};
  return *whole + std::copysign(*fraction, *whole);  // "-13 1/2" is minus thirteen and a half
}

}  // namespace

Distance Limit(Distance length) {
  return std::clamp(length, -Settings::DistanceMaximumValue, Settings::DistanceMaximumValue);
}

std::optional<Distance> TryParse(std::string_view text) {
  text = Trim(text);
  if (text.empty()) return {};
  if (IsInInches(text)) return TryParseFromInchesString(text);
  const std::size_t sign = text.starts_with('-') ? 1 : 0;
  // The sign is skipped in the search, and without a unit the end is that of the text. "-25 mm"
  // splits after three characters into -25 and "mm".
  const std::size_t end = std::min(text.find_first_not_of(Digits, sign), text.size());
  const auto number = NumberText::ReadFloat(text.substr(0, end));
  if (!number) return {};
  const auto length = WithUnit(*number, Trim(text.substr(end)));
  if (!length) return {};
  return Limit(*length);
}

Distance Parse(std::string_view text) {
  if (const auto length = TryParse(text)) return *length;
  throw ArgumentError("Distance parse failed for string: " + std::string(text));
}

std::optional<Distance> TryParseFromInchesString(std::string_view text) {
  // The name goes first, then quotes become blanks, then the ends are trimmed again, since a
  // closing quote leaves a blank there.
  std::string figures(WithoutNameOfInches(Trim(text)));
  std::ranges::replace(figures, '"', ' ');  // people write 5" 1/2 as well as 5 1/2"
  const auto inches = ReadInches(Trim(figures));
  // Must come before Limit: NaN is neither below nor above a bound, so clamping wouldn't catch it.
  if (!inches || std::isnan(*inches)) return {};  // 0/0 is no number
  return Limit(Distance::FromInches(*inches));
}

}  // namespace tessor::DistanceParser
