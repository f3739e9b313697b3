#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

// Commands of the New, Open and Save buttons; StorageCommands does the reading and writing. A room with content is
// never replaced without asking.
namespace DocumentCommands {

void New(UiCommandContext& context);
void Open(UiCommandContext& context);
void Save(UiCommandContext& context);
// Replaces the room with an empty one and clears the undo stack.
void DeleteAll(UiCommandContext& context);

}  // namespace DocumentCommands

using UNewDocumentButtonClick = Command<DocumentCommands::New>;
using UOpenRoomButtonClick = Command<DocumentCommands::Open>;
using USaveRoomButtonClick = Command<DocumentCommands::Save>;
using UDeleteAllCommand = Command<DocumentCommands::DeleteAll>;

}  // namespace tessor
