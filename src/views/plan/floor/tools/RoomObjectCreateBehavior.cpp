#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"

#include <algorithm>

#include "commands/EditInfos.h"
#include "commands/RoomObjectCommands.h"
#include "model/ConstructionFace.h"
#include "model/FloorAndCeiling.h"
#include "model/ISelectionManager.h"
#include "model/Mural.h"
#include "model/Room.h"
#include "model/RoomExtensions.h"
#include "model/RoomObject.h"
#include "model/Settings.h"
#include "model/Wall.h"
#include "model/WallChain.h"
#include "model/WallExtensions.h"
#include "views/Events.h"
#include "views/constraints/Constraint.h"
#include "views/drawers/BoxObjectPositionedItemDrawer.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/InputEvents.h"
#include "views/snapping/ElementSnappingFactories.h"

namespace tessor::FloorBehaviors {
namespace {

Ref<UiAdapterShape<Image>> MakePicture(const RoomObjectData& data) {
  Image picture;
  picture.Texture = data.TopPreviewDescriptor();
  picture.Scale = data.Dimensions.ToMM().XY();
  return MakeDrawable(std::move(picture), ZIndexHint::RoomObjectHighlight, {New<RoomObjectPreviewTag>()});
}

Ref<UiAdapterShape<PolygonShape>> MakeOutline() {
  return MakeDrawable(PolygonShape({}, {Settings::FloorViewRoomObjectFillColor}, {Settings::ConstructionStrokeColor}),
                      ZIndexHint::Gizmo, {New<RoomObjectPreviewTag>()});
}

}  // namespace

RoomObjectCreateBehavior::RoomObjectCreateBehavior(Ref<RoomObjectData> roomObjectData)
    : PlacingTool(true),
      _preview(New<RoomObject>(std::move(roomObjectData))),
      _previewDimensionShape(_preview, *_preview, _preview->Data->DimensioningType),
      _picture(MakePicture(*_preview->Data)),
      _outline(MakeOutline()) {
  _preview->Position->Scale = _preview->Data->Dimensions;
  Preview->AddItem(_picture);
  Preview->AddItem(_outline);

  const auto getWalls = [this] { return Context().Room().Walls; };
  RegisterSnapping(WallSnappingFactory(getWalls));
  RegisterSnapping(GridSnappingFactory());
  RegisterSnapping(MuralSnappingFactory([this] {
    std::vector<Ref<Mural>> murals = Context().Room().Murals;
    std::erase_if(murals, [](const Ref<Mural>& mural) { return bool(As<CornerMural>(mural)); });
    return murals;
  }));
  const auto getRegions = [this] {
    return ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*Context().Room().Floor->Face);
  };
  const auto getMiddle = [this] { return _preview->Position->Location.XY().ToMM(); };
  const auto usesMiddles = [this] { return _preview->Data->DimensioningType == DimensioningType::TopCenter; };
  for (const auto& factory : TileSnappingFactories(getRegions, getMiddle, usesMiddles)) RegisterSnapping(factory);
  RegisterSnapping(WallOffsetLinesSnappingFactory(
      getWalls,
      [this] { return Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(*_preview->Position)); },
      [this] { return IsCenteredOnTiles(*_preview->Position); }));
}

void RoomObjectCreateBehavior::OnActivate() {
  PlacingTool::OnActivate();
  const Room& room = Context().Room();
  if (!room.Walls.empty()) {
    std::vector<Distance2> corners;
    for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnotsInOrder(room)) corners.push_back(knot->Location);
    _constraint.emplace(corners, View().GetCoordinateSpace());
  }
  _preview->Position->Location = RoomObjectPlacementHelper::GetRoomObjectMountingPosition(
      RoomExtensions::GetTopViewRoomCentroid(room), *_preview->Data);
}

void RoomObjectCreateBehavior::MovePreview(Distance2 snapped, Distance2 unsnapped) {
  *_preview->Position = GetPositionAt(snapped, unsnapped);
  Image& picture = *_picture->Change();
  picture.Location = _preview->Position->Location.XY().ToMM();
  picture.Rotation = _preview->Position->Rotation;
  _outline->Change()->Path =
      Distance2::ToMmArray(BoxObjectPositionedItemDrawer::GetTopViewPolygon(*_preview->Position));
  ShowDimensions(_previewDimensionShape);
}

BoxObjectPositionInfo RoomObjectCreateBehavior::GetPositionAt(Distance2 snapped, Distance2 unsnapped) const {
  BoxObjectPositionInfo position = TurnToNearestWall(unsnapped);
  if (_constraint && !FreeMovement) return _constraint->CalculateFinalPosition(position, snapped, unsnapped, true);
  position.Location = {snapped, position.Location.Z};
  return position;
}

BoxObjectPositionInfo RoomObjectCreateBehavior::TurnToNearestWall(Distance2 pointer) const {
  BoxObjectPositionInfo position = *_preview->Position;
  if (const Ref<Wall> wall = RoomExtensions::TryGetNearestWall(Context().Room(), pointer))
    position.Rotation = WallExtensions::Angle(*wall);
  return position;
}

// Some objects are laid out by their middle where there are tiles.
bool RoomObjectCreateBehavior::IsCenteredOnTiles(const BoxObjectPositionInfo& position) const {
  if (_preview->Data->DimensioningType != DimensioningType::TopCenter) return false;
  const Float2 middle = position.Location.XY().ToMM();
  return std::ranges::any_of(
      ConstructionFaceExtensions::GetRegionsOfType<TiledSurfaceRegion>(*Context().Room().Floor->Face),
      [&](const Ref<TiledSurfaceRegion>& region) { return region->FinalArea.Contains(middle.X, middle.Y); });
}

bool RoomObjectCreateBehavior::Place() {
  const auto creation = New<CreateRoomObjectCommand>(Context().Room(), *_preview->Position, _preview->Data);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewRoomObject);
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent(creation->NewRoomObject));
  return true;
}

void RoomObjectCreateBehavior::Cancel() {
  PushEvent(CrossBehaviorInteractionEvents::RoomObjectPlaceBehaviorDeactivateEvent({}));
}

std::vector<Distance2> RoomObjectCreateBehavior::GetSnappingPoints(const PointEventPosition& pointer) {
  const BoxObjectPositionInfo position = GetPositionAt(pointer.World2DPosition, pointer.World2DPosition);
  if (IsCenteredOnTiles(position)) return {position.Location.XY()};
  return BoxObjectPositionedItemDrawer::GetTopViewPolygon(position);
}

Ref<IConstraint> RoomObjectCreateBehavior::GetConstraint(const PointEventPosition& pointer) {
  if (!_constraint) return EmptyConstraint::Instance();
  return _constraint->ConstrainSnapping(GetPositionAt(pointer.World2DPosition, pointer.World2DPosition));
}

}  // namespace tessor::FloorBehaviors
