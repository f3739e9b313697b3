#include "model/products/ConstructiveAperture.h"

namespace tessor {

ConstructiveAperture::ApertureMetadata::ApertureMetadata(std::string identificationName,
                                                         MultilingualStringContainer name) {
  Name = std::move(name);
  OrderNumber = std::move(identificationName);
  ManufacturerName = ManufacturerId;
}

}  // namespace tessor
