#pragma once
#include <filesystem>

#include "model/services/Storage.h"

namespace tessor {

// Stores the planner's files: temporary ones in the cache folder, persistent ones in the data folder.
class StorageProvider final : public IStorageProvider {
 public:
  // Deletes all temporary files. Call it only while no other planner runs, since that one may still use its own.
  static void RemoveLeftovers();
  // A path for a temporary file that no other file has. Its folder exists.
  static std::filesystem::path NewTemporaryPath();

  bool IsPersistentStorageAvailable() const override { return true; }
  Ref<IStorageFile> StoreFile(const std::string& fileName, std::span<const std::uint8_t> data) override;
  Ref<IStorageFile> StoreTemporaryFile(std::span<const std::uint8_t> data) override;
  Ref<IStorageFile> CreateTemporaryFile() override;

  // Not used by the planner:
  // Raises an IoError unless `stream` is positioned at its start.
  Ref<IStorageFile> StoreFile(const std::string& fileName, Stream& stream);
  Ref<IStorageFile> StoreTemporaryFile(Stream& stream);  // stores the stream from its current position on
};

}  // namespace tessor
