#pragma once
#include "frontend/catalogue/ContainerFolder.h"

namespace tessor {

// Paints, wallpapers and other materials from containers on the device: categories, and the manufacturers in each.
class QPXMaterialLibraryCatalogService final : public IMaterialLibraryCatalogService {
 public:
  static constexpr const char* AllBrands = "-1";  // the manufacturer who stands for all of a category

  explicit QPXMaterialLibraryCatalogService(StartRoutine starter);

  bool DatabasesAvailable() const override;
  void GetRootNodesList(Done<RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> category, Done<ChildNodes> onDone, Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> category, Ref<ChildSidebrowserCategoryNode> manufacturer,
                   Done<Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

  ContainerFolder Containers;

 private:
  std::vector<std::string> Manufacturers() const;  // those of the list of whom there is a container
  ChildNodes GetManufacturersOf(const std::string& categoryId);

  StartRoutine _starter;
};

}  // namespace tessor
