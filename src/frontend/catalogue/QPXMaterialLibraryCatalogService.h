#pragma once
#include "frontend/catalogue/ContainerFolder.h"

namespace tessor {

// Paints, wallpapers and other materials from containers on the device: categories, and the manufacturers in each.
class QPXMaterialLibraryCatalogService final : public IMaterialLibraryCatalogService {
 public:
  static constexpr const char* AllBrands = "-1";  // id of the "All Brands" entry, which lists a whole category

  QPXMaterialLibraryCatalogService(StartRoutine starter, SortingRule sorting);

  bool DatabasesAvailable() const override;
  void GetRootNodesList(Done<RootNodes> onDone, Failed onError) override;
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode> category, Done<ChildNodes> onDone, Failed onError) override;
  void GetItemList(Ref<RootSidebrowserCategoryNode> category, Ref<ChildSidebrowserCategoryNode> manufacturer,
                   Done<Items> onDone, Failed onError) override;
  void GetPreview(Ref<const IPrevievableItem> item, int sideSize, Done<Ref<ITexture>> onDone, Failed onError) override;

  ContainerFolder Containers;

 private:
  ChildNodes GetManufacturersOf(const std::string& categoryId);

  StartRoutine _starter;
  SortingRule _sorting;
};

}  // namespace tessor
