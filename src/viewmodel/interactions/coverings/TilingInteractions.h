/*
 * Declares the edits of a tiled region's pattern and wraps them as Interaction types, with a name
 * for each argument. The step types carry their direction in the type itself, so a caller passes
 * only a length, and Step joins the two into the vector that MoveStart takes.
 */
#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions that edit the laying pattern of the selected tiled region.
namespace TilingInteractions {

void SetDistances(UiCommandContext& context, Distance insideDistance, Distance outsideDistance);  // joint widths
void SetAngle(UiCommandContext& context, Angle angle);
void SetBanding(UiCommandContext& context, int bandingMultiplier);

// The starting point of the pattern
void SetKeyPoint(UiCommandContext& context, KeyPoint point);
void MoveStart(UiCommandContext& context, Distance2 by);

// X and Y give the direction and `step` the length: <0, -1> with a step of 5 moves the start by
// (0, -5), which is up.
template <int X, int Y>
void Step(UiCommandContext& context, Distance step) {
  MoveStart(context, {X * step, Y * step});
}

}  // namespace TilingInteractions

using USetTilingInsideOutsideDistance = Interaction<TilingInteractions::SetDistances, "inside", "outside">;
using USetTilingAngle = Interaction<TilingInteractions::SetAngle, "angle">;
using USetTileBanding = Interaction<TilingInteractions::SetBanding, "banding">;
using USetTilingKeyPoint = Interaction<TilingInteractions::SetKeyPoint, "point">;

template <int X, int Y>
class UStepTilingKeyPoint : public Interaction<TilingInteractions::Step<X, Y>, "step"> {
  using Base = Interaction<TilingInteractions::Step<X, Y>, "step">;

 public:
  using Base::Base;
  // The direction is no argument of Step, so it is written here. An ordered_json keeps the order
  // of insertion, which puts "vector" ahead of what Base adds.
  void SerializeData(nlohmann::ordered_json& data) const override {
    WriteValue(data, "vector", Float2(X, Y));
    Base::SerializeData(data);
  }
};
using UStepTilingKeyPointUp = UStepTilingKeyPoint<0, -1>;
using UStepTilingKeyPointDown = UStepTilingKeyPoint<0, 1>;
using UStepTilingKeyPointLeft = UStepTilingKeyPoint<-1, 0>;
using UStepTilingKeyPointRight = UStepTilingKeyPoint<1, 0>;

}  // namespace tessor
