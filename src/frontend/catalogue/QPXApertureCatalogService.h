/*
 * Declares a catalogue service that answers from two containers opened in the constructor. Single
 * items are returned directly, while lists and previews arrive through the callbacks.
 */
#pragma once
#include <map>

#include "frontend/catalogue/CatalogueRequest.h"

namespace tessor {

// The doors, windows and handles that ship with the program.
class QPXApertureCatalogService final : public IApertureCatalogService {
 public:
  explicit QPXApertureCatalogService(StartRoutine starter);  // raises an error if the containers are missing

  // Returns an empty reference for an unknown id, as does GetItem.
  Ref<const HandleItem> GetHandle(int handleId) override;
  Ref<const ApertureInfo> GetItem(const std::string& manufacturerId, const std::string& itemId) override;

  void GetRootNodesList(Done<RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer, Done<ChildNodes> onDone,
                         Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer, Ref<ChildSidebrowserCategoryNode> series,
                   Done<Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

 private:
  QPX::Reader _handles, _apertures;
  // Filled by GetHandle and not emptied again, so a handle's geometry is parsed once.
  std::map<int, HandleGeometry> _handleCache;
};

}  // namespace tessor
