/*
 * Checks what the clipboard takes and gives in each view and tab. The first test only asks whether
 * pasting is possible, for each pairing of view, tab and copied item, and runs no frames. The
 * others work on a furnished room: they copy an item, change the view or tab, paste with a
 * simulated click and look at what the room holds afterwards. What a paste does depends on the tab
 * that is open at that moment, not on the one in which the item was copied.
 */
#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/ApertureSerializer.h"
#include "model/products/SurfaceMaterial.h"
#include "model/room/Bindings.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/editing/ClipboardManager.h"
#include "views/base/View2DBase.h"

namespace tessor {
namespace {

TEST(ClipboardTest, OffersEachViewAndTabWhatTheyCanUse) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  ClipboardManager& clipboard = *context.Clipboard;
  // Copy is called straight after this without a frame, so it has to see the queued item.
  const auto select = [&](Ref<IPickableItem> item) { context.Framework.SelectionManager->QueueForSelection(item); };

  const auto wall = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();
  const auto block =
      New<Block>(New<MuralMetadata>(MultilingualStringContainer("Block"), "3", MultilingualStringContainer()));
  const auto background = wall->FrontFace->BackgroundRegion;
  const auto textured = New<TexturedSurfaceRegion>(Area(), AffineTransform(), New<SurfaceMaterial>());
  // This region and the shape below have the same type and differ only in their role: one is the
  // covering of the face, the other an area drawn on it.
  wall->BackFace->BackgroundRegion = textured;
  const auto shape = New<TexturedSurfaceRegion>(Area(), AffineTransform(), New<SurfaceMaterial>());
  wall->BackFace->AddRegion(shape);
  select(wall);
  // A wall can be selected but not copied.
  EXPECT_FALSE(clipboard.CanCopySelection());

  // The same item can be welcome in one tab and not in the next. The region tab takes a drawn
  // shape but no covering, the material tab takes both for their texture, and in 3D the tab
  // matters as well.
  const struct {
    const char* View;
    // A function and not an object, so that each case starts with a new acceptor.
    Ref<ICopyPasteAcceptor> (*Acceptor)();
    UiTab Tab;
    bool TakesBlock, TakesTexture, TakesShape;
  } cases[] = {{"plan", MakeFloorViewAcceptor, UiTab::WallMural, true, false, false},
               {"elevation", MakeWallViewAcceptor, UiTab::Sani, true, false, false},
               {"region", MakeRegionViewAcceptor, UiTab::Region, false, false, true},
               {"region", MakeRegionViewAcceptor, UiTab::Material, false, true, true},
               {"region", MakeRegionViewAcceptor, UiTab::Tile, false, false, false},
               {"3D", MakeView3DAcceptor, UiTab::Material, true, true, true},
               {"3D", MakeView3DAcceptor, UiTab::Region, true, false, false}};
  for (const auto& [view, acceptor, tab, takesBlock, takesTexture, takesShape] : cases) {
    SCOPED_TRACE(view);
    clipboard.SetAcceptor(acceptor());
    // A plain background without tiles or texture has nothing to give, so it is expected to be
    // refused everywhere.
    const std::pair<Ref<IPickableItem>, bool> items[] = {
        {block, takesBlock}, {background, false}, {textured, takesTexture}, {shape, takesShape}};
    for (const auto& [item, isTaken] : items) {
      select(item);
      clipboard.Copy();
      // The tab changes after the copy and no frame runs, so the acceptance has to be updated by
      // hand on the next line.
      context.UiState.LeftPanel.ActiveTab.Set(tab);
      clipboard.UpdateAcceptance();
      EXPECT_EQ(clipboard.CanPasteCurrent(), isTaken) << typeid(*item).name();
    }
  }
}

// Starts with a furnished room that is already shown. The base class builds the planner first, so
// the reference to its context is valid by the time the constructor's body uses it.
class PasteTest : public testing::Test, public PlannerStage {
 protected:
  PasteTest() : PlannerStage(New<SampleResources>()) {
    RoomCreationHelper::CreateRoom(Context, Furniture.Room);
    Frame();
  }

  void Copy(Ref<IPickableItem> item) {
    Context.Framework.SelectionManager->QueueForSelection(std::move(item));
    Context.Clipboard->Copy();
    Frame();
  }
  void ShowCovering(const Ref<Wall>& wall, UiTab tab) {
    Context.UiState.LeftPanel.ActiveTab.Set(tab);
    UHelper::SetWallRegionView(Context, wall);
    Frame();
  }
  // Pastes and then clicks at a place given in millimetres. The frame after the paste comes first,
  // as the pixel is worked out from the view that is current then.
  void PasteAt(Float2 place) {
    Context.Clipboard->Paste();
    Frame();
    const auto view = Proxy.CurrentView2D();
    const Float2 pixel = view->CalculateWorldPosition(Distance2::FromMM(place)).PixelPosition;
    // The pointer has to arrive before the button goes down, just as with a real mouse.
    Proxy.Actions.Input.OnMouseMove({{}, pixel, view});
    Frame();
    Proxy.Actions.Input.OnMouseDown({{MouseButton::Left, MouseButton::Left}, pixel, view});
    // On release the button is still named as the one that changed, but none is held any more.
    Proxy.Actions.Input.OnMouseUp({{MouseButton::Left, MouseButton::None}, pixel, view});
    Frame();
  }

  EquippedRoom Furniture{0};
  UiCommandContext& Context = Proxy.Actions.Context;
};

TEST_F(PasteTest, AnObjectGetsDataOfItsOwn) {
  Copy(Furniture.Cabinet);
  PasteAt({1500, 900});
  // The cabinet and its copy; the room has no other objects.
  ASSERT_EQ(ShownRoom().Objects.size(), 2);
  const Ref<RoomObjectData> pasted = ShownRoom().Objects.back()->Data;
  // With shared data, resizing the copy would resize the original too.
  EXPECT_NE(pasted, Furniture.Cabinet->Data);
  EXPECT_EQ(pasted->Dimensions, Furniture.Cabinet->Data->Dimensions);
}

// The planner also runs without the catalogue of openings, if that can't be read.
TEST_F(PasteTest, AnOpeningGetsItsSizeFromTheCatalogueIfThereIsOne) {
  // The door gets data from a known catalogue entry, so that the second case can find it there.
  Furniture.Door->Data = ApertureSerializer::LoadAperture(As<ApertureInfo>(MakeOpeningItem("DIN_DOOR"))->Cap);
  const struct {
    Ref<IApertureCatalogService> Catalogue;
    // The places differ, so the second opening does not land on the first.
    Float2 Place;
  } cases[] = {{{}, {3000, -50}}, {MakeSampleServices().ApertureCatalogDatabase, {4050, 1500}}};
  for (const auto& [catalogue, place] : cases) {
    SCOPED_TRACE(catalogue ? "with a catalogue" : "without a catalogue");
    // The catalogue is replaced before the copy, so copying and pasting both run with it or
    // without it.
    Context.UiState.ApertureCatalogDatabase = catalogue;
    const std::size_t before = ShownRoom().Apertures.size();
    Copy(Furniture.Door);
    PasteAt(place);
    ASSERT_EQ(ShownRoom().Apertures.size(), before + 1);
    const Aperture& pasted = *ShownRoom().Apertures.back();
    // Without a catalogue the copy shares the door's data; with one it gets data of its own. Its
    // width must fit its data in both cases.
    EXPECT_EQ(pasted.Data == Furniture.Door->Data, !catalogue);
    EXPECT_EQ(pasted.Scale.X, pasted.Data->BaseWidth());
  }
}

TEST_F(PasteTest, EachCoveringTabTakesWhatItIsAbout) {
  const Ref<Wall> wall = Furniture.FrontWall;
  const Float2 bare(3000, 1200);
  ShowCovering(ShownRoom().Walls[1], UiTab::Tile);
  Copy(Furniture.Tiles);
  ShowCovering(wall, UiTab::Tile);
  PasteAt(bare);
  // The paste replaces the covering of the whole face, so the result is found as its background
  // and not among the drawn areas.
  const auto tiles = As<TiledSurfaceRegion>(wall->FrontFace->BackgroundRegion);
  ASSERT_TRUE(tiles);
  EXPECT_NE(tiles->TilingSchema, Furniture.Tiles->TilingSchema) << "each region lays its own tiles";

  // The colour changes only after the tiles were pasted. Red joints on the front wall can
  // therefore come only from the paste in the joint tab.
  Furniture.Tiles->Grout = New<Grout>(Grout{New<Grout::GroutMetadata>(), Colors::Red});
  ShowCovering(ShownRoom().Walls[1], UiTab::Joint);
  Copy(Furniture.Tiles);
  ShowCovering(wall, UiTab::Joint);
  PasteAt(bare);
  // Read through the old reference: the joint tab changes the tiles that are there and does not
  // lay new ones.
  EXPECT_EQ(tiles->Grout->Color, Colors::Red);

  ShowCovering(ShownRoom().Walls[3], UiTab::Material);
  Copy(Furniture.Picture);
  ShowCovering(wall, UiTab::Material);
  PasteAt(bare);
  const auto material = As<TexturedSurfaceRegion>(wall->FrontFace->BackgroundRegion);
  ASSERT_TRUE(material);
  EXPECT_EQ(material->WorldTextureSize, Furniture.Picture->WorldTextureSize);

  // Nothing is copied anew. The picture is still on the clipboard, but here it becomes an area of
  // its own and leaves the covering alone.
  ShowCovering(wall, UiTab::Region);
  PasteAt(bare);
  const auto shape = Context.Framework.SelectionManager->GetSelection<TexturedSurfaceRegion>();
  ASSERT_TRUE(shape);
  EXPECT_NE(shape, material);
  EXPECT_TRUE(wall->FrontFace->ContainsRegion(*shape));
}

TEST_F(PasteTest, TheCoveringOfAFaceIsCopiedByKeyInTheRegionTabAndPastedInTheOthers) {
  const RightPanelStates& panel = Context.UiState.RightPanel;
  ShowCovering(ShownRoom().Walls[1], UiTab::Region);
  Select(Furniture.Tiles);
  // The copy button is off for a covering in this tab, yet the key on the next lines still copies
  // it.
  EXPECT_FALSE(panel.CanCopy());
  Proxy.Actions.Input.OnKeyDown({Key::C, Modifier::Control, Proxy.CurrentView()});
  Frame();
  // A covering can't be pasted where areas are drawn. That the copy worked shows only after the
  // change to the tile tab.
  EXPECT_FALSE(panel.CanPaste());
  ShowCovering(Furniture.FrontWall, UiTab::Tile);
  EXPECT_TRUE(panel.CanPaste());
}

}  // namespace
}  // namespace tessor
