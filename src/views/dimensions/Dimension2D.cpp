/*
 * Turns one measured length into a line with arrows, extension lines and a label. The drawables
 * are created once and refilled by UpdateShapes, in which construction and both updates end. It
 * works in world millimetres, converting the screen lengths of the type's Style at the current
 * zoom. PlaceLabels may then shift the labels, and has to run again after an update. GetShapes has
 * to be asked again when the type changes.
 */
#include "views/dimensions/Dimension2D.h"

#include <algorithm>

#include "math/vectors/VectorExtensions.h"
#include "model/settings/Settings.h"
#include "views/dimensions/LabelPlacer.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {
namespace {

// Lengths on the screen. Offsets count from the measured points, to the right-hand side of the line with y up.
struct Style {
  Distance HandleStart, HandleEnd;  // offsets of the extension lines' two ends; if equal, no such lines are drawn
  Distance LineOffset;
  Distance ArrowSize;
  Distance TextOffset, ReverseTextOffset;  // of the label from the line; Reverse applies to a leftward line
  BasePointPosition TextAnchor, ReverseTextAnchor;
};

// The enum's value is the row number in the table, so the rows must stay in the order of
// DimensionType, and a new type needs a row of its own.
const Style& GetStyle(DimensionType type) {
  constexpr auto mm = Distance::FromMM;
  using enum BasePointPosition;
  // A Default line's label starts at 7 + 1 = 8 mm, or at 7 - 1 = 6 mm if the line runs leftwards.
  // The normal turns round with the direction, so swapping the two points leaves the label on the
  // same side of the line as seen on the screen. BareBottom has -0.5 mm both times, so there the
  // swap moves the label across, and the anchor changes with it.
  static constexpr Style styles[] = {{mm(1), mm(10), mm(7), mm(4), mm(1), mm(-1), Bottom, Bottom},
                                     {mm(0), mm(0), mm(0), mm(4), mm(1), mm(-1), Bottom, Bottom},
                                     {mm(0), mm(0), mm(0), mm(0), mm(-0.5f), mm(-0.5f), Top, Bottom}};
  return styles[int(type)];
}

// The back corners are the reversed direction turned 10 degrees each way, so the tip opens by 20
// degrees and `size` is the length of the slanted sides.
std::vector<Float2> MakeArrow(Float2 tip, Float2 direction, float size) {
  const Angle halfOpening = Angle::FromDegrees(10);
  const Float2 back = direction * -size;
  return {tip, tip + Rotate(back, halfOpening), tip + Rotate(back, -halfOpening)};
}

template <class TTag, class TShape>
Ref<UiAdapterShape<TShape>> MakePart() {
  return MakeDrawable(TShape(), ZIndexHint::Dimension, {New<TTag>()});
}

}  // namespace

Dimension2D::Dimension2D(DimensionParameters parameters, float zoom)
    : _parameters(std::move(parameters)),
      _zoom(zoom),
      _leftHandle(MakePart<LeftDimensionHandleTag, Path>()),
      _rightHandle(MakePart<RightDimensionHandleTag, Path>()),
      _sizingLine(MakePart<DimensionSizingLineTag, Path>()),
      _leftArrow(MakePart<DimensionLeftArrowTag, PolygonShape>()),
      _rightArrow(MakePart<DimensionRightArrowTag, PolygonShape>()),
      _textShape(MakeDrawable(Text(), ZIndexHint::Dimension)) {
  UpdateShapes();
}

void Dimension2D::UpdateDimensions(DimensionParameters parameters, float zoom) {
  _parameters = std::move(parameters);
  UpdateZoom(zoom);
}

void Dimension2D::UpdateZoom(float zoom) {
  _zoom = zoom;
  UpdateShapes();
}

std::vector<Ref<IUiAdapterShape>> Dimension2D::GetShapes() const {
  const Style& style = GetStyle(_parameters.Type);
  std::vector<Ref<IUiAdapterShape>> shapes;
  if (style.HandleEnd > style.HandleStart) shapes.insert(shapes.end(), {_leftHandle, _rightHandle});
  if (style.ArrowSize > Distance::Zero) shapes.insert(shapes.end(), {_leftArrow, _rightArrow});
  shapes.insert(shapes.end(), {_sizingLine, _textShape});
  return shapes;
}

// Short lines get their labels placed first: the label of a long line has room to slide.
void Dimension2D::PlaceLabels(std::span<Dimension2D> lines, LabelPlacer& labels) {
  std::vector<Dimension2D*> byLength;
  for (Dimension2D& line : lines) byLength.push_back(&line);
  std::ranges::stable_sort(byLength, {}, &Dimension2D::Length);
  for (Dimension2D* line : byLength) line->PlaceLabel(labels);
}

// Tries places for the label along the line, then on the line's other side, and only then past its ends.
void Dimension2D::PlaceLabel(LabelPlacer& labels) {
  constexpr int Steps = 8;
  const LabelPlacer::Box box = labels.Measure(*_textShape->Shape());
  const std::vector<Float2>& line = _sizingLine->Shape()->Points;
  const Float2 across = box.Direction.CcwOrt();
  // Mirrors the label in the line: with its centre 3 mm off the line, the shift is 6 mm back
  // across it. Any point of the line would do in place of its start, as `across` is at right
  // angles to it.
  const Float2 toOtherSide = across * (2 * Float2::Dot(line[0] - box.Center, across));
  const float width = 2 * box.HalfSize.X;

  std::vector<Float2> shifts;
  // For a line of 1000 and a label 200 wide the reaches are 400, 700 and 900, so the first round
  // moves in steps of 50. The very first shift is zero, the label's own place.
  for (const float reach : {std::min(Length() / 2, 2 * width), Length() / 2 + width, Length() / 2 + 2 * width})
    for (const Float2 side : {Float2(), toOtherSide})
      for (int step = 0; step <= Steps; step++)
        for (const float way : {reach, -reach}) shifts.push_back(side + box.Direction * (way * float(step) / Steps));
  labels.Place(*_textShape->Change(), shifts);
}

void Dimension2D::UpdateShapes() {
  const Style& style = GetStyle(_parameters.Type);
  const Float2 point1 = _parameters.Point1.ToMM(), point2 = _parameters.Point2.ToMM();
  const Float2 direction = DirectionTo(point1, point2), normal = direction.CcwOrt();
  const auto toWorld = [this](Distance length) {
    return CoordinateSpaceConverter::ScreenToWorld(length, _zoom).ToMM();
  };
  // Only the Style's offset is converted from the screen. DimensionOffset is a world length
  // already, so on the screen it grows and shrinks with the drawing.
  const auto aside = [&](Float2 point, Distance offset) {
    return point + normal * (_parameters.DimensionOffset.ToMM() + toWorld(offset));
  };

  const Pen pen{_parameters.DimensionsColor, 1};
  const Float2 lineStart = aside(point1, style.LineOffset), lineEnd = aside(point2, style.LineOffset);
  *_leftHandle->Change() = Path({aside(point1, style.HandleStart), aside(point1, style.HandleEnd)}, pen);
  *_rightHandle->Change() = Path({aside(point2, style.HandleStart), aside(point2, style.HandleEnd)}, pen);
  *_sizingLine->Change() = Path({lineStart, lineEnd}, pen);

  const Brush filling{_parameters.DimensionsColor};
  const Pen noOutline{_parameters.DimensionsColor, 0};
  const float arrowSize = std::min(toWorld(style.ArrowSize), Length() / 3);  // so a short line's arrows don't meet
  *_leftArrow->Change() = PolygonShape(MakeArrow(lineStart, -direction, arrowSize), filling, noOutline);
  *_rightArrow->Change() = PolygonShape(MakeArrow(lineEnd, direction, arrowSize), filling, noOutline);

  // The label of a line that runs leftwards is turned round, so that it isn't upside down.
  const bool isReversed = Round(direction, 2).X < 0;
  // The direction was rounded before the test so that a nearly vertical line, with an X of -0.004,
  // doesn't count as leftward and its label doesn't flip at tiny changes.
  Text text;
  text.TheText = _parameters.Text;
  text.Size = Settings::DimensionsTextSize;
  text.Brush = {_parameters.DimensionsTextColor};
  text.Ground = {LabelGroundColor};
  text.BasePoint = aside(Float2::Lerp(point1, point2, 0.5f),
                         style.LineOffset + (isReversed ? style.ReverseTextOffset : style.TextOffset));
  text.BasePointPosition = isReversed ? style.ReverseTextAnchor : style.TextAnchor;
  text.Rotation = (isReversed ? -direction : direction).GetPolarAngle();
  text.IsEditable = _parameters.OnEdited;
  *_textShape->Change() = std::move(text);
  // These tags carry the text and the unformatted length, so they are replaced at each update,
  // unlike the tags of the other parts.
  _textShape->Tags.Replace({New<DimensionTextTag>(_parameters.Text),
                            New<EditableDimensionTextTag>(_parameters.ThisEditType, _parameters.DimensionEditDirection,
                                                          _parameters.Point1.DistanceTo(_parameters.Point2))});
}

}  // namespace tessor
