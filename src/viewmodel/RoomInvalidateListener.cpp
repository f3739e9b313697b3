/*
 * Leads the update manager's events for nine kinds of elements, and its room invalidation, to one
 * method that sends a single document event. The subscriptions are made once, in the constructor,
 * and hang on the handle that this object owns.
 */
#include "viewmodel/RoomInvalidateListener.h"

#include "commands/updates/UpdatesManager.h"
#include "model/derived/RoomExtensions.h"
#include "model/project/Framework.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"

namespace tessor {

RoomInvalidateListener::RoomInvalidateListener(UiCommandContext& context) : _context(context) {
  IUpdatesManager& updates = *context.Framework.UpdatesManager;
  const auto listenTo = [this](auto& elements) {
    SubscribeToChanges(*this, elements, [this](const auto&) { RoomItemChanged(); });
  };
  listenTo(updates.Wall());
  listenTo(updates.Mural());
  listenTo(updates.Aperture());
  listenTo(updates.RoomObject());
  listenTo(updates.Ceiling());
  listenTo(updates.Floor());
  listenTo(updates.RoofBevel());
  listenTo(updates.WallKnot());
  listenTo(updates.ConstructionFace());
  SubscribeTo(*this, updates.RoomInvalidated(), [this] { RoomItemChanged(); });
}

void RoomInvalidateListener::RoomItemChanged() {
  // Checked anew on each change, so sending begins by itself once the room has content.
  if (!RoomExtensions::IsEmpty(_context.Framework.Room())) _context.UiState.Events.Misc.DocumentContentsChanged.Send();
}

}  // namespace tessor
