#pragma once
#include <string>

#include "utility/Ref.h"
#include "utility/Stream.h"

namespace tessor {

// A stored file, open as long as this object lives. A temporary one is deleted with it.
struct IStorageFile {
  virtual ~IStorageFile() = default;
  virtual std::string FileName() const = 0;
  virtual Stream& GetStream() = 0;
  virtual Bytes GetBytes() const = 0;  // the whole content
  virtual std::uint64_t Length() const = 0;
};

// Where the planner keeps its files.
struct IStorageProvider {
  virtual ~IStorageProvider() = default;
  virtual bool IsPersistentStorageAvailable() const = 0;
  // Stores the data under fileName, replacing an existing file of that name.
  virtual Ref<IStorageFile> StoreFile(const std::string& fileName, std::span<const std::uint8_t> data) = 0;
  virtual Ref<IStorageFile> StoreTemporaryFile(std::span<const std::uint8_t> data) = 0;
  virtual Ref<IStorageFile> CreateTemporaryFile() = 0;
};

}  // namespace tessor
