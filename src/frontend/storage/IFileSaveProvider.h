#pragma once
#include <functional>
#include <string>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

namespace engine {
class Texture;
}
class Stream;

// A stored project.
struct FileData {
  std::string Name;
  Ref<engine::Texture> Preview;  // or none; it may arrive after the list
};

// Keeps projects by name. Callbacks come when the work is done, inside the call or in a later frame; what fails inside
// the call raises an error. Requests that still run end with the routines of the component that made the store.
struct IFileSaveProvider {
  using Done = std::function<void()>;

  virtual ~IFileSaveProvider() = default;
  virtual void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) = 0;
  // Replaces a project of this name. The data is read before this returns, from its start; the preview may be missing.
  virtual void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                        const Done& onDone) = 0;
  virtual void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) = 0;
  virtual void DeleteFile(const std::string& name, const Done& onDone) = 0;
  virtual bool FileExists(const std::string& name) const = 0;
  virtual void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) = 0;
};

}  // namespace tessor
