#include "frontend/catalogue/CatalogueRequest.h"

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SeriesCollection.pb.h"
#include "frontend/CoreTexture.h"

namespace tessor::CatalogueRequest {
namespace {

Ref<ITexture> Decode(std::span<const std::uint8_t> file, engine::TextureWrap wrap) {
  const Ref<engine::Texture> picture = engine::Texture::Decode(file);
  if (!picture) throw FormatError("The catalogue's picture can't be read.");
  picture->Wrap = wrap;
  return New<CoreTexture>(picture, true);
}

}  // namespace

void Fail(const Failed& onError, const std::exception& error, const std::string& address) {
  if (onError) onError(DataRetrievalException(0, error.what(), "Catalogue container", address));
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

}  // namespace tessor::CatalogueRequest
