#pragma once
#include <string>

#include "math/measurements/Distance2.h"
#include "model/products/CatalogMetadata.h"
#include "utility/Ref.h"

namespace tessor {

// A texture of the material library, with which a region can be covered.
struct SurfaceMaterial {
  struct MaterialMetadata : IPreviewableMetadata {
    PrevievableItemInfo GetInfo() const override { return {MaterialID, BrandID}; }
    std::string MaterialID;
    std::string BrandID;
    std::string TypeID;
  };

  const std::string& Id() const { return Metadata->MaterialID; }

  Distance2 DefaultTextureSize;
  Ref<const MaterialMetadata> Metadata;
};

}  // namespace tessor
