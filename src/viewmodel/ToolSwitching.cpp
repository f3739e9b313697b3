/*
 * Switches the current view between tools that create, edit, cover, pan and measure, and keeps the
 * buttons, help tips and create mode in step with them. Each public setter hands over one lambda
 * per type of view, and InView runs the first that fits and installs its tools. Creating goes
 * through Place, PlaceRegion or Cover, while wall drawing opens a view of its own. Most edit modes
 * are a call of BeginEditing followed by EndEditing, which also ends create mode. SetEditModeTool
 * and LeaveCreateTool choose the edit mode from the page.
 */
#include "commands/core/ElementFactories.h"
#include "commands/updates/UpdatesManager.h"
#include "model/catalogue/CatalogItems.h"
#include "model/room/Bindings.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "viewmodel/ElementKinds.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "views/3d/View3D.h"
#include "views/3d/tools/ApertureMoveBehavior.h"
#include "views/3d/tools/BoxObjectMoveBehavior3D.h"
#include "views/3d/tools/CoveringTools3D.h"
#include "views/3d/tools/PlacingTools3D.h"
#include "views/3d/tools/RegionEditBehavior3D.h"
#include "views/base/Events.h"
#include "views/base/ToolBehavior.h"
#include "views/plan/floor/FloorView.h"
#include "views/plan/floor/WallDrawingView.h"
#include "views/plan/floor/tools/ApertureCreateBehavior.h"
#include "views/plan/floor/tools/MuralCreateTools.h"
#include "views/plan/floor/tools/RoofBevelCreateBehavior.h"
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"
#include "views/plan/floor/tools/ToolReplaceHelper.h"
#include "views/plan/floor/tools/WallDrawingBehavior.h"
#include "views/plan/region/tools/CoveringTools.h"
#include "views/plan/region/tools/RegionCreateTools.h"
#include "views/plan/region/tools/RegionEditBehavior.h"
#include "views/plan/tools/RulerBehavior.h"
#include "views/plan/wall/WallView.h"
#include "views/plan/wall/tools/ApertureCreateBehavior.h"
#include "views/plan/wall/tools/BoxAtWallPlacingTool.h"
#include "views/plan/wall/tools/ToolReplaceHelper.h"
#include "views/plan/wall/tools/WallMuralCreateTools.h"
#include "views/wallfloor/OffsetBehavior.h"

namespace tessor {

namespace {

// The type of view is deduced from the parameter of the lambda's call operator. A lambda given
// here therefore needs one plain parameter, not `auto`, must not be mutable, and has to return
// exactly Tools. The returned tools replace those the view had.
template <class Make, class View>
bool TryInstall(ViewBase& view, const Make& make, Tools (Make::*)(View&) const) {
  auto* match = dynamic_cast<View*>(&view);
  if (match) view.ReplaceBehaviors(make(*match));
  return match != nullptr;
}

// Each of `makes` takes one type of view and returns its tools. Installs the tools of the first one whose type matches
// the current view; returns false if none matches.
template <class... Makes>
bool InView(const UiCommandContext& context, const Makes&... makes) {
  const auto view = As<ViewBase>(context.CurrentView());
  // The fold stops at the first match, and dynamic_cast also matches derived types. A lambda for a
  // base type therefore belongs after those for its derived types, or theirs would never run.
  // Without a current view no lambda runs and the result is false.
  return view && (TryInstall(*view, makes, &Makes::operator()) || ...);
}

// Callers run this after installing tools, so that the event goes out with the new tools in place.
void TellFreeMovement(const UiCommandContext& context) {
  UHelper::TellTools(context, FreeMovementModeChangeEvent(context.UiState.BottomStrip.FreePositionEnabled()));
}

enum class Tiles { Hidden, Shown };

namespace InPlan = FloorBehaviors::ToolReplaceHelper;
namespace InElevation = WallBehaviors::ToolReplaceHelper;

Tools MakeNoTools() { return {}; }

// Installs the editing tools: those of the plan or of the elevation in 2D, and in 3D the same for every editing mode.
void BeginEditing(UiCommandContext& context, Tiles tiles, Tools (*makeForPlan)(), Tools (*makeForElevation)()) {
  // The lambda for View2DBase comes last and catches the 2D views that are neither plan nor
  // elevation. It returns no tools, so that those of the previous mode don't stay there.
  InView(
      context, [&](FloorView&) { return makeForPlan(); }, [&](WallView&) { return makeForElevation(); },
      [](View3D&) {
        return Tools{New<BoxObjectMoveBehavior3D>(), New<ApertureMoveBehavior>()};
      },
      [](View2DBase&) { return Tools(); });
  UHelper::TellTools(context, DrawTilesInFloorOrWallView(tiles == Tiles::Shown));
  context.UiState.Misc.HideHelpTip();
}

// Ends create mode but leaves the pan and ruler buttons alone. SetPanTool and SetRulerTool rely on
// that, since EndEditing would switch off the button of the very tool they install.
void EndCreating(UiCommandContext& context) {
  context.UiState.IsCreateModeToolActive = false;
  // With a selection the button for free positioning stays as it is, since it may still be needed
  // for the selected element.
  if (!context.Framework.SelectionManager->Selection())
    context.UiState.BottomStrip.FreePositionButtonVisible.Set(false);
  RightPanelStates& panel = context.UiState.RightPanel;
  panel.WallTab.WallDrawButtonHeld.Set(false);
  panel.RegionTab.DrawRectangularRegionButtonHeld.Set(false);
  panel.RegionTab.DrawEllipseRegionButtonHeld.Set(false);
}

void EndEditing(UiCommandContext& context) {
  EndCreating(context);
  UHelper::ResetGenericStates(context);
}

// `keys` has to end in an underscore: "UI_HELPTIP_CREATE_SANI_" becomes
// UI_HELPTIP_CREATE_SANI_DESKTOP and UI_HELPTIP_CREATE_SANI_MOBILE. A new prefix needs a text
// under both keys.
void ShowTip(UiCommandContext& context, const std::string& keys) {
  UHelper::DisplayHelpTip(context, keys + "DESKTOP", keys + "MOBILE");
}

void StartCreating(UiCommandContext& context) {
  context.UiState.IsCreateModeToolActive = true;
  // Goes up with each create tool and is not lowered when one ends. If one tool follows another
  // directly, IsCreateModeToolActive is true both times, but the count has gone from, say, 4 to 5.
  ++context.UiState.CreateModeTools;
  context.Framework.SelectionManager->QueueForDeselect();
  UHelper::ResetGenericStates(context);
}

// Place installs a tool that places an element. `tip` is the prefix of the help tip's localization keys, or null.
// FreePosition says whether a 2D view shows the button for free positioning.
enum class FreePosition { No, Offered };
template <class... Makes>
void Place(UiCommandContext& context, const char* tip, FreePosition freePosition, const Makes&... makes) {
  context.UiState.Misc.HideHelpTip();
  // If no lambda fits the view, its tools, the selection and create mode stay as they were. The
  // tip below is shown all the same.
  if (InView(context, makes...)) {
    StartCreating(context);
    if (context.CurrentView2D())
      context.UiState.BottomStrip.FreePositionButtonVisible.Set(freePosition == FreePosition::Offered);
    TellFreeMovement(context);
  }
  if (tip) ShowTip(context, tip);
}

// Installs a tool that changes the covering of a region, if one of `makes` matches the current view.
template <class... Makes>
void Cover(UiCommandContext& context, const char* tip, const Makes&... makes) {
  // Differs from Place when no lambda fits the view: create mode is switched off and no tip is
  // shown. It doesn't touch the selection either, so a caller that wants it cleared has to do that
  // itself.
  context.UiState.Misc.HideHelpTip();
  const bool isInstalled = InView(context, makes...);
  UHelper::ResetGenericStates(context);
  context.UiState.IsCreateModeToolActive = isInstalled;
  if (!isInstalled) return;
  ++context.UiState.CreateModeTools;
  ShowTip(context, tip);
}

// PlaceRegion installs a tool that puts a new region on a face. Shape says which drawing button is shown as held, and
// `tip` is the prefix of the help tip's localization keys.
enum class Shape { Rectangle, Other };
void PlaceRegion(UiCommandContext& context, Shape shape, const Ref<RegionCreateBehavior>& tool,
                 const char* tip = "UI_HELPTIP_CREATE_REGION_") {
  // This may replace the current view, so the view must be fetched after it and not before.
  if (context.CurrentView3D()) UHelper::SwitchToSelectedRegionViewIfApplicable(context);
  const auto view = As<RegionView>(context.CurrentView());
  // A new region needs a face to lie on. Without one, nothing is installed and the user gets the
  // general tip of the region tab, which has the same text for both kinds of device.
  if (view && view->Face()) {
    RegionTabStates& tab = context.UiState.RightPanel.RegionTab;
    tab.DrawRectangularRegionButtonHeld.Set(shape == Shape::Rectangle);
    tab.DrawEllipseRegionButtonHeld.Set(shape != Shape::Rectangle);
    StartCreating(context);
    view->ReplaceBehaviors({tool});
    ShowTip(context, tip);
  } else {
    UHelper::DisplayHelpTip(context, "UI_HELPTIP_REGION_TAB", "UI_HELPTIP_REGION_TAB");
  }
}

}  // namespace

// Goes to the tools of the current view only. Without a view the event is dropped.
void UHelper::TellTools(const UiCommandContext& context, const IEvent& e) {
  if (const auto view = context.CurrentView()) view->ToolManager().EventBus.PushEvent(e);
}

void UHelper::SetWallEditModeTool(UiCommandContext& context) {
  // This only logs. In 3D BeginEditing still installs the move tools that all its edit modes share
  // there.
  if (context.CurrentView3D()) OrvLogger::Warn("Edit mode tools for 3D are not implemented.");
  BeginEditing(context, Tiles::Hidden, InPlan::GetWallEditBehaviors, InElevation::GetWallEditBehaviors);
  TellTools(context, OrthogonalModeChangeEvent(context.UiState.RightPanel.WallTab.WallOrthogonalModeEnabled()));
  EndEditing(context);
}

void UHelper::SetMuralEditModeTool(UiCommandContext& context) {
  // While a corner mural is selected, no view gets a tool, not even the shared ones in 3D.
  // SetEmptyTool also hides the tip and ends create mode, so nothing is left to do here.
  if (context.Framework.SelectionManager->GetSelection<CornerMural>()) return SetEmptyTool(context);
  BeginEditing(context, Tiles::Hidden, InPlan::GetBlockEditBehaviors, InElevation::GetBlockEditBehaviors);
  TellFreeMovement(context);
  EndEditing(context);
}

void UHelper::SetRoomObjectEditModeTool(UiCommandContext& context) {
  // Of the modes that go through BeginEditing, this is the only one that asks for tiles to be
  // drawn.
  BeginEditing(context, Tiles::Shown, InPlan::GetRoomObjectEditBehaviors, InElevation::GetRoomObjectEditBehaviors);
  TellFreeMovement(context);
  EndEditing(context);
}

void UHelper::SetRoofBevelEditModeTool(UiCommandContext& context) {
  // This isn't the same as SetEmptyTool: plan and elevation get no tools, but 3D keeps the shared
  // move tools.
  BeginEditing(context, Tiles::Hidden, MakeNoTools, MakeNoTools);
  TellFreeMovement(context);
  EndEditing(context);
}

void UHelper::SetApertureEditModeTool(UiCommandContext& context) {
  BeginEditing(context, Tiles::Hidden, InPlan::GetApertureEditBehaviors, InElevation::GetApertureEditBehaviors);
  EndEditing(context);
}

void UHelper::SetRegionEditModeTool(UiCommandContext& context) {
  context.UiState.Misc.HideHelpTip();
  // Region, joint and material pages use the same tool as the tile page, but only the tile tab
  // offers start points.
  const bool isForTiles = context.UiState.LeftPanel.ActiveTab() == UiTab::Tile;
  const StartPoints startPoints = isForTiles ? StartPoints::Offered : StartPoints::Hidden;
  InView(
      context, [&](RegionView&) { return Tools{New<RegionEditBehavior>(startPoints)}; },
      [](View3D&) { return Tools{New<RegionEditBehavior3D>()}; }, [](View2DBase&) { return Tools(); });
  EndEditing(context);
}

void UHelper::SetEditModeToolForCurrentTab(UiCommandContext& context) {
  SetEditModeTool(context, context.UiState.RightPanel.ActiveTabPage());
}

void UHelper::SetEditModeTool(UiCommandContext& context, UiTabPage page) {
  // The edit tool is set within the search, by the kind that has this page. A page that no kind
  // claims gets region editing.
  const bool isOfElement = AnyKind([&](const auto& kind) {
    if (kind.Page == page) kind.SetEditTool(context);
    return kind.Page == page;
  });
  if (!isOfElement) SetRegionEditModeTool(context);
}

// The order of the three steps matters. The drawing view has to be left first, since the edit tool
// goes into the view that is current at the end. The selection comes before the edit tool, because
// SetMuralEditModeTool looks for a selected corner mural and EndCreating hides the button for free
// positioning if nothing is selected.
void UHelper::LeaveCreateTool(UiCommandContext& context, UiTabPage page, Reselect reselect) {
  if (page == UiTabPage::Wall) SwitchFromRegionOrWallDrawingView(context);
  const auto selectLast = [&](const auto& kind) {
    if (kind.Page == page)
      SelectOneOf(context, ThoseInView(context, context.Framework.Room().*kind.List), Fallback::Newest,
                  context.UiState.Misc.*kind.LastSelected);
  };
  if (reselect == Reselect::Last) ForEachKind(selectLast);
  SetEditModeTool(context, page);
}

void UHelper::SetEmptyTool(UiCommandContext& context) {
  context.UiState.Misc.HideHelpTip();
  // ViewBase fits every view, so this one lambda clears the tools in 2D and 3D alike.
  InView(context, [](ViewBase&) { return Tools(); });
  EndEditing(context);
}

void UHelper::SetPanTool(UiCommandContext& context) {
  context.UiState.Misc.HideHelpTip();
  if (context.CurrentView3D()) OrvLogger::Warn("Pan tool for 3D is not implemented.");
  // Hand-held devices get no tool, since fingers pan in every view.
  InView(context, [](View2DBase&) { return Settings::IsHandHeldDevice ? Tools() : Tools{New<OffsetBehavior>()}; });
  // Not EndEditing, which would switch off the pan button as well.
  EndCreating(context);
}

void UHelper::SetRulerTool(UiCommandContext& context) {
  context.UiState.Misc.HideHelpTip();
  if (context.CurrentView3D()) OrvLogger::Warn("Ruler tool for 3D is not implemented.");
  InView(context, [](View2DBase&) { return Tools{New<RulerBehavior>()}; });
  EndCreating(context);
}

void UHelper::SetWallCreateModeTool(UiCommandContext& context) {
  UiState& state = context.UiState;
  // Checked before anything is changed, so a refused call leaves the present tool, tip and buttons
  // as they were.
  if (state.ActiveViewType == ViewTypes::Wall || state.ActiveViewType == ViewType::View3D)
    throw InvalidOperationError("You can't create walls in wall view");
  state.Misc.HideHelpTip();
  StartCreating(context);
  WallTabStates& tab = state.RightPanel.WallTab;
  tab.WallDrawButtonHeld.Set(true);

  // Walls are drawn in a view of their own, made anew each time. Its tool is therefore installed
  // on it directly and not through InView. LeaveCreateTool leads out of this view again when it is
  // called for the wall page.
  const auto view = MakeView<WallDrawingView>(context.Framework, &state.UiAdapter());
  state.SetViewAndTryFrameAll(ViewTypes::WallDrawing, view, true);
  view->ReplaceBehaviors({New<WallDrawingBehavior>()});
  context.Framework.UpdatesManager->InvalidateRoom();

  // Drawing starts with a length of zero and the default thickness. The thickness can be entered
  // on every device, but the length field is only enabled where there is no hand-held device.
  if (!Settings::IsHandHeldDevice) tab.WallLengthInputEnabled.Set(true);
  tab.WallLength.Set(Distance::Zero);
  tab.WallThicknessInputEnabled.Set(true);
  tab.WallThickness.Set(Settings::DefaultWallThickness);
  // A room that already has walls gets the tip for continuing them, an empty one the tip for
  // drawing the first.
  const bool isBegun = !context.Framework.Room().Walls.empty();
  ShowTip(context, isBegun ? "UI_HELPTIP_CONTINUE_WALLS_" : "UI_HELPTIP_DRAW_WALLS_");
}

void UHelper::SetBlockCreateTool(UiCommandContext& context, Ref<MuralFactory> factory) {
  // The lambdas may capture the arguments by reference, since Place runs them before it returns.
  // What has to live longer is handed to the tool itself.
  Place(
      context, "UI_HELPTIP_CREATE_BLOCK_", FreePosition::Offered,
      [&](FloorView&) { return Tools{New<FloorBehaviors::BlockCreateBehavior>(factory)}; },
      [&](WallView&) { return Tools{New<WallBehaviors::BlockCreateBehavior>(factory)}; },
      [&](View3D&) { return Tools{New<BlockCreateBehavior3D>(factory)}; });
}

void UHelper::SetCornerMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata,
                                       Distance3 scaleData) {
  // Null means that this tool has no tip. Place still hides the one that was shown before.
  Place(
      context, nullptr, FreePosition::Offered,
      [&](FloorView&) { return Tools{New<FloorBehaviors::CornerMuralCreateBehavior>(metadata, scaleData)}; },
      [&](WallView&) { return Tools{New<WallBehaviors::CornerMuralCreateBehavior>(metadata, scaleData)}; },
      [&](View3D&) { return Tools{New<CornerMuralCreateBehavior3D>(metadata, scaleData)}; });
}

void UHelper::SetFreeMuralCreateTool(UiCommandContext& context, Ref<const MuralMetadata> metadata) {
  // There is no lambda for 3D, so there Place hides the old tip and changes nothing else.
  Place(
      context, nullptr, FreePosition::No,
      [&](FloorView&) { return Tools{New<FloorBehaviors::FreeMuralCreateBehavior>(metadata)}; },
      [&](WallView&) { return Tools{New<WallBehaviors::FreeMuralCreateBehavior>(metadata)}; });
}

void UHelper::SetRoofBevelCreateTool(UiCommandContext& context) {
  // Other views are kept away from Place, because it would show the tip for creating a roof slope
  // even if no tool was installed.
  if (As<FloorView>(context.CurrentView()))
    return Place(context, "UI_HELPTIP_CREATE_ROOF_BEVEL_", FreePosition::No,
                 [](FloorView&) { return Tools{New<RoofBevelCreateBehavior>()}; });
  context.UiState.Misc.HideHelpTip();
  const auto noTool = [](const char* warning) {
    OrvLogger::Warn(warning);
    return Tools();
  };
  // Besides logging, both lambdas return an empty set, so the view loses the tools it had.
  InView(
      context, [&](WallView&) { return noTool("Create mode tools for Wall View are not implemented."); },
      [&](View3D&) { return noTool("Create mode tools for 3D are not implemented."); });
  ResetGenericStates(context);
}

void UHelper::SetRoomObjectCreateTool(UiCommandContext& context, Ref<RoomObjectData> data) {
  Place(
      context, "UI_HELPTIP_CREATE_SANI_", FreePosition::Offered,
      [&](FloorView&) { return Tools{New<FloorBehaviors::RoomObjectCreateBehavior>(data)}; },
      [&](WallView&) { return Tools{New<WallBehaviors::RoomObjectCreateBehavior>(data)}; },
      [&](View3D&) { return Tools{New<RoomObjectCreateBehavior3D>(data)}; });
}

void UHelper::SetApertureCreateModeTool(UiCommandContext& context, Ref<const ConstructiveAperture> data) {
  // `data` is dereferenced as soon as a view matches, so it must not be null.
  Place(
      context, "UI_HELPTIP_CREATE_APERTURE_", FreePosition::No,
      [&](FloorView&) { return Tools{New<FloorBehaviors::ApertureCreateBehavior>(data, data->BaseScale)}; },
      [&](WallView&) { return Tools{New<WallBehaviors::ApertureCreateBehavior>(data, data->BaseScale)}; },
      [&](View3D&) { return Tools{New<ApertureCreateBehavior3D>(data, data->BaseScale)}; });
}

void UHelper::SetRectangularRegionCreateTool(UiCommandContext& context) {
  PlaceRegion(context, Shape::Rectangle, New<RectangularRegionCreateBehavior>(New<EmptyRegionFactory>()));
}

void UHelper::SetEllipseRegionCreateTool(UiCommandContext& context) {
  PlaceRegion(context, Shape::Other, New<EllipseRegionCreateBehavior>(New<EmptyRegionFactory>()));
}

void UHelper::SetPredefinedRegionCreateTool(UiCommandContext& context, Ref<RegionFactory> factory, const Area& area,
                                            const AffineTransform& transform) {
  PlaceRegion(context, Shape::Other, New<PredefinedRegionCreateBehavior>(std::move(factory), area, transform),
              "UI_HELPTIP_PASTE_REGION_");
}

void UHelper::SetRegionAssignTool(UiCommandContext& context, Ref<RegionFactory> factory) {
  Cover(
      context, "UI_HELPTIP_ASSIGN_REGION_", [&](RegionView&) { return Tools{New<RegionAssignBehavior>(factory)}; },
      [&](View3D&) { return Tools{New<RegionAssignBehavior3D>(factory)}; });
}

void UHelper::SetJointColorAssignTool(UiCommandContext& context, Ref<GroutInfo> groutInfo) {
  // Cover leaves the selection alone, so it is cleared here, whether or not the view has a tool
  // for this.
  context.Framework.SelectionManager->QueueForDeselect();
  // Built before the view is known, so that the 2D and the 3D tool get the same object whichever
  // is installed.
  const auto grout = New<Grout>(Grout{groutInfo->Metadata, groutInfo->Color});
  Cover(
      context, "UI_HELPTIP_ASSIGN_GROUT_", [&](RegionView&) { return Tools{New<GroutColorAssignBehavior>(grout)}; },
      [&](View3D&) { return Tools{New<GroutColorAssignBehavior3D>(grout)}; });
}

}  // namespace tessor
