/*
 * Checks how values are written to JSON and read back. Numbers, lengths and angles are written as
 * strings in a fixed form, while reading also accepts older spellings and throws a FormatError
 * where a value makes no sense. ParseJson puts limits on depth and on the number of keys, and a
 * whole tile record must survive a round trip.
 */
#include "model/text/JsonValues.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "model/tiling/TileExtensions.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

using namespace JsonExtensions;

TEST(JsonValues, AreWrittenInAFixedForm) {
  Json object;
  WriteLength3(object, "size", Distance3::FromMM(1, 2.5f, 1234.567f));
  WriteFloat4(object, "color", {0.1f, 0.2f, 0.3f, 1});
  WriteAngle(object, "angle", Angle::FromDegrees(90));
  WriteText(object, "name", MultilingualStringContainer("Tile"));
  // Fields keep the order in which they were written. Lengths carry their unit, the angle is in
  // radians (90° are 1.570796), and the name is a JSON text of its own inside a string, hence the
  // escaped quotes.
  EXPECT_EQ(WriteJson(object), R"({"size":{"x":"1 mm","y":"2.5 mm","z":"1234.567 mm"},)"
                               R"("color":{"w":"1","x":"0.1","y":"0.2","z":"0.3"},)"
                               R"("angle":"1.570796","name":"[{\"l\":\"English\",\"v\":\"Tile\"}]"})");
  EXPECT_EQ(ReadLength3(object, "size"), Distance3::FromMM(1, 2.5f, 1234.567f));
  EXPECT_EQ(ReadFloat4(object, "color"), Float4(0.1f, 0.2f, 0.3f, 1));
  EXPECT_EQ(*ReadText(object, "name").GetValue("English"), "Tile");
}

TEST(JsonValues, AreReadFromWhatOldProjectsHold) {
  const Json object = ParseJson(
      R"({"bare":"15","number":15,"unit":"15 CM","metres":"15 m","gap":"15  mm","lost":"NaN mm","flag":"True",)"
      R"("whole":"2","none":null,"plain":"[Tile]","word":"wide"})");
  // Without a unit, both the string and the number mean centimetres, so all three give 150 mm.
  for (const char* key : {"bare", "number", "unit"}) EXPECT_EQ(ReadLength(object, key), Distance::FromCM(15)) << key;
  for (const char* key : {"metres", "gap", "none", "missing"})
    EXPECT_THROW(ReadLength(object, key), FormatError) << key;
  // A length that isn't a number becomes zero instead of an error.
  EXPECT_EQ(ReadLength(object, "lost"), Distance::Zero);
  EXPECT_EQ(ReadString(object, "number"), "15");
  EXPECT_EQ(ReadString(object, "none"), "");
  EXPECT_EQ(ReadInt(object, "whole"), 2);
  EXPECT_TRUE(ReadBool(object, "flag"));
  EXPECT_EQ(*ReadText(object, "plain").GetValue("English"), "[Tile]");
  EXPECT_THROW(ReadFloat(object, "word"), FormatError);
  EXPECT_THROW(ReadFloat2(object, "word"), FormatError);
}

TEST(JsonValues, ParseOnlyWhatAProjectCanHold) {
  const auto nested = [](int depth) { return std::string(depth, '[') + std::string(depth, ']'); };
  // The depth limit lies somewhere from 64 up to below 100.
  EXPECT_NO_THROW(ParseJson(nested(64)));
  for (const std::string& text : {nested(100), std::string(3000000, '['), std::string("{\"a\":"), std::string()})
    EXPECT_THROW(ParseJson(text), FormatError);
  const auto withKeys = [](int count) {
    std::string text = "{";
    for (int i = 0; i < count; i++) text += "\"" + std::to_string(i) + "\":0,";
    // Turns the last comma into the closing brace: two keys give {"0":0,"1":0}.
    text.back() = '}';
    return text;
  };
  EXPECT_NO_THROW(ParseJson(withKeys(500)));
  EXPECT_THROW(ParseJson(withKeys(20'000)), FormatError);
  // The first string is an escaped backslash, and the second starts with an escaped quote. If
  // either escape were misread, the 100 brackets would seem to stand outside a string and exceed
  // the depth limit.
  EXPECT_NO_THROW(ParseJson(R"(["\\", "\")" + std::string(100, '[') + R"("])")) << "brackets in a string nest nothing";
  // The byte E9 alone isn't valid UTF-8, so U+FFFD is written in its place instead of an error.
  EXPECT_EQ(WriteJson(Json("caf\xe9")), "\"caf\xEF\xBF\xBD\"");
}

TEST(JsonValues, KeepARecordOfATile) {
  Tile::TileMetadata tile;
  tile.ObjectID = "42";
  tile.Name.Add("German", "Fliese");
  tile.Name.Add("English", "Tile");
  tile.PriceUnit = PriceUnits::SqMeter;
  tile.FormatWidth = 30.5f;
  tile.TileVariantsCount = 3;
  tile.Surface = MultilingualStringContainer("matt");
  Json region;
  region["Metadata"] = TileExtensions::WriteTileMetadata(tile);
  const auto read = TileExtensions::ReadTileMetadata(region);
  // Compares the written forms, which covers all 21 fields at once.
  EXPECT_EQ(TileExtensions::WriteTileMetadata(*read), region["Metadata"]);
  EXPECT_EQ(*read->Name.GetValue("German"), "Fliese");
  EXPECT_EQ(read->FormatWidth, 30.5f);
  EXPECT_EQ(region["Metadata"].size(), 21u);

  // A number that stands for no unit must not pass through as one.
  region["Metadata"]["PriceUnit"] = "99";
  EXPECT_EQ(TileExtensions::ReadTileMetadata(region)->PriceUnit, PriceUnits::Undefined);
}

}  // namespace
}  // namespace tessor
