/*
 * Turns the bytes of catalogue entries and replies into pictures, geometry, muraling data, series
 * and materials. The readers return a finished object or throw, and Answer in the header catches
 * the exception and hands it to Fail, so they need no error callback. Pictures share Decode and
 * differ in wrap mode and unscrambling; materials share Convert and differ in the texture
 * descriptors they get.
 */
#include "frontend/catalogue/CatalogueRequest.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/ProtocolMaterial.pb.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/SeriesCollection.pb.h"
#include "files/Encryption.h"
#include "frontend/drawing/CoreTexture.h"
#include "geometry/RenderGeometry.h"
#include "model/settings/Settings.h"

namespace tessor::CatalogueRequest {
namespace {

Ref<ITexture> Decode(std::span<const std::uint8_t> file, engine::TextureWrap wrap) {
  const Ref<engine::Texture> picture = engine::Texture::Decode(file);
  // Turns a null picture into an exception, so that the request ends in `onError` instead of
  // passing null to `onDone`.
  if (!picture) throw FormatError("The catalogue's picture can't be read.");
  picture->Wrap = wrap;
  return New<CoreTexture>(picture, true);
}

// The callers' `describe` refers to their parameters by reference, so it must not be kept beyond
// this call. The material is completed while it can still be changed and is handed out as const.
Ref<const Material> Convert(const ProtocolMaterial& message, const ProtobufHelper::CreateDescriptor& describe) {
  const Ref<Material> material = ProtobufHelper::ConvertToMaterial(message);
  ProtobufHelper::AddTextureDescriptors(message, *material, describe);
  return material;
}

}  // namespace

void Fail(const Failed& onError, const std::exception& error, const Origin& origin) {
  // The error callback is optional; without one the failure is dropped here.
  if (onError) onError(DataRetrievalException(0, error.what(), origin.Caller, origin.Address));
}

ICatalogService::ChildNodes ReadSeries(std::span<const std::uint8_t> message) {
  ICatalogService::ChildNodes nodes;
  const auto collection = ParseMessage<webprotocol::SeriesCollection>(message);
  for (const auto& series : collection.series()) nodes.push_back(ProtobufExtensions::ToSidebrowserSeriesItem(series));
  return nodes;
}

Ref<ITexture> DecodePicture(std::span<const std::uint8_t> file) { return Decode(file, engine::TextureWrap::Clamp); }

Ref<ITexture> DecodeRepeatingPicture(std::span<const std::uint8_t> file) {
  return Decode(file, engine::TextureWrap::Repeat);
}

Ref<ITexture> DecodeTexture(std::span<const std::uint8_t> scrambledFile) {
  // Decrypt changes the bytes in place, but the span is read-only, so it works on a copy. This has
  // to happen before decoding, which expects an ordinary picture file.
  Bytes file(scrambledFile.begin(), scrambledFile.end());
  ImageEncryption::Decrypt(file, Settings::ImageExchangeTable);
  return DecodeRepeatingPicture(file);
}

Ref<const IGeometry> ReadGeometry(std::span<const std::uint8_t> message) {
  return ProtobufExtensions::ToGeometry(ParseMessage<webprotocol::SaniGeometryGroup>(message), 1);
}

SaniMuralingData ReadMuralingData(std::span<const std::uint8_t> message) {
  return ProtobufExtensions::ToMuralingData(ParseMessage<webprotocol::SaniMuralingData>(message));
}

Ref<const Material> ToMaterial(const ProtocolMaterial& message, const TileMaterialDataParameters& tile) {
  return Convert(message, [&](const std::string& path) {
    return New<TileTextureDescriptor>(tile.Manufacturer, tile.ObjectId, path);
  });
}

Ref<const Material> ReadLibraryMaterial(std::span<const std::uint8_t> message, const std::string& manufacturerId) {
  // A library material has no object id, so its textures are identified by manufacturer and path
  // alone.
  return Convert(ParseMessage<ProtocolMaterial>(message),
                 [&](const std::string& path) { return New<MaterialLibraryTextureDescriptor>(manufacturerId, path); });
}

}  // namespace tessor::CatalogueRequest
