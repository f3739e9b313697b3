#pragma once
#include <vector>

#include "model/elements/ModelObject.h"

namespace tessor {

class ConstructionFace;

// A built element that owns the faces it shows. Each face can be covered.
struct Construction : virtual ModelObject {
  virtual std::vector<Ref<ConstructionFace>> AllFaces() const = 0;
  virtual Ref<ConstructionFace> MainFace() const = 0;
};

// Marks the constructions that can hold doors and windows.
struct IAperturableDataModel {
  virtual ~IAperturableDataModel() = default;
};

}  // namespace tessor
