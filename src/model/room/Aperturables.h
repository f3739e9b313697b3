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
  // The level line, in the face's plane, along which the opening's origin (its top left front corner) can slide.
  LineSegment PlaceableSegment;
  // The part of PlaceableSegment on which the whole opening fits. It runs backwards if the opening is wider than the
  // face, and is nullopt if the host has no face here.
  std::optional<LineSegment> ConstrainedSegment;
  Ref<tessor::ConstructionFace> ConstructionFace;
  Ref<tessor::ConstructionFace> OppositeConstructionFace;
};

// A host of doors and windows: a wall, a mural or a roof slope.
struct IAperturable {
  virtual ~IAperturable() = default;
  virtual Ref<ModelObject> AperturableObject() const = 0;
  virtual std::vector<OpeningType> AcceptedOpeningTypes() const = 0;
  virtual Distance AperturableHeight() const = 0;
  virtual AperturableData GetAperturableData(Distance3 point, Distance apertureLength, Distance apertureHeight,
                                             Distance apertureMountingHeight) const = 0;
};

// What all hosts have in common: an opening slides along a level line of one face.
class AperturableBase : public IAperturable {
 public:
  std::vector<OpeningType> AcceptedOpeningTypes() const override { return {OpeningType::Window, OpeningType::Door}; }
  AperturableData GetAperturableData(Distance3 point, Distance apertureLength, Distance apertureHeight,
                                     Distance apertureMountingHeight) const final;

 protected:
  struct HostFaces {
    Ref<ConstructionFace> Nearest, Opposite;  // both null if the host has no such pair
    Distance Thickness;                       // the distance between the two faces
  };
  virtual HostFaces FindFaces(Distance3 point) const = 0;
};

class WallAperturable : public AperturableBase {
 public:
  explicit WallAperturable(Ref<tessor::Wall> wall) : Wall(std::move(wall)) {}
  Ref<ModelObject> AperturableObject() const override;
  Distance AperturableHeight() const override;

  const Ref<tessor::Wall> Wall;

 private:
  HostFaces FindFaces(Distance3 point) const override;
};

// An opening goes into the side of the mural that is nearest to the given point in the plan.
class MuralAperturable : public AperturableBase {
 public:
  explicit MuralAperturable(Ref<tessor::Mural> mural) : Mural(std::move(mural)) {}
  Ref<ModelObject> AperturableObject() const override;
  Distance AperturableHeight() const override;

  const Ref<tessor::Mural> Mural;

 private:
  HostFaces FindFaces(Distance3 point) const override;
};

class RoofBevelAperturable : public AperturableBase {
 public:
  explicit RoofBevelAperturable(Ref<tessor::RoofBevel> roofBevel) : RoofBevel(std::move(roofBevel)) {}
  Ref<ModelObject> AperturableObject() const override;
  std::vector<OpeningType> AcceptedOpeningTypes() const override { return {OpeningType::Window}; }
  Distance AperturableHeight() const override;

  const Ref<tessor::RoofBevel> RoofBevel;

 private:
  HostFaces FindFaces(Distance3 point) const override;
};

}  // namespace tessor
