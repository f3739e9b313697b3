#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "math/primitives/LineSegment.h"
#include "model/elements/ModelObject.h"
#include "model/products/ConstructiveAperture.h"

namespace tessor {

class ConstructionFace;
struct Mural;
struct RoofBevel;
struct Wall;

// Where an opening of a given size and mounting height goes on its host.
struct AperturableData {
  CoordinateSpace2d CoordinateSpace;  // of the host's face
  Distance Thickness;                 // of the host at the opening
  LineSegment PlaceableSegment;       // in the face's plane: where the opening's frame origin lies
  // The part of it on which the whole opening fits. Runs backwards if none does; nothing if the host has no face here.
  std::optional<LineSegment> ConstrainedSegment;
  Ref<tessor::ConstructionFace> ConstructionFace;
  Ref<tessor::ConstructionFace> OppositeConstructionFace;
};

// A host of doors and windows, whatever it is.
struct IAperturable {
  virtual ~IAperturable() = default;
  virtual Ref<ModelObject> AperturableObject() const = 0;
  virtual std::vector<OpeningType> AcceptedOpeningTypes() const = 0;
  virtual Distance AperturableHeight() const = 0;
  virtual AperturableData GetAperturableData(Distance3 point, Distance apertureLength, Distance apertureHeight,
                                             Distance apertureMountingHeight) const = 0;
};

Ref<IAperturable> MakeAperturable(Ref<Wall> wall);
Ref<IAperturable> MakeAperturable(Ref<Mural> mural);
Ref<IAperturable> MakeAperturable(Ref<RoofBevel> roofBevel);  // windows only

}  // namespace tessor
