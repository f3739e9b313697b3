#include "viewmodel/RoomInvalidateListener.h"

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Framework.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

template <class T>
void RoomInvalidateListener::ListenTo(T& updates) {
  for (auto* changed : {&updates.Added(), &updates.Invalidated(), &updates.Removed()})
    SubscribeTo(*this, *changed, [this](const auto&) { RoomItemChanged(); });
}

RoomInvalidateListener::RoomInvalidateListener(UiCommandContext& context) : _context(context) {
  IUpdatesManager& updates = *context.Framework.UpdatesManager;
  ListenTo(updates.Wall());
  ListenTo(updates.Mural());
  ListenTo(updates.Aperture());
  ListenTo(updates.RoomObject());
  ListenTo(updates.Ceiling());
  ListenTo(updates.Floor());
  ListenTo(updates.RoofBevel());
  ListenTo(updates.WallKnot());
  ListenTo(updates.ConstructionFace());
  SubscribeTo(*this, updates.RoomInvalidated(), [this] { RoomItemChanged(); });
}

void RoomInvalidateListener::RoomItemChanged() {
  if (!RoomExtensions::IsEmpty(_context.Framework.Room())) _context.UiState.Events.Misc.DocumentContentsChanged.Send();
}

}  // namespace tessor
