/*
 * Carries the JSON of the oldest rooms forward, one format at a time, by editing it in place. A
 * later step builds on what an earlier one wrote, so the order counts: V110_V200 renames the block
 * bindings that V200_V210 then drops, and V200_V210 adds the aperture halves whose faces later
 * formats fill. The last function completes the document around the room. Members are read without
 * a check where the format must have them, so an incomplete room ends in an exception.
 */
#include <nlohmann/json.hpp>

#include "files/migration/Migrators.h"
#include "files/migration/OlderRoom.h"
#include "model/products/ConstructiveAperture.h"
#include "utility/Guid.h"
#include "utility/Text.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// Splits the text at the separator, and drops empty parts.
std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  while (!text.empty()) {
    // For the last part find returns npos, which min turns into the length of the rest. Splitting
    // "de^^Fliese" at '^' gives end = 2, then 0 between the two signs, which adds nothing, then 6
    // for "Fliese".
    const size_t end = std::min(text.find(separator), text.size());
    if (end > 0) parts.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return parts;
}

// Old projects have the side of the hinges in a door's name. Removes it from `name` and returns it.
HingesDirections TakeHingesFrom(std::string& name) {
  const auto take = [&](const std::string& side, const std::string& small) {
    if (!Contains(name, side) && !Contains(name, small)) return false;
    ReplaceAll(name, " " + side, "");
    ReplaceAll(name, " " + small, "");
    return true;
  };
  // Left is tried first, so a name with both words counts as Left and keeps "Right". "Door Left"
  // becomes "Door".
  if (take("Left", "left")) return HingesDirections::Left;
  if (take("Right", "right")) return HingesDirections::Right;
  return HingesDirections::none;
}

// Old projects identify a door or window by its name. Adds the catalogue ids that replace the name.
void NameInCatalogue(Json& aperture) {
  std::string name = ReadString(aperture, "name");
  HingesDirections hinges = HingesDirections::none;
  if (name == "STANDARD_DOOR_LEFT" || name == "STANDARD_DOOR_RIGHT") {
    hinges = name == "STANDARD_DOOR_LEFT" ? HingesDirections::Left : HingesDirections::Right;
    name = "DIN_DOOR";
  } else {
    hinges = TakeHingesFrom(name);
    // Compared after the side has been taken out, so "Glass Single Rail Right" matches too and
    // still gets Left.
    if (name == "Glass Single Rail" || name == "Double Wall Rail" || name == "Glass Double Rail") {
      hinges = HingesDirections::Left;
      name = "Single Sliding Built-in";
    }
    ReplaceAll(name, "Verical", "Vertical");
  }
  // A side found in the name wins over a stored one. Without one, a stored "hingesDirection"
  // stays, and a missing one is written as none.
  if (hinges != HingesDirections::none || !aperture.contains("hingesDirection"))
    aperture["hingesDirection"] = int(hinges);
  aperture["db_objectId"] = name;
  aperture["db_vendorId"] = "Orvane apertures";
  aperture["openingDirection"] = int(OpeningDirections::Inside);
}

// A face with no regions but its empty background. It is stored by value, so every wall, block or
// aperture half gets a face of its own that later steps can change alone.
Json EmptyFace() {
  Json face;
  Json& background = face["Background"];
  background["type"] = "EmptyRegion";
  Json& parameters = background["Parameters"];
  parameters["area"] = "";
  parameters["transform"] = {1, 0, 0, 1, 0, 0};
  WriteLength2(parameters, "startingPoint", Distance2());
  face["Regions"] = Json::array();
  return face;
}

Json EmptyHalfAperture() {
  Json half;
  half["FrontFace"] = EmptyFace();
  half["BackFace"] = EmptyFace();
  half["SideFaces"] = Json::array();
  return half;
}

// Converts an old multilingual text such as "de^^Fliese|en^^Tile" to the present JSON form.
std::string ConvertContainer(std::string_view text) {
  MultilingualStringContainer container;
  for (const std::string& entry : Split(text, '|')) {
    const std::vector<std::string> parts = Split(entry, '^');
    // Split drops empty parts, so "de^^" yields just the language and gets an empty text, and an
    // entry of separators alone is skipped.
    if (!parts.empty()) container.Add(parts[0], parts.size() > 1 ? parts[1] : "");
  }
  return container.Serialize();
}

// Visits arrays and objects down to their strings, and converts those with the "^^" mark. Other
// strings stay as they are.
void ConvertTexts(Json& value) {
  if (value.is_structured()) {
    for (Json& member : value) ConvertTexts(member);
  } else if (value.is_string() && Contains(value.get_ref<const std::string&>(), "^^")) {
    // ConvertContainer has built its new string before the assignment replaces the one that the
    // reference points to.
    value = ConvertContainer(value.get_ref<const std::string&>());
  }
}

// Writes the "relativeLocation" of a door or window: its offset from the centre of its wall, in the wall's own axes.
void PlaceOnWall(Json& room, Json& child) {
  // V240_V250 must have written "parentDataModelId" before this reads it.
  const int wallId = ReadInt(child, "parentDataModelId");
  const Json* aperture = OlderRoom::Find(room.at("apertures"), ReadInt(child, "dataModelId"));
  const std::optional<OlderRoom::WallEnds> wall = OlderRoom::FindWallEnds(room, wallId);
  const std::string key = std::to_string(wallId);
  // Walls are keyed by their id as text, while apertures form a list that is searched. If the
  // aperture, the wall or one of its ends is missing, the child gets no "relativeLocation".
  if (!aperture || !wall || !room.at("walls").contains(key)) return;

  const float thickness = ReadLength(room.at("walls").at(key), "thickness").ToMM();
  const Float2 direction = wall->Direction();
  // The knots lie on one face of the wall, so the origin moves half the thickness to the
  // counterclockwise side. A wall from (0, 0) to (4000, 0), 200 thick and 2500 high, has its
  // origin at (2000, 100). A window at (3000, 100, 1000) then gets the offset (1000, 0, -250).
  const Float2 origin = wall->Start + (wall->End - wall->Start) / 2 + direction.CcwOrt() * (thickness / 2);
  const Float3 location = ReadLength3(aperture->at("position"), "location").ToMM();
  const Float2 offset = Float2(location.X, location.Y) - origin;
  const float height = location.Z - ReadLength(room, "wall-height").ToMM() / 2;
  WriteLength3(child, "relativeLocation",
               Distance3::FromMM(Float2::Dot(direction, offset), Float2::ScalarCross(direction, offset), height));
}

}  // namespace

void Migrators::V100_V110(Json& room) {
  for (Json& block : room.at("blocks")) {
    block["name"] = "Block";
    block["orderNumber"] = "3";
  }
  for (Json& aperture : room.at("apertures")) NameInCatalogue(aperture);
}

void Migrators::V110_V200(Json& room) {
  for (Json& wall : room.at("walls"))
    for (const char* face : {"FrontFace", "BackFace"}) wall[face] = EmptyFace();
  room["floor"] = Json::object();
  room["floor"]["Face"] = EmptyFace();
  for (Json& block : room.at("blocks")) {
    for (const char* face : {"TopFace", "BottomFace"}) block[face] = EmptyFace();
    // The parentheses matter: array_t is a vector, so this makes four faces. Braces would make a
    // list of the number 4 and one face.
    block["Faces"] = Json::array_t(4, EmptyFace());
  }
  // Later steps fetch these lists with at(), which raises an error if one is missing, so even a
  // room without such elements needs them.
  for (const char* list : {"sanitaryMurals", "freeMurals", "roofBevels"}) room[list] = Json::array();
  for (Json& binding : room.at("bindings")) {
    std::string type = ReadString(binding.at("child"), "type");
    // Replaces just the kind inside the type, so the prefix that OlderRoom::IsSide expects before
    // it is kept.
    ReplaceAll(type, "BlockBindingChild", "MuralBindingChild");
    binding["child"]["type"] = type;
  }
}

void Migrators::V200_V210(Json& room) {
  for (Json& aperture : room.at("apertures"))
    for (const char* half : {"frontHalfAperture", "backHalfAperture"}) aperture[half] = EmptyHalfAperture();

  // Builds a new list, as erasing from the old one would invalidate the loop's iterators. This
  // also drops the bindings that V110_V200 has renamed.
  Json bindings = Json::array();
  for (const Json& binding : room.at("bindings"))
    if (!OlderRoom::IsSide(binding.at("child"), "MuralBindingChild")) bindings.push_back(binding);
  room["bindings"] = std::move(bindings);

  // The schemas are converted first: each is stored as a JSON string, which ConvertTexts(room) would otherwise take for
  // one multilingual text.
  OlderRoom::RewriteSchemas(room, ConvertTexts);
  ConvertTexts(room);
  // Add raises an error for a value that is there already, so this step can't run twice on the
  // same room. SplitFormat later reads the "Format" added here.
  OlderRoom::RewriteTiles(room, [](Json& metadata) {
    OlderRoom::Add(metadata, "PriceUnit", "2");
    OlderRoom::Add(metadata, "TileType", "UNI");
    OlderRoom::Add(metadata, "Format", "");
  });
}

void Migrators::V210_V220(Json& room) {
  // The price of a room object is overwritten, whereas a tile that has one already raises an error
  // in the next line.
  for (Json& roomObject : room.at("roomObjects")) roomObject.at("Data").at("Metadata")["Price"] = "0 €";
  OlderRoom::RewriteTiles(room, [](Json& metadata) { OlderRoom::Add(metadata, "Price", "0 €"); });
}

void Migrators::V220_V240(Json& room) {
  OlderRoom::RewriteSchemas(room, [](Json& schema) {
    // A schema can't be read without "banding". It is reset to 0 in a simple schema, and added as 0 where it is
    // missing.
    if (ReadString(schema, "schemaType") == "SimpleTilingSchema" || !schema.contains("banding")) schema["banding"] = 0;
  });
}

void Migrators::V240_V250(Json& room) {
  for (Json& binding : room.at("bindings")) {
    Json& child = binding.at("child");
    // Written for every kind of child, and before PlaceOnWall, which finds the wall by it.
    child["parentDataModelId"] = binding.at("parent").at("dataModelId");
    if (!OlderRoom::IsSide(child, "ApertureBindingChild")) continue;
    PlaceOnWall(room, child);
    WriteAngle(child, "relativeAngle", Angle::Zero);
  }
  for (Json& roomObject : room.at("roomObjects")) {
    Json& data = roomObject.at("Data");
    // A missing "isSymmetric" counts as false. contains is asked first, so that ReadBool isn't
    // called for a missing member.
    data["DimensioningType"] = data.contains("isSymmetric") && ReadBool(data, "isSymmetric") ? 1 : 0;
  }
}

void Migrators::V250_V260(Json& room) {
  int id = 10000;
  // The ids follow the order of the list: 10000, 10001 and so on, starting again in each room.
  for (Json& knot : room.at("wall-knots")) knot["id"] = id++;
  room["cornerMurals"] = Json::array();
  room["name"] = "DefaultRoom";
  room["description"] = "";
}

// The oldest projects held only a room, so the document's own fields get defaults.
void Migrators::V250_V260(Json& document, Json&) {
  // The braces make a list with the one id "0". It matches "rooms/0.data", the entry under which
  // WriteProject stores the first room.
  document["Rooms"] = {"0"};
  // A document without a guid gets a random one, so migrating the same file twice gives two
  // different guids.
  if (!document.contains("guid")) document["guid"] = Guid::New().ToString();
  for (const char* text : {"author", "name"})
    if (!document.contains(text)) document[text] = "";
}

}  // namespace tessor
