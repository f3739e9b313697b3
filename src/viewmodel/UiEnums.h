#pragma once
#include "utility/EnumerationExtensions.h"

namespace tessor {

// The kind of the main view, as bit flags: RegionView is combined with FloorView or WallView to say which surface it
// shows.
enum class ViewType {
  None = 0,
  FloorView = 1,
  WallDrawingView = 2,
  WallView = 4,
  View3D = 8,
  RegionView = 16,
  View2D = 32
};
constexpr ViewType operator|(ViewType a, ViewType b) { return ViewType(int(a) | int(b)); }

namespace ViewTypes {
inline constexpr ViewType Floor = ViewType::FloorView | ViewType::View2D;
inline constexpr ViewType WallDrawing = ViewType::WallDrawingView | ViewType::View2D;
inline constexpr ViewType Wall = ViewType::WallView | ViewType::View2D;
inline constexpr ViewType FloorRegion = ViewType::RegionView | ViewType::View2D | ViewType::FloorView;
inline constexpr ViewType WallRegion = ViewType::RegionView | ViewType::View2D | ViewType::WallView;
}  // namespace ViewTypes

// The tabs of the side browser, and the pages of the panel with an element's values. The numbers are fixed.
enum class UiTab { WallMural = 0, Aperture = 1, Sani = 2, Region = 3, Tile = 4, Joint = 5, Material = 6 };
enum class UiTabPage {
  Wall = 0,
  Mural = 1,
  Aperture = 2,
  Sani = 3,
  Region = 4,
  Tile = 5,
  Joint = 6,
  Material = 7,
  RoofBevel = 8
};

}  // namespace tessor
