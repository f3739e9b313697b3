/*
 * Lists, opens and reads the containers in the folder of one kind of catalogue. GetQPXResource
 * remembers each outcome of opening a file, a success in _open and a failure in _unreadable, and
 * the reading methods build on it. GetManufacturers consults _unreadable too, so a manufacturer
 * whose container failed to open is missing from later lists.
 */
#include "frontend/catalogue/ContainerFolder.h"

#include <algorithm>

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/services/Files.h"
#include "model/services/OrvLogger.h"

namespace tessor {

ContainerFolder::ContainerFolder(const CatalogueKind& kind, StartRoutine starter, ContainerSource source)
    : _starter(std::move(starter)) {
  const engine::Folders& folders = engine::Folders::Current();
  const bool builtIn = source == ContainerSource::BuiltIn;
  _path = (builtIn ? folders.Resources : folders.Data) / kind.Folder;
  // Built-in lists lie beside the kind's folder, the device's lists inside it. For tiles that is
  // tile_vendors.data directly in Resources, but Tile/tile_vendors.data in Data. Needs _path to be
  // set first.
  _vendorList = (builtIn ? folders.Resources : _path) / kind.VendorList;
}

Bytes ContainerFolder::ReadList(const std::string& file) const { return engine::Files::Read(_path / file); }

std::vector<Ref<SidebrowserManufacturerItem>> ContainerFolder::GetManufacturers() const {
  std::vector<Ref<SidebrowserManufacturerItem>> manufacturers;
  try {
    // `auto` copies the vendors out of the temporary message, which is destroyed at the end of
    // this statement.
    const auto vendors = ParseMessage<webprotocol::VendorCollection>(engine::Files::Read(_vendorList)).vendors();
    for (const std::filesystem::path& file : engine::Files::List(_path, ".qpx")) {
      // A file "abc.qpx" belongs to the vendor with the id "abc". The result follows the order of
      // the files, not that of the vendor list.
      const auto vendor = std::ranges::find(vendors, file.stem().string(), &webprotocol::VendorData::id);
      if (vendor != vendors.end() && !_unreadable.contains(vendor->id()))
        manufacturers.push_back(ProtobufExtensions::ToSidebrowserManufacturerItem(*vendor));
    }
  } catch (const std::exception& error) {
    OrvLogger::Warn("There is no catalogue in \"" + _path.string() + "\": " + error.what());
  }
  return manufacturers;
}

const QPX::Reader* ContainerFolder::GetQPXResource(const std::string& manufacturerId) {
  // A map doesn't move its elements when others are added, and none are removed here, so the
  // returned pointer stays valid as long as this folder object.
  if (const auto open = _open.find(manufacturerId); open != _open.end()) return &open->second;
  if (!engine::Files::IsPlainName(manufacturerId) || _unreadable.contains(manufacturerId)) return nullptr;
  const std::string file = _path / (manufacturerId + ".qpx");
  try {
    // If the reader's constructor throws, nothing is inserted. The id is then noted as unreadable,
    // and later calls return null without another attempt or warning.
    return &_open.try_emplace(manufacturerId, file, _starter).first->second;
  } catch (const std::exception& error) {
    OrvLogger::Warn("The catalogue \"" + file + "\" can't be used: " + error.what());
    _unreadable.insert(manufacturerId);
    return nullptr;
  }
}

void ContainerFolder::ReadPreview(const IPrevievableItem& item, std::function<void(Ref<ITexture>)> onDone,
                                  CatalogueRequest::Failed onError) {
  const PrevievableItemInfo info = item.GetInfo();
  // An item with the id "12" is read from "binary_data/Previews/12.png" in its manufacturer's
  // container.
  Read<Ref<ITexture>>(info.ManufacturerId, "binary_data/Previews/" + info.Id + ".png", CatalogueRequest::DecodePicture,
                      std::move(onDone), std::move(onError));
}

}  // namespace tessor
