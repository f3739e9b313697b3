/*
 * Draws an angle as a sector with its value beside it. The constructor fixes the sector's two
 * angles and the text, and UpdateZoom derives radius and label position from them, so it must run
 * after the angles are set. PlaceLabel starts from that position and offers others in the same
 * sector.
 */
#include "views/dimensions/AngleDimension.h"

#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {
namespace {

// The angle of `direction` as a `Pie` measures it: from -y.
Angle GetPieAngle(Float2 direction) { return GetAngle(direction, -Float2::UnitY()); }

}  // namespace

AngleDimension::AngleDimension(const AngleDimensionParameters& parameters, float zoom,
                               IAngleEditEventSubscriber* subscriber)
    : _anglePie(MakeDrawable(Pie(parameters.Position.ToMM(), 0, {Colors::Empty}, {parameters.DimensionsColor, 1}),
                             ZIndexHint::Dimension, {New<AngleDimensionTag>()})),
      _textShape(MakeDrawable(Text(), ZIndexHint::Dimension, {New<AngleDimensionTextTag>(parameters.Text)})),
      _baseOffsetWorld(parameters.DimensionOffset) {
  Pie& pie = *_anglePie->Change();
  // The end is normalised from the start so that it follows it. A start of 350° and an end of 20°
  // become 350° and 380°, whose mean of 365° lies inside the sector; the mean of 350° and 20°
  // would be 185°, on the opposite side.
  pie.StartDegree =
      GetPieAngle(parameters.Clockwize ? parameters.Vector0 : parameters.Vector1).NormalizeAngle2(Angle::Zero);
  pie.EndDegree =
      GetPieAngle(parameters.Clockwize ? parameters.Vector1 : parameters.Vector0).NormalizeAngle2(pie.StartDegree);

  Text& text = *_textShape->Change();
  text.TheText = parameters.Text;
  text.Size = Settings::DimensionsTextSize;
  text.Brush = {parameters.DimensionsTextColor};
  text.Ground = {LabelGroundColor};
  text.BasePointPosition = BasePointPosition::Middle;
  text.IsEditable = bool(parameters.OnEdited);
  UpdateZoom(zoom);

  if (!parameters.OnEdited || !subscriber) return;
  // The old angle is read back from the label, so the callback receives the value that was shown.
  // It keeps its own copies, as the parameters may be gone when the user types.
  _editCallback = New<IAngleEditEventSubscriber::Action>(
      [onEdited = parameters.OnEdited, old = Angle::ParseDegrees(parameters.Text)](Angle typed) {
        onEdited(typed, old);
      });
  subscriber->Subscribe(*_textShape, _editCallback);
}

void AngleDimension::UpdateZoom(float zoom) {
  const auto toWorld = [zoom](float length) {
    return CoordinateSpaceConverter::ScreenToWorld(Distance::FromMM(length), zoom).ToMM();
  };
  Pie& pie = *_anglePie->Change();
  pie.RadiusX = pie.RadiusY = toWorld(5);
  const Float2 middle = Rotate(-Float2::UnitY(), (pie.StartDegree + pie.EndDegree) / 2);
  // The label lies 3 mm of the screen beyond the sector's radius of 5, plus an offset that is a
  // length in the room and so doesn't depend on the zoom.
  _textShape->Change()->BasePoint = pie.Location + middle * (_baseOffsetWorld.ToMM() + toWorld(8));
}

void AngleDimension::PlaceLabel(LabelPlacer& labels) {
  UpdateZoom(labels.Zoom());  // puts the label back in the middle of the sector
  const Pie& pie = *_anglePie->Shape();
  Text& text = *_textShape->Change();
  const Float2 reach = text.BasePoint - pie.Location;
  const Angle quarter = (pie.EndDegree - pie.StartDegree) / 4;
  // The alternatives are shifts from the middle, at the same distance from the vertex. In a sector
  // from 0° to 80° the label is at 40°, and may go to 60° or 20°.
  labels.Place(text, {Rotate(reach, quarter) - reach, Rotate(reach, -quarter) - reach});
}

}  // namespace tessor
