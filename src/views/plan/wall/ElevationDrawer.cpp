/*
 * Builds the shapes of a wall's elevation from scratch on each call and keeps nothing between
 * calls. `DrawWall` works out the plane of the wall's front, picks the elements that belong to the
 * wall and passes each to the `Draw` overload for its type, which projects it into that plane.
 * Slopes and openings belong to the wall by their binding, murals and objects by `IsAtWall`, which
 * can also be asked on its own.
 */
#include "views/plan/wall/ElevationDrawer.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/drawers/ApertureDrawer.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

namespace tessor::ElevationDrawer {
namespace {

// The tags of an element's body.
template <class T>
std::vector<Ref<IShapeTag>> BodyTags(const Ref<T>& item, Distance tolerance, float pickHeight = 0) {
  // The wall and the openings leave `pickHeight` at 0, while murals and objects pass their depth,
  // so those win over the wall behind them.
  return {New<InteractiveItemTag<T>>(item), New<PickableShapeTag>(item, tolerance, pickHeight)};
}

// How far a box reaches into the room: of several, the pointer hits the one in front.
float GetPickDepth(const BoxObjectPositionInfo& position, const CoordinateSpace2d& plane) {
  // Starting at 0 keeps the depth from going negative for a box that lies wholly behind the wall's
  // front. A box whose corners are 50 and 600 mm in front of it gets 600.
  float depth = 0;
  for (const Distance3& corner : BoxObjectPositionedItemDrawer::GetPoints3D(position))
    depth = std::max(depth, Float3::Dot(corner.ToMM() - plane.OriginNative, plane.Normal));
  return depth;
}

Ref<IUiAdapterShape> Draw(const Ref<Wall>& wall) {
  return MakeDrawable(AreaShape(wall->FrontFace->Area, {Settings::ConstructionFillColor}, {Colors::Black}),
                      ZIndexHint::Wall, BodyTags(wall, Settings::WallPickTolerance));
}

Ref<IUiAdapterShape> Draw(const Ref<Mural>& mural, const CoordinateSpace2d& plane) {
  return MakeDrawable(AreaShape(MuralHelper::GetDrawableArea(*mural, plane), {Settings::ConstructionFillColor},
                                {Settings::ConstructionStrokeColor}),
                      ZIndexHint::Mural,
                      BodyTags(mural, Settings::BlockPickTolerance, GetPickDepth(*mural->Position, plane)));
}

// An object that stands at an angle is drawn as the rectangle around it.
Ref<IUiAdapterShape> Draw(const Ref<RoomObject>& object, const CoordinateSpace2d& plane) {
  // The polygon is what the turned box looks like in the wall's plane. Only its bounds are used
  // below, so the rectangle is as wide as the box's whole extent along the wall.
  const auto outline =
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetWallViewPolygon(*object->Position, plane));
  auto tags = BodyTags(object, Settings::SaniPickTolerance, GetPickDepth(*object->Position, plane));
  tags.push_back(New<SecondaryItemTag<RoomObject>>(object));
  const auto rectangle = GetPolygon(BoundingBoxN<Float2>::FromPoints(outline));
  return MakeDrawable(PolygonShape({rectangle.begin(), rectangle.end()}, {Settings::WallViewRoomObjectFillColor},
                                   {Settings::WallViewRoomObjectStrokeColor}),
                      ZIndexHint::RoomObject, std::move(tags));
}

Ref<IUiAdapterShape> Draw(const Ref<RoofBevel>& bevel, const CoordinateSpace2d& plane) {
  const ConstructionFace& face = *bevel->FrontFace;
  // The slope's area is given in its face's own plane and must be carried over to the wall's. A
  // face without a coordinate space is taken to lie in the default one.
  const Area area =
      Geom2D::AreaTools::ReprojectAreaOnTarget(face.Area, face.CoordinateSpace.value_or(CoordinateSpace2d()), plane);
  return MakeDrawable(AreaShape(area, {Settings::RoofBevelFillColor}, {Settings::ConstructionStrokeColor}),
                      ZIndexHint::RoofBevel, {New<SecondaryItemTag<RoofBevel>>(bevel)});
}

std::vector<Ref<IUiAdapterShape>> Draw(const Ref<Aperture>& aperture, const CoordinateSpace2d& plane) {
  ApertureDrawer::ApertureUIAdapterShapeContainer shapes(
      ApertureDrawer::GetApertureShapeContainer(*aperture, ApertureLook::Elevation, plane));
  for (const auto& tag : BodyTags(aperture, Settings::AperturePickTolerance)) shapes.AddPrimaryShapeTags(tag);
  return shapes.GetAllShapes();
}

}  // namespace

std::vector<Ref<IUiAdapterShape>> DrawWall(const Ref<Wall>& wall, const Room& room) {
  const CoordinateSpace2d plane = WallExtensions::GetWallFrontFaceCoordinateSpace(*wall, room);
  // Dereferences the element it is given, so the room's lists mustn't hold nulls.
  const auto isBound = [&](const auto& item) { return BindingExtensions::IsBoundTo(*item, *wall, room); };

  std::vector<Ref<IUiAdapterShape>> shapes = {Draw(wall)};
  for (const auto& mural : room.Murals)
    if (IsAtWall(*mural, *wall, room)) shapes.push_back(Draw(mural, plane));
  for (const auto& object : room.Objects)
    if (IsAtWall(*object, *wall, room)) shapes.push_back(Draw(object, plane));
  for (const auto& bevel : room.RoofBevels)
    if (isBound(bevel)) shapes.push_back(Draw(bevel, plane));
  for (const auto& aperture : room.Apertures)
    if (isBound(aperture))
      for (const auto& shape : Draw(aperture, plane)) shapes.push_back(shape);
  return shapes;
}

bool IsAtWall(const ModelObject& item, const Wall& wall, const Room& room) {
  const auto isNear = [&](const ModelObject& other) {
    return RoomExtensions::IsObjectInProximityWith(room.Indicators, other, wall);
  };
  // Only parents that are room objects count, so being bound to something else doesn't bring an
  // item into the elevation. A tap that is itself too far from the wall is still included if its
  // basin is near.
  return isNear(item) || std::ranges::any_of(BindingExtensions::GetParents(item, room), [&](const auto& parent) {
           return As<RoomObject>(parent) && isNear(*parent);
         });
}

}  // namespace tessor::ElevationDrawer
