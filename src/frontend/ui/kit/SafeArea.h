#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/DeviceInfo.h"
#include "math/vectors/Float2.h"

namespace tessor {

// The anchor offsets of a component in one orientation of the screen, as arithmetic expressions. Their variables are in
// UI units, not pixels: sl, sr, st and sb are the screen's insets at the left, right, top and bottom; tl, tr, tt and tb
// are the component's own offsets.
struct SafeAreaAdjustmentData {
  engine::Orientation TargetOrientation;
  std::string LeftAnchorFormula, RightAnchorFormula, TopAnchorFormula, BottomAnchorFormula;
};

struct SafeAreaAppliedComponent {
  engine::Alive<engine::Component> TargetWidget;  // a widget, or a tween of offsets
  std::vector<SafeAreaAdjustmentData> WidgetData;
};

struct AnchorOffsets {
  int Left = 0, Right = 0, Top = 0, Bottom = 0;
};

// Lets UISafeAreaHelper set the offsets of widgets and of tweens through one interface.
struct ISafeAreaAdjustableComponentWrapper {
  virtual ~ISafeAreaAdjustableComponentWrapper() = default;
  virtual void SetOffsets(const AnchorOffsets& offsets) = 0;

  std::vector<SafeAreaAdjustmentData> AdjustmentData;
  AnchorOffsets BaseOffsets;
};

// Keeps the panels clear of the notches and round corners that the screens of hand-held devices have.
class UISafeAreaHelper : public engine::Component {
 public:
  struct Insets {
    float Left = 0, Right = 0, Bottom = 0, Top = 0;  // pixels
    bool operator==(const Insets&) const = default;
  };
  static Insets ScreenInsets();
  static std::vector<SafeAreaAdjustmentData> InsideSafeArea();  // formulas that move each edge in by the screen's inset

  std::vector<SafeAreaAppliedComponent> SafeAreaAppliedComponents;  // set by the scene

  // A component without formulas for the present orientation keeps its offsets. A bad formula raises a FormatError.
  void ApplySafeArea();
  void UpdateSafeArea();  // ApplySafeArea, then lets all widgets follow their anchors

  void OnCreated() override;
  void OnStarted() override { UpdateSafeArea(); }
  void OnFrame() override;

 private:
  struct Screen {
    engine::Orientation Orientation = engine::Orientation::Portrait;
    Float2 Resolution;
    Insets Unsafe;
    bool operator==(const Screen&) const = default;
  };
  static Screen PresentScreen();

  std::vector<std::unique_ptr<ISafeAreaAdjustableComponentWrapper>> _wrappers;
  Screen _lastScreen;
};

}  // namespace tessor
