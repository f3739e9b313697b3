/*
 * Measures elements and turns the results into parameters for drawing. Walls and joints are
 * measured on construction, whereas composite shapes have no lines until UpdateShape runs.
 * MakeDimensionParameters and MakeAngleParameters copy a shape's current values and add the
 * colours, so a later change of the element needs both a new measurement and a new conversion.
 * DimensionRegistry finds a shape by its element's address.
 */
#include "views/dimensions/DimensionedShapes.h"

#include <algorithm>
#include <cmath>

#include "math/primitives/LineN.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "utility/EnumerableExtensions.h"
#include "views/dimensions/BlockDimensionsHelper.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

DimensionedShapeBase::DimensionedShapeBase(Ref<ModelObject> datamodelObject)
    : DatamodelObject(std::move(datamodelObject)) {}

DimensionedShapeBase::~DimensionedShapeBase() = default;

WallDimensionedShape::WallDimensionedShape(const Ref<Wall>& wall) : DimensionedShapeBase(wall) {
  Type = DimensionType::BareBottom;
  // The member `EditType` hides the enum of the same name here, hence the qualified name.
  EditType = tessor::EditType::Self;
  Point1 = wall->StartKnot->Location;
  Point2 = wall->EndKnot->Location;
}

void WallDimensionedShape::UpdateShape(const DimensionRegistry&, const Room&) {
  const auto wall = As<Wall>(DatamodelObject);
  Point1 = wall->StartKnot->Location;
  Point2 = wall->EndKnot->Location;
}

AngleDimensionShape::AngleDimensionShape(Ref<ModelObject> knot) : DimensionedShapeBase(std::move(knot)) { Measure(); }

void AngleDimensionShape::Measure() {
  const auto joint = As<WallKnot2>(DatamodelObject);
  if (!joint) return;
  // Rounds to the nearest whole degree: 89.6 gives 90. In the default rounding mode a half goes to
  // the even neighbour, so 90.5 gives 90 as well.
  Angle.DimensionText = std::to_string(int(std::nearbyint(WallTools::GetAngleBetweenWalls(*joint).ToDegrees())));
  Angle.Direction1 = WallTools::GetDirection(*joint->NextWall.Get());
  // The previous wall runs into the joint, so its direction is negated to point away from it: (1,
  // 0) becomes (-1, 0).
  Angle.Direction2 = -WallTools::GetDirection(*joint->PreviousWall.Get());
  Angle.Position = joint->Location;
}

ApertureDimensionedShape::ApertureDimensionedShape(const Ref<Aperture>& aperture)
    : CompositeDimensionedShape(aperture), _aperture(*aperture) {}

void ApertureDimensionedShape::UpdateShape(const DimensionRegistry&, const Room& room) {
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(_aperture);
  const Float2 left = corners.LeftTopBack.XY(), right = corners.RightTopBack.XY();
  const auto measure = [this](Float2 from, Float2 to, EditType editType, Float2 editDirection) {
    Lines.push_back({.Point1 = Distance2::FromMM(from),
                     .Point2 = Distance2::FromMM(to),
                     .CanEdit = true,
                     .EditType = editType,
                     .EditDirection = editDirection});
  };
  // The shape is measured again and again, so without this the lines of earlier measurements would
  // pile up.
  Lines.clear();
  measure(left, right, EditType::Self, {});
  const auto wall = As<Wall>(RoomExtensions::GetBoundParent(room, _aperture));
  if (!wall) return;
  // The knots are projected onto the line through the back corners, so that the distances run
  // along the wall. With corners at (1000, 50) and (1900, 50) and knots at (0, 0) and (4000, 0),
  // the projections are (0, 50) and (4000, 50), which gives 1000 before the opening, 900 for its
  // width and 2100 after it.
  const auto line = LineN<Float2>::FromPoints(left, right);
  measure(line.GetNearestPoint(wall->StartKnot->Location.ToMM()), left, EditType::Relative, -line.Direction);
  measure(right, line.GetNearestPoint(wall->EndKnot->Location.ToMM()), EditType::Relative, line.Direction);
}

// `Lines` gives way to `Midpoint`, since GetTopViewDimensionParameters raises an error for it.
// `_item` refers to the element itself, which the base class keeps alive.
RectangularDimensionShape::RectangularDimensionShape(Ref<ModelObject> element, const IBoxPositionedItem& item,
                                                     DimensioningType type)
    : CompositeDimensionedShape(std::move(element)),
      _item(item),
      _type(type == DimensioningType::Lines ? DimensioningType::Midpoint : type) {}

void RectangularDimensionShape::UpdateShape(const DimensionRegistry&, const Room& room) {
  Lines = BlockDimensionsHelper::GetTopViewDimensionParameters(room, *_item.Position, _type);
  if (!MuralHelper::HasCasing(*DatamodelObject, room)) return;
  for (LineDimensionedShape& line : Lines)
    if (line.EditType == tessor::EditType::Self) line.CanEdit = false;  // the casing wouldn't fit any more
}

DimensionParameters MakeDimensionParameters(const LineDimensionedShape& line) {
  DimensionParameters parameters;
  parameters.Type = line.Type;
  parameters.Text = DistanceFormatter::GetCurrentUnitsDimensionString(line.Point1.DistanceTo(line.Point2), false);
  parameters.Point1 = line.Point1;
  parameters.Point2 = line.Point2;
  parameters.DimensionsColor = parameters.DimensionsTextColor = Settings::DimensionsColor;
  parameters.OnEdited = line.CanEdit;
  parameters.ThisEditType = line.EditType;
  parameters.DimensionEditDirection = line.EditDirection;
  return parameters;
}

std::vector<DimensionParameters> MakeDimensionParameters(const std::vector<LineDimensionedShape>& lines) {
  return SelectArray(lines, [](const LineDimensionedShape& line) { return MakeDimensionParameters(line); });
}

AngleDimensionParameters MakeAngleParameters(const AngleDimensionShape& shape) {
  AngleDimensionParameters parameters;
  parameters.Text = shape.Angle.DimensionText;
  parameters.Position = shape.Angle.Position;
  parameters.Vector0 = shape.Angle.Direction1;
  parameters.Vector1 = shape.Angle.Direction2;
  parameters.Clockwize = shape.Angle.Clockwize;
  parameters.DimensionsColor = parameters.DimensionsTextColor = Settings::DimensionsColor;
  return parameters;
}

// `CanEdit` stays false, so no other length can be typed into a tool's measurement. The offset is
// set afterwards, as a LineDimensionedShape has no field to pass it on.
DimensionParameters PointMeasurablePrimitive::GetDimensionParameters() const {
  LineDimensionedShape line;
  line.Point1 = Point1;
  line.Point2 = Point2;
  line.Type = Type;
  DimensionParameters parameters = MakeDimensionParameters(line);
  parameters.DimensionOffset = Offset;
  return parameters;
}

void DimensionRegistry::AddDimensionsForShape(Ref<DimensionedShapeBase> shape) {
  // Checked before anything is stored, so a refused shape leaves the registry as it was.
  if (Find(*shape->DatamodelObject)) throw ArgumentError("The element has a dimensioned shape already.");
  _shapes.push_back(std::move(shape));
}

void DimensionRegistry::RemoveDimensionsForObject(const ModelObject& element) {
  // Erasing keeps the order of the remaining shapes, on which the choice between equally near
  // walls rests.
  std::erase_if(_shapes, [&](const auto& shape) { return shape->DatamodelObject.get() == &element; });
}

Ref<DimensionedShapeBase> DimensionRegistry::Find(const ModelObject& element) const {
  const auto found =
      std::ranges::find(_shapes, &element, [](const auto& shape) { return shape->DatamodelObject.get(); });
  return found == _shapes.end() ? Ref<DimensionedShapeBase>() : *found;
}

}  // namespace tessor
