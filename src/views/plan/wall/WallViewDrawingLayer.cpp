/*
 * Holds the shapes of an elevation between redraws, one per element, so that a change touches only
 * the shapes concerned. A `Refresh` makes the shape at the first call and later changes it in
 * place. `Space` must be set before that, and once it changes, everything drawn in it has to be
 * refreshed again. `RemoveAllBut` then drops what is no longer shown. The length line and the
 * tiling belong to no single element and are replaced as a whole.
 */
#include "views/plan/wall/WallViewDrawingLayer.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/dimensions/Dimension2D.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/TilingDrawer.h"
#include "views/plan/BodyTags.h"

namespace tessor {
namespace {

using BoxObjectPositionedItemDrawer::GetPickDepth;

DimensionParameters MeasureAlongFloor(const Wall& wall, const Room& room) {
  LineDimensionedShape line;
  // Since y counts down from the top, the wall height is the y of the floor. For a wall 4000 long
  // and 2500 high the line runs from (4000, 2500) to (0, 2500).
  line.Point1 = {WallExtensions::Length(wall), room.WallHeight};
  line.Point2 = {Distance::Zero, room.WallHeight};
  return MakeDimensionParameters(line);
}

}  // namespace

// Returns the element's shape, or stores an empty one and adds it to the layer. The colours and
// the hint count only at that first call. An element must be asked for with the same `TShape` each
// time, as the result of the cast is dereferenced unchecked.
template <class TShape>
UiAdapterShape<TShape>& WallViewDrawingLayer::GetBody(const Ref<ModelObject>& element, Float4 fill, Float4 stroke,
                                                      ZIndexHint hint) {
  Ref<IUiAdapterShape>& body = _bodies[element];
  if (!body) {
    body = MakeDrawable(TShape({}, {fill}, {stroke}), hint);
    AddItem(body);
  }
  return *As<UiAdapterShape<TShape>>(body);
}

void WallViewDrawingLayer::Refresh(const Ref<Wall>& wall) {
  auto& body = GetBody<AreaShape>(wall, Settings::ConstructionFillColor, Colors::Black, ZIndexHint::Wall);
  body.Change()->Area = wall->FrontFace->Area;
  body.Tags = BodyTags(wall, Settings::WallPickTolerance);
}

void WallViewDrawingLayer::Refresh(const Ref<Mural>& mural) {
  auto& body =
      GetBody<AreaShape>(mural, Settings::ConstructionFillColor, Settings::ConstructionStrokeColor, ZIndexHint::Mural);
  body.Change()->Area = MuralHelper::GetDrawableArea(*mural, Space);
  // The depth changes when the mural is moved, so the height and the tags are set anew at each
  // refresh.
  const Distance depth = GetPickDepth(*mural->Position, Space);
  body.SetHeight(depth);
  body.Tags = BodyTags(mural, Settings::BlockPickTolerance, depth);
}

// An object that stands at an angle is drawn as the rectangle around it.
void WallViewDrawingLayer::Refresh(const Ref<RoomObject>& object) {
  auto& body = GetBody<PolygonShape>(object, Settings::WallViewRoomObjectFillColor,
                                     Settings::WallViewRoomObjectStrokeColor, ZIndexHint::RoomObject);
  const auto outline =
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(*object->Position, Space));
  const auto rectangle = GetPolygon(BoundingBoxN<Float2>::FromPoints(outline));
  body.Change()->Path = {rectangle.begin(), rectangle.end()};
  const Distance depth = GetPickDepth(*object->Position, Space);
  body.SetHeight(depth);
  body.Tags = BodyTags(object, Settings::SaniPickTolerance, depth);
  body.Tags.Add(New<SecondaryItemTag<RoomObject>>(object));
}

void WallViewDrawingLayer::Refresh(const Ref<RoofBevel>& bevel) {
  auto& body =
      GetBody<AreaShape>(bevel, Settings::RoofBevelFillColor, Settings::ConstructionStrokeColor, ZIndexHint::RoofBevel);
  const ConstructionFace& face = *bevel->FrontFace;
  // A face without a coordinate space is taken to lie in the default one.
  body.Change()->Area =
      Geom2D::AreaTools::ReprojectAreaOnTarget(face.Area, face.CoordinateSpace.value_or(CoordinateSpace2d()), Space);
  body.Tags = std::vector<Ref<IShapeTag>>{New<SecondaryItemTag<RoofBevel>>(bevel)};
}

// In an elevation an opening is a single polygon.
void WallViewDrawingLayer::Refresh(const Ref<Aperture>& aperture) {
  // At least one polygon is expected here, since the first is used without a check.
  const auto drawn = ApertureDrawer::GetApertureShapeContainer(*aperture, ApertureLook::Elevation, Space);
  Ref<IUiAdapterShape>& body = _bodies[aperture];
  if (!body) {
    body = ApertureDrawer::ApertureUIAdapterShapeContainer(drawn).Polygons.front();
    // Set only once, as an opening's tags carry no depth that could change with its place. Later
    // refreshes replace just the path, and the colours stay those of the first drawing.
    body->Tags = BodyTags(aperture, Settings::AperturePickTolerance);
    AddItem(body);
  }
  As<UiAdapterShape<PolygonShape>>(body)->Change()->Path = drawn.Polygons.front().Path;
}

void WallViewDrawingLayer::RemoveAllBut(const std::vector<Ref<ModelObject>>& elements) {
  std::erase_if(_bodies, [&](const auto& drawn) {
    const bool isGone = !std::ranges::count(elements, drawn.first);
    // The shape must leave the layer before its entry is erased, because the entry is what leads
    // to it. An empty list of elements clears all bodies.
    if (isGone) RemoveItem(drawn.second);
    return isGone;
  });
}

void WallViewDrawingLayer::DrawLength(const Wall* wall, const Room& room, float zoom) {
  // Without a wall the new list is empty, so the old line is just removed.
  Replace(_length, wall ? Dimension2D(MeasureAlongFloor(*wall, room), zoom).GetShapes() : Shapes());
}

void WallViewDrawingLayer::DrawTiling(const std::vector<Ref<TiledSurfaceRegion>>& regions) {
  Replace(_tiling, TilingDrawer::DrawTiling(regions));
}

void WallViewDrawingLayer::Replace(Shapes& drawn, Shapes shapes) {
  // The old shapes are known only from `drawn`, so they have to be removed before it is
  // overwritten.
  RemoveItems(drawn);
  drawn = std::move(shapes);
  AddItems(drawn);
}

}  // namespace tessor
