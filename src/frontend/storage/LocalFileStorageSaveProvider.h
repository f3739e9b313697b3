#pragma once
#include <filesystem>

#include "frontend/storage/IFileSaveProvider.h"
#include "utility/Routine.h"

namespace tessor {

// Stores projects in a folder on the device, each as a file with its preview beside it. All calls are synchronous; only
// the previews of a long list are loaded in later frames.
class LocalFileStorageSaveProvider final : public IFileSaveProvider {
 public:
  // `starter` runs the routine that loads the previews; without it, listed projects have none.
  explicit LocalFileStorageSaveProvider(std::filesystem::path dataDirectory, StartRoutine starter = {});

  void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) override;
  void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                const Done& onDone) override;
  void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) override;
  void DeleteFile(const std::string& name, const Done& onDone) override;
  bool FileExists(const std::string& name) const override;
  ProjectPlace PlaceOf(const std::string& name) const override;
  bool IsReadOnly() const override;
  void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) override;

 private:
  std::filesystem::path PathOf(const std::string& name, const char* ending) const;

  const std::filesystem::path _dataDirectory;  // created when the first project is saved
  const StartRoutine _starter;
};

}  // namespace tessor
