#pragma once
#include <span>

#include "model/CatalogService.h"

namespace tessor {

// What one kind of catalogue is called in folders and addresses, and how the message that lists its items is read.
struct CatalogueKind {
  const char *Folder, *VendorList, *WebName;
  ICatalogService::Items (*ReadItems)(std::span<const std::uint8_t> message);
};

namespace CatalogueKinds {

extern const CatalogueKind Tiles, RoomObjects, Grouts, Materials;

}  // namespace CatalogueKinds
}  // namespace tessor
