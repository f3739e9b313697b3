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
#include "model/elements/SurfaceRegion.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "viewmodel/UiProxy.h"
#include "views/base/ToolManager.h"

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

// The current view's active tool for drawing, placing or covering something, or null.
Ref<ToolBehaviorBase> FindCreateTool(const UiProxy& proxy) {
  const Tools& tools = proxy.CurrentView()->ToolManager().Children();
  return proxy.Properties.State.IsCreateModeToolActive && !tools.empty() ? tools.front() : nullptr;
}

// Whether the open tab needs a room and there is none. Only the walls tab can be used without a room.
bool LacksRoom(const UiProxy& proxy) {
  return proxy.Framework.Room().Walls.empty() && proxy.Properties.State.LeftPanel.ActiveTab() != UiTab::WallMural;
}

// The localization key of the advice to show when a click on a browser entry isn't enough to use it; null if the click
// works.
const char* AdviceForClick(const UiProxy& proxy, ClickInteractionMode mode) {
  if (LacksRoom(proxy)) return "This needs a room. Begin under Walls";
  if (mode == ClickInteractionMode::OneClick) {
    const ISelectionManager& selection = *proxy.Framework.SelectionManager;
    if (proxy.Properties.State.LeftPanel.ActiveTab() == UiTab::Joint)
      return selection.GetSelection<TiledSurfaceRegion>() ? nullptr : "Drag it onto tiles, or choose them first";
    return selection.GetSelection<SurfaceRegion>() ? nullptr : "Drag it onto an area, or choose the area first";
  }
  const bool takesDoubleClick = mode == ClickInteractionMode::DoubleClick && !Settings::IsHandHeldDevice;
  return takesDoubleClick ? "Drag it into the room, or double-click it" : "Drag it into the room";
}

// Builds what catalogue entries and tool entries have in common: a picture above a name, on a checkable plate.
void BuildTile(SceneObject& tile, const SidebrowserItem& item) {
  engine::Sprite& plate = tile.Add<engine::Sprite>();
  plate.Name = "Plate";
  plate.Width = TileWidth;
  plate.Height = TileHeight;

  Kit::Checkable(Kit::ListEntry(plate, {}));

  SidebrowserItemPreview& preview = tile.Add<SidebrowserItemPreview>();
  preview.Service = item.Service;
  preview.Item = item.Item;
  const Place picture{.Left = 8, .Top = 8, .Width = PictureWidth, .Height = PictureHeight};
  preview.PreviewTexture = &Kit::Add<engine::Picture>(tile, "Preview", picture);
  preview.PreviewTexture->KeepAspect = true;
  preview.Placeholder = &Kit::Icon(preview.PreviewTexture->Object(), Loading, {}, Look::Line);
  Kit::Text(tile, {}, {.Left = 6, .Right = 6, .Bottom = 4, .Height = 30},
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
  Advise(AdviceForClick(UiHelper::Instance().Proxy(), _itemProperties->ClickMode));
  if (_itemProperties->ClickMode != ClickInteractionMode::OneClick) return;
  ShowSelected(engine::App::Current().Pointer.Selected() == &Object());
  _itemProperties->SingleClickCallback();
}

void SidebrowserCollectionItemContainer::OnDoubleClick() {
  const bool isUsed = !Settings::IsHandHeldDevice && _itemProperties->ClickMode == ClickInteractionMode::DoubleClick;
  if (!IsPrimaryTouch() || !isUsed) return;
  _itemProperties->WorkAreaCallback();
  if (!LacksRoom(UiHelper::Instance().Proxy())) UiHelper::Instance().HideOverlayHelpElements();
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
  const std::weak_ptr<ToolBehaviorBase> toolBefore = FindCreateTool(proxy);
  _dropTarget->SetActive(false);
  engine::Guard(_itemProperties->WorkAreaCallback);
  co_await Wait::NextFrame();  // by the next frame the view model has switched its tools

  GetFrontend().SetIsInputLocked(false);
  const Ref<ToolBehaviorBase> tool = FindCreateTool(proxy);
  const bool hasStartedTool = !_itemProperties->IsDropableCallback && tool && tool != toolBefore.lock();
  if (hasStartedTool && !UiHelper::Covered()) GetFrontend().GenerateInputDownEvent();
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
