/*
 * Pairs a colour with metadata that identifies a grout by its object and manufacturer ids, not by
 * the order number or manufacturer name it inherits.
 */
#pragma once
#include <string>

#include "math/vectors/Float4.h"
#include "model/products/CatalogMetadata.h"
#include "utility/Ref.h"

namespace tessor {

// The joint filling of a tiled region.
struct Grout {
  struct GroutMetadata : IPreviewableMetadata {
    PrevievableItemInfo GetInfo() const override { return {ObjectID, ManufacturerId}; }
    std::string ManufacturerId;
    std::string ObjectID;
  };

  Ref<const GroutMetadata> Metadata;
  Float4 Color;
};

namespace GroutFactory {
Ref<const Grout> GetDefaultGrout();
}

}  // namespace tessor
