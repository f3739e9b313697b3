/*
 * Moves, turns and resizes the selected mural or room object by changing one part of a copy of its
 * position and committing a command with the whole copy. The overloads of MakeMoveCommand pick the
 * command for the type of the element, which lets Move and the setters be templates. The setters
 * pass through the checks in Move, while ResetSize commits directly.
 */
#include "viewmodel/commands/BoxCommands.h"

#include "commands/elements/BoxCommands.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "viewmodel/commands/CommandTools.h"
#include "views/constraints/RectangleSizeConstraint.h"

namespace tessor {

namespace {

Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<Mural>& mural, const BoxObjectPositionInfo& box) {
  return New<MuralMoveResizeCommand>(room, mural, box);
}
Ref<CommandBase> MakeMoveCommand(Room& room, const Ref<RoomObject>& object, const BoxObjectPositionInfo& box) {
  return New<RoomObjectMoveResizeCommand>(room, object, box);
}

template <class T>
void Move(UiCommandContext& context, const Ref<T>& item, const BoxObjectPositionInfo& box) {
  // The height is tested after rounding, so one that is above zero but rounds to zero is refused,
  // too. If either check refuses the box, nothing is committed and the item stays as it was.
  const bool hasHeight = RoundSize(box.Scale.Z) > Distance::Zero;
  if (!hasHeight || RectangleSizeConstraint::ConstrainBlock(ToEditInfo(box))) return;
  Commit(context, MakeMoveCommand(context.Framework.Room(), item, box));
}

}  // namespace

// The panel shows the top left corner in plan and the underside, whereas Location is the middle.
// With Location.Z 100 and Scale.Z 40 the panel's height is 80.
Distance3 BoxCommands::GetPanelPosition(const BoxObjectPositionInfo& box) {
  return {BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, KeyPoint::TopLeft),
          box.Location.Z - box.Scale.Z / 2};
}

template <class T>
void BoxCommands::SetLocation(UiCommandContext& context, Distance3 panelPosition) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  BoxObjectPositionInfo box = *item->Position;
  // Adds the difference between the typed and the shown position to the middle. If the panel shows
  // 80 for a middle of 100 and 90 is typed, the middle becomes 110.
  box.Location = box.Location + (panelPosition - GetPanelPosition(box));
  Move(context, item, box);
}

template <class T>
void BoxCommands::SetRotation(UiCommandContext& context, Angle rotation) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  BoxObjectPositionInfo box = *item->Position;
  // The middle stays in place, so the corner that the panel shows may move.
  box.Rotation = rotation;
  Move(context, item, box);
}

template <class T>
void BoxCommands::SetScale(UiCommandContext& context, Distance3 scale) {
  const auto item = Selected<T>(context, "Tried to operate without a selected object");
  BoxObjectPositionInfo box = *item->Position;
  box.SetScale(scale);
  Move(context, item, box);
}

// The template bodies are in this file, so callers elsewhere can link only to the types listed
// here. A further type needs its own lines and an overload of MakeMoveCommand.
template void BoxCommands::SetLocation<Mural>(UiCommandContext&, Distance3);
template void BoxCommands::SetRotation<Mural>(UiCommandContext&, Angle);
template void BoxCommands::SetScale<Mural>(UiCommandContext&, Distance3);
template void BoxCommands::SetLocation<RoomObject>(UiCommandContext&, Distance3);
template void BoxCommands::SetRotation<RoomObject>(UiCommandContext&, Angle);
template void BoxCommands::SetScale<RoomObject>(UiCommandContext&, Distance3);

void BoxCommands::ResetSize(UiCommandContext& context) {
  const auto object = context.Framework.SelectionManager->GetSelection<RoomObject>();
  // Having no room object selected is allowed here and does nothing; a selected mural counts as
  // none.
  if (!object) return;
  BoxObjectPositionInfo box = *object->Position;
  box.Scale = object->Data->Dimensions;
  Commit(context, MakeMoveCommand(context.Framework.Room(), object, box));
}

}  // namespace tessor
