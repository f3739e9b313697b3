/*
 * Turns texture and muraling identifiers into downloads without knowing where the data lies.
 * FetchPicture lets the descriptor visit a SourceFinder, which asks the subclass's SourceOf for a
 * request, and wraps that request in a Download. Previews bypass SourceOf, because their
 * descriptor names the service that supplies them.
 */
#include "frontend/catalogue/CatalogueResourceFetcher.h"

#include "model/elements/RoomObject.h"

namespace tessor {

struct CatalogueResourceFetcher::SourceFinder : ITextureDescriptorVisitor {
  explicit SourceFinder(const CatalogueResourceFetcher& fetcher) : Fetcher(fetcher) {}

  void Visit(const SaniTextureDescriptor& texture) override { Source = Fetcher.SourceOf(texture); }
  void Visit(const TileTextureDescriptor& texture) override { Source = Fetcher.SourceOf(texture); }
  void Visit(const MaterialLibraryTextureDescriptor& texture) override { Source = Fetcher.SourceOf(texture); }
  void Visit(const RoomObjectTopPreviewTextureDescriptor& texture) override { Source = Fetcher.SourceOf(texture); }
  void Visit(const PreviewTextureDescriptor& preview) override {
    // The service and the item are copied, because the request may run when the descriptor no
    // longer exists.
    Source = [service = preview.Service, item = preview.Item](auto done, auto failed) {
      service->GetPreview(item, PreviewTextureDescriptor::Side, done, failed);
    };
  }

  const CatalogueResourceFetcher& Fetcher;
  PictureSource Source;
};

IResourceFetcher::Downloader<Ref<ITexture>> CatalogueResourceFetcher::FetchPicture(
    const ITextureDescriptor& descriptor) const {
  // The finder refers to this fetcher but lives only during the call; just the request moves on.
  // Accept has to reach one of the Visit overloads, or Source stays empty.
  SourceFinder finder(*this);
  descriptor.Accept(finder);
  return New<Download<Ref<ITexture>>>(std::move(finder.Source));
}

IResourceFetcher::Downloader<Ref<ITexture>> CatalogueResourceFetcher::FetchTexture(
    const TextureIdentifier& identifier) {
  return FetchPicture(*identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<Ref<ITexture>> CatalogueResourceFetcher::FetchTexture(
    const PreviewIdentifier& identifier) {
  return FetchPicture(*identifier.TextureDescriptor);
}

IResourceFetcher::Downloader<SaniMuralingData> CatalogueResourceFetcher::FetchMuralingData(
    const SaniMuralingIdentifier& identifier) {
  // Holds its own reference to the service and a copy of the ids instead of `this`, so the fetcher
  // may be gone when the request runs.
  return New<Download<SaniMuralingData>>(
      [objects = _objectService, id = identifier.Parameters](auto done, auto failed) {
        objects->GetSaniMuralingData(id.Manufacturer, id.ObjectId, done, failed);
      });
}

}  // namespace tessor
