#pragma once
#include <filesystem>
#include <functional>
#include <future>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Texture.h"
#include "model/text/Multilingual.h"
#include "utility/Stream.h"

class ProtocolFloat3;
class ProtocolFloat4;
class ProtocolStringContainer;

namespace google::protobuf {
class MessageLite;
}

namespace webprotocol {
class VendorCollection;
}

namespace tessor {

class Source;

// One run of the packer: its source and output folders, and the version that all its containers carry.
struct Job {
  std::filesystem::path Sources, Output;
  std::int64_t DatabaseVersion;

  std::vector<Source> ReadFolder(const std::string& name) const;  // the folder's JSON files, sorted by name
  void Write(const std::string& file, std::span<const std::uint8_t> content) const;
  void Write(const std::string& file, const google::protobuf::MessageLite& message) const;
};

// Collects the entries of a catalogue container and writes it. Each picture is drawn on a thread of its own.
class Container {
 public:
  using Picture = std::function<Ref<const engine::Texture>()>;

  void Add(std::string path, const google::protobuf::MessageLite& message);
  void Add(std::string path, std::string_view text);
  void AddPicture(std::string path, Picture draw);
  void AddTexture(std::string path, Picture draw);  // like AddPicture, but scrambled with ImageEncryption
  void Write(const Job& job, const std::string& file);

 private:
  std::vector<std::pair<std::string, std::future<Bytes>>> _entries;
};

// AddVendor and AddSeriesList write the entries that the containers of tiles, objects and grouts have in common.
void AddVendor(webprotocol::VendorCollection& vendors, const Source& maker);
void AddSeriesList(Container& container, const Source& maker, const std::string& folder = {});

void Set(ProtocolStringContainer* message, const MultilingualStringContainer& texts);
void Set(ProtocolFloat3* message, const Float3& value);
void Set(ProtocolFloat4* message, const Float3& colour);  // from 0 to 1, opaque

// Joins two texts with a blank, in each language that both have.
MultilingualStringContainer Join(const MultilingualStringContainer& first, const MultilingualStringContainer& second);

}  // namespace tessor
