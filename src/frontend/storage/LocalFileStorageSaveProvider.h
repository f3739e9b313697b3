#pragma once
#include <filesystem>

#include "frontend/storage/IFileSaveProvider.h"

namespace tessor {

// Projects in a folder on the device: each is a file, with its preview beside it. All is done inside the calls.
class LocalFileStorageSaveProvider final : public IFileSaveProvider {
 public:
  explicit LocalFileStorageSaveProvider(std::filesystem::path dataDirectory);  // made if there is none

  void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) override;
  void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                const Done& onDone) override;
  void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) override;
  void DeleteFile(const std::string& name, const Done& onDone) override;
  bool FileExists(const std::string& name) const override;
  void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) override;

 private:
  std::filesystem::path PathOf(const std::string& name, const char* ending) const;

  const std::filesystem::path _dataDirectory;
};

}  // namespace tessor
