/*
 * Turns catalogue requests into paths on the web service and picks the converter for each reply;
 * `WebCatalogue::Get` does the sending, converting and error handling. The template serves tiles,
 * room objects and grouts, whose tree runs from manufacturers to series. The material library has
 * categories at the root and manufacturers below them. Paths of lists end with the language, paths
 * of previews with the size of the picture.
 */
#include "frontend/catalogue/WwwCatalogServices.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// Encodes an id so that special characters in it can't be mistaken for parts of the path's text:
// "abc" becomes "YWJj/".
std::string PathStep(const std::string& id) { return WebCatalogue::Code(id) + "/"; }

// A catalogue's manufacturers and a material library's categories come as the same message.
template <class TNodes, auto Convert>
TNodes ReadVendors(std::span<const std::uint8_t> message) {
  // The conversion is a template argument, so an instance of this function is a plain converter
  // that `Get` can take. Nodes keep the order of the message, and an empty collection gives an
  // empty list.
  TNodes nodes;
  const auto collection = ParseMessage<webprotocol::VendorCollection>(message);
  for (const auto& vendor : collection.vendors()) nodes.push_back(Convert(vendor));
  return nodes;
}

// Replaces each non-ASCII character with a question mark, which is how the server spells the ids of previews.
std::string AsAscii(const std::string& id) {
  std::string ascii;
  // The byte has to be unsigned: where `char` is signed, bytes from 0x80 up would be negative and
  // pass for ASCII below.
  for (const unsigned char byte : id) {
    // In UTF-8, bytes whose top bits are 10 continue a character. Skipping them gives one question
    // mark per character, not per byte: "ß" is C3 9F, so C3 becomes "?" and 9F is dropped.
    const bool continuesCharacter = (byte & 0xC0) == 0x80;
    if (!continuesCharacter) ascii += byte < 0x80 ? char(byte) : '?';
  }
  return ascii;
}

// Shared by the template and the material library. The item is needed just while the path is
// built, so a reference is enough even though the reply comes later.
void GetPreviewFrom(const WebCatalogue& server, const CatalogueKind& kind, const IPrevievableItem& item, int sideSize,
                    ICatalogService::Done<Ref<ITexture>> onDone, ICatalogService::Failed onError) {
  const auto [id, manufacturer] = item.GetInfo();
  // Only the item's id goes through `AsAscii`; the manufacturer's is encoded as it is.
  // Manufacturer "abc", item "ß" and size 128 end the path with "YWJj/Pw==/128", where "Pw==" is
  // the encoded question mark.
  const std::string path = std::string("preview/") + kind.WebName + "/" + PathStep(manufacturer) +
                           PathStep(AsAscii(id)) + std::to_string(sideSize);
  server.Get<Ref<ITexture>>(path, CatalogueRequest::DecodePicture, std::move(onDone), std::move(onError),
                            WebCatalogue::NoTimeout);
}

}  // namespace

template <class TContract>
void WwwCatalogService<TContract>::GetRootNodesList(Done<ICatalogService::RootNodes> onDone, Failed onError) {
  // Fixes the node type and the conversion, so that the vendors of the reply become manufacturer
  // nodes.
  const auto read = ReadVendors<ICatalogService::RootNodes, ProtobufExtensions::ToSidebrowserManufacturerItem>;
  _server.Get<ICatalogService::RootNodes>(std::string("vendors/") + _kind.WebName + "/" + Settings::Language, read,
                                          std::move(onDone), std::move(onError));
}

template <class TContract>
void WwwCatalogService<TContract>::GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                                     Done<ICatalogService::ChildNodes> onDone, Failed onError) {
  // The reference points into the node, which the `manufacturer` parameter holds until the path is
  // built.
  const std::string& id = ToManufacturerItem(manufacturer)->ManufacturerId;
  _server.Get<ICatalogService::ChildNodes>(
      std::string("series/") + _kind.WebName + "/" + PathStep(id) + Settings::Language, CatalogueRequest::ReadSeries,
      std::move(onDone), std::move(onError));
}

template <class TContract>
void WwwCatalogService<TContract>::GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                               Ref<ChildSidebrowserCategoryNode> series,
                                               Done<ICatalogService::Items> onDone, Failed onError) {
  const std::string& id = ToManufacturerItem(manufacturer)->ManufacturerId;
  const std::string& seriesId = ToSeriesItem(series)->SeriesId;
  // The manufacturer comes before the series in the path. Sorting is part of the conversion, so
  // `onDone` receives items already in order.
  _server.Get<ICatalogService::Items>(
      std::string("objectlist/") + _kind.WebName + "/" + PathStep(id) + PathStep(seriesId) + Settings::Language,
      _kind.ReadItemsSorted(_sorting), std::move(onDone), std::move(onError));
}

template <class TContract>
void WwwCatalogService<TContract>::GetPreview(Ref<const IPrevievableItem> item, int sideSize,
                                              Done<Ref<ITexture>> onDone, Failed onError) {
  GetPreviewFrom(_server, _kind, *item, sideSize, std::move(onDone), std::move(onError));
}

// The template's methods are defined in this source file, so other files can link to just the
// contracts instantiated here. A new contract needs its own line.
template class WwwCatalogService<ITileCatalogService>;
template class WwwCatalogService<IRoomObjectCatalogService>;
template class WwwCatalogService<IGroutCatalogService>;

void WwwRoomObjectCatalogService::GetSaniMuralingData(std::string manufacturerId, std::string objectId,
                                                      Done<SaniMuralingData> onDone, Failed onError) {
  // The object's id ends the path, so it is encoded without the slash that `PathStep` would add.
  // No language is sent with this request.
  _server.Get<SaniMuralingData>("muraling/roomobjects/" + PathStep(manufacturerId) + WebCatalogue::Code(objectId),
                                CatalogueRequest::ReadMuralingData, std::move(onDone), std::move(onError));
}

void WwwMaterialLibraryCatalogService::GetRootNodesList(Done<RootNodes> onDone, Failed onError) {
  // Categories come as a `VendorCollection` too, so `ReadVendors` serves here with another
  // conversion.
  _server.Get<RootNodes>("categories/materials/" + Settings::Language,
                         ReadVendors<RootNodes, ProtobufExtensions::ToCategoryItem>, std::move(onDone),
                         std::move(onError));
}

void WwwMaterialLibraryCatalogService::GetChildNodesList(Ref<RootSidebrowserCategoryNode> category,
                                                         Done<ChildNodes> onDone, Failed onError) {
  const std::string& id = ToCategoryItem(category)->CategoryId;
  // The nodes are the manufacturers that the server names for this category. Unlike the service
  // for containers on the device, this one adds no "All Brands" node of its own.
  _server.Get<ChildNodes>("vendors/materials/" + PathStep(id) + Settings::Language,
                          ReadVendors<ChildNodes, ProtobufExtensions::ToCategoryManufacturerItem>, std::move(onDone),
                          std::move(onError));
}

void WwwMaterialLibraryCatalogService::GetItemList(Ref<RootSidebrowserCategoryNode> category,
                                                   Ref<ChildSidebrowserCategoryNode> manufacturer, Done<Items> onDone,
                                                   Failed onError) {
  const std::string& id = ToCategoryItem(category)->CategoryId;
  const std::string& manufacturerId = ToCategoryManufacturerItem(manufacturer)->ManufacturerId;
  // Here the category comes first and the manufacturer second, following the order of this tree.
  // In the template the manufacturer is the first step.
  _server.Get<Items>("objectlist/materials/" + PathStep(id) + PathStep(manufacturerId) + Settings::Language,
                     CatalogueKinds::Materials.ReadItemsSorted(_sorting), std::move(onDone), std::move(onError));
}

void WwwMaterialLibraryCatalogService::GetPreview(Ref<const IPrevievableItem> item, int sideSize,
                                                  Done<Ref<ITexture>> onDone, Failed onError) {
  // The kind is fixed for this service, and it supplies the name that stands after "preview/" in
  // the path.
  GetPreviewFrom(_server, CatalogueKinds::Materials, *item, sideSize, std::move(onDone), std::move(onError));
}

}  // namespace tessor
