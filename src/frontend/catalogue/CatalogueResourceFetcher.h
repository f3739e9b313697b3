/*
 * Shares the steps of fetching that don't depend on where the catalogues are stored. The public
 * methods are final and reach a subclass only through the SourceOf overloads, while muraling data
 * comes straight from the room object service.
 */
#pragma once
#include "catalogue/resources/Download.h"
#include "catalogue/resources/IResourceFetcher.h"
#include "geometry/TextureDescriptors.h"

namespace tessor {

// Common base of QPXResourceFetcher and WwwResourceFetcher. A subclass says in SourceOf where each kind of picture is.
class CatalogueResourceFetcher : public IResourceFetcher {
 public:
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier& identifier) final;
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier& identifier) final;
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier& identifier) final;

 protected:
  using PictureSource = Download<Ref<ITexture>>::Request;  // may outlive the fetcher

  explicit CatalogueResourceFetcher(Ref<IRoomObjectCatalogService> objects) : _objectService(std::move(objects)) {}
  // The descriptor is only lent for the call, so the returned request must own copies of what it
  // needs from it. A subclass has to override all four overloads, or it stays abstract.
  virtual PictureSource SourceOf(const SaniTextureDescriptor& texture) const = 0;
  virtual PictureSource SourceOf(const TileTextureDescriptor& texture) const = 0;
  virtual PictureSource SourceOf(const MaterialLibraryTextureDescriptor& texture) const = 0;
  virtual PictureSource SourceOf(const RoomObjectTopPreviewTextureDescriptor& texture) const = 0;

 private:
  // As a nested type it may call the protected SourceOf overloads.
  struct SourceFinder;
  Downloader<Ref<ITexture>> FetchPicture(const ITextureDescriptor& descriptor) const;

  Ref<IRoomObjectCatalogService> _objectService;
};

}  // namespace tessor
