/*
 * Checks what a RegionView shows of a floor or wall and how it reacts to selection, edits and
 * covering tools. The stage changes the room, advances a frame so that the view catches up, and
 * then the visible shapes are counted by tag or compared as text. Changes made directly to the
 * model need a notification or a redraw, whereas commands and queued selections take effect with
 * the next frame. One test calls TilingDrawer without a view to check the colours of cut tiles.
 */
#include "views/plan/region/RegionView.h"

#include <gtest/gtest.h>

#include "commands/RandomEditor.h"
#include "model/RecordedRooms.h"
#include "model/products/Grout.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/base/ZoomOffsetHelper.h"
#include "views/drawers/TilingDrawer.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"
#include "views/plan/region/tools/CoveringTools.h"

namespace tessor {
namespace {

// A room of 4 × 3 m whose floor or first wall is looked at.
struct RegionStage : PlanStage<RegionView> {
  // Shows no face yet. Call ShowFloor or ShowWall before AddInlay, which adds to the face that the
  // view shows.
  RegionStage() {
    AddWalls(Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
    Redraw();
  }
  void ShowFloor() {
    View->SetFace(Room().Floor->Face, Room().Floor);
    Frame();
  }
  void ShowWall(const Ref<Wall>& wall) {
    View->SetFace(wall->FrontFace, wall);
    Frame();
  }
  // Adds the inlay without a command, so an undo in a test never removes it. The face therefore
  // has to be reported as invalid by hand before the frame.
  Ref<SurfaceRegion> AddInlay(const Area& area) {
    const auto inlay = New<EmptyRegion>(area);
    View->Face()->AddRegion(inlay);
    Framework.UpdatesManager->ConstructionFace().NotifyInvalidated(View->Face());
    Frame();
    return inlay;
  }
  Ref<IPickableItem> Selection() { return Framework.SelectionManager->Selection(); }
  // Only takes up the tool. A click or a touch afterwards does the covering.
  void CoverWith(const Ref<RegionFactory>& factory) { Use(New<RegionAssignBehavior>(factory)); }
};

Ref<RegionFactory> Tiles() { return New<TiledRegionFactory>(MakeSchema(500, 500)); }

// Counts the visible shapes that carry the tag, which tells tiles, joints and other parts apart
// without knowing their geometry.
template <class TTag>
size_t Count(const RegionView& view) {
  return std::ranges::count_if(view.VisibleShapes(),
                               [](const auto& shape) { return bool(shape->Tags.template FindTagOfType<TTag>()); });
}

TEST(RegionView, ShowsAStraightSideOfTwoWallsAsOne) {
  PlanStage<RegionView> stage;
  AddWalls(stage.Room(), {{0, 0}, {1500, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  const Ref<Wall> first = stage.Room().Walls[0], second = stage.Room().Walls[1];
  RegionView& view = *stage.View;
  view.SetFace(second->FrontFace, second);
  // Runs a frame and expects the full 4000 mm of the side, measured in the plane of the given
  // wall. The origin is where that wall begins, so the same side starts at -1500 for the second
  // wall and at 0 for the first.
  const auto expectWholeSide = [&](const Ref<Wall>& plane, float start) {
    stage.Frame();
    EXPECT_EQ(view.Face(), plane->FrontFace);
    EXPECT_EQ(view.Wall(), second) << "the shown wall stays";
    EXPECT_NEAR(view.ShownWidth().Min, start, 0.1);
    EXPECT_NEAR(view.ShownWidth().Max, start + 4000, 0.1);
    const Geom2D::Rectangle2D background = view.RegionsOfType<SurfaceRegion>().front()->FinalArea.GetBounds();
    EXPECT_NEAR(background.MinX(), start, 0.1);
  };
  expectWholeSide(second, -1500);
  // A negative X lies before the start of the second wall, hence on the first.
  EXPECT_EQ(view.FaceAt({-100, 1000}), first->FrontFace);

  // The covering belongs to the first wall, and is edited in its plane. What is seen stays where it was.
  const Distance2 corner = view.ViewOffset();
  stage.Framework.SelectionManager->QueueForSelection(first->FrontFace->BackgroundRegion);
  expectWholeSide(first, 0);
  // The plane's origin has moved by the 1500 mm of the first wall, and the view's offset must move
  // with it to keep the picture still.
  EXPECT_NEAR((view.ViewOffset() - corner).X.ToMM(), 1500, 0.1);

  // Once it is covered otherwise, the shown wall is a surface of its own.
  second->FrontFace->BackgroundRegion = Tiles()->MakeRegion(second->FrontFace->Area, {});
  stage.Redraw();
  EXPECT_EQ(view.Face(), second->FrontFace);
  EXPECT_NEAR(view.ShownWidth().Min, 0, 0.1);
}

// Compares a view that has lived through random edits with a new one made after each edit. Any
// difference means that the old view missed a change.
TEST(RegionView, FollowsEveryEditOfTheRoom) {
  for (unsigned seed = 0; seed < 3; seed++) {
    PlanStage<RegionView> stage(LoadRoom("open-chain"));
    const auto show = [&](RegionView& view) {
      const Ref<Wall> wall = stage.Room().Walls.front();
      // Seed 0 watches the floor and the others the first wall. The wall is looked up at each
      // call, because edits may replace it.
      if (seed == 0)
        view.SetFace(stage.Room().Floor->Face, stage.Room().Floor);
      else
        view.SetFace(wall->FrontFace, wall);
    };
    show(*stage.View);
    RandomEditor editor(seed, stage.Framework.Document->Room, stage.Commands());
    editor.PlacesFaces = false;
    stage.Redraw();
    for (int i = 0; i < 30 && !stage.Room().Walls.empty(); i++) {
      editor.Edit();
      // Undoes after edits 0, 7, 14, 21 and 28, so the view has to follow steps backwards too.
      if (i % 7 == 0 && stage.Commands().CanUndo()) stage.Commands().Undo();
      stage.Frame();
      if (stage.Room().Walls.empty()) break;
      // An edit can remove the first wall or put another one in its place. The old view is then
      // pointed at the current one, since both views must look at the same face.
      if (stage.View->FaceOwner() != stage.Room().Floor && stage.View->Wall() != stage.Room().Walls.front()) {
        show(*stage.View);
        stage.Frame();
      }
      const auto shown = Describe(stage.View->VisibleShapes());

      const auto fresh = MakeView<RegionView>(stage.Framework, nullptr);
      show(*fresh);
      // A single tick brings the new view up to date, and it is deactivated before it goes because
      // it shares the stage's framework.
      fresh->OnTick();
      const auto expected = Describe(fresh->VisibleShapes());
      fresh->Deactivate();
      // The message names the seed and the edit, which is enough to repeat a failure.
      ASSERT_EQ(shown, expected) << "seed " << seed << ", edit " << i;
    }
  }
}

TEST(RegionView, CoversTheRegionOfThePreviewAlone) {
  RegionStage stage;
  stage.ShowFloor();
  const auto background = stage.View->Face()->BackgroundRegion;
  const auto inlay = stage.AddInlay(Area(1000, 1000, 1000, 1000));
  // Selects the background first, to make sure that the tool goes by what lies under the pointer
  // and not by the selection.
  stage.Click({500, 500});
  ASSERT_EQ(stage.Selection(), background);  // once selected, the background is hit below the inlay too

  stage.CoverWith(Tiles());
  stage.MoveTo({1500, 1500});
  // Moving the pointer is enough to show joints as a preview. The model is still unchanged, as the
  // middle button then confirms.
  const size_t joints = Count<RegionGridView>(*stage.View);
  EXPECT_GT(joints, 0);
  stage.Click({1500, 1500}, MouseButton::Middle);
  EXPECT_EQ(stage.View->Face()->Regions().front(), inlay);
  stage.Click({1500, 1500});
  // Covering replaces the region object and does not alter the old one, so the undo below can
  // bring back the very same inlay.
  const auto tiled = stage.View->Face()->Regions().front();
  EXPECT_TRUE(As<TiledSurfaceRegion>(tiled));
  EXPECT_EQ(stage.Selection(), tiled);
  EXPECT_EQ(stage.View->Face()->BackgroundRegion, background);
  EXPECT_GT(Count<TileShapeTag>(*stage.View), 0);

  stage.Commands().Undo();
  stage.Frame();
  EXPECT_EQ(stage.View->Face()->Regions().front(), inlay);
  EXPECT_EQ(Count<TileShapeTag>(*stage.View), 0);
  // Preview, middle click and covering have left a single step in all, and it is already undone.
  EXPECT_FALSE(stage.Commands().CanUndo());
}

TEST(RegionView, CoversTheBackgroundOfAWallByTouch) {
  RegionStage stage;
  const auto wall = stage.Room().Walls[1];
  stage.ShowWall(wall);
  const auto inlay = stage.AddInlay(Area(1000, 1000, 500, 500));
  stage.CoverWith(Tiles());
  // The finger goes down on the inlay and is lifted beside it. The place where it is lifted
  // decides, so the background is covered and the inlay stays.
  stage.DragFinger({1200, 1200}, {2500, 500});
  EXPECT_TRUE(As<TiledSurfaceRegion>(wall->FrontFace->BackgroundRegion));
  EXPECT_EQ(wall->FrontFace->Regions(), std::vector{inlay});
  EXPECT_GT(Count<TileShapeTag>(*stage.View), 0);
}

TEST(RegionView, AFingerMovesTheViewUnlessItIsOnADrawnArea) {
  RegionStage stage;
  stage.ShowWall(stage.Room().Walls[1]);
  const auto inlay = stage.AddInlay(Area(1000, 1000, 500, 500));
  const Ref<IPickableItem> items[] = {stage.Room().Walls[1], stage.View->Face()->BackgroundRegion, inlay};
  for (const auto& item : items) {
    stage.Framework.SelectionManager->QueueForSelection(item);
    stage.Frame();
    const Distance2 before = stage.View->ViewOffset();
    // The finger starts inside the inlay in each round, so the selection alone decides. With the
    // wall or the background selected the view moves, with the inlay selected it stays.
    stage.DragFinger({1200, 1200}, {1500, 1200});
    EXPECT_EQ(stage.View->ViewOffset() == before, item == inlay);
  }
}

TEST(RegionView, FillsTheJointsOfTheTilesThere) {
  RegionStage stage;
  stage.ShowFloor();
  const auto grout = New<Grout>();
  const auto useGrout = [&] { stage.Use(New<GroutColorAssignBehavior>(grout)); };
  useGrout();
  stage.Click({500, 500});
  // The floor has no tiles yet, so there are no joints to fill and no step is made.
  EXPECT_FALSE(stage.Commands().CanUndo());
  stage.CoverWith(Tiles());
  stage.Click({500, 500});
  // CoverWith has put another tool in its place, so the grout tool must be taken up again.
  useGrout();
  stage.Click({500, 500});
  EXPECT_EQ(As<TiledSurfaceRegion>(stage.View->Face()->BackgroundRegion)->Grout, grout);
}

TEST(RegionView, HidesWhatIsDraggedAndTilesWhileItMoves) {
  RegionStage stage;
  stage.ShowFloor();
  stage.CoverWith(Tiles());
  stage.Click({500, 500});
  const auto inlay = stage.AddInlay(Area(1000, 1000, 1000, 1000));
  // The full picture with tiles and inlay. After hiding, showing and simple mode, the view must
  // return to exactly this.
  const auto shown = Describe(stage.View->VisibleShapes());

  stage.View->HideRegion(inlay);
  // Hiding a region that is not on the face is accepted and removes no shape, while hiding the
  // background throws.
  stage.View->HideRegion(New<EmptyRegion>());
  stage.Frame();
  EXPECT_EQ(Describe(stage.View->VisibleShapes()).size(), shown.size() - 2) << "the inlay and its edge";
  EXPECT_THROW(stage.View->HideRegion(stage.View->Face()->BackgroundRegion), InvalidOperationError);
  stage.View->UnhideRegion(inlay);
  EXPECT_THROW(stage.View->UnhideRegion(inlay), InvalidOperationError);

  stage.View->SetSimpleDrawingMode(true);
  stage.Frame();
  // In simple mode single tiles are left out, but the joints are still drawn.
  EXPECT_EQ(Count<TileShapeTag>(*stage.View), 0);
  EXPECT_GT(Count<RegionGridView>(*stage.View), 0);
  stage.View->SetSimpleDrawingMode(false);
  stage.Frame();
  EXPECT_EQ(Describe(stage.View->VisibleShapes()), shown);
}

TEST(RegionView, TheEdgesOfAnAreaLieOverTheTiles) {
  RegionStage stage;
  stage.ShowFloor();
  stage.CoverWith(Tiles());
  stage.Click({500, 500});
  // Puts the covering tool away, so that the clicks below select areas and do not cover them.
  stage.View->ReplaceBehaviors({});
  const auto inlay = stage.AddInlay(Area(1000, 1000, 1000, 1000));
  // Leaves out what belongs below the tiles, takes the shape with the highest Z index and asks
  // whether it is the inlay's outline, judged by stroke colour and by bounds from 1000 to 2000.
  const auto hasEdgeOnTop = [&] {
    auto shapes = stage.View->VisibleShapes();
    std::erase_if(shapes, [](const auto& shape) { return shape->ZIndexHint() < ZIndexHint::Tile; });
    const auto top = std::ranges::max_element(shapes, {}, &IUiAdapterShape::ZIndex);
    const auto edge = As<UiAdapterShape<AreaShape>>(*top);
    return edge && edge->Shape()->Pen.Color == Settings::RegionStrokeColor &&
           edge->Shape()->GetBoundingRect() == BoundingBoxN<Float2>({1000, 1000}, {2000, 2000});
  };
  EXPECT_TRUE(hasEdgeOnTop());
  stage.Click({1500, 1500});
  ASSERT_EQ(stage.Selection(), inlay);
  EXPECT_FALSE(hasEdgeOnTop()) << "the selected area has a frame";
  stage.Click({500, 500});
  EXPECT_TRUE(hasEdgeOnTop());
  // Leaving simple mode creates the tiles after the edges. They must still come below them, so
  // order of creation may not decide what is on top.
  for (const bool isMoving : {true, false}) {
    stage.View->SetSimpleDrawingMode(isMoving);
    stage.Frame();
    EXPECT_TRUE(hasEdgeOnTop()) << "the tiles were drawn anew";
  }
}

TEST(RegionView, GoesOnToTheWallThatIsSelectedButNotFromTheFloor) {
  RegionStage stage;
  const auto& walls = stage.Room().Walls;
  int changes = 0;
  const auto subscription = SubscribeTo(*stage.View, stage.View->FaceChanged(), [&] { ++changes; });
  const auto select = [&](const Ref<Wall>& wall) {
    stage.Framework.SelectionManager->QueueForSelection(wall);
    stage.Frame();
  };
  stage.ShowFloor();
  select(walls[0]);
  EXPECT_EQ(stage.View->FaceOwner(), stage.Room().Floor);
  stage.ShowWall(walls[0]);
  select(walls[2]);
  EXPECT_EQ(stage.View->Wall(), walls[2]);
  // One change each for the floor, the first wall and the third wall. Selecting a wall while the
  // floor was shown added none.
  EXPECT_EQ(changes, 3);

  // Deleting the shown wall leaves the view without a face. That counts as the fourth change, and
  // nothing remains visible.
  DoAndCommit(stage.Commands(), WallDeleteCommandMaker::CreateWallDeleteCommand(walls[2], stage.Room()));
  stage.Frame();
  EXPECT_EQ(stage.View->Face(), nullptr);
  EXPECT_EQ(changes, 4);
  EXPECT_TRUE(stage.View->VisibleShapes().empty());
}

TEST(TilingDrawer, ColoursPiecesByHowMuchOfATileTheyAre) {
  const auto colorOf = [](double width) {
    TiledSurfaceRegion region(Area(0, 0, width, 500), {}, MakeSchema(500, 500), nullptr);
    // The region lies on no face here, so the test sets the visible area itself.
    region.FinalArea = region.OriginalArea;
    // Moves the start from the origin to the middle of a 500 mm tile, so one tile covers 0 to 500
    // and the region's width cuts it. A width of 250 is exactly half and gets the colour for
    // halves, while 166 is about a third and falls below.
    region.StartingPointOffset = Distance2::FromMM(250, 250);
    const auto tiles = TilingDrawer::DrawTiles(region);
    return dynamic_cast<const IFilledShape&>(*tiles.at(0)->Shape()).Brush.Color;
  };
  EXPECT_EQ(colorOf(500), Settings::FullTileFillColor);
  EXPECT_EQ(colorOf(250), Settings::HalfTileFillColor);
  EXPECT_EQ(colorOf(166), Settings::LessThenHalfTileFillColor);
}

TEST(RegionView, FramesTheNextWallWithoutTheTilesOfTheLastOne) {
  RegionStage stage;
  const Ref<Wall> longWall = stage.Room().Walls[0], lowWall = stage.Room().Walls[1];
  // Tiles 4000 mm wide on the wall shown first. If they still counted when the next wall is
  // framed, the middle would lie at 2000 and not at 1500.
  longWall->FrontFace->AddRegion(Tiles()->MakeRegion(Area(0, 0, 4000, 2500), {}));
  stage.Framework.UpdatesManager->ConstructionFace().NotifyInvalidated(longWall->FrontFace);
  stage.ShowWall(longWall);
  stage.Frame();
  const float height = stage.Room().WallHeight.ToMM();
  lowWall->FrontFace->Area = Area(0, height - 1000, 3000, 1000);  // as below a slope

  stage.View->SetFace(lowWall->FrontFace, lowWall);
  // Called before a frame has passed, while shapes of the long wall may still be there.
  stage.View->FrameAll(false);
  stage.Frame();
  const Float2 middle = stage.View->CalculateWorldPosition(Float2(500, 400)).World2DPosition.ToMM();
  EXPECT_NEAR(middle.X, 1500, 1);
  // The middle is that of the wall's full height. The lowered area alone would have its middle at
  // height - 500.
  EXPECT_NEAR(middle.Y, height / 2, 1);
  for (const auto& shape : stage.View->VisibleShapes()) {
    if (!shape->Tags.FindTagOfType<SwitchingArrowTag>()) continue;
    EXPECT_NEAR(shape->Shape()->GetBoundingRect().GetCenter().Y, middle.Y, 1);
  }
}

}  // namespace
}  // namespace tessor
