/*
 * Answers catalogue requests from containers that are chosen by the manufacturer's id. The methods
 * take that id from the given node, add the name of an entry and let Containers read and convert
 * it; the result or the error comes back through the callbacks. One template serves tiles, room
 * objects and grouts.
 */
#include "frontend/catalogue/QPXCatalogServices.h"

namespace tessor {

// The manufacturers are at hand without a request, so onDone is called right here and the error
// callback stays unused.
template <class TContract>
void QPXCatalogService<TContract>::GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed) {
  const auto manufacturers = Containers.GetManufacturers();
  onDone({manufacturers.begin(), manufacturers.end()});
}

template <class TContract>
void QPXCatalogService<TContract>::GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                                     Done<ICatalogService::ChildNodes> onDone, Failed onError) {
  const std::string& id = ToManufacturerItem(manufacturer)->ManufacturerId;
  Containers.Read<ICatalogService::ChildNodes>(id, "series.bdata", CatalogueRequest::ReadSeries, std::move(onDone),
                                               std::move(onError));
}

template <class TContract>
void QPXCatalogService<TContract>::GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                               Ref<ChildSidebrowserCategoryNode> series,
                                               Done<ICatalogService::Items> onDone, Failed onError) {
  const std::string& id = ToManufacturerItem(manufacturer)->ManufacturerId;
  const std::string entry = "series/" + ToSeriesItem(series)->SeriesId + ".bdata";
  // The conversion depends on the kind of catalogue that belongs to this service, and _sorting is
  // handed to it for the order of the items.
  Containers.Read<ICatalogService::Items>(id, entry, CatalogueKinds::Of(*this).ReadItemsSorted(_sorting),
                                          std::move(onDone), std::move(onError));
}

template <class TContract>
void QPXCatalogService<TContract>::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                              Failed onError) {
  Containers.ReadPreview(*item, std::move(onDone), std::move(onError));
}

// The template's methods are defined in this source file, so other files can only link to the
// versions made here. A further contract needs its own line.
template class QPXCatalogService<ITileCatalogService>;
template class QPXCatalogService<IRoomObjectCatalogService>;
template class QPXCatalogService<IGroutCatalogService>;

void QPXRoomObjectCatalogService::GetSaniMuralingData(std::string manufacturerId, std::string objectId,
                                                      Done<SaniMuralingData> onDone, Failed onError) {
  Containers.Read<SaniMuralingData>(manufacturerId, "data/muraling/" + objectId + ".bdata",
                                    CatalogueRequest::ReadMuralingData, std::move(onDone), std::move(onError));
}

}  // namespace tessor
