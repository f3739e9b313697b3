#pragma once
#include <functional>
#include <string>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

class DataRetrievalException;
struct ApertureInfo;
struct ChildSidebrowserCategoryNode;
struct HandleItem;
struct ICatalogItem;
struct IPrevievableItem;
struct ITexture;
struct RootSidebrowserCategoryNode;
struct SaniMuralingData;

// A catalogue, wherever it comes from. Answers arrive through one of the two callbacks on the main thread, possibly
// before the call returns.
struct ICatalogService {
  template <class T>
  using Done = std::function<void(T)>;
  using Failed = std::function<void(const DataRetrievalException&)>;
  using RootNodes = std::vector<Ref<RootSidebrowserCategoryNode>>;
  using ChildNodes = std::vector<Ref<ChildSidebrowserCategoryNode>>;
  using Items = std::vector<Ref<ICatalogItem>>;

  virtual ~ICatalogService() = default;
  // The first list level: manufacturers, or categories in the material library.
  virtual void GetRootNodesList(Done<RootNodes> onDone, Failed onError) = 0;
  // The second list level: a manufacturer's series, or a category's manufacturers in the material library.
  virtual void GetChildNodesList(Ref<RootSidebrowserCategoryNode> rootNode, Done<ChildNodes> onDone,
                                 Failed onError) = 0;
  virtual void GetItemList(Ref<RootSidebrowserCategoryNode> rootNode, Ref<ChildSidebrowserCategoryNode> childNode,
                           Done<Items> onDone, Failed onError) = 0;
  virtual void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone,
                          Failed onError) = 0;
};

// A catalogue that the planner can't do without. DatabasesAvailable tells whether it can be used.
struct IDatabaseCatalogService : ICatalogService {
  virtual bool DatabasesAvailable() const = 0;
};
struct ITileCatalogService : IDatabaseCatalogService {};
struct IGroutCatalogService : IDatabaseCatalogService {};
struct IMaterialLibraryCatalogService : IDatabaseCatalogService {};
struct IRoomObjectCatalogService : IDatabaseCatalogService {
  virtual void GetSaniMuralingData(std::string manufacturerId, std::string objectId, Done<SaniMuralingData> onDone,
                                   Failed onError) = 0;
};

// The catalogue of doors and windows. They are needed while a project is read, so GetHandle and GetItem are
// synchronous. Both return null for an unknown id.
struct IApertureCatalogService : ICatalogService {
  virtual Ref<const HandleItem> GetHandle(int handleId) = 0;
  virtual Ref<const ApertureInfo> GetItem(const std::string& manufacturerId, const std::string& itemId) = 0;
};

struct IRoomTemplateCatalogService : ICatalogService {
  virtual void GetTemplateData(Ref<ICatalogItem> item, Done<std::string> onDone) = 0;
};

}  // namespace tessor
