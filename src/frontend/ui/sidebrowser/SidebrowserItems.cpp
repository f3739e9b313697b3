#include "frontend/ui/sidebrowser/SidebrowserItems.h"

#include "catalogue/resources/ResourcesProvider.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/ui/ScrollView.h"
#include "frontend/Frontend.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/panel/HelpTips.h"
#include "frontend/ui/panel/UiHelper.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"

namespace tessor {

namespace {

using engine::SceneObject;

constexpr int TileWidth = 104, TileHeight = 124, PictureWidth = 88, PictureHeight = 80;
constexpr const char *Loading = "Gallery", *Missing = "Warning";

bool IsPrimaryTouch() {
  const Ref<engine::PointerTouch>& touch = engine::App::Current().Pointer.Touch;
  return !touch || touch->Button == 0;
}

Frontend& GetFrontend() { return *UiHelper::Instance().MainCamera->Get<Frontend>(); }

// The advices below are localization keys, or null if none is needed.

// What to do before the entry can be used, whether by a click or by a drag. Only a ready-made room needs no room.
const char* AdviceForRoom(const UiProxy& proxy, const StandardSidebrowserItem& entry) {
  if (entry.IsDropableCallback || proxy.Properties.MiscProperties.HasRoom()) return nullptr;
  return proxy.Properties.State.LeftPanel.ActiveTab() == UiTab::WallMural ? DragAndDropHelpArrow::FirstStep
                                                                          : "This needs a room. Begin under Walls";
}

// What to do if a click on the entry isn't enough to use it.
const char* AdviceForClick(const UiProxy& proxy, const StandardSidebrowserItem& entry) {
  if (const char* advice = AdviceForRoom(proxy, entry)) return advice;
  if (entry.ClickMode == ClickInteractionMode::OneClick) {
    const SelectionProperties& selection = proxy.Properties.SelectionProperties;
    if (proxy.Properties.State.LeftPanel.ActiveTab() == UiTab::Joint)
      return selection.IsTiled() ? nullptr : "Drag it onto tiles, or choose them first";
    return selection.IsArea() ? nullptr : "Drag it onto an area, or choose the area first";
  }
  const bool takesDoubleClick = entry.ClickMode == ClickInteractionMode::DoubleClick && !Settings::IsHandHeldDevice;
  return takesDoubleClick ? "Drag it into the room, or double-click it" : "Drag it into the room";
}

// Builds what catalogue entries and tool entries have in common: a picture above a name, on a checkable plate.
void BuildTile(SceneObject& tile, const SidebrowserItem& item) {
  engine::Sprite& plate = tile.Add<engine::Sprite>();
  plate.Name = "Plate";
  plate.Width = TileWidth;
  plate.Height = TileHeight;

  // Most pictures have a white ground, which would show as a box on a coloured tile. So the tile stays white under the
  // pointer, and only its outline changes.
  engine::Button& entry = Kit::ListEntry(plate, {});
  entry.Hovered = entry.Pressed = Look::White;
  entry.NormalSprite = "Plate";
  entry.HoverSprite = "Outlined";
  Kit::Checkable(entry);

  SidebrowserItemPreview& preview = tile.Add<SidebrowserItemPreview>();
  preview.Service = item.Service;
  preview.Item = item.Item;
  const Place picture{.Left = 8, .Top = 8, .Width = PictureWidth, .Height = PictureHeight};
  preview.PreviewTexture = &Kit::Add<engine::Picture>(tile, "Preview", picture);
  preview.PreviewTexture->KeepAspect = true;
  preview.Placeholder = &Kit::Icon(preview.PreviewTexture->Object(), Loading, {}, Look::Line);
  Kit::Text(tile, {}, {.Left = 2, .Right = 2, .Bottom = 4, .Height = 32},
            {.Size = 11, .Align = engine::TextAlign::Centre})
      .SetText(item.Item->DisplayName());
}

}  // namespace

void SidebrowserItemPreview::DownloadPreview(const Ref<ResourceDownloadManager>& downloads,
                                             std::function<void()> finished) {
  if (PreviewTexture->Texture) return finished();
  if (!downloads) {
    ShowPlaceholder(Missing);
    return finished();
  }
  // How the preview is fetched: ResourcesProvider (catalogue/resources) has the ResourceDownloadManager call
  // FetchTexture of QPXResourceFetcher (containers) or WwwResourceFetcher (web service). Their base,
  // CatalogueResourceFetcher, picks the source with the visitor of geometry/TextureDescriptors.h; for a
  // PreviewTextureDescriptor that is `Service->GetPreview`.
  const auto descriptor = New<PreviewTextureDescriptor>(Service, Item);
  _token = downloads->MakeResourceProvider()->StartLoadingPreview(descriptor);
  const auto done = [this, finished, token = _token.get()] {
    PreviewLoaded(ResultOf<Ref<ITexture>>(*token));
    finished();
  };
  if (_token->IsDownloaded()) return done();
  // The callbacks need WhileAlive: a destroyed browser entry keeps its download token until the frame ends, so they
  // could still be called.
  _token->DownloadFinished(WhileAlive(done));
  _token->DownloadError(WhileAlive([this, finished](const DataRetrievalException&) {
    ShowPlaceholder(Missing);
    finished();
  }));
}

void SidebrowserItemPreview::PreviewLoaded(const Ref<ITexture>& texture) {
  const auto picture = As<CoreTexture>(texture);
  if (!picture) return ShowPlaceholder(Missing);
  picture->Image->MipBias = -1;
  PreviewTexture->Texture = picture->Image;
  Placeholder->Object().SetActive(false);
}

void SidebrowserItemPreview::DestroyPreview() {
  _token = {};
  PreviewTexture->Texture = {};
  ShowPlaceholder(Loading);
}

void SidebrowserItemPreview::ShowPlaceholder(const char* sprite) {
  Placeholder->Name = sprite;
  Placeholder->Object().SetActive(true);
}

bool SidebrowserItemPreview::IsOutOfBounds() const {
  const engine::ScrollView* view = Object().Above<engine::ScrollView>();
  if (!view || !Object().ActiveInTree()) return true;
  const Float2 place = Object().Get<engine::Widget>()->RectIn(view->Object()).Centre();
  return (place - view->Offset).Length() > 2 * view->Height;
}

// Each entry is built from its own engine::Template, because dragging clones the entry by running that template again.
SceneObject& SidebrowserCollectionItemContainer::Build(SceneObject& grid, const Ref<StandardSidebrowserItem>& item,
                                                       SceneObject& dragLayer, SceneObject& dropTarget,
                                                       std::function<void()> dragStarted) {
  return grid.AddChild(item->Item->DisplayName(), [item, &dragLayer, &dropTarget, dragStarted](SceneObject& tile) {
    BuildTile(tile, *item);
    SidebrowserCollectionItemContainer& container = tile.Add<SidebrowserCollectionItemContainer>();
    // On a touch screen vertical drags scroll the list, so only a horizontal one drags the tile. A mouse scrolls by its
    // wheel.
    container.Restriction = Settings::IsHandHeldDevice ? Restriction::Horizontal : Restriction::None;
    container.CloneOnDrag = true;
    container.ReparentTarget = &dragLayer;
    container._itemProperties = item;
    container._dropTarget = &dropTarget;
    container._dragStarted = dragStarted;
  });
}

void SidebrowserCollectionItemContainer::ShowSelected(bool selected) {
  if (!Settings::IsHandHeldDevice) Object().Get<ToggleButton>()->SetIsChecked(selected);
}

void SidebrowserCollectionItemContainer::OnClick() {
  if (!IsPrimaryTouch()) return;
  Advise(AdviceForClick(UiHelper::Instance().Proxy(), *_itemProperties));
  if (_itemProperties->ClickMode != ClickInteractionMode::OneClick) return;
  ShowSelected(engine::App::Current().Pointer.Selected() == &Object());
  _itemProperties->SingleClickCallback();
}

void SidebrowserCollectionItemContainer::OnDoubleClick() {
  const bool isUsed = !Settings::IsHandHeldDevice && _itemProperties->ClickMode == ClickInteractionMode::DoubleClick;
  if (!IsPrimaryTouch() || !isUsed) return;
  _itemProperties->WorkAreaCallback();
  const UiHelper& hub = UiHelper::Instance();
  if (!AdviceForRoom(hub.Proxy(), *_itemProperties)) hub.HideOverlayHelpElements();
}

void SidebrowserCollectionItemContainer::Advise(const char* localizationKey) const {
  const UiHelper& hub = UiHelper::Instance();
  if (localizationKey && hub.Proxy().Properties.MiscProperties.ShowHelpTips())
    hub.DragAndDropHelpArrow->PointFrom(*Object().Get<engine::Widget>(), localizationKey);
}

void SidebrowserCollectionItemContainer::OnSelect(bool selected) {
  if (selected) return;
  ShowSelected(false);
  UiHelper::Instance().HideOverlayHelpElements();
}

// The views' input is locked until the dragged tile reaches the work area or is dropped.
void SidebrowserCollectionItemContainer::OnDragDropStart() {
  UIDragDropItemReparent::OnDragDropStart();
  ShowSelected(false);
  UiHelper::Instance().HideOverlayHelpElements();
  _dragStarted();
  _dropTarget->SetActive(true);
  GetFrontend().SetIsInputLocked(true);
}

// Reaching the work area is polled here and not in OnDragDropMove: one quick move can both start the drag and end in
// the work area, before the drop target is active.
void SidebrowserCollectionItemContainer::OnInput() {
  if (!IsDragging() || _onDragEventFired || engine::App::Current().Pointer.Hovered() != _dropTarget.Get()) return;
  _onDragEventFired = true;
  Run(EnterWorkArea());
}

// Ends the tile's drag. If the entry has started a create tool, that tool gets a pointer-down event and continues the
// gesture. Any other tool gets none, or it would take the rest of the drag for a pan, a wall or a click.
Routine SidebrowserCollectionItemContainer::EnterWorkArea() {
  const UiProxy& proxy = UiHelper::Instance().Proxy();
  const UiState& state = proxy.Properties.State;
  const int toolsBefore = state.CreateModeTools;
  _dropTarget->SetActive(false);
  engine::Guard(_itemProperties->WorkAreaCallback);
  co_await Wait::NextFrame();  // by the next frame the view model has switched its tools

  GetFrontend().SetIsInputLocked(false);
  const bool hasStartedTool = state.IsCreateModeToolActive && state.CreateModeTools > toolsBefore;
  if (hasStartedTool && !UiHelper::Covered()) GetFrontend().GenerateInputDownEvent();
  Advise(AdviceForRoom(proxy, *_itemProperties));
  HandOver();
  Object().Destroy();
}

void SidebrowserCollectionItemContainer::OnDragDropRelease(SceneObject* surface) {
  _dropTarget->SetActive(false);
  GetFrontend().SetIsInputLocked(false);
  GetFrontend().GenerateInputUpEvent();
  UIDragDropItemReparent::OnDragDropRelease(surface);
}

SceneObject& ToggleSidebrowserCollectionItemContainer::Build(SceneObject& grid,
                                                             const Ref<ToggleSidebrowserItem>& item) {
  return grid.AddChild(item->Item->DisplayName(), [item](SceneObject& tile) {
    BuildTile(tile, *item);
    tile.Add<ToggleSidebrowserCollectionItemContainer>()._itemProperties = item;
  });
}

void ToggleSidebrowserCollectionItemContainer::OnCreated() {
  _itemProperties->ToggleStateChanged.Subscribe(
      Handle(), [this](bool isHeld) { Object().Get<ToggleButton>()->SetIsChecked(isHeld); });
}

void ToggleSidebrowserCollectionItemContainer::OnClick() {
  if (!IsPrimaryTouch()) return;
  Hub().HideOverlayHelpElements();
  _itemProperties->WorkAreaCallback();
}

}  // namespace tessor
