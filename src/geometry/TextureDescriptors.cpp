/*
 * Compares and hashes the descriptors that name pictures. Each Equals first asks SameKind for the
 * same dynamic type and then compares the fields that tell pictures apart. The hash codes are
 * built from the compared data, since equal descriptors must hash alike: a hash may leave out
 * something that Equals compares, but must not use anything that Equals ignores.
 */
#include "geometry/TextureDescriptors.h"

#include <functional>
#include <typeinfo>

namespace tessor {
namespace {

size_t HashOf(const std::string& text) { return std::hash<std::string>()(text); }

// The other descriptor if it is of the same kind, else null.
template <class T>
const T* SameKind(const T& descriptor, const ITextureDescriptor& other) {
  // typeid gives the actual class even when T is a base, so a SaniTextureDescriptor never equals a
  // MaterialLibraryTextureDescriptor with the same path.
  return typeid(descriptor) == typeid(other) ? static_cast<const T*>(&other) : nullptr;
}

}  // namespace

bool SameTexture(const Ref<const ITextureDescriptor>& a, const Ref<const ITextureDescriptor>& b) {
  // The first test also covers two null descriptors; a single null fails the second.
  return a == b || (a && b && a->Equals(*b));
}

bool TextureDescriptorBase::Equals(const ITextureDescriptor& other) const {
  const auto* same = SameKind(*this, other);
  return same && same->TexturePath == TexturePath;
}

size_t TextureDescriptorBase::GetHashCode() const { return HashOf(TexturePath); }

bool ManufacturerTextureDescriptor::Equals(const ITextureDescriptor& other) const {
  const auto* same = SameKind(*this, other);
  // TileTextureDescriptor inherits this, so its ObjectId does not count: tiles with the same
  // manufacturer and path are equal.
  return same && same->TexturePath == TexturePath && same->ManufacturerId == ManufacturerId;
}

// The sum stays the same if the two strings trade places; Equals tells such descriptors apart.
size_t ManufacturerTextureDescriptor::GetHashCode() const { return HashOf(ManufacturerId) + HashOf(TexturePath); }

RoomObjectTopPreviewTextureDescriptor::RoomObjectTopPreviewTextureDescriptor(std::string manufacturerId,
                                                                             std::string objectId)
    : ManufacturerId(std::move(manufacturerId)), ObjectId(std::move(objectId)) {}

bool RoomObjectTopPreviewTextureDescriptor::Equals(const ITextureDescriptor& other) const {
  const auto* same = SameKind(*this, other);
  return same && same->ManufacturerId == ManufacturerId && same->ObjectId == ObjectId;
}

size_t RoomObjectTopPreviewTextureDescriptor::GetHashCode() const { return HashOf(ManufacturerId) + HashOf(ObjectId); }

PreviewTextureDescriptor::PreviewTextureDescriptor(Ref<ICatalogService> service, Ref<const IPrevievableItem> item)
    : Service(std::move(service)), Item(std::move(item)) {}

bool PreviewTextureDescriptor::Equals(const ITextureDescriptor& other) const {
  const auto* same = SameKind(*this, other);
  // The service must be the same object, while two separate items match if their infos do.
  return same && same->Service == Service && same->Item->GetInfo() == Item->GetInfo();
}

size_t PreviewTextureDescriptor::GetHashCode() const {
  // Item must not be null. Its info is fetched anew each time, so it must not change while the
  // descriptor is a key.
  const PrevievableItemInfo info = Item->GetInfo();
  return std::hash<const void*>()(Service.get()) + HashOf(info.Id) + HashOf(info.ManufacturerId);
}

}  // namespace tessor
