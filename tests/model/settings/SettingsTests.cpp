/*
 * Checks the global settings that follow the screen's density or the unit system, and that both
 * can be put back without a trace.
 */
#include "model/settings/Settings.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

TEST(Settings, TextsFollowTheScreenDensity) {
  // 25.4 mm / 96 pixels. The text size grows in proportion from 15 at 96 dpi: 40 dpi give 15 * 40
  // / 96 = 6.25, so 6.
  EXPECT_EQ(Settings::ScreenPixelSize.ToMM(), 0.26458332f);
  EXPECT_EQ(Settings::DimensionsTextSize, 15);
  struct {
    float Dpi;
    int TextSize;
  } const cases[] = {{40, 6}, {160, 25}, {320, 50}};
  for (const auto& [dpi, textSize] : cases) {
    const TemporaryDpi density(dpi);
    EXPECT_EQ(Settings::DimensionsTextSize, textSize) << dpi;
  }
  EXPECT_EQ(Settings::ScreenPixelsPerInch, 96);
  EXPECT_EQ(Settings::ScreenPixelSize.ToMM(), 0.26458332f);
}

TEST(Settings, UnitSystemsReplaceEachOther) {
  // Reads the settings anew at each call, so the two results can be compared.
  const auto values = [] {
    return std::tuple(Settings::OutputUnits, Settings::SmallGridLineStep, Settings::DefaultWallHeight,
                      Settings::DefaultWallThickness, Settings::DefaultBlockSize, Settings::DefaultDividerSize);
  };
  const auto initial = values();
  Settings::SetImperialSystem();
  // 96 inches, and 28 inches for the block below.
  EXPECT_EQ(Settings::DefaultWallHeight.ToMM(), 2438.4f);
  EXPECT_EQ(Settings::DefaultBlockSize.Z.ToMM(), 711.2f);
  Settings::SetMetricSystem();
  EXPECT_EQ(values(), initial);
}

}  // namespace
}  // namespace tessor
