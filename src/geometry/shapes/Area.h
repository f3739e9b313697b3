#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "geometry/shapes/Curve.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

enum class AreaOp;
class GeneralPath;

// A region of the plane: closed rings without crossings, outlines and holes. A cheap value: copies share their pieces.
//
// What goes in is rounded to single precision. The four operations never raise an error: where the exact outlines can't
// be combined, straight lines within 1 mm of them are, and if that fails too the area stays as it is.
class Area : public Shape {
 public:
  Area() = default;
  // The inside of a shape.
  explicit Area(const Shape& shape);
  Area(double x, double y, double width, double height);
  // The same with its curves as straight lines, inside by the non-zero rule.
  Area(const Shape& shape, double flatness);
  Ref<Shape> Copy() const override { return New<Area>(*this); }

  void Add(const Area& rhs);
  void Subtract(const Area& rhs);
  void Intersect(const Area& rhs);
  void ExclusiveOr(const Area& rhs);

  const CurveList& Curves() const;
  // The pieces must be rings as in an area, and nobody may change them afterwards.
  void SetCurves(CurveList curves);
  void Reset() { *this = Area(); }
  void Linearize(double flatness);

  bool IsEmpty() const { return Curves().empty(); }
  // Without curves.
  bool IsPolygonal() const;
  // Empty, or one rectangle along the axes.
  bool IsRectangular() const;
  // Of one ring at most.
  bool IsSingular() const;
  // The number of rings.
  int GetMoveToQuantity() const;
  static int GetRingsNumber(const Area& area) { return area.GetMoveToQuantity(); }

  // (0, 0, 0, 0) for an empty area.
  Rectangle2D GetBounds() const override;
  Rectangle2D GetLinearizedBounds() const;

  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  bool Intersects(double x, double y, double w, double h) const override;
  // Also true for a point about half of eps outside.
  bool ApproximateContains(const Point2D& p, double eps = 1) const;
  // They enclose the same region.
  bool Equals(const Area& other) const;
  // A quick look at the pieces in order, which may take equal regions for different ones.
  bool OptimizedEquals(const Area& other) const;

  // In square millimetres.
  double CalculateArea() const;
  // They overlap by more than 1,000 mm².
  static bool Intersects(const Area& area1, const Area& area2);
  // They overlap at all.
  bool IntersectsArea(const Area& area) const;
  // The area in which they differ.
  static double Compare(const Area& a1, const Area& a2);
  // One area for each outline, with its holes, the largest first.
  std::vector<Area> GetSplitCopy() const;

  // The region moved by a transform, any rule of its own included; empty if it can't be resolved there.
  Area TransformSingle(const AffineTransform& transform) const;
  // By the placement that the transform holds, not by its matrix: scaled by its sizes, turned by its angle and moved by
  // its offset. InverseTransform undoes it.
  Area Transform(const AffineTransform& transform) const;
  Area InverseTransform(const AffineTransform& transform) const;
  Area Translate(double tx, double ty) const;
  Area Move(double mx, double my) const { return Translate(mx, my); }
  Area Scale(double sx, double sy) const;
  // Moves this area so that its bounds start at the origin.
  void Normalize();

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
  GeneralPath ToGeneralPath() const;

  std::string ToString() const;
  // Areas in files of their own, to look into a fault.
  void ToFile(const std::string& fileName) const;
  static Area FromFile(const std::string& fileName);
  // Under the next free name: the prefix, four digits and ".area".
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
