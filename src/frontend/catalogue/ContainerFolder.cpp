#include "frontend/catalogue/ContainerFolder.h"

#include "engine/services/Files.h"

namespace tessor {

ContainerFolder::ContainerFolder(const std::string& name, StartRoutine starter)
    : _path(engine::Files::Data() + "/" + name + "/"), _starter(std::move(starter)) {}

Bytes ContainerFolder::ReadList(const std::string& file) const { return engine::Files::Read(_path + file); }

std::vector<std::string> ContainerFolder::Manufacturers() const {
  std::vector<std::string> ids;
  for (const auto& file : engine::Files::List(_path, ".qpx")) ids.push_back(file.stem());
  return ids;
}

const QPX::Reader& ContainerFolder::Open(const std::string& manufacturerId) {
  const auto open = _open.find(manufacturerId);
  if (open != _open.end()) return open->second;
  if (!engine::Files::IsPlainName(manufacturerId)) throw ArgumentError("There is no such manufacturer.");
  return _open.try_emplace(manufacturerId, _path + manufacturerId + ".qpx", _starter).first->second;
}

void ContainerFolder::ReadPreview(const IPrevievableItem& item, std::function<void(Ref<ITexture>)> onDone,
                                  CatalogueRequest::Failed onError) {
  const PrevievableItemInfo info = item.GetInfo();
  Read<Ref<ITexture>>(info.ManufacturerId, "binary_data/Previews/" + info.Id + ".png", CatalogueRequest::DecodePicture,
                      std::move(onDone), std::move(onError));
}

}  // namespace tessor
