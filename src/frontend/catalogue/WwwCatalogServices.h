/*
 * Answers catalogue queries from a web service: first the root nodes, then the children of one
 * root, then the items of a root and child pair, and a preview picture for a single item. Each
 * query takes two callbacks, one for the result and one for failure, instead of returning a value.
 * One template covers the contracts that share the manufacturer and series levels; materials have
 * a class of their own because their levels are different.
 */
#pragma once
#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/WebCatalogue.h"

// Catalogue services that ask a web service.
namespace tessor {

// Serves a catalogue of three levels: manufacturers, their series, and the items of each series.
template <class TContract>
class WwwCatalogService : public TContract {
 public:
  // The base class depends on TContract, so its nested names aren't found without qualification.
  // These aliases let the declarations below write Done and Failed.
  template <class T>
  using Done = ICatalogService::Done<T>;
  using Failed = ICatalogService::Failed;

  explicit WwwCatalogService(WebCatalogue server, SortingRule sorting = {})
      : _server(std::move(server)), _sorting(std::move(sorting)) {}

  // Asks nothing of the server, so a service that can't be reached shows up only in a later
  // request.
  bool DatabasesAvailable() const override { return true; }
  void GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer, Done<ICatalogService::ChildNodes> onDone,
                         Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer, Ref<ChildSidebrowserCategoryNode> series,
                   Done<ICatalogService::Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

 protected:
  WebCatalogue _server;

 private:
  // Initialised from the object itself, and a reference, so services can't be assigned to one
  // another.
  const CatalogueKind& _kind = CatalogueKinds::Of(*this);
  SortingRule _sorting;
};

// Including files don't instantiate the members. A further contract needs its own line here and a
// matching instantiation in one source file.
extern template class WwwCatalogService<ITileCatalogService>;
extern template class WwwCatalogService<IRoomObjectCatalogService>;
extern template class WwwCatalogService<IGroutCatalogService>;

using WwwTileCatalogService = WwwCatalogService<ITileCatalogService>;
using WwwGroutCatalogService = WwwCatalogService<IGroutCatalogService>;

class WwwRoomObjectCatalogService final : public WwwCatalogService<IRoomObjectCatalogService> {
 public:
  using WwwCatalogService::WwwCatalogService;
  void GetSaniMuralingData(std::string manufacturerId, std::string objectId, Done<SaniMuralingData> onDone,
                           Failed onError) override;
};

// Paints, wallpapers and other materials: categories, and the manufacturers in each.
class WwwMaterialLibraryCatalogService final : public IMaterialLibraryCatalogService {
 public:
  explicit WwwMaterialLibraryCatalogService(WebCatalogue server, SortingRule sorting = {})
      : _server(std::move(server)), _sorting(std::move(sorting)) {}

  bool DatabasesAvailable() const override { return true; }
  void GetRootNodesList(Done<RootNodes> onDone, Failed onError) override;
  // The root node is the category here and the manufacturer is its child, whereas in
  // WwwCatalogService the manufacturer is the root.
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> category, Done<ChildNodes> onDone, Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> category, Ref<ChildSidebrowserCategoryNode> manufacturer,
                   Done<Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

 private:
  WebCatalogue _server;
  SortingRule _sorting;
};

}  // namespace tessor
