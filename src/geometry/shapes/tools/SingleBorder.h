#pragma once
#include <vector>

#include "geometry/shapes/GeneralPath.h"
#include "utility/Ref.h"

// The layout of a border along an outline: its straight runs and its corners.
// Not used by the planner.
namespace tessor::Geom2D {

// On which side of the outline the border lies.
enum class CreatingTypes { Left, Right, Center };
// Whether a corner has a right angle (Ort) or not (Non).
enum class CornerTypes { Ort, Non };
enum class SingleBorderType { Line, Corner };

struct SingleBorder {
  SingleBorderType Type;
  GeneralPath Shape;
  Vector2D Vector;
  Point2D StartingPoint;
};

class SingleBorderCollection : public std::vector<Ref<const SingleBorder>> {
 public:
  using vector::vector;

  // The border after this one, with the list closed to a ring. None for a border that is alone, or not in the list.
  Ref<const SingleBorder> GetNext(const SingleBorder& border) const;
};

// A corner of a border. One made without values stands for "no corner".
struct SingleCorner {
  Point2D CornerPoint = Point2D::NaN();
  Point2D FirstProjection = Point2D::NaN(), SecondProjection = Point2D::NaN();
  Point2D SourcePoint = Point2D::NaN();
  bool IsStreight = false, IsInner = false;
};

class SingleCornerCollection : public std::vector<SingleCorner> {
 public:
  using vector::vector;

  // The first and the last corner are neighbours in a closed outline of at least three.
  SingleCorner GetNext(int index, bool isClosed) const;
  SingleCorner GetPrev(int index, bool isClosed) const;
};

}  // namespace tessor::Geom2D
