/*
 * Builds an aperture's metadata and turns its tree of elements into flat lists. The selection by
 * sample works on the flattened tree, so it finds nested elements as well as those of the top
 * level.
 */
#include "model/products/ConstructiveAperture.h"

#include "model/products/ApertureElements.h"

namespace tessor {

// Description and SeriesName stay empty.
ConstructiveAperture::ApertureMetadata::ApertureMetadata(std::string identificationName,
                                                         MultilingualStringContainer name) {
  Name = std::move(name);
  OrderNumber = std::move(identificationName);
  ManufacturerName = ManufacturerId;
}

std::vector<Ref<ConstructiveElement>> ConstructiveAperture::GetAllElements() const {
  return ConstructiveElement::WithDescendants(Elements);
}

std::vector<Ref<ConstructiveElement>> ConstructiveAperture::GetElementsOfType(const ConstructiveElement& sample) const {
  return sample.SelectSameKind(GetAllElements());
}

}  // namespace tessor
