#include "views/3d/Camera.h"

#include <algorithm>
#include <cmath>

#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "views/3d/CameraHelper.h"

namespace tessor {
namespace {

// The camera's height when it lies on the floor. Nothing nearer than 20 mm is drawn, and tiles are 3 mm thick, so a
// lower eye would look through them.
float LowestEye() {
  constexpr float TilesAndNearDistance = 23;  // mm
  return Settings::MinimumCameraHeight + TilesAndNearDistance;
}

}  // namespace

Float3 ForwardDirection(const Camera& camera) {
  return CameraHelper::CalculateUpForward(-camera.Tilt(), camera.Pan()).Forward;
}
Float3 UpDirection(const Camera& camera) { return CameraHelper::CalculateUpForward(-camera.Tilt(), camera.Pan()).Up; }
Float3 LevelForward(const Camera& camera) { return Float3(Rotate(Float2(0, -1), camera.Pan()), 0); }

Angle LimitTilt(Angle tilt) { return Angle::FromRadians(std::clamp(tilt.ToRadians(), -1.5707973f, 1.5707954f)); }

Camera::Camera() : _nearClipPlane(Settings::DefaultNearClipPlane), _farClipPlane(Settings::DefaultFarClipPlane) {}

void Camera::SetFieldOfView(Angle value) {
  _viewpoint.FieldOfView = value;
  UpdateProjection();
  OnFieldOfViewChanged.Send(value);
}

void Camera::SetLocation(const Float3& value) {
  _preset = nullptr;
  _viewpoint.Location = value;
  if (value.Z < LowestEye()) _viewpoint.Location.Z = LowestEye();
  UpdateView();
  OnLocationChanged.Send(Float3(_viewpoint.Location));
}

void Camera::SetPan(Angle value) {
  _preset = nullptr;
  _viewpoint.Pan = value;
  UpdateView();
  OnPanChanged.Send(value);
}

void Camera::SetTilt(Angle value) {
  _preset = nullptr;
  _viewpoint.Tilt = value;
  UpdateView();
  OnTiltChanged.Send(value);
}

void Camera::AssignFrom(const Viewpoint& other) {
  SetFieldOfView(other.FieldOfView);
  SetLocation(other.Location);
  SetPan(other.Pan);
  SetTilt(other.Tilt);
}

void Camera::AssignFrom(const Camera& other) {
  AssignFrom(Viewpoint(other._viewpoint));
  _preset = other._preset;
}

void Camera::GoTo(Preset preset, const Room& room) {
  AssignFrom(preset(room));
  _preset = preset;
}

void Camera::FollowRoom(const Room& room) {
  const Preset preset = _preset;
  if (!preset || preset(room).Location == Location()) return;
  SetLocation(preset(room).Location);  // a preset has the same angles in every room
  _preset = preset;
  UpdateFinished();
}

void Camera::SetNearClipPlane(float value) {
  _nearClipPlane = value;
  UpdateProjection();
}

void Camera::SetFarClipPlane(float value) {
  _farClipPlane = value;
  UpdateProjection();
}

void Camera::ScreenSizeChanged(Float2 newSize) {
  _pixelSize = newSize;
  UpdateProjection();
}

void Camera::UpdateView() {
  // The look-at matrix is built at the origin: adding the direction to a far location would lose its last digits.
  ViewMatrix = Float4x4::Translation(-Location()) *
               Float4x4::LookAtLH(Float3::Zero(), ForwardDirection(*this), UpDirection(*this));
}

void Camera::UpdateProjection() {
  ProjectionMatrix =
      Float4x4::PerspectiveFovLH(FieldOfView().ToRadians(), _pixelSize.X / _pixelSize.Y, _nearClipPlane, _farClipPlane);
}

void Camera::RotateAroundPointHorizontal(const Float3& around, float angle) {
  SetPan(Pan() + Angle::FromRadians(angle));
  SetLocation(Float3(RotateAround(Location().XY(), around.XY(), angle), Location().Z));
}

// Computed in the vertical plane that the camera looks along: x ahead, y up, and `around` at the origin.
void Camera::RotateAroundPointSagittal(const Float3& around, float angle) {
  angle = (Tilt() - LimitTilt(Tilt() - Angle::FromRadians(angle))).ToRadians();
  const Float2 ahead = Rotate(Float2(0, -1), Pan());
  const Float2 eye((Location().XY() - around.XY()) * ahead, Location().Z - around.Z);
  Float2 turned = Rotate(eye, angle);

  const float height = around.Z + turned.Y, distance = eye.Length();
  if (height < LowestEye()) {
    const auto fromZenith = [distance](float z) { return std::acos(std::clamp(z / distance, -1.0f, 1.0f)); };
    const float excess = fromZenith(height) - fromZenith(LowestEye());
    angle -= eye.X < 0 ? excess : -excess;
    turned = Rotate(eye, angle);
  }
  SetLocation(Float3(Location().XY() + ahead * (turned.X - eye.X), around.Z + turned.Y));
  SetTilt(Tilt() - Angle::FromRadians(angle));
}

}  // namespace tessor
