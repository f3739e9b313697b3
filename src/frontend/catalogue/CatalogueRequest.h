#pragma once
#include <optional>
#include <span>
#include <string>

#include "catalogue/container/QPX.h"
#include "catalogue/resources/ResourceIdentifiers.h"
#include "model/catalogue/CatalogItems.h"
#include "model/catalogue/CatalogService.h"
#include "model/services/ITexture.h"

class ProtocolMaterial;

// Helpers with which the catalogue services answer: each request ends in exactly one of its two callbacks. An exception
// thrown by `onDone` propagates and is not passed to `onError`.
namespace tessor::CatalogueRequest {

using Failed = ICatalogService::Failed;

// The caller and the address of a request, for its error message.
struct Origin {
  const char* Caller;  // "class :: operation"
  std::string Address;
};

void Fail(const Failed& onError, const std::exception& error, const Origin& origin);

// Passes the result of `make` to `onDone`, or reports its exception to `onError`.
template <class T, class Make>
void Answer(const Origin& origin, Make make, const std::function<void(T)>& onDone, const Failed& onError) {
  std::optional<T> answer;
  try {
    answer = make();
  } catch (const std::exception& error) {
    return Fail(onError, error, origin);
  }
  onDone(std::move(*answer));
}

// Reads an entry of a container, converts its bytes and hands on the result.
template <class T, class Convert>
void Read(const QPX::Reader& container, const std::string& entry, Convert convert, std::function<void(T)> onDone,
          Failed onError) {
  const Origin origin{"QPX::Reader :: ReadBinaryFile", entry};
  const auto answer = [=](const Bytes& bytes) {
    Answer<T>(
        origin, [&]() -> T { return convert(bytes); }, onDone, onError);
  };
  container.ReadBinaryFile(entry, answer, [=](const std::exception& error) { Fail(onError, error, origin); });
}

ICatalogService::ChildNodes ReadSeries(std::span<const std::uint8_t> message);
using PictureDecoder = Ref<ITexture> (*)(std::span<const std::uint8_t> file);
Ref<ITexture> DecodePicture(std::span<const std::uint8_t> file);
Ref<ITexture> DecodeRepeatingPicture(std::span<const std::uint8_t> file);
Ref<ITexture> DecodeTexture(std::span<const std::uint8_t> scrambledFile);  // unscrambles the file; the texture repeats
Ref<const IGeometry> ReadGeometry(std::span<const std::uint8_t> message);
SaniMuralingData ReadMuralingData(std::span<const std::uint8_t> message);

// The ids in `tile`, or `manufacturerId`, go into the material's texture descriptors, so that the textures can be
// fetched.
Ref<const Material> ToMaterial(const ProtocolMaterial& message, const TileMaterialDataParameters& tile);
Ref<const Material> ReadLibraryMaterial(std::span<const std::uint8_t> message, const std::string& manufacturerId);

}  // namespace tessor::CatalogueRequest
