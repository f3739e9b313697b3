/*
 * Checks how numbers are written as text and read back, independent of how people type decimal and
 * group separators. General rounds to seven digits for floats, Fixed keeps a given number of
 * decimals, and Shortest writes just enough digits to restore the value.
 */
#include "utility/NumberText.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>
#include <random>

namespace tessor {
namespace {

TEST(NumberText, WritesTheFormsOfStoredFiles) {
  EXPECT_EQ(NumberText::General(1234.5f), "1234.5");
  EXPECT_EQ(NumberText::General(3.1415927f), "3.141593");
  EXPECT_EQ(NumberText::General(0.00001), "1E-05");
  EXPECT_EQ(NumberText::General(0.0001), "0.0001");
  EXPECT_EQ(NumberText::General(12345678), "1.234568E+07");
  EXPECT_EQ(NumberText::General(-0.0), "0");
  EXPECT_EQ(NumberText::General(std::nan("")), "NaN");
  EXPECT_EQ(NumberText::Fixed(2.5, 2), "2.50");
  // A value that rounds to zero loses its minus sign.
  EXPECT_EQ(NumberText::Fixed(-0.001, 2), "0.00");
  EXPECT_EQ(NumberText::Shortest(0.1f), "0.1");
  EXPECT_EQ(NumberText::Shortest(100000.0), "100000");
  EXPECT_EQ(NumberText::Shortest(1e20), "1E+20");
  // The largest double has 309 digits before the point. With the sign, the point and 100 decimals
  // that makes 411.
  EXPECT_EQ(NumberText::Fixed(-std::numeric_limits<double>::max(), 100).size(), 411u);
}

TEST(NumberText, TheShortestFormReadsBackAsTheSameValue) {
  // The fixed seed makes a failure repeatable.
  std::mt19937 random(1);
  for (int i = 0; i < 20000; i++) {
    uint32_t bits = random();
    float value;
    std::memcpy(&value, &bits, 4);
    if (!std::isfinite(value)) continue;
    ASSERT_EQ(NumberText::ReadFloat(NumberText::Shortest(value)), value) << value;
    // The product stays below 2^64 and the exponent between -500 and 399, so the value cannot
    // overflow.
    double wide = std::ldexp(double(random()) * random(), int(random() % 900) - 500);
    ASSERT_EQ(NumberText::ReadDouble(NumberText::Shortest(wide)), wide) << wide;
  }
}

TEST(NumberText, ReadsWhatPeopleAndFilesWrite) {
  // A single comma is a decimal separator, unless a point follows it; several commas separate
  // groups. Too small a number becomes zero, but too large a one is refused.
  const std::pair<const char*, std::optional<float>> cases[] = {
      {" +12.5 ", 12.5f},     {"-1e-05", -1e-5f}, {"1E+07", 1e7f},    {"22,5", 22.5f}, {"1,234.5", 1234.5f},
      {"1,234,567", 1234567}, {".5", 0.5f},       {"1e-60", 0.0f},    {"", {}},        {"  ", {}},
      {"12 mm", {}},          {"1.5,2", {}},      {"1.2.3", {}},      {"nan", {}},     {"Infinity", {}},
      {"1e60", {}},           {"+-1", {}},        {"1,5e3", 1500.0f}, {"--1", {}},     {"0x10", {}},
  };
  for (auto& [text, value] : cases) EXPECT_EQ(NumberText::ReadFloat(text), value) << text;
  EXPECT_EQ(NumberText::ReadInt(" +42"), 42);
  EXPECT_EQ(NumberText::ReadInt("4.2"), std::nullopt);
  EXPECT_EQ(NumberText::ReadInt("99999999999"), std::nullopt);
}

}  // namespace
}  // namespace tessor
