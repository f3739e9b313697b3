#pragma once
#include <string>
#include <vector>

#include "model/catalogue/CatalogService.h"

// Small catalogues that ship with the program.
namespace tessor {

// Serves the ready-made rooms to start from. Each is an archive with the room in metric and in imperial sizes. This
// catalogue is a flat list, without manufacturers or series.
class BuiltInRoomTemplateCatalogService final : public IRoomTemplateCatalogService {
 public:
  BuiltInRoomTemplateCatalogService();

  void GetTemplateData(Ref<ICatalogItem> item, Done<std::string> onDone) override;  // in the current units
  void GetRootNodesList(Done<RootNodes> onDone, Failed) override { onDone({}); }
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Done<ChildNodes> onDone, Failed) override { onDone({}); }
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>, Done<Items> onDone,
                   Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

 private:
  std::vector<std::string> _roomList;
};

// Serves the pictures of the built-in side browser entries: walls, blocks, regions and the like. Their ids are numbers.
class ProjectFilesCatalogService final : public ICatalogService {
 public:
  void GetRootNodesList(Done<RootNodes> onDone, Failed) override { onDone({}); }
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Done<ChildNodes> onDone, Failed) override { onDone({}); }
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>, Done<Items> onDone,
                   Failed) override {
    onDone({});
  }
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;
};

}  // namespace tessor
