#pragma once
#include "model/services/Storage.h"

namespace tessor {

// The planner's files: temporary ones in a folder of the cache, others in one of the program's data.
class StorageProvider final : public IStorageProvider {
 public:
  // Temporary files that an earlier run left behind. Another copy of the program may still use its own.
  static void RemoveLeftovers();

  bool IsPersistentStorageAvailable() const override { return true; }
  Ref<IStorageFile> StoreFile(const std::string& fileName, std::span<const std::uint8_t> data) override;
  Ref<IStorageFile> StoreTemporaryFile(std::span<const std::uint8_t> data) override;
  Ref<IStorageFile> CreateTemporaryFile() override;

  Ref<IStorageFile> StoreFile(const std::string& fileName, Stream& stream);  // an IoError unless it stands at its start
  Ref<IStorageFile> StoreTemporaryFile(Stream& stream);                      // from where it stands
};

}  // namespace tessor
