#pragma once

namespace tessor {

// The kind of a drawable, which sets the order of drawing: smaller values lie on top. Among drawables of the same kind,
// the newer lies on top.
enum class ZIndexHint {
  None = 0,  // invalid: `ZIndexer` raises an error for it
  Dimension = 1,
  HighlightedGizmo = 2,
  Gizmo = 3,
  SnappingLine = 4,
  SnappingBody = 5,
  Tile = 6,
  RegionHighlight = 7,
  Region = 8,
  RoomObjectHighlight = 9,
  RoomObject = 10,
  ApertureHighlight = 11,
  Aperture = 12,
  MuralHighlight = 13,
  Mural = 14,
  WallHightlight = 15,
  Wall = 16,
  RoofBevelHightlight = 17,
  RoofBevel = 18,
  FloorWallTiling = 19,
  Grid = 20
};

}  // namespace tessor
