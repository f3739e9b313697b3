/*
 * Answers the tile, room object and grout contracts from one `ContainerFolder` per service. A
 * single template holds the shared behaviour: its contract parameter decides the catalogue kind,
 * the starter goes on to the folder, and the sorting rule stays with the service. The two derived
 * classes add little to it: one switches the source of the containers, the other adds the muraling
 * request.
 */
#pragma once
#include "frontend/catalogue/ContainerFolder.h"

// Catalogue services that read QPX containers on the device.
namespace tessor {

// Serves a catalogue of three levels: manufacturers, their series, and the items of each series.
template <class TContract>
class QPXCatalogService : public TContract {
 public:
  // Taken from `ICatalogService` by name, because unqualified names inherited from a base that
  // depends on `TContract` aren't found in a template.
  template <class T>
  using Done = ICatalogService::Done<T>;
  using Failed = ICatalogService::Failed;

  // The `TContract` base is already built when `*this` is passed to `Of`, but `Containers` and
  // `_sorting` aren't, so `Of` must not touch them.
  QPXCatalogService(StartRoutine starter, SortingRule sorting, ContainerSource source = ContainerSource::Device)
      : Containers(CatalogueKinds::Of(*this), std::move(starter), source), _sorting(std::move(sorting)) {}

  bool DatabasesAvailable() const override { return !Containers.GetManufacturers().empty(); }
  void GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer, Done<ICatalogService::ChildNodes> onDone,
                         Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer, Ref<ChildSidebrowserCategoryNode> series,
                   Done<ICatalogService::Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

  ContainerFolder Containers;

 private:
  SortingRule _sorting;
};

// Keeps including files from instantiating the template themselves. Another contract needs a line
// here and a matching explicit instantiation in one source file.
extern template class QPXCatalogService<ITileCatalogService>;
extern template class QPXCatalogService<IRoomObjectCatalogService>;
extern template class QPXCatalogService<IGroutCatalogService>;

using QPXTileCatalogService = QPXCatalogService<ITileCatalogService>;
using QPXFileBasedGroutCatalogService = QPXCatalogService<IGroutCatalogService>;

class QPXBuiltInGroutCatalogService final : public QPXCatalogService<IGroutCatalogService> {
 public:
  QPXBuiltInGroutCatalogService(StartRoutine starter, SortingRule sorting)
      : QPXCatalogService(std::move(starter), std::move(sorting), ContainerSource::BuiltIn) {}
};

class QPXRoomObjectCatalogService final : public QPXCatalogService<IRoomObjectCatalogService> {
 public:
  using QPXCatalogService::QPXCatalogService;
  void GetSaniMuralingData(std::string manufacturerId, std::string objectId, Done<SaniMuralingData> onDone,
                           Failed onError) override;
};

}  // namespace tessor
