#pragma once
#include "viewmodel/commands/Command.h"

namespace tessor {

// New, open and save: the buttons, up to the front end's pages. A room with content is never replaced unasked.
namespace DocumentCommands {

void New(UiCommandContext& context);
void Open(UiCommandContext& context);
void Save(UiCommandContext& context);
// An empty room in place of the present one. Nothing can be undone after that.
void DeleteAll(UiCommandContext& context);

}  // namespace DocumentCommands

using UNewDocumentButtonClick = Command<DocumentCommands::New>;
using UOpenRoomButtonClick = Command<DocumentCommands::Open>;
using USaveRoomButtonClick = Command<DocumentCommands::Save>;
using UDeleteAllCommand = Command<DocumentCommands::DeleteAll>;

}  // namespace tessor
