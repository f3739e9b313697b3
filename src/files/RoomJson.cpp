/*
 * Converts a whole room to the JSON of a project file and back. SerializeRoom numbers the elements
 * while it writes them and enters them in RoomElements, so that knots and bindings can refer to
 * them by id; ParseRoom fills such a table from the stored ids. In both directions an element must
 * be entered before anything that refers to it, so walls come before knots, and bindings come
 * last. ParseRoom then puts the front faces of corner murals first, which can need the bindings,
 * and ends with RepairRoom. The helpers mostly come in pairs that share their keys.
 */
#include "files/RoomJson.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "files/BindingSerializer.h"
#include "files/FaceJson.h"
#include "files/RoomRepair.h"
#include "model/catalogue/AperturesDatabase.h"
#include "model/catalogue/CatalogItems.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/CapSides.h"
#include "model/derived/MuralHelper.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/products/ApertureSerializer.h"
#include "model/room/Bindings.h"
#include "model/room/ElementOrder.h"
#include "model/room/RoomVerifier.h"
#include "model/room/WallChain.h"
#include "model/settings/Settings.h"
#include "model/text/DamageReport.h"
#include "utility/NumberText.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

// --- Helpers that several kinds of element share

using Faces = std::vector<Ref<ConstructionFace>>;

// The faces get no names in the list. Their order alone tells them apart, so it must be kept in
// both directions.
Json WriteFaces(const Faces& faces) {
  Json array = Json::array();
  for (const Ref<ConstructionFace>& face : faces) array.push_back(WriteConstructionFace(*face));
  return array;
}

Faces ReadFaces(Construction& owner, const Json& array) {
  Faces faces;
  for (const Json& face : array) faces.push_back(ReadConstructionFace(owner, face));
  return faces;
}

Ref<ConstructionFace> ReadFace(Construction& owner, const Json& object, const char* key) {
  return ReadConstructionFace(owner, Member(object, key));
}

// A face counts as covered if its background is anything but an EmptyRegion, or if it has a region
// of its own.
bool IsCovered(const Ref<ConstructionFace>& face) {
  return !As<EmptyRegion>(face->BackgroundRegion) || !face->Regions().empty();
}

// The update pass makes the caps of a wall or slope anew, so they are written only if one of them has a covering. The
// bare caps are then written too, since caps on the same side are told apart by their order.
void WriteCaps(Json& object, const Faces& caps, const ConstructionFace& front) {
  if (std::ranges::none_of(caps, IsCovered)) return;
  for (const Ref<ConstructionFace>& cap : caps) {
    // The list comes into being with its first cap. ReadCaps takes a missing list to mean that
    // there are no covered caps.
    Json& face = object["AdditionalFaces"].emplace_back(WriteConstructionFace(*cap));
    // The side is taken relative to the front face, whose plane must therefore be up to date when
    // the room is saved.
    WriteFloat2(face, "side", CapSides::GetSide(*cap, front.CoordinateSpace));
  }
}

Faces ReadCaps(Construction& owner, const Json& object) {
  Faces caps;
  if (!object.contains("AdditionalFaces")) return caps;
  for (const Json& face : Member(object, "AdditionalFaces")) {
    // Caps are the only faces here that are read with canJoin set to false.
    caps.push_back(ReadConstructionFace(owner, face, false));
    // The file has only the side of a cap, so a provisional plane is derived from it. It keeps the
    // side known until the caps are made anew.
    caps.back()->CoordinateSpace = CapSides::GetPlaneOnSide(ReadFloat2(face, "side"), std::nullopt);
  }
  return caps;
}

void WriteAttachments(Json& object, const IAttachmentHolder& holder) {
  // Only the ids are stored with the element, not the content of the attachments.
  WriteGuids(object, "Attachments", holder.Attachments);
}

void ReadAttachments(const Json& object, IAttachmentHolder& holder) {
  holder.Attachments = ReadGuids(object, "Attachments");
}

void WritePosition(Json& object, const IBoxPositionedItem& item) {
  Json& position = object["position"];
  WriteAngle(position, "rotation", item.Position->Rotation);
  WriteLength3(position, "location", item.Position->Location);
  WriteLength3(position, "scale", item.Position->Scale);
}

void ReadPosition(const Json& object, IBoxPositionedItem& item) {
  const Json& position = Member(object, "position");
  // Fills the Position that the item already has, so the item must be constructed with one.
  item.Position->Rotation = ReadAngle(position, "rotation");
  item.Position->Location = ReadLength3(position, "location");
  item.Position->Scale = ReadLength3(position, "scale");
}

void WriteSpace(Json& object, const CoordinateSpace2d& space) {
  // The plane becomes a member of the given object, which can be a mural or the JSON of a face.
  Json& plane = object["CoordinateSpace2d"];
  WriteFloat3(plane, "origin", space.OriginNative);
  WriteFloat3(plane, "directionX", space.DirectionX);
  WriteFloat3(plane, "directionY", space.DirectionY);
}

CoordinateSpace2d ReadSpace(const Json& object) {
  const Json& plane = Member(object, "CoordinateSpace2d");
  return {ReadFloat3(plane, "origin"), ReadFloat3(plane, "directionX"), ReadFloat3(plane, "directionY")};
}

// --- Walls and their knots

Json WriteWall(const Wall& wall) {
  // The wall's id isn't among its members, since SerializeRoom uses it as the key in "walls". The
  // ends are missing too: the knots store which walls they join.
  Json object;
  WriteLength(object, "thickness", wall.Thickness);
  WriteAttachments(object, wall);
  object["FrontFace"] = WriteConstructionFace(*wall.FrontFace);
  object["BackFace"] = WriteConstructionFace(*wall.BackFace);
  WriteCaps(object, wall.AdditionalFaces, *wall.FrontFace);
  return object;
}

Ref<Wall> ReadWall(const Json& object) {
  // The wall has no knots yet. ReadKnot links them once all walls are in the table.
  const auto wall = New<Wall>();
  wall->Thickness = ReadLength(object, "thickness");
  ReadAttachments(object, *wall);
  wall->FrontFace = ReadFace(*wall, object, "FrontFace");
  wall->BackFace = ReadFace(*wall, object, "BackFace");
  wall->AdditionalFaces = ReadCaps(*wall, object);
  return wall;
}

Json WriteKnot(const Ref<WallKnot>& knot, int id, const RoomElements& elements) {
  Json object;
  WriteLength2(object, "location", knot->Location);
  object["id"] = id;
  // "order" is the number of walls that meet in the knot: 1 for an open end, 2 for a joint.
  // ReadKnot chooses the class by it.
  if (const auto openEnd = As<WallKnot1>(knot)) {
    object["order"] = 1;
    object["isEndKnot"] = openEnd->Wall->EndKnot == knot;
    // IdOf raises a MissingElementError for a wall without a number, so the walls must be numbered
    // before the knots.
    object["wallId"] = elements.IdOf(openEnd->Wall.Get());
  } else if (const auto joint = As<WallKnot2>(knot)) {
    object["order"] = 2;
    object["previousWallId"] = elements.IdOf(joint->PreviousWall.Get());
    object["nextWallId"] = elements.IdOf(joint->NextWall.Get());
  }
  return object;
}

Ref<WallKnot> ReadKnot(const Json& object, const RoomElements& elements) {
  const Distance2 location = ReadLength2(object, "location");
  // Raises an error if the id is unknown or belongs to something other than a wall.
  const auto getWall = [&](const char* key) { return elements.Get<Wall>(ReadInt(object, key)); };
  const int order = ReadInt(object, "order");
  if (order == 1) {
    const auto knot = New<WallKnot1>();
    // The link is made in both directions: the knot gets its wall, and "isEndKnot" decides which
    // end of the wall gets the knot.
    const Ref<Wall> wall = getWall("wallId");
    knot->Location = location;
    knot->Wall = wall;
    (ReadBool(object, "isEndKnot") ? wall->EndKnot : wall->StartKnot) = knot;
    return knot;
  }
  if (order != 2) throw NotSupportedError("More than two walls meet in one point.");
  const auto knot = New<WallKnot2>();
  const Ref<Wall> previous = getWall("previousWallId"), next = getWall("nextWallId");
  knot->Location = location;
  knot->PreviousWall = previous;
  knot->NextWall = next;
  // A joint ends one wall and starts the next. With previousWallId 0 and nextWallId 1, it becomes
  // the EndKnot of wall 0 and the StartKnot of wall 1.
  previous->EndKnot = next->StartKnot = knot;
  return knot;
}

// --- Murals. ListOf names the JSON list that holds a mural of this class.

const char* ListOf(const Mural& mural) {
  // A mural that passes none of these tests goes to "freeMurals". A new class therefore needs a
  // test here, a list in SerializeRoom and ParseRoom, and a branch in MakeMural.
  if (dynamic_cast<const Block*>(&mural)) return "blocks";
  if (dynamic_cast<const SanitaryMural*>(&mural)) return "sanitaryMurals";
  if (dynamic_cast<const CornerMural*>(&mural)) return "cornerMurals";
  return "freeMurals";
}

// The index of a corner mural's front among the sides of its triangle. In memory the front is the first of Faces, but a
// file lists the faces in the order of the sides.
size_t FindFrontSide(const CornerMural& mural, const Room& room) {
  // A mural that isn't bound to a joint of two walls gives 0, which leaves the order of its faces
  // as it is.
  const Ref<WallKnot2> corner = As<WallKnot2>(RoomExtensions::GetBoundParent(room, mural));
  return corner ? MuralHelper::GetCornerOutline(mural, *corner).FrontSide : 0;
}

// Writes a corner mural's faces in the order of its triangle's sides. Rounding the knots for the file can change that
// order, so the index of the front face is written too.
void WriteCornerFaces(Json& object, const CornerMural& mural, const Room& room) {
  Faces faces = mural.Faces;
  const size_t front = FindFrontSide(mural, room);
  // Moves the front from the first place to index `front`: the faces F, A, B with front 1 become
  // B, F, A. An index beyond the list changes nothing, here as in PutFrontFaceFirst.
  if (front < faces.size()) std::rotate(faces.begin(), faces.end() - front, faces.end());
  object["Faces"] = WriteFaces(faces);
  object["frontFaceIndex"] = front;
}

// Rotates Faces so that the front comes first. The room's bindings must have been read already, since older projects
// have no "frontFaceIndex" and the front is then found from the mural's corner.
void PutFrontFaceFirst(const Json& object, CornerMural& mural, const Room& room) {
  const size_t front =
      object.contains("frontFaceIndex") ? size_t(ReadInt(object, "frontFaceIndex")) : FindFrontSide(mural, room);
  // Undoes the rotation of WriteCornerFaces: B, F, A with front 1 become F, A, B again. A negative
  // index turns into a huge size_t and so fails the test.
  if (front < mural.Faces.size()) std::rotate(mural.Faces.begin(), mural.Faces.begin() + front, mural.Faces.end());
}

Json WriteMural(const Mural& mural, int id, const Room& room) {
  Json object;
  object["id"] = id;
  WritePosition(object, mural);
  WriteText(object, "name", mural.Metadata->Name);
  // The name is multilingual and goes through WriteText, while the order number is a plain string.
  object["orderNumber"] = mural.Metadata->OrderNumber;
  object["TopFace"] = WriteConstructionFace(*mural.TopFace);
  object["BottomFace"] = WriteConstructionFace(*mural.BottomFace);
  WriteAttachments(object, mural);
  if (const auto* corner = dynamic_cast<const CornerMural*>(&mural))
    WriteCornerFaces(object, *corner, room);
  else
    object["Faces"] = WriteFaces(mural.Faces);
  // Only free and sanitary murals store an outline. MakeMural doesn't ask for one in the other two
  // lists.
  if (!dynamic_cast<const FreeMural*>(&mural)) return object;

  WriteArea(object, "Area", mural.MuralShape);
  // A sanitary mural stores its measurements in place of a plane. MakeMural passes these to its
  // constructor.
  if (const auto* sanitary = dynamic_cast<const SanitaryMural*>(&mural)) {
    WriteArea(object, "InnerArea", sanitary->InnerShape);
    WriteFloat(object, "MuralSize", sanitary->MuralSize);
    WriteFloat(object, "SegmentLength", sanitary->SegmentLength);
    WriteFloat(object, "Height", sanitary->Height);
    object["CutCorners"] = sanitary->CutCorners;
  } else {
    WriteSpace(object, mural.Space);
  }
  return object;
}

Ref<Mural> MakeMural(std::string_view list, const Json& object) {
  // Reads only what the constructors need, and ReadMural fills in the rest. The class follows from
  // the list in which the mural stood, since the object itself doesn't name it.
  const auto metadata = New<MuralMetadata>(ReadText(object, "name"), ReadString(object, "orderNumber"),
                                           MultilingualStringContainer("Orvane"));
  if (list == "blocks") return New<Block>(metadata);
  if (list == "cornerMurals") return New<CornerMural>(metadata);
  const Area outline = ReadArea(object, "Area");
  if (list == "sanitaryMurals")
    return New<SanitaryMural>(metadata, outline, ReadArea(object, "InnerArea"), ReadFloat(object, "MuralSize"),
                              ReadFloat(object, "SegmentLength"), ReadFloat(object, "Height"),
                              ReadBool(object, "CutCorners"));
  // Older projects store no plane, since all their free murals lie on the floor.
  const bool hasSpace = object.contains("CoordinateSpace2d");
  return New<FreeMural>(metadata, outline, hasSpace ? ReadSpace(object) : CoordinateSpace2d::XYSpace());
}

Ref<Mural> ReadMural(std::string_view list, const Json& object) {
  const Ref<Mural> mural = MakeMural(list, object);
  ReadPosition(object, *mural);
  ReadAttachments(object, *mural);
  mural->TopFace = ReadFace(*mural, object, "TopFace");
  mural->BottomFace = ReadFace(*mural, object, "BottomFace");
  // These are in the order of the file. For a corner mural that is the order of its sides, until
  // PutFrontFaceFirst is called.
  mural->Faces = ReadFaces(*mural, Member(object, "Faces"));
  return mural;
}

// --- Doors and windows. Only their catalogue ids are stored, not the elements that they are built of.

Json WriteHalf(const HalfAperture& half) {
  Json object;
  object["FrontFace"] = WriteConstructionFace(*half.FrontFace);
  object["BackFace"] = WriteConstructionFace(*half.BackFace);
  object["SideFaces"] = WriteFaces(half.SideFaces);
  return object;
}

void ReadHalf(const Json& object, HalfAperture& half) {
  // Fills a half that the aperture already has, and replaces its faces by the stored ones.
  half.FrontFace = ReadFace(half, object, "FrontFace");
  half.BackFace = ReadFace(half, object, "BackFace");
  half.SideFaces = ReadFaces(half, Member(object, "SideFaces"));
}

Json WriteAperture(const Aperture& aperture, int id, const Room& room) {
  Json object;
  object["id"] = id;
  // The order number and the manufacturer's id together are what FindInCatalogue looks up when the
  // room is opened.
  object["db_objectId"] = aperture.Data->Metadata->OrderNumber;
  object["db_vendorId"] = aperture.Data->Metadata->ManufacturerId;
  WriteLength(object, "mountingDepth", aperture.MountingDepth);
  object["openingDirection"] = int(aperture.OpeningDirection);
  object["hingesDirection"] = int(aperture.HingesDirection);
  // A bound aperture is placed by its binding, so its height is taken from there. Its own
  // MountingHeight is used only if it has no binding.
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(aperture, room);
  WriteLength(
      object, "mountingHeight",
      binding ? BindingHelper::GetPlaceInFace(*As<ApertureBindingChild>(binding->Child)).Y : aperture.MountingHeight);
  // FullSize has two dimensions: its Y goes to the third place, and the middle value comes from
  // Scale.
  WriteLength3(object, "size", {aperture.FullSize.X, aperture.Scale.Y, aperture.FullSize.Y});
  Json& front = object["frontHalfAperture"] = WriteHalf(*aperture.FrontHalf);
  // The plane is put inside the JSON of the front face, where ReadAperture looks for it. The back
  // half gets none.
  WriteSpace(front["FrontFace"], aperture.FrontHalfCoordinateSpace());
  object["backHalfAperture"] = WriteHalf(*aperture.BackHalf);
  WriteAttachments(object, aperture);
  return object;
}

Ref<const ConstructiveAperture> FindInCatalogue(const Json& object) {
  const std::string vendor = ReadString(object, "db_vendorId"), id = ReadString(object, "db_objectId");
  const Ref<IApertureCatalogService>& catalogue = AperturesDatabase::Instance;
  // A missing catalogue raises the same kind of error as an unknown item, so a caller can treat
  // both alike.
  if (!catalogue) throw UnknownOpeningError("The catalogue of doors and windows can't be read.");
  const Ref<const ApertureInfo> item = catalogue->GetItem(vendor, id);
  if (!item) throw UnknownOpeningError("The catalogue \"" + vendor + "\" has no door or window \"" + id + "\".");
  return ApertureSerializer::LoadAperture(item->Cap);
}

Ref<Aperture> ReadAperture(const Json& object) {
  // The catalogue supplies the construction, and the project's own values are then set on top of
  // it. An item that is no longer in the catalogue ends the reading here.
  const auto aperture = New<Aperture>(FindInCatalogue(object));
  aperture->SetSize(ReadLength3(object, "size"));
  aperture->OpeningDirection = OpeningDirections(ReadInt(object, "openingDirection"));
  aperture->HingesDirection = HingesDirections(ReadInt(object, "hingesDirection"));
  aperture->MountingDepth = ReadLength(object, "mountingDepth");
  aperture->MountingHeight = ReadLength(object, "mountingHeight");
  ReadAttachments(object, *aperture);
  const Json& front = Member(object, "frontHalfAperture");
  ReadHalf(front, *aperture->FrontHalf);
  // Comes after ReadHalf, which puts a new face into the half: a plane set on the earlier face
  // would be lost with it.
  aperture->SetFrontHalfCoordinateSpace(ReadSpace(Member(front, "FrontFace")));
  ReadHalf(Member(object, "backHalfAperture"), *aperture->BackHalf);
  return aperture;
}

// --- Catalogue objects

Json WriteRoomObject(const RoomObject& roomObject, int id) {
  Json object;
  object["id"] = id;
  // The whole catalogue record is embedded, so unlike a door or window this object can be read
  // without its catalogue.
  object["Data"] = WriteRoomObjectData(*roomObject.Data);
  WritePosition(object, roomObject);
  WriteAttachments(object, roomObject);
  return object;
}

Ref<RoomObject> ReadRoomObject(const Json& object) {
  const auto roomObject = New<RoomObject>(ReadRoomObjectData(Member(object, "Data")));
  ReadPosition(object, *roomObject);
  ReadAttachments(object, *roomObject);
  return roomObject;
}

// --- Roof slopes

struct BevelFace {
  // Pairs a JSON key with a pointer to the member that holds the face, so that one loop can handle
  // all six.
  const char* Key;
  Ref<ConstructionFace> RoofBevel::*Face;
};
// Both directions run through this table, which keeps their keys the same. A changed key would
// make existing projects unreadable.
constexpr BevelFace BevelFaces[] = {
    {"BackFace", &RoofBevel::BackFace},           {"FrontFace", &RoofBevel::FrontFace},
    {"LeftBackFace", &RoofBevel::LeftBackFace},   {"LeftFrontFace", &RoofBevel::LeftFrontFace},
    {"RightBackFace", &RoofBevel::RightBackFace}, {"RightFrontFace", &RoofBevel::RightFrontFace}};

Json WriteRoofBevel(const RoofBevel& bevel, int id) {
  Json object;
  object["id"] = id;
  WriteLength(object, "distanceFromWallTop", bevel.DistanceFromWallTop);
  WriteAngle(object, "angle", bevel.Angle);
  // The pointer to member yields a Ref, which the outer star dereferences, so none of the six
  // faces may be null.
  for (const BevelFace& face : BevelFaces) object[face.Key] = WriteConstructionFace(*(bevel.*face.Face));
  WriteCaps(object, bevel.AdditionalFaces, *bevel.FrontFace);
  WriteAttachments(object, bevel);
  return object;
}

Ref<RoofBevel> ReadRoofBevel(const Json& object) {
  const auto bevel = New<RoofBevel>();
  bevel->DistanceFromWallTop = ReadLength(object, "distanceFromWallTop");
  bevel->Angle = ReadAngle(object, "angle");
  for (const BevelFace& face : BevelFaces) (*bevel).*face.Face = ReadFace(*bevel, object, face.Key);
  // Read separately from the table, since the number of caps varies and they can be missing from
  // the file.
  bevel->AdditionalFaces = ReadCaps(*bevel, object);
  ReadAttachments(object, *bevel);
  return bevel;
}

// --- The whole room

// The JSON lists of murals, in the order of OrderMurals.
constexpr const char* MuralLists[] = {"blocks", "sanitaryMurals", "freeMurals", "cornerMurals"};

// Runs `action` on one binding, and leaves the binding out if it refers to a deleted element: that must not prevent
// saving or opening the rest of the room.
template <class Action>
void SkipIfStale(Action action) {
  try {
    // The actions convert the binding inside the call of push_back, so a failed conversion adds
    // nothing to the list. Errors of other kinds, such as a FormatError for an element of the
    // wrong kind, are passed on.
    action();
  } catch (const MissingElementError& error) {
    DamageReport::Add("A binding is left out: " + std::string(error.what()));
  }
}

template <class T>
void ReadList(const Json& array, Ref<T> (*read)(const Json&), std::vector<Ref<T>>& list, RoomElements& elements) {
  for (const Json& object : array) {
    list.push_back(read(object));
    // The same Ref goes into the list and the table, so a binding read later refers to the very
    // element in the room.
    elements.Add(ReadInt(object, "id"), list.back());
  }
}

void ReadWalls(const Json& object, Room& room, RoomElements& elements) {
  for (const auto& [key, wall] : Member(object, "walls").items()) {
    // The wall's id is its key in the JSON object, so it has to be parsed from text. A key that is
    // no number raises an error.
    const std::optional<int> id = NumberText::ReadInt(key);
    if (!id) throw FormatError("The room has a wall without a number: " + key);
    room.Walls.push_back(ReadWall(wall));
    elements.Add(*id, room.Walls.back());
  }
  // Starts only when all walls are in the table, since a joint can refer to any two of them.
  for (const Json& knot : Member(object, "wall-knots")) elements.Add(ReadInt(knot, "id"), ReadKnot(knot, elements));
  // Walls get their ends from the knots, so whether one is missing shows only after the last knot.
  if (!RoomVerifier::VerifyWallsConnections(room)) throw FormatError("A wall of the room has no start or no end.");
}

}  // namespace

Json SerializeRoom(const Room& room) {
  RoomElements elements;
  // One counter serves all kinds of element. If four walls and four knots are written, the walls
  // get 0 to 3, the knots 4 to 7, the floor 8 and the first mural 9.
  int nextId = 0;
  const auto number = [&](const Ref<ModelObject>& element) {
    // Entering the element together with numbering it ensures that IdOf knows every number given
    // out through this function.
    elements.Add(nextId, element);
    return nextId++;
  };

  Json object;
  object["name"] = room.RoomName;
  object["description"] = room.RoomDescription;
  WriteLength(object, "wall-height", room.WallHeight);
  Json& walls = object["walls"] = Json::object();
  for (const Ref<Wall>& wall : OrderWalls(room)) walls[std::to_string(number(wall))] = WriteWall(*wall);

  // The knots are numbered right after the walls, but are put into the object only after the floor
  // and the ceiling.
  Json knots = Json::array();
  for (const Ref<WallKnot>& knot : OrderKnots(room)) knots.push_back(WriteKnot(knot, number(knot), elements));
  // The floor uses up a number without being entered in `elements`, so the murals continue after
  // it. The ceiling gets no number.
  object["floor"] = {{"id", nextId++}, {"Face", WriteConstructionFace(*room.Floor->Face)}};
  object["ceiling"]["Face"] = WriteConstructionFace(*room.Ceiling->Face);
  object["wall-knots"] = std::move(knots);

  // All four lists are made in advance, because ParseRoom asks for each of them even if the room
  // has no such mural.
  for (const char* list : {"blocks", "sanitaryMurals", "cornerMurals", "freeMurals"}) object[list] = Json::array();
  // The numbers follow OrderMurals across all classes, and ListOf then spreads the murals over the
  // lists.
  for (const Ref<Mural>& mural : OrderMurals(room))
    object[ListOf(*mural)].push_back(WriteMural(*mural, number(mural), room));
  const auto writeList = [&](const char* key, const auto& list, auto write) {
    // The array is made even for an empty list, as ParseRoom requires the key.
    Json& array = object[key] = Json::array();
    for (const auto& element : list) array.push_back(write(*element, number(element)));
  };
  writeList("apertures", room.Apertures,
            [&](const Aperture& aperture, int id) { return WriteAperture(aperture, id, room); });
  writeList("roomObjects", room.Objects, WriteRoomObject);
  writeList("roofBevels", room.RoofBevels, WriteRoofBevel);

  // Written last, when every element that a binding can name has its number. A binding to an
  // element that has left the room is skipped and reported.
  Json& bindings = object["bindings"] = Json::array();
  for (const Ref<Binding>& binding : room.Bindings)
    SkipIfStale([&] { bindings.push_back(BindingSerializer::SerializeBinding(*binding, elements)); });
  return object;
}

Ref<Room> ParseRoom(const Json& object) {
  RoomElements elements;
  const auto room = New<Room>(ReadLength(object, "wall-height"));
  room->RoomName = ReadString(object, "name");
  room->RoomDescription = ReadString(object, "description");
  // Must precede the bindings, which can refer to walls and knots by their ids.
  ReadWalls(object, *room, elements);
  // The floor and the ceiling already exist in the new room, and only their faces are replaced.
  room->Floor->Face = ReadFace(*room->Floor, Member(object, "floor"), "Face");
  // Older projects don't store the ceiling.
  if (object.contains("ceiling")) room->Ceiling->Face = ReadFace(*room->Ceiling, Member(object, "ceiling"), "Face");

  // The murals end up grouped by list. MuralLists, unlike the order in which SerializeRoom creates
  // the lists, decides their order in the room.
  for (const char* list : MuralLists) {
    for (const Json& mural : Member(object, list)) {
      room->Murals.push_back(ReadMural(list, mural));
      elements.Add(ReadInt(mural, "id"), room->Murals.back());
    }
  }
  ReadList(Member(object, "apertures"), ReadAperture, room->Apertures, elements);
  ReadList(Member(object, "roomObjects"), ReadRoomObject, room->Objects, elements);
  ReadList(Member(object, "roofBevels"), ReadRoofBevel, room->RoofBevels, elements);
  // By now all elements are in the table, so an id that can't be found belongs to none of them,
  // and only that binding is dropped.
  for (const Json& binding : Member(object, "bindings"))
    SkipIfStale([&] { room->Bindings.push_back(BindingSerializer::DeserializeBinding(binding, elements)); });
  // A second pass over the corner murals, because finding the front of an older one needs the
  // binding to its corner. The table leads from the stored id to the mural that was read above.
  for (const Json& mural : Member(object, "cornerMurals"))
    PutFrontFaceFirst(mural, *elements.Get<CornerMural>(ReadInt(mural, "id")), *room);
  // Runs on the complete room, with its elements, bindings and the order of faces restored.
  RepairRoom(*room);
  return room;
}

Ref<Room> ParseMeasuredRoom(const Json& object) {
  const Ref<Room> room = ParseRoom(object);
  // Takes each wall's length after ParseRoom has finished, including RepairRoom, and enters it
  // both as the measured and as the present length. The two therefore agree at the start: a wall 3
  // m long gets 3 m in both.
  for (const Ref<Wall>& wall : room->Walls) {
    const Distance length = WallExtensions::Length(*wall);
    wall->Measure = {.Length = length, .Present = length};
  }
  return room;
}

}  // namespace tessor
