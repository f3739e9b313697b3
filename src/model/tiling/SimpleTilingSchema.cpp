/*
 * Lays one tile type on a regular grid, straight or staggered, and stores that laying as JSON. The
 * base class supplies the grid, from which both the pattern and the joints are derived.
 */
#include "model/tiling/SimpleTilingSchema.h"

#include <nlohmann/json.hpp>

#include "model/tiling/TileExtensions.h"
#include "utility/Errors.h"

namespace tessor {

Ref<ITilingSchema> SimpleTilingSchema::Clone() const {
  // Angle and banding aren't constructor arguments, so they are set afterwards; without the
  // banding a staggered clone could be laid differently.
  const auto clone = New<SimpleTilingSchema>(Tiles()[0], InsideDistance(), OutsideDistance());
  clone->SetAngle(Angle());
  clone->SetBanding(Banding());
  return clone;
}

TilePattern SimpleTilingSchema::Pattern() const {
  const JointGrid::Grid grid = Grid();
  const Float2 size = TileSize().ToMM();
  TilePattern pattern{{size.X, size.Y}, Angle(), {grid.Pitch.X, 0}, {0, grid.Pitch.Y}, {{}}, InsideDistance().ToMM()};
  // Each row is shifted by a fraction of the pitch: 300 mm with a banding of 3 shifts by 100 mm,
  // so the fourth row lines up with the first. Staggered columns do the same along Y.
  if (grid.Staggered == JointGrid::Stagger::Rows) pattern.Step2.X = grid.Pitch.X / grid.Banding;
  if (grid.Staggered == JointGrid::Stagger::Columns) pattern.Step1.Y = grid.Pitch.Y / grid.Banding;
  return pattern;
}

std::vector<LineSegment> SimpleTilingSchema::GetJoints(const TilingPlace& place) const {
  return JointGrid::GetJoints(Grid(), Pattern(), place);
}

std::string SimpleTilingSchema::SerializeSchema() const {
  if (Tiles().size() > 1) throw NotImplementedError("Deserialization will fail for multiple tiles on simple schema!");
  Json object;
  object["schemaType"] = "SimpleTilingSchema";
  TileExtensions::WriteMeasures(object, *this);
  object["Tiles"] = Json::array({TileExtensions::SerializeTile(*Tiles()[0])});
  return WriteJson(object);
}

Ref<SimpleTilingSchema> SimpleTilingSchema::DeserializeFromJSONString(std::string_view inputData) {
  const Json object = ParseJson(inputData);
  // The distances are placeholders that ReadMeasures overwrites.
  const auto schema = New<SimpleTilingSchema>(TileExtensions::ReadTileOfSchema(object), Distance(), Distance());
  TileExtensions::ReadMeasures(object, *schema);
  return schema;
}

}  // namespace tessor
