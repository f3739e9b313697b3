// Commands that nobody has built yet. Whoever builds one takes its line out of here.
#include "model/Mural.h"
#include "model/RoomObject.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/ClipboardManager.h"
#include "viewmodel/commands/DocumentCommands.h"
#include "viewmodel/commands/InputCommands.h"
#include "viewmodel/commands/StorageCommands.h"
#include "viewmodel/commands/ViewCommands.h"

namespace tessor {

namespace {
[[noreturn]] void NotYet() { throw NotImplementedError(); }
}  // namespace

}  // namespace tessor
