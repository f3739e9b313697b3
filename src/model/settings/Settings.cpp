#include "model/settings/Settings.h"

#include "model/settings/UnitPreset.h"

namespace tessor {
namespace {

void Use(Settings::Units units) {
  const UnitPreset preset = UnitPreset::Of(units);
  Settings::OutputUnits = units;
  Settings::SmallGridLineStep = preset.GridStep;
  Settings::DefaultWallHeight = preset.WallHeight;
  Settings::DefaultWallThickness = preset.WallThickness;
  Settings::DefaultBlockSize = preset.BlockSize;
  Settings::DefaultDividerSize = preset.DividerSize;
}

}  // namespace

void Settings::SetDpi(float dpi) {
  ScreenPixelsPerInch = dpi;
  ScreenPixelsPerCm = dpi / 2.54f;
  ScreenPixelSize = Distance::FromMM(10) / ScreenPixelsPerCm;
  ScaleTexts(dpi / 96);
}

void Settings::ScaleTexts(float scale) {
  TextScale = scale;
  constexpr int TextSize = 15;  // at a scale of 1
  DimensionsTextSize = AreaDimensionTextSize = CoordinateSpaceAxisTextSize = int(scale * TextSize);
}

void Settings::SetMetricSystem() { Use(Units::Metric); }
void Settings::SetImperialSystem() { Use(Units::Imperial); }

void Settings::SetHandheld() {
  MinimumScale = 0.007f;
  GizmoSideLength = Distance::FromMM(8);
  WallKnotSideSize = Distance::FromMM(3);
  RotationGizmoOffset = Distance::FromMM(20);
  WallKnotAttachEpsilon = Distance::FromMM(50);
  RulerMarkerSideLength = Distance::FromMM(8);
  RegionOffsetPenWidth = 2.5f;
  RegionOffsetGizmoRadius = Distance::FromMM(3.5f);
  WallKnotGizmoFillColor = Colors::WithAlpha(Colors::Blue, 0.5f);
  WallKnotGizmoStrokeThickness = 2;
  AdditionalDimensionHitboxScale = 1.5f;
  NavigationViewDefaultCameraLocationMarkerRadius = Distance::FromMM(1);
  NavigationViewDefaultFOVIndicatorSize = Distance::FromMM(7.5f);
  IsHandHeldDevice = true;
  ManipulatorArrowSize = {150, 150, 1500, 3};
  SetHandledTolerance();
}

void Settings::SetHandledTolerance() {
  SocketAttachEpsilon = Distance::FromMM(20);
  WallPickTolerance = Distance::FromMM(5);
  WallKnotPickTolerance = Distance::FromMM(2);
  BlockPickTolerance = Distance::FromMM(2);
  AperturePickTolerance = Distance::FromMM(5);
  SaniPickTolerance = Distance::FromMM(3);
  NavigationViewCameraMarkersPickTolerance = Distance::FromMM(2);
  NavigationViewWallPickTolerance = Distance::FromMM(3);
  NavigationViewBlockPickTolerance = Distance::FromMM(3);
  NavigationViewAperturePickTolerance = Distance::FromMM(5);
  NavigationViewRoomObjectPickTolerance = Distance::FromMM(3);
}

}  // namespace tessor
