#pragma once
#include <array>
#include <unordered_map>
#include <vector>

#include "math/measurements/Distance.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Wall;

// The black contours of walls in the plan: a strip along each side, and one across each end that joins no other wall.
// They are as thick on the screen at every zoom.
class WallOutlines : public SimpleDrawingLayer2D {
 public:
  explicit WallOutlines(Distance strokeThickness) : _strokeThickness(strokeThickness) {}

  void SetWalls(const std::vector<Ref<Wall>>& walls);
  // Draws the wall, or draws it anew.
  void Update(const Ref<Wall>& wall);
  void Remove(const Ref<Wall>& wall);
  void SetZoom(float zoom);

 private:
  enum Strip { OuterSide, InnerSide, StartEnd, EndEnd };
  using Outline = std::array<Ref<UiAdapterShape<PolygonShape>>, 4>;

  Outline AddOutline();

  const Distance _strokeThickness;  // on the screen
  float _zoom = 1;
  std::unordered_map<Ref<Wall>, Outline> _outlines;
};

}  // namespace tessor
