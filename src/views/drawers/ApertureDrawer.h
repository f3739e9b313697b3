#pragma once
#include <vector>

#include "views/drawing/ApertureLook.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Aperture;
struct BlockCornerPoints;
struct CoordinateSpace2d;
struct Distance3;

// Doors and windows as 2D views show them.
namespace ApertureDrawer {

struct ApertureShapeContainer {
  std::vector<PolygonShape> Polygons;  // the outline
  std::vector<Path> Line;              // the leaves of a door, wide open
  std::vector<Pie> Arc;                // where they swing
};

// For a view with this look and plane. Raises an InvalidOperationError for a view that shows no openings.
ApertureShapeContainer GetApertureShapeContainer(const Aperture& aperture, ApertureLook look,
                                                 const CoordinateSpace2d& viewSpace);

std::vector<Float2> GetTopViewPolygon(const BlockCornerPoints& corners);
// The front in the plane of a wall. An opening that isn't in the room yet is given by its size and its frame.
std::vector<Distance2> GetWallViewShape(const Aperture& aperture, const CoordinateSpace2d& space);
std::vector<Distance2> GetWallViewShape(Distance3 size, const CoordinateSpace2d& source,
                                        const CoordinateSpace2d& target);

// The drawables of one opening. They stay the same while it moves and changes.
class ApertureUIAdapterShapeContainer {
 public:
  ApertureUIAdapterShapeContainer() = default;
  explicit ApertureUIAdapterShapeContainer(const ApertureShapeContainer& shapes);

  std::vector<Ref<UiAdapterShape<PolygonShape>>> Polygons;
  std::vector<Ref<UiAdapterShape<Path>>> Line;
  std::vector<Ref<UiAdapterShape<Pie>>> Arc;

  std::vector<Ref<IUiAdapterShape>> GetAllShapes() const;
  // Takes over the geometry, and leaves the looks.
  void UpdateShapes(const ApertureShapeContainer& shapes);
  void AddPrimaryShapeTags(const Ref<IShapeTag>& tag);    // to the outline
  void AddSecondaryShapeTags(const Ref<IShapeTag>& tag);  // to the leaves

  // A layer of their own, for an opening that isn't drawn by its view.
  Ref<IDrawingLayer2D> GetDrawingLayer();

 private:
  Ref<SimpleDrawingLayer2D> _layer;
};

}  // namespace ApertureDrawer

}  // namespace tessor
