/*
 * Turns the XML description of a door or window into a ConstructiveAperture. LoadAperture parses
 * the text and reads the aperture's own attributes; ReadElements then walks the element tree,
 * where ReadKind picks a reader from Kinds and ReadLayout adds the box that every kind has. The
 * attribute readers give defaults for what is missing and raise an error for what is malformed,
 * which abandons the whole aperture. The links to the parents are set last, when the tree is
 * complete.
 */
#include "model/products/ApertureSerializer.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>

#include "model/products/ApertureElements.h"
#include "model/products/ConstructiveAperture.h"
#include "model/settings/Settings.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

using pugi::xml_node;

// As this never returns, ReadFlag can end with a call to it and needs no value to return there.
[[noreturn]] void Refuse(const std::string& what) {
  throw FormatError("The description of a door or window is malformed: " + what);
}

// --- Attributes. A missing attribute reads as its default.

double ReadNumber(xml_node node, const char* name) {
  const pugi::xml_attribute attribute = node.attribute(name);
  if (!attribute) return 0;
  const std::optional<double> number = NumberText::ReadDouble(attribute.value());
  // Without this limit, a huge number could overflow the conversions to float and int64_t that the
  // callers make.
  constexpr double largest = 1e10;  // no valid size or id is this large
  if (!number || std::abs(*number) > largest) Refuse(name);
  return *number;
}

float ReadFloat(xml_node node, const char* name) { return float(ReadNumber(node, name)); }
Distance ReadLength(xml_node node, const char* name) { return Distance::FromMM(ReadFloat(node, name)); }
// The limit in ReadNumber is above the range of int, so the number goes through int64_t, which
// holds it, and then wraps: 3000000000 becomes -1294967296. A material's id and the references to
// it are both read here, so they still match. Fractions are cut off.
int ReadId(xml_node node, const char* name) { return int(int64_t(ReadNumber(node, name))); }

// A missing attribute has an empty value in pugixml, so missing and empty both give the fallback.
// The letter case counts: "True" is refused.
bool ReadFlag(xml_node node, const char* name, bool fallback = false) {
  const std::string_view value = node.attribute(name).value();
  if (value.empty()) return fallback;
  if (value == "true" || value == "1") return true;
  if (value == "false" || value == "0") return false;
  Refuse(name);
}

template <class T>
struct Name {
  std::string_view Text;
  T Value;
};
// ReadName takes the first entry of a table for a missing or empty attribute. The order therefore
// sets the defaults: an aperture is a Window, and a leaf has the hinge side none.
constexpr Name<OpeningType> OpeningTypes[] = {{"Window", OpeningType::Window}, {"Door", OpeningType::Door}};
constexpr Name<HingesDirections> HingeSides[] = {
    {"none", HingesDirections::none}, {"Left", HingesDirections::Left}, {"Right", HingesDirections::Right}};

template <class T, size_t count>
T ReadName(xml_node node, const char* name, const Name<T> (&names)[count]) {
  const std::string_view text = node.attribute(name).value();
  if (text.empty()) return names[0].Value;
  const auto found = std::ranges::find(names, text, &Name<T>::Text);
  if (found == std::end(names)) Refuse(name);
  return found->Value;
}

// An element's class is in its attribute "type", under whichever XML namespace prefix.
std::string_view ReadClass(xml_node node) {
  // The colon is part of the match, so "xsi:type" is found but a plain "type" is not. The result
  // points into the document and is valid only as long as that is.
  for (const pugi::xml_attribute attribute : node.attributes())
    if (std::string_view(attribute.name()).ends_with(":type")) return attribute.value();
  return {};
}

// --- Elements

xml_node RequireChild(xml_node node, const char* name) {
  const xml_node child = node.child(name);
  if (!child) Refuse(name);
  return child;
}

IndexedShape ReadShape(xml_node item, const char* name) {
  // A missing child gives an empty text here, so TryParseFromString decides about that case too.
  std::optional<IndexedShape> shape = IndexedShape::TryParseFromString(item.child_value(name));
  if (!shape) throw InvalidOperationError("Can't parse provided shape!");
  return *std::move(shape);
}

// An element refers to its material by an id from the document's Materials list. Returns null for an unlisted id.
Ref<const Material> ReadMaterial(xml_node item, const char* idName) {
  const int id = ReadId(item, idName);
  // The search starts at the root, so it works for an element at any depth. The first entry with
  // the id wins. If the list is missing, the loop has nothing to visit and the result is null. An
  // element without the attribute looks for id 0.
  for (const xml_node description : item.root().first_element_by_path("ApertureDescriptor/Materials").children()) {
    if (ReadId(description, "MaterialID") != id) continue;
    std::string preset = description.attribute("Template").value();
    if (preset.empty()) Refuse("Template");
    // Only the letters a to z are raised, whatever the locale: "oak_2" becomes "OAK_2".
    for (char& letter : preset)
      if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
    // Each call makes a new object, so two elements with the same id don't share their material.
    const Ref<Material> material = New<Material>();
    material->Boolean.Set("core_material", true);
    material->String.Set("preset", std::move(preset));
    return material;
  }
  return {};
}

Ref<ConstructiveElement> ReadSingleProfile(xml_node item) {
  // These two children must be there, even if empty; the attributes within them may be missing and
  // then read as 0.
  const xml_node length = RequireChild(item, "Length"), rotation = RequireChild(item, "Rotation");
  const Ref<SingleProfileElement> element = New<SingleProfileElement>();
  element->Profile = ReadShape(item, "Profile");
  element->ProfileWidth = ReadLength(item, "ProfileWidth");
  element->ProfileThickness = ReadLength(item, "ProfileThickness");
  element->Material = ReadMaterial(item, "MaterialID");
  element->WidthRelative = ReadFloat(length, "WidthRelative");
  element->HeightRelative = ReadFloat(length, "HeightRelative");
  element->LengthAbs = ReadLength(length, "LengthAbsolute");
  element->Rotation = {ReadFloat(rotation, "X"), ReadFloat(rotation, "Y"), ReadFloat(rotation, "Z")};
  element->ShiftZ = ReadLength(item, "ShiftZ");
  element->ShiftZRelative = ReadFloat(item, "ShiftZRel");
  return element;
}

Ref<ConstructiveElement> ReadFrame(xml_node item) {
  const Ref<FrameElement> element = New<FrameElement>();
  element->Profile = ReadShape(item, "ProfileShape");
  element->Material = ReadMaterial(item, "MaterialID");
  return element;
}

Ref<ConstructiveElement> ReadDoubleSideFrame(xml_node item) {
  const Ref<DoubleSideFrameElement> element = New<DoubleSideFrameElement>();
  element->Profile = ReadShape(item, "ProfileShape");
  element->InnerMaterial = ReadMaterial(item, "InnerMaterialID");
  element->OuterMaterial = ReadMaterial(item, "OuterMaterialID");
  element->FrameWidthAbs = ReadLength(item, "FrameWidthAbs");
  element->FrameWidthRel = ReadFloat(item, "FrameWidthRel");
  element->FrameThicknessAbs = ReadLength(item, "FrameThicknessAbs");
  element->FrameThicknessRel = ReadFloat(item, "FrameThicknessRel");
  // The fallback is true, so the lower edge goes without a frame only if the description says so.
  element->BottomFrame = ReadFlag(item, "BottomFrame", true);
  return element;
}

Ref<ConstructiveElement> ReadGlass(xml_node item) {
  const Ref<GlassElement> element = New<GlassElement>();
  element->Material = ReadMaterial(item, "MaterialID");
  // The conversion keeps the number within 0 to 255 by taking it modulo 256: 258 would read as 2.
  element->GlassNumber = uint8_t(ReadId(item, "GlassNumber"));
  element->GlassThickness = ReadLength(item, "GlassThickness");
  element->Thickness = ReadLength(item, "Thickness");
  return element;
}

Ref<ConstructiveElement> ReadRubberSealant(xml_node item) {
  const Ref<RubberSealantElement> element = New<RubberSealantElement>();
  element->Profile = ReadShape(item, "ProfileShape");
  element->Material = ReadMaterial(item, "MaterialID");
  element->Width = ReadLength(item, "ProfileWidth");
  element->Thickness = ReadLength(item, "ProfileThickness");
  return element;
}

Ref<ConstructiveElement> ReadHorizontalProfile(xml_node item) {
  const Ref<HorizontalProfileElement> element = New<HorizontalProfileElement>();
  element->Profile = ReadShape(item, "ProfileShape");
  element->Material = ReadMaterial(item, "MaterialID");
  element->Length = ReadLength(item, "Length");
  element->TransformY = ReadFloat(item, "TransformY");
  element->TransformZ = ReadFloat(item, "TransformZ");
  return element;
}

Ref<ConstructiveElement> ReadHandle(xml_node item) {
  const Ref<HandleElement> element = New<HandleElement>();
  element->HandleID = ReadId(item, "HandleID");
  return element;
}

// Ties the class in the XML to the type and to the function that reads it. A new kind of element
// needs a row here, and its name in NameOf has to match the ElementType in the descriptions.
constexpr struct {
  std::string_view Class;
  ConstructiveElementType ElementType;
  Ref<ConstructiveElement> (*Read)(xml_node);
} Kinds[] = {{"SingleProfileDescriptor", ConstructiveElementType::SingleProfile, ReadSingleProfile},
             {"FrameElementDescriptor", ConstructiveElementType::ProfileFrame, ReadFrame},
             {"DoubleSideFrameDescriptor", ConstructiveElementType::DoubleSidedFrame, ReadDoubleSideFrame},
             {"GlassElementDescriptor", ConstructiveElementType::Glass, ReadGlass},
             {"RubberElementDescriptor", ConstructiveElementType::RubberSealant, ReadRubberSealant},
             {"HorizontalProfileDescriptor", ConstructiveElementType::HorizontalProfile, ReadHorizontalProfile},
             {"HandleElementDescriptor", ConstructiveElementType::Handle, ReadHandle}};

Ref<ConstructiveElement> ReadKind(xml_node item) {
  // The class alone selects the reader; ElementType is only compared with it, and may be missing.
  // A GlassElementDescriptor with the ElementType "Handle" raises an InvalidCastError. An element
  // without a class fits no row and ends in the NotImplementedError.
  const std::string_view itsClass = ReadClass(item), type = item.attribute("ElementType").value();
  for (const auto& kind : Kinds) {
    if (kind.Class != itsClass) continue;
    if (!type.empty() && type != NameOf(kind.ElementType))
      throw InvalidCastError("An element of a door or window has two kinds.");
    return kind.Read(item);
  }
  throw NotImplementedError("Doors and windows have no elements of this kind: " + std::string(itsClass));
}

ElementLayout ReadLayout(xml_node item) {
  ElementLayout layout;
  layout.EdgeShiftAll = ReadLength(item, "EdgeShiftAll");
  layout.ShiftXRel = ReadFloat(item, "ShiftXRel");
  layout.ShiftXAbs = ReadLength(item, "ShiftXAbs");
  layout.ShiftYRel = ReadFloat(item, "ShiftYRel");
  layout.ShiftYAbs = ReadLength(item, "ShiftYAbs");
  layout.WidthRel = ReadFloat(item, "WidthRel");
  layout.WidthAbs = ReadLength(item, "WidthAbs");
  layout.HeightRel = ReadFloat(item, "HeightRel");
  layout.HeightAbs = ReadLength(item, "HeightAbs");
  layout.ShiftNormalRel = ReadFloat(item, "ShiftNormalRel");
  layout.ShiftNormalAbs = ReadLength(item, "ShiftNormalAbs");

  // An axis without any size takes the parent's full extent. The axes are judged apart: with
  // WidthAbs 50 and nothing else given, the width stays at 50 mm while HeightRel becomes 100. Abs
  // makes a negative size count as given, and the small tolerance treats rounding remains as zero.
  const auto fillParentByDefault = [](float& relative, Distance absolute) {
    constexpr float nothing = 1e-5f;
    if (std::abs(relative) < nothing && absolute.Abs() < Distance::FromMM(nothing)) relative = 100;
  };
  fillParentByDefault(layout.WidthRel, layout.WidthAbs);
  fillParentByDefault(layout.HeightRel, layout.HeightAbs);
  return layout;
}

// Reads a list of elements, and their children by recursion. Every element makes the call for the
// next depth, even if it has no children. So elements may lie at depths 0 to 63, and one at 64 is
// refused, as its call arrives with 65. The limit bounds the stack here and also in the setters
// that later go down the finished tree.
std::vector<Ref<ConstructiveElement>> ReadElements(xml_node list, int depth = 0) {
  constexpr int deepest = 64;
  if (depth > deepest) Refuse("too many levels");
  std::vector<Ref<ConstructiveElement>> elements;
  for (const xml_node item : list.children("ElementDescriptor")) {
    const Ref<ConstructiveElement> element = ReadKind(item);
    element->Layout = ReadLayout(item);
    element->IsTransformable = ReadFlag(item, "IsTransformable");
    element->SetDestinationOrientation(item.attribute("DestinationOrientation").value());
    // Without a ChildElements node this passes a null node, whose list is empty, and the recursion
    // ends.
    element->ChildElements = ReadElements(item.child("ChildElements"), depth + 1);
    elements.push_back(element);
  }
  return elements;
}

// --- The whole document

MultilingualStringContainer ReadTitle(xml_node aperture) {
  MultilingualStringContainer title;
  for (const xml_node translation : aperture.child("Translations").children("TranslationDescriptor"))
    title.Add(translation.attribute("Language").value(), translation.attribute("Translation").value());
  // Without an entry in DefaultLanguage all translations are dropped, and the title is made from
  // the Name attribute alone.
  const bool hasEnglish = std::ranges::count(title.Data, DefaultLanguage, &std::pair<std::string, std::string>::first);
  return hasEnglish ? title : MultilingualStringContainer(aperture.attribute("Name").value());
}

// A door is a swinging door if any of its parts has a rotation; otherwise it slides.
DoorTransformationType ReadMovement(xml_node aperture) {
  // The search covers all descendants at any depth and stops at the first match. A Transformation
  // of another class doesn't count, so such a door slides.
  const xml_node turning = aperture.find_node([](xml_node node) {
    return std::string_view(node.name()) == "Transformation" && ReadClass(node) == "RotateTransformDescriptor";
  });
  return turning ? DoorTransformationType::Rotate : DoorTransformationType::Slide;
}

}  // namespace

Ref<const ConstructiveAperture> ApertureSerializer::LoadAperture(std::string_view text) {
  // The nodes are only handles into this document, so it has to live until the last of them is
  // read. It parses a copy of `text`.
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
  if (!result) Refuse(result.description());
  const xml_node description = RequireChild(document, "ApertureDescriptor");
  const xml_node size = RequireChild(description, "SizeDescriptor");

  const Ref<ConstructiveAperture> aperture = New<ConstructiveAperture>();
  aperture->Metadata =
      New<const ConstructiveAperture::ApertureMetadata>(description.attribute("Name").value(), ReadTitle(description));
  aperture->OpeningType = ReadName(description, "OpeningType", OpeningTypes);
  // The order is width, thickness, height. The thickness comes from the settings, as the Depth in
  // the description is the mounting depth.
  aperture->BaseScale = {ReadLength(size, "FixedWidth"), Settings::DefaultApertureThickness,
                         ReadLength(size, "FixedHeight")};
  aperture->DefaultMountingDepth = ReadLength(size, "Depth");
  aperture->CanChangeHinges = ReadFlag(description, "CanChangeHinges");
  aperture->CanChangeOpeningDirection = ReadFlag(description, "CanChangeDirection");
  // Hinges that can't be changed give none here, whatever sides the leaves name below.
  aperture->DefaultHingesDirection = aperture->CanChangeHinges ? HingesDirections::Left : HingesDirections::none;
  if (aperture->OpeningType == OpeningType::Door) aperture->DoorTransformationType = ReadMovement(description);
  for (const xml_node leaf : description.child("ApertureOpenings").children("ApertureOpeningDescriptor"))
    aperture->ApertureOpeningsData.push_back({ReadFloat(leaf, "Size"), ReadName(leaf, "HingeDirection", HingeSides)});
  aperture->Elements = ReadElements(description.child("Elements"));
  // This has to follow ReadElements, since the setters reach only children that are already in the
  // tree. Null marks the top level, yet the call still points each descendant to its direct
  // parent. ParentAperture is a plain pointer, so an element doesn't keep its aperture alive.
  for (const Ref<ConstructiveElement>& element : aperture->Elements) {
    element->SetParentAperture(aperture.get());
    element->SetParentElement(nullptr);
  }
  return aperture;
}

}  // namespace tessor
