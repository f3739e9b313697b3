#pragma once
#include <geos_c.h>

#include <iterator>

#include "math/vectors/Float2.h"
#include "utility/Owned.h"

namespace tessor {

// A shape of the GEOS library, which serves as an independent judge.
class GeosPolygon {
 public:
  // `ring` is any container of points with members X and Y.
  template <class Points>
  explicit GeosPolygon(const Points& ring) {
    auto size = unsigned(std::size(ring));
    auto* points = GEOSCoordSeq_create(size + 1, 2);
    for (unsigned i = 0; i <= size; i++) GEOSCoordSeq_setXY(points, i, ring[i % size].X, ring[i % size].Y);
    _shape.reset(GEOSGeom_createPolygon(GEOSGeom_createLinearRing(points), nullptr, 0));
  }
  // The polygon of a ring that may cross itself, filled by the even-odd rule.
  template <class Points>
  static GeosPolygon EvenOdd(const Points& ring) {
    return GeosPolygon(GEOSMakeValid(GeosPolygon(ring)._shape.get()));
  }

  double Area() const {
    double area = 0;
    GEOSArea(_shape.get(), &area);
    return area;
  }
  Float2 Centroid() const {
    GeosPolygon centroid(GEOSGetCentroid(_shape.get()));
    double x = 0, y = 0;
    GEOSGeomGetX(centroid._shape.get(), &x);
    GEOSGeomGetY(centroid._shape.get(), &y);
    return {float(x), float(y)};
  }
  bool Contains(Float2 point) const {
    return GEOSContains(_shape.get(), GeosPolygon(GEOSGeom_createPointFromXY(point.X, point.Y))._shape.get()) == 1;
  }
  bool Intersects(const GeosPolygon& other) const { return GEOSIntersects(_shape.get(), other._shape.get()) == 1; }
  GeosPolygon Intersection(const GeosPolygon& other) const {
    return GeosPolygon(GEOSIntersection(_shape.get(), other._shape.get()));
  }
  GeosPolygon Union(const GeosPolygon& other) const { return GeosPolygon(GEOSUnion(_shape.get(), other._shape.get())); }
  GeosPolygon Difference(const GeosPolygon& other) const {
    return GeosPolygon(GEOSDifference(_shape.get(), other._shape.get()));
  }
  GeosPolygon SymmetricDifference(const GeosPolygon& other) const {
    return GeosPolygon(GEOSSymDifference(_shape.get(), other._shape.get()));
  }
  GeosPolygon Clipped(Float2 min, Float2 max) const {
    return GeosPolygon(GEOSClipByRect(_shape.get(), min.X, min.Y, max.X, max.Y));
  }
  GeosPolygon ConvexHull() const { return GeosPolygon(GEOSConvexHull(_shape.get())); }
  GeosPolygon Triangulated() const { return GeosPolygon(GEOSConstrainedDelaunayTriangulation(_shape.get())); }
  // The polygon with all sides moved outwards by `distance`, with mitred corners.
  GeosPolygon Grown(double distance) const {
    return GeosPolygon(GEOSBufferWithStyle(_shape.get(), distance, 8, GEOSBUF_CAP_FLAT, GEOSBUF_JOIN_MITRE, 1e6));
  }

 private:
  explicit GeosPolygon(GEOSGeometry* shape) : _shape(shape) {}

  inline static const bool _isReady = (initGEOS(nullptr, nullptr), true);
  Owned<GEOSGeometry, GEOSGeom_destroy> _shape;
};

}  // namespace tessor
