#pragma once
#include <optional>
#include <string>
#include <string_view>

// Numbers as text, the same in every locale: "." is the decimal mark, an exponent reads "1E-05".
namespace tessor::NumberText {

// The shortest text that reads back as the same value.
std::string Shortest(float value);
std::string Shortest(double value);

// The number with at most significantDigits digits and without trailing zeros: 1234.5, 0.3333333, 1E+07.
std::string General(double value, int significantDigits = 7);

// The number with exactly `decimals` decimals: 2.50.
std::string Fixed(double value, int decimals);

// Read a whole text as one finite number, or nothing if it isn't one. White space around it is allowed, and so are a
// sign, an exponent and "," between groups of digits. A single "," without a point is a decimal mark: many people
// type 22,5.
std::optional<float> ReadFloat(std::string_view text);
std::optional<double> ReadDouble(std::string_view text);

// A whole number, with white space and a sign allowed.
std::optional<int> ReadInt(std::string_view text);

}  // namespace tessor::NumberText
