#pragma once
#include <vector>

#include "views/drawing/DrawingLayers.h"
#include "views/plan/floor/tools/KnotMarker.h"

namespace tessor {

// Shows where the next knot will be, and from which open ends the outline can go on.
class WallDrawingMarkers : public SimpleDrawingLayer2D {
 public:
  WallDrawingMarkers() : SimpleDrawingLayer2D("WallDrawing behavior drawing layer") {}

  void ShowKnot(Distance2 location);
  void ShowPossibleStarts(const std::vector<Distance2>& locations);
  void SetZoom(float zoom);
  void RemoveAll();

 private:
  struct PlacedMarker {
    KnotMarker Marker;
    Distance2 Location;
  };
  void Add(std::vector<PlacedMarker>& markers, const KnotMarker& marker, Distance2 location);

  std::vector<PlacedMarker> _knot;  // holds one marker at most
  std::vector<PlacedMarker> _possibleStarts;
  float _zoom = 1;
};

}  // namespace tessor
