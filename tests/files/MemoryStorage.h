/*
 * Implements the storage interfaces in memory alone: the provider hands out files whose bytes live
 * in one stream, so tests can open documents without a disk.
 */
#pragma once
#include "model/services/Storage.h"

namespace tessor {

// Files that are in memory only.
struct MemoryFile : IStorageFile {
  explicit MemoryFile(std::span<const std::uint8_t> data) : Content(Bytes(data.begin(), data.end())) {}
  std::string FileName() const override { return "file"; }
  Stream& GetStream() override { return Content; }
  // Gives a copy, so later writes to the stream do not change it.
  Bytes GetBytes() const override { return Content.Content; }
  std::uint64_t Length() const override { return Content.Length(); }
  MemoryStream Content;
};

struct MemoryStorage : IStorageProvider {
  bool IsPersistentStorageAvailable() const override { return true; }
  // The name is dropped, so storing twice under one name gives two separate files.
  Ref<IStorageFile> StoreFile(const std::string&, std::span<const std::uint8_t> data) override {
    return StoreTemporaryFile(data);
  }
  Ref<IStorageFile> StoreTemporaryFile(std::span<const std::uint8_t> data) override { return New<MemoryFile>(data); }
  Ref<IStorageFile> CreateTemporaryFile() override { return StoreTemporaryFile({}); }
};

}  // namespace tessor
