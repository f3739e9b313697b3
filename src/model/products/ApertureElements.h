#pragma once
#include <vector>

#include "geometry/Material.h"
#include "math/measurements/Distance.h"
#include "math/vectors/Float3.h"
#include "model/products/IndexedShape.h"
#include "utility/Ref.h"

// What doors and windows are built of. Sizes and places can follow the size of the opening: what ends in Rel or
// Relative is in percent of it, and the absolute part is added.
namespace tessor {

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

struct ConstructiveElement {
  virtual ~ConstructiveElement() = default;

  ElementLayout Layout;
  TransformOrientation DestinationOrientation = TransformOrientation::Undefined;
  const ConstructiveElement* ParentElement = nullptr;  // none at the top level
  std::vector<Ref<ConstructiveElement>> ChildElements;
};

struct SingleProfileElement : ConstructiveElement {
  IndexedShape Profile;
  Distance ProfileWidth, ProfileThickness;
  Ref<const tessor::Material> Material;
  float WidthRelative = 0, HeightRelative = 0;  // its length follows both sizes of the opening
  Distance LengthAbs;
  Float3 Rotation;  // radians about x, y and z, in this order
  float ShiftZRelative = 0;
  Distance ShiftZ;
};

struct FrameElement : ConstructiveElement {
  IndexedShape Profile;
  Ref<const tessor::Material> Material;
};

struct DoubleSideFrameElement : ConstructiveElement {
  IndexedShape Profile;
  Ref<const Material> InnerMaterial, OuterMaterial;
  float FrameWidthRel = 0, FrameThicknessRel = 0;
  Distance FrameWidthAbs, FrameThicknessAbs;
  bool BottomFrame = true;  // it runs along the lower edge too
};

struct GlassElement : ConstructiveElement {
  Ref<const tessor::Material> Material;
  int GlassNumber = 0;      // of panes
  Distance GlassThickness;  // of one
  Distance Thickness;       // of all, with the gaps between them
};

struct RubberSealantElement : ConstructiveElement {
  IndexedShape Profile;
  Distance Width, Thickness;
  Ref<const tessor::Material> Material;
};

struct HorizontalProfileElement : ConstructiveElement {
  IndexedShape Profile;
  Distance Length;
  float TransformY = 0, TransformZ = 0;
  Ref<const tessor::Material> Material;
};

struct HandleElement : ConstructiveElement {
  int HandleID = 0;  // of a model in the catalogue
};

}  // namespace tessor
