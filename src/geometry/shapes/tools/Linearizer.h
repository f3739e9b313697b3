#pragma once
#include "geometry/Point2DCollection.h"

namespace tessor::Geom2D {
class Shape;
}

// Replaces an outline by chords that all have the same length.
// Not used by the planner.
namespace tessor::Geom2D::Linearizer {

// The ends of chords of partLength; the last chord takes what is left.
Point2DCollection Make(double partLength, const Point2DCollection& pts);
Point2DCollection Make(double partLength, const Shape& shape);
// The ends of chords whose length is chosen to give numParts points.
Point2DCollection Make(int numParts, const Point2DCollection& pts);
Point2DCollection Make(int numParts, const Shape& shape);
// The chord length at which dividing the outline into equal chords gives numParts points.
double GetPartLength(int numParts, const Point2DCollection& pts);
double GetPartLength(int numParts, const Shape& shape);

}  // namespace tessor::Geom2D::Linearizer
