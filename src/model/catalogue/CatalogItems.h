#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "geometry/RenderGeometry.h"
#include "math/measurements/Distance3.h"
#include "model/elements/RoomObject.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/products/Tile.h"
#include "utility/Errors.h"
#include "utility/PrevievableItem.h"
#include "utility/WeakEvent.h"

// What catalogues answer: the nodes of their two list levels, the items under them, and the entries that the side
// browser shows.
namespace tessor {

struct ICatalogService;
struct TileModule;

// A failed catalogue or resource request. Its message is what the catalogue said.
class DataRetrievalException : public Error {
 public:
  DataRetrievalException(int id, const std::string& message, std::string methodCaller, std::string url)
      : Error(message), MethodCaller(std::move(methodCaller)), Url(std::move(url)), Id(id) {}
  std::string MethodCaller;  // the service call that failed, as "Class :: Method"
  std::string Url;
  int Id;
};

struct ICatalogItem : IPrevievableItem {
  virtual std::string Id() const = 0;
  virtual std::string DisplayName() const = 0;
  virtual std::string SearchIndexString() const = 0;  // what the search looks through besides DisplayName
};

// An entry in one of a catalogue's two list levels. Nodes are compared by identity, not by name.
struct CategoryNode {
  virtual ~CategoryNode() = default;
  std::string Name;
  bool Default = false;  // this node is preselected in its list

 protected:
  CategoryNode(std::string name, bool defaultItem) : Name(std::move(name)), Default(defaultItem) {}
};

struct RootSidebrowserCategoryNode : CategoryNode {
  using CategoryNode::CategoryNode;
};
struct ChildSidebrowserCategoryNode : CategoryNode {
  using CategoryNode::CategoryNode;
};

struct SidebrowserManufacturerItem : RootSidebrowserCategoryNode {
  SidebrowserManufacturerItem(std::string id, std::string name, bool defaultItem)
      : RootSidebrowserCategoryNode(std::move(name), defaultItem), ManufacturerId(std::move(id)) {}
  std::string ManufacturerId;
};
struct SidebrowserCategoryItem : RootSidebrowserCategoryNode {
  SidebrowserCategoryItem(std::string id, std::string name, bool defaultItem)
      : RootSidebrowserCategoryNode(std::move(name), defaultItem), CategoryId(std::move(id)) {}
  std::string CategoryId;
};
struct SidebrowserSeriesItem : ChildSidebrowserCategoryNode {
  SidebrowserSeriesItem(std::string seriesId, std::string name, bool defaultItem)
      : ChildSidebrowserCategoryNode(std::move(name), defaultItem), SeriesId(std::move(seriesId)) {}
  std::string SeriesId;
};
struct SidebrowserCategoryManufacturerItem : ChildSidebrowserCategoryNode {
  SidebrowserCategoryManufacturerItem(std::string manufacturerId, std::string name, bool defaultItem)
      : ChildSidebrowserCategoryNode(std::move(name), defaultItem), ManufacturerId(std::move(manufacturerId)) {}
  std::string ManufacturerId;
};

// Downcasts of a node. They raise an InvalidCastError for a node of another type and for null.
Ref<SidebrowserManufacturerItem> ToManufacturerItem(const Ref<RootSidebrowserCategoryNode>& node);
Ref<SidebrowserCategoryItem> ToCategoryItem(const Ref<RootSidebrowserCategoryNode>& node);
Ref<SidebrowserSeriesItem> ToSeriesItem(const Ref<ChildSidebrowserCategoryNode>& node);
Ref<SidebrowserCategoryManufacturerItem> ToCategoryManufacturerItem(const Ref<ChildSidebrowserCategoryNode>& node);

// The node marked as Default, else the first node; null for an empty list.
Ref<RootSidebrowserCategoryNode> GetDefaultRootItem(const std::vector<Ref<RootSidebrowserCategoryNode>>& nodes);
Ref<ChildSidebrowserCategoryNode> GetDefaultChildItem(const std::vector<Ref<ChildSidebrowserCategoryNode>>& nodes);

struct TileInfo : ICatalogItem {
  TileInfo(Ref<const Tile::TileMetadata> metadata, Distance3 tileSize, Distance insideOffset, Distance outsideOffset,
           Ref<const tessor::TileModule> tileModule);
  std::string Id() const override { return Metadata->ObjectID; }
  std::string DisplayName() const override { return _displayName; }
  std::string SearchIndexString() const override { return _searchIndexString; }
  PrevievableItemInfo GetInfo() const override { return Metadata->GetInfo(); }

  Ref<const Tile::TileMetadata> Metadata;
  Distance3 TileSize;
  Distance InsideOffset, OutsideOffset;
  Ref<const tessor::Material> Material;
  Ref<const tessor::TileModule> TileModule;  // null for a tile laid on a simple grid

 private:
  std::string _displayName, _searchIndexString;
};

struct RoomObjectInfo : ICatalogItem {
  explicit RoomObjectInfo(Ref<RoomObjectData> data);
  std::string Id() const override { return Data->Metadata->ObjectID; }
  std::string DisplayName() const override;
  std::string SearchIndexString() const override { return _searchIndexString; }
  PrevievableItemInfo GetInfo() const override { return Data->Metadata->GetInfo(); }

  // Whether both items have the same article id and brand.
  bool operator==(const RoomObjectInfo& other) const { return Id() == other.Id() && BrandId() == other.BrandId(); }

  Ref<RoomObjectData> Data;

  // Not used by the planner:
  const std::string& BrandId() const { return Data->Metadata->BrandID; }
  // Stricter than operator==: both items share one RoomObjectData and have the same search text.
  bool Equals(const RoomObjectInfo& other) const {
    return Data == other.Data && _searchIndexString == other._searchIndexString;
  }

 private:
  std::string _searchIndexString;
};

struct GroutInfo : ICatalogItem {
  GroutInfo(Ref<const Grout::GroutMetadata> metadata, Float4 color);
  std::string Id() const override { return Metadata->ObjectID; }
  std::string DisplayName() const override { return _displayName; }
  std::string SearchIndexString() const override { return _displayName; }
  PrevievableItemInfo GetInfo() const override { return Metadata->GetInfo(); }

  Ref<const Grout::GroutMetadata> Metadata;
  Float4 Color;

 private:
  std::string _displayName;
};

struct ApertureInfo : ICatalogItem {
  ApertureInfo(std::string manufacturerId, const MultilingualStringContainer& name, std::string identificationName,
               std::string cap);
  std::string Id() const override { return _id; }
  std::string DisplayName() const override { return _displayName; }
  std::string SearchIndexString() const override { return _displayName; }
  PrevievableItemInfo GetInfo() const override { return {_id, ManufacturerId}; }

  std::string ManufacturerId;
  std::string Cap;  // the XML that describes the door or window; see ApertureSerializer

 private:
  std::string _id, _displayName;
};

struct SurfaceMaterialInfo : ICatalogItem {
  explicit SurfaceMaterialInfo(Ref<const SurfaceMaterial> material);
  std::string Id() const override { return Material->Id(); }
  std::string DisplayName() const override;
  std::string SearchIndexString() const override { return _searchIndexString; }
  PrevievableItemInfo GetInfo() const override { return Material->Metadata->GetInfo(); }

  Ref<const SurfaceMaterial> Material;

 private:
  std::string _searchIndexString;
};

// A tool of the planner or a room template among the entries of a catalogue.
struct PredefinedCatalogItem : ICatalogItem {
  PredefinedCatalogItem(std::string id, std::string displayName)
      : _id(std::move(id)), _displayName(std::move(displayName)) {}
  std::string Id() const override { return _id; }
  std::string DisplayName() const override { return _displayName; }
  std::string SearchIndexString() const override { return _displayName; }
  PrevievableItemInfo GetInfo() const override { return {_id, _id}; }

  int SortingOrder = 0;

  // Not used by the planner:
  // Always empty: the item's picture ships with the planner.
  std::string GetPreviewUrl(int /*size*/) const { return {}; }

 private:
  std::string _id, _displayName;
};

// A handle model and the point at which it is fixed.
struct HandleGeometry {
  Ref<const IGeometry> Geometry;
  std::optional<Punkt> Pin;
};
struct HandleItem {
  int Id;
  HandleGeometry Geometry;
};

struct GenericPrevievableItem : IPrevievableItem {
  explicit GenericPrevievableItem(int id) : Id(id) {}
  PrevievableItemInfo GetInfo() const override { return {std::to_string(Id), ""}; }
  int Id;
};

// One entry of the side browser: an item, where it came from, and what happens when it is dropped on the work area.
struct SidebrowserItem {
  SidebrowserItem(Ref<ICatalogService> service, Ref<ICatalogItem> item, std::function<void()> workAreaCallback)
      : Item(std::move(item)), Service(std::move(service)), WorkAreaCallback(std::move(workAreaCallback)) {}
  virtual ~SidebrowserItem() = default;

  Ref<ICatalogItem> Item;
  Ref<ICatalogService> Service;
  std::function<void()> WorkAreaCallback;
};

enum class ClickInteractionMode { None = 0, DoubleClick = 1, OneClick = 2 };

struct StandardSidebrowserItem : SidebrowserItem {
  StandardSidebrowserItem(Ref<ICatalogService> service, Ref<ICatalogItem> item, std::function<void()> workAreaCallback,
                          ClickInteractionMode clickReaction, bool dropRaisesCallback,
                          std::function<void()> singleClickCallback = {});

  ClickInteractionMode ClickMode;
  bool IsDropableCallback;
  std::function<void()> SingleClickCallback;
};

struct ToggleSidebrowserItem : SidebrowserItem {
  ToggleSidebrowserItem(Ref<ICatalogService> service, Ref<ICatalogItem> item, std::function<void()> workAreaCallback,
                        EventOut<bool>& toggleStateChanged)
      : SidebrowserItem(std::move(service), std::move(item), std::move(workAreaCallback)),
        ToggleStateChanged(toggleStateChanged) {}
  EventOut<bool>& ToggleStateChanged;  // belongs to the planner's panels, which outlive every item
};

}  // namespace tessor
