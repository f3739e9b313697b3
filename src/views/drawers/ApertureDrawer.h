#pragma once
#include <vector>

#include "model/products/ConstructiveAperture.h"
#include "views/drawing/ApertureLook.h"
#include "views/drawing/DrawingLayers.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

struct Aperture;
struct ApertureEditInfo;
struct BlockCornerPoints;
struct CoordinateSpace2d;
struct Distance3;
struct Room;

// Doors and windows as 2D views show them.
namespace ApertureDrawer {

struct ApertureShapeContainer {
  std::vector<PolygonShape> Polygons;  // the outline
  std::vector<Path> Line;              // the leaves of a door, wide open
  std::vector<Pie> Arc;                // the sectors through which a door's leaves swing
};

// How a door opens.
struct DoorLeaves {
  HingesDirections Hinges;  // used for the single leaf if `Openings` is empty
  OpeningDirections OpeningDirection;
  DoorTransformationType TransformationType;
  std::vector<ConstructiveAperture::ApertureOpenings> Openings;
};

// The shapes of an opening in a view that draws openings as `look` says and lies in the plane `viewSpace`. Raises an
// InvalidOperationError for `ApertureLook::None`.
ApertureShapeContainer GetApertureShapeContainer(const Aperture& aperture, ApertureLook look,
                                                 const CoordinateSpace2d& viewSpace);

// The shapes of an opening that isn't in the room, given by its size and its coordinate space `source`. A window is
// drawn in the plane `target`, a door always from above.
ApertureShapeContainer GetApertureShapeContainer(Distance3 scale, OpeningType type, const CoordinateSpace2d& source,
                                                 const CoordinateSpace2d& target, const DoorLeaves& leaves);

// The box by which an opening is drawn from above: that of the opening itself.
ApertureEditInfo GetTopViewApertureInfo(const Aperture& aperture);
// Draws a door from above. Its leaves are hinged on the box of `info`; its outline is that of `aperture` itself.
ApertureShapeContainer DrawDoor(const Aperture& aperture, const ApertureEditInfo& info);
ApertureShapeContainer DrawDoor(const BlockCornerPoints& corners, const DoorLeaves& leaves);

std::vector<Float2> GetTopViewPolygon(const BlockCornerPoints& corners);
// The opening's front, projected onto the plane of a wall. The second overload is for an opening that isn't in the room
// yet, given by its size and its coordinate space `source`.
std::vector<Distance2> GetWallViewShape(const Aperture& aperture, const CoordinateSpace2d& space);
std::vector<Distance2> GetWallViewShape(Distance3 size, const CoordinateSpace2d& source,
                                        const CoordinateSpace2d& target);

// The drawables of one opening. They are edited in place, not replaced, when the opening moves or changes.
class ApertureUIAdapterShapeContainer {
 public:
  ApertureUIAdapterShapeContainer() = default;
  explicit ApertureUIAdapterShapeContainer(const ApertureShapeContainer& shapes);

  std::vector<Ref<UiAdapterShape<PolygonShape>>> Polygons;
  std::vector<Ref<UiAdapterShape<Path>>> Line;
  std::vector<Ref<UiAdapterShape<Pie>>> Arc;

  std::vector<Ref<IUiAdapterShape>> GetAllShapes() const;
  // Copies the geometry of `shapes` into the drawables. Their pens and brushes stay, as they may be highlighted.
  void UpdateShapes(const ApertureShapeContainer& shapes);
  void AddPrimaryShapeTags(const Ref<IShapeTag>& tag);    // tags the opening's outline (Polygons)
  void AddSecondaryShapeTags(const Ref<IShapeTag>& tag);  // tags a door's leaves and their sectors (Line and Arc)

  // Not used by the planner:
  // A layer that holds just these drawables, for an opening that isn't drawn by its view.
  Ref<IDrawingLayer2D> GetDrawingLayer();

 private:
  Ref<SimpleDrawingLayer2D> _layer;
};

// Not used by the planner:
// The thickness of the opening's wall, or its own base thickness if it has no host. Raises a NotImplementedError if the
// host isn't a wall.
Distance GetApertureThickness(const Aperture& aperture, const Room& room);

}  // namespace ApertureDrawer

}  // namespace tessor
