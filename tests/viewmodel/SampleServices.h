/*
 * Builds a PlannerServices with a few fixed items in each catalogue, so that the planner runs
 * without a server or database. MakeSampleServices puts it together: the small Make functions
 * build the items, SampleCatalogue lists them, and ListsOnly fills in the rest of the service
 * interfaces with functions that do nothing or return nothing. SampleResources is a resource
 * fetcher of its own and is not among these services. Openings are read from files by a relative
 * path, so tests have to run in the folder that holds assets.
 */
#pragma once
#include <fstream>
#include <map>
#include <sstream>

#include "catalogue/resources/Download.h"
#include "files/MemoryStorage.h"
#include "model/catalogue/CatalogItems.h"
#include "model/settings/PersistentConfiguration.h"
#include "viewmodel/UiState.h"

// Fakes of the services that the planner needs. All work in memory and answer at once.
namespace tessor {

struct MemoryConfiguration : IPersistentConfigurationProvider {
  void RemoveSection(std::string_view section) override { Sections.erase(std::string(section)); }
  // A missing section or key gives an empty string, so callers can't tell it from a stored empty
  // value. Both are looked up first because at() would throw, and a const function can't use
  // operator[].
  std::string GetStringValue(std::string_view section, std::string_view key) const override {
    const auto found = Sections.find(std::string(section));
    if (found == Sections.end() || !found->second.contains(std::string(key))) return "";
    return found->second.at(std::string(key));
  }
  void SetStringValue(std::string_view section, std::string_view key, std::string value) override {
    // Creates the section and the key if they are missing, and otherwise replaces the old value.
    Sections[std::string(section)][std::string(key)] = std::move(value);
  }
  std::map<std::string, std::map<std::string, std::string>> Sections;
};

// A fetcher that has no pictures or shapes, and gives every object a casing that is 200 mm wider all around.
struct SampleResources : IResourceFetcher {
  // Makes a download that reports an error instead of a result. T appears only in the return type,
  // so callers have to name it.
  template <class T>
  static Downloader<T> Missing() {
    return New<Download<T>>([](auto, auto onError) { onError(DataRetrievalException(0, "missing", "", "")); });
  }
  using Look = Ref<const Material>;
  std::string BackendServiceUrl() const override { return {}; }
  Downloader<Ref<const IGeometry>> FetchGeometry(const GeometryIdentifier&) override {
    return Missing<Ref<const IGeometry>>();
  }
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override { return Missing<Ref<ITexture>>(); }
  Downloader<Ref<ITexture>> FetchTexture(const PreviewIdentifier&) override { return Missing<Ref<ITexture>>(); }
  Downloader<Look> FetchMaterial(const TileMaterialIdentifier&) override { return Missing<Look>(); }
  Downloader<Look> FetchMaterial(const LibraryMaterialIdentifier&) override { return Missing<Look>(); }
  Downloader<SaniMuralingData> FetchMuralingData(const SaniMuralingIdentifier&) override {
    return New<Download<SaniMuralingData>>([](auto onDone, auto) {
      // Both areas are centred on the origin: -500 + 1000 / 2 = 0 and -300 + 600 / 2 = 0. The
      // margin is (1000 - 600) / 2 = 200 mm in one direction and (750 - 350) / 2 = 200 mm in the
      // other. The inner area has the 60 x 35 cm of the first object in MakeSampleServices.
      onDone({Distance::FromMM(500), Area(-500, -375, 1000, 750), Area(-300, -175, 600, 350)});
    });
  }
};

// Stubs the functions of the catalogue service TService other than those that list makers, series and items.
template <class TService>
struct ListsOnly : TService {
  // Calls neither callback, so a caller gets no preview and no error either.
  void GetPreview(Ref<const IPrevievableItem>, int, ICatalogService::Done<Ref<ITexture>>,
                  ICatalogService::Failed) override {}
  // The functions below lack `override` because each exists in only some of the TService interfaces.
  bool DatabasesAvailable() const { return true; }
  void GetSaniMuralingData(std::string, std::string, ICatalogService::Done<SaniMuralingData>, ICatalogService::Failed) {
  }
  Ref<const HandleItem> GetHandle(int) { return {}; }
  // Overrides the function of TService if that has a virtual one with this signature, and is just
  // an extra member otherwise. SampleCatalogue has its own version, which finds items.
  Ref<const ApertureInfo> GetItem(const std::string&, const std::string&) { return {}; }
};

// A catalogue with one maker and one series.
template <class TService>
struct SampleCatalogue : ListsOnly<TService> {
  using Service = ICatalogService;
  // GetItem uses the first and last item, so the list must not be empty there. One item is enough
  // and then serves for every id.
  explicit SampleCatalogue(Service::Items items) : AllItems(std::move(items)) {}
  void GetRootNodesList(Service::Done<Service::RootNodes> onDone, Service::Failed) override {
    onDone({New<SidebrowserManufacturerItem>("1", "Maker", true)});
  }
  // The parent node is ignored, here and in GetItemList, so whatever is asked for, the answer is
  // the one series or all items.
  void GetChildNodesList(Ref<RootSidebrowserCategoryNode>, Service::Done<Service::ChildNodes> onDone,
                         Service::Failed) override {
    onDone({New<SidebrowserSeriesItem>("1", "Series", true)});
  }
  void GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>,
                   Service::Done<Service::Items> onDone, Service::Failed) override {
    onDone(AllItems);
  }
  // Any id but the first item's gives the last item, which stands in for openings that tests have made themselves.
  Ref<const ApertureInfo> GetItem(const std::string&, const std::string& id) {
    return As<ApertureInfo>(id == AllItems.front()->Id() ? AllItems.front() : AllItems.back());
  }
  const Service::Items AllItems;
};

// The second side is one and a half times the width and the tile is 1 cm thick: the default 20
// gives 20 x 30 cm, and 60 gives 60 x 90 cm. The same 2 mm joint is used for both directions.
inline Ref<ICatalogItem> MakeTileItem(const std::string& id, float widthInCm = 20) {
  const auto metadata = New<Tile::TileMetadata>();
  metadata->ObjectID = id;
  const Distance joint = Distance::FromMM(2);
  return New<TileInfo>(metadata, Distance3::FromCM(widthInCm, widthInCm * 1.5f, 1), joint, joint, nullptr);
}

inline Ref<ICatalogItem> MakeGroutItem(const std::string& id) {
  const auto metadata = New<Grout::GroutMetadata>();
  metadata->ObjectID = id;
  return New<GroutInfo>(metadata, Float4(1, 1, 1, 1));
}

inline Ref<ICatalogItem> MakeMaterialItem(const std::string& id) {
  const auto metadata = New<SurfaceMaterial::MaterialMetadata>();
  metadata->MaterialID = id;
  return New<SurfaceMaterialInfo>(New<SurfaceMaterial>(SurfaceMaterial{Distance2::FromCM(50, 50), metadata}));
}

inline Ref<ICatalogItem> MakeObjectItem(Distance3 size, Distance mountingHeight) {
  const auto data = New<RoomObjectData>();
  data->Dimensions = size;
  data->MountingHeight = mountingHeight;
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  return New<RoomObjectInfo>(data);
}

// Loads one of the doors and windows that ship with the planner.
inline Ref<ICatalogItem> MakeOpeningItem(const std::string& name) {
  std::ostringstream description;
  // Copies the whole file into the string. If it can't be opened, nothing is copied and nothing is
  // thrown, so the item gets an empty description.
  description << std::ifstream("assets/catalogues/openings/" + name + ".xml").rdbuf();
  return New<ApertureInfo>("1", MultilingualStringContainer(name), name, description.str());
}

inline PlannerServices MakeSampleServices() {
  using Items = ICatalogService::Items;
  // Each call makes new services, so tests that call it don't share settings or stored projects.
  PlannerServices services;
  services.PersistentConfigurationProvider = New<MemoryConfiguration>();
  services.StorageProvider = New<MemoryStorage>();
  // The order matters: GetItem gives the door only for the door's own id, and the window for any
  // other.
  services.ApertureCatalogDatabase = New<SampleCatalogue<IApertureCatalogService>>(
      Items{MakeOpeningItem("DIN_DOOR"), MakeOpeningItem("Single Window")});
  // The first object has no mounting height given, while the second hangs at 70 cm.
  services.RoomObjectCatalogService = New<SampleCatalogue<IRoomObjectCatalogService>>(
      Items{MakeObjectItem(Distance3::FromCM(60, 35, 80), {}),
            MakeObjectItem(Distance3::FromCM(50, 40, 20), Distance::FromCM(70))});
  // These tiles measure 60 x 90 cm and 80 x 120 cm.
  services.TileCatalogService =
      New<SampleCatalogue<ITileCatalogService>>(Items{MakeTileItem("large", 60), MakeTileItem("larger", 80)});
  services.GroutCatalogService =
      New<SampleCatalogue<IGroutCatalogService>>(Items{MakeGroutItem("grey"), MakeGroutItem("black")});
  services.MaterialLibraryCatalogService = New<SampleCatalogue<IMaterialLibraryCatalogService>>(
      Items{MakeMaterialItem("plaster"), MakeMaterialItem("wood")});
  return services;
}

}  // namespace tessor
