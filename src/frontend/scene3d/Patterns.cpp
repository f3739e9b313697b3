/*
 * Paints square grey tiles from a function of the pixel's position; speckles and veneer seed their
 * generator afresh on each call, so they look the same every time.
 */
#include "frontend/scene3d/Patterns.h"

#include <array>
#include <cmath>
#include <numbers>
#include <random>

namespace tessor {
namespace {

// A random number from 0 to 1. The standard distributions are avoided, as their results differ between libraries.
float Draw(std::mt19937& random) { return float(random() % 1000) / 1000; }

}  // namespace

// greyAt must be called once per pixel and in a fixed order, because PaintSpeckles draws its
// random numbers as it goes.
Ref<engine::Texture> PaintPattern(int side, const std::function<float(int x, int y)>& greyAt) {
  const auto picture = New<engine::Texture>(side, side);
  picture->Wrap = engine::TextureWrap::Repeat;
  auto pixel = picture->Edit().begin();
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      const auto grey = std::uint8_t(greyAt(x, y) * 255);
      *pixel++ = {grey, grey, grey, 255};
    }
  }
  return picture;
}

Ref<engine::Texture> PaintSpeckles(float depth) {
  std::mt19937 random(1);
  return PaintPattern(128, [&](int, int) { return 1 - depth * Draw(random); });
}

Ref<engine::Texture> PaintVeneer() {
  constexpr int side = 256;
  std::mt19937 random(1);
  std::array<float, side> fibres;
  float band = 0.5f;
  for (float& fibre : fibres) {
    // Moves only 35% of the way to each new number, so neighbouring fibres have similar tones.
    band = std::lerp(band, Draw(random), 0.35f);
    fibre = 0.76f + 0.18f * band + 0.06f * Draw(random);
  }
  return PaintPattern(side, [&](int x, int y) {
    constexpr float turn = 2 * std::numbers::pi_v<float> / side;
    // The sine makes whole turns across x and y, so opposite edges meet. Adding side keeps place
    // positive, as the sine shifts it by up to 1.5.
    const float place = float(x + side) + 1.5f * std::sin(turn * float(y + 3 * x));
    return std::lerp(fibres[size_t(place) % side], fibres[size_t(place + 1) % side], place - std::floor(place));
  });
}

}  // namespace tessor
