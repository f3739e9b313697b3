#pragma once
#include <geos_c.h>

#include <memory>
#include <span>
#include <utility>

#include "math/Float2.h"

namespace tessor {

// A shape of the GEOS library, which serves as an independent judge.
class GeosPolygon {
 public:
  explicit GeosPolygon(std::span<const Float2> ring) {
    auto* points = GEOSCoordSeq_create_r(Context(), unsigned(ring.size()) + 1, 2);
    for (unsigned i = 0; i <= ring.size(); i++)
      GEOSCoordSeq_setXY_r(Context(), points, i, ring[i % ring.size()].X, ring[i % ring.size()].Y);
    _shape = GEOSGeom_createPolygon_r(Context(), GEOSGeom_createLinearRing_r(Context(), points), nullptr, 0);
  }
  GeosPolygon(GeosPolygon&& other) noexcept : _shape(std::exchange(other._shape, nullptr)) {}
  ~GeosPolygon() { GEOSGeom_destroy_r(Context(), _shape); }

  double Area() const {
    double area = 0;
    GEOSArea_r(Context(), _shape, &area);
    return area;
  }
  bool Contains(Float2 point) const {
    auto* other = GEOSGeom_createPointFromXY_r(Context(), point.X, point.Y);
    bool contains = GEOSContains_r(Context(), _shape, other) == 1;
    GEOSGeom_destroy_r(Context(), other);
    return contains;
  }
  Float2 Centroid() const {
    GeosPolygon centroid(GEOSGetCentroid_r(Context(), _shape));
    double x = 0, y = 0;
    GEOSGeomGetX_r(Context(), centroid._shape, &x);
    GEOSGeomGetY_r(Context(), centroid._shape, &y);
    return {float(x), float(y)};
  }
  GeosPolygon ConvexHull() const { return GeosPolygon(GEOSConvexHull_r(Context(), _shape)); }
  GeosPolygon Intersection(const GeosPolygon& other) const {
    return GeosPolygon(GEOSIntersection_r(Context(), _shape, other._shape));
  }
  // All sides moved outwards, with pointed corners.
  GeosPolygon Grown(double distance) const {
    return GeosPolygon(
        GEOSBufferWithStyle_r(Context(), _shape, distance, 8, GEOSBUF_CAP_FLAT, GEOSBUF_JOIN_MITRE, 1e6));
  }

 private:
  explicit GeosPolygon(GEOSGeometry* shape) : _shape(shape) {}
  static GEOSContextHandle_t Context() {
    static const std::unique_ptr<GEOSContextHandle_HS, decltype(&GEOS_finish_r)> context(GEOS_init_r(), GEOS_finish_r);
    return context.get();
  }

  GEOSGeometry* _shape;
};

}  // namespace tessor
