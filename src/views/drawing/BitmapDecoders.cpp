/*
 * Keeps the registered decoders in one shared root object, which is itself a decoder and passes
 * each call on to them. Since probing moves the stream, the root rewinds it after every attempt,
 * and the order of registration decides which decoder wins.
 */
#include "views/drawing/BitmapDecoders.h"

#include <utility>

#include "utility/Errors.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

struct RootDecoderImpl : IBitmapDecoder {
  bool CanDecode(Stream& stream) override { return FindDecoder(stream) != nullptr; }

  Bitmap Decode(Stream& stream) override {
    if (IBitmapDecoder* decoder = FindDecoder(stream)) return decoder->Decode(stream);
    throw InvalidOperationError("Cannot decode.");
  }

  std::optional<Float2> TryGetImageSize(Stream& stream) override {
    const auto start = stream.Position();
    for (const auto& decoder : Decoders) {
      const std::optional<Float2> size = decoder->TryGetImageSize(stream);
      // Rewinding before the result is checked leaves the stream at its start on success too.
      stream.Seek(start);
      if (size) return size;
    }
    return {};
  }

  IBitmapDecoder* FindDecoder(Stream& stream) const {
    const auto start = stream.Position();
    for (const auto& decoder : Decoders) {
      const bool canDecode = decoder->CanDecode(stream);
      // The chosen decoder must begin where probing began, so this comes before the return.
      stream.Seek(start);
      if (canDecode) return decoder.get();
    }
    return nullptr;
  }

  std::vector<Ref<IBitmapDecoder>> Decoders;
};

RootDecoderImpl& GetRootDecoder() {
  // Created on first use, so `Register` can already be called while other static objects are being
  // initialised.
  static RootDecoderImpl root;
  return root;
}

}  // namespace

void BitmapDecoders::Register(Ref<IBitmapDecoder> decoder) { GetRootDecoder().Decoders.push_back(std::move(decoder)); }

IBitmapDecoder& BitmapDecoders::RootDecoder() {
  if (GetRootDecoder().Decoders.empty()) throw InvalidOperationError("No image decoders registered.");
  return GetRootDecoder();
}

}  // namespace tessor
