/*
 * Builds the list of things a simulated user can do in the planner. Each entry has a name, a
 * condition that tells whether the control can be used right now, and an action that works it with
 * random values. The constructor sets up services and a default room, fills the side browser's
 * entries through events, and then adds the controls group by group to two lists, Editing and
 * Looking. Conditions and actions hold references into the stage's state and actions, so they see
 * the present values at each call and must not outlive the stage.
 */
#include "viewmodel/Controls.h"

#include "model/catalogue/AperturesDatabase.h"
#include "viewmodel/SampleServices.h"

namespace tessor {
namespace {

using Condition = std::function<bool()>;

bool Always() { return true; }
// Keeps a reference and reads it at each call; a copy of the value would freeze the control in the
// state it had at the start.
Condition While(const Observable<bool>& isEnabled) {
  return [&isEnabled] { return isEnabled(); };
}
// The page is asked first, so the field's own flag counts only while its page is open. The inner
// condition is copied and may be a temporary.
Condition OnPage(const UiState& state, UiTabPage page, Condition isEnabled = Always) {
  return [&state, page, isEnabled] { return state.RightPanel.ActiveTabPage() == page && isEnabled(); };
}

// Binds a button without arguments to its group. The group is held by reference and has to live as
// long as the returned function.
template <class Group>
std::function<void()> Press(Group& group, void (Group::*button)()) {
  return [&group, button] { (group.*button)(); };
}

void Append(std::vector<Control>& controls, std::initializer_list<Control> more) {
  controls.insert(controls.end(), more);
}

}  // namespace

// The order matters: the services must be there before the room is made, and the subscriptions
// before the side browser is enabled, or its first entries would be missed. The seed fixes the
// random choices, so a run can be repeated.
ControlStage::ControlStage(unsigned seed) : PlannerStage(New<SampleResources>()), _random(seed) {
  // Replaces only the services within the state and leaves its other fields alone.
  static_cast<PlannerServices&>(State) = MakeSampleServices();
  // The catalogue is also reached through this global, which the destructor clears again.
  AperturesDatabase::Instance = State.ApertureCatalogDatabase;
  SidebrowserEvents& browser = Proxy.WeakEvents.Sidebrowser;
  // A new list of series makes the old entries stale, so they are dropped here. Items are then
  // appended, as they may arrive in several portions.
  SubscribeTo(*this, browser.FillSidebrowserDisplayedSeriesList, [this](const auto&) { Entries.clear(); });
  SubscribeTo(*this, browser.FillSidebrowserItems,
              [this](const auto&, const auto& items) { Entries.insert(Entries.end(), items.begin(), items.end()); });
  Actions.Misc.CreateDefaultRoom();
  Actions.Sidebrowser.OnSidebrowserEnabled();
  Frame();
  AddWallControls();
  AddElementControls();
  AddCoveringControls();
  AddStripControls();
  AddTabControls();
}

// The global would otherwise keep this stage's catalogue for whatever runs next.
ControlStage::~ControlStage() { AperturesDatabase::Instance = {}; }

// clang-format off
void ControlStage::AddWallControls() {
  const WallTabStates& shown = State.RightPanel.WallTab;
  // A reference captured by reference leads to the object itself, so the actions below may still
  // use it after this function has returned. Local objects, such as the helpers in the next
  // functions, have to be copied instead.
  WallTabActions& wall = Actions.RightPanel.WallTab;
  // Ties a field to the wall page and its own flag. Controls without such a flag use the page
  // alone, and the laser is not bound to a page, as a measurement can arrive at any time.
  const auto on = [&](const Observable<bool>& isEnabled) { return OnPage(State, UiTabPage::Wall, While(isEnabled)); };
  Append(Editing, {
      {"wall height", OnPage(State, UiTabPage::Wall), [&] { wall.WallHeightChanged(PickLength(180, 320)); }},
      {"wall length", on(shown.WallLengthInputEnabled), [&] { wall.WallLengthChanged(PickLength(1, 600)); }},
      {"wall thickness", on(shown.WallThicknessInputEnabled), [&] { wall.WallThicknessChanged(PickLength(1, 60)); }},
      {"close room", on(shown.CloseRoomButtonEnabled), Press(wall, &WallTabActions::OnCloseRoomButtonClick)},
      {"laser", Always, [&] { Actions.Input.OnDistanceMeterDistanceChanged(PickLength(20, 400)); }}});
  // These switch a drawing aid or a tool or select a field; they set no lengths.
  Append(Looking, {
      {"right angles", on(shown.WallOrthogonalModeButtonEnabled), Press(wall, &WallTabActions::OnButtonOrthoModeClick)},
      {"draw walls", OnPage(State, UiTabPage::Wall), Press(wall, &WallTabActions::OnButtonDrawWallsClick)},
      {"length field", OnPage(State, UiTabPage::Wall), Press(wall, &WallTabActions::OnWallInputSelected)}});
}

void ControlStage::AddElementControls() {
  const RightPanelStates& shown = State.RightPanel;
  // These helpers are local objects, so the actions below copy them by name; a plain capture by
  // reference would dangle once the function ends. Places may be 0, while sizes start at 1 so that
  // nothing is made flat.
  const auto place = [this] { return Distance3{PickLength(0, 400), PickLength(0, 300), PickLength(0, 100)}; };
  const auto size = [this] { return Distance3{PickLength(1, 150), PickLength(1, 150), PickLength(1, 250)}; };
  // Steps of 15 degrees cover the full circle without repeating it: Pick(24) gives 0 to 23, so the
  // angles run from 0 to 345, and a 7 gives 105.
  const auto angle = [this] { return Angle::FromDegrees(15.f * float(Pick(24))); };

  using Opening = ApertureTabActions;
  Opening& opening = Actions.RightPanel.ApertureTab;
  const ApertureTabStates& fields = shown.ApertureTab;
  const Condition isOpening = OnPage(State, UiTabPage::Aperture, While(fields.ApertureWidthHeightInputEnabled));
  // The distance field has a flag of its own, apart from the one that size, sill, reveal and
  // hinges share.
  const Condition isInWall = OnPage(State, UiTabPage::Aperture, While(fields.ApertureDistanceInputEnabled));
  Append(Editing, {
      {"distance", isInWall, [&] { opening.OnApertureDistanceChanged(PickLength(0, 400)); }},
      {"sill", isOpening, [&] { opening.OnApertureMountingHeightChanged(PickLength(0, 50)); }},
      {"reveal", isOpening, [&] { opening.OnApertureMountingDepthChanged(PickLength(0, 10)); }},
      {"opening size", isOpening, [&] { opening.OnApertureWidthHeightChanged({PickLength(20, 200), PickLength(20, 220)}); }},
      {"inwards", isOpening, Press(opening, &Opening::OnApertureOpeningDirectionInsideButtonClick)},
      {"outwards", isOpening, Press(opening, &Opening::OnApertureOpeningDirectionOutsideButtonClick)},
      {"hinges left", isOpening, Press(opening, &Opening::OnApertureHingesDirectionLeftButtonClick)},
      {"hinges right", isOpening, Press(opening, &Opening::OnApertureHingesDirectionRightButtonClick)}});

  MuralTabActions& block = Actions.RightPanel.MuralTab;
  // Place and size need the block page. The angle further down asks only for its own flag,
  // whatever page is open.
  const Condition isBlock = OnPage(State, UiTabPage::Mural, While(shown.MuralTab.MuralPositionInputEnabled));
  Append(Editing, {
      {"block place", isBlock, [&, place] { block.OnMuralPositionChanged(place()); }},
      {"block size", isBlock, [&, size] { block.OnMuralScaleChanged(size()); }},
      {"block angle", While(shown.MuralTab.MuralRotationInputEnabled), [&, angle] { block.OnMuralRotationChanged(angle()); }}});

  SaniTabActions& object = Actions.RightPanel.SaniTab;
  const Condition isFree = OnPage(State, UiTabPage::Sani, While(shown.SaniTab.SaniInputFieldsState));
  // Turning needs just a selected object, while the input fields also need their page and flag.
  const Condition isObject = [this] { return Selected<RoomObject>() != nullptr; };
  Append(Editing, {
      {"object place", isFree, [&, place] { object.OnRoomObjectPositionChanged(place()); }},
      {"object size", isFree, [&, size] { object.OnRoomObjectScaleChanged(size()); }},
      {"object angle", isObject, [&, angle] { object.OnRoomObjectRotationChanged(angle()); }},
      {"reset size", isFree, Press(object, &SaniTabActions::OnResetSaniSizeButtonClick)},
      {"casing", isFree, Press(object, &SaniTabActions::OnAddSanitaryMuralButtonClick)}});

  RoofBevelActions& slope = Actions.RightPanel.RoofBevelTab;
  const Condition isSlope = OnPage(State, UiTabPage::RoofBevel, While(shown.RoofBevelTab.RoofBevelInputFieldsState));
  // Pick(90) ends at 89, so a slope never gets a right angle. Centring and deleting come from no
  // particular page and follow their own flags.
  Append(Editing, {
      {"slope depth", isSlope, [&] { slope.DepthChanged(PickLength(0, 400)); }},
      {"slope height", isSlope, [&] { slope.MountingHeightChanged(PickLength(0, 300)); }},
      {"slope angle", isSlope, [&] { slope.AngleChanged(Angle::FromDegrees(float(Pick(90)))); }},
      {"centre", While(shown.CenterSelectionButtonEnabled), Press(Actions.Misc, &MiscActions::OnCenterSelectionButtonClick)},
      {"delete", While(shown.DeleteButtonEnabled), Press(Actions.Misc, &MiscActions::OnDeleteButtonClick)}});
}

void ControlStage::AddCoveringControls() {
  const RightPanelStates& shown = State.RightPanel;
  const auto size = [this] { return Distance2{PickLength(10, 200), PickLength(10, 200)}; };
  const auto angle = [this] { return Angle::FromDegrees(15.f * float(Pick(24))); };

  RegionTabActions& area = Actions.RightPanel.RegionTab;
  // Size, order and centring need an area they can work on, which this flag tells. The two drawing
  // tools below need only the page.
  const Condition isDrawn = OnPage(State, UiTabPage::Region, While(shown.RegionTab.RegionOperationsButtonsEnabled));
  Append(Editing, {
      {"area size", isDrawn, [&, size] { area.OnRegionWidthHeightChanged(size()); }},
      {"to front", isDrawn, Press(area, &RegionTabActions::OnBringToFrontClick)},
      {"centre across", isDrawn, Press(area, &RegionTabActions::OnCenterHorizontallyButtonClick)},
      {"centre upright", isDrawn, Press(area, &RegionTabActions::OnCenterVerticallyButtonClick)}});
  Append(Looking, {
      {"rectangle", OnPage(State, UiTabPage::Region), Press(area, &RegionTabActions::OnDrawRectangularRegionClick)},
      {"ellipse", OnPage(State, UiTabPage::Region), Press(area, &RegionTabActions::OnDrawEllipseRegionClick)}});

  TileTabActions& tiles = Actions.RightPanel.TileTab;
  const Condition isTiled = OnPage(State, UiTabPage::Tile, While(shown.TileTab.TilingInputFieldsEnabled));
  // The bond is 1 + Pick(4), so 1 to 4 and never 0, and the start point is one of nine, 0 to 8.
  // Steps are at least 1, so each of them asks for a real move, whereas joints may have no width
  // at all.
  Append(Editing, {
      {"tile angle", isTiled, [&, angle] { tiles.OnTiledRegionAngleChanged(angle()); }},
      {"bond", isTiled, [&] { tiles.OnTiledRegionBandingChanged(1 + Pick(4)); }},
      {"start point", isTiled, [&] { tiles.OnTiledRegionKeyPointClick(KeyPoint(Pick(9))); }},
      {"step up", isTiled, [&] { tiles.OnTiledRegionUpStepButtonClick(PickLength(1, 5)); }},
      {"step down", isTiled, [&] { tiles.OnTiledRegionDownStepButtonClick(PickLength(1, 5)); }},
      {"step left", isTiled, [&] { tiles.OnTiledRegionLeftStepButtonClick(PickLength(1, 5)); }},
      {"step right", isTiled, [&] { tiles.OnTiledRegionRightStepButtonClick(PickLength(1, 5)); }},
      {"joints", OnPage(State, UiTabPage::Joint, While(shown.JointTab.JointInputFieldsEnabled)),
       [&] { Actions.RightPanel.JointTab.OnTiledRegionInsideOutsideDistanceChanged(PickLength(0, 1), PickLength(0, 2)); }}});

  MaterialTabActions& texture = Actions.RightPanel.MaterialTab;
  const Condition isTextured = OnPage(State, UiTabPage::Material, While(shown.MaterialTab.MaterialInputFieldsEnabled));
  // The start of a texture is drawn from the same range as its size, so it is never 0. The last
  // entry compares tabs by their order in the enumeration: it is open from the tile tab onwards,
  // and a change of that order changes when it is offered.
  Append(Editing, {
      {"texture size", isTextured, [&, size] { texture.OnTexturedRegionTextureSizeChanged(size()); }},
      {"texture start", isTextured, [&, size] { texture.OnTexturedRegionTextureOffsetChanged(size()); }},
      {"texture angle", isTextured, [&, angle] { texture.OnTexturedRegionTextureRotationChanged(angle()); }},
      {"click on an entry", [this] { return State.LeftPanel.ActiveTab() >= UiTab::Tile; }, [this] {
         // The index comes from the number of entries, so the list must not be empty here. The
         // cast gives null for entries of another kind; those, and entries that want more than one
         // click, are left alone, and the action then does nothing.
         const auto entry = As<StandardSidebrowserItem>(Entries[Pick(Entries.size())]);
         if (entry && entry->ClickMode == ClickInteractionMode::OneClick) entry->SingleClickCallback();
       }}});
}

void ControlStage::AddStripControls() {
  using Strip = BottomStripActions;
  Strip& strip = Actions.BottomStrip;
  // Asked anew at each call, since other controls change the view. A null from one of the two
  // accessors means that the current view is not of that kind.
  const Condition isFlat = [this] { return Context.CurrentView2D() != nullptr; };
  const Condition is3D = [this] { return Context.CurrentView3D() != nullptr; };
  const auto viewpoint = [&] {
    // The number passed to Pick has to match the length of this table: 0 to 5 choose one of its
    // six buttons, and a button added here needs a 7 there.
    constexpr void (Strip::*buttons[])() = {
        &Strip::OnTopViewpointButtonClick, &Strip::OnFrontViewpointButtonClick, &Strip::OnCenterViewpointButtonClick,
        &Strip::OnRightViewpointButtonClick, &Strip::OnLeftViewpointButtonClick, &Strip::OnBackViewpointButtonClick};
    (strip.*buttons[Pick(6)])();
  };
  CameraSliderActions& slider = Actions.CameraSlider;
  // Pick(2) tosses a coin: 1 zooms in or sets a camera height, 0 zooms out or lowers the camera.
  // Pick(180) keeps the field of view between 0 and 179 degrees. The three buttons that change the
  // view are open at all times, so each view can be reached from the others.
  Append(Looking, {
      {"zoom", isFlat, [&] { Pick(2) ? strip.OnZoomInButtonClick() : strip.OnZoomOutButtonClick(); }},
      {"frame all", isFlat, [&] { strip.OnFrameAllButtonClick(Pick(2)); }},
      {"pan", isFlat, Press(strip, &Strip::OnPanButtonClick)},
      {"ruler", isFlat, Press(strip, &Strip::OnRulerButtonClick)},
      {"free position", While(State.BottomStrip.FreePositionButtonVisible), Press(strip, &Strip::OnFreeMovementButtonClick)},
      {"small plan", Always, Press(strip, &Strip::OnNavigationViewButtonClick)},
      {"viewpoint", is3D, viewpoint},
      {"field of view", is3D, [&] { strip.OnFieldOfViewChanged(Angle::FromDegrees(float(Pick(180)))); }},
      {"camera height", is3D, [&] { Pick(2) ? slider.SetCameraHight(float(Pick(4000))) : slider.DecreaseCameraHight(); }},
      {"screenshot", is3D, Press(strip, &Strip::OnCreate3DViewScreenshotButtonClick)},
      {"plan", Always, Press(Actions.TopStrip, &TopStripActions::OnButtonFloorViewClick)},
      {"elevation", Always, Press(Actions.TopStrip, &TopStripActions::OnButtonWallViewClick)},
      {"3D", Always, Press(Actions.TopStrip, &TopStripActions::OnView3DButtonClick)}});
}

void ControlStage::AddTabControls() {
  using Tabs = LeftPanelActions;
  Tabs& tabs = Actions.LeftPanel;
  // This too relies on the order of the tabs: stepping to the next or previous item is offered
  // only in those before the region tab.
  const Condition hasNeighbours = [this] { return State.LeftPanel.ActiveTab() < UiTab::Region; };
  // The tabs are open at all times, so the page that many conditions ask for can change between
  // any two steps. Taking an entry works for every kind, unlike the click above, so it needs no
  // cast, but it also needs a list that is not empty. Copy and paste follow the flags that the
  // panel shows.
  Append(Looking, {
      {"walls tab", Always, Press(tabs, &Tabs::OnWallMuralTabClick)},
      {"doors tab", Always, Press(tabs, &Tabs::OnApertureTabClick)},
      {"objects tab", Always, Press(tabs, &Tabs::OnSaniTabClick)},
      {"areas tab", Always, Press(tabs, &Tabs::OnRegionTabClick)},
      {"tiles tab", Always, Press(tabs, &Tabs::OnTileTabClick)},
      {"joints tab", Always, Press(tabs, &Tabs::OnJointTabClick)},
      {"materials tab", Always, Press(tabs, &Tabs::OnMaterialTabClick)},
      {"retry", Always, Press(Actions.Sidebrowser, &SidebrowserActions::OnRetryButtonClick)},
      {"take an entry", Always, [this] { const auto entry = Entries[Pick(Entries.size())]; entry->WorkAreaCallback(); }},
      {"next", hasNeighbours, Press(Actions.Misc, &MiscActions::OnNextItemButtonClick)},
      {"previous", hasNeighbours, Press(Actions.Misc, &MiscActions::OnPreviousItemButtonClick)},
      {"copy", While(State.RightPanel.CanCopy), Press(Actions.RightPanel, &RightPanelActions::OnCopyButtonClick)},
      {"paste", While(State.RightPanel.CanPaste), Press(Actions.RightPanel, &RightPanelActions::OnPasteButtonClick)}});
}
// clang-format on

}  // namespace tessor
