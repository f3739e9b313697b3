/*
 * Plays a user who clicks through the side browser while its catalogues answer at once, late or
 * with errors, and checks that the panel ends up with what was asked for last. A click makes the
 * view model ask a fake catalogue, whose list goes through the shared Moods; the answer comes back
 * as events, which the stage copies into its fields. These may be compared with what is wanted
 * only after the waiting answers have been let through. The covering tests then assign tiles,
 * grout and materials to walls and compare the looks of the whole room.
 */
#include <gtest/gtest.h>

#include <random>

#include "catalogue/NoResources.h"
#include "commands/core/CommandsManager.h"
#include "model/AddWalls.h"
#include "model/LoggedErrors.h"
#include "model/catalogue/CatalogItems.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/ITilingSchema.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/interactions/coverings/CoveringInteractions.h"
#include "viewmodel/interactions/sidebrowser/CatalogueTabs.h"

namespace tessor {
namespace {

const DataRetrievalException Offline(0, "offline", "Catalogue :: Get", "");

// Decides how the catalogues of a test answer: at once, later when the test lets them, or with an error.
struct Moods {
  // Gives an index from 0 to count - 1. The count must be at least 1, because a distribution from
  // 0 to -1 is not allowed, so Step checks its lists for emptiness first.
  int Pick(std::size_t count) { return std::uniform_int_distribution<int>(0, int(count) - 1)(Random); }

  // Answers at once or puts the answer into the queue. With neither flag set, a pick of 0 succeeds
  // at once, 1 fails at once, and 2 to 5 wait, so about two requests in three are answered later.
  // Whether a waiting answer fails is decided when it is let through.
  template <class TList>
  void Answer(TList list, ICatalogService::Done<TList> onDone, ICatalogService::Failed onError) {
    // Copies the list and both callbacks, since the answer may run long after the request has
    // returned.
    const auto answer = [=](bool fails) { fails ? onError(Offline) : onDone(list); };
    const int mood = IsCalm ? 0 : IsSlow ? 2 : Pick(6);
    if (mood < 2)
      answer(mood == 1);
    else
      Waiting.push_back(answer);
  }
  // Lets the oldest request have its answer. The queue must not be empty.
  void AnswerOne(bool fails) {
    // The answer is copied and taken out before it runs: it may ask for the next list, which can
    // append to the same vector and move its elements.
    const auto answer = Waiting.front();
    Waiting.erase(Waiting.begin());
    answer(fails);
  }

  std::mt19937 Random;
  std::vector<std::function<void(bool)>> Waiting;
  // IsCalm wins over IsSlow, so a slow test can still be brought to rest. HasNoMakers is read when
  // the makers are asked for, not when the answer arrives.
  bool IsCalm = false, IsSlow = false, HasNoMakers = false;
};

// A catalogue that answers according to `Moods`. Each name begins with its parent's, so an entry shows where it came
// from.
template <class TService>
struct MoodyCatalogue : ListsOnly<TService> {
  // The catalogues of a stage share one Moods, so their requests wait in a single queue in the
  // order in which they were made.
  MoodyCatalogue(std::string name, Moods& moods) : Name(std::move(name)), Moods(moods) {}

  // Offers three makers, named for example "Tile A", "Tile B" and "Tile C", or an empty list if
  // the test wants no makers.
  void GetRootNodesList(ICatalogService::Done<ICatalogService::RootNodes> onDone,
                        ICatalogService::Failed onError) override {
    ICatalogService::RootNodes makers;
    for (const char* maker : {" A", " B", " C"})
      makers.push_back(New<SidebrowserManufacturerItem>(maker, Name + maker, maker == std::string(" B")));
    if (Moods.HasNoMakers) makers.clear();
    Moods.Answer(makers, onDone, onError);
  }
  // Gives "Tile A" the series "Tile A 1" and "Tile A 2". An empty list is still sent as a
  // successful answer.
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> maker,
                         ICatalogService::Done<ICatalogService::ChildNodes> onDone,
                         ICatalogService::Failed onError) override {
    ICatalogService::ChildNodes series;
    // The maker whose name ends in "C" has no series.
    if (!maker->Name.ends_with("C"))
      for (const char* number : {" 1", " 2"})
        series.push_back(New<SidebrowserSeriesItem>(number, maker->Name + number, false));
    Moods.Answer(series, onDone, onError);
  }
  // Gives one item, made with the name of its series, so that ExpectWhatIsWanted can tell from the
  // item's id which catalogue, maker and series it belongs to. The same kind of item does for each
  // catalogue, as only the id matters.
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode> series,
                   ICatalogService::Done<ICatalogService::Items> onDone, ICatalogService::Failed onError) override {
    const auto item = New<ApertureInfo>("", MultilingualStringContainer(), series->Name, "");
    Moods.Answer(ICatalogService::Items{item}, onDone, onError);
  }

  std::string Name;
  // The type is qualified because the member bears the same name.
  tessor::Moods& Moods;
};

// In the order of UiTab. The planner's own entries have no catalogue whose name they bear.
constexpr struct {
  void (LeftPanelActions::*Open)();
  const char* Name;
  // How many items the tab must show at rest, unless the selected maker has no series.
  std::size_t Entries;
} Tabs[] = {{&LeftPanelActions::OnWallMuralTabClick, "", 5},       {&LeftPanelActions::OnApertureTabClick, "Door", 2},
            {&LeftPanelActions::OnSaniTabClick, "Object", 1},      {&LeftPanelActions::OnRegionTabClick, "", 2},
            {&LeftPanelActions::OnTileTabClick, "Tile", 1},        {&LeftPanelActions::OnJointTabClick, "Joint", 1},
            {&LeftPanelActions::OnMaterialTabClick, "Material", 1}};

// Stands in for the side browser's panel: it shows only what the view model told it last.
class SidebrowserStage : public PlannerStage {
 public:
  // The same seed gives the same picks, so a failing run can be repeated. The catalogues are
  // replaced before a test opens its first tab, and the subscriptions keep a copy of what the
  // panel would show.
  explicit SidebrowserStage(unsigned seed) : PlannerStage(New<NoResources>()) {
    Moods.Random.seed(seed);
    State.ApertureCatalogDatabase = New<MoodyCatalogue<IApertureCatalogService>>("Door", Moods);
    State.RoomObjectCatalogService = New<MoodyCatalogue<IRoomObjectCatalogService>>("Object", Moods);
    State.TileCatalogService = New<MoodyCatalogue<ITileCatalogService>>("Tile", Moods);
    State.GroutCatalogService = New<MoodyCatalogue<IGroutCatalogService>>("Joint", Moods);
    State.MaterialLibraryCatalogService = New<MoodyCatalogue<IMaterialLibraryCatalogService>>("Material", Moods);
    State.SetView3D(MakeView<View3D>(Proxy.Framework, &Adapter));

    SidebrowserEvents& events = Proxy.WeakEvents.Sidebrowser;
    SubscribeTo(*this, events.ShowSidebrowserLoading, [this] { IsLoading = true; });
    SubscribeTo(*this, events.HideSidebrowserLoading, [this] { IsLoading = false; });
    SubscribeTo(*this, events.ShowSidebrowserError, [this] { IsError = true; });
    SubscribeTo(*this, events.HideSidebrowserError, [this] { IsError = false; });
    SubscribeTo(*this, events.FillSidebrowserVendorList, [this](const auto& makers, const auto&) { Makers = makers; });
    SubscribeTo(*this, events.FillSidebrowserSeriesList, [this](const auto& series, const auto&) { Series = series; });
    SubscribeTo(*this, events.SetSelectedVendor, [this](const auto& maker) {
      // The series belong to the maker. If they stayed after a change of maker, Step could pick a
      // series that the new maker doesn't have. Selecting the same maker again keeps them.
      if (Maker != maker) Series.clear();
      Maker = maker;
    });
    // New sections start empty; their items follow in separate events, series by series.
    SubscribeTo(*this, events.FillSidebrowserDisplayedSeriesList, [this](const auto& series) {
      Sections = series;
      Items.clear();
    });
    SubscribeTo(*this, events.FillSidebrowserItems, [this](const auto& series, const auto& items) {
      // A late answer for a series that is no longer displayed would be caught here.
      EXPECT_TRUE(std::ranges::find(Sections, series) != Sections.end());
      // Items are appended, so a section that is filled twice shows up as a wrong count in
      // ExpectWhatIsWanted.
      Items.insert(Items.end(), items.begin(), items.end());
    });
    SubscribeTo(*this, Proxy.WeakEvents.LeftPanel.TabChangedEvent, [this](UiTab) {
      // What was listed for the tab just left can't be chosen any more; Step sees empty lists
      // until the new tab fills them.
      Makers.clear();
      Series.clear();
    });
  }

  // Performs a random user action, and sets `Wanted` to the prefix that the entries' names must then have.
  void Step() {
    SidebrowserActions& browser = Proxy.Actions.Sidebrowser;
    // Of eight picks, 0 to 2 open a tab, 3 chooses a maker, 4 a series, 5 retries, and 6 and 7 let
    // an answer through. A choice that isn't possible at the moment falls through to the last
    // branch: a 3 without any makers, for instance, answers the oldest request, or does nothing if
    // none waits.
    const int step = Moods.Pick(8);
    if (step < 3) {
      OpenTab(UiTab(Moods.Pick(7)));
    } else if (step == 3 && HasChoice() && !Makers.empty()) {
      const auto maker = Makers[Moods.Pick(Makers.size())];
      Wanted = maker->Name;
      browser.OnManufacturerChanged(maker);
    } else if (step == 4 && !Series.empty()) {
      const auto series = Series[Moods.Pick(Series.size())];
      Wanted = series->Name;
      browser.OnSeriesChanged(Maker, series);
    } else if (step == 5 && IsError) {
      Retry();
    } else if (!Moods.Waiting.empty()) {
      // One late answer in four is an error.
      Moods.AnswerOne(Moods.Pick(4) == 0);
    }
  }
  void OpenTab(UiTab tab) {
    // A click on the open tab is left out, because Wanted would otherwise widen from a chosen
    // series such as "Tile A 1" to "Tile".
    if (State.LeftPanel.ActiveTab() == tab) return;
    (Proxy.Actions.LeftPanel.*Tabs[int(tab)].Open)();
    // Must come after the click, as the name is that of the tab which is active now.
    Wanted = OpenTabName();
  }
  bool HasChoice() const { return CatalogueTabs::HasCatalogue(State.LeftPanel.ActiveTab()); }
  // Goes back to the last series that was shown in the tab.
  void Retry() {
    // The series shown last may be another than the one asked for last, so nothing narrower than
    // the tab can be expected.
    Wanted = OpenTabName();
    Proxy.Actions.Sidebrowser.OnRetryButtonClick();
  }
  const char* OpenTabName() const { return Tabs[int(State.LeftPanel.ActiveTab())].Name; }
  // Holds only at rest, with no answer waiting that the open tab needs, and once a maker has been
  // selected.
  void ExpectWhatIsWanted() const {
    EXPECT_FALSE(IsLoading);
    EXPECT_FALSE(IsError);
    const bool isEmpty = HasChoice() && Maker->Name.ends_with("C");
    EXPECT_EQ(Items.size(), isEmpty ? 0 : Tabs[int(State.LeftPanel.ActiveTab())].Entries) << Wanted;
    // Wanted can be shorter or longer than the maker's name: "Tile" fits the maker "Tile A", and
    // so does the series "Tile A 1".
    EXPECT_TRUE(Maker->Name.starts_with(Wanted) || Wanted.starts_with(Maker->Name)) << Wanted;
    for (const auto& entry : Items) EXPECT_TRUE(entry->Item->Id().starts_with(Wanted)) << Wanted;
  }
  // Lets all waiting requests succeed. Being calm, the catalogues answer further requests at once,
  // so the queue can't fill up again while it is emptied.
  void ComeToRest() {
    Moods.IsCalm = true;
    while (!Moods.Waiting.empty()) Moods.AnswerOne(false);
    // An error may be left from an earlier step. The retry has to happen while the catalogues are
    // still calm, or its own requests could wait or fail.
    if (IsError) Retry();
    Moods.IsCalm = false;
  }

  tessor::Moods Moods;
  UiState& State = Proxy.Actions.Context.UiState;
  std::vector<SidebrowserStates::Vendor> Makers;
  std::vector<SidebrowserStates::Series> Series, Sections;
  // The maker that was announced as selected last; a change of tab alone doesn't reset it.
  SidebrowserStates::Vendor Maker;
  SidebrowserStates::Items Items;
  bool IsLoading = false, IsError = false;
  // The beginning that names must have, from a whole tab ("Tile") down to a single series ("Tile A
  // 1").
  std::string Wanted;
};

TEST(SidebrowserTest, ShowsWhatWasAskedLastHoweverTheCataloguesAnswer) {
  for (unsigned seed = 1; seed <= 30; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    SidebrowserStage stage(seed);
    stage.OpenTab(UiTab::Tile);
    for (int step = 0; step < 100; ++step) {
      // Pick(12) gives 0 to 11, so 1 to 12 actions run before the panel comes to rest, and
      // requests of several tabs can overlap.
      for (int i = stage.Moods.Pick(12); i >= 0; --i) stage.Step();
      stage.ComeToRest();
      stage.ExpectWhatIsWanted();
      // Stops at the first failure, since later rounds would start from a state that is already
      // wrong.
      if (HasFailure()) return;
    }
  }
}

TEST(SidebrowserTest, ACatalogueThatNeverAnswersOrHasNoMakersLeavesThePlannersOwnTabsAlone) {
  for (const bool answers : {false, true}) {
    SidebrowserStage stage(1);
    stage.Moods.IsSlow = stage.Moods.HasNoMakers = true;
    stage.OpenTab(UiTab::Tile);
    if (answers) {
      // An empty list of makers is logged as one error, and the tab goes on loading as if no
      // answer had come.
      EXPECT_EQ(ErrorsLoggedBy([&] { stage.Moods.AnswerOne(false); }).size(), 1u);
    }
    EXPECT_TRUE(stage.IsLoading);
    for (const UiTab tab : {UiTab::Region, UiTab::WallMural}) {
      stage.OpenTab(tab);
      // This also expects that the loading sign of the tile tab has gone.
      stage.ExpectWhatIsWanted();
    }
    // Once it has answered, the others have their turn.
    stage.Moods.HasNoMakers = false;
    stage.OpenTab(UiTab::Sani);
    // In the round without an answer, the tile catalogue's empty list is still first in the queue.
    // It arrives now, while another tab is open, and must not change what that tab shows.
    stage.ComeToRest();
    stage.ExpectWhatIsWanted();
  }
}

TEST(SidebrowserTest, ATabWithoutItsCatalogueLeavesTheSelectionAlone) {
  // This stage is a plain one, whose catalogues aren't replaced by the fakes. The click is
  // answered with a dialog, and the wall stays selected.
  PlannerStage stage;
  const auto wall = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();
  stage.Select(wall);
  stage.Proxy.Actions.LeftPanel.OnSaniTabClick();
  EXPECT_EQ(stage.Dialogs.size(), 1);
  EXPECT_EQ(stage.Proxy.Framework.SelectionManager->Selection(), wall);
}

// Tile and grout, or material, of each wall's background.
std::string LooksOf(const Room& room) {
  // Writes one entry and a space per wall, in the order of the walls: "white/grey " for the tile
  // "white" with the grout "/grey", and "- " for a wall with neither tiles nor material. Only the
  // front faces are read, and the first tile stands for the whole tiling.
  std::string looks;
  for (const auto& wall : room.Walls) {
    const auto region = wall->FrontFace->BackgroundRegion;
    if (const auto tiled = As<TiledSurfaceRegion>(region))
      looks += tiled->TilingSchema->Tiles().front()->Metadata->ObjectID + tiled->Grout->Metadata->ObjectID + " ";
    else if (const auto textured = As<TexturedSurfaceRegion>(region))
      looks += textured->MaterialInfo->Id() + " ";
    else
      looks += "- ";
  }
  return looks;
}

TEST(CoveringTest, ThePageNamesTheGroutThatWasChosen) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  const auto& walls = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  context.UiState.SetView3D(MakeView<View3D>(stage.Proxy.Framework, &stage.Adapter));
  stage.Frame();
  context.UiState.LeftPanel.ActiveTab.Set(UiTab::Joint);
  stage.Select(walls[0]->FrontFace->BackgroundRegion);
  CoveringInteractions::AssignTilingToSelectedRegion(context, MakeTileItem("white"));
  stage.Frame();
  // Subscribed after the tiles were laid and shown, so the name can only come from choosing the
  // grout.
  Ref<const IPreviewableMetadata> named;
  WeakEventHandle handle;
  stage.Proxy.WeakEvents.RightPanel.ShowSelectedObjectInfoEvent.Subscribe(
      handle, [&](const auto& metadata) { named = metadata; });
  const Ref<ICatalogItem> black = MakeGroutItem("black");
  CoveringInteractions::AssignGroutToSelectedRegion(context, black);
  stage.Frame();
  EXPECT_EQ(named, As<GroutInfo>(black)->Metadata);
}

TEST(CoveringTest, TilesOfTheSameSizeStartWhereTheOldOnesDid) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  const auto& walls = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  context.UiState.SetView3D(MakeView<View3D>(stage.Proxy.Framework, &stage.Adapter));
  stage.Frame();
  const auto choose = [&](std::size_t wall, const Ref<ICatalogItem>& item) {
    stage.Select(walls[wall]->FrontFace->BackgroundRegion);
    CoveringInteractions::AssignTilingToSelectedRegion(context, item);
    stage.Frame();
  };
  // Looks the region up at each call, because choosing tiles can put another region on the face.
  const auto start = [&](std::size_t wall) -> Distance2& {
    return walls[wall]->FrontFace->BackgroundRegion->StartingPointOffset;
  };
  choose(0, MakeTileItem("white"));
  choose(1, MakeTileItem("white"));
  start(0) = Distance2::FromMM(12, 34);
  start(1) = Distance2::FromMM(56, 78);
  // Wall 1 has the same tiles as wall 0 and changes along with it, yet each keeps its own start.
  choose(0, MakeTileItem("green"));
  EXPECT_EQ(start(0), Distance2::FromMM(12, 34));
  EXPECT_EQ(start(1), Distance2::FromMM(56, 78));
  // With another size the old start no longer fits, so both walls get a new one.
  choose(0, MakeTileItem("large", 30));
  EXPECT_NE(start(0), Distance2::FromMM(12, 34));
  EXPECT_NE(start(1), Distance2::FromMM(56, 78));
}

TEST(CoveringTest, WhatIsChosenForTheOutsideOfAWallGoesToItsInside) {
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  const auto& walls = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  context.UiState.SetView3D(MakeView<View3D>(stage.Proxy.Framework, &stage.Adapter));
  stage.Frame();
  const Ref<SurfaceRegion> outside = walls[2]->BackFace->BackgroundRegion;
  // Both assigning functions have the same signature, which lets them share one list. The second
  // round covers the tiles of the first with wood.
  for (const auto& [assign, item] :
       {std::pair(&CoveringInteractions::AssignTilingToSelectedRegion, MakeTileItem("white")),
        std::pair(&CoveringInteractions::AssignTextureToSelectedRegion, MakeMaterialItem("wood"))}) {
    stage.Select(outside);
    assign(context, item);
    stage.Frame();
    EXPECT_EQ(walls[2]->BackFace->BackgroundRegion, outside);
    // Each bare wall takes two characters, so these are the first two walls, which must stay bare.
    EXPECT_EQ(LooksOf(stage.ShownRoom()).substr(0, 4), "- - ");
    EXPECT_EQ(stage.Proxy.Framework.SelectionManager->Selection(), walls[2]->FrontFace->BackgroundRegion);
  }
  EXPECT_EQ(LooksOf(stage.ShownRoom()), "- - wood - ");
}

TEST(CoveringTest, AClickAlsoChangesTheWallsThatLookedTheSame) {
  using namespace CoveringInteractions;
  PlannerStage stage;
  UiCommandContext& context = stage.Proxy.Actions.Context;
  const auto& walls = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  context.UiState.SetView3D(MakeView<View3D>(stage.Proxy.Framework, &stage.Adapter));
  stage.Frame();
  // Selects a wall's inner surface, assigns the item and returns the looks of all walls. The
  // selection is checked before the next frame, and against the region that the face has by then.
  const auto click = [&](std::size_t wall, auto assign, const Ref<ICatalogItem>& item) {
    stage.Select(walls[wall]->FrontFace->BackgroundRegion);
    assign(context, item);
    EXPECT_EQ(stage.Proxy.Framework.SelectionManager->Selection(), walls[wall]->FrontFace->BackgroundRegion);
    stage.Frame();
    return LooksOf(stage.ShownRoom());
  };

  // The fourth wall stays bare, which shows that bare walls aren't covered along with the one that
  // was clicked.
  for (const std::size_t wall : {0, 1, 2}) click(wall, AssignTilingToSelectedRegion, MakeTileItem("white"));
  for (const std::size_t wall : {0, 1, 2}) click(wall, AssignGroutToSelectedRegion, MakeGroutItem("/grey"));
  EXPECT_EQ(LooksOf(stage.ShownRoom()), "white/grey white/grey white/grey - ");
  EXPECT_EQ(click(1, AssignGroutToSelectedRegion, MakeGroutItem("/black")), "white/black white/black white/black - ");
  // A single undo takes the grout back on all three walls, so the click counts as one step.
  context.CommandsManager().Undo();
  EXPECT_EQ(LooksOf(stage.ShownRoom()), "white/grey white/grey white/grey - ");

  const std::string grout = GroutFactory::GetDefaultGrout()->Metadata->ObjectID;
  const std::string green = "green" + grout + " ";
  // New tiles bring the default grout with them. The entries are equally long if the first wall
  // has turned green too, so the second one begins at green.size().
  EXPECT_EQ(click(1, AssignTilingToSelectedRegion, MakeTileItem("green")).substr(green.size(), green.size()), green);
  context.CommandsManager().Undo();
  EXPECT_EQ(LooksOf(stage.ShownRoom()), "white/grey white/grey white/grey - ");
  click(3, AssignTilingToSelectedRegion, MakeTileItem("white"));
  const auto before = walls[3]->FrontFace->BackgroundRegion;
  click(3, AssignTilingToSelectedRegion, MakeTileItem("white"));
  // Compares the region itself, not its looks: choosing the same tiles again must not even replace
  // it.
  EXPECT_EQ(walls[3]->FrontFace->BackgroundRegion, before) << "has these tiles already";

  for (const std::size_t wall : {0, 1, 2, 3}) click(wall, AssignTextureToSelectedRegion, MakeMaterialItem("plaster"));
  EXPECT_EQ(click(2, AssignTextureToSelectedRegion, MakeMaterialItem("wood")), "wood wood wood wood ");
  context.CommandsManager().Undo();
  EXPECT_EQ(LooksOf(stage.ShownRoom()), "plaster plaster plaster plaster ");
  // Choosing the material that is already there changes nothing for the other walls either.
  EXPECT_EQ(click(2, AssignTextureToSelectedRegion, MakeMaterialItem("plaster")), "plaster plaster plaster plaster ");
}

}  // namespace
}  // namespace tessor
