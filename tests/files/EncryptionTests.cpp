/*
 * Checks the three kinds of protection: a block cipher for saved files, an exchange of bytes for
 * images and a signature for messages. Known results pin down the exact output, round trips show
 * that it can be undone, and unfit input has to raise the right error.
 */
#include "files/Encryption.h"
#include "files/ToBytes.h"

#include <gtest/gtest.h>

#include <numeric>

#include "utility/Errors.h"

namespace tessor {
namespace {

const SaveEncryption Cipher("0123456789abcdefghijklmnopqrstuv", "ABCDEFGHIJKLMNOP");

TEST(SaveEncryption, GivesWhatOpensslGives) {
  // printf 'rooms' | openssl enc -aes-256-cbc -K $(printf KEY | xxd -p -c 99) -iv $(printf VECTOR | xxd -p)
  EXPECT_EQ(Cipher.Encrypt(ToBytes("rooms")),
            (Bytes{0xc2, 0x7b, 0xac, 0xc4, 0x15, 0x45, 0xea, 0x58, 0x25, 0x8c, 0x8e, 0x4e, 0xd3, 0xfd, 0xe1, 0x1c}));
  for (std::size_t size : {0, 1, 15, 16, 17, 100000}) {
    Bytes plain(size);
    std::iota(plain.begin(), plain.end(), 0);
    const Bytes enciphered = Cipher.Encrypt(plain);
    // Padding always adds 1 to 16 bytes: 15 become 16, but 16 become 32, and even an empty input
    // gives a full block.
    EXPECT_EQ(enciphered.size(), size / 16 * 16 + 16);
    EXPECT_EQ(Cipher.Decrypt(enciphered), plain);
  }
}

TEST(SaveEncryption, RefusesWhatIsNotEnciphered) {
  // 40 bytes become 48. Of these, 47 are no whole number of blocks, and 32 are, but lack the block
  // with the padding: they end in a zero, which is no valid padding length.
  const Bytes enciphered = Cipher.Encrypt(Bytes(40));
  EXPECT_THROW(Cipher.Decrypt(std::span(enciphered).first(47)), FormatError);
  EXPECT_THROW(Cipher.Decrypt(std::span(enciphered).first(32)), FormatError);
  EXPECT_THROW(Cipher.Decrypt({}), FormatError);
  EXPECT_THROW(SaveEncryption("short", "ABCDEFGHIJKLMNOP"), ArgumentError);
}

TEST(ImageEncryption, ExchangesBytesInPlace) {
  // Has a repeated entry and one far beyond the 20 bytes, both of which must be coped with.
  const ImageEncryption::Key key = {3, 0, 7, 2, 2, 11, 5, 1, 9, 400};
  Bytes image(20);
  std::iota(image.begin(), image.end(), 0);
  const Bytes original = image;
  ImageEncryption::Encrypt(image, key);
  EXPECT_EQ(image, (Bytes{14, 12, 18, 10, 9, 4, 8, 15, 17, 6, 19, 13, 1, 5, 11, 16, 2, 7, 0, 3}));
  ImageEncryption::Decrypt(image, key);
  EXPECT_EQ(image, original);

  Bytes small(11, 1);
  // One byte differs from the rest, so moving it would show. When the key does not suit the
  // length, the buffer has to come out unchanged.
  small[0] = 0;
  const Bytes before = small;
  EXPECT_THROW(ImageEncryption::Decrypt(small, key), IndexOutOfRangeError);
  EXPECT_EQ(small, before);
  Bytes single = {7};
  ImageEncryption::Decrypt(single, key);
  EXPECT_EQ(single, Bytes{7});
}

TEST(EmailEncryption, SignsAsPublishedExamplesDo) {
  const Bytes message = ToBytes("what do ya want for nothing?");
  const std::string signature = "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843";
  EXPECT_EQ(EmailEncryption::CreateSignature(message, "Jefe"), signature);
  EXPECT_TRUE(EmailEncryption::ValidateMessage(signature, message, "Jefe"));
  EXPECT_FALSE(EmailEncryption::ValidateMessage(signature, message, "jefe"));
  // The signature is compared as text, so the same digits in capitals do not count.
  EXPECT_FALSE(EmailEncryption::ValidateMessage("5BDCC" + signature.substr(5), message, "Jefe"));
  EXPECT_THROW(EmailEncryption::CreateSignature(message, ""), ArgumentError);
}

}  // namespace
}  // namespace tessor
