#pragma once
#include <filesystem>

#include "frontend/storage/IFileSaveProvider.h"
#include "utility/Routine.h"

namespace tessor {

// Projects in a folder on the device: each is a file, with its preview beside it. All is done inside the calls, but for
// the previews of a long list, which follow in later frames.
class LocalFileStorageSaveProvider final : public IFileSaveProvider {
 public:
  // Without a starter, lists have no previews.
  explicit LocalFileStorageSaveProvider(std::filesystem::path dataDirectory, StartRoutine starter = {});

  void GetAvailableFiles(const std::function<void(const std::vector<Ref<FileData>>&)>& onDone) override;
  void SaveFile(const std::string& name, const Stream& data, const Ref<engine::Texture>& preview,
                const Done& onDone) override;
  void OpenFile(const std::string& name, const std::function<void(const Ref<Stream>&)>& onDone) override;
  void DeleteFile(const std::string& name, const Done& onDone) override;
  bool FileExists(const std::string& name) const override;
  void RenameFile(const std::string& oldName, const std::string& newName, const Done& onDone) override;

 private:
  std::filesystem::path PathOf(const std::string& name, const char* ending) const;

  const std::filesystem::path _dataDirectory;  // made with the first project
  const StartRoutine _starter;
};

}  // namespace tessor
