#pragma once
#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/ContainerFolder.h"

// Catalogues from containers on the device.
namespace tessor {

// Manufacturers, their series and the items in those. Everything is listed in the order of the catalogue.
template <class TContract>
class QPXCatalogService : public TContract {
 public:
  template <class T>
  using Done = ICatalogService::Done<T>;
  using Failed = ICatalogService::Failed;

  explicit QPXCatalogService(StartRoutine starter);

  bool DatabasesAvailable() const override { return !GetManufacturers().empty(); }
  ICatalogService::RootNodes GetManufacturers() const;  // none if the list can't be read

  void GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer, Done<ICatalogService::ChildNodes> onDone,
                         Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer, Ref<ChildSidebrowserCategoryNode> series,
                   Done<ICatalogService::Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

  ContainerFolder Containers;

 private:
  static const CatalogueKind& Kind;
};

extern template class QPXCatalogService<ITileCatalogService>;
extern template class QPXCatalogService<IRoomObjectCatalogService>;
extern template class QPXCatalogService<IGroutCatalogService>;

using QPXTileCatalogService = QPXCatalogService<ITileCatalogService>;
using QPXFileBasedGroutCatalogService = QPXCatalogService<IGroutCatalogService>;

class QPXRoomObjectCatalogService final : public QPXCatalogService<IRoomObjectCatalogService> {
 public:
  using QPXCatalogService::QPXCatalogService;
  void GetSaniMuralingData(std::string manufacturerId, std::string objectId, Done<SaniMuralingData> onDone,
                           Failed onError) override;
};

}  // namespace tessor
