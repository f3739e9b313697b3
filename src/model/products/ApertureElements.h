#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "geometry/Material.h"
#include "math/measurements/Distance.h"
#include "math/vectors/Float3.h"
#include "model/products/IndexedShape.h"
#include "utility/OfType.h"
#include "utility/Ref.h"

// The elements of which doors and windows are built. Their sizes and positions can follow the size of the opening: a
// field that ends in Rel or Relative is a percentage of that size, and the matching absolute field is added.
namespace tessor {

struct ConstructiveAperture;

// A catalogue description may name Sanitary and SanitaryAnimated, but no element is built for these two types.
enum class ConstructiveElementType {
  SingleProfile = 0,
  ProfileFrame = 1,
  DoubleSidedFrame = 2,
  Glass = 3,
  RubberSealant = 4,
  HorizontalProfile = 5,
  Handle = 6,
  Sanitary = 7,
  SanitaryAnimated = 8
};
// The name of the type, as the catalogue's XML descriptions spell it.
std::string_view NameOf(ConstructiveElementType type);

// The hinge side to which an element belongs. An element is left out when the hinges are on the other side.
enum class TransformOrientation { Undefined = 0, Left = 1, Right = 2 };

// The box of an element within that of its parent.
struct ElementLayout {
  Distance EdgeShiftAll;  // the parent's box shrinks by this on every side first
  float ShiftXRel = 0, ShiftYRel = 0;
  Distance ShiftXAbs, ShiftYAbs;
  float WidthRel = 0, HeightRel = 0;
  Distance WidthAbs, HeightAbs;
  float ShiftNormalRel = 0;  // a percentage of the aperture's catalogue thickness, not of its present one
  Distance ShiftNormalAbs;
};

// A node in the tree of which a door or window is built. It owns its children.
class ConstructiveElement {
 public:
  ConstructiveElement();
  virtual ~ConstructiveElement() = default;

  virtual ConstructiveElementType ElementType() const = 0;

  // Sets the ParentAperture of all descendants too.
  void SetParentAperture(const ConstructiveAperture* aperture);
  // Sets ParentElement, and also points each descendant to its direct parent.
  void SetParentElement(const ConstructiveElement* element);
  // Takes "left" and "right" in any letter case; any other text is Undefined.
  void SetDestinationOrientation(std::string_view side);

  ElementLayout Layout;
  bool IsTransformable = false;  // the element moves when the door or window is opened
  TransformOrientation DestinationOrientation = TransformOrientation::Undefined;
  const ConstructiveAperture* ParentAperture = nullptr;
  const ConstructiveElement* ParentElement = nullptr;  // null at the top level
  std::vector<Ref<ConstructiveElement>> ChildElements;

  // Not used by the planner:
  // The kind and a serial number: "Glass: 7".
  std::string ToString() const;
  // Doesn't set the child's ParentElement or ParentAperture. Raises an ArgumentNullError for null.
  void AddChildElement(Ref<ConstructiveElement> element);
  // Removes the direct children of this kind.
  void DeleteChildElementsOfType(ConstructiveElementType type);
  // These list descendants at any depth, each before its own children.
  std::vector<Ref<ConstructiveElement>> GetAllChildElements() const { return WithDescendants(ChildElements); }
  std::vector<Ref<ConstructiveElement>> GetChildElementsOfType(const ConstructiveElement& sample) const;
  template <class T>
  std::vector<Ref<T>> GetChildElementsOfType() const {
    return OfType<T>(GetAllChildElements());
  }
  // The elements, each followed by its descendants.
  static std::vector<Ref<ConstructiveElement>> WithDescendants(const std::vector<Ref<ConstructiveElement>>& elements);
  // Filters `elements` down to those with the same ElementType as this element.
  std::vector<Ref<ConstructiveElement>> SelectSameKind(std::vector<Ref<ConstructiveElement>> elements) const;
  bool Enabled() const { return _enabled; }
  void SetEnabled(bool value, bool setChildren = true);

 private:
  int _serialNumber;
  bool _enabled = true;
};

template <ConstructiveElementType type>
struct ElementOfKind : ConstructiveElement {
  ConstructiveElementType ElementType() const final { return type; }
};

struct SingleProfileElement : ElementOfKind<ConstructiveElementType::SingleProfile> {
  IndexedShape Profile;
  Distance ProfileWidth, ProfileThickness;
  Ref<const tessor::Material> Material;
  float WidthRelative = 0, HeightRelative = 0;  // percentages of the opening's width and height, added to LengthAbs
  Distance LengthAbs;
  Float3 Rotation;  // radians about x, y and z, in this order
  float ShiftZRelative = 0;
  Distance ShiftZ;
};

struct FrameElement : ElementOfKind<ConstructiveElementType::ProfileFrame> {
  IndexedShape Profile;
  Ref<const tessor::Material> Material;
};

struct DoubleSideFrameElement : ElementOfKind<ConstructiveElementType::DoubleSidedFrame> {
  IndexedShape Profile;
  Ref<const Material> InnerMaterial, OuterMaterial;
  float FrameWidthRel = 0, FrameThicknessRel = 0;
  Distance FrameWidthAbs, FrameThicknessAbs;
  bool BottomFrame = true;  // whether the frame runs along the lower edge too
};

struct GlassElement : ElementOfKind<ConstructiveElementType::Glass> {
  Ref<const tessor::Material> Material;
  int GlassNumber = 0;      // the number of panes
  Distance GlassThickness;  // of one pane
  Distance Thickness;       // of all panes, with the gaps between them
};

struct RubberSealantElement : ElementOfKind<ConstructiveElementType::RubberSealant> {
  IndexedShape Profile;
  Distance Width, Thickness;
  Ref<const tessor::Material> Material;
};

struct HorizontalProfileElement : ElementOfKind<ConstructiveElementType::HorizontalProfile> {
  IndexedShape Profile;
  Distance Length;
  float TransformY = 0, TransformZ = 0;
  Ref<const tessor::Material> Material;
};

struct HandleElement : ElementOfKind<ConstructiveElementType::Handle> {
  int HandleID = 0;  // the id of a handle model in the catalogue
};

}  // namespace tessor
