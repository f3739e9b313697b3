#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/CatalogueRequest.h"

namespace tessor {

enum class ContainerSource { Device, BuiltIn };  // the data folder, or what ships with the program

// The containers of one kind of catalogue, a file for each manufacturer, beside the lists that name them. A container
// is opened when it is first needed, and then stays open; one that can't be costs one line in the log.
class ContainerFolder {
 public:
  ContainerFolder(const CatalogueKind& kind, StartRoutine starter, ContainerSource source = ContainerSource::Device);

  Bytes ReadList(const std::string& file) const;
  // Those of the list of whom there is a container, sorted by their ids. None if the list can't be read.
  std::vector<Ref<SidebrowserManufacturerItem>> GetManufacturers() const;
  // None also for an id that can't be a file's name: ids come from projects and servers too.
  const QPX::Reader* GetQPXResource(const std::string& manufacturerId);

  template <class T, class Convert>
  void Read(const std::string& manufacturerId, const std::string& entry, Convert convert, std::function<void(T)> onDone,
            CatalogueRequest::Failed onError) {
    const QPX::Reader* container = GetQPXResource(manufacturerId);
    if (!container)
      return CatalogueRequest::Fail(onError, IoError("The catalogue is missing."),
                                    {"ContainerFolder :: Read", manufacturerId});
    CatalogueRequest::Read<T>(*container, entry, std::move(convert), std::move(onDone), std::move(onError));
  }

  void ReadPreview(const IPrevievableItem& item, std::function<void(Ref<ITexture>)> onDone,
                   CatalogueRequest::Failed onError);

 private:
  std::filesystem::path _path, _vendorList;
  StartRoutine _starter;
  std::map<std::string, QPX::Reader> _open;
  std::set<std::string> _unreadable;
};

}  // namespace tessor
