#include "viewmodel/interactions/elements/BoxInteractions.h"

#include "commands/elements/BindingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/constraints/RectangleSizeConstraint.h"

namespace tessor {

namespace {

Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<Mural>& mural, const BoxObjectPositionInfo& box) {
  return New<MuralMoveResizeCommand>(room, mural, box);
}
Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<RoomObject>& object, const BoxObjectPositionInfo& box) {
  return New<RoomObjectMoveResizeCommand>(room, object, box);
}

bool IsTooSmall(const BoxObjectPositionInfo& box) {
  return RoundSize(box.Scale.Z) <= Distance::Zero || RectangleSizeConstraint::ConstrainBlock(ToEditInfo(box));
}

}  // namespace

Distance3 BoxInteractions::GetPanelPosition(const BoxObjectPositionInfo& box) {
  return {BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, KeyPoint::TopLeft),
          box.Location.Z - box.Scale.Z / 2};
}

template <class T>
void BoxInteractions::Move(UiCommandContext& context, const Ref<T>& item, const BoxObjectPositionInfo& box) {
  const BoxObjectPositionInfo before = *item->Position;
  if (box.Scale != before.Scale && IsTooSmall(box)) return;
  Room& room = context.Framework.Room();
  UndoStep step(*context.Framework.CommandsAcceptor);
  step.Do(MakeMoveCommand(room, item, box));
  const auto object = As<RoomObject>(item);
  // An object that is only sized or turned stays plugged in: the next update puts its pin back into the socket.
  if (!object || box.Scale != before.Scale || box.Location == before.Location) return;
  if (const auto plugging = BindingHelper::TryMakeRebindCommand(room, object)) step.Do(plugging);
}

template <class T>
void BoxInteractions::SetLocation(UiCommandContext& context, Distance3 panelPosition) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  BoxObjectPositionInfo box = *item->Position;
  box.Location = box.Location + (panelPosition - GetPanelPosition(box));
  Move(context, item, box);
}

template <class T>
void BoxInteractions::SetRotation(UiCommandContext& context, Angle rotation) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  BoxObjectPositionInfo box = *item->Position;
  box.Rotation = rotation;
  Move(context, item, box);
}

template <class T>
void BoxInteractions::SetScale(UiCommandContext& context, Distance3 scale) {
  const auto item = Selected<T>(context, "Tried to operate without a selected object");
  BoxObjectPositionInfo box = *item->Position;
  box.SetScale(RoundSize(scale));  // as the command rounds it, or the box would leave its wall by that
  Move(context, item, box);
}

template void BoxInteractions::Move(UiCommandContext&, const Ref<Mural>&, const BoxObjectPositionInfo&);
template void BoxInteractions::Move(UiCommandContext&, const Ref<RoomObject>&, const BoxObjectPositionInfo&);
template void BoxInteractions::SetLocation<Mural>(UiCommandContext&, Distance3);
template void BoxInteractions::SetRotation<Mural>(UiCommandContext&, Angle);
template void BoxInteractions::SetScale<Mural>(UiCommandContext&, Distance3);
template void BoxInteractions::SetLocation<RoomObject>(UiCommandContext&, Distance3);
template void BoxInteractions::SetRotation<RoomObject>(UiCommandContext&, Angle);
template void BoxInteractions::SetScale<RoomObject>(UiCommandContext&, Distance3);

void BoxInteractions::ResetSize(UiCommandContext& context) {
  const auto object = context.Framework.SelectionManager->GetSelection<RoomObject>();
  if (!object) return;
  BoxObjectPositionInfo box = *object->Position;
  const Distance3 size = RoundSize(object->Data->Dimensions);  // as the command rounds it, or the underside would move
  box.Scale = {size.XY(), box.Scale.Z};
  box.SetScaleZ(size.Z);  // keeps the underside in place
  Commit(context, MakeMoveCommand(context.Framework.Room(), object, box));
}

}  // namespace tessor
