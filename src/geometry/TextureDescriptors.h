#pragma once
#include <string>

#include "utility/PrevievableItem.h"
#include "utility/Ref.h"

namespace tessor {

struct ICatalogService;

struct SaniTextureDescriptor;
struct TileTextureDescriptor;
struct MaterialLibraryTextureDescriptor;
struct RoomObjectTopPreviewTextureDescriptor;
struct PreviewTextureDescriptor;

// Tells the kinds of descriptor apart for whoever loads their pictures.
struct ITextureDescriptorVisitor {
  virtual ~ITextureDescriptorVisitor() = default;
  virtual void Visit(const SaniTextureDescriptor&) = 0;
  virtual void Visit(const TileTextureDescriptor&) = 0;
  virtual void Visit(const MaterialLibraryTextureDescriptor&) = 0;
  virtual void Visit(const RoomObjectTopPreviewTextureDescriptor&) = 0;
  virtual void Visit(const PreviewTextureDescriptor&) = 0;
};

// Names a picture without loading it. Equal descriptors name the same picture, so they are the keys of the caches.
struct ITextureDescriptor {
  virtual ~ITextureDescriptor() = default;
  virtual bool IgnoreCache() const { return false; }
  virtual void Accept(ITextureDescriptorVisitor& visitor) const = 0;
  virtual bool Equals(const ITextureDescriptor& other) const = 0;
  virtual size_t GetHashCode() const = 0;
};

// Whether two descriptors name the same picture. Either may be empty.
bool SameTexture(const Ref<const ITextureDescriptor>& a, const Ref<const ITextureDescriptor>& b);

// A picture known by its path within its catalogue. Two of one kind and path are equal.
struct TextureDescriptorBase : ITextureDescriptor {
  explicit TextureDescriptorBase(std::string texturePath) : TexturePath(std::move(texturePath)) {}
  bool Equals(const ITextureDescriptor& other) const override;
  size_t GetHashCode() const override;
  std::string TexturePath;
};

// A texture of a catalogue object. Its path is separated by backslashes: the first part names the manufacturer's
// catalogue, the last the file.
struct SaniTextureDescriptor : TextureDescriptorBase {
  using TextureDescriptorBase::TextureDescriptorBase;
  void Accept(ITextureDescriptorVisitor& visitor) const override { visitor.Visit(*this); }
};

// A picture known by its path within the files of one manufacturer, since others may use the same path.
struct ManufacturerTextureDescriptor : TextureDescriptorBase {
  ManufacturerTextureDescriptor(std::string manufacturerId, std::string texturePath)
      : TextureDescriptorBase(std::move(texturePath)), ManufacturerId(std::move(manufacturerId)) {}
  bool Equals(const ITextureDescriptor& other) const override;
  size_t GetHashCode() const override;
  std::string ManufacturerId;
};

// The picture of a tile of a catalogue.
struct TileTextureDescriptor : ManufacturerTextureDescriptor {
  TileTextureDescriptor(std::string manufacturerId, std::string objectId, std::string texturePath)
      : ManufacturerTextureDescriptor(std::move(manufacturerId), std::move(texturePath)),
        ObjectId(std::move(objectId)) {}
  void Accept(ITextureDescriptorVisitor& visitor) const override { visitor.Visit(*this); }
  std::string ObjectId;
};

// A picture from a manufacturer's library of materials.
struct MaterialLibraryTextureDescriptor : ManufacturerTextureDescriptor {
  using ManufacturerTextureDescriptor::ManufacturerTextureDescriptor;
  void Accept(ITextureDescriptorVisitor& visitor) const override { visitor.Visit(*this); }
};

// The view of a room object from above.
struct RoomObjectTopPreviewTextureDescriptor : ITextureDescriptor {
  RoomObjectTopPreviewTextureDescriptor(std::string manufacturerId, std::string objectId);
  void Accept(ITextureDescriptorVisitor& visitor) const override { visitor.Visit(*this); }
  bool Equals(const ITextureDescriptor& other) const override;
  size_t GetHashCode() const override;
  std::string ManufacturerId;
  std::string ObjectId;
};

// The preview of an item, as this catalogue service draws it.
struct PreviewTextureDescriptor : ITextureDescriptor {
  static constexpr int Side = 128;  // in pixels

  PreviewTextureDescriptor(Ref<ICatalogService> service, Ref<const IPrevievableItem> item);
  void Accept(ITextureDescriptorVisitor& visitor) const override { visitor.Visit(*this); }
  bool Equals(const ITextureDescriptor& other) const override;
  size_t GetHashCode() const override;
  Ref<ICatalogService> Service;
  Ref<const IPrevievableItem> Item;
};

}  // namespace tessor
