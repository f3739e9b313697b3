/*
 * Turns doors and windows into plain shapes, and those into drawables that are kept and edited in
 * place. From above, a door gets its outline plus a line and a sector for each hinged leaf, while
 * a window gets just the hull of its projected corners. In an elevation both are drawn as their
 * projected front. The shape containers are plain values, so they can be computed anew after a
 * change and handed to UpdateShapes, which matches them to the drawables by index.
 */
#include "views/drawers/ApertureDrawer.h"

#include <algorithm>

#include "commands/core/EditInfos.h"
#include "math/polygons/ConvexHull.h"
#include "model/derived/ApertureExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Errors.h"

namespace tessor::ApertureDrawer {

namespace {

using ApertureOpenings = ConstructiveAperture::ApertureOpenings;

PolygonShape GetPolygon(std::vector<Float2> points) {
  return {std::move(points), {Settings::ApertureBodyFillColor}, {Settings::ApertureBodyStrokeColor}};
}

// The leaves of a door that turn on hinges.
std::vector<ApertureOpenings> GetLeaves(const DoorLeaves& door) {
  // A door that doesn't turn on hinges gets no leaves, so only its outline is drawn.
  if (door.TransformationType != DoorTransformationType::Rotate) return {};
  if (!door.Openings.empty()) return door.Openings;
  // The size of a leaf is the fraction of the door's width at which it ends, counted from the
  // left, so a single leaf that fills the door has size 1.
  return {{1, door.Hinges}};
}

// `closed` and `open` are the directions in which the leaf points from its hinge.
void AddLeaf(ApertureShapeContainer& shapes, Float2 hinge, Float2 closed, Float2 open, float width) {
  shapes.Line.emplace_back(std::vector{hinge, hinge + open * width},
                           Pen{Settings::ApertureLineStrokeColor, Settings::ApertureLineStrokeThickness});

  Pie arc(hinge, width, {Settings::ApertureEllipseFillColor},
          {Settings::ApertureEllipseStrokeColor, Settings::ApertureArcStrokeThickness});
  // The angles of a pie start at -y and run towards +x.
  const Float2 start = Float2::ScalarCross(closed, open) > 0 ? closed : open;
  // A polar angle starts at +x, a quarter turn after the start of a pie, hence the added 90
  // degrees. The sector must begin at whichever direction comes first in the turning sense. With
  // `closed` (1, 0) and `open` (0, 1) the cross product is 1, so it begins at `closed`, and the
  // pie runs from 90 to 180 degrees.
  const Angle quarter = Angle::FromDegrees(90);
  arc.StartDegree = start.GetPolarAngle() + quarter;
  arc.EndDegree = arc.StartDegree + quarter;
  shapes.Arc.push_back(std::move(arc));
}

// A leaf that opens into the room hangs on the front edge, one that opens outwards on a back corner of the opening.
void AddLeaves(ApertureShapeContainer& shapes, const BlockCornerPoints& corners, const DoorLeaves& door) {
  const Float2 left = corners.LeftBottomFront.XY(), right = corners.RightBottomFront.XY();
  // The opening must have some width, as its direction is taken from its two front corners.
  const Float2 direction = (right - left).Normalize();
  const bool opensOutside = door.OpeningDirection == OpeningDirections::Outside;
  const Float2 open = opensOutside ? direction.CcwOrt() : direction.CwOrt();

  float start = 0;
  // The leaves must be listed from left to right, since each starts where the one before it ended.
  // In a door 1600 wide, leaves with the sizes 0.5 (left) and 1 (right) are both 800 wide: the
  // first hangs at 0 and points right, the second hangs at 1600 and points left.
  for (const ApertureOpenings& leaf : GetLeaves(door)) {
    const bool hangsRight = leaf.hingeDirection == HingesDirections::Right;
    Float2 hinge = Float2::Lerp(left, right, hangsRight ? leaf.size : start);
    if (opensOutside) hinge = (hangsRight ? corners.RightBottomBack : corners.LeftBottomBack).XY();
    AddLeaf(shapes, hinge, hangsRight ? -direction : direction, open, (right - left).Length() * (leaf.size - start));
    start = leaf.size;
  }
}

ApertureShapeContainer DrawFromAbove(const Aperture& aperture) {
  const ApertureEditInfo info = GetTopViewApertureInfo(aperture);
  if (aperture.Data->OpeningType == OpeningType::Door) return DrawDoor(aperture, info);
  // Projecting onto the XY plane gives the view from above. The leaves stay empty because only
  // doors use them.
  return GetApertureShapeContainer(info.Size, aperture.Data->OpeningType, info.CoordinateSpace,
                                   CoordinateSpace2d::XYSpace(), {});
}

template <class TShape>
std::vector<Ref<UiAdapterShape<TShape>>> MakeDrawables(const std::vector<TShape>& shapes) {
  return SelectArray(shapes, [](const TShape& shape) { return MakeDrawable(shape, ZIndexHint::Aperture); });
}

}  // namespace

ApertureShapeContainer GetApertureShapeContainer(const Aperture& aperture, ApertureLook look,
                                                 const CoordinateSpace2d& viewSpace) {
  switch (look) {
    case ApertureLook::Plan:
      return DrawFromAbove(aperture);
    case ApertureLook::Elevation: {
      ApertureShapeContainer shapes;
      shapes.Polygons = {GetPolygon(Distance2::ToMmArray(GetWallViewShape(aperture, viewSpace)))};
      return shapes;
    }
    case ApertureLook::None:
      break;
  }
  // Reached for `None` and for a value outside the enum, as the other cases return.
  throw InvalidOperationError("This view type is not supported!");
}

ApertureShapeContainer GetApertureShapeContainer(Distance3 scale, OpeningType type, const CoordinateSpace2d& source,
                                                 const CoordinateSpace2d& target, const DoorLeaves& leaves) {
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(scale, source);
  if (type == OpeningType::Door) return DrawDoor(corners, leaves);
  if (type != OpeningType::Window) throw InvalidOperationError("This aperture type is not supported!");

  std::vector<Float2> points;
  for (const Float3& corner : corners.Enumerate()) points.push_back(target.Project(corner));
  ApertureShapeContainer shapes;
  // A box is convex, so the hull of its projected corners is its silhouette from any direction.
  // Corners that fall inside it or onto each other drop out.
  shapes.Polygons = {GetPolygon(ConvexHull::CalculateConvexHull(std::move(points)))};
  return shapes;
}

ApertureEditInfo GetTopViewApertureInfo(const Aperture& aperture) {
  return {aperture.Scale, aperture.FrontHalfCoordinateSpace()};
}

ApertureShapeContainer DrawDoor(const Aperture& aperture, const ApertureEditInfo& info) {
  ApertureShapeContainer shapes =
      DrawDoor(ApertureExtensions::GetCorners(info.Size, info.CoordinateSpace),
               {aperture.HingesDirection, aperture.OpeningDirection, aperture.Data->DoorTransformationType,
                aperture.Data->ApertureOpeningsData});
  // The leaves keep the box of `info`, while the outline is replaced by that of the opening, so
  // the two may differ if a caller passes another box. This relies on the other overload having
  // added a polygon.
  shapes.Polygons.front().Path = GetTopViewPolygon(ApertureExtensions::GetCorners(aperture));
  return shapes;
}

ApertureShapeContainer DrawDoor(const BlockCornerPoints& corners, const DoorLeaves& leaves) {
  ApertureShapeContainer shapes;
  shapes.Polygons = {GetPolygon(GetTopViewPolygon(corners))};
  AddLeaves(shapes, corners, leaves);
  return shapes;
}

Distance GetApertureThickness(const Aperture& aperture, const Room& room) {
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, room);
  // Only an opening without a host falls back to its own thickness; a host that isn't a wall
  // raises an error below.
  if (!binding) return aperture.Data->BaseThickness();
  if (const auto wall = As<Wall>(binding->Parent->DataModelParent())) return wall->Thickness;
  throw NotImplementedError("This biding type is not supported!");
}

std::vector<Float2> GetTopViewPolygon(const BlockCornerPoints& corners) {
  std::vector<Float2> points;
  // Without their heights, the top and bottom corners of an upright box coincide. The hull removes
  // these duplicates and puts the rest in order around the outline.
  for (const Float3& corner : corners.Enumerate()) points.push_back(corner.XY());
  return ConvexHull::CalculateConvexHull(std::move(points));
}

std::vector<Distance2> GetWallViewShape(const Aperture& aperture, const CoordinateSpace2d& space) {
  return GetWallViewShape(aperture.Scale, aperture.FrontHalfCoordinateSpace(), space);
}

std::vector<Distance2> GetWallViewShape(Distance3 size, const CoordinateSpace2d& source,
                                        const CoordinateSpace2d& target) {
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(size, source);
  // The corners are listed around the rectangle, not in pairs, because they may be returned in
  // this order without passing through the hull. Any other order could make the outline cross
  // itself.
  const std::vector<Float3> front{corners.LeftBottomFront, corners.LeftTopFront, corners.RightTopFront,
                                  corners.RightBottomFront};
  const std::vector<Float2> projected = target.Project(front), hull = ConvexHull::CalculateConvexHull(projected);
  // Seen edge on, the hull is a line of two points, which is no polygon and could not be drawn.
  return Distance2::FromNativeArray(hull.size() < 3 ? projected : hull);
}

ApertureUIAdapterShapeContainer::ApertureUIAdapterShapeContainer(const ApertureShapeContainer& shapes)
    : Polygons(MakeDrawables(shapes.Polygons)), Line(MakeDrawables(shapes.Line)), Arc(MakeDrawables(shapes.Arc)) {}

std::vector<Ref<IUiAdapterShape>> ApertureUIAdapterShapeContainer::GetAllShapes() const {
  std::vector<Ref<IUiAdapterShape>> all(Arc.begin(), Arc.end());
  all.insert(all.end(), Line.begin(), Line.end());
  all.insert(all.end(), Polygons.begin(), Polygons.end());
  return all;
}

// Shapes and drawables are paired by index, and whatever has no partner is left alone: surplus
// shapes aren't shown, and surplus drawables keep their old geometry. When a door gets another
// number of leaves, a new container is therefore needed.
void ApertureUIAdapterShapeContainer::UpdateShapes(const ApertureShapeContainer& shapes) {
  for (size_t i = 0; i < std::min(Arc.size(), shapes.Arc.size()); i++) {
    Pie& arc = *Arc[i]->Change();
    const Pie& now = shapes.Arc[i];
    arc.Location = now.Location;
    arc.RadiusX = now.RadiusX;
    arc.RadiusY = now.RadiusY;
    arc.StartDegree = now.StartDegree;
    arc.EndDegree = now.EndDegree;
  }
  for (size_t i = 0; i < std::min(Line.size(), shapes.Line.size()); i++)
    Line[i]->Change()->Points = shapes.Line[i].Points;
  for (size_t i = 0; i < std::min(Polygons.size(), shapes.Polygons.size()); i++)
    Polygons[i]->Change()->Path = shapes.Polygons[i].Path;
}

void ApertureUIAdapterShapeContainer::AddPrimaryShapeTags(const Ref<IShapeTag>& tag) {
  for (const auto& polygon : Polygons) polygon->Tags.Add(tag);
}

void ApertureUIAdapterShapeContainer::AddSecondaryShapeTags(const Ref<IShapeTag>& tag) {
  for (const auto& arc : Arc) arc->Tags.Add(tag);
  for (const auto& line : Line) line->Tags.Add(tag);
}

Ref<IDrawingLayer2D> ApertureUIAdapterShapeContainer::GetDrawingLayer() {
  // The layer is built on the first call and then reused. It holds the same drawables as this
  // container, so later edits by UpdateShapes reach it, but drawables put into the public vectors
  // afterwards don't.
  if (!_layer) {
    _layer = New<SimpleDrawingLayer2D>("Aperture internal layer");
    _layer->AddItems(GetAllShapes());
  }
  return _layer;
}

}  // namespace tessor::ApertureDrawer
