#pragma once
#include <cstdint>

#include "model/elements/ConstructionFace.h"
#include "model/elements/ModelObject.h"

namespace tessor {

// A relation between two elements or faces that the update pass derives from the geometry. In the names of the classes
// below, a surface is a face.
struct IIndicator : ModelObject {
  virtual Ref<ModelObject> Object1() const = 0;
  virtual Ref<ModelObject> Object2() const = 0;
  virtual bool IsIntrusive() const = 0;  // whether it changes the geometry of faces

  int IndicatorPriority = 0;  // 1 for a pair of faces that includes the floor or ceiling; the planner never reads it
};

// An object close to a wall.
struct ProximityIndicator : IIndicator {
  ProximityIndicator(Ref<ModelObject> proximityObject1, Ref<ModelObject> proximityObject2)
      : TypedObject1(std::move(proximityObject1)), TypedObject2(std::move(proximityObject2)) {}
  Ref<ModelObject> Object1() const override { return TypedObject1; }
  Ref<ModelObject> Object2() const override { return TypedObject2; }
  bool IsIntrusive() const override { return false; }

  const Ref<ModelObject> TypedObject1, TypedObject2;
};

// Two faces back to back in one plane.
struct SurfacePairIndicator : IIndicator {
  SurfacePairIndicator(Ref<ConstructionFace> face1, Ref<ConstructionFace> face2, int priority)
      : TypedObject1(std::move(face1)), TypedObject2(std::move(face2)) {
    IndicatorPriority = priority;
  }
  Ref<ModelObject> Object1() const override { return TypedObject1; }
  Ref<ModelObject> Object2() const override { return TypedObject2; }
  bool IsIntrusive() const override { return true; }

  const Ref<ConstructionFace> TypedObject1, TypedObject2;

  // Not used by the planner:
  Ref<ConstructionFace> GetOpposite(const ConstructionFace& face) const;
};

// One face cuts a hole into the other, as an opening does in its wall.
struct SurfaceCutoutIndicator : SurfacePairIndicator {
  using SurfacePairIndicator::SurfacePairIndicator;
};

// An element that can hide part of a face.
struct SurfaceOverlapIndicator : IIndicator {
  SurfaceOverlapIndicator(Ref<ConstructionFace> face, Ref<ModelObject> hider)
      : TypedObject1(std::move(face)), TypedObject2(std::move(hider)) {}
  Ref<ModelObject> Object1() const override { return TypedObject1; }
  Ref<ModelObject> Object2() const override { return TypedObject2; }
  bool IsIntrusive() const override { return true; }

  const Ref<ConstructionFace> TypedObject1;
  const Ref<ModelObject> TypedObject2;
};

// Identifies a group of faces that touch in one plane. Surfaces::Divide tells which of them are covered as one.
struct SurfaceGroupIdentifier : ModelObject {
  SurfaceGroupIdentifier();
  const std::uint64_t Id;  // counts from 0 and only names the group: groups are compared by identity
};

struct SurfaceJoinIndicator : IIndicator {
  SurfaceJoinIndicator(Ref<ConstructionFace> face, Ref<SurfaceGroupIdentifier> group)
      : TypedObject1(std::move(face)), TypedObject2(std::move(group)) {}
  Ref<ModelObject> Object1() const override { return TypedObject1; }
  Ref<ModelObject> Object2() const override { return TypedObject2; }
  bool IsIntrusive() const override { return true; }

  const Ref<ConstructionFace> TypedObject1;
  const Ref<SurfaceGroupIdentifier> TypedObject2;
};

namespace IndicatorExtensions {
Ref<ModelObject> GetOtherObject(const IIndicator& indicator, const ModelObject& object);
}

}  // namespace tessor
