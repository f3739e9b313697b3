/*
 * Builds the background shapes for the regions of a floor or of a wall. Both functions only return
 * new shapes and leave it to the caller to put them on a layer. The floor is drawn from the
 * outlines seen from above, while for a wall everything is expressed in the plane of the face that
 * the caller passes.
 */
#include "views/plan/region/Linings.h"

#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "utility/OfType.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/WallDrawer.h"

namespace tessor::Linings {
namespace {

constexpr Float4 WallFill = Colors::WithAlpha(Colors::Gray(0.1f), 0.5f);
constexpr Float4 WallStroke = Colors::WithAlpha(Colors::Gray(0.9f), 0.8f);

template <class TShape>
Ref<IUiAdapterShape> Draw(TShape shape, ZIndexHint hint) {
  // Every shape of both linings is made here, so each one carries the tag that marks it as lining.
  return MakeDrawable(std::move(shape), hint, {New<LiningShapeTag>()});
}

Ref<IUiAdapterShape> DrawObject(const std::vector<Distance2>& outline) {
  return Draw(PolygonShape(Distance2::ToMmArray(outline), {Settings::WallViewRoomObjectFillColor},
                           {Settings::WallViewRoomObjectStrokeColor}),
              ZIndexHint::Mural);
}

}  // namespace

Shapes FloorLining(const Room& room) {
  Shapes shapes;
  for (const Ref<Wall>& wall : room.Walls)
    shapes.push_back(
        Draw(PolygonShape(Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(*wall)), {WallFill}, {WallStroke}),
             ZIndexHint::Wall));
  for (const Ref<Mural>& mural : room.Murals)
    shapes.push_back(Draw(AreaShape(MuralHelper::GetFloorViewDrawableArea(*mural), {Settings::ConstructionFillColor},
                                    {Settings::ConstructionStrokeColor}),
                          ZIndexHint::Mural));
  for (const Ref<RoomObject>& object : room.Objects)
    shapes.push_back(DrawObject(BoxObjectPositionedItemDrawer::GetTopViewPolygon(*object->Position)));
  return shapes;
}

Shapes WallLining(const Wall& wall, const Room& room, const ConstructionFace& inPlaneOf) {
  // The area is given in the front face's own coordinates, so it is carried over to the other
  // face. Otherwise it would be out of place against the objects, which are projected onto that
  // plane below.
  const Area front = Surfaces::Carry(wall.FrontFace->Area, *wall.FrontFace, inPlaneOf);
  Shapes shapes = {Draw(AreaShape(front, {WallFill}, {WallStroke}), ZIndexHint::Wall)};
  const CoordinateSpace2d& plane = inPlaneOf.CoordinateSpace.value();
  // The search for boxes near the wall can find other kinds of elements too, and only the room
  // objects among them are drawn.
  for (const Ref<RoomObject>& object : OfType<RoomObject>(RoomExtensions::GetBoxesAt(room, wall)))
    shapes.push_back(DrawObject(BoxObjectPositionedItemDrawer::GetWallViewPolygon(*object->Position, plane)));
  return shapes;
}

}  // namespace tessor::Linings
