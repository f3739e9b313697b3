/*
 * Carries rooms and documents through the later formats up to the current one. Most steps just add
 * members, but V2130_V2140 derives where doors and windows sit from their boxes in the plan. It
 * first gives every aperture an upright coordinate space, then goes through the bindings, where
 * PlaceAperture chooses the calculation by the kind of host. The distance goes into the binding,
 * while heights and spaces are corrected in the aperture itself. The step to the last format has
 * two parts, one for rooms and one for the document.
 */
#include <nlohmann/json.hpp>

#include "files/migration/Migrators.h"
#include "files/migration/OlderRoom.h"
#include "math/numbers/MathF.h"
#include "model/project/Framework.h"
#include "utility/Guid.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

// A box as it stands in the plan. All lengths are in millimetres.
struct Box {
  explicit Box(const Json& object)
      : Location(ReadLength3(object.at("position"), "location").ToMM()),
        Size(ReadLength3(object.at("position"), "scale").ToMM()),
        Rotation(ReadAngle(object.at("position"), "rotation")) {}

  Float2 Middle() const { return {Location.X, Location.Y}; }
  Float2 Along() const { return Float2::FromPolarCoordinates(Rotation, 1); }
  float Bottom() const { return Location.Z - Size.Z / 2; }

  // Location is the centre of the box. Size.X runs in the direction of Along(), Size.Y across it
  // in the plan, and Size.Z upwards.
  Float3 Location, Size;
  Angle Rotation;
};

// The upper corner from which the front of a door or window is measured.
Float3 OriginOf(const Box& aperture) {
  // A box at (1000, 0, 1000) with the size (800, 200, 2000) and no rotation has its corner at
  // (600, -100, 2000).
  const Float2 along = aperture.Along();
  const Float2 corner = aperture.Middle() - along * (aperture.Size.X / 2) + along.CwOrt() * (aperture.Size.Y / 2);
  return {corner.X, corner.Y, aperture.Location.Z + aperture.Size.Z / 2};
}

// The first axis of the space runs down and the second along the aperture. A space written earlier
// is replaced, which lets PlaceInRoofBevel override the upright one. The front face must exist
// already; V200_V210 adds it to older rooms.
void WriteSpace(Json& aperture, Float3 origin, Float3 down, Float2 along) {
  Json space;
  WriteFloat3(space, "origin", origin);
  WriteFloat3(space, "directionX", down);
  WriteFloat3(space, "directionY", Float3(along, 0));
  aperture.at("frontHalfAperture").at("FrontFace")["CoordinateSpace2d"] = std::move(space);
}

void AddCoordinateSpace(Json& aperture) {
  const Box box(aperture);
  WriteSpace(aperture, OriginOf(box), -Float3::UnitZ(), box.Along());
  WriteLength3(aperture, "size", Distance3::FromMM(box.Size));
  // At first this is the height above the floor. PlaceAperture overwrites it for hosts that
  // measure from elsewhere.
  WriteLength(aperture, "mountingHeight", Distance::FromMM(box.Bottom()));
}

float CalculateRelativeDistanceForWall(const Json& room, int wallId, const Box& aperture) {
  const std::optional<OlderRoom::WallEnds> wall = OlderRoom::FindWallEnds(room, wallId);
  // A binding to a wall without both ends gets 0 instead of stopping the migration.
  if (!wall) return 0;
  const Float2 back = -wall->Direction();
  // Finds the corner nearest the wall's start, on the line of the knots. For a wall from (0, 0) to
  // (4000, 0), `back` is (-1, 0) and its CcwOrt (0, -1). An aperture of 800 by 200 about (1000,
  // 100) has the corner (600, 0), so the distance is 600.
  const Float2 corner = aperture.Middle() + back * (aperture.Size.X / 2) + back.CcwOrt() * (aperture.Size.Y / 2);
  return corner.DistanceTo(wall->Start);
}

// How far the aperture is from the end of the mural's side in which it sits.
float CalculateRelativeDistanceForMural(const Box& mural, const Box& aperture) {
  constexpr float Epsilon = 0.001f;
  const Angle turn = mural.Rotation - aperture.Rotation;
  const auto isTurnedBy = [&](float degrees) {
    return Angle::AreSameAbsDelta(turn, Angle::FromDegrees(degrees), Epsilon);
  };
  float side;
  // Which side of the mural the aperture runs along depends on the turn between them. For a block
  // of 2000 by 500 at 90 degrees and an aperture at 0, the turn is 90 and the side 500. Turns that
  // aren't square give 0.
  if (isTurnedBy(-90) || isTurnedBy(90))
    side = mural.Size.Y;
  else if (isTurnedBy(0) || isTurnedBy(180) || isTurnedBy(-180))
    side = mural.Size.X;
  else
    return 0;
  const Float2 along = aperture.Along();
  const Float2 corner = aperture.Middle() - mural.Middle() - along * (aperture.Size.X / 2);
  return corner.DistanceTo(along * (side / 2));
}

std::optional<OlderRoom::WallEnds> FindWallOfRoofBevel(const Json& room, int bevelId) {
  for (const Json& binding : room.at("bindings")) {
    const Json& child = binding.at("child");
    // A bevel doesn't name its wall. The link is the binding that has the bevel as its child and
    // the wall as its parent, and the first match decides.
    if (OlderRoom::IsSide(child, "RoofBevelBindingChild") && ReadInt(child, "dataModelId") == bevelId)
      return OlderRoom::FindWallEnds(room, ReadInt(binding.at("parent"), "dataModelId"));
  }
  return {};
}

// Lays the window into the plane of its slope, about the middle of its box, and returns its distance along the wall.
float PlaceInRoofBevel(Json& room, int bevelId, Json& aperture) {
  const auto wall = FindWallOfRoofBevel(room, bevelId);
  const Json* bevel = OlderRoom::Find(room.at("roofBevels"), bevelId);
  // The aperture then keeps the upright space and the height that AddCoordinateSpace gave it.
  if (!wall || !bevel) return 0;
  const Angle angle = ReadAngle(*bevel, "angle");
  const Float3 along(wall->Direction(), 0);
  // The unit vector up the slope. The angle is measured from the horizontal: at 90 degrees the
  // vector points straight up, at smaller angles it leans to the clockwise side of the wall.
  const Float3 up(wall->Direction().CwOrt() * MathF::Cos(angle.ToRadians()), MathF::Sin(angle.ToRadians()));
  // The slope begins on the wall below its top: with a wall of 2500 and a distance of 1000, its
  // foot is at 1500.
  const Distance footHeight = ReadLength(room, "wall-height") - ReadLength(*bevel, "distanceFromWallTop");
  const Float3 foot(wall->Start, footHeight.ToMM());

  const Box box(aperture);
  // The dot products project the centre of the box onto the two axes of the slope, and what sticks
  // out of its plane is dropped. A centre 1000 up the slope and a height of 800 give a bottom of
  // 600 and an upper edge at 1400.
  const float left = Float3::Dot(box.Location - foot, along) - box.Size.X / 2;
  const float bottom = Float3::Dot(box.Location - foot, up) - box.Size.Z / 2;
  WriteSpace(aperture, foot + along * left + up * (bottom + box.Size.Z), -up, wall->Direction());
  // Measured up the slope from its foot, not vertically from the floor.
  WriteLength(aperture, "mountingHeight", Distance::FromMM(bottom));
  return left;
}

// The distance of a door or window along its host; in a mural or roof slope, its "mountingHeight" is corrected too.
// Returns 0 if the host is missing: that binding is left out when the room is read.
float PlaceAperture(Json& room, const Json& parent, Json& aperture) {
  const int id = ReadInt(parent, "dataModelId");
  const Box box(aperture);
  if (OlderRoom::IsSide(parent, "WallBindingParent")) return CalculateRelativeDistanceForWall(room, id, box);
  if (OlderRoom::IsSide(parent, "RoofBevelBindingParent")) return PlaceInRoofBevel(room, id, aperture);
  if (!OlderRoom::IsSide(parent, "MuralBindingParent")) return 0;
  // The parent doesn't tell which list its mural is in, so they are searched in turn and the first
  // one with the id decides. All four lists must exist.
  for (const char* list : {"blocks", "sanitaryMurals", "cornerMurals", "freeMurals"}) {
    const Json* mural = OlderRoom::Find(room.at(list), id);
    if (!mural) continue;
    const Box body(*mural);
    // Counted from the bottom of the mural: an aperture whose bottom is at 900, in a block that
    // starts at 200, gets 700.
    WriteLength(aperture, "mountingHeight", Distance::FromMM(box.Bottom() - body.Bottom()));
    return CalculateRelativeDistanceForMural(body, box);
  }
  return 0;
}

// Splits a tile's "Format", such as "30X60" or "29,5x59,5", into FormatWidth and FormatHeight.
void SplitFormat(Json& metadata) {
  const std::string format = ReadString(metadata, "Format"), sides = ToLower(format);
  // The lower case lets one search find both "x" and "X". Without a cross the whole text is the
  // width, and `behind` is empty. The min keeps substr from starting past the end, which would
  // throw.
  const size_t cross = std::min(sides.find('x'), sides.size());
  const std::string behind = sides.substr(std::min(cross + 1, sides.size()));
  // A side that can't be read as a number becomes 0 and doesn't stop the migration.
  const auto read = [](const std::string& side) { return NumberText::ReadDouble(side).value_or(0); };
  OlderRoom::Add(metadata, "FormatFull", format);
  OlderRoom::Add(metadata, "FormatWidth", read(sides.substr(0, cross)));
  // Cuts off a third side: "30X60X1" gives 30 and 60, while FormatFull keeps the text as it was
  // written.
  OlderRoom::Add(metadata, "FormatHeight", read(behind.substr(0, behind.find('x'))));
}

}  // namespace

void Migrators::V290_V2100(Json& room) {
  for (Json& roomObject : room.at("roomObjects")) roomObject.at("Data").at("Metadata")["Subcategory"] = "";
  OlderRoom::RewriteTiles(room, [](Json& metadata) {
    for (const char* key : {"ColorName", "MaterialName", "UsageArea", "Destination", "Style", "Surface"})
      OlderRoom::Add(metadata, key, "");
  });
}

void Migrators::V2110_V2120(Json& document, Json&) { document["softwareId"] = Framework::SoftwareId; }

void Migrators::V2130_V2140(Json& room) {
  // Must come before the loop over the bindings, which replaces some of these values. It also
  // covers apertures that no binding refers to.
  for (Json& aperture : room.at("apertures")) AddCoordinateSpace(aperture);
  for (Json& binding : room.at("bindings")) {
    Json& child = binding.at("child");
    if (!OlderRoom::IsSide(child, "ApertureBindingChild")) continue;
    Json* aperture = OlderRoom::Find(room.at("apertures"), ReadInt(child, "dataModelId"));
    if (!aperture) continue;
    // PlaceAperture gets the whole room while this loop holds references into its bindings, so it
    // must not add or remove any there. It changes the aperture alone.
    const float distance = PlaceAperture(room, binding.at("parent"), *aperture);
    WriteLength2(child, "relativeDistance", Distance2::FromMM(distance, 0));
  }
}

void Migrators::V2150_V2160(Json& room) { OlderRoom::RewriteTiles(room, SplitFormat); }

// Goes through the values of each member, so it works for walls, which are keyed by id, as well as
// for lists. A room that lacks one of the eight raises an error.
void Migrators::V2160_V2170(Json& room) {
  for (const char* list :
       {"walls", "blocks", "sanitaryMurals", "cornerMurals", "freeMurals", "apertures", "roomObjects", "roofBevels"})
    for (Json& element : room.at(list)) element["Attachments"] = Json::array();
}

// Before this version all attachments belonged to the document, so the document lists all their new ids.
void Migrators::V2160_V2170(Json& document, Json& attachments) {
  Json& ids = document["Attachments"] = Json::array();
  for (Json& attachment : attachments) {
    const std::string type = ReadString(attachment, "type");
    if (type == "DocumentImageAttachment") attachment["type"] = "ImageAttachment";
    // `type` is a copy of the old value, so renaming the attachment above doesn't affect this
    // test. Both kinds end as a text with the same "fieldId".
    if (type == "DocumentCommentAttachment" || type == "TextAttachment") {
      attachment["type"] = "TextAttachment";
      attachment.at("Metadata")["fieldId"] = "DOCUMENT_COMMENT";
    }
    // Replaces an id that the attachment may have had. The same id goes into the document's list,
    // which ties the two together.
    const std::string id = Guid::New().ToString();
    attachment["id"] = id;
    ids.push_back(id);
  }
}

}  // namespace tessor
