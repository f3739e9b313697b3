/*
 * Serves the material library from containers on the device. Categories come from a list file of
 * the folder, the manufacturers of a category from the vendor entry in each container, and the
 * items from the container's entry for that category. Items of a single manufacturer are read
 * through `ContainerFolder`, while the "All Brands" node starts a routine that gathers them from
 * the containers holding the category. Both ways apply the same sorting rule.
 */
#include "frontend/catalogue/QPXMaterialLibraryCatalogService.h"

#include <google/protobuf/wrappers.pb.h>

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/services/OrvLogger.h"

namespace tessor {
namespace {

using Items = ICatalogService::Items;

std::string EntryOfCategory(const std::string& categoryId) { return "categories/" + categoryId + ".bdata"; }

// Collects a category's materials from all containers, one container per frame so that a large library doesn't freeze
// the planner. A container that can't be read is logged and skipped.
Routine CollectFromAll(std::vector<QPX::Reader> containers, std::string entry, SortingRule sorting,
                       std::function<void(Items)> onDone) {
  // The parameters are taken by value so that the coroutine keeps them alive across its waits.
  // References would dangle once `GetItemList` has returned.
  Items all;
  for (const QPX::Reader& container : containers) {
    co_await Wait::NextFrame();
    try {
      // The whole container is read before anything is added, so one that fails halfway leaves no
      // partial items in `all`.
      const Items items = CatalogueKinds::Materials.ReadItems(container.ReadBinaryFile(entry));
      all.insert(all.end(), items.begin(), items.end());
    } catch (const std::exception& error) {
      OrvLogger::Warn(std::string("Materials of one manufacturer are missing: ") + error.what());
    }
  }
  // Sorted after merging, because sorted lists of several manufacturers put one after another
  // wouldn't be in order as a whole.
  onDone(CatalogItemSortingHelper::Sort(sorting, std::move(all)));
}

}  // namespace

// `Containers` is declared before `_starter`, so it gets its copy of the starter before the
// original is moved away. Swapping the two members would hand it a moved-from one.
QPXMaterialLibraryCatalogService::QPXMaterialLibraryCatalogService(StartRoutine starter, SortingRule sorting)
    : Containers(CatalogueKinds::Materials, starter), _starter(std::move(starter)), _sorting(std::move(sorting)) {}

bool QPXMaterialLibraryCatalogService::DatabasesAvailable() const { return !Containers.GetManufacturers().empty(); }

void QPXMaterialLibraryCatalogService::GetRootNodesList(Done<RootNodes> onDone, Failed onError) {
  const auto readCategories = [this] {
    RootNodes nodes;
    // Categories are stored as the vendors of a `VendorCollection`, hence the loop over
    // `vendors()` with a category conversion.
    const auto categories = ParseMessage<webprotocol::VendorCollection>(Containers.ReadList("categories.data"));
    for (const auto& category : categories.vendors()) nodes.push_back(ProtobufExtensions::ToCategoryItem(category));
    return nodes;
  };
  CatalogueRequest::Answer<RootNodes>({"QPXMaterialLibraryCatalogService :: GetRootNodesList", "categories.data"},
                                      readCategories, onDone, onError);
}

// Puts "All Brands" first, so the result has at least one node even if no container matches. The
// vendor entries are read anew on each call.
ICatalogService::ChildNodes QPXMaterialLibraryCatalogService::GetManufacturersOf(const std::string& categoryId) {
  ChildNodes nodes{New<SidebrowserCategoryManufacturerItem>(AllBrands, "All Brands", true)};
  for (const auto& manufacturer : Containers.GetManufacturers()) {
    const std::string& id = manufacturer->ManufacturerId;
    const QPX::Reader* container = Containers.GetQPXResource(id);
    // A listed manufacturer may have no container to read, and is then left out.
    if (!container) continue;
    try {
      const auto vendor = ParseMessage<webprotocol::VendorData>(container->ReadBinaryFile("vendor.bdata"));
      google::protobuf::StringValue category;
      // The additional data is a serialized `StringValue` holding one category id, so a container
      // shows up under one category at most. Data that doesn't parse leaves it out without a
      // warning, unlike an exception, which is logged below.
      if (!category.ParseFromString(vendor.additionaldata().value()) || category.value() != categoryId) continue;
      const auto node = ProtobufExtensions::ToCategoryManufacturerItem(vendor);
      // Overrides whatever the conversion has set, so that no manufacturer competes with "All
      // Brands" as the default.
      node->Default = false;
      nodes.push_back(node);
    } catch (const std::exception& error) {
      OrvLogger::Warn("The materials of \"" + id + "\" can't be read: " + error.what());
    }
  }
  return nodes;
}

void QPXMaterialLibraryCatalogService::GetChildNodesList(Ref<RootSidebrowserCategoryNode> category,
                                                         Done<ChildNodes> onDone, Failed) {
  // Calls back before this method returns. The error callback has no use here, since unreadable
  // containers are logged and skipped one by one.
  onDone(GetManufacturersOf(ToCategoryItem(category)->CategoryId));
}

void QPXMaterialLibraryCatalogService::GetItemList(Ref<RootSidebrowserCategoryNode> category,
                                                   Ref<ChildSidebrowserCategoryNode> manufacturer, Done<Items> onDone,
                                                   Failed onError) {
  const std::string entry = EntryOfCategory(ToCategoryItem(category)->CategoryId);
  const std::string& id = ToCategoryManufacturerItem(manufacturer)->ManufacturerId;
  if (id != AllBrands)
    return Containers.Read<Items>(id, entry, CatalogueKinds::Materials.ReadItemsSorted(_sorting), std::move(onDone),
                                  std::move(onError));

  // Holds copies of the readers, since the routine goes on in later frames and shouldn't depend on
  // pointers into `Containers`.
  std::vector<QPX::Reader> containers;
  for (const auto& each : Containers.GetManufacturers()) {
    const QPX::Reader* container = Containers.GetQPXResource(each->ManufacturerId);
    // Containers without the category are dropped here, so they cost the routine neither a frame
    // nor a warning.
    if (container && container->FileExists(entry)) containers.push_back(*container);
  }
  _starter(CollectFromAll(std::move(containers), entry, _sorting, std::move(onDone)));
}

void QPXMaterialLibraryCatalogService::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                                  Failed onError) {
  Containers.ReadPreview(*item, std::move(onDone), std::move(onError));
}

}  // namespace tessor
