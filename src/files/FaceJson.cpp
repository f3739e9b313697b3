/*
 * Turns faces, their regions and catalogue objects into the JSON of project files and back. A face
 * is a background region with a list of further regions, and both kinds pass through WriteRegion
 * and ReadRegion, where the text in "type" decides which class is made. The field lists serve both
 * directions, so a record is read with the keys it was written with. Outlines are stored as text.
 * Some damage is replaced by a plain value, mostly with an entry in the DamageReport, while an
 * unknown type or a malformed list raises an error.
 */
#include "files/FaceJson.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/products/Grout.h"
#include "model/products/IndexedShape.h"
#include "model/products/SurfaceMaterial.h"
#include "model/services/OrvLogger.h"
#include "model/text/DamageReport.h"
#include "model/tiling/ModuleTilingSchema.h"
#include "model/tiling/SimpleTilingSchema.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

// These list the members of each catalogue record, in the order in which they are written, for both FieldWriter and
// FieldReader. The record is const when it is written.
constexpr auto SaniFields = [](auto& sani, const auto& field) {
  // The keys belong to the file format and can differ from the members: "GlobalID" holds
  // GlobalObjectID. With a renamed key, the values in existing projects would no longer be found.
  field("ObjectID", sani.ObjectID);
  field("GlobalID", sani.GlobalObjectID);
  field("Name", sani.Name);
  field("Description", sani.Description);
  field("BrandID", sani.BrandID);
  field("Brand", sani.ManufacturerName);
  field("OrderNumber", sani.OrderNumber);
  field("Series", sani.SeriesName);
  field("SeriesID", sani.SeriesID);
  field("TypeDescription", sani.TypeDescription);
  field("Price", sani.Price);
  field("Subcategory", sani.Subcategory);
};

constexpr auto GroutFields = [](auto& grout, const auto& field) {
  field("ObjectID", grout.ObjectID);
  field("Name", grout.Name);
  field("BrandID", grout.ManufacturerId);
  field("Brand", grout.ManufacturerName);
  field("OrderNumber", grout.OrderNumber);
};

constexpr auto MaterialFields = [](auto& material, const auto& field) {
  // "ObjectID" holds the MaterialID here, so that the three kinds of record share this key.
  field("ObjectID", material.MaterialID);
  field("Name", material.Name);
  field("BrandID", material.BrandID);
  field("Brand", material.ManufacturerName);
  field("OrderNumber", material.OrderNumber);
  field("Description", material.Description);
  field("TypeID", material.TypeID);
};

template <class Metadata, class Fields>
void WriteMetadata(Json& object, const Metadata& metadata, const Fields& fields) {
  fields(metadata, FieldWriter{object["Metadata"]});
}

template <class Metadata, class Fields>
Ref<const Metadata> ReadMetadata(const Json& object, const Fields& fields) {
  const auto metadata = New<Metadata>();
  // The record is filled while it can still be changed, and is handed out as const.
  fields(*metadata, FieldReader{Member(object, "Metadata")});
  return metadata;
}

// Whether the transform is finite and invertible. Any other is replaced by the identity, so that a region that was
// stretched to nothing still opens, at the face's origin.
bool IsPlacement(const AffineTransform& transform) {
  // The determinant says nothing about the shift, so the two translations are tested on their own.
  return std::isfinite(transform.GetDeterminant()) && transform.GetDeterminant() != 0 &&
         std::isfinite(transform.GetTranslateX()) && std::isfinite(transform.GetTranslateY());
}

AffineTransform ReadTransform(const Json& parameters) {
  std::vector<double> entries;
  for (const Json& entry : Member(parameters, "transform")) {
    // Tested before get, which would raise the JSON library's own exception instead of a
    // FormatError.
    if (!entry.is_number()) throw FormatError("The transform of a region isn't made of numbers.");
    entries.push_back(entry.get<double>());
    CheckLength(entries.back(), "transform");
  }
  // A transform with missing entries is an error, while a complete one without extent is replaced
  // below. Four zeros, for example, have the determinant 0 and give the identity.
  if (entries.size() < 4) throw FormatError("The transform of a region is incomplete.");
  const AffineTransform transform(entries);
  if (IsPlacement(transform)) return transform;
  DamageReport::Add("A region whose transform has no extent is put at its face's origin.");
  return {};
}

Json WriteGenericRegionParameters(const SurfaceRegion& region) {
  Json parameters;
  WriteArea(parameters, "area", region.OriginalArea);
  // The same replacement as in ReadTransform, made before saving, so that opening the file again
  // adds no entry about it to the DamageReport.
  parameters["transform"] = (IsPlacement(region.Transform) ? region.Transform : AffineTransform()).GetMatrix();
  WriteLength2(parameters, "startingPoint", region.StartingPointOffset);
  return parameters;
}

Json WriteRegion(const SurfaceRegion& region) {
  Json object;
  // Writes what the three kinds of region have in common. Each branch calls it once and then adds
  // its own members.
  const auto begin = [&](const char* type) {
    object["type"] = type;
    object["Parameters"] = WriteGenericRegionParameters(region);
  };
  if (const auto* tiled = dynamic_cast<const TiledSurfaceRegion*>(&region)) {
    begin("TiledSurfaceRegion");
    // ReadRegion takes the schema back as a text, which holds a JSON document of its own.
    object["Schema"] = tiled->TilingSchema->SerializeSchema();
    WriteMetadata(object, *tiled->Grout->Metadata, GroutFields);
    WriteFloat4(object, "groutColor", tiled->Grout->Color);
  } else if (const auto* textured = dynamic_cast<const TexturedSurfaceRegion*>(&region)) {
    begin("TexturedSurfaceRegion");
    WriteMetadata(object, *textured->MaterialInfo->Metadata, MaterialFields);
    WriteAngle(object, "angle", textured->TexturingAngle);
    WriteLength2(object, "size", textured->WorldTextureSize);
    // The material's default is kept beside the region's own texture size, since the two can
    // differ.
    WriteLength2(object, "defaultSize", textured->MaterialInfo->DefaultTextureSize);
  } else {
    begin("EmptyRegion");
  }
  return object;
}

Ref<ITilingSchema> ReadSchema(const std::string& text) {
  // The text is parsed here only to learn its type. The chosen class then gets the whole text.
  const std::string type = ReadString(ParseJson(text), "schemaType");
  if (type == "SimpleTilingSchema") return SimpleTilingSchema::DeserializeFromJSONString(text);
  if (type == "ModuleTilingSchema") return ModuleTilingSchema::DeserializeFromJSONString(text);
  throw NotImplementedError("Tiling schema deserialization is not implemented");
}

// The outline over which a covered background was laid, which may be more than its face. Only coverings of other faces
// can depend on that, so a damaged outline is no damage to the project.
Area ReadLaidArea(const Json& parameters) {
  try {
    const auto shape = IndexedShape::TryParseFromString(ReadString(parameters, "area"));
    if (!shape) return {};
    for (const Float2& point : shape->Coords) {
      // The sum tests both coordinates at once, since a NaN or an infinity in either of them
      // carries over to it.
      if (!std::isfinite(point.X + point.Y)) return {};
      for (const float coordinate : {point.X, point.Y}) CheckLength(coordinate, "area");
    }
    return shape->GetArea();
  } catch (const Error&) {
    // An Error from the steps above ends here as an empty area, without the DamageReport entry
    // that ReadArea would add.
    return {};
  }
}

// A background region takes its area and transform from its face. Until the room is rebuilt, it has the stored area.
Ref<SurfaceRegion> ReadRegion(const Json& object, bool isBackground) {
  const Json& parameters = Member(object, "Parameters");
  const Area area = isBackground ? ReadLaidArea(parameters) : ReadArea(parameters, "area");
  const AffineTransform transform = isBackground ? AffineTransform() : ReadTransform(parameters);
  const std::string type = ReadString(object, "type");

  Ref<SurfaceRegion> region;
  if (type == "EmptyRegion") {
    // Returns before the starting point is read: an empty background takes nothing from the file
    // but its type.
    if (isBackground) return New<EmptyRegion>();
    region = New<EmptyRegion>(area, transform);
  } else if (type == "TiledSurfaceRegion") {
    const auto grout =
        New<Grout>(Grout{ReadMetadata<Grout::GroutMetadata>(object, GroutFields), ReadFloat4(object, "groutColor")});
    region = New<TiledSurfaceRegion>(area, transform, ReadSchema(ReadString(object, "Schema")), grout);
  } else if (type == "TexturedSurfaceRegion") {
    const auto material = New<SurfaceMaterial>(SurfaceMaterial{
        ReadLength2(object, "defaultSize"), ReadMetadata<SurfaceMaterial::MaterialMetadata>(object, MaterialFields)});
    const auto textured = New<TexturedSurfaceRegion>(area, transform, material);
    // Set after construction, so that the stored size and angle replace whatever the constructor
    // chose.
    textured->WorldTextureSize = ReadLength2(object, "size");
    textured->TexturingAngle = ReadAngle(object, "angle");
    region = textured;
  } else {
    // An unknown type stops the reading. Skipping the region would lose it without notice at the
    // next save.
    throw NotImplementedError("Region deserialization type is not implemented");
  }
  region->StartingPointOffset = ReadLength2(parameters, "startingPoint");
  return region;
}

Json WritePinsArray(const std::vector<Ref<Punkt>>& punkts) {
  Json pins = Json::array();
  for (const Ref<Punkt>& punkt : punkts) {
    // Adds a null value, which the first write turns into an object. The reference stays valid
    // because the list doesn't grow until the next round.
    Json& pin = pins.emplace_back();
    WriteFloat3(pin, "location", punkt->Location);
    WriteFloat3(pin, "ortX", punkt->OrtX);
    WriteFloat3(pin, "ortZ", punkt->OrtZ);
    // Enums are stored as their numbers, so renumbering the enumerators would change the meaning
    // of existing files.
    pin["connectionPointType"] = int(punkt->ConnectionPointType);
    pin["connectionId"] = punkt->ConnectionId;
    pin["type"] = int(punkt->Type);
  }
  return pins;
}

std::vector<Ref<Punkt>> ReadPinsArray(const Json& pins) {
  std::vector<Ref<Punkt>> punkts;
  for (const Json& pin : pins) {
    const auto punkt = New<Punkt>();
    punkt->Location = ReadFloat3(pin, "location");
    punkt->OrtX = ReadFloat3(pin, "ortX");
    punkt->OrtZ = ReadFloat3(pin, "ortZ");
    // Key and enum names cross here: "connectionPointType" holds a PunktType, and "type" holds a
    // ConnectionType.
    punkt->ConnectionPointType = Punkt::PunktType(ReadInt(pin, "connectionPointType"));
    punkt->ConnectionId = ReadInt(pin, "connectionId");
    punkt->Type = Punkt::ConnectionType(ReadInt(pin, "type"));
    punkts.push_back(punkt);
  }
  return punkts;
}

// An unknown value falls back to DimensioningType::Sides.
DimensioningType ReadDimensioningType(const Json& data) {
  const int type = ReadInt(data, "DimensioningType");
  // Accepts the numbers from 0 up to that of Lines, so -1 gives Sides. An enumerator added after
  // Lines would need a new upper bound here.
  return type >= 0 && type <= int(DimensioningType::Lines) ? DimensioningType(type) : DimensioningType::Sides;
}

}  // namespace

Json WriteConstructionFace(const ConstructionFace& face) {
  Json object;
  object["Background"] = WriteRegion(*face.BackgroundRegion);
  Json& regions = object["Regions"] = Json::array();
  // The regions are written in their order on the face, and ReadConstructionFace adds them in the
  // same order.
  for (const Ref<SurfaceRegion>& region : face.Regions()) regions.push_back(WriteRegion(*region));
  return object;
}

Ref<ConstructionFace> ReadConstructionFace(Construction& owner, const Json& object, bool canJoin) {
  const auto face = New<ConstructionFace>(owner, canJoin);
  // The flag marks the background, whose area and transform are read more leniently than those of
  // the regions below.
  face->BackgroundRegion = ReadRegion(Member(object, "Background"), true);
  for (const Json& region : Member(object, "Regions")) face->AddRegion(ReadRegion(region, false));
  return face;
}

Json WriteRoomObjectData(const RoomObjectData& data) {
  Json object;
  WriteLength3(object, "dimensions", data.Dimensions);
  WriteLength(object, "mountingHeight", data.MountingHeight);
  WriteFloat(object, "pivotLocation", data.MountingPivotLocation);
  object["DimensioningType"] = int(data.DimensioningType);
  WriteMetadata(object, *data.Metadata, SaniFields);
  object["Pins"] = WritePinsArray(data.Punkts);
  return object;
}

Ref<RoomObjectData> ReadRoomObjectData(const Json& object) {
  const auto data = New<RoomObjectData>();
  data->Dimensions = ReadLength3(object, "dimensions");
  data->MountingHeight = ReadLength(object, "mountingHeight");
  data->MountingPivotLocation = ReadFloat(object, "pivotLocation");
  // Goes through its own reader, because a number outside the enum is no reason to refuse the
  // object.
  data->DimensioningType = ReadDimensioningType(object);
  data->Metadata = ReadMetadata<RoomObjectData::SaniMetadata>(object, SaniFields);
  data->Punkts = ReadPinsArray(Member(object, "Pins"));
  return data;
}

void WriteGuids(Json& object, std::string_view key, const std::vector<Guid>& ids) {
  // An empty list is written too, so that ReadGuids finds the key.
  Json& list = object[key] = Json::array();
  for (const Guid& id : ids) list.push_back(id.ToString());
}

std::vector<Guid> ReadGuids(const Json& object, std::string_view key) {
  std::vector<Guid> ids;
  for (const Json& id : Member(object, key)) {
    // As in ReadTransform, the type is tested first to get a FormatError rather than an exception
    // of the JSON library.
    if (!id.is_string()) throw FormatError("The id of an attachment is no text.");
    ids.push_back(Guid::Parse(id.get<std::string>()));
  }
  return ids;
}

void WriteArea(Json& object, std::string_view key, const Area& area) {
  object[key] = IndexedShape::FromShape(area).ToString();
}

Area ReadArea(const Json& object, std::string_view key) {
  const std::string text = ReadString(object, key);
  // An empty text is an empty outline and no damage, so nothing is reported.
  if (text.empty()) return {};
  if (const auto shape = IndexedShape::TryParseFromString(text)) {
    for (const Float2& point : shape->Coords) {
      if (std::isnan(point.X) || std::isnan(point.Y)) DamageReport::Add("A point of an outline is no number.");
      // This stands outside the try block, so an error raised by CheckLength leaves ReadArea. Only
      // an error of GetArea falls through to the report at the end.
      for (const float coordinate : {point.X, point.Y}) CheckLength(coordinate, key);
    }
    try {
      return shape->GetArea();
    } catch (const Error& error) {
      OrvLogger::Warn(error.what());
    }
  }
  // Reached when the text can't be parsed, and also when its points form no area. In the second
  // case the log has the reason.
  DamageReport::Add("An outline in the project can't be read.");
  return {};
}

}  // namespace tessor
