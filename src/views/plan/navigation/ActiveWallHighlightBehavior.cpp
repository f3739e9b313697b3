/*
 * Keeps the wall from the latest notice event and draws its outline, seen from above, on an
 * overlay layer of its own. The drawing is rebuilt from nothing after each notice and each room
 * change, so the outline follows a wall that is edited.
 */
#include "views/plan/navigation/ActiveWallHighlightBehavior.h"

#include "commands/updates/UpdatesManager.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/drawers/WallDrawer.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {

void ActiveWallHighlightBehavior::OnActivate() {
  SubscribeTo(*this, Context().UpdatesManager().RoomChanged(), [this] { Draw(); });
}

void ActiveWallHighlightBehavior::OnEvent(const IEvent& busEvent) {
  const auto* notice = dynamic_cast<const NavigationViewWallChangedNotificationEvent*>(&busEvent);
  if (!notice) return;
  _wall = notice->Item;
  Draw();
}

void ActiveWallHighlightBehavior::Draw() {
  _drawingLayer->Clear();
  // The layer is already empty here, so a notice with a null wall just takes the old outline away.
  if (!_wall) return;
  const PolygonShape outline(Distance2::ToMmArray(WallDrawer::GetTopViewWallPolygon(*_wall)),
                             {Settings::RectangularObjectSelectionColor},
                             {Settings::HighlightWallStrokeColor, Settings::WallStrokeThickness.ToMM()});
  _drawingLayer->AddItem(MakeDrawable(outline, ZIndexHint::WallHightlight, {New<WallSelectionHighlightTag>(_wall)}));
}

}  // namespace tessor
