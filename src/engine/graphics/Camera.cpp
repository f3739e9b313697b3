/*
 * Keeps the camera in the drawing list while it is enabled, and converts its viewport between
 * fractions and pixels of the target, which is a texture or else the window.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/App.h"
#include "engine/graphics/SceneDrawing.h"

namespace tessor::engine {

void Camera::OnEnabled() { SceneDrawing::Current().Cameras.push_back(this); }
void Camera::OnDisabled() { std::erase(SceneDrawing::Current().Cameras, this); }

Float2 Camera::TargetSize() const {
  if (Target) return {float(Target->Width()), float(Target->Height())};
  const DeviceInfo& device = App::Current().Device;
  return {float(device.Width), float(device.Height)};
}

void Camera::SetPixelRect(Rect pixels) {
  const Float2 size = TargetSize();
  Viewport = {pixels.X / size.X, pixels.Y / size.Y, pixels.Width / size.X, pixels.Height / size.Y};
}

Rect Camera::PixelRect() const {
  const Float2 size = TargetSize();
  // Edges are rounded, not sizes, so neighbouring viewports meet without a gap or overlap. On a
  // width of 101, two halves share the edge 50.5, rounded to 51, and get 51 and 50 pixels.
  const auto edge = [](float share, float length) { return std::clamp(std::round(share * length), 0.0f, length); };
  const float left = edge(Viewport.X, size.X), right = edge(Viewport.X + Viewport.Width, size.X);
  const float bottom = edge(Viewport.Y, size.Y), top = edge(Viewport.Y + Viewport.Height, size.Y);
  return {left, bottom, std::max(right - left, 0.0f), std::max(top - bottom, 0.0f)};
}

void Camera::Render() { SceneDrawing::Current().DrawFinished(*this); }

}  // namespace tessor::engine
