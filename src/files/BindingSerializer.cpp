/*
 * Converts bindings to and from JSON by means of two tables, Parents and Children, with one entry
 * for each class that can be stored. Writing finds the entry by the side's class, reading by its
 * "type" string, and both then call the entry's function. Elements are stored as ids, which
 * RoomElements translates, so it must know a binding's elements before the binding is read.
 */
#include "files/BindingSerializer.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <typeinfo>

#include "model/derived/AperturableHelper.h"
#include "model/derived/ApertureBinding.h"
#include "model/room/Bindings.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

using BindingSerializer::TypePrefix;

// The file stores the position in Punkts, so the list must have the same order after loading, or
// the binding would end up at another point.
int IndexOf(const Ref<Punkt>& punkt, const RoomObject& object) {
  const std::vector<Ref<Punkt>>& punkts = object.Data->Punkts;
  const auto found = std::ranges::find(punkts, punkt);
  if (found == punkts.end()) throw MissingElementError("The object doesn't have this connection point any more.");
  return int(found - punkts.begin());
}

Ref<Punkt> ReadPunkt(const Json& side, const RoomObject& object) {
  const int index = ReadInt(side, "punktIndex");
  const std::vector<Ref<Punkt>>& punkts = object.Data->Punkts;
  // The index comes from the file and is checked before use: with three points, 0 to 2 pass, while
  // -1 and 3 raise the error.
  if (index < 0 || index >= int(punkts.size())) throw FormatError("An object doesn't have this connection point.");
  return punkts[index];
}

// The JSON keys of a placement, which differ between the classes of children.
struct PlacementKeys {
  const char *Location, *Angle;
};
// Placed takes one of these by reference as a template argument, so they have to be objects at
// namespace scope, not local ones.
constexpr PlacementKeys Plain{"location", "angle"}, Relative{"relativeLocation", "relativeAngle"};

void WritePlacement(Json& side, const RectangularObjectPlacement& placement, PlacementKeys keys) {
  WriteLength3(side, keys.Location, placement.RelativeLocation);
  WriteAngle(side, keys.Angle, placement.RelativeAngle);
}

// Fills in the child it is given and returns the same one, so that callers can create and place it
// in one expression.
template <class TChild>
Ref<TChild> ReadPlacement(const Json& side, Ref<TChild> child, PlacementKeys keys) {
  child->RelativeLocation = ReadLength3(side, keys.Location);
  child->RelativeAngle = ReadAngle(side, keys.Angle);
  return child;
}

// How one class of binding parent or child is stored. WriteSide has already written "type" and "dataModelId" when it
// calls Write.
template <class Side>
struct SideFormat {
  // Without TypePrefix, which WriteSide adds and ReadSide strips.
  std::string_view Type;
  const std::type_info& Class;
  // A plain function pointer, so a lambda used here can't capture anything. What it needs must
  // come through the parameters or as template arguments, as `keys` does in Placed.
  void (*Write)(Json& json, const Side& side, const RoomElements& elements);
  Ref<Side> (*Read)(const Json& json, const RoomElements& elements);
};

template <class T>
Ref<T> ReadItem(const Json& json, const RoomElements& elements) {
  return elements.Get<T>(ReadInt(json, "dataModelId"));
}

// The format of a parent or child that stores nothing but the id of its element.
template <class Side, class T, class Item>
SideFormat<Side> Bare(std::string_view type) {
  // Write has nothing to add, as the id is already there. For WallBindingParent, Read looks up a
  // Wall by that id and builds the parent from it.
  return {type, typeid(T), [](Json&, const Side&, const RoomElements&) {},
          [](const Json& json, const RoomElements& elements) -> Ref<Side> {
            return New<T>(ReadItem<Item>(json, elements));
          }};
}

// The format of a child that also stores its location and angle relative to the parent.
template <class T, class Item, const PlacementKeys& keys>
SideFormat<BindingChild> Placed(std::string_view type) {
  return {type, typeid(T),
          [](Json& json, const BindingChild& side, const RoomElements&) {
            // The cast can't fail, because WriteSide has compared the class with typeid(T) before
            // it calls this.
            WritePlacement(json, dynamic_cast<const T&>(side), keys);
          },
          [](const Json& json, const RoomElements& elements) -> Ref<BindingChild> {
            return ReadPlacement(json, New<T>(ReadItem<Item>(json, elements)), keys);
          }};
}

void WritePin(Json& json, const BindingChild& side, const RoomElements&) {
  const auto& child = dynamic_cast<const RoomObjectPinBindingChild&>(side);
  // The index counts within the child's own Item, the object whose id is in "dataModelId". ReadPin
  // looks it up in that same object.
  json["punktIndex"] = IndexOf(child.Pin, *child.Item);
  WritePlacement(json, child, Plain);
}

Ref<BindingChild> ReadPin(const Json& json, const RoomElements& elements) {
  const Ref<RoomObject> object = ReadItem<RoomObject>(json, elements);
  // The object is needed twice: as the child's element and to turn the index back into one of its
  // points.
  return ReadPlacement(json, New<RoomObjectPinBindingChild>(object, ReadPunkt(json, *object)), Plain);
}

void WriteSocket(Json& json, const BindingParent& side, const RoomElements&) {
  const auto& parent = dynamic_cast<const RoomObjectSocketBindingParent&>(side);
  json["punktIndex"] = IndexOf(parent.Socket, *parent.RoomObject);
}

Ref<BindingParent> ReadSocket(const Json& json, const RoomElements& elements) {
  const Ref<RoomObject> object = ReadItem<RoomObject>(json, elements);
  return New<RoomObjectSocketBindingParent>(object, ReadPunkt(json, *object));
}

// An aperture stores two ids: its own in "dataModelId" and that of the object it sits in here. The
// second is needed because the child is built from both.
void WriteApertureSide(Json& json, const BindingChild& side, const RoomElements& elements) {
  const auto& child = dynamic_cast<const ApertureBindingChild&>(side);
  json["parentDataModelId"] = elements.IdOf(child.Aperturable->AperturableObject());
  // X is the place in the face as the helper works it out, not the child's own RelativeDistance.X;
  // Y is stored unchanged.
  WriteLength2(json, "relativeDistance", {BindingHelper::GetPlaceInFace(child).X, child.RelativeDistance.Y});
  WriteAngle(json, "relativeAngle", child.RelativeAngle);
}

Ref<BindingChild> ReadApertureSide(const Json& json, const RoomElements& elements) {
  // The host is found by the id in the child's JSON, not through the binding's parent, so a child
  // can be read by itself.
  const Ref<ModelObject> host = elements.Get<ModelObject>(ReadInt(json, "parentDataModelId"));
  const auto child =
      New<ApertureBindingChild>(ReadItem<Aperture>(json, elements), AperturableHelper::GetAperturable(host));
  child->RelativeDistance = ReadLength2(json, "relativeDistance");
  child->RelativeAngle = ReadAngle(json, "relativeAngle");
  return child;
}

// The names are part of the file format: renaming one would make existing projects with that class
// unreadable. The order doesn't matter, because classes and names are compared for equality.
const SideFormat<BindingChild> Children[] = {
    Placed<SanitaryMuralBindingChild, SanitaryMural, Plain>("SanitaryMuralBindingChild"),
    Bare<BindingChild, RoofBevelBindingChild, RoofBevel>("RoofBevelBindingChild"),
    Placed<RoomObjectBindingChild, RoomObject, Plain>("RoomObjectBindingChild"),
    {"RoomObjectPinBindingChild", typeid(RoomObjectPinBindingChild), WritePin, ReadPin},
    {"ApertureBindingChild", typeid(ApertureBindingChild), WriteApertureSide, ReadApertureSide},
    Placed<CornerMuralBindingChild, Mural, Relative>("CornerMuralBindingChild"),
};

// The socket parent is spelled out rather than made by Bare, because it stores a "punktIndex"
// besides its id.
const SideFormat<BindingParent> Parents[] = {
    Bare<BindingParent, WallBindingParent, Wall>("WallBindingParent"),
    Bare<BindingParent, RoofBevelBindingParent, RoofBevel>("RoofBevelBindingParent"),
    Bare<BindingParent, WallKnotBindingParent, WallKnot>("WallKnotBindingParent"),
    Bare<BindingParent, MuralBindingParent, Mural>("MuralBindingParent"),
    Bare<BindingParent, RoomObjectBindingParent, RoomObject>("RoomObjectBindingParent"),
    {"RoomObjectSocketBindingParent", typeid(RoomObjectSocketBindingParent), WriteSocket, ReadSocket},
};

template <class Side>
Json WriteSide(std::span<const SideFormat<Side>> formats, const Side& side, const Ref<ModelObject>& element,
               const RoomElements& elements) {
  for (const SideFormat<Side>& format : formats) {
    // This compares the exact class. An object of a derived class without an entry isn't stored as
    // its base, which would lose data, but ends in the error below.
    if (format.Class != typeid(side)) continue;
    Json json;
    json["type"] = std::string(TypePrefix) + std::string(format.Type);
    json["dataModelId"] = elements.IdOf(element);
    format.Write(json, side, elements);
    return json;
  }
  throw NotSupportedError("This kind of binding can't be stored.");
}

template <class Side>
Ref<Side> ReadSide(std::span<const SideFormat<Side>> formats, const Json& json, const RoomElements& elements) {
  const std::string type = ReadString(json, "type");
  // The prefix is tested first because substr throws for a position beyond the end of a shorter
  // string. The rest must then equal the name in full, so "RoomObjectBindingParent" isn't mistaken
  // for "RoomObjectSocketBindingParent".
  for (const SideFormat<Side>& format : formats)
    if (type.starts_with(TypePrefix) && type.substr(TypePrefix.size()) == format.Type)
      return format.Read(json, elements);
  throw FormatError("The project has a binding of an unknown kind: " + type);
}

}  // namespace

Json BindingSerializer::SerializeBinding(const Binding& binding, const RoomElements& elements) {
  Json object;
  // The template argument is given explicitly, since the compiler can't deduce a span's element
  // type from an array.
  object["parent"] = WriteSide<BindingParent>(Parents, *binding.Parent, binding.Parent->DataModelParent(), elements);
  object["child"] = WriteSide<BindingChild>(Children, *binding.Child, binding.Child->DataModelChild(), elements);
  return object;
}

Ref<Binding> BindingSerializer::DeserializeBinding(const Json& object, const RoomElements& elements) {
  // The parent is read in a statement of its own, so if both sides are faulty, the parent's error
  // is the one raised.
  const Ref<BindingParent> parent = ReadSide<BindingParent>(Parents, Member(object, "parent"), elements);
  return New<Binding>(parent, ReadSide<BindingChild>(Children, Member(object, "child"), elements));
}

}  // namespace tessor
