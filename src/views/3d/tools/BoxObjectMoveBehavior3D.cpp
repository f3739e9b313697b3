#include "views/3d/tools/BoxObjectMoveBehavior3D.h"

#include <algorithm>

#include "commands/elements/BindingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "math/primitives/Plane.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/MuralHelper.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/room/Bindings.h"
#include "model/room/Room.h"
#include "views/3d/View3D.h"
#include "views/3d/tools/ToolObjects.h"

namespace tessor {

void BoxObjectMoveBehavior3D::Refresh() {
  ManipulatorBehavior3D::Refresh();
  if (IsDragging()) CarryAlong();
}

// Moves the scene objects of the dragged mural's faces, and of everything that is bound to the dragged item. The model
// moves those only when the drag is over.
void BoxObjectMoveBehavior3D::CarryAlong() const {
  const Angle turn = _box.Rotation - _start.Rotation;
  const Float3 start = _start.Location.ToMM(), now = _box.Location.ToMM();
  const auto carry = [&](SceneObject& object, GeometryTransform place) {
    place.Position = now + RotateAround(place.Position - start, Float3::UnitZ(), turn);
    place.AngleZPlane = place.AngleZPlane + turn;
    object.SetTransform(place);
  };
  const Ref<ModelObject> item = As<ModelObject>(_item);
  const Ref<SceneObject> dragged = View().FindBoundObject(*item);
  if (dragged && As<Mural>(item))
    for (const Ref<SceneObject>& face : dragged->Children()) carry(*face, {});

  const Room& room = Context().Room();
  for (const Ref<Binding>& binding : room.Bindings) {
    const Ref<ModelObject> child = binding->Child->DataModelChild();
    const Ref<SceneObject> shown = View().FindBoundObject(*child);
    if (!shown || child == item || !BindingExtensions::IsBoundTo(*child, *item, room)) continue;
    const auto object = As<RoomObject>(child);
    carry(*shown, object ? RoomObjectExtensions::GetRoomObjectTransform(*object) : GeometryTransform());
  }
}

bool BoxObjectMoveBehavior3D::TryEdit(const Ref<IPickableItem>& item) {
  _item = As<IBoxPositionedItem>(item);
  return bool(_item);
}

BoxObjectMoveBehavior3D::Handles BoxObjectMoveBehavior3D::GetHandles() const {
  const bool standsOnFloor = MuralHelper::HasCasing(*As<ModelObject>(_item), Context().Room());
  return {Manipulator::X | Manipulator::Y | Manipulator::XY | Manipulator::ZR | (standsOnFloor ? 0 : Manipulator::Z)};
}

ManipulatorBehavior3D::Way BoxObjectMoveBehavior3D::GetWay(Manipulator::ManipulatorElement handle) const {
  if (handle == Manipulator::X) return {Float3::UnitX(), Manipulator::Y};
  if (handle == Manipulator::Y) return {Float3::UnitY(), Manipulator::X};
  if (handle == Manipulator::Z) return {Float3::UnitZ(), Manipulator::XY};
  return {};
}

bool BoxObjectMoveBehavior3D::Begin(const Manipulator::Grab& grab, const PointerPositions& pointer) {
  _grab = grab;
  _box = _start = RoundSize(*_item->Position);
  _goal = _start.Location.ToMM();
  _pointer = pointer.World2DPosition();
  const bool lifts = grab.Element == Manipulator::Z;
  _space = (lifts ? BoxSpace::ForLifting : BoxSpace::ForMoving)(Context().Room(), *_item);
  if (lifts && As<Mural>(_item)) _space->LetSink(_start);
  return true;
}

void BoxObjectMoveBehavior3D::Move(const PointerPositions& pointer) {
  const Float2 pointerMove = (pointer.World2DPosition() - std::exchange(_pointer, pointer.World2DPosition())).ToMM();
  if (IsZero(pointerMove)) return;
  const auto box = _grab.Element == Manipulator::ZR ? Turn(pointer.PixelPosition()) : Shift(pointerMove);
  if (box == _box) return;
  _box = box;
  Context().CommandsAcceptor().Do(MakeMoveCommand(Context().Room(), _item, box));
}

// Moves the box along the grabbed axes. Moving the pointer up the screen moves the box away from the camera or, with
// the Z arrow, upwards.
BoxObjectPositionInfo BoxObjectMoveBehavior3D::Shift(const Float2& pointerMove) {
  // For each millimetre that the pointer moves on the screen, the box moves this fraction of its distance from the
  // camera.
  constexpr float ReachPerScreenMillimetre = 1 / 400.0f;
  const Camera& camera = *View().Camera;
  const Float3 ahead = LevelForward(camera), right = Float3::Cross(Float3::UnitZ(), ahead);
  const Float3 way = right * pointerMove.X - (ahead + Float3::UnitZ()) * pointerMove.Y;
  _goal += _grab.Axis * way * (camera.Location().DistanceTo(_box.Location.ToMM()) * ReachPerScreenMillimetre);
  BoxObjectPositionInfo box = _box;
  if (_grab.Axis.Z == 0) {
    box.Location = {Distance2::FromMM(_goal.XY()), _box.Location.Z};
    return _space->FindNearest(box).value_or(_box);
  }
  box.Location.Z = Distance::FromMM(_goal.Z);
  box = _space->ClampHeight(box);
  _goal.Z = box.Location.Z.ToMM();
  return box;
}

// Turns the box by as much as the pointer has gone round it, seen from above. A turn into a wall or the roof is
// refused. A box that is too high for the room can still be turned between its walls.
BoxObjectPositionInfo BoxObjectMoveBehavior3D::Turn(const Float2& pixel) const {
  const auto point = ToolObjects::TryFindPointOnPlane(View(), pixel, Plane(_grab.Point, Float3::UnitZ()));
  if (!point) return _box;
  const Float2 center = _box.Location.XY().ToMM();
  BoxObjectPositionInfo box = _box;
  box.Rotation = (_start.Rotation + GetAngle(point->XY() - center, _grab.Point.XY() - center)).NormalizeAngle2(Angle());
  const bool isHeld = (_space->Contains(_box) && !_space->Contains(box)) || _space->SticksOut(box);
  return isHeld && !_space->StuckOut() ? _box : box;
}

Ref<CommandBase> BoxObjectMoveBehavior3D::Finish() {
  const auto object = As<RoomObject>(_item);
  if (_box == _start || !object) return {};
  Room& room = Context().Room();
  // What is brought over a socket belongs there, as in the plan. What is lifted off one, or turned above it, doesn't.
  return _grab.Axis.Z == 0
             ? BindingHelper::TryMakeRebindCommand(room, CoordinateSpace2d::XYSpace(), object, room.Objects)
             : BindingHelper::TryMakeRebindCommand(room, object);
}

}  // namespace tessor
