/*
 * Drags a door or window in the plane of its host's face while only a preview box moves. `Begin`
 * fixes the line of the drag, the area allowed for the centre and the stretches that the roof
 * leaves free. `Move` measures the pointer against that start and rewrites `_info`, from which
 * `Finish` makes the command. The aperture isn't changed here during the drag, so its own
 * coordinate space serves as the start position throughout. `Move` and `Finish` rely on `_face`
 * and `_info` from a successful `Begin`.
 */
#include "views/3d/tools/ApertureMoveBehavior.h"

#include "commands/elements/ApertureCommands.h"
#include "geometry/Material.h"
#include "geometry/MeshBuilder.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/room/Aperturables.h"
#include "model/settings/Settings.h"
#include "views/3d/View3D.h"
#include "views/3d/presentation/MaterialManager.h"
#include "views/3d/scene/SceneObjectExtensions.h"
#include "views/3d/tools/OpeningBox.h"
#include "views/3d/tools/ToolObjects.h"
#include "views/constraints/BoxSpace.h"
#include "views/wallfloor/SpaceBelowRoof.h"

namespace tessor {

ApertureMoveBehavior::ApertureMoveBehavior()
    : _preview(ToolObjects::MakeObject({}, Presentation::MaterialManager::DefaultLoadingMaterial())) {}

// An opening without a host gets no handles, as it has nothing to move along.
bool ApertureMoveBehavior::TryEdit(const Ref<IPickableItem>& item) {
  _aperture = As<Aperture>(item);
  return _aperture && RoomExtensions::GetBoundParent(Context().Room(), *_aperture);
}

ApertureMoveBehavior::Handles ApertureMoveBehavior::GetHandles() const {
  return {Manipulator::X | Manipulator::Z, ApertureExtensions::TopViewGetAngle(*_aperture)};
}

// The handles must follow the preview during a drag, as the aperture itself still stands at its
// old place.
Float3 ApertureMoveBehavior::GetCenter() const {
  return IsDragging() ? ApertureExtensions::GetCenter(_info.Size, _info.CoordinateSpace)
                      : ApertureExtensions::GetCenter(*_aperture);
}

// In a roof slope, the arrow that points up moves the window along the slope.
ManipulatorBehavior3D::Way ApertureMoveBehavior::GetWay(Manipulator::ManipulatorElement handle) const {
  if (handle != Manipulator::Z) return {};
  return {-_aperture->FrontHalfCoordinateSpace().DirectionX, Manipulator::X};
}

// Refuses the drag, before any preview is shown, if the host's side has no construction face or
// the pointer doesn't meet its plane.
bool ApertureMoveBehavior::Begin(const Manipulator::Grab& grab, const PointerPositions& pointer) {
  const Ref<ModelObject> host = RoomExtensions::GetBoundParent(Context().Room(), *_aperture);
  _info = {_aperture->Scale, _aperture->FrontHalfCoordinateSpace()};
  const Float3 center = ApertureExtensions::GetCenter(*_aperture);
  _face = BindingHelper::GetSideOfHost(host, *_aperture).ConstructionFace;
  const auto grabPoint = _face ? FindPointOnFace(pointer) : std::nullopt;
  if (!grabPoint) return false;

  // The opening's x axis points down and its y axis along its width, so the X handle moves it along DirectionY.
  const CoordinateSpace2d& plane = *_face->CoordinateSpace;
  const CoordinateSpace2d& opening = _info.CoordinateSpace;
  _direction = plane.ProjectNormal(grab.Element == Manipulator::X ? opening.DirectionY : -opening.DirectionX);
  _grabPoint = *grabPoint;
  _startCenter = plane.Project(center);
  // Projects the opening's width and height onto the face's axes, which gives the half size of its
  // bounding box there even if it is turned. With a width of 900 along the face's x axis and a
  // height of 2000 along y, this is (900, 0) + (0, 2000), halved to (450, 1000).
  const Float2 across = plane.ProjectNormal(opening.DirectionY).Abs() * _info.Size.X.ToMM();
  const Float2 halfSize = (across + plane.ProjectNormal(opening.DirectionX).Abs() * _info.Size.Z.ToMM()) / 2;
  const auto bounds = BoundingBoxN<Float2>::FromPoints(
      Distance2::ToMmArray(ConstructionFaceExtensions::GetFaceBackgroundBox(*_face, Settings::DefaultAreaFlatness)));
  // The limits hold for the centre, so the face's bounds shrink by half the opening on each side:
  // with a half width of 450, a face from 0 to 4000 leaves 450 to 3550.
  _allowed = {bounds.Minimum + halfSize, bounds.Maximum - halfSize};
  const auto front = SpaceBelowRoof::GetFront(_info, *_face);
  // The ranges are distances along `_direction` from the start position, so 0 means not moved.
  _ways = SpaceBelowRoof(*_face, front).FindWays(front, _direction);
  ShowPreview();
  Preview->AddItem(_preview);
  return true;
}

// Uses the whole plane of the face, not its outline, so a drag goes on when the pointer leaves the
// wall. `_allowed` does the limiting.
std::optional<Float2> ApertureMoveBehavior::FindPointOnFace(const PointerPositions& pointer) const {
  const CoordinateSpace2d& plane = *_face->CoordinateSpace;
  const auto point = ToolObjects::TryFindPointOnPlane(View(), pointer.PixelPosition(), plane.ToPlane());
  return point ? std::optional(plane.Project(*point)) : std::nullopt;
}

void ApertureMoveBehavior::Move(const PointerPositions& pointer) {
  const auto point = FindPointOnFace(pointer);
  if (!point) return;
  // Counts only the pointer's movement along `_direction`: with direction (1, 0), a movement of
  // (300, 120) gives 300. Measuring from the grab point instead of the last event keeps rounding
  // errors from adding up.
  const Float2 goal = _startCenter + _direction * Dot(*point - _grabPoint, _direction);
  const Float2 held = Float2::Clamp(goal, _allowed.Minimum, _allowed.Maximum);
  // Clamping works on each axis by itself and can push the point off a slanted line, so the result
  // is projected onto the line again.
  const float wanted = Dot(held - _startCenter, _direction);
  // Picks the nearest free range, then the nearest value in it: with -500 to 200 and 900 to 1500,
  // a wish for 400 gives 200.
  const Float2 way = _direction * BoxSpace::GetNearest(_ways, wanted).GetNearest(wanted);
  const CoordinateSpace2d& start = _aperture->FrontHalfCoordinateSpace();
  // `way` is the whole offset since the start, so it is added to the aperture's unchanged origin
  // and not to the preview's last one.
  _info.CoordinateSpace = start.MoveTo(start.OriginNative + _face->CoordinateSpace->ToGlobalSpaceVector(way));
  ShowPreview();
}

void ApertureMoveBehavior::ShowPreview() {
  constexpr float ProtrudingDepth = 100;
  // Only the mesh gets the extra depth: 240 becomes 340 here, while `_info.Size`, which goes into
  // the command, stays at 240.
  const Float3 size = _info.Size.ToMM() + Float3::UnitY() * ProtrudingDepth;
  GetComponentOfType<GeometryFilterComponent>(*_preview)->SetMesh(MeshBuilder::BuildCuboid(size.X, size.Y, size.Z));
  _preview->SetTransform(OpeningBox::GetTransform(_info));
}

Ref<CommandBase> ApertureMoveBehavior::Finish() {
  // A drag that ends where it began yields no command.
  if (_info.CoordinateSpace == _aperture->FrontHalfCoordinateSpace()) return {};
  const Ref<Construction> host = _face->Parent;
  return New<ApertureMoveResizeCommand>(Context().Room(), _aperture, host, _info, _face);
}

}  // namespace tessor
