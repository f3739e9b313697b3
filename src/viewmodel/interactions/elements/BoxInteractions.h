#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

struct BoxObjectPositionInfo;
struct Mural;
struct Room;
struct RoomObject;

// Interactions that move, rotate and resize the selected box-shaped element. T is Mural or RoomObject.
namespace BoxInteractions {

// The position that the panels show for a box, however it is turned: how far it is from the left and the upper end of
// the room in the plan, and from the floor.
Distance3 GetPanelPosition(const Room& room, const BoxObjectPositionInfo& box);

// Moves a box as one step of undo. An object that leaves its socket is unplugged, and one that meets a socket is
// plugged in.
template <class T>
void Move(UiCommandContext& context, const Ref<T>& item, Distance3 location);
// Sizes and turns a box as one step of undo, where `BoxReshaping` puts it. What is plugged in stays so. Several figures
// in a row count from where the box was before the first one. Too small a size is refused.
template <class T>
void Reshape(UiCommandContext& context, const Ref<T>& item, Distance3 size, Angle rotation);

template <class T>
void SetLocation(UiCommandContext& context, Distance3 panelPosition);
template <class T>
void SetRotation(UiCommandContext& context, Angle rotation);
template <class T>
void SetScale(UiCommandContext& context, Distance3 scale);

void ResetSize(UiCommandContext& context);         // gives the object its catalogue size, as if that were typed
void AddSanitaryMural(UiCommandContext& context);  // builds a casing around the selected object

}  // namespace BoxInteractions

using USetMuralLocation = Interaction<BoxInteractions::SetLocation<Mural>, "location">;
using USetMuralRotation = Interaction<BoxInteractions::SetRotation<Mural>, "location">;
using USetMuralScale = Interaction<BoxInteractions::SetScale<Mural>, "scale">;
using USetRoomObjectLocation = Interaction<BoxInteractions::SetLocation<RoomObject>, "location">;
using USetRoomObjectRotation = Interaction<BoxInteractions::SetRotation<RoomObject>, "location">;
using USetRoomObjectScale = Interaction<BoxInteractions::SetScale<RoomObject>, "scale">;
using UResetSaniSizeButtonClick = Interaction<BoxInteractions::ResetSize>;
using UAddSanitaryMuralButtonClick = Interaction<BoxInteractions::AddSanitaryMural>;

}  // namespace tessor
