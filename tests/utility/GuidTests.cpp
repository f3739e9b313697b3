/*
 * Checks how GUIDs are read from text, written back and converted to their 16-byte form. Output is
 * in lower case with hyphens, whichever accepted form was read.
 */
#include "utility/Guid.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

const std::string GuidText = "00112233-4455-6677-8899-aabbccddeeff";

TEST(Guid, ReadsEveryUsualText) {
  Guid guid = Guid::Parse(GuidText);
  EXPECT_EQ(guid.ToString(), GuidText);
  for (auto text : {"{00112233-4455-6677-8899-AABBCCDDEEFF}", "(00112233-4455-6677-8899-aabbccddeeff)",
                    "00112233445566778899AaBbCcDdEeFf", " 00112233-4455-6677-8899-aabbccddeeff\n"})
    EXPECT_EQ(Guid::TryParse(text), guid) << text;
  // Brackets must come in pairs and hyphens must stand in their usual places, even if the number
  // of digits is right.
  for (auto text : {"", "{", "{}", "00112233-4455-6677-8899-aabbccddeef", "00112233-4455-6677-8899-aabbccddeefg",
                    "001122334-455-6677-8899-aabbccddeeff", "{00112233-4455-6677-8899-aabbccddeeff"})
    EXPECT_EQ(Guid::TryParse(text), std::nullopt) << text;
  EXPECT_THROW(Guid::Parse("none"), FormatError);
}

// The first three fields have their bytes reversed, so 00112233 becomes 33 22 11 00. The last
// eight bytes keep the order of the text.
TEST(Guid, TheBinaryFormHasLittleEndianFields) {
  Guid guid = Guid::Parse(GuidText);
  Guid::Binary binary = {0x33, 0x22, 0x11, 0x00, 0x55, 0x44, 0x77, 0x66,
                         0x88, 0x99, 0xaa, 0xbb, 0xcc, 0xdd, 0xee, 0xff};
  EXPECT_EQ(guid.ToBinary(), binary);
  EXPECT_EQ(Guid::FromBinary(binary), guid);
}

TEST(Guid, NewOnesDiffer) { EXPECT_NE(Guid::New(), Guid::New()); }

}  // namespace
}  // namespace tessor
