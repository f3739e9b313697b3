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

bool IsTooSmall(const BoxObjectPositionInfo& box) {
  return RoundSize(box.Scale.Z) <= Distance::Zero || RectangleSizeConstraint::ConstrainBlock(ToEditInfo(box));
}

// The corner gives such a block its place and direction in the plan.
template <class T>
bool StandsInCorner(const Ref<T>& item) {
  return As<CornerMural>(item) != nullptr;
}

// An object that is only sized or turned stays plugged in.
void PutObject(UiCommandContext& context, const Ref<RoomObject>& object, const BoxObjectPositionInfo& box) {
  Room& room = context.Framework.Room();
  const BoxObjectPositionInfo& before = *object->Position;
  const bool staysPluggedIn = box.Scale != before.Scale || box.Location == before.Location;
  UndoStep step(*context.Framework.CommandsAcceptor);
  step.Do(MakeMoveCommand(room, object, staysPluggedIn ? BindingHelper::PutPinBack(room, *object, box) : box));
  if (staysPluggedIn) return;
  if (const auto plugging = BindingHelper::TryMakeRebindCommand(room, object)) step.Do(plugging);
}

}  // namespace

Distance3 BoxInteractions::GetPanelPosition(const BoxObjectPositionInfo& box) {
  return {BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(box, KeyPoint::TopLeft),
          box.Location.Z - box.Scale.Z / 2};
}

template <class T>
void BoxInteractions::Move(UiCommandContext& context, const Ref<T>& item, const BoxObjectPositionInfo& box) {
  if (box.Scale != item->Position->Scale && IsTooSmall(box)) return;
  if (const auto object = As<RoomObject>(item)) return PutObject(context, object, box);
  Commit(context, MakeMoveCommand(context.Framework.Room(), item, box));
}

template <class T>
void BoxInteractions::SetLocation(UiCommandContext& context, Distance3 panelPosition) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  BoxObjectPositionInfo box = *item->Position;
  const Distance3 way = panelPosition - GetPanelPosition(box);
  box.Location = box.Location + (StandsInCorner(item) ? Distance3({}, way.Z) : way);
  Move(context, item, box);
}

template <class T>
void BoxInteractions::SetRotation(UiCommandContext& context, Angle rotation) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  if (StandsInCorner(item)) return;
  BoxObjectPositionInfo box = *item->Position;
  box.Rotation = rotation;
  Move(context, item, box);
}

template <class T>
void BoxInteractions::SetScale(UiCommandContext& context, Distance3 scale) {
  const auto item = Selected<T>(context, "Tried to operate without a selected object");
  BoxObjectPositionInfo box = *item->Position;
  box.SetScale(scale);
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
  box.SetScale(object->Data->Dimensions);
  PutObject(context, object, box);
}

}  // namespace tessor
