#include "views/dimensions/DimensionedShapes.h"

#include <algorithm>

#include "model/DistanceFormatter.h"
#include "model/Settings.h"
#include "model/Wall.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {

DimensionedShapeBase::DimensionedShapeBase(Ref<ModelObject> datamodelObject)
    : DatamodelObject(std::move(datamodelObject)) {}

DimensionedShapeBase::~DimensionedShapeBase() = default;

WallDimensionedShape::WallDimensionedShape(const Ref<Wall>& wall) : LineDimensionedShape(wall) {
  Type = DimensionType::BareBottom;
  EditType = tessor::EditType::Self;
  Point1 = wall->StartKnot->Location;
  Point2 = wall->EndKnot->Location;
}

void WallDimensionedShape::UpdateShape(const DimensionRegistry&, const Room&) {
  const auto wall = As<Wall>(DatamodelObject);
  Point1 = wall->StartKnot->Location;
  Point2 = wall->EndKnot->Location;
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

void DimensionRegistry::Add(Ref<DimensionedShapeBase> shape) {
  if (Find(*shape->DatamodelObject)) throw ArgumentError("The element has a dimensioned shape already.");
  _shapes.push_back(std::move(shape));
}

void DimensionRegistry::Remove(const ModelObject& element) {
  std::erase_if(_shapes, [&](const auto& shape) { return shape->DatamodelObject.get() == &element; });
}

Ref<DimensionedShapeBase> DimensionRegistry::Find(const ModelObject& element) const {
  const auto found =
      std::ranges::find(_shapes, &element, [](const auto& shape) { return shape->DatamodelObject.get(); });
  return found == _shapes.end() ? Ref<DimensionedShapeBase>() : *found;
}

}  // namespace tessor
