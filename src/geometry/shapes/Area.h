#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

enum class AreaOp;
class GeneralPath;

// A region of the plane: closed rings without crossings, outlines and holes. The rings consist of lines and curves,
// called pieces (see Curve). Copies share them, so copying is cheap.
//
// Coordinates are rounded to single precision when an area is made. Add, Subtract, Intersect and ExclusiveOr never
// raise an error: where the exact outlines can't be combined, straight lines within 1 mm of them are, and if that fails
// too the area stays as it is.
class Area : public Shape {
 public:
  Area() = default;
  // The inside of a shape.
  explicit Area(const Shape& shape);
  Area(double x, double y, double width, double height);
  // The inside of a shape by the non-zero rule, with its curves as straight lines within the flatness.
  Area(const Shape& shape, double flatness);
  Ref<Shape> Copy() const override { return New<Area>(*this); }

  void Add(const Area& rhs);
  void Subtract(const Area& rhs);
  void Intersect(const Area& rhs);

  const CurveList& Curves() const;
  // `curves` must be rings as Curves() gives them, and nobody may change their pieces afterwards.
  void SetCurves(CurveList curves);
  void Linearize(double flatness);

  bool IsEmpty() const { return Curves().empty(); }
  // Whether all edges are straight.
  bool IsPolygonal() const;
  // Whether the area is empty or one axis-aligned rectangle.
  bool IsRectangular() const;

  // The bounds of an empty area are (0, 0, 0, 0).
  Rectangle2D GetBounds() const override;

  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  bool Intersects(double x, double y, double w, double h) const override;
  // Whether both areas cover the same region, however their outlines are divided.
  bool Equals(const Area& other) const;

  // The size of the region in square millimetres.
  double CalculateArea() const;
  // Whether the areas overlap by more than 1,000 mm².
  static bool Intersects(const Area& area1, const Area& area2);
  // One area for each outline, with its holes, the largest first.
  std::vector<Area> GetSplitCopy() const;

  // The area mapped by transform.CreateTransformedArea; empty if the mapped outline can't be resolved into rings.
  Area TransformSingle(const AffineTransform& transform) const;
  // Scales the area by the transform's Width and Height, rotates it by its Angle and moves it by its Offset. The
  // transform's matrix is not used. InverseTransform undoes this.
  Area Transform(const AffineTransform& transform) const;
  Area InverseTransform(const AffineTransform& transform) const;
  Area Translate(double tx, double ty) const;
  Area Move(double mx, double my) const { return Translate(mx, my); }
  Area Scale(double sx, double sy) const;

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;

  std::string ToString() const;

  // Not used by the planner:
  void ExclusiveOr(const Area& rhs);
  void Reset() { *this = Area(); }
  // Whether the area has one ring at most.
  bool IsSingular() const;
  // The number of rings.
  int GetMoveToQuantity() const;
  static int GetRingsNumber(const Area& area) { return area.GetMoveToQuantity(); }
  Rectangle2D GetLinearizedBounds() const;
  // As Contains, but also true for a point up to about half of eps outside.
  bool ApproximateContains(const Point2D& p, double eps = 1) const;
  // Whether both areas consist of the same pieces in the same order. It is quicker than Equals, but false for the same
  // region divided otherwise.
  bool OptimizedEquals(const Area& other) const;
  // Whether the areas overlap at all.
  bool IntersectsArea(const Area& area) const;
  // The size, in mm², of what lies in only one of the two areas.
  static double Compare(const Area& a1, const Area& a2);
  // Moves this area so that its bounds start at the origin.
  void Normalize();
  GeneralPath ToGeneralPath() const;
  // These write an area to a file of its own and read it back, for looking into a fault.
  void ToFile(const std::string& fileName) const;
  static Area FromFile(const std::string& fileName);
  // Writes the area under the next free name of the form: prefix, four digits, ".area".
  void ToFileInDir(const std::string& dirName, const std::string& filePrefix) const;

 private:
  void Combine(AreaOp op, const Area& rhs);

  std::shared_ptr<const CurveList> _curves;  // none for an empty area
  mutable std::optional<Rectangle2D> _cachedBounds;
};

}  // namespace tessor::Geom2D

namespace tessor {
using Geom2D::Area;
}
