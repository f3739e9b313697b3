/*
 * Keeps chosen widgets and sliding panels inside the safe area that a handheld device reports.
 * OnCreated wraps each listed component, and a widget's wrapper records its starting offsets;
 * OnFrame compares the screen with the last one seen and, on a change, has the wrappers' formulas
 * for the present orientation evaluated. In these, tl, tr, tt and tb are the wrapper's base
 * offsets, and sl, sr, st and sb are the insets in UI units.
 */
#include "frontend/ui/kit/SafeArea.h"

#include <muParser.h>

#include <cmath>

#include "engine/App.h"
#include "engine/ui/Tween.h"
#include "engine/ui/Widget.h"
#include "frontend/ui/kit/Anchoring.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

constexpr double SecondsToFollowScreen = 1;
// Well inside the range of int, so the conversion in EvaluateOffset can't overflow.
constexpr double LargestOffset = 1e6;

class SafeAreaAppliedWidget : public ISafeAreaAdjustableComponentWrapper {
 public:
  explicit SafeAreaAppliedWidget(engine::Widget& widget) : _widget(&widget) {
    // Formulas start from these offsets and not from the present ones, so repeated updates don't
    // add up.
    BaseOffsets = {widget.Left.Offset, widget.Right.Offset, widget.Top.Offset, widget.Bottom.Offset};
  }

  void SetOffsets(const AnchorOffsets& offsets) override {
    _widget->Left.Offset = offsets.Left;
    _widget->Right.Offset = offsets.Right;
    _widget->Top.Offset = offsets.Top;
    _widget->Bottom.Offset = offsets.Bottom;
  }

 private:
  engine::Alive<engine::Widget> _widget;
};

// Adds the safe area's offsets to both From and To of a Tween, so that a sliding panel keeps clear of the screen's
// edges.
class SafeAreaAppliedTweenOffset : public ISafeAreaAdjustableComponentWrapper {
 public:
  explicit SafeAreaAppliedTweenOffset(engine::Tween& tween) : _tween(&tween), _from(tween.From), _to(tween.To) {}

  void SetOffsets(const AnchorOffsets& offsets) override {
    const Float4 shift(float(offsets.Left), float(offsets.Right), float(offsets.Bottom), float(offsets.Top));
    _tween->From = _from + shift;
    _tween->To = _to + shift;
  }

 private:
  engine::Alive<engine::Tween> _tween;
  Float4 _from, _to;
};

std::unique_ptr<ISafeAreaAdjustableComponentWrapper> WrapperFor(engine::Component* component) {
  if (auto* widget = dynamic_cast<engine::Widget*>(component)) return std::make_unique<SafeAreaAppliedWidget>(*widget);
  auto* tween = dynamic_cast<engine::Tween*>(component);
  if (tween && tween->Kind == engine::TweenKind::Offsets) return std::make_unique<SafeAreaAppliedTweenOffset>(*tween);
  return {};
}

int EvaluateOffset(mu::Parser& parser, const std::string& formula) {
  try {
    parser.SetExpr(formula);
    const double offset = parser.Eval();
    // NaN and infinity fail this comparison too and end in the error below. The cast drops the
    // fraction: 12.9 becomes 12 and -12.9 becomes -12.
    if (std::abs(offset) < LargestOffset) return int(offset);
  } catch (const mu::ParserError& error) {
    throw FormatError(error.GetMsg());
  }
  throw FormatError("The formula gives no offset: " + formula);
}

}  // namespace

UISafeAreaHelper::Insets UISafeAreaHelper::ScreenInsets() {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  if (!device.HandHeld) return {};
  // Clipping keeps an area that reaches past the screen from giving negative insets. On a screen
  // 2400 pixels wide, a safe area with X 100 and width 2240 leaves 100 at the left and 60 at the
  // right.
  const engine::Rect safe = device.SafeArea.ClippedTo({0, 0, float(device.Width), float(device.Height)});
  return {safe.X, float(device.Width) - safe.X - safe.Width, safe.Y, float(device.Height) - safe.Y - safe.Height};
}

std::vector<SafeAreaAdjustmentData> UISafeAreaHelper::InsideSafeArea() {
  using enum engine::Orientation;
  std::vector<SafeAreaAdjustmentData> data;
  for (const auto orientation : {Portrait, UpsideDown, LandscapeLeft, LandscapeRight})
    data.push_back({orientation, "tl + sl", "tr - sr", "tt - st", "tb + sb"});
  return data;
}

UISafeAreaHelper::Screen UISafeAreaHelper::PresentScreen() {
  const engine::DeviceInfo& device = engine::App::Current().Device;
  return {device.Orientation, {float(device.Width), float(device.Height)}, ScreenInsets()};
}

void UISafeAreaHelper::OnCreated() {
  for (const SafeAreaAppliedComponent& applied : SafeAreaAppliedComponents) {
    auto wrapper = WrapperFor(applied.TargetWidget.Get());
    if (!wrapper) {
      engine::Log(engine::LogLevel::Error, "No wrapper found for component!");
      continue;
    }
    wrapper->AdjustmentData = applied.WidgetData;
    _wrappers.push_back(std::move(wrapper));
  }
}

void UISafeAreaHelper::OnFrame() {
  if (PresentScreen() != _lastScreen) UpdateSafeArea();
}

void UISafeAreaHelper::UpdateSafeArea() {
  // Stored before the formulas run, so after one that throws, OnFrame doesn't try again until the
  // screen changes.
  _lastScreen = PresentScreen();
  ApplySafeArea();
  UIAnchorHelper::Instance().UpdateAnchorsAcrossFrames({}, SecondsToFollowScreen);
}

void UISafeAreaHelper::ApplySafeArea() {
  const Screen screen = PresentScreen();
  // Insets are in pixels and offsets in UI units. At 0.5 units per pixel an inset of 100 makes sl
  // 50, and a widget with tl 8 gets 58 from "tl + sl".
  const float unitsPerPixel = Object().Above<engine::UiRoot>()->UnitsPerPixel();
  mu::Parser parser;
  parser.DefineConst("sl", std::trunc(screen.Unsafe.Left * unitsPerPixel));
  parser.DefineConst("sr", screen.Unsafe.Right * unitsPerPixel);
  parser.DefineConst("st", screen.Unsafe.Top * unitsPerPixel);
  parser.DefineConst("sb", screen.Unsafe.Bottom * unitsPerPixel);
  for (const auto& wrapper : _wrappers) {
    // muParser replaces a constant that is defined again, so one parser serves all wrappers.
    parser.DefineConst("tl", wrapper->BaseOffsets.Left);
    parser.DefineConst("tr", wrapper->BaseOffsets.Right);
    parser.DefineConst("tt", wrapper->BaseOffsets.Top);
    parser.DefineConst("tb", wrapper->BaseOffsets.Bottom);
    for (const SafeAreaAdjustmentData& data : wrapper->AdjustmentData) {
      if (data.TargetOrientation != screen.Orientation) continue;
      // All four formulas are evaluated before the call, so a failing one leaves this wrapper's
      // component as it was.
      wrapper->SetOffsets(
          {EvaluateOffset(parser, data.LeftAnchorFormula), EvaluateOffset(parser, data.RightAnchorFormula),
           EvaluateOffset(parser, data.TopAnchorFormula), EvaluateOffset(parser, data.BottomAnchorFormula)});
    }
  }
}

}  // namespace tessor
