/*
 * Moves, turns and resizes murals and room objects as typed in the panel. The Set methods take the
 * selected item, turn the panel's values into those of its box and pass them to Move or Reshape,
 * which other code can also call with an item of its own. Reshape keeps earlier boxes in the UI
 * state's TypedBox, so that correcting an entry starts from the box before it and not from one
 * that was already pushed aside. Corner murals keep their place in the plan and their rotation
 * when set from the panel.
 */
#include "viewmodel/interactions/elements/BoxInteractions.h"

#include <algorithm>
#include <type_traits>
#include <vector>

#include "commands/elements/BindingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "model/settings/SizeRounding.h"
#include "utility/EnumerableExtensions.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/constraints/BoxReshaping.h"
#include "views/constraints/BoxSpace.h"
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

// The start knots of the walls belong to the place, so it also becomes a different one when a wall
// moves and the item doesn't.
PlaceInRoom GetPlace(const Room& room, const IBoxPositionedItem& item) {
  return {*item.Position, SelectArray(room.Walls, [](const Ref<Wall>& wall) { return wall->StartKnot->Location; })};
}

// Whether the two look the same from above, as far as sizes and angles can be read from the panel.
bool HaveSameShape(const BoxObjectPositionInfo& box, const BoxObjectPositionInfo& other) {
  // Widths of 600 and 600.3 count as the same. Height is left out, because WithHeightOf carries it
  // over separately.
  constexpr Distance least = Distance::FromMM(0.5f);
  constexpr Angle leastTurn = Angle::FromDegrees(0.05f);
  return box.Scale.XY().EpsilonEquals(other.Scale.XY(), least) &&
         Angle::AreSameAbsDelta(box.Rotation, other.Rotation, leastTurn.ToRadians());
}

BoxObjectPositionInfo WithHeightOf(BoxObjectPositionInfo box, const BoxObjectPositionInfo& other) {
  box.Location.Z = other.Location.Z;
  box.Scale.Z = other.Scale.Z;
  return box;
}

// Where the present box goes if it becomes `shape`. Also brings `former` up to date, in which TypedBox keeps what the
// box was before.
BoxObjectPositionInfo ReshapeAndRemember(const Room& room, Roof roof, const BoxObjectPositionInfo& present,
                                         const BoxObjectPositionInfo& shape,
                                         std::vector<BoxObjectPositionInfo>& former) {
  const auto isTurned = [&](const BoxObjectPositionInfo& box) { return box.Rotation != present.Rotation; };
  // True if this change is of the same sort as the last one, a turn after a turn or a size after a
  // size. It then replaces the last entry instead of building on it.
  const bool isTypedAgain = !former.empty() && isTurned(former.back()) == isTurned(shape);
  former.push_back(present);
  // Going back to an earlier shape also restores its place. After 600 was changed to 1200, typing
  // 600 again finds the first box, and that box and all later ones are dropped from the list. The
  // present box is in the list as well, so a change of height alone leaves the plan as it is.
  const auto same = std::ranges::find_if(former, [&](const auto& box) { return HaveSameShape(box, shape); });
  if (same != former.end()) {
    const BoxObjectPositionInfo place = *same;
    former.erase(same, former.end());
    return WithHeightOf(place, shape);
  }
  // With 600 changed to 1200 and then to 800, the box of 1200 is dropped and 800 is worked out
  // from the box of 600. A turn after a resize keeps the present box and starts from it.
  if (isTypedAgain) former.pop_back();
  return Reshape(room, roof, WithHeightOf(former.back(), shape), shape.Scale.XY(), shape.Rotation);
}

}  // namespace

// The panel counts from the corner of the floor's inner bounds to the corner of the box's bounds,
// and from the floor to its lower edge. A box of 600 by 400 with its middle at (1000, 1000),
// turned by 90 degrees, has its corner at (800, 700); with the floor beginning at (100, 100), the
// panel shows (700, 600).
Distance3 BoxInteractions::GetPanelPosition(const Room& room, const BoxObjectPositionInfo& box) {
  const auto bounds = Distance2Rectangle::FromPoints(GetTopViewPolygon(box));
  return {bounds->Minimum - room.Floor->Inside.Minimum, box.Location.Z - box.Scale.Z / 2};
}

// `location` is the middle of the box, not the corner that the panel shows. If it is unchanged,
// only the panel field is shown again.
template <class T>
void BoxInteractions::Move(UiCommandContext& context, const Ref<T>& item, Distance3 location) {
  BoxObjectPositionInfo box = *item->Position;
  if (location == box.Location) {
    RightPanelStates& panel = context.UiState.RightPanel;
    return ShowAgain(std::is_same_v<T, Mural> ? panel.MuralTab.MuralPosition : panel.SaniTab.SaniObjectPosition);
  }
  box.Location = location;
  Room& room = context.Framework.Room();
  UndoStep step(*context.Framework.CommandsAcceptor);
  step.Do(MakeMoveCommand(room, item, box));
  const auto object = As<RoomObject>(item);
  if (const auto plugging = object ? BindingHelper::TryMakeRebindCommand(room, object) : nullptr) step.Do(plugging);
}

template <class T>
void BoxInteractions::Reshape(UiCommandContext& context, const Ref<T>& item, Distance3 size, Angle rotation) {
  const BoxObjectPositionInfo present = *item->Position;
  BoxObjectPositionInfo box = present;
  box.SetScale(RoundSize(size));
  box.Rotation = rotation;
  // The limit applies only to a changed size, so an item that is already too small can still be
  // turned.
  if (box.Scale != present.Scale && IsTooSmall(box)) return;

  Room& room = context.Framework.Room();
  const auto object = As<RoomObject>(item);
  auto former = context.UiState.TypedBox.ContinueTyping(item, GetPlace(room, *item), {});
  // The order counts: PutPinBack works on the box that the reshaping has placed. A corner mural
  // skips the reshaping and leaves the remembered boxes unchanged.
  if (!StandsInCorner(item)) box = ReshapeAndRemember(room, object ? Roof::Stops : Roof::Cuts, present, box, former);
  if (object) box = BindingHelper::PutPinBack(room, *object, box);
  Commit(context, MakeMoveCommand(room, item, box));
  // Reads the position again after the commit, so that the remembered boxes belong to the place
  // where the item is now.
  context.UiState.TypedBox.Add(GetPlace(room, *item), former);
}

template <class T>
void BoxInteractions::SetLocation(UiCommandContext& context, Distance3 panelPosition) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  const BoxObjectPositionInfo& box = *item->Position;
  // The difference between two panel positions is also the way of the middle, as the box keeps its
  // size and rotation. If the panel shows 700 and 750 is typed, the middle moves by 50.
  const Distance3 way = panelPosition - GetPanelPosition(context.Framework.Room(), box);
  Move(context, item, box.Location + (StandsInCorner(item) ? Distance3({}, way.Z) : way));
}

template <class T>
void BoxInteractions::SetRotation(UiCommandContext& context, Angle rotation) {
  const auto item = Selected<T>(context, "Tried to operate without a selected block");
  if (!StandsInCorner(item)) Reshape(context, item, item->Position->Scale, rotation);
}

template <class T>
void BoxInteractions::SetScale(UiCommandContext& context, Distance3 scale) {
  const auto item = Selected<T>(context, "Tried to operate without a selected object");
  Reshape(context, item, scale, item->Position->Rotation);
}

// The templates are defined in this source file, so other files can link only to the versions
// listed here. A further item type needs its own lines.
template void BoxInteractions::Move(UiCommandContext&, const Ref<Mural>&, Distance3);
template void BoxInteractions::Move(UiCommandContext&, const Ref<RoomObject>&, Distance3);
template void BoxInteractions::Reshape(UiCommandContext&, const Ref<Mural>&, Distance3, Angle);
template void BoxInteractions::Reshape(UiCommandContext&, const Ref<RoomObject>&, Distance3, Angle);
template void BoxInteractions::SetLocation<Mural>(UiCommandContext&, Distance3);
template void BoxInteractions::SetRotation<Mural>(UiCommandContext&, Angle);
template void BoxInteractions::SetScale<Mural>(UiCommandContext&, Distance3);
template void BoxInteractions::SetLocation<RoomObject>(UiCommandContext&, Distance3);
template void BoxInteractions::SetRotation<RoomObject>(UiCommandContext&, Angle);
template void BoxInteractions::SetScale<RoomObject>(UiCommandContext&, Distance3);

void BoxInteractions::ResetSize(UiCommandContext& context) {
  const auto object = context.Framework.SelectionManager->GetSelection<RoomObject>();
  // Going through Reshape lets the object return to an earlier place if it had its catalogue size
  // there. Without a selected object nothing happens.
  if (object) Reshape(context, object, object->Data->Dimensions, object->Position->Rotation);
}

}  // namespace tessor
