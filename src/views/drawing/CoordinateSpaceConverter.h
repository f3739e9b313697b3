#pragma once
#include <span>
#include <vector>

#include "math/measurements/Distance2.h"
#include "model/settings/Settings.h"

// Between the three spaces of a 2D view. They differ by a shift and a scale alone; no axis is flipped.
// - world: places in the view's plane;
// - screen: lengths on the display, from the view's top left corner;
// - pixel: the view's pixels, from the same corner.
// The scale, also called zoom, is a length on the screen per length in the world, and the top left is the place in the
// world at that corner. Scale and pixel size are positive.
namespace tessor::CoordinateSpaceConverter {

inline Distance2 PixelToScreen(Float2 pointPixel, Distance pixelSize = Settings::ScreenPixelSize) {
  return pixelSize * pointPixel;
}
inline Float2 ScreenToPixel(Distance2 point, Distance pixelSize = Settings::ScreenPixelSize) {
  return {point.X / pixelSize, point.Y / pixelSize};
}

inline Distance2 ScreenToWorld(Distance2 pointScreen, float scale, Distance2 screenTopLeft) {
  return pointScreen / scale + screenTopLeft;
}
inline Distance2 WorldToScreen(Distance2 point, float scale, Distance2 screenTopLeft) {
  return (point - screenTopLeft) * scale;
}

// These two convert lengths, for whatever keeps its size on the display, like handles and tolerances.
inline Distance ScreenToWorld(Distance distance, float scale) { return distance / scale; }
inline Distance WorldToScreen(Distance distance, float scale) { return distance * scale; }

inline Distance2 PixelToWorld(Float2 pointPixel, float scale, Distance2 screenTopLeft,
                              Distance pixelSize = Settings::ScreenPixelSize) {
  return ScreenToWorld(PixelToScreen(pointPixel, pixelSize), scale, screenTopLeft);
}
inline Float2 WorldToPixel(Distance2 worldPoint, float scale, Distance2 screenTopLeft,
                           Distance pixelSize = Settings::ScreenPixelSize) {
  return ScreenToPixel(WorldToScreen(worldPoint, scale, screenTopLeft), pixelSize);
}
inline Float2 WorldMmToPixel(Float2 worldPointMm, float scale, Distance2 screenTopLeft) {
  return WorldToPixel(Distance2::FromMM(worldPointMm), scale, screenTopLeft);
}
std::vector<Float2> WorldMmToPixel(std::span<const Float2> worldPointsMm, float scale, Distance2 screenTopLeft);
inline float WorldDistanceMmToPixelDistance(float worldDistanceMm, float scale) {
  return WorldToScreen(Distance::FromMM(worldDistanceMm), scale) / Settings::ScreenPixelSize;
}

// A view's offset has two forms: the world position at its top left corner, or the pixel position of the world's
// origin.
inline Distance2 PixelOffsetToWorldOffset(Float2 pixelOffset, float scale) {
  return PixelToWorld(-pixelOffset, scale, Distance2::Zero);
}
inline Float2 WorldOffsetToPixelOffset(Distance2 worldOffset, float scale) {
  return WorldToPixel(Distance2::Zero, scale, worldOffset);
}

// The scale at which a centimetre of the world is one pixel wide.
inline float GetScaleForOneCmPerPixel() { return Settings::ScreenPixelSize / Distance::FromCM(1); }

// Not used by the planner:
// These two convert many points at once. The input is in millimetres.
std::vector<Float2> ScreenToPixel(std::span<const Float2> points, Distance pixelSize);
std::vector<Float2> WorldToScreen(std::span<const Float2> points, float scale, Float2 screenTopLeft);

inline float WorldOffsetToPixelOffset(Distance worldOffset, float scale) {
  return WorldOffsetToPixelOffset(Distance2(worldOffset, Distance::Zero), scale).X;
}

}  // namespace tessor::CoordinateSpaceConverter
