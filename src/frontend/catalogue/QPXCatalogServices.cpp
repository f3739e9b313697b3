#include "frontend/catalogue/QPXCatalogServices.h"

#include <algorithm>

#include "catalogue/protocol/GroutProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/OrvLogger.h"

namespace tessor {
namespace {

using ProtobufExtensions::ToICatalogItem;
Ref<GroutInfo> ToICatalogItem(const webprotocol::GroutData& message) {
  const auto metadata = New<Grout::GroutMetadata>();
  metadata->ManufacturerId = message.metadata().brandid();
  metadata->ObjectID = std::to_string(message.metadata().id());
  metadata->Name = FromProtocolContainer(message.metadata().name());
  metadata->ManufacturerName = message.metadata().brand();
  metadata->OrderNumber = message.metadata().ordernumber();
  return New<GroutInfo>(metadata, ProtobufExtensions::ToColor(message.color()));
}

template <class TCollection>
ICatalogService::Items ReadItems(std::span<const std::uint8_t> message) {
  ICatalogService::Items items;
  const auto collection = ParseMessage<TCollection>(message);
  for (const auto& object : collection.objects())
    if (object.has_metadata()) items.push_back(ToICatalogItem(object));
  return items;
}

}  // namespace

template <>
const CatalogueKind QPXCatalogService<ITileCatalogService>::Kind{"Tile", "tile_vendors.data",
                                                                 ReadItems<webprotocol::TileObjectsCollection>};
template <>
const CatalogueKind QPXCatalogService<IRoomObjectCatalogService>::Kind{"Sani", "sani_vendors.data",
                                                                       ReadItems<webprotocol::SaniObjectsCollection>};
template <>
const CatalogueKind QPXCatalogService<IGroutCatalogService>::Kind{"Grout", "grout_vendors.data",
                                                                  ReadItems<webprotocol::GroutCollection>};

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
  const auto convert = [](std::span<const std::uint8_t> message) {
    return ProtobufExtensions::ToMuralingData(ParseMessage<webprotocol::SaniMuralingData>(message));
  };
  Containers.Read<SaniMuralingData>(manufacturerId, "data/muraling/" + objectId + ".bdata", convert, std::move(onDone),
                                    std::move(onError));
}

}  // namespace tessor
