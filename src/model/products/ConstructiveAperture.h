#pragma once
#include <optional>
#include <string>
#include <vector>

#include "math/measurements/Distance3.h"
#include "model/products/CatalogMetadata.h"
#include "utility/OfType.h"
#include "utility/Ref.h"

namespace tessor {

class ConstructiveElement;

// The values of these four enums are stored in projects and catalogues, so each -2 below must stay, odd as it looks.
enum class OpeningType { Window = 1, Door = 2 };
enum class HingesDirections { none = 0, Left = 1, Right = -2 };
enum class OpeningDirections { none = 0, Inside = 1, Outside = -2 };
enum class DoorTransformationType { none = 0, Rotate = 1, Slide = -2 };

// A type of door or window as the catalogue describes it. Shared by all openings of that type, and never changed once
// it is read.
struct ConstructiveAperture {
  struct ApertureOpenings {
    float size;  // where the leaf ends, as a share of the width
    HingesDirections hingeDirection;
  };

  struct ApertureMetadata : IPreviewableMetadata {
    static constexpr const char* ManufacturerId = "Orvane apertures";
    ApertureMetadata(std::string identificationName, MultilingualStringContainer name);
    PrevievableItemInfo GetInfo() const override { return {OrderNumber, ManufacturerId}; }
  };

  Distance BaseWidth() const { return BaseScale.X; }
  Distance BaseThickness() const { return BaseScale.Y; }
  Distance BaseHeight() const { return BaseScale.Z; }

  Ref<const ApertureMetadata> Metadata;
  tessor::OpeningType OpeningType = tessor::OpeningType::Window;
  Distance3 BaseScale;  // width, thickness, height
  Distance DefaultMountingDepth;
  HingesDirections DefaultHingesDirection = HingesDirections::none;
  bool CanChangeHinges = false;
  bool CanChangeOpeningDirection = false;
  tessor::DoorTransformationType DoorTransformationType = tessor::DoorTransformationType::none;
  std::vector<ApertureOpenings> ApertureOpeningsData;  // the leaves of a door, across its width
  std::vector<Ref<ConstructiveElement>> Elements;      // the top level; each owns its children

  // Not used by the planner:
  // These list elements at any depth, each before its own children.
  std::vector<Ref<ConstructiveElement>> GetAllElements() const;
  std::vector<Ref<ConstructiveElement>> GetElementsOfType(const ConstructiveElement& sample) const;
  template <class T>
  std::vector<Ref<T>> GetElementsOfType() const {
    return OfType<T>(GetAllElements());
  }
};

}  // namespace tessor
