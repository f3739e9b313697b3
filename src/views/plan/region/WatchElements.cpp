/*
 * Hooks one callback to the changes of five kinds of elements and of the room as a whole, through
 * subscriptions handed to the view.
 */
#include "views/plan/region/WatchElements.h"

#include "commands/updates/UpdatesManager.h"
#include "model/project/Framework.h"
#include "views/base/View2DBase.h"

namespace tessor {

void WatchElements(View2DBase& view, const std::function<void()>& changed) {
  IUpdatesManager& updates = *view.Framework.UpdatesManager;
  const auto watch = [&](auto& elements) {
    // The handler copies `changed`, because the caller's function may be gone when an event
    // arrives.
    view.AddSubscription(SubscribeToChanges(view, elements, [changed](const auto&) { changed(); }));
  };
  watch(updates.Wall());
  watch(updates.RoofBevel());
  watch(updates.Mural());
  watch(updates.Aperture());
  watch(updates.RoomObject());
  view.AddSubscription(SubscribeTo(view, updates.RoomInvalidated(), changed));
}

}  // namespace tessor
