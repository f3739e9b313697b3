#include "frontend/catalogue/QPXCatalogServices.h"

#include <algorithm>

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/OrvLogger.h"

namespace tessor {

template <>
const CatalogueKind& QPXCatalogService<ITileCatalogService>::Kind = CatalogueKinds::Tiles;
template <>
const CatalogueKind& QPXCatalogService<IRoomObjectCatalogService>::Kind = CatalogueKinds::RoomObjects;
template <>
const CatalogueKind& QPXCatalogService<IGroutCatalogService>::Kind = CatalogueKinds::Grouts;

template <class TContract>
QPXCatalogService<TContract>::QPXCatalogService(StartRoutine starter) : Containers(Kind.Folder, std::move(starter)) {}

template <class TContract>
ICatalogService::RootNodes QPXCatalogService<TContract>::GetManufacturers() const {
  ICatalogService::RootNodes manufacturers;
  try {
    const auto vendors = ParseMessage<webprotocol::VendorCollection>(Containers.ReadList(Kind.VendorList)).vendors();
    for (const std::string& id : Containers.Manufacturers()) {
      const auto vendor = std::ranges::find(vendors, id, [](const auto& entry) { return entry.id(); });
      if (vendor != vendors.end()) manufacturers.push_back(ProtobufExtensions::ToSidebrowserManufacturerItem(*vendor));
    }
  } catch (const std::exception& error) {
    OrvLogger::Warn(std::string("There is no catalogue in \"") + Kind.Folder + "\": " + error.what());
  }
  return manufacturers;
}

template <class TContract>
void QPXCatalogService<TContract>::GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed) {
  onDone(GetManufacturers());
}

template <class TContract>
void QPXCatalogService<TContract>::GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                                     Done<ICatalogService::ChildNodes> onDone, Failed onError) {
  const std::string& id = NodeAs<SidebrowserManufacturerItem>(manufacturer)->ManufacturerId;
  Containers.Read<ICatalogService::ChildNodes>(id, "series.bdata", CatalogueRequest::ReadSeries, std::move(onDone),
                                               std::move(onError));
}

template <class TContract>
void QPXCatalogService<TContract>::GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                               Ref<ChildSidebrowserCategoryNode> series,
                                               Done<ICatalogService::Items> onDone, Failed onError) {
  const std::string& id = NodeAs<SidebrowserManufacturerItem>(manufacturer)->ManufacturerId;
  const std::string entry = "series/" + NodeAs<SidebrowserSeriesItem>(series)->SeriesId + ".bdata";
  Containers.Read<ICatalogService::Items>(id, entry, Kind.ReadItems, std::move(onDone), std::move(onError));
}

template <class TContract>
void QPXCatalogService<TContract>::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                              Failed onError) {
  Containers.ReadPreview(*item, std::move(onDone), std::move(onError));
}

template class QPXCatalogService<ITileCatalogService>;
template class QPXCatalogService<IRoomObjectCatalogService>;
template class QPXCatalogService<IGroutCatalogService>;

void QPXRoomObjectCatalogService::GetSaniMuralingData(std::string manufacturerId, std::string objectId,
                                                      Done<SaniMuralingData> onDone, Failed onError) {
  Containers.Read<SaniMuralingData>(manufacturerId, "data/muraling/" + objectId + ".bdata",
                                    CatalogueRequest::ReadMuralingData, std::move(onDone), std::move(onError));
}

}  // namespace tessor
