/*
 * Draws two labelled arrows from the plan's origin, one along x and one along y. Their lengths are
 * set in screen units and converted to millimetres in the plan by the zoom, so the arrows look the
 * same size whatever the zoom is. That is why a change of zoom has to draw both anew.
 */
#include "views/plan/floor/tools/BasePointDrawingBehavior.h"

#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {
namespace {

struct Axis {
  Float2 Direction;
  Float4 Color;
  const char* Label;
  BasePointPosition LabelAnchor;
  float LabelSide;  // the side of the axis that the label is on: 1 is counterclockwise with y up
};

template <class TShape>
Ref<IUiAdapterShape> MakePart(TShape shape) {
  // The parts keep their size on the screen, so fitting the view to them would never end.
  shape.BackgroundObject = true;
  return MakeDrawable(std::move(shape), ZIndexHint::Dimension, {New<CoordinateSpaceHelperTag>()});
}

// The rotations are about the origin, so both back corners of the arrowhead are as far from it as
// the end of the line, one to either side. The label sits at one of these corners, chosen by the
// sign of `LabelSide`.
std::vector<Ref<IUiAdapterShape>> DrawAxis(const Axis& axis, float zoom) {
  const auto along = [&](Distance length) {
    return axis.Direction * CoordinateSpaceConverter::ScreenToWorld(length, zoom).ToMM();
  };
  const Float2 end = along(Settings::CoordinateSpaceArrowHandleLenght);
  const Float2 tip = end + along(Settings::CoordinateSpaceArrowLength);
  const Angle halfOpening = Settings::CoordinateSpaceArrowAngle;

  Text label;
  label.TheText = axis.Label;
  label.BasePoint = Rotate(end, halfOpening * axis.LabelSide);
  label.BasePointPosition = axis.LabelAnchor;
  label.Brush = {axis.Color};
  label.Size = Settings::CoordinateSpaceAxisTextSize;
  return {
      MakePart(Path({{}, end}, {axis.Color, 2})),
      MakePart(PolygonShape({tip, Rotate(end, -halfOpening), Rotate(end, halfOpening)}, {axis.Color}, {axis.Color, 0})),
      MakePart(std::move(label))};
}

}  // namespace

void BasePointDrawingBehavior::OnActivate() {
  SubscribeTo(*this, View().ZoomChanged(), [this](float) { Draw(); });
  Draw();
}

void BasePointDrawingBehavior::Draw() {
  const Axis axes[] = {
      {Float2::UnitX(), Settings::CoordinateSpaceXCoordinateSpaceAxisColor, "X", BasePointPosition::TopLeft, 1},
      {Float2::UnitY(), Settings::CoordinateSpaceYCoordinateSpaceAxisColor, "Y", BasePointPosition::Left, -1}};
  _drawingLayer->Clear();
  for (const Axis& axis : axes) _drawingLayer->AddItems(DrawAxis(axis, View().Zoom()));
}

}  // namespace tessor
