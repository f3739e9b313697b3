/*
 * Builds the default grout, a grey with 0.4 in its first three components. Each call makes a new
 * object, so two results differ as pointers.
 */
#include "model/products/Grout.h"

namespace tessor {

Ref<const Grout> GroutFactory::GetDefaultGrout() {
  Grout::GroutMetadata metadata;
  metadata.Name = MultilingualStringContainer("Default");
  metadata.Name.Add("German", "Standard");
  metadata.OrderNumber = "Default";
  metadata.ManufacturerName = "Orvane";
  metadata.ManufacturerId = "orvane";
  metadata.ObjectID = "-1";
  return New<Grout>(Grout{New<const Grout::GroutMetadata>(std::move(metadata)), Float4(0.4f, 0.4f, 0.4f, 1)});
}

}  // namespace tessor
