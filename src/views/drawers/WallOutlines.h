#pragma once
#include <array>
#include <unordered_map>
#include <vector>

#include "math/measurements/Distance.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Wall;

// The black contours of walls in the plan: a line along each side, and one across each end that joins no other wall.
// Each line is drawn as a thin polygon (a strip), which keeps its width on the screen at every zoom.
class WallOutlines : public SimpleDrawingLayer2D {
 public:
  explicit WallOutlines(Distance strokeThickness) : _strokeThickness(strokeThickness) {}

  void RebuildOutlines(const std::vector<Ref<Wall>>& walls);
  // Adds the wall's outline, or updates it if it is already drawn.
  void UpdateOutline(const Ref<Wall>& wall);
  void RemoveOutline(const Ref<Wall>& wall);
  void SetZoom(float zoom);

  // Not used by the planner:
  // Colours the whole contour of one drawn wall, its joined ends too.
  void SetSelectionOutline(const Ref<Wall>& wall, Float4 color);
  void RemoveSelectionOutline();

 private:
  enum Strip { OuterSide, InnerSide, StartEnd, EndEnd };
  using Outline = std::array<Ref<UiAdapterShape<PolygonShape>>, 4>;

  Outline AddOutline();

  const Distance _strokeThickness;  // on the screen
  float _zoom = 1;
  std::unordered_map<Ref<Wall>, Outline> _outlines;
  Ref<Wall> _selectedWall;  // null if no outline is coloured
  Float4 _selectionColor;
};

}  // namespace tessor
