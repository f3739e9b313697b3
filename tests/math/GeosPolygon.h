#pragma once
#include <geos_c.h>

#include <span>

#include "math/Float2.h"
#include "utility/Owned.h"

namespace tessor {

// A shape of the GEOS library, which serves as an independent judge.
class GeosPolygon {
 public:
  explicit GeosPolygon(std::span<const Float2> ring) {
    [[maybe_unused]] static const bool isReady = (initGEOS(nullptr, nullptr), true);
    auto* points = GEOSCoordSeq_create(unsigned(ring.size()) + 1, 2);
    for (unsigned i = 0; i <= ring.size(); i++)
      GEOSCoordSeq_setXY(points, i, ring[i % ring.size()].X, ring[i % ring.size()].Y);
    _shape.reset(GEOSGeom_createPolygon(GEOSGeom_createLinearRing(points), nullptr, 0));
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
  GeosPolygon ConvexHull() const { return GeosPolygon(GEOSConvexHull(_shape.get())); }
  // All sides moved outwards, with pointed corners.
  GeosPolygon Grown(double distance) const {
    return GeosPolygon(GEOSBufferWithStyle(_shape.get(), distance, 8, GEOSBUF_CAP_FLAT, GEOSBUF_JOIN_MITRE, 1e6));
  }

 private:
  explicit GeosPolygon(GEOSGeometry* shape) : _shape(shape) {}

  Owned<GEOSGeometry, GEOSGeom_destroy> _shape;
};

}  // namespace tessor
