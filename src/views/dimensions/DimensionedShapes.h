#pragma once
#include <string>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

class DimensionRegistry;
enum class DimensioningType;
struct Aperture;
struct IBoxPositionedItem;
struct ModelObject;
struct Room;
struct Wall;

// The dimensions of one element. It keeps the element alive, so that no other element can get the address by which the
// registry finds it.
struct DimensionedShapeBase {
  explicit DimensionedShapeBase(Ref<ModelObject> datamodelObject);
  virtual ~DimensionedShapeBase();
  // Measures the element again. `shapes` holds the walls that it may be measured to.
  virtual void UpdateShape(const DimensionRegistry& shapes, const Room& room) = 0;

  const Ref<ModelObject> DatamodelObject;
};

// One measured length of an element, from which a dimension line is drawn.
struct LineDimensionedShape {
  Distance2 Point1, Point2;
  DimensionType Type = DimensionType::Default;
  bool CanEdit = false;
  tessor::EditType EditType{};
  Float2 EditDirection;  // points from the element towards what the line measures to, such as a wall
};

// The length of a wall, from knot to knot.
struct WallDimensionedShape : DimensionedShapeBase, LineDimensionedShape {
  explicit WallDimensionedShape(const Ref<Wall>& wall);
  void UpdateShape(const DimensionRegistry& shapes, const Room& room) override;
};

// The angle between the two walls at a joint. For an element that isn't a `WallKnot2` it stays unset.
struct AngleDimensionShape : DimensionedShapeBase {
  struct DimensionAngle {
    std::string DimensionText;      // whole degrees
    Float2 Direction1, Direction2;  // from the joint along its next wall, and along its previous wall
    Distance2 Position;
    Distance Offset;
    bool Clockwize = true;
  };

  explicit AngleDimensionShape(Ref<ModelObject> knot);
  void UpdateShape(const DimensionRegistry&, const Room&) override { Measure(); }

  DimensionAngle Angle;

 private:
  void Measure();
};

struct CompositeDimensionedShape : DimensionedShapeBase {
  using DimensionedShapeBase::DimensionedShapeBase;
  std::vector<LineDimensionedShape> Lines;
};

// The width of a door or window, and how far it is from both ends of its wall.
struct ApertureDimensionedShape : CompositeDimensionedShape {
  explicit ApertureDimensionedShape(const Ref<Aperture>& aperture);
  void UpdateShape(const DimensionRegistry& shapes, const Room& room) override;

 private:
  const Aperture& _aperture;
};

// The distances of a block or an object from its nearest wall and that wall's ends.
struct RectangularDimensionShape : CompositeDimensionedShape {
  template <class TElement>
  RectangularDimensionShape(const Ref<TElement>& element, DimensioningType type)
      : RectangularDimensionShape(element, *element, type) {}
  void UpdateShape(const DimensionRegistry& shapes, const Room& room) override;

 private:
  RectangularDimensionShape(Ref<ModelObject> element, const IBoxPositionedItem& item, DimensioningType type);

  const IBoxPositionedItem& _item;
  const DimensioningType _type;
};

// The parameters to draw a dimension line, with its length formatted in the current units.
DimensionParameters MakeDimensionParameters(const LineDimensionedShape& line);
std::vector<DimensionParameters> MakeDimensionParameters(const std::vector<LineDimensionedShape>& lines);

AngleDimensionParameters MakeAngleParameters(const AngleDimensionShape& shape);

// A length between two places that a tool measures.
struct PointMeasurablePrimitive {
  Distance Offset = {};
  Distance2 Point1, Point2;
  DimensionType Type = DimensionType::Default;

  DimensionParameters GetDimensionParameters() const;
};

// The dimensioned shapes of a view, in the order in which they were added. Of equally near walls, a box is measured to
// the one added first.
class DimensionRegistry {
 public:
  // Raises an ArgumentError if the element has a shape already.
  void AddDimensionsForShape(Ref<DimensionedShapeBase> shape);
  void RemoveDimensionsForObject(const ModelObject& element);  // does nothing if it has no shape
  void Clear() { _shapes.clear(); }
  Ref<DimensionedShapeBase> Find(const ModelObject& element) const;  // null if it has no shape

  auto begin() const { return _shapes.begin(); }
  auto end() const { return _shapes.end(); }

 private:
  std::vector<Ref<DimensionedShapeBase>> _shapes;
};

}  // namespace tessor
