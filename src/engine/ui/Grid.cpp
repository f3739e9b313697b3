/*
 * Measures the active children, derives column widths and row heights from them, and then moves
 * each child so that its bounds start at the top left of its place. Y grows upwards, so each row
 * lies at a smaller Y than the one before.
 */
#include "engine/ui/Grid.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

void Grid::Layout() {
  SceneObject& object = Object();
  struct Item {
    SceneObject* Object;
    Rect Bounds;
  };
  std::vector<Item> items;
  for (SceneObject* child : object.Children()) {
    if (child->Active()) items.push_back({child, Widget::Bounds(*child)});
  }

  // Each column is as wide as its widest item, each row as high as its highest.
  const std::size_t columns = Columns > 0 ? std::size_t(Columns) : std::max<std::size_t>(items.size(), 1);
  // The row count is rounded up: 7 items in 3 columns give (7 + 2) / 3 = 3 rows.
  std::vector<float> widths(columns, Cell.X), heights((items.size() + columns - 1) / columns, Cell.Y);
  for (std::size_t i = 0; i < items.size(); ++i) {
    float &width = widths[i % columns], &height = heights[i / columns];
    if (Cell.X == 0) width = std::max(width, items[i].Bounds.Width);
    if (Cell.Y == 0) height = std::max(height, items[i].Bounds.Height);
  }

  const Widget* area = object.Get<Widget>();
  const Rect rect = area ? area->LocalRect() : Rect{};
  Float2 corner(rect.X, rect.Y + rect.Height);
  for (std::size_t i = 0; i < items.size(); ++i) {
    const std::size_t column = i % columns;
    if (column == 0) corner.X = rect.X;
    const Rect& bounds = items[i].Bounds;
    Float3& position = items[i].Object->Position;
    // Moving by a difference keeps the offset between position and bounds: position 10, bounds
    // from 4 and corner 0 give 6.
    position.X = std::round(position.X + corner.X - bounds.X);
    position.Y = std::round(position.Y + corner.Y - (bounds.Y + bounds.Height));
    corner.X += widths[column] + Gap.X;
    if (column + 1 == columns) corner.Y -= heights[i / columns] + Gap.Y;
  }

  if (Grid* above = object.Parent() ? object.Parent()->Above<Grid>() : nullptr) above->Layout();
}

}  // namespace tessor::engine
