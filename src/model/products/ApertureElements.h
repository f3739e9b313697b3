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

// What doors and windows are built of. Sizes and places can follow the size of the opening: what ends in Rel or
// Relative is in percent of it, and the absolute part is added.
namespace tessor {

struct ConstructiveAperture;

// Descriptions may name the last two kinds, but no element is built for them.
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
// The name of the kind, as descriptions spell it.
std::string_view NameOf(ConstructiveElementType type);

// The hinge side to which an element belongs. One of the other side is left out.
enum class TransformOrientation { Undefined = 0, Left = 1, Right = 2 };

// The box of an element within that of its parent.
struct ElementLayout {
  Distance EdgeShiftAll;  // the parent's box shrinks by this on every side first
  float ShiftXRel = 0, ShiftYRel = 0;
  Distance ShiftXAbs, ShiftYAbs;
  float WidthRel = 0, HeightRel = 0;
  Distance WidthAbs, HeightAbs;
  float ShiftNormalRel = 0;  // of the thickness for which the construction was made
  Distance ShiftNormalAbs;
};

// A node in the tree of which a door or window is built. It owns its children.
class ConstructiveElement {
 public:
  ConstructiveElement();
  virtual ~ConstructiveElement() = default;

  virtual ConstructiveElementType ElementType() const = 0;
  // The kind and a serial number: "Glass: 7".
  std::string ToString() const;

  // Leaves the child's parents as they are. Raises an ArgumentNullError for no element.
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
  // Those of the elements that have the ElementType of this one.
  std::vector<Ref<ConstructiveElement>> SelectSameKind(std::vector<Ref<ConstructiveElement>> elements) const;

  bool Enabled() const { return _enabled; }
  void SetEnabled(bool value, bool setChildren = true);
  // Sets the ParentAperture of all descendants too.
  void SetParentAperture(const ConstructiveAperture* aperture);
  // Also makes each descendant point to its direct parent.
  void SetParentElement(const ConstructiveElement* element);
  // Takes "left" and "right" in any letter case; any other text is Undefined.
  void SetDestinationOrientation(std::string_view side);

  ElementLayout Layout;
  bool IsTransformable = false;  // the element moves when the door or window is opened
  TransformOrientation DestinationOrientation = TransformOrientation::Undefined;
  const ConstructiveAperture* ParentAperture = nullptr;
  const ConstructiveElement* ParentElement = nullptr;  // none at the top level
  std::vector<Ref<ConstructiveElement>> ChildElements;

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
  float WidthRelative = 0, HeightRelative = 0;  // its length follows both sizes of the opening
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
  bool BottomFrame = true;  // it runs along the lower edge too
};

struct GlassElement : ElementOfKind<ConstructiveElementType::Glass> {
  Ref<const tessor::Material> Material;
  int GlassNumber = 0;      // of panes
  Distance GlassThickness;  // of one
  Distance Thickness;       // of all, with the gaps between them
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
  int HandleID = 0;  // of a model in the catalogue
};

}  // namespace tessor
