#include "viewmodel/UnseenRegions.h"

#include "model/elements/ConstructionFace.h"
#include "model/elements/Indicators.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "viewmodel/UiCommandContext.h"
#include "viewmodel/UiState.h"
#include "viewmodel/commands/CommandTools.h"
#include "views/plan/region/RegionView.h"

namespace tessor {

namespace {

// The face whose coverings spread over `face`: another one that is joined with it, or itself.
Ref<ConstructionFace> GetLeader(const Room& room, const Ref<ConstructionFace>& face) {
  if (!face->VisibleArea.IsEmpty()) return face;
  const auto findJoin = [&](auto isSought) {
    for (const Ref<IIndicator>& indicator : room.Indicators)
      if (const auto join = As<SurfaceJoinIndicator>(indicator); join && isSought(*join)) return join;
    return Ref<SurfaceJoinIndicator>();
  };
  const auto own = findJoin([&](const SurfaceJoinIndicator& join) { return join.TypedObject1 == face; });
  if (!own) return face;
  const auto leading = findJoin([&](const SurfaceJoinIndicator& join) {
    return join.TypedObject2 == own->TypedObject2 && !join.TypedObject1->VisibleArea.IsEmpty();
  });
  return leading ? leading->TypedObject1 : face;
}

}  // namespace

Ref<SurfaceRegion> UnseenRegions::GetSeen(const UiCommandContext& context, const Ref<SurfaceRegion>& region) {
  const Room& room = context.Framework.Room();
  const Ref<ConstructionFace> face = TryGetFaceOf(room, *region);
  if (!face) return {};
  if (const auto view = As<RegionView>(context.CurrentView())) return view->Face() == face ? region : nullptr;
  const Ref<ConstructionFace> leader = GetLeader(room, face);
  if (leader == face) return region;
  return region == face->BackgroundRegion ? leader->BackgroundRegion : nullptr;
}

void UnseenRegions::DeselectAfterUndoOrRedo(UiCommandContext& context) {
  const UiTab tab = context.UiState.LeftPanel.ActiveTab();
  const bool showsElements = tab == UiTab::WallMural || tab == UiTab::Aperture || tab == UiTab::Sani;
  ISelectionManager& selection = *context.Framework.SelectionManager;
  if (showsElements && selection.GetSelection<SurfaceRegion>()) selection.QueueForDeselect();
}

}  // namespace tessor
