/*
 * Builds an upright slider with a step button at each end and keeps it in step with the camera
 * height. A changed height arrives as an event and moves the thumb, while a moved thumb sends a
 * height back through the camera actions. The two directions convert between millimetres and the
 * slider's fraction with the same maximum.
 */
#include "frontend/ui/menus/CameraHightSlider.h"

#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/sidebrowser/ManufacturerSeriesPanel.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

// The slider's value is a fraction of this height: 2500 mm puts the thumb at 0.5, and a value of
// 0.3 asks for 1500 mm.
constexpr float MaximumSliderCameraHight = 5000;  // mm
constexpr int SliderHeight = 240, SliderWidth = 26, FromEdge = 28;

}  // namespace

void CameraHightSlider::OnCreated() {
  On(Proxy().WeakEvents.Misc.CameraHeightChanged, [this](float height) { OnLocationChanged(height); });
  // The event only tells of later changes, so the present height is read once to place the thumb.
  OnLocationChanged(Proxy().Properties.MiscProperties.CameraHight());
  _slider->Changed.Add(
      [this](float value) { Proxy().Actions.CameraSlider.SetCameraHight(value * MaximumSliderCameraHight); });
}

void CameraHightSlider::SetOpenedSeriesSelectorOffset() { MoveTo(ManufacturerSeriesPanel::Width + FromEdge); }
void CameraHightSlider::SetClosedSeriesSelectorOffset() { MoveTo(FromEdge); }

void CameraHightSlider::MoveTo(int left) {
  engine::Widget& plate = *Object().Get<engine::Widget>();
  plate.Left.Offset = left;
  plate.ApplyAnchors();
}

void CameraHightSlider::OnLocationChanged(float height) { _slider->Set(height / MaximumSliderCameraHight, false); }

CameraHightSlider& CameraHightSlider::Build(engine::SceneObject& workArea) {
  // The height leaves room for one button above and one below the track.
  constexpr int Width = Look::IconButton, Height = SliderHeight + 2 * Look::IconButton;
  engine::Sprite& plate = Kit::Plate(workArea, "Plate", {.Left = FromEdge, .Width = Width, .Height = Height});
  engine::SceneObject& object = plate.Object();
  object.Name = "CameraHightSlider";
  object.SetActive(false);
  plate.TakesPointer = true;
  CameraHightSlider& camera = object.Add<CameraHightSlider>();
  Kit::IconButton(object, "Up", {}, {.Left = 0, .Top = 0},
                  [&camera] { camera.Proxy().Actions.CameraSlider.IncreaseCameraHight(); });
  Kit::IconButton(object, "Down", {}, {.Left = 0, .Bottom = 0},
                  [&camera] { camera.Proxy().Actions.CameraSlider.DecreaseCameraHight(); });

  engine::Widget& track = Kit::Add(object, "Track", {.Width = SliderWidth, .Height = SliderHeight});
  track.TakesPointer = true;
  Kit::Plate(track.Object(), "Bar", {.Top = 0, .Bottom = 0, .Width = 8}, Look::Line);
  // OnCreated uses _slider without a check, so it has to be set before that method runs.
  camera._slider = &track.Object().Add<engine::Slider>();
  camera._slider->Vertical = true;
  camera._slider->Thumb =
      &Kit::Plate(track.Object(), "Round", {.Width = SliderWidth, .Height = SliderWidth}, Look::Accent);
  return camera;
}

}  // namespace tessor
