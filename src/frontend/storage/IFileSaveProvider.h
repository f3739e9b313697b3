#pragma once
#include <functional>
#include <string>
#include <vector>

#include "utility/Ref.h"
#include "viewmodel/SavedProject.h"

namespace tessor {

namespace engine {
class Texture;
}
class Stream;

// A stored project.
struct FileData {
  static constexpr int LargestPreview = 2048;  // pixels; a larger one is left out, since many are shown at once

  std::string Name;
  Ref<engine::Texture> Preview;  // may be null; may be set only after the list was delivered
};

// Stores projects by name. Callbacks run when the work is done, inside the call or in a later frame; a failure inside
// the call raises an error. Pending requests are cancelled with the routines of the component that made the provider.
struct IFileSaveProvider {
  using Done = std::function<void()>;

  virtual ~IFileSaveProvider() = default;
  virtual void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) = 0;
  // Overwrites any project of this name. `data` is read from its start before this returns; `preview` may be null.
  virtual void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                        const Done& onDone) = 0;
  virtual void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) = 0;
  virtual void DeleteFile(const std::string& name, const Done& onDone) = 0;
  virtual bool FileExists(const std::string& name) const = 0;
  // Makes FileExists know what others have stored, renamed or deleted meanwhile. Call it before a decision that could
  // cost one of their projects.
  virtual void Refresh(const Done& onDone) { onDone(); }
  virtual ProjectPlace PlaceOf(const std::string& name) const = 0;  // without its State
  // Whether projects can only be read, which explains why a change has failed.
  virtual bool IsReadOnly() const { return false; }
  virtual void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) = 0;
};

}  // namespace tessor
