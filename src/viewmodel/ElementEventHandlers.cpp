/*
 * Keeps the right panel in step with the selected element, with one handler class for each kind of
 * element. OnSelected prepares the panel and the preview for a new selection, OnNoneSelected
 * disables input fields, and Refresh copies the element's current values into the tab's states.
 * OnEvent reacts to interactions that end, among other things by switching to the matching edit
 * tool. The handlers write to the shared UI state. The region handler wires itself to room and
 * selection changes, while the others build on ElementHandlers.
 */
#include "viewmodel/ElementEventHandlers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/LineSegment.h"
#include "model/catalogue/CatalogService.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/ITilingSchema.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/products/Tile.h"
#include "model/room/Bindings.h"
#include "model/text/Localization.h"
#include "model/tiling/SimpleTilingSchema.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiProxyEventHandlers.h"
#include "viewmodel/interactions/InteractionTools.h"
#include "viewmodel/interactions/coverings/SeenRegion.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "viewmodel/interactions/sidebrowser/TabInteractions.h"
#include "views/base/Events.h"
#include "views/base/View2DBase.h"

namespace tessor {

namespace {

using namespace CrossBehaviorInteractionEvents;

// Serves events of which only the kind matters. Where the event's Item is needed, the handlers
// cast to the event type themselves.
template <class T>
bool Is(const IEvent& e) {
  return dynamic_cast<const T*>(&e) != nullptr;
}

// Makes the metadata that the right panel shows for a built-in element, which has no catalogue entry.
template <class Metadata>
Ref<const IPreviewableMetadata> BuiltIn(std::string_view nameKey) {
  return New<Metadata>(Localization::GetContainer(nameKey), MultilingualStringContainer("Orvane"));
}

// The least rectangle along one of the area's sides, so that a floor has the size of its walls however these are
// turned.
Geom2D::Rectangle2D GetBoundsAlongSides(const Area& area) {
  // The bounds along the axes come first, so an area without straight sides has a result too. They
  // are the case of turn 0, which is why the list of tried turns starts with it.
  Geom2D::Rectangle2D least = area.GetBounds();
  std::vector<double> turns{0};  // most floors have many sides, which run in few directions
  for (const LineSegment& side : Geom2D::AreaTools::GetStraightSides(area)) {
    const Float2 along = side.End - side.Start;
    // A rectangle along a side also lies along the side's perpendicular, so directions are folded
    // into a quarter turn, from -45 to 45 degrees. A side at 100 degrees gives 10.
    const double turn = std::remainder(std::atan2(along.Y, along.X), std::numbers::pi / 2);
    const auto isTried = [&](double other) {
      constexpr double parallel = 1e-5;
      // The difference is folded again, because -45 and 45 degrees stand for the same rectangle
      // although the numbers are far apart.
      return std::abs(std::remainder(turn - other, std::numbers::pi / 2)) < parallel;
    };
    if (std::ranges::any_of(turns, isTried)) continue;
    turns.push_back(turn);
    // Turning the area back by the side's angle lays that side along an axis. The bounds then
    // belong to the turned copy: their width and height hold for the area, their position does
    // not.
    const auto bounds = AffineTransform::GetRotateInstance(-turn).CreateTransformedArea(area).GetBounds();
    // A later rectangle wins only if it is smaller by more than a ten-thousandth. Against 3000 by
    // 4000 its product must be below 11,998,800, so rounding errors between equal rectangles can't
    // swap width and height.
    constexpr double rounding = 0.9999;
    if (bounds.Width * bounds.Height < least.Width * least.Height * rounding) least = bounds;
  }
  return least;
}

// The size of what a background covers: joined faces, too, and nothing below walls and other elements.
Distance2 GetSizeOfBackground(const SurfaceRegion& background, const ConstructionFace& face) {
  // A face whose Y axis has no Z part lies level, and nothing there says which way is width. Other
  // faces keep the bounds along their own axes, so that their height stays a height.
  const bool isLevel = face.CoordinateSpace->DirectionY.Z == 0;
  const Area& covered = background.FinalArea;
  const Geom2D::Rectangle2D bounds = isLevel ? GetBoundsAlongSides(covered) : covered.GetBounds();
  return Distance2::FromMM(float(bounds.Width), float(bounds.Height));
}

class ApertureEventHandlers : public ElementHandlers<Aperture> {
 public:
  using ElementHandlers::ElementHandlers;

  void OnEvent(const IEvent& e) override {
    if (Is<AperturePlacedBehaviorDeactivateEvent>(e)) UHelper::SetApertureEditModeTool(Context);
  }

 private:
  void OnSelected(const Ref<Aperture>& aperture) override {
    TabInteractions::OpenAperture(Context, false);
    EnableInputs(true);
    // These two depend on what the aperture's data allows, so they stay out of EnableInputs, and
    // OnNoneSelected has to switch them off separately.
    _tab.ApertureOpeningDirectionInputEnabled.Set(aperture->Data->CanChangeOpeningDirection);
    _tab.ApertureHingesDirectionInputEnabled.Set(aperture->Data->CanChangeHinges);
    State.BottomStrip.FreePositionButtonVisible.Set(false);
    UiProxyEventHandlers::ShowItemPreview(Context, State.ApertureCatalogDatabase, aperture->Data->Metadata);
  }

  void OnNoneSelected() override {
    EnableInputs(false);
    _tab.ApertureOpeningDirectionInputEnabled.Set(false);
    _tab.ApertureHingesDirectionInputEnabled.Set(false);
  }

  void EnableInputs(bool enabled) {
    _tab.ApertureWidthHeightInputEnabled.Set(enabled);
    _tab.ApertureMountingHeightInputEnabled.Set(enabled);
    if (!enabled) _tab.ApertureDistanceInputEnabled.Set(false);  // `Refresh` switches it on in a wall
    _tab.ApertureMountingDepthInputEnabled.Set(enabled);
  }

  void Refresh(const Aperture& aperture) override {
    const Room& room = Context.Framework.Room();
    const PlaceInHost place = BindingHelper::GetPlaceInHost(aperture, room);
    // A distance along the host is editable only while the aperture is bound to a wall. Deciding
    // it here, with the values, keeps the field right when the parent is another one at the next
    // refresh.
    _tab.ApertureDistanceInputEnabled.Set(As<Wall>(RoomExtensions::GetBoundParent(room, aperture)) != nullptr);
    _tab.ApertureDistance.Set(place.Along);
    // Width and height are the X and Z of the scale. The depth has a field of its own, filled
    // below from DepthInHost.
    _tab.ApertureWidthHeight.Set({aperture.Scale.X, aperture.Scale.Z});
    _tab.ApertureMountingHeight.Set(place.MountingHeight);
    _tab.ApertureMountingDepth.Set(aperture.DepthInHost());
    _tab.ApertureOpeningDirection.Set(aperture.OpeningDirection);
    _tab.ApertureHingesDirection.Set(aperture.HingesDirection);
  }

  // Bound while the object is constructed, which works because State belongs to the base class and
  // exists by then.
  ApertureTabStates& _tab = State.RightPanel.ApertureTab;
};

class BlockEventHandlers : public ElementHandlers<Mural> {
 public:
  using ElementHandlers::ElementHandlers;

  void OnEvent(const IEvent& e) override {
    if (Is<MuralPlaceBehaviorDeactivateEvent>(e)) UHelper::SetMuralEditModeTool(Context);
  }

 private:
  void OnSelected(const Ref<Mural>& mural) override {
    TabInteractions::OpenWallMural(Context, false);
    _tab.MuralPositionInputEnabled.Set(true);
    // A corner mural can be moved and scaled through the panel but not rotated.
    _tab.MuralRotationInputEnabled.Set(As<CornerMural>(mural) == nullptr);
    _tab.MuralScaleInputEnabled.Set(true);
    State.BottomStrip.FreePositionButtonVisible.Set(true);
    UiProxyEventHandlers::ShowItemPreview(Context, State.ProjectFilesCatalogService, mural->Metadata);
  }

  void OnNoneSelected() override {
    _tab.MuralPositionInputEnabled.Set(false);
    _tab.MuralRotationInputEnabled.Set(false);
    _tab.MuralScaleInputEnabled.Set(false);
  }

  void Refresh(const Mural& mural) override {
    // The position goes through GetPanelPosition, as it does for room objects, while rotation and
    // scale are shown as stored.
    _tab.MuralPosition.Set(BoxInteractions::GetPanelPosition(Context.Framework.Room(), *mural.Position));
    _tab.MuralRotation.Set(mural.Position->Rotation);
    _tab.MuralScale.Set(mural.Position->Scale);
  }

  MuralTabStates& _tab = State.RightPanel.MuralTab;
};

class RegionEventHandlers : public ElementEventHandlers {
 public:
  // Both subscriptions are made through this object's own handle and end with it, so the captured
  // `this` isn't called after destruction. A room change can take the selected region off its
  // face. Then no face is found and the panel is left as it is.
  explicit RegionEventHandlers(UiCommandContext& context) : ElementEventHandlers(context) {
    SubscribeTo(*this, Context.Framework.UpdatesManager->RoomChanged(), [this] {
      const auto region = Selection();
      const auto face = region ? TryGetFaceOf(Context.Framework.Room(), *region) : Ref<ConstructionFace>();
      if (!face) return;
      ShowCovering(*region);  // the region's grout may have changed
      Refresh(*region, face);
    });
    SubscribeTo(*this, Context.Framework.SelectionManager->SelectionChanged(), [this] {
      if (const auto region = Selection())
        OnSelected(*region);
      else
        OnNoneSelected();
    });
  }

  void OnEvent(const IEvent& e) override {
    if (const auto* created = dynamic_cast<const RegionCreateBehaviorDeactivateEvent*>(&e)) {
      UHelper::SetRegionEditModeTool(Context);
      // An interaction can end without a region. The last placed one is then kept.
      if (created->Item) State.RightPanel.RegionTab.LastPlacedRegion = created->Item;
    } else if (const auto* covered = dynamic_cast<const RegionAssignBehaviorDeactivateEvent*>(&e)) {
      UHelper::SetRegionEditModeTool(Context);
      // The kind of covering decides which tab remembers the region, tiles or materials. The hint
      // is then offered for either kind.
      if (As<TiledSurfaceRegion>(covered->Item)) State.RightPanel.TileTab.LastPlacedRegion = covered->Item;
      if (As<TexturedSurfaceRegion>(covered->Item)) State.RightPanel.MaterialTab.LastPlacedRegion = covered->Item;
      OfferOtherWalls(covered->Item);
    } else if (const auto* grouted = dynamic_cast<const GroutColorAssignBehaviorDeactivateEvent*>(&e)) {
      UHelper::SetRegionEditModeTool(Context);
      if (grouted->Item) State.RightPanel.JointTab.LastAssignedGrout = grouted->Item->Grout;
      OfferOtherWalls(grouted->Item);
    }
  }

 private:
  Ref<SurfaceRegion> Selection() const { return Context.Framework.SelectionManager->GetSelection<SurfaceRegion>(); }

  // Sends the hint only for the background of a wall. A shape on a wall, or any region of a floor,
  // gets none, and neither does an empty reference or a region without a face in the room.
  void OfferOtherWalls(const Ref<SurfaceRegion>& region) {
    if (!region) return;
    const auto face = TryGetFaceOf(Context.Framework.Room(), *region);
    if (face && face->BackgroundRegion == region && As<Wall>(face->Parent.Get()))
      State.Events.Misc.ShowAssignToAllWallsHint.Send();
  }

  void OnSelected(const SurfaceRegion& region) {
    // The face is used without a test, so a selected region must lie on a face of the room. The
    // subscription to room changes makes no such demand and uses TryGetFaceOf.
    const auto face = FaceOf(Context, region);
    // Other tabs and views go on with the wall whose covering was selected, or with the shown one that is covered as
    // one with it.
    const auto shown = UHelper::GetShownWall(Context);
    if (const auto wall = As<Wall>(face->Parent.Get())) State.Misc.LastSelectedWall = shown ? shown : wall;
    // Forgetting the last covering lets the preview be sent again for the new selection, even if
    // it has the same metadata as the region before.
    _shownCovering = {};
    ShowCovering(region);
    Refresh(region, face);
  }

  // The active tab decides which part of the covering is previewed: for tiles the grout or the
  // tile, for a texture the material. With any other tab nothing is sent and the remembered
  // metadata stays.
  void ShowCovering(const SurfaceRegion& region) {
    const UiTab tab = State.LeftPanel.ActiveTab();
    const auto show = [&](const Ref<ICatalogService>& service, const Ref<const IPreviewableMetadata>& metadata) {
      // The exchange stores the new metadata and yields the old, so a room change that leaves the
      // covering alone doesn't send the preview again.
      if (std::exchange(_shownCovering, metadata) != metadata)
        UiProxyEventHandlers::ShowItemPreview(Context, service, metadata);
    };
    if (const auto* tiled = dynamic_cast<const TiledSurfaceRegion*>(&region)) {
      if (tab == UiTab::Joint) show(State.GroutCatalogService, tiled->Grout->Metadata);
      // The first tile stands for the whole schema, which therefore must have at least one.
      if (tab == UiTab::Tile) show(State.TileCatalogService, tiled->TilingSchema->Tiles().front()->Metadata);
    }
    const auto* textured = dynamic_cast<const TexturedSurfaceRegion*>(&region);
    if (textured && tab == UiTab::Material) show(State.MaterialLibraryCatalogService, textured->MaterialInfo->Metadata);
  }

  // The fields of a region are spread over four tabs, and all of them are switched off here. Their
  // values stay until the next Refresh.
  void OnNoneSelected() {
    RegionTabStates& tab = State.RightPanel.RegionTab;
    tab.HeightInputEnabled.Set(false);
    tab.WidthInputEnabled.Set(false);
    tab.AreaInputEnabled.Set(false);
    tab.RegionOperationsButtonsEnabled.Set(false);
    State.RightPanel.TileTab.TilingBandingInputEnabled.Set(false);
    State.RightPanel.TileTab.TilingInputFieldsEnabled.Set(false);
    State.RightPanel.JointTab.JointInputFieldsEnabled.Set(false);
    State.RightPanel.MaterialTab.MaterialInputFieldsEnabled.Set(false);
  }

  void Refresh(const SurfaceRegion& region, const Ref<ConstructionFace>& face) {
    RegionTabStates& tab = State.RightPanel.RegionTab;
    // A region is either the background of its face or a shape on it. Only a shape has a width and
    // height to edit and can be operated on. The background takes its extent from the face, so its
    // size is merely shown.
    const bool isShape = face->BackgroundRegion.get() != &region;
    tab.AreaInputEnabled.Set(true);
    // The Distance only carries the area as its native number. Converting it like a length would
    // give a wrong result, since areas scale with the square of the unit.
    tab.AreaValue.Set(Distance::FromNativeUnits(float(region.FinalArea.CalculateArea())));
    tab.HeightInputEnabled.Set(isShape);
    tab.WidthInputEnabled.Set(isShape);
    tab.RegionOperationsButtonsEnabled.Set(isShape);
    // One of the two casts yields null for a region of the other kind, and the function called
    // with null disables its fields. That way a change from tiles to a texture switches the tabs
    // over.
    ShowTiling(dynamic_cast<const TiledSurfaceRegion*>(&region));
    ShowTexture(dynamic_cast<const TexturedSurfaceRegion*>(&region));
    // A shape is measured by SeenRegion, a background by what its final area covers.
    const Distance2 size =
        isShape ? SeenRegion(Context.Framework.Room(), face, region).Size() : GetSizeOfBackground(region, *face);
    tab.HeightValue.Set(size.Y);
    tab.WidthValue.Set(size.X);
  }

  void ShowTiling(const TiledSurfaceRegion* region) {
    TileTabStates& tiles = State.RightPanel.TileTab;
    JointTabStates& joints = State.RightPanel.JointTab;
    tiles.TilingInputFieldsEnabled.Set(region != nullptr);
    joints.JointInputFieldsEnabled.Set(region != nullptr);
    // Banding exists only for a SimpleTilingSchema. Other schemas leave its field disabled, while
    // angle and joint widths are filled in for every tiled region.
    const auto rows = region ? As<SimpleTilingSchema>(region->TilingSchema) : Ref<SimpleTilingSchema>();
    tiles.TilingBandingInputEnabled.Set(rows != nullptr);
    if (rows) tiles.TilingBanding.Set(rows->Banding());
    if (!region) return;
    tiles.TilingAngle.Set(region->TilingSchema->Angle());
    joints.TilingInsideDistance.Set(region->TilingSchema->InsideDistance());
    joints.TilingOutsideDistance.Set(region->TilingSchema->OutsideDistance());
  }

  void ShowTexture(const TexturedSurfaceRegion* region) {
    MaterialTabStates& tab = State.RightPanel.MaterialTab;
    tab.MaterialInputFieldsEnabled.Set(region != nullptr);
    // Without a texture the fields are disabled and keep their last values.
    if (!region) return;
    tab.TextureAngle.Set(region->TexturingAngle);
    tab.TextureOffset.Set(region->StartingPointOffset);
    tab.TextureSize.Set(region->WorldTextureSize);
  }

  // The metadata that ShowCovering sent last. It is empty right after a selection and serves only
  // to avoid repeated previews.
  Ref<const IPreviewableMetadata> _shownCovering;
};

class RoomObjectEventHandlers : public ElementHandlers<RoomObject> {
 public:
  using ElementHandlers::ElementHandlers;

  void OnEvent(const IEvent& e) override {
    if (Is<RoomObjectPlaceBehaviorDeactivateEvent>(e)) UHelper::SetRoomObjectEditModeTool(Context);
  }

 private:
  // The input fields are not enabled here but in Refresh, because that depends on whether the
  // object has a casing in the room.
  void OnSelected(const Ref<RoomObject>& object) override {
    TabInteractions::OpenSani(Context, false);
    State.BottomStrip.FreePositionButtonVisible.Set(true);
    UiProxyEventHandlers::ShowItemPreview(Context, State.RoomObjectCatalogService, object->Data->Metadata);
  }

  void OnNoneSelected() override { _tab.SaniInputFieldsState.Set(false); }

  void Refresh(const RoomObject& object) override {
    // An object in a casing can only be turned.
    _tab.SaniInputFieldsState.Set(!MuralHelper::HasCasing(object, Context.Framework.Room()));
    _tab.SaniObjectRotationInputFieldState.Set(true);
    _tab.SaniObjectPosition.Set(BoxInteractions::GetPanelPosition(Context.Framework.Room(), *object.Position));
    _tab.SaniObjectRotation.Set(object.Position->Rotation);
    _tab.SaniObjectSize.Set(object.Position->Scale);
  }

  SaniTabStates& _tab = State.RightPanel.SaniTab;
};

class WallEventHandlers : public ElementHandlers<Wall> {
 public:
  explicit WallEventHandlers(UiCommandContext& context) : ElementHandlers(context) {
    // Leaving the wall drawing view may raise no SelectionChanged, yet the wall's fields must be disabled then.
    SubscribeTo(*this, State.Events.TopStrip.ViewChangedEvent, [this](ViewType) {
      if (!Selection()) OnNoneSelected();
    });
  }

  // While a wall is being drawn it isn't selected, so Refresh can't supply its values. The drawing
  // reports its orthogonal mode and the typed length through events instead, and these go straight
  // into the tab. Refused, adjusted and unreadable lengths lead to messages, and a reset sets the
  // tool for creating walls again.
  void OnEvent(const IEvent& e) override {
    if (const auto* mode = dynamic_cast<const OrthogonalModeChangeEvent*>(&e))
      _tab.WallOrthogonalModeEnabled.Set(mode->Item);
    else if (const auto* typed = dynamic_cast<const WallLengthChangeKeyboardInputEvent*>(&e))
      _tab.WallLength.Set(typed->Item);
    else if (const auto* refused = dynamic_cast<const WallLengthRefusedEvent*>(&e))
      RefuseLength(Context, refused->Item);
    else if (const auto* adjusted = dynamic_cast<const WallsAdjustedEvent*>(&e))
      TellOfAdjustedWalls(Context, adjusted->Item);
    else if (Is<WallLengthUnreadableEvent>(e))
      ExplainLengths(Context);
    else if (Is<WallDrawingBehaviorDeactivateEvent>(e) || Is<RoomClosedEvent>(e))
      FinishDrawing();
    else if (const auto* next = dynamic_cast<const NextPreviousWallChangeEvent*>(&e))
      SelectionInteractions::SwitchWall(Context, next->Item);
    else if (Is<WallDrawingBehaviorResetEvent>(e))
      UHelper::SetWallCreateModeTool(Context);
  }

 private:
  // Runs when the drawing ends or the room is closed. The drawing view is left first, then the
  // room is invalidated and the edit tool set, and the last wall in the room's list is queued for
  // selection. If there are no walls, a deselection is queued instead, as back() needs at least
  // one.
  void FinishDrawing() {
    UHelper::SwitchFromRegionOrWallDrawingView(Context);
    Context.Framework.UpdatesManager->InvalidateRoom();
    UHelper::SetWallEditModeTool(Context);
    const auto& walls = Context.Framework.Room().Walls;
    if (walls.empty())
      Context.Framework.SelectionManager->QueueForDeselect();
    else
      Context.Framework.SelectionManager->QueueForSelection(walls.back());
    // Asked for only after the switch above, so that the view framed is the one shown from now on.
    // There may be none.
    if (const auto view = Context.CurrentView2D()) view->FrameAll(false);
  }

  void OnSelected(const Ref<Wall>&) override {
    // In the region view a wall is selected for its covering, so the tile tab opens there instead
    // of the tab for walls and murals.
    if (UHelper::RegionViewActive(Context))
      TabInteractions::OpenTile(Context, false);
    else
      TabInteractions::OpenWallMural(Context, false);
    EnableInputs(true);
    State.BottomStrip.FreePositionButtonVisible.Set(false);
    UiProxyEventHandlers::ShowItemPreview(Context, State.ProjectFilesCatalogService,
                                          BuiltIn<Wall::WallMetadata>("UI_TAB_WALL_WALL"));
  }

  // The length and thickness fields stay enabled in the wall drawing view: the wall being drawn is not selected.
  void OnNoneSelected() override {
    if (!Has(State.ActiveViewType, ViewType::WallDrawingView)) EnableInputs(false);
  }

  void EnableInputs(bool enabled) {
    _tab.WallLengthInputEnabled.Set(enabled);
    _tab.WallThicknessInputEnabled.Set(enabled);
  }

  // Shows the length that WallExtensions works out, and the thickness as stored in the wall.
  void Refresh(const Wall& wall) override {
    _tab.WallLength.Set(WallExtensions::Length(wall));
    _tab.WallThickness.Set(wall.Thickness);
  }

  WallTabStates& _tab = State.RightPanel.WallTab;
};

class RoofBevelEventHandlers : public ElementHandlers<RoofBevel> {
 public:
  using ElementHandlers::ElementHandlers;

  void OnEvent(const IEvent& e) override {
    if (Is<RoofBevelPlaceBehaviorDeactivateEvent>(e)) UHelper::SetRoofBevelEditModeTool(Context);
  }

 private:
  void OnSelected(const Ref<RoofBevel>&) override {
    TabInteractions::OpenWallMural(Context, false);
    _tab.RoofBevelInputFieldsState.Set(true);
    State.BottomStrip.FreePositionButtonVisible.Set(false);
    UiProxyEventHandlers::ShowItemPreview(Context, State.ProjectFilesCatalogService,
                                          BuiltIn<RoofBevel::RoofMetadata>("UI_TAB_ROOF_ROOF"));
  }

  void OnNoneSelected() override { _tab.RoofBevelInputFieldsState.Set(false); }

  void Refresh(const RoofBevel& bevel) override {
    // The mounting height is worked out with the room's wall height, so it can change although the
    // bevel itself has not.
    _tab.RoofBevelMountingheight.Set(bevel.GetMountingHeight(Context.Framework.Room().WallHeight));
    _tab.RoofBevelDepth.Set(bevel.Depth());
    _tab.RoofBevelAngle.Set(bevel.Angle);
  }

  RoofBevelTabStates& _tab = State.RightPanel.RoofBevelTab;
};

}  // namespace

// The caller owns the handlers. Dropping the vector destroys them and ends the subscriptions made
// in their constructors. A new kind of element needs its handler added here to take part.
std::vector<std::unique_ptr<ElementEventHandlers>> MakeElementEventHandlers(UiCommandContext& context) {
  std::vector<std::unique_ptr<ElementEventHandlers>> handlers;
  handlers.push_back(std::make_unique<ApertureEventHandlers>(context));
  handlers.push_back(std::make_unique<BlockEventHandlers>(context));
  handlers.push_back(std::make_unique<RegionEventHandlers>(context));
  handlers.push_back(std::make_unique<RoomObjectEventHandlers>(context));
  handlers.push_back(std::make_unique<WallEventHandlers>(context));
  handlers.push_back(std::make_unique<RoofBevelEventHandlers>(context));
  return handlers;
}

}  // namespace tessor
