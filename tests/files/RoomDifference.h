#pragma once
#include <cmath>
#include <cstdlib>
#include <string>

namespace tessor {

// Where the texts of two rooms differ by more than the rounding of outlines that were cut anew; empty: nowhere.
inline std::string FindDifference(const std::string& a, const std::string& b) {
  constexpr double Tolerance = 0.1;  // mm
  const char *atA = a.c_str(), *atB = b.c_str();
  while (*atA && *atB) {
    char *endA, *endB;
    const double numberA = std::strtod(atA, &endA), numberB = std::strtod(atB, &endB);
    const bool areNumbers = endA != atA && endB != atB;
    if (areNumbers ? std::abs(numberA - numberB) > Tolerance : *atA != *atB) break;
    atA = areNumbers ? endA : atA + 1;
    atB = areNumbers ? endB : atB + 1;
  }
  const auto excerpt = [](const std::string& text, const char* at) {
    const size_t start = at - text.c_str();
    return text.substr(start < 60 ? 0 : start - 60, 90);
  };
  return !*atA && !*atB ? "" : excerpt(a, atA) + "\ninstead of\n" + excerpt(b, atB);
}

}  // namespace tessor
