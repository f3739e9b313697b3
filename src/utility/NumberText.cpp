#include "utility/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "utility/Text.h"

namespace tessor::NumberText {
namespace {

std::string NonFinite(double value) { return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity"; }

// Exponents are written in upper case, and a value that rounds to zero has no sign.
std::string Tidy(std::string text) {
  std::replace(text.begin(), text.end(), 'e', 'E');
  if (text[0] == '-' && text.find_first_of("123456789") == std::string::npos) text.erase(0, 1);
  return text;
}

template <class... Format>
std::string Write(Format... format) {
  char buffer[512];  // the longest finite double has 309 digits before the point
  auto end = std::to_chars(buffer, buffer + sizeof buffer, format...).ptr;
  return Tidy({buffer, end});
}

template <class T>
std::string WriteShortest(T value) {
  if (!std::isfinite(value)) return NonFinite(value);
  T size = std::fabs(value);
  bool plain = value == 0 || (size >= T(1e-4) && size < T(1e15));
  return Write(value, plain ? std::chars_format::fixed : std::chars_format::scientific);
}

bool SkipPlus(std::string_view& text) {
  if (!text.starts_with('+')) return true;
  text.remove_prefix(1);
  return !text.starts_with('-');
}

// Turns a decimal comma into "." and removes commas that group thousands. Returns an empty text for a comma after the
// decimal point or in the exponent.
std::string WithoutCommas(std::string_view text) {
  std::string result(text);
  size_t point = text.find('.');
  if (point == std::string_view::npos && std::count(text.begin(), text.end(), ',') == 1) {
    std::replace(result.begin(), result.end(), ',', '.');
    return result;
  }
  if (text.find(',', std::min(point, text.find_first_of("eE"))) != std::string_view::npos) return {};
  std::erase(result, ',');
  return result;
}

template <class T>
std::optional<T> Read(std::string_view text) {
  text = Trim(text);
  if (!SkipPlus(text)) return {};
  std::string number = WithoutCommas(text);
  const char* end = number.data() + number.size();
  T value{};
  auto [stop, error] = std::from_chars(number.data(), end, value);
  if (stop != end || number.empty()) return {};
  if (error == std::errc::result_out_of_range) {  // too large to hold, or so small that it is zero
    if constexpr (std::is_same_v<T, float>) {
      auto wide = Read<double>(number);
      if (wide && std::fabs(*wide) < 1) return 0.0f;
    }
    return {};
  }
  if (error != std::errc() || !std::isfinite(value)) return {};
  return value;
}

}  // namespace

std::string Shortest(float value) { return WriteShortest(value); }
std::string Shortest(double value) { return WriteShortest(value); }

std::string General(double value, int significantDigits) {
  if (!std::isfinite(value)) return NonFinite(value);
  return Write(value, std::chars_format::general, significantDigits);
}

std::string Fixed(double value, int decimals) {
  if (!std::isfinite(value)) return NonFinite(value);
  return Write(value, std::chars_format::fixed, decimals);
}

std::optional<float> ReadFloat(std::string_view text) { return Read<float>(text); }
std::optional<double> ReadDouble(std::string_view text) { return Read<double>(text); }

std::optional<int> ReadInt(std::string_view text) {
  text = Trim(text);
  if (!SkipPlus(text)) return {};
  int value = 0;
  auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || stop != text.data() + text.size()) return {};
  return value;
}

}  // namespace tessor::NumberText
