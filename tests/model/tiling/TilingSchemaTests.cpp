/*
 * Checks what a tiling schema keeps and answers apart from its starting points: its JSON form, the
 * comparison of tiles, cloning, the shift of its joints and the outline of a module. Stored
 * schemas are judged twice, by writing them out again and by laying the same region with both. The
 * serialized text also serves to compare a clone with its source.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "model/tiling/TileExtensions.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// The schema type is a parameter because the reading function is a static member of each type.
// Equal text alone would miss a value that is never written, so the laid pieces are compared too.
template <class Schema>
void ExpectSameAfterReading(const Schema& schema) {
  const auto read = Schema::DeserializeFromJSONString(schema.SerializeSchema());
  EXPECT_EQ(read->SerializeSchema(), schema.SerializeSchema());
  const TestRegion region{Area(0, 0, 2000, 1500)};
  const auto pieces = region.Lay(*read), expected = region.Lay(const_cast<Schema&>(schema));
  // Has to stop the function on failure, since the loop below indexes both lists by the size of
  // the first.
  ASSERT_EQ(pieces->size(), expected->size());
  EXPECT_NEAR(SumAreas(*pieces), SumAreas(*expected), 1);
  for (size_t i = 0; i < pieces->size(); i++) EXPECT_EQ((*pieces)[i].TileVariantIndex, (*expected)[i].TileVariantIndex);
}

TEST(TilingSchema, IsStoredAsJson) {
  const auto schema = MakeSchema(300, 200.5f, 2, 5, 4);
  schema->SetRandomizationSeed(77);
  schema->SetBanding(3);
  schema->SetAngle(Angle::FromDegrees(45));
  const std::string text = schema->SerializeSchema();
  // Lengths are stored with their unit, and the angle in radians: 45 degrees becomes 0.7853982.
  EXPECT_TRUE(text.starts_with(R"({"schemaType":"SimpleTilingSchema","insideDistance":"2 mm","outsideDistance":"5 mm",)"
                               R"("angle":"0.7853982","randomizationSeed":77,"banding":3,"Tiles":[{"Metadata":{)"))
      << text;
  EXPECT_TRUE(text.ends_with(R"("width":"300 mm","height":"200.5 mm"}]})")) << text;
  ExpectSameAfterReading(*schema);
  ExpectSameAfterReading(*MakeHerringbone());
}

TEST(TilingSchema, IsReadFromWhatOldFilesHold) {
  Json object = ParseJson(MakeHerringbone()->SerializeSchema());
  // A banding of 0 is read as 1, and a schema without its module can still be read but lays no
  // tiles.
  object["banding"] = 0;
  object.erase("TileModule");
  const auto schema = ModuleTilingSchema::DeserializeFromJSONString(WriteJson(object));
  EXPECT_EQ(schema->Banding(), 1);
  EXPECT_TRUE(TestRegion{Area(0, 0, 2000, 1500)}.Lay(*schema)->empty());

  // A simple schema takes exactly one tile. More than one and none at all raise different errors.
  object["Tiles"].push_back(object["Tiles"][0]);
  EXPECT_THROW(SimpleTilingSchema::DeserializeFromJSONString(WriteJson(object)), InvalidOperationError);
  object["Tiles"] = Json::array();
  EXPECT_THROW(SimpleTilingSchema::DeserializeFromJSONString(WriteJson(object)), FormatError);
}

TEST(TilingSchema, TellsTheTilesOfMakersAndCataloguesApart) {
  // The width is off by 0.00002 mm, which still counts as the same tile.
  const auto schema = MakeSchema(304.80002f, 300);
  EXPECT_TRUE(schema->HasSameTiles({MakeTile(304.8f, 300)}));
  EXPECT_FALSE(schema->HasSameTiles({MakeTile(304.8f, 200)}));
  using Metadata = Tile::TileMetadata;
  // The unary plus turns each lambda into a plain function pointer. Without it, the lambdas would
  // have different types and could not form one list.
  for (void (*change)(Metadata&) :
       {+[](Metadata& tile) { tile.ObjectID = "43"; }, +[](Metadata& tile) { tile.BrandID = "another maker"; },
        +[](Metadata& tile) { tile.Price = "99"; }, +[](Metadata& tile) { tile.PriceUnit = PriceUnits::SqMeter; }}) {
    // Changes a copy, so that the schema's own tile stays as it is and just one field differs in
    // each round.
    const auto metadata = New<Metadata>(*schema->Tiles()[0]->Metadata);
    change(*metadata);
    EXPECT_FALSE(schema->HasSameTiles({New<Tile>(Tile{metadata, Distance::FromMM(304.8f), Distance::FromMM(300)})}));
  }
  EXPECT_FALSE(schema->HasSameTiles({MakeTile(300, 300), MakeTile(300, 300)}));
  EXPECT_THROW(schema->ReplaceTiles({}), IndexOutOfRangeError);
}

TEST(TilingSchema, IsClonedWithItsMeasures) {
  const auto schema = MakeSchema(300, 200, 2, 5);
  schema->SetBanding(2);
  schema->SetAngle(Angle::FromDegrees(30));
  const auto clone = As<SimpleTilingSchema>(schema->Clone());
  // The text contains the seed, so it is carried over by hand before the two are compared.
  clone->SetRandomizationSeed(schema->RandomizationSeed());
  EXPECT_EQ(clone->SerializeSchema(), schema->SerializeSchema());
}

// In a bond, every second column or row lies half a tile further.
TEST(TilingSchema, TellsHowFarItsJointsAreAfterAMove) {
  // Joints holds the distance to the nearest repeat of the pattern: 1400 - 2 * 600 = 200 and 400 -
  // 600 = -200. Tiles 300 wide also repeat after 600, because the column next to them is shifted.
  // So 180 stays 180 and 420 becomes -180; a period of 300 would give -120 and 120.
  struct {
    Float2 Tile;
    double Move, Joints;
  } const cases[]{{{600, 300}, 1400, 200}, {{600, 300}, 400, -200}, {{300, 600}, 180, 180}, {{300, 600}, 420, -180}};
  for (const auto& c : cases) {
    const Ref<SimpleTilingSchema> schema = MakeSchema(c.Tile.X, c.Tile.Y);
    schema->SetBanding(2);
    const Vector2D joints = schema->GetMoveOfJoints({}, {c.Move, 0});
    EXPECT_NEAR(joints.X, c.Joints, 0.01) << c.Tile.X << ", " << c.Move;
    EXPECT_NEAR(joints.Y, 0, 0.01) << c.Tile.X << ", " << c.Move;
  }
}

TEST(TileModule, HasTheOutlineOfItsElements) {
  TileModule module;
  module.Elements.resize(2);
  module.Elements[0].FullSize = {300, 100};
  module.Elements[0].Angle = Angle::FromDegrees(90);
  module.Elements[1].FullSize = {60, 20};
  // The magnet marks the element's far corner, so the shape starts at (0 - 60, 100 - 20) = (-60,
  // 80).
  module.Elements[1].ParentMagnets.push_back({{0, 100}, "1"});
  EXPECT_TRUE(module.Elements[0].TransformedSize().EpsilonEquals({100, 300}, 0.01f));
  EXPECT_EQ(module.Elements[1].GetShape(), Rectangle2D(-60, 80, 60, 20));
  // The elements do not overlap, so their areas of 300 * 100 and 60 * 20 simply add up.
  EXPECT_NEAR(module.GetShape().CalculateArea(), 30000 + 1200, 1);
}

}  // namespace
}  // namespace tessor
