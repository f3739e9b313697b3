#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

struct BoxObjectPositionInfo;
struct Mural;
struct RoomObject;

// The place and size of the selected element. T is Mural or RoomObject.
namespace BoxCommands {

// The corner whose place panels show: the top left one in the plan, at the underside.
Distance3 GetPanelPosition(const BoxObjectPositionInfo& box);

template <class T>
void SetLocation(UiCommandContext& context, Distance3 panelPosition);
template <class T>
void SetRotation(UiCommandContext& context, Angle rotation);
template <class T>
void SetScale(UiCommandContext& context, Distance3 scale);

void ResetSize(UiCommandContext& context);  // to the catalogue's
void AddSanitaryMural(UiCommandContext& context);

}  // namespace BoxCommands

using USetMuralLocation = Command<BoxCommands::SetLocation<Mural>, "location">;
using USetMuralRotation = Command<BoxCommands::SetRotation<Mural>, "location">;
using USetMuralScale = Command<BoxCommands::SetScale<Mural>, "scale">;
using USetRoomObjectLocation = Command<BoxCommands::SetLocation<RoomObject>, "location">;
using USetRoomObjectRotation = Command<BoxCommands::SetRotation<RoomObject>, "location">;
using USetRoomObjectScale = Command<BoxCommands::SetScale<RoomObject>, "scale">;
using UResetSaniSizeButtonClick = Command<BoxCommands::ResetSize>;
using UAddSanitaryMuralButtonClick = Command<BoxCommands::AddSanitaryMural>;

}  // namespace tessor
