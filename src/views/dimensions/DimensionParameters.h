#pragma once
#include <string>

#include "math/measurements/Distance2.h"
#include "math/vectors/Float4.h"

namespace tessor {

enum class EditType;

enum class DimensionType {
  Default = 0,    // beside what it measures, with extension lines and arrows
  Inline = 1,     // along it, with arrows
  BareBottom = 2  // along it, a thin line with the length beside it
};

// A dimension line to draw, in the view's plane.
struct DimensionParameters {
  DimensionType Type = DimensionType::Default;
  std::string Text;
  Distance2 Point1, Point2;
  Distance DimensionOffset;  // of the line from the measured points, besides what its type gives
  Float4 DimensionsColor, DimensionsTextColor;
  bool OnEdited = false;  // another length can be typed in: ...
  EditType ThisEditType{};
  Float2 DimensionEditDirection;  // ... in which the element moves for that
};

// An angle to draw, from the first direction counterclockwise to the second one, with y up.
struct AngleDimensionParameters {
  std::string Text;
  Distance2 Position;
  Float2 Vector0, Vector1;
};

}  // namespace tessor
