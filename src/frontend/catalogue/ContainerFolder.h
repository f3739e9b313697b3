#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/CatalogueRequest.h"

namespace tessor {

enum class ContainerSource { Device, BuiltIn };  // the data folder, or what ships with the program

// The folder of one kind of catalogue: a QPX container for each manufacturer, and the lists that name them. A container
// is opened on first use and stays open; one that can't be opened is logged once.
class ContainerFolder {
 public:
  ContainerFolder(const CatalogueKind& kind, StartRoutine starter, ContainerSource source = ContainerSource::Device);

  Bytes ReadList(const std::string& file) const;
  // The listed manufacturers that have a container, sorted by id. Empty if the list can't be read.
  std::vector<Ref<SidebrowserManufacturerItem>> GetManufacturers() const;
  // The manufacturer's container, or null. An id that is no plain file name gives null too, since ids also come from
  // project files and servers.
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
