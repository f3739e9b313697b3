/*
 * Turns the elements of a room into plan shapes and remembers which shapes belong to which
 * element. The first Refresh of an element makes its shapes, tags them and adds them to the layer;
 * later ones change the same shapes, and Remove takes them off and forgets them. Apertures and
 * roof slopes go through AddBoundObject and RemoveBoundObject, so that they can be hidden together
 * while their shapes are still kept up to date. The tiling and the area label are held outside the
 * maps of elements.
 */
#include "views/plan/floor/FloorViewDrawingLayer.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoofBevelExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "views/dimensions/AreaLabel.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawers/TilingDrawer.h"
#include "views/drawers/WallDrawer.h"
#include "views/plan/BodyTags.h"

namespace tessor {
namespace {

// Of boxes above each other, the one whose top is highest is drawn above the others, and the pointer hits it.
Distance GetTopHeight(const BoxObjectPositionInfo& position) { return position.Location.Z + position.Scale.Z / 2; }

std::vector<Float2> GetWallPolygon(const Wall& wall) {
  return Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(wall));
}

std::vector<Float2> GetRectangularObjectPolygon(const BoxObjectPositionInfo& position) {
  return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(position));
}

Area GetRoofBevelArea(const RoofBevel& bevel, const Room& room) {
  const Ref<Wall> wall = BindingExtensions::GetParentOfType<Wall>(bevel, room);
  // A slope without a parent wall gets an empty area: its shape stays known but covers nothing.
  if (!wall) return {};
  const CoordinateSpace2d slope = RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(bevel, room, *wall);
  // The area is given in the slope's own tilted plane, so it is projected onto the floor's plane
  // to get its outline as seen from above.
  return Geom2D::AreaTools::ReprojectAreaOnTarget(bevel.FrontFace->Area, slope,
                                                  FloorExtensions::GetFloorCoordinateSpace(room));
}

void Place(Image& picture, const RoomObject& object) {
  picture.Scale = object.GetDimensions().ToMM().XY();
  picture.Location = object.Position->Location.ToMM().XY();
  picture.Rotation = object.Position->Rotation;
}

ApertureDrawer::ApertureShapeContainer Draw(const Aperture& aperture) {
  return ApertureDrawer::GetApertureShapeContainer(aperture, ApertureLook::Plan, CoordinateSpace2d::XYSpace());
}

}  // namespace

FloorViewDrawingLayer::ToleranceSet FloorViewDrawingLayer::ToleranceSet::FromSettings() {
  // The values are matched to the fields by position. As the fields share one type, two swapped
  // values would still compile. Murals take the block tolerance and room objects the sani
  // tolerance.
  return {Settings::RoofBevelPickTolerance, Settings::WallPickTolerance, Settings::BlockPickTolerance,
          Settings::AperturePickTolerance,  Settings::SaniPickTolerance, Settings::RegionPickTolerance};
}

FloorViewDrawingLayer::FloorViewDrawingLayer(const ToleranceSet& tolerances, std::string name)
    : SimpleDrawingLayer2D(std::move(name)), _tolerances(tolerances) {}

void FloorViewDrawingLayer::Refresh(const Ref<Wall>& wall) {
  // Indexing the map adds a null entry for a wall not seen before, which the test below then
  // fills. The reference stays valid, as an unordered_map doesn't move its elements.
  Ref<UiAdapterShape<PolygonShape>>& shape = _walls[wall];
  if (!shape) {
    shape = MakeDrawable(PolygonShape({}, {Settings::ConstructionFillColor}, {Settings::ConstructionFillColor, 0}),
                         ZIndexHint::Wall, BodyTags(wall, _tolerances.Wall));
    AddItem(shape);
  }
  // Just the path is changed, so a colour given by SetFill outlasts later refreshes of the same
  // wall.
  shape->Change()->Path = GetWallPolygon(*wall);
}

void FloorViewDrawingLayer::Refresh(const Ref<Mural>& mural) {
  Ref<UiAdapterShape<AreaShape>>& shape = _murals[mural];
  if (!shape) {
    shape = MakeDrawable(AreaShape({}, {Settings::ConstructionFillColor}, {Colors::Black}), ZIndexHint::Mural);
    AddItem(shape);
  }
  shape->Change()->Area = MuralHelper::GetFloorViewDrawableArea(*mural);
  // `Location` is the middle of the box, so half its height is added: a mural with its middle at
  // 1000 mm and a height of 600 mm has its top at 1300 mm.
  const Distance top = GetTopHeight(*mural->Position);
  shape->SetHeight(top);
  // The pick height is fixed within the tag, so the tags are made anew whenever the mural may have
  // moved up or down. Walls have no such height and keep their first tags.
  shape->Tags = BodyTags(mural, _tolerances.Mural, top);
}

void FloorViewDrawingLayer::Refresh(const Ref<RoomObject>& roomObject) {
  RoomObjectShapes& shapes = _roomObjects[roomObject];
  // Picture and outline are made together, so testing one of them is enough. The picture carries
  // the body tags, the outline a secondary tag.
  if (!shapes.Picture) {
    Image picture;
    picture.Texture = roomObject->Data->TopPreviewDescriptor();
    shapes.Picture = MakeDrawable(std::move(picture), ZIndexHint::RoomObject);
    shapes.Outline = MakeDrawable(PolygonShape({}, {Settings::FloorViewRoomObjectFillColor}, {Colors::Black}),
                                  ZIndexHint::RoomObject, {New<SecondaryItemTag<RoomObject>>(roomObject)});
    AddItem(shapes.Picture);
    AddItem(shapes.Outline);
  }
  const Distance top = GetTopHeight(*roomObject->Position);
  // Both shapes get the same height, so that neither is separated from the other when objects
  // stand above one another.
  shapes.Picture->SetHeight(top);
  shapes.Outline->SetHeight(top);
  Place(*shapes.Picture->Change(), *roomObject);
  shapes.Picture->Tags = BodyTags(roomObject, _tolerances.RoomObject, top);
  shapes.Outline->Change()->Path = GetRectangularObjectPolygon(*roomObject->Position);
}

void FloorViewDrawingLayer::Refresh(const Ref<Aperture>& aperture) {
  const Distance top = aperture->FrontHalfCoordinateSpace().Origin.Z;
  const auto known = _apertures.find(aperture);
  if (known != _apertures.end()) {
    // The shapes that are already in the layer are changed in place, so they need no second
    // AddBoundObject. The body tags are renewed, because the pick height in them follows the
    // aperture's origin.
    known->second.UpdateShapes(Draw(*aperture));
    for (const auto& polygon : known->second.Polygons) polygon->Tags = BodyTags(aperture, _tolerances.Aperture, top);
    return;
  }
  ApertureShapes shapes(Draw(*aperture));
  for (const auto& polygon : shapes.Polygons) polygon->Tags = BodyTags(aperture, _tolerances.Aperture, top);
  shapes.AddSecondaryShapeTags(New<SecondaryItemTag<Aperture>>(aperture));
  // The shapes have to be handed over before the container is moved into the map. While bound
  // objects are hidden nothing is added here, and ShowBoundObjects adds the shapes from the map
  // later.
  AddBoundObject(shapes.GetAllShapes());
  _apertures.emplace(aperture, std::move(shapes));
}

void FloorViewDrawingLayer::RefreshRoofBevels(const Room& room) {
  // Slopes have no Remove of their own: those no longer in the room are dropped here, before the
  // remaining ones are redrawn.
  std::erase_if(_roofBevels, [&](const auto& drawn) {
    const bool isGone = !std::ranges::count(room.RoofBevels, drawn.first);
    if (isGone) RemoveBoundObject({drawn.second});
    return isGone;
  });
  for (const Ref<RoofBevel>& bevel : room.RoofBevels) {
    Ref<UiAdapterShape<AreaShape>>& shape = _roofBevels[bevel];
    if (!shape) {
      shape = MakeDrawable(AreaShape({}, {Settings::RoofBevelFillColor}, {Colors::Black}), ZIndexHint::RoofBevel,
                           BodyTags(bevel, _tolerances.RoofBevel));
      AddBoundObject({shape});
    }
    shape->Change()->Area = GetRoofBevelArea(*bevel, room);
  }
}

void FloorViewDrawingLayer::Remove(const Ref<Wall>& wall) {
  // `extract` takes the entry out of the map and keeps its shape alive until it has left the
  // layer. For a wall that isn't drawn it yields an empty node, and nothing happens.
  if (const auto drawn = _walls.extract(wall)) RemoveItem(drawn.mapped());
}

void FloorViewDrawingLayer::Remove(const Ref<Mural>& mural) {
  if (const auto drawn = _murals.extract(mural)) RemoveItem(drawn.mapped());
}

void FloorViewDrawingLayer::Remove(const Ref<RoomObject>& roomObject) {
  if (const auto drawn = _roomObjects.extract(roomObject))
    RemoveItems({drawn.mapped().Picture, drawn.mapped().Outline});
}

void FloorViewDrawingLayer::Remove(const Ref<Aperture>& aperture) {
  if (const auto drawn = _apertures.extract(aperture)) RemoveBoundObject(drawn.mapped().GetAllShapes());
}

void FloorViewDrawingLayer::RemoveAll() {
  // The maps must be emptied along with the layer. If an entry were left, the next Refresh would
  // find its shape and change it without adding it, and the element would stay invisible. Clear
  // takes off the tiles as well, so they are added again from `_tiling`.
  Clear();
  _walls.clear();
  _murals.clear();
  _roomObjects.clear();
  _apertures.clear();
  _roofBevels.clear();
  _areaDimension = {};
  AddItems(_tiling);
}

void FloorViewDrawingLayer::SetFill(const Wall& wall, Float4 color) {
  // The map's keys are owning references, while the caller passes a plain one, so the search
  // compares addresses and goes through the walls one by one.
  const auto drawn = std::ranges::find(_walls, &wall, [](const auto& entry) { return entry.first.get(); });
  if (drawn == _walls.end()) throw InvalidOperationError("The wall isn't drawn.");
  drawn->second->Change()->Brush = {color};
}

FloorViewDrawingLayer::Shapes FloorViewDrawingLayer::GetBoundObjects() const {
  Shapes shapes;
  for (const auto& [bevel, shape] : _roofBevels) shapes.push_back(shape);
  for (const auto& [aperture, drawn] : _apertures)
    for (const Ref<IUiAdapterShape>& shape : drawn.GetAllShapes()) shapes.push_back(shape);
  return shapes;
}

void FloorViewDrawingLayer::ShowBoundObjects(bool areShown) {
  // Without this test, a repeated call would add or remove the same shapes twice.
  if (areShown == _areBoundObjectsShown) return;
  if (!areShown) RemoveItems(GetBoundObjects());
  _areBoundObjectsShown = areShown;
  if (areShown) AddItems(GetBoundObjects());
}

void FloorViewDrawingLayer::AddBoundObject(const Shapes& shapes) {
  if (_areBoundObjectsShown) AddItems(shapes);
}

void FloorViewDrawingLayer::RemoveBoundObject(const Shapes& shapes) {
  if (_areBoundObjectsShown) RemoveItems(shapes);
}

void FloorViewDrawingLayer::DrawTiling(const Floor& floor) {
  // The previous list is overwritten, not taken off the layer. Call RemoveTiling first, or the old
  // tiles stay in the layer with nothing here that still refers to them.
  _tiling = TilingDrawer::DrawTiling(ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*floor.Face));
  AddItems(_tiling);
}

void FloorViewDrawingLayer::RemoveTiling() {
  RemoveItems(_tiling);
  _tiling.clear();
}

void FloorViewDrawingLayer::UpdateAreaDimension(const Room& room) {
  // No label comes back for a room that is too small, and then one drawn earlier is removed.
  // Otherwise the existing shape takes over the new text, so it is added to the layer just once.
  std::optional<Text> label = AreaLabel::MakeForScreen(room);
  if (!label) {
    if (_areaDimension) RemoveItem(_areaDimension);
    _areaDimension = {};
    return;
  }
  label->Brush = {Colors::Gray(0.6f)};
  label->Ground = {Colors::White};  // hides the tiles and the ridge of the roof, which would strike the figure through
  if (_areaDimension) {
    *_areaDimension->Change() = std::move(*label);
  } else {
    _areaDimension = MakeDrawable(std::move(*label), ZIndexHint::Gizmo, {New<RoomAreaTextTag>()});
    AddItem(_areaDimension);
  }
}

}  // namespace tessor
