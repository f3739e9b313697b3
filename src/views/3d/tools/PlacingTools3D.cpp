/*
 * Implements four placing tools: for openings, blocks, corner murals and room objects. Each keeps
 * the last position or target found in a member; MovePreview updates it, and Place builds a
 * command from it, commits it, queues the new element for selection and pushes the event that ends
 * the tool. What happens without a valid position differs: blocks and room objects report
 * NoRoomEvent and go on, while openings and corner murals end as if cancelled.
 */
#include "views/3d/tools/PlacingTools3D.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/ApertureCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "geometry/Material.h"
#include "geometry/RenderGeometry.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/presentation/Scene3DBuilder.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/OpeningBox.h"
#include "views/3d/tools/TransformHelpers3D.h"
#include "views/base/Events.h"
#include "views/constraints/BoxPlacing.h"
#include "views/constraints/BoxSpace.h"
#include "views/input/InputEvents.h"

namespace tessor {

using namespace CrossBehaviorInteractionEvents;

namespace {

// Puts the box where it is wanted, or to the nearest place where it fits into the room. Returns whether there is one.
bool PutBox(const Room& room, Roof roof, const BoxObjectPositionInfo& wanted, BoxObjectPositionInfo& box) {
  // If nothing fits, the box still takes the wanted position, so a preview can follow the pointer.
  // The caller has to keep the result, since the position alone doesn't tell.
  const auto found = BoxPlacing::FindPlace(room, BoxSpace(room, roof), wanted);
  box = found.value_or(wanted);
  return found.has_value();
}

Distance2 GetMiddle(const Room& room) { return RoomExtensions::GetTopViewRoomCentroid(room).XY(); }

}  // namespace

ApertureCreateBehavior3D::ApertureCreateBehavior3D(Ref<const ConstructiveAperture> apertureData, Distance3 scale)
    : PlacingBehavior3D(EarlyClick::Ignored), _apertureData(std::move(apertureData)), _scale(scale) {}

void ApertureCreateBehavior3D::OnActivate() {
  PlacingBehavior3D::OnActivate();
  // A lifted finger places even before there is a preview, so a first placement is sought from the
  // origin. If there is none, Place cancels.
  _placement = ApertureTransformHelper3D::TryPlaceAperture(Context().Room(), *_apertureData, _scale, Float3::Zero());
}

void ApertureCreateBehavior3D::MovePreview(const PointerPositions&) {
  auto placement =
      ApertureTransformHelper3D::TryPlaceAperture(Context().Room(), *_apertureData, _scale, View().HitTestResults3D);
  // Where no opening can go, the last placement and its preview stay, and Place uses them.
  if (!placement) return;
  _placement = std::move(placement);
  // The preview sticks out of the host on both sides.
  const Float3 protruding = Float3::UnitY() * (_scale.Y.ToMM() / 2);
  // Half of _scale.Y is added to the depth and the box is centred, so each side gets a quarter:
  // for 200 mm, the box is 100 mm deeper and sticks out 50 mm on each side.
  ShowBox(_placement->Info.Size.ToMM() + protruding, OpeningBox::GetTransform(_placement->Info));
}

bool ApertureCreateBehavior3D::Place() {
  // Without a placement there is nothing to build, so the tool ends; true makes the base class
  // clear the preview.
  if (!_placement) {
    Cancel();
    return true;
  }
  const auto creation =
      New<CreateApertureCommand>(Context().Room(), _placement->Info.Size, _apertureData,
                                 _placement->Info.CoordinateSpace, _placement->Host, *_placement->Face);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewAperture);
  PushEvent(AperturePlacedBehaviorDeactivateEvent(creation->NewAperture));
  return true;
}

void ApertureCreateBehavior3D::Cancel() { PushEvent(AperturePlacedBehaviorDeactivateEvent({})); }

BlockCreateBehavior3D::BlockCreateBehavior3D(Ref<const MuralFactory> factory)
    : PlacingBehavior3D(EarlyClick::Places), _factory(std::move(factory)) {}

void BlockCreateBehavior3D::OnActivate() {
  PlacingBehavior3D::OnActivate();
  // A click counts before the pointer has moved, so _position and _fits need values from the
  // start. Nothing is shown yet.
  MoveTo(GetMiddle(Context().Room()));
}

void BlockCreateBehavior3D::MovePreview(const PointerPositions& pointer) {
  const auto target = FindTarget(pointer);
  if (!target) return;
  MoveTo(Distance2::FromMM(target->XY()));
  GeometryTransform transform;
  transform.AngleZPlane = _position.Rotation;
  transform.Position = _position.Location.ToMM();
  ShowBox(_position.Scale.ToMM(), transform);
}

void BlockCreateBehavior3D::MoveTo(Distance2 place) {
  const Distance3 size = _factory->MuralSize;
  // Location is the centre of the box, so half the height puts its bottom on the floor: a block
  // 2400 mm high gets Z = 1200 mm. The rotation of the last position goes in again, so it carries
  // over from move to move.
  _fits = PutBox(Context().Room(), Roof::Cuts, {{place, size.Z / 2}, _position.Rotation, size}, _position);
}

bool BlockCreateBehavior3D::Place() {
  if (!_fits) {
    PushEvent(NoRoomEvent());
    return false;
  }
  const auto creation = New<CreateBlockCommand>(Context().Room(), _position, *_factory);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewBlock);
  PushEvent(MuralPlaceBehaviorDeactivateEvent(creation->NewBlock));
  return true;
}

void BlockCreateBehavior3D::Cancel() { PushEvent(MuralPlaceBehaviorDeactivateEvent({})); }

CornerMuralCreateBehavior3D::CornerMuralCreateBehavior3D(Ref<const MuralMetadata> metadata, Distance3 scale)
    : PlacingBehavior3D(EarlyClick::Places), _previewMural(New<CornerMural>(std::move(metadata))) {
  // The preview mural lends its size and metadata to the outline and to Place; its own Location
  // isn't updated when the pointer moves.
  _previewMural->Position->Scale = scale;
}

// The nearest convex corner: one whose walls enclose less than 180° of the room.
Ref<WallKnot2> CornerMuralCreateBehavior3D::FindCorner(Float2 place) const {
  Ref<WallKnot2> nearest;
  float shortest = std::numeric_limits<float>::infinity();
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(Context().Room())) {
    const auto corner = As<WallKnot2>(knot);
    if (!corner || !WallTools::IsConvex(*corner)) continue;
    const float distance = corner->Location.ToMM().DistanceTo(place);
    if (distance >= shortest) continue;
    nearest = corner;
    shortest = distance;
  }
  return nearest;
}

void CornerMuralCreateBehavior3D::MovePreview(const PointerPositions& pointer) {
  const auto target = FindTarget(pointer);
  if (!target) return;
  // Stored even if no corner is found, because Place looks the corner up again from it.
  _target = target->XY();
  const Ref<WallKnot2> corner = FindCorner(_target);
  if (!corner) return;
  const CornerOutline outline = MuralHelper::GetCornerOutline(*_previewMural, *corner);
  // The preview is the box around the triangle, not the triangle: corners at (0, 0), (600, 0) and
  // (0, 400) give a box of 600 by 400.
  const Rectangle2D bounds = outline.Triangle.GetBounds();
  const float height = _previewMural->Position->Scale.Z.ToMM();
  GeometryTransform transform;
  transform.Position = Float3(outline.Center, height / 2);
  ShowBox({float(bounds.Width), float(bounds.Height), height}, transform);
}

bool CornerMuralCreateBehavior3D::Place() {
  const Ref<WallKnot2> corner = FindCorner(_target);
  // FindCorner goes through the knots of the whole room, so no other pointer position would give a
  // corner. The tool ends instead of waiting for one.
  if (!corner) {
    Cancel();
    return true;
  }
  // Works on a copy, with the centre computed here, since MovePreview has placed only the preview
  // box and not the mural.
  BoxObjectPositionInfo position = *_previewMural->Position;
  position.Location = {Distance2::FromMM(MuralHelper::GetCornerOutline(*_previewMural, *corner).Center),
                       position.Scale.Z / 2};
  const auto creation = New<CreateCornerMuralCommand>(Context().Room(), position, _previewMural->Metadata, corner);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewCornerMural);
  PushEvent(MuralPlaceBehaviorDeactivateEvent(creation->NewCornerMural));
  return true;
}

void CornerMuralCreateBehavior3D::Cancel() { PushEvent(MuralPlaceBehaviorDeactivateEvent({})); }

// The preview stays empty until the geometry is loaded, and until then left clicks are ignored.
RoomObjectCreateBehavior3D::RoomObjectCreateBehavior3D(Ref<RoomObjectData> roomObjectData)
    : PlacingBehavior3D(EarlyClick::Ignored), _previewRoomObject(New<RoomObject>(std::move(roomObjectData))) {
  _previewRoomObject->Position->Scale = _previewRoomObject->Data->Dimensions;
}

void RoomObjectCreateBehavior3D::OnActivate() {
  PlacingBehavior3D::OnActivate();
  PutPreviewAt(GetMiddle(Context().Room()));
}

void RoomObjectCreateBehavior3D::OnDeactivate() {
  // The load callback captures `this`, so the tool lets go of the load before it ends.
  _download = {};
  PlacingBehavior3D::OnDeactivate();
}

void RoomObjectCreateBehavior3D::MovePreview(const PointerPositions& pointer) {
  const auto target = FindTarget(pointer);
  if (!target) return;
  PutPreviewAt(Distance2::FromMM(target->XY()));
  if (!_shape) LoadPreview();
  _shape->SetTransform(RoomObjectExtensions::GetRoomObjectTransform(*_previewRoomObject));
}

void RoomObjectCreateBehavior3D::PutPreviewAt(Distance2 place) {
  const RoomObject& object = *_previewRoomObject;
  BoxObjectPositionInfo mounted = *object.Position;
  // The mounting position comes from a point at height zero and the object's data; only then is
  // the room searched for a fit.
  mounted.Location = RoomObjectPlacementHelper::GetRoomObjectMountingPosition({place, Distance::Zero}, *object.Data);
  _fits = PutBox(Context().Room(), Roof::Stops, mounted, *object.Position);
}

void RoomObjectCreateBehavior3D::LoadPreview() {
  GeometryLoaderHelper loader(View().SharedResourcesProvider(),
                              Presentation::MaterialManager::CorePreset("PLACE_PREVIEW"));
  _download = loader.LoadRoomObject(*_previewRoomObject, [this](const IGeometry& geometry) {
    _shape = Scene3DBuilder::TransformToSceneObjectHierarchy(geometry, _previewRoomObject);
    // Reads the position now, not when loading began, so the shape appears where the object was
    // last put.
    _shape->SetTransform(RoomObjectExtensions::GetRoomObjectTransform(*_previewRoomObject));
    for (const auto& renderer : GetComponentsInChildren<GeometryRendererComponent>(*_shape))
      renderer->SetRenderWithReflection(false);
    Preview->Clear();
    Preview->AddItemWithChildren(_shape);
  });
}

bool RoomObjectCreateBehavior3D::Place() {
  // _fits belongs to the last PutPreviewAt, even if no preview has been shown yet.
  if (!_fits) {
    PushEvent(NoRoomEvent());
    return false;
  }
  const auto creation =
      New<CreateRoomObjectCommand>(Context().Room(), *_previewRoomObject->Position, _previewRoomObject->Data);
  DoAndCommit(Context().CommandsAcceptor(), creation);
  Context().SelectionManager().QueueForSelection(creation->NewRoomObject);
  PushEvent(RoomObjectPlaceBehaviorDeactivateEvent(creation->NewRoomObject));
  return true;
}

void RoomObjectCreateBehavior3D::Cancel() { PushEvent(RoomObjectPlaceBehaviorDeactivateEvent({})); }

}  // namespace tessor
