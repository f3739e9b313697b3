/*
 * Checks that EncodeMessage and ParseMessage keep to the protobuf wire format and report bad input
 * as FormatError. The tests build messages in memory or write their bytes by hand, then compare
 * bytes, fields or errors. They share no state.
 */
#include "catalogue/protocol/Message.h"

#include <gtest/gtest.h>

#include "catalogue/protocol/ProtocolStringContainer.pb.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

TEST(Message, TextsAreAMapThatKeepsItsOrder) {
  ProtocolStringContainer texts;
  const auto add = [&](const char* language, const char* text) {
    auto& entry = *texts.add_strings();
    entry.set_key(language);
    entry.set_value(text);
  };
  add("English", "Tile");
  // 0x0F counts the entry's 15 bytes: 2 + 7 for the key and 2 + 4 for the text.
  const Bytes expected = {0x0A, 0x0F, 0x0A, 7, 'E', 'n', 'g', 'l', 'i', 's', 'h', 0x12, 4, 'T', 'i', 'l', 'e'};
  EXPECT_EQ(EncodeMessage(texts), expected);

  add("Deutsch", "Fliese");
  add("Cestina", "Dlazdice");
  const auto read = ParseMessage<ProtocolStringContainer>(EncodeMessage(texts));
  ASSERT_EQ(read.strings_size(), 3);
  EXPECT_EQ(read.strings(1).key(), "Deutsch");
  EXPECT_EQ(read.strings(2).value(), "Dlazdice");
}

webprotocol::SaniGeometryGroup LeafAtLevel(int level) {
  webprotocol::SaniGeometryGroup root;
  auto* node = &root;
  for (int i = 0; i < level; ++i) node = node->add_children();
  node->set_type(webprotocol::SaniGeometryGroup::GEOMETRY);
  node->mutable_geometrydata()->mutable_material()->mutable_diffusecolor()->set_x(255);
  return root;
}

TEST(Message, GeometryMayNestToTheLimitOnly) {
  // 97 levels of children, plus geometry data, material and colour, are 100 messages nested below
  // the root; 98 levels make 101 and fail.
  EXPECT_NO_THROW(ParseMessage<webprotocol::SaniGeometryGroup>(EncodeMessage(LeafAtLevel(97))));
  EXPECT_THROW(ParseMessage<webprotocol::SaniGeometryGroup>(EncodeMessage(LeafAtLevel(98))), FormatError);
}

TEST(Message, DamageIsAnErrorAndStaysSilent) {
  testing::internal::CaptureStderr();
  // The first input promises 15 bytes and brings one. In the second the lengths are right, so only
  // the key, the byte 0xFF, can fail.
  EXPECT_THROW(ParseMessage<ProtocolStringContainer>(Bytes{0x0A, 0x0F, 0x0A}), FormatError);
  EXPECT_THROW(ParseMessage<ProtocolStringContainer>(Bytes{0x0A, 3, 0x0A, 1, 0xFF}), FormatError);  // invalid UTF-8
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

}  // namespace
}  // namespace tessor
