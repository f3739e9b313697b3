#pragma once
#include <map>
#include <string>
#include <vector>

#include "frontend/catalogue/CatalogueRequest.h"

namespace tessor {

// The containers of one kind of catalogue, a file for each manufacturer, beside the lists that name them. A container
// is opened when it is first needed, and then stays open.
class ContainerFolder {
 public:
  ContainerFolder(const std::string& name, StartRoutine starter);  // below the program's data folder

  Bytes ReadList(const std::string& file) const;
  std::vector<std::string> Manufacturers() const;  // those of whom there is a container, sorted by their ids
  // Raises an error for an id that can't be a file's name: ids come from projects and servers too.
  const QPX::Reader& Open(const std::string& manufacturerId);

  template <class T, class Convert>
  void Read(const std::string& manufacturerId, const std::string& entry, Convert convert, std::function<void(T)> onDone,
            CatalogueRequest::Failed onError) {
    const QPX::Reader* container = nullptr;
    try {
      container = &Open(manufacturerId);
    } catch (const std::exception& error) {
      return CatalogueRequest::Fail(onError, error, manufacturerId);
    }
    CatalogueRequest::Read<T>(*container, entry, std::move(convert), std::move(onDone), std::move(onError));
  }

  void ReadPreview(const IPrevievableItem& item, std::function<void(Ref<ITexture>)> onDone,
                   CatalogueRequest::Failed onError);

 private:
  std::string _path;
  StartRoutine _starter;
  std::map<std::string, QPX::Reader> _open;
};

}  // namespace tessor
