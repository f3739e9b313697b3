#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "utility/Stream.h"

struct zip;

namespace tessor {

// A ZIP archive in memory, whose entries are unpacked when they are read. What is damaged raises a FormatError.
class ZipArchive {
 public:
  explicit ZipArchive(Bytes archive);

  std::vector<std::string> Names() const;                              // in the archive's order
  std::optional<std::uint64_t> SizeOf(const std::string& name) const;  // unpacked; nullopt if there is no such entry
  Bytes Read(const std::string& name) const;

  // Stored is for pictures, which are compressed already: deflating them takes time and saves nothing.
  enum class Packing { Deflated, Stored };
  struct Entry {
    std::string Name;
    Bytes Data;
    ZipArchive::Packing Packing = Packing::Deflated;
  };
  static Bytes Pack(const std::vector<Entry>& entries);

 private:
  struct Closer {
    void operator()(zip* archive) const;
  };
  Bytes _content;
  std::unique_ptr<zip, Closer> _archive;
};

}  // namespace tessor
