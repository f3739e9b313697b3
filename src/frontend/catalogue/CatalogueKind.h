#pragma once
#include <array>
#include <filesystem>
#include <span>

#include "frontend/catalogue/CatalogItemSortingHelper.h"

namespace tessor {

// What one kind of catalogue is called in folders and addresses, and how the message that lists its items is read.
struct CatalogueKind {
  using Message = std::span<const std::uint8_t>;

  const char *Folder, *VendorList, *WebName;
  ICatalogService::Items (*ReadItems)(Message message);

  std::function<ICatalogService::Items(Message)> ReadItemsSorted(SortingRule rule) const;
  std::filesystem::path PathOf(const std::string& file) const;  // a path in this kind's folder on the device
  std::filesystem::path ContainerOf(const std::string& manufacturerId) const { return PathOf(manufacturerId + ".qpx"); }
  std::string ResourceOf(const std::string& manufacturerId) const { return Folder + ("/" + manufacturerId); }
};

namespace CatalogueKinds {

extern const CatalogueKind Tiles, RoomObjects, Grouts, Materials;
inline constexpr std::array All{&RoomObjects, &Tiles, &Materials, &Grouts};

// The kind of catalogue that a service serves, chosen by the service's type.
inline const CatalogueKind& Of(const ITileCatalogService&) { return Tiles; }
inline const CatalogueKind& Of(const IRoomObjectCatalogService&) { return RoomObjects; }
inline const CatalogueKind& Of(const IGroutCatalogService&) { return Grouts; }

}  // namespace CatalogueKinds
}  // namespace tessor
