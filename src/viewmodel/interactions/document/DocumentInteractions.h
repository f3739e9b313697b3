#pragma once
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

// Interactions of the New, Open and Save buttons; StorageInteractions does the reading and writing. A room with content
// is never replaced without asking.
namespace DocumentInteractions {

void New(UiCommandContext& context);
void Open(UiCommandContext& context);
void Save(UiCommandContext& context);
// Replaces the room with an empty one and clears the undo stack.
void DeleteAll(UiCommandContext& context);

}  // namespace DocumentInteractions

using UNewDocumentButtonClick = Interaction<DocumentInteractions::New>;
using UOpenRoomButtonClick = Interaction<DocumentInteractions::Open>;
using USaveRoomButtonClick = Interaction<DocumentInteractions::Save>;
using UDeleteAllCommand = Interaction<DocumentInteractions::DeleteAll>;

}  // namespace tessor
