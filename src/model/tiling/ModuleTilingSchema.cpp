/*
 * Lays one tile type in the repeating arrangement of a module, and stores that arrangement as
 * JSON. The two vectors, the elements and the joint width of the module become a TilePattern, from
 * which the joints are worked out. Saving and loading mirror each other, so a key changed on one
 * side has to change on the other. Loading builds the schema from the module and the tile first
 * and then sets the measures on it.
 */
#include "model/tiling/ModuleTilingSchema.h"

#include <nlohmann/json.hpp>

#include "model/products/IndexedShape.h"
#include "model/tiling/TileExtensions.h"
#include "utility/Errors.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

// Elements are stored as numbered members instead of an array: index 0 gives "Element0". Writer
// and reader both build their keys here, so they can't drift apart.
std::string ElementKey(size_t index) { return "Element" + std::to_string(index); }

Json CreateTileModule(const TileModule& module) {
  Json object;
  object["ElementsCount"] = module.Elements.size();
  for (size_t i = 0; i < module.Elements.size(); i++) {
    const ModuleElement& element = module.Elements[i];
    // Indexing a missing key adds it, so `item` is the new member inside `object` and needs no
    // assignment afterwards.
    Json& item = object[ElementKey(i)];
    item["TileID"] = element.TileID;
    WriteAngle(item, "Angle", element.Angle);
    WriteFloat2(item, "Pos", element.Position);
  }
  WriteFloat2(object, "Vector1", module.Vector1);
  WriteFloat2(object, "Vector2", module.Vector2);
  // This is derived from the module's shape when saving; ReadTileModule doesn't read it back.
  object["TileShape"] = IndexedShape::FromShape(module.GetShape()).ToString();
  object["AutoVectors"] = module.AutoVectors;
  object["IsRectified"] = module.IsRectified;
  object["IsStripe"] = module.IsStripe;
  object["JointSize"] = module.JointSize;
  return object;
}

Ref<const TileModule> ReadTileModule(const Json& schema) {
  const auto module = New<TileModule>();
  // A schema stored without a module still loads, with a default-made one.
  if (!schema.contains("TileModule")) return module;
  const Json& object = Member(schema, "TileModule");
  module->Vector1 = ReadFloat2(object, "Vector1");
  module->Vector2 = ReadFloat2(object, "Vector2");
  // The count decides which keys are looked up: 2 reads "Element0" and "Element1", while 0 or less
  // leaves the module without elements.
  const int count = ReadInt(object, "ElementsCount");
  for (int i = 0; i < count; i++) {
    const Json& item = Member(object, ElementKey(size_t(i)));
    ModuleElement element;
    element.Angle = ReadAngle(item, "Angle");
    element.TileID = ReadString(item, "TileID");
    element.Position = ReadFloat2(item, "Pos");
    module->Elements.push_back(std::move(element));
  }
  module->AutoVectors = ReadBool(object, "AutoVectors");
  module->IsRectified = ReadBool(object, "IsRectified");
  module->IsStripe = ReadBool(object, "IsStripe");
  module->JointSize = ReadFloat(object, "JointSize");
  return module;
}

}  // namespace

Ref<ITilingSchema> ModuleTilingSchema::Clone() const {
  const auto clone = New<ModuleTilingSchema>(_module, Tiles()[0], InsideDistance(), OutsideDistance());
  // The constructor doesn't take the angle, so it has to be carried over by itself.
  clone->SetAngle(Angle());
  return clone;
}

TilePattern ModuleTilingSchema::Pattern() const {
  const auto toVector = [](Float2 v) { return Vector2D(v.X, v.Y); };
  // Half a pitch is taken off each element's position below: with a pitch of 300 by 200, an
  // element stored at (150, 100) comes to lie at (0, 0).
  const Point2D halfPitch = (Grid().Pitch / 2).GetPoint();
  TilePattern pattern{toVector(TileSize().ToMM()), Angle(), toVector(_module->Vector1),
                      toVector(_module->Vector2),  {},      _module->JointSize};
  for (const ModuleElement& element : _module->Elements)
    pattern.Elements.push_back({(Point2D(element.Position) - halfPitch).GetPoint(), element.Angle});
  return pattern;
}

std::vector<LineSegment> ModuleTilingSchema::GetJoints(const TilingPlace& place) const {
  return JointGrid::GetJointsOfEachTile(_module->JointSize, Pattern(), place);
}

std::string ModuleTilingSchema::SerializeSchema() const {
  // ReadTileOfSchema rejects more than one tile, so saving stops here instead of writing something
  // that can't be loaded again.
  if (Tiles().size() > 1) throw NotImplementedError("Deserialization will fail for multiple tiles on module schema!");
  Json object;
  object["schemaType"] = "ModuleTilingSchema";
  TileExtensions::WriteMeasures(object, *this);
  object["tileShape"] = _module->GetShape().ToString();
  object["TileModule"] = CreateTileModule(*_module);
  object["Tiles"] = Json::array({TileExtensions::SerializeTile(*Tiles()[0])});
  return WriteJson(object);
}

Ref<ModuleTilingSchema> ModuleTilingSchema::DeserializeFromJSONString(std::string_view inputData) {
  const Json object = ParseJson(inputData);
  // The two distances are placeholders until ReadMeasures replaces them with the stored ones. It
  // works through the schema's setters, so the schema has to exist first.
  const auto schema =
      New<ModuleTilingSchema>(ReadTileModule(object), TileExtensions::ReadTileOfSchema(object), Distance(), Distance());
  TileExtensions::ReadMeasures(object, *schema);
  return schema;
}

}  // namespace tessor
