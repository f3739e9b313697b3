/*
 * Converts Float4 colours to and from packed integers and gives indexed access to the components.
 * The colour adjustments let Float3 do the work on red, green and blue and then put the old
 * opacity back. Packing and unpacking differ in range: FromByte gives 0 to 1, while ToByte can
 * return more than a byte.
 */
#include "math/vectors/Float4.h"

#include "utility/NumberText.h"

namespace tessor {
namespace {

// A colour component times 255, cut off towards 0. It is not limited to a byte; a value that no integer can hold counts
// as 0.
uint32_t ToByte(float component) {
  float scaled = component * 255;
  // The test comes before the cast because converting a float outside the integer's range is
  // undefined; NaN fails it too.
  return std::abs(scaled) < 0x1p62f ? uint32_t(int64_t(scaled)) : 0;
}

float FromByte(uint32_t packed, int shift) { return float(packed >> shift & 0xFF) / 255; }

// A pointer to member serves both the const and the writable operator, and hides that W is stored
// first.
float Float4::*ComponentAt(int index) {
  constexpr float Float4::*components[] = {&Float4::X, &Float4::Y, &Float4::Z, &Float4::W};
  if (index >= 0 && index < 4) return components[index];
  throw ArgumentOutOfRangeError("index", "Indices for Float4 run from 0 to 3, inclusive.");
}

}  // namespace

float& Float4::operator[](int index) { return this->*ComponentAt(index); }

float Float4::operator[](int index) const { return this->*ComponentAt(index); }

Float4 Float4::Normalize() const {
  float length = Length();
  return length == 0 ? *this : *this * (1 / length);
}

Float4 Float4::AdjustContrast(const Float4& colour, float contrast) {
  return {Float3::AdjustContrast(colour.RGB(), contrast), colour.W};
}

Float4 Float4::AdjustSaturation(const Float4& colour, float saturation) {
  return {Float3::AdjustSaturation(colour.RGB(), saturation), colour.W};
}

Float4 Float4::NegateAsColor(const Float4& colour) { return Float4(1) - colour; }

Float4 Float4::FromArgb(uint32_t argb) {
  return {FromByte(argb, 16), FromByte(argb, 8), FromByte(argb, 0), FromByte(argb, 24)};
}

Float4 Float4::FromRgba(uint32_t rgba) {
  return {FromByte(rgba, 0), FromByte(rgba, 8), FromByte(rgba, 16), FromByte(rgba, 24)};
}

uint32_t Float4::ToArgb(bool clamp) const {
  Float4 c = clamp ? Clamp(*this, Zero(), Float4(1)) : *this;
  // Without clamping, a red of 2 becomes 510, or 0x1FE, and the sum carries its ninth bit into the
  // opacity.
  return (ToByte(c.W) << 24) + (ToByte(c.X) << 16) + (ToByte(c.Y) << 8) + ToByte(c.Z);
}

uint32_t Float4::GetHashCode() const { return HashOf(X) + HashOf(Y) + HashOf(Z) + HashOf(W); }

std::string Float4::ToString() const { return XYZ().ToString() + " W:" + NumberText::General(W); }

}  // namespace tessor
