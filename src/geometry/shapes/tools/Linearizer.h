#pragma once
#include "geometry/Point2DCollection.h"

namespace tessor::Geom2D {
class Shape;
}

// Outlines as chords of one length.
namespace tessor::Geom2D::Linearizer {

// Chords of this length; the last one takes what is left.
Point2DCollection Make(double partLength, const Point2DCollection& pts);
Point2DCollection Make(double partLength, const Shape& shape);
// So many points.
Point2DCollection Make(int numParts, const Point2DCollection& pts);
Point2DCollection Make(int numParts, const Shape& shape);
// The length of a chord that gives so many points.
double GetPartLength(int numParts, const Point2DCollection& pts);
double GetPartLength(int numParts, const Shape& shape);

}  // namespace tessor::Geom2D::Linearizer
