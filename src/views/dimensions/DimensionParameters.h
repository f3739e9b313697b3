#pragma once
#include <functional>
#include <string>

#include "math/measurements/Distance2.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Colors.h"

namespace tessor {

enum class EditType;

enum class DimensionType {
  Default = 0,    // a line beside the measured points, with extension lines and arrows
  Inline = 1,     // a line between the measured points, with arrows
  BareBottom = 2  // a thin line between the measured points, with the length beside it
};

using DimensionEditDelegate = std::function<void(Distance newDistance, Distance oldDistance)>;
using AngleDimensionEditDelegate = std::function<void(Angle newAngle, Angle oldAngle)>;

// Fills the rectangle behind each label, so that it can be read over tiles and objects.
inline constexpr Float4 LabelGroundColor = Colors::WithAlpha(Colors::White, 0.9f);

// A dimension line to draw, in the view's plane.
struct DimensionParameters {
  DimensionType Type = DimensionType::Default;
  std::string Text;
  Distance2 Point1, Point2;
  // How far the line is moved sideways from Point1 and Point2, in addition to the offset that its Type has anyway.
  Distance DimensionOffset;
  Float4 DimensionsColor, DimensionsTextColor;
  bool OnEdited = false;  // whether another length can be typed into the label
  EditType ThisEditType{};
  Float2 DimensionEditDirection;  // the direction along which a typed length moves the element
};

// An angle to draw, between two directions from a place.
struct AngleDimensionParameters {
  std::string Text;
  Distance2 Position;
  Float2 Vector0, Vector1;
  Distance DimensionOffset;  // moves the label further out from `Position`
  // Whether the angle runs clockwise on the screen from `Vector0` to `Vector1`, rather than counterclockwise.
  bool Clockwize = true;
  Float4 DimensionsColor, DimensionsTextColor;
  AngleDimensionEditDelegate OnEdited;  // if set, another angle can be typed into the label
};

}  // namespace tessor
