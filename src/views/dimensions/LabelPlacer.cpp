/*
 * Keeps texts apart greedily. Each text is measured as a rotated box, compared with the boxes
 * taken so far, and shifted only if it overlaps one of them. Taken boxes don't move again, so the
 * order of calls decides who gives way: places that must stay have to be reserved before the
 * movable texts are placed.
 */
#include "views/dimensions/LabelPlacer.h"

#include <algorithm>
#include <cmath>

#include "math/vectors/Float2Extensions.h"
#include "utility/Text.h"
#include "views/drawing/AnchorPointHelper.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {
namespace {

using Box = LabelPlacer::Box;

// Typical sizes, as multiples of the font size.
constexpr float DigitWidth = 0.58f, MarkWidth = 0.32f, LineHeight = 0.9f, Air = 0.4f, Pencil = 1.2f;

// How far a box reaches from its centre along an axis.
float Reach(const Box& box, Float2 axis) {
  // A box with half sizes 4 and 1 that reads along x reaches 4 along x, 1 along y and about 3.5
  // along a diagonal. The axis must have length 1.
  return box.HalfSize.X * std::abs(Float2::Dot(box.Direction, axis)) +
         box.HalfSize.Y * std::abs(Float2::Dot(box.Direction.CcwOrt(), axis));
}

// Two rectangles are apart exactly if their projections onto one of their four edge directions
// are. The comparison is strict, so boxes that merely touch don't overlap.
bool Overlap(const Box& a, const Box& b) {
  const Float2 axes[] = {a.Direction, a.Direction.CcwOrt(), b.Direction, b.Direction.CcwOrt()};
  return std::ranges::all_of(axes, [&](Float2 axis) {
    return std::abs(Float2::Dot(b.Center - a.Center, axis)) < Reach(a, axis) + Reach(b, axis);
  });
}

}  // namespace

LabelPlacer::Box LabelPlacer::Measure(const Text& text) const {
  // The width is counted in font sizes: "12.5" gives 0.4 + 3 * 0.58 + 0.32 = 2.46.
  float width = Air;
  for (const char32_t character : ToUtf32(text.TheText))
    width += character == U'.' || character == U' ' ? MarkWidth : DigitWidth;
  const float fontSize =
      CoordinateSpaceConverter::ScreenToWorld(Settings::ScreenPixelSize, _zoom).ToMM() * float(text.Size);
  const Float2 half = Float2(width, LineHeight) * (fontSize / 2);
  const Float2 center =
      AnchorPointHelper::CalculateCenterForAnchorPoint(text.BasePointPosition, text.BasePoint, half.X, half.Y);
  // An editable text has a pencil icon before it, which widens its box.
  const Float2 halfPencil(text.IsEditable ? Pencil * fontSize / 2 : 0, 0);
  // Moving the centre back by half a pencil and widening the half size by as much leaves the far
  // edge in place. This is done before the rotation, so the pencil comes first in the reading
  // direction at any angle.
  return {RotateAround(center - halfPencil, text.BasePoint, text.Rotation), half + halfPencil,
          Float2::FromPolarCoordinates(text.Rotation, 1)};
}

void LabelPlacer::Reserve(Float2 center, Distance width) {
  _taken.push_back({center, Float2(CoordinateSpaceConverter::ScreenToWorld(width, _zoom).ToMM() / 2), {1, 0}});
}

void LabelPlacer::Place(Text& text, const std::vector<Float2>& shifts) {
  const Box box = Measure(text);
  if (!IsFree(box, {})) {
    const auto shift = std::ranges::find_if(shifts, [&](Float2 tried) { return IsFree(box, tried); });
    if (shift != shifts.end()) text.BasePoint = text.BasePoint + *shift;
  }
  // Measures the text again, since its base point may have moved. A text that no shift could free
  // is reserved as well, where it stands.
  Reserve(text);
}

bool LabelPlacer::IsFree(Box box, Float2 shift) const {
  box.Center = box.Center + shift;
  return std::ranges::none_of(_taken, [&](const Box& taken) { return Overlap(box, taken); });
}

}  // namespace tessor
