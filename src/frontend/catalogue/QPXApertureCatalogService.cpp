/*
 * Serves apertures and handles from two containers that are loaded whole from the program's
 * resources. GetHandle and GetItem look up one entry and return the result directly; the list and
 * preview methods only work out an entry's path and a conversion, and pass both to
 * CatalogueRequest::Read with the callbacks. A manufacturer's data lies in its own folder under
 * "data/", with series, definitions and pictures below it.
 */
#include "frontend/catalogue/QPXApertureCatalogService.h"

#include "catalogue/protocol/ApertureProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/services/Resources.h"

namespace tessor {
namespace {

using Message = std::span<const std::uint8_t>;

// Raises the given error if the resource is missing, so the constructor can't leave a service
// without its containers. The bytes are moved into the stream, not copied.
QPX::Reader OpenResource(const char* name, const char* error, StartRoutine starter) {
  std::optional<Bytes> file = engine::Resource(name);
  if (!file) throw InvalidOperationError(error);
  return QPX::Reader(New<MemoryStream>(std::move(*file)), std::move(starter));
}

std::string FolderOf(const std::string& manufacturerId) { return "data/" + manufacturerId; }
// For the maker "a" and the file "b.data" this gives "data/a/objects/geometry/b.data".
std::string DefinitionOf(const std::string& manufacturerId, const std::string& file) {
  return FolderOf(manufacturerId) + "/objects/geometry/" + file;
}

}  // namespace

QPXApertureCatalogService::QPXApertureCatalogService(StartRoutine starter)
    : _handles(OpenResource("handles", "Failed to load handle database", starter)),
      _apertures(OpenResource("apertures", "Failed to load aperture database", starter)) {}

Ref<const HandleItem> QPXApertureCatalogService::GetHandle(int handleId) {
  auto known = _handleCache.find(handleId);
  // A geometry is parsed once, on its first use. An id without an entry gives an empty result and
  // isn't cached, so it is looked up again the next time.
  if (known == _handleCache.end()) {
    const std::string entry = "data/" + std::to_string(handleId) + ".bdata";
    if (!_handles.FileExists(entry)) return {};
    const HandleGeometry geometry = ProtobufHelper::ReadHandleGeometry(_handles.ReadBinaryFile(entry), 1);
    known = _handleCache.emplace(handleId, geometry).first;
  }
  return New<HandleItem>(handleId, known->second);
}

Ref<const ApertureInfo> QPXApertureCatalogService::GetItem(const std::string& manufacturerId,
                                                           const std::string& itemId) {
  const std::string entry = DefinitionOf(manufacturerId, itemId + ".data");
  if (!_apertures.FileExists(entry)) return {};
  // The title is a fixed word here, because only the definition is read and the names are stored
  // with the series.
  return New<ApertureInfo>(manufacturerId, MultilingualStringContainer("Aperture"), itemId, _apertures.ReadFile(entry));
}

void QPXApertureCatalogService::GetRootNodesList(Done<RootNodes> onDone, Failed onError) {
  // The entry holds a single vendor, so the list has one node.
  const auto convert = [](Message message) {
    return RootNodes{ProtobufExtensions::ToSidebrowserManufacturerItem(ParseMessage<webprotocol::VendorData>(message))};
  };
  CatalogueRequest::Read<RootNodes>(_apertures, "vendor.bdata", convert, std::move(onDone), std::move(onError));
}

void QPXApertureCatalogService::GetChildNodesList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                                  Done<ChildNodes> onDone, Failed onError) {
  const std::string folder = FolderOf(ToManufacturerItem(manufacturer)->ManufacturerId);
  CatalogueRequest::Read<ChildNodes>(_apertures, folder + "/series.bdata", CatalogueRequest::ReadSeries,
                                     std::move(onDone), std::move(onError));
}

void QPXApertureCatalogService::GetItemList(Ref<RootSidebrowserCategoryNode> manufacturer,
                                            Ref<ChildSidebrowserCategoryNode> series, Done<Items> onDone,
                                            Failed onError) {
  const std::string id = ToManufacturerItem(manufacturer)->ManufacturerId;
  const std::string entry = FolderOf(id) + "/series/" + ToSeriesItem(series)->SeriesId + ".bdata";
  // Captures copies of the id and the reader, so that the conversion needs neither this call's
  // variables nor the service. It reads one definition for each aperture that it lists.
  const auto convert = [id, apertures = _apertures](Message message) {
    Items items;
    const auto collection = ParseMessage<webprotocol::ApertureCollection>(message);
    for (const auto& aperture : collection.objects()) {
      // Only the list leaves hidden apertures out; GetItem doesn't look at this mark.
      if (aperture.hidden()) continue;
      items.push_back(New<ApertureInfo>(id, FromProtocolContainer(aperture.name()), aperture.id(),
                                        apertures.ReadFile(DefinitionOf(id, aperture.filename()))));
    }
    return items;
  };
  CatalogueRequest::Read<Items>(_apertures, entry, convert, std::move(onDone), std::move(onError));
}

void QPXApertureCatalogService::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                           Failed onError) {
  // The wanted size is ignored: the path follows from the maker and the id alone, and leads to one
  // stored picture.
  const PrevievableItemInfo info = item->GetInfo();
  CatalogueRequest::Read<Ref<ITexture>>(
      _apertures, FolderOf(info.ManufacturerId) + "/objects/previews/browser/" + info.Id + ".png",
      CatalogueRequest::DecodeRepeatingPicture, std::move(onDone), std::move(onError));
}

}  // namespace tessor
