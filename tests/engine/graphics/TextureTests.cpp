/*
 * Sends small pictures built in memory through encoders, decoders, scaling and SVG drawing, and
 * reads pixels back from the result. The first row in a texture's memory is the bottom of the
 * picture, so indices that look like the top are the lowest rows. Pixels that went through PNG are
 * compared exactly, while those from a JPEG, which loses detail, only have to pass a threshold
 * well away from colour borders. Unusable input to the decoders has to give an empty reference,
 * whereas a bad size or an empty SVG has to throw.
 */
#include "engine/graphics/Texture.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include "Picture.h"
#include "engine/graphics/Surface.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr Pixel RedPixel{255, 0, 0, 255}, BluePixel{0, 0, 255, 255}, Half{0, 255, 0, 128}, Clear{0, 0, 0, 0};

Texture Filled(int width, int height, Pixel pixel) {
  Texture texture(width, height);
  std::ranges::fill(texture.Edit(), pixel);
  return texture;
}

Bytes EncodeJpeg(const Texture& texture) {
  Bytes content(100'000);
  SDL_RWops* file = SDL_RWFromMem(content.data(), int(content.size()));
  // The 0 keeps the stream open after saving, because its position is still needed: it is the
  // number of bytes written, to which the roomy buffer is then cut.
  EXPECT_EQ(IMG_SaveJPG_RW(ToSurface(texture).get(), file, 0, 95), 0);
  content.resize(SDL_RWtell(file));
  SDL_RWclose(file);
  return content;
}

TEST(Texture, ComesBackFromItsPng) {
  Texture texture(3, 2);
  std::ranges::copy(std::array{RedPixel, Half, BluePixel, BluePixel, Clear, RedPixel}, texture.Edit().begin());
  const Ref<Texture> same = Texture::Decode(texture.EncodePng());
  ASSERT_TRUE(same);
  EXPECT_EQ(same->Width(), 3);
  EXPECT_TRUE(std::ranges::equal(same->Pixels(), texture.Pixels()));

  // Without alpha the colour stays as it is and the pixel becomes opaque: the half transparent
  // green of alpha 128 comes back with 255.
  const Ref<Texture> opaque = Texture::Decode(texture.EncodePng(false));
  EXPECT_EQ(opaque->Pixels()[1], (Pixel{0, 255, 0, 255}));
}

TEST(Texture, HasTheTopRowOfAFileAsItsLast) {
  Texture texture(16, 32);
  // The first 256 pixels are rows 0 to 15, the lower half. A surface starts with its top row, so
  // its first pixel is blue.
  std::ranges::fill(texture.Edit().first(16 * 16), RedPixel);
  std::ranges::fill(texture.Edit().last(16 * 16), BluePixel);
  const Surface surface = ToSurface(texture);
  EXPECT_EQ(*static_cast<Pixel*>(surface->pixels), BluePixel);

  const Ref<Texture> jpeg = Texture::Decode(EncodeJpeg(texture));
  ASSERT_TRUE(jpeg);
  EXPECT_EQ(jpeg->Height(), 32);
  // Rows 4 and 28 are both 12 rows from the colour border at row 16, out of reach of the blur that
  // JPEG leaves there.
  EXPECT_GT(jpeg->At(4, 4).X, 0.9f);
  EXPECT_GT(jpeg->At(4, 28).Z, 0.9f);
}

// The JPEG with an EXIF segment whose second entry is the orientation.
Bytes WithOrientation(Bytes jpeg, std::uint8_t orientation, bool bigEndian) {
  // The length 42 counts its own two bytes, 6 of the Exif name, 8 of the header, 2 of the entry
  // count and two entries of 12. It is big-endian in both variants, as it belongs to the JPEG and
  // not to the EXIF data.
  Bytes segment = {0xFF, 0xE1, 0, 42, 'E', 'x', 'i', 'f', 0, 0};
  segment.insert(segment.end(), 2, bigEndian ? 'M' : 'I');
  const auto add = [&](unsigned value, int size) {
    // For 0x0112 in two bytes, big-endian order shifts by 8 and then 0, giving 01 12; the other
    // order gives 12 01.
    for (int i = 0; i < size; ++i) segment.push_back(std::uint8_t(value >> 8 * (bigEndian ? size - 1 - i : i)));
  };
  add(42, 2);
  add(8, 4);
  add(2, 2);
  for (const auto& [tag, value] : {std::pair(0x0100u, 3u), std::pair(0x0112u, unsigned(orientation))}) {
    add(tag, 2);
    add(3, 2);
    add(1, 4);
    // A two-byte value fills the first half of its four-byte field in either byte order, so the
    // zeros follow it.
    add(value, 2);
    add(0, 2);
  }
  // The segment goes behind the two bytes that start a JPEG.
  jpeg.insert(jpeg.begin() + 2, segment.begin(), segment.end());
  return jpeg;
}

TEST(Texture, StandsUprightHoweverTheCameraWasHeld) {
  Texture stored = Filled(64, 32, BluePixel);
  for (int y = 16; y < 32; ++y) std::ranges::fill(stored.Edit().subspan(y * 64, 32), RedPixel);  // the top left quarter
  const Bytes jpeg = EncodeJpeg(stored);

  // Orientations 5 to 8 swap the sides, so the width becomes 32. With 6, for example, the stored
  // top left corner ends up at the top right. 0 and 9 lie outside the valid range and leave the
  // picture as stored.
  const struct {
    std::uint8_t Orientation;
    int Width;
    bool RedIsRight, RedIsTop;
  } cases[] = {{1, 64, false, true}, {2, 64, true, true}, {3, 64, true, false}, {4, 64, false, false},
               {5, 32, false, true}, {6, 32, true, true}, {7, 32, true, false}, {8, 32, false, false},
               {0, 64, false, true}, {9, 64, false, true}};
  for (const auto& c : cases) {
    for (const bool bigEndian : {false, true}) {
      SCOPED_TRACE(int(c.Orientation));
      const Ref<Texture> photo = Texture::Decode(WithOrientation(jpeg, c.Orientation, bigEndian));
      ASSERT_TRUE(photo);
      EXPECT_EQ(photo->Width(), c.Width);
      EXPECT_GT(photo->At(c.RedIsRight ? photo->Width() - 4 : 4, c.RedIsTop ? photo->Height() - 4 : 4).X, 0.9f);
    }
  }

  Bytes damaged = WithOrientation(jpeg, 6, true);
  // Two bytes of JPEG start, 10 of segment head and 4 of byte order and mark come before index 16.
  // In big-endian order this is the offset's highest byte, so it points far outside the data. The
  // picture must still load, unturned: 64 wide, not 32.
  damaged[16] = 0xFF;  // a byte of the EXIF directory's offset
  EXPECT_EQ(Texture::Decode(damaged)->Width(), 64);
}

TEST(Texture, ShrinksPanoramas) {
  const Bytes panorama = Filled(9000, 90, RedPixel).EncodePng();
  // Scaling 9000 to 100 takes the height from 90 to exactly 1, so the picture keeps a row.
  const Ref<Texture> shrunk = Texture::DecodePhoto(panorama, 100);
  ASSERT_TRUE(shrunk);
  EXPECT_EQ(shrunk->Width(), 100);
  EXPECT_EQ(shrunk->Height(), 1);
  EXPECT_EQ(shrunk->Pixels()[50], RedPixel);
}

TEST(Texture, RefusesWhatIsNoUsablePicture) {
  const Bytes png = Filled(40, 20, RedPixel).EncodePng(), jpeg = EncodeJpeg(Filled(40, 20, RedPixel));
  // The limit is inclusive: a side of 40 passes with 40 and fails with 39.
  EXPECT_TRUE(Texture::Decode(png, 40));
  EXPECT_FALSE(Texture::Decode(png, 39));
  EXPECT_TRUE(Texture::Decode(jpeg, 40));
  EXPECT_FALSE(Texture::Decode(jpeg, 39));

  Bytes huge = png;
  for (const std::uint8_t highByteOfWidth : {0x7F, 0xFF}) {
    // In a PNG the width starts after 8 bytes of signature and 8 of chunk head. The width of 40
    // becomes 0x7F000028, which still fits a signed 32-bit number, and then 0xFF000028, which does
    // not.
    huge[16] = highByteOfWidth;
    EXPECT_FALSE(Texture::Decode(huge));
    EXPECT_FALSE(Texture::DecodePhoto(huge, 100));
  }

  const std::string text = "<html>404</html>";
  EXPECT_FALSE(Texture::Decode(Bytes(text.begin(), text.end())));
  // These cuts fall before the signature, inside the first chunk's length, behind the height, in
  // the second chunk's head and halfway through the file.
  for (const std::size_t size : {0u, 10u, 24u, 40u, unsigned(png.size() / 2)}) {
    EXPECT_FALSE(Texture::Decode(std::span(png).first(size))) << size;
  }
  for (std::size_t size = 0; size < jpeg.size() / 2; ++size) {
    EXPECT_FALSE(Texture::Decode(std::span(jpeg).first(size))) << size;
  }
}

TEST(Texture, ReadsBeyondItsEdge) {
  Texture texture(2, 1);
  texture.Edit()[0] = RedPixel;
  texture.Edit()[1] = BluePixel;
  // Without Repeat, coordinates are clamped: x -1 reads column 0 and x 7 reads column 1. With
  // Repeat they wrap, so -1 reads column 1, 4 reads column 0 and any y reads the single row.
  EXPECT_EQ(texture.At(-1, 5), Float4(1, 0, 0, 1));
  EXPECT_EQ(texture.At(7, 0), Float4(0, 0, 1, 1));
  texture.Wrap = TextureWrap::Repeat;
  EXPECT_EQ(texture.At(-1, 5), Float4(0, 0, 1, 1));
  EXPECT_EQ(texture.At(4, -3), Float4(1, 0, 0, 1));
  EXPECT_THROW(Texture(0, 5), ArgumentOutOfRangeError);
}

TEST(Texture, ResamplesSmoothly) {
  Texture stripes(64, 8);
  for (int i = 0; i < 64 * 8; ++i) stripes.Edit()[i] = i % 2 ? Pixel{255, 255, 255, 255} : Pixel{0, 0, 0, 255};
  stripes.Wrap = TextureWrap::Repeat;
  // Each new pixel covers eight columns, four black and four white, so the mean is 127.5. Picking
  // single columns would give black or white instead.
  const Ref<Texture> grey = stripes.Resized(8, 8);
  for (const Pixel& pixel : grey->Pixels()) EXPECT_NEAR(pixel.R, 128, 1) << "fine stripes become grey";

  Texture edge = Filled(64, 64, Clear);
  for (int i = 0; i < 64 * 64; ++i) {
    // A new column covers about 9.1 old ones, so the border at 30 falls inside the fourth and
    // mixes clear with red pixels there.
    if (i % 64 >= 30) edge.Edit()[i] = RedPixel;
  }
  const Ref<Texture> smallEdge = edge.Resized(7, 9);
  for (const Pixel& pixel : smallEdge->Pixels()) {
    EXPECT_TRUE(pixel.A == 0 || pixel.R == 255) << "clear pixels don't darken the edge";
  }

  const Ref<Texture> larger = Filled(3, 3, Half).Resized(10, 5);
  for (const Pixel& pixel : larger->Pixels()) EXPECT_EQ(pixel, Half);
}

TEST(Texture, DrawsSvgAtAnySize) {
  const std::string text = R"(<svg xmlns="http://www.w3.org/2000/svg" width="24" height="12" viewBox="0 0 24 12">
    <rect width="24" height="6" fill="#00f"/><circle cx="6" cy="9" r="3" fill="#f00"/></svg>)";
  const Bytes svg(text.begin(), text.end());
  for (const int side : {5, 24, 49, 333}) {
    const Ref<Texture> drawing = Texture::DrawSvg(svg, side);
    EXPECT_EQ(drawing->Width(), side);
    // Half of an odd side is rounded up: 5 gives 3 and 333 gives 167.
    EXPECT_EQ(drawing->Height(), (side + 1) / 2);
    // The rectangle covers the upper half and so the last row; the lower right corner lies outside
    // the circle and stays clear.
    EXPECT_EQ(drawing->At(0, drawing->Height() - 1), Float4(0, 0, 1, 1));
    EXPECT_EQ(drawing->At(side - 1, 0).W, 0);
  }
  ExpectPicture("drawing.png", *Texture::DrawSvg(svg, 96));
  EXPECT_THROW(Texture::DrawSvg({}, 24), FormatError);
}

}  // namespace
}  // namespace tessor::engine
