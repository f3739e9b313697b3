/*
 * Registers two small decoders and checks that the root decoder asks them in the order of
 * registration and rewinds the stream for each attempt. The stream holds a single byte, so the
 * number of rows in the result tells which decoder did the work.
 */
#include "views/drawing/BitmapDecoders.h"

#include <gtest/gtest.h>

#include <array>

#include "utility/Errors.h"
#include "utility/Stream.h"

namespace tessor {
namespace {

// A decoder that accepts streams whose first byte is at most `Limit`, and gives a bitmap of `Limit` rows. It doesn't
// rewind the stream.
struct LimitDecoder : IBitmapDecoder {
  explicit LimitDecoder(int limit) : Limit(limit) {}
  bool CanDecode(Stream& stream) override {
    std::array<std::uint8_t, 1> first{};
    // Reading moves the stream past its only byte. A second attempt without a rewind reads
    // nothing, so the decoder refuses, and Decode gives zero rows.
    return stream.Read(first) == 1 && first[0] <= Limit;
  }
  Bitmap Decode(Stream& stream) override { return Bitmap(CanDecode(stream) ? Limit : 0); }
  std::optional<Float2> TryGetImageSize(Stream& stream) override {
    return CanDecode(stream) ? std::optional(Float2(1, float(Limit))) : std::nullopt;
  }
  const int Limit;
};

TEST(BitmapDecoders, LetTheFirstOneDecodeThatCan) {
  // This has to come before the first Register, because the registry is shared and the root
  // decoder throws only while it is empty.
  EXPECT_THROW(BitmapDecoders::RootDecoder(), InvalidOperationError);
  BitmapDecoders::Register(New<LimitDecoder>(2));
  BitmapDecoders::Register(New<LimitDecoder>(5));
  IBitmapDecoder& root = BitmapDecoders::RootDecoder();

  MemoryStream file;
  const auto startingWith = [&](std::uint8_t first) -> Stream& {
    file.WriteAt(0, std::array{first});
    file.Seek(0);
    return file;
  };
  // Both decoders accept 1, and two rows show that the first one registered wins. Only the second
  // accepts 4, and neither accepts 9.
  EXPECT_EQ(root.Decode(startingWith(1)).size(), 2u);
  EXPECT_EQ(root.Decode(startingWith(4)).size(), 5u);
  EXPECT_EQ(root.TryGetImageSize(startingWith(4)), Float2(1, 5));
  EXPECT_FALSE(root.CanDecode(startingWith(9)));
  EXPECT_FALSE(root.TryGetImageSize(startingWith(9)));
  EXPECT_THROW(root.Decode(startingWith(9)), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
