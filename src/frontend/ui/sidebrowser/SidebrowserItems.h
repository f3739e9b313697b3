#pragma once
#include <functional>

#include "engine/ui/Sprite.h"
#include "frontend/ui/kit/ColourToggles.h"
#include "frontend/ui/kit/DragDropItem.h"
#include "frontend/ui/panel/Panel.h"
#include "model/catalogue/CatalogItems.h"

// The entries of the side browser. The code calls them tiles for their shape, whatever they show.
namespace tessor {

class IDownloadToken;
class ResourceDownloadManager;
struct ITexture;

// The preview picture of an entry. It is loaded when the side browser asks for it, and can be freed to save memory.
class SidebrowserItemPreview : public engine::Component {
 public:
  Ref<ICatalogService> Service;
  Ref<ICatalogItem> Item;
  engine::Alive<engine::Picture> PreviewTexture = {};
  engine::Alive<engine::Sprite> Placeholder = {};  // shown while there is no picture

  // Calls `finished` when the picture is loaded, was loaded already or has failed. Fails at once if `downloads` is
  // null.
  void DownloadPreview(const Ref<ResourceDownloadManager>& downloads, std::function<void()> finished);
  void DestroyPreview();
  bool IsOutOfBounds() const;  // whether the entry is hidden or far from the visible part of the list

 private:
  void PreviewLoaded(const Ref<ITexture>& texture);
  void ShowPlaceholder(const char* sprite);

  Ref<IDownloadToken> _token;
};

// A catalogue entry. Its callbacks run when it is clicked, double-clicked or dragged into the work area.
class SidebrowserCollectionItemContainer : public UIDragDropItemReparent {
 public:
  static engine::SceneObject& Build(engine::SceneObject& grid, const Ref<StandardSidebrowserItem>& item,
                                    engine::SceneObject& dragLayer, engine::SceneObject& dropTarget,
                                    std::function<void()> dragStarted);

  const Ref<StandardSidebrowserItem>& Properties() const { return _itemProperties; }

  void OnInput() override;
  void OnClick() override;
  void OnDoubleClick() override;
  void OnSelect(bool selected) override;

 protected:
  void OnDragDropStart() override;
  void OnDragDropRelease(engine::SceneObject* surface) override;

 private:
  Routine EnterWorkArea();
  void ShowSelected(bool selected);
  void Advise(const char* localizationKey) const;

  Ref<StandardSidebrowserItem> _itemProperties;
  engine::Alive<engine::SceneObject> _dropTarget;
  std::function<void()> _dragStarted;
  bool _onDragEventFired = false;  // keeps EnterWorkArea from running twice in one drag
};

// An entry that shows whether its tool is in use.
class ToggleSidebrowserCollectionItemContainer : public Panel {
 public:
  static engine::SceneObject& Build(engine::SceneObject& grid, const Ref<ToggleSidebrowserItem>& item);

  void OnCreated() override;
  void OnClick() override;
  void OnDoubleClick() override { OnClick(); }  // makes a double click count as one click, and not as on and off

 private:
  Ref<ToggleSidebrowserItem> _itemProperties;
};

}  // namespace tessor
