#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/Bindings.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/commands/ClipboardManager.h"

namespace tessor {
namespace {

TEST(ClipboardTest, OffersEachViewAndTabWhatTheyCanUse) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  ClipboardManager& clipboard = *context.Clipboard;
  const auto select = [&](Ref<IPickableItem> item) { context.Framework.SelectionManager->QueueForSelection(item); };

  const auto wall = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();
  const auto block =
      New<Block>(New<MuralMetadata>(MultilingualStringContainer("Block"), "3", MultilingualStringContainer()));
  const auto background = wall->FrontFace->BackgroundRegion;
  const auto textured = New<TexturedSurfaceRegion>(Area(), AffineTransform(), New<SurfaceMaterial>());
  wall->BackFace->BackgroundRegion = textured;
  select(wall);
  EXPECT_FALSE(clipboard.CanCopySelection());

  const struct {
    const char* View;
    Ref<ICopyPasteAcceptor> (*Acceptor)();
    UiTab Tab;
    bool TakesBlock, TakesEmptyRegion, TakesTexture;
  } cases[] = {{"plan", MakeFloorViewAcceptor, UiTab::WallMural, true, false, false},
               {"elevation", MakeWallViewAcceptor, UiTab::Sani, true, false, false},
               {"region", MakeRegionViewAcceptor, UiTab::Region, false, true, true},
               {"3D", MakeView3DAcceptor, UiTab::Material, true, false, true},
               {"3D", MakeView3DAcceptor, UiTab::Region, true, false, false}};
  for (const auto& [view, acceptor, tab, takesBlock, takesEmptyRegion, takesTexture] : cases) {
    SCOPED_TRACE(view);
    clipboard.SetAcceptor(acceptor());
    const std::pair<Ref<IPickableItem>, bool> items[] = {
        {block, takesBlock}, {background, takesEmptyRegion}, {textured, takesTexture}};
    for (const auto& [item, isTaken] : items) {
      select(item);
      clipboard.Copy();
      context.UiState.LeftPanel.ActiveTab.Set(tab);
      clipboard.UpdateAcceptance();
      EXPECT_EQ(clipboard.CanPasteCurrent(), isTaken) << typeid(*item).name();
    }
  }
}

}  // namespace
}  // namespace tessor
