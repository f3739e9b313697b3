#pragma once
#include <string>
#include <variant>

#include "geometry/TextureDescriptors.h"

namespace tessor {

struct ChildSidebrowserCategoryNode;
struct RootSidebrowserCategoryNode;

// Identifies an item of a catalogue by its manufacturer and its id.
struct GenericIdentificationParameters {
  std::string Manufacturer;
  std::string ObjectId;
  bool operator==(const GenericIdentificationParameters&) const = default;
};

// Identifies one of the pictures of a tile.
struct TileMaterialDataParameters : GenericIdentificationParameters {
  int TileVariantIndex = 0;
  bool operator==(const TileMaterialDataParameters&) const = default;
};

// What can be downloaded. Requests with equal identifiers share one download.
struct GeometryIdentifier {
  GenericIdentificationParameters Parameters;
  bool operator==(const GeometryIdentifier&) const = default;
};

struct TextureIdentifier {
  Ref<const ITextureDescriptor> TextureDescriptor;
  bool operator==(const TextureIdentifier& other) const {
    return SameTexture(TextureDescriptor, other.TextureDescriptor);
  }
};

struct PreviewIdentifier {
  Ref<const ITextureDescriptor> TextureDescriptor;
  bool operator==(const PreviewIdentifier& other) const {
    return SameTexture(TextureDescriptor, other.TextureDescriptor);
  }
};

struct TileMaterialIdentifier {
  TileMaterialDataParameters Parameters;
  bool operator==(const TileMaterialIdentifier&) const = default;
};

struct LibraryMaterialIdentifier {
  GenericIdentificationParameters Parameters;
  bool operator==(const LibraryMaterialIdentifier&) const = default;
};

struct SaniMuralingIdentifier {
  GenericIdentificationParameters Parameters;
  bool operator==(const SaniMuralingIdentifier&) const = default;
};

// The lists of a catalogue. Service and nodes are compared by identity.
struct SidebrowserRootNodeItemListIdentifier {
  Ref<ICatalogService> Service;
  bool operator==(const SidebrowserRootNodeItemListIdentifier&) const = default;
};

struct SidebrowserChildNodeItemListIdentifier {
  Ref<ICatalogService> Service;
  Ref<RootSidebrowserCategoryNode> RootNode;
  bool operator==(const SidebrowserChildNodeItemListIdentifier&) const = default;
};

struct SidebrowserItemListIdentifier {
  Ref<ICatalogService> Service;
  Ref<RootSidebrowserCategoryNode> RootNode;
  Ref<ChildSidebrowserCategoryNode> ChildNode;
  bool operator==(const SidebrowserItemListIdentifier&) const = default;
};

using ResourceIdentifier =
    std::variant<GeometryIdentifier, TextureIdentifier, PreviewIdentifier, TileMaterialIdentifier,
                 LibraryMaterialIdentifier, SaniMuralingIdentifier, SidebrowserRootNodeItemListIdentifier,
                 SidebrowserChildNodeItemListIdentifier, SidebrowserItemListIdentifier>;

}  // namespace tessor
