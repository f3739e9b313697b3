#include "model/catalogue/CatalogItems.h"

namespace tessor {

TileInfo::TileInfo(Ref<const Tile::TileMetadata> metadata, Distance3 tileSize, Distance insideOffset,
                   Distance outsideOffset, Ref<const tessor::TileModule> tileModule)
    : Metadata(std::move(metadata)),
      TileSize(tileSize),
      InsideOffset(insideOffset),
      OutsideOffset(outsideOffset),
      TileModule(std::move(tileModule)),
      _displayName(Metadata->OrderNumber + " (" + Metadata->FormatFull + ")"),
      _searchIndexString(Metadata->Name.ToString() + " " + Metadata->Description.ToString() + " " +
                         Metadata->FormatFull + " " + Metadata->OrderNumber) {}

RoomObjectInfo::RoomObjectInfo(Ref<RoomObjectData> data) : Data(std::move(data)) {
  const RoomObjectData::SaniMetadata& metadata = *Data->Metadata;
  _searchIndexString = metadata.Name.ToString() + " " + metadata.Description.ToString() + " " + metadata.OrderNumber;
}

std::string RoomObjectInfo::DisplayName() const {
  const RoomObjectData::SaniMetadata& metadata = *Data->Metadata;
  const std::string name = metadata.Name.ToString();
  if (metadata.Description.IsEmpty() || metadata.Description == metadata.Name) return name;
  return name + " (" + metadata.Description.ToString() + ")";
}

GroutInfo::GroutInfo(Ref<const Grout::GroutMetadata> metadata, Float4 color)
    : Metadata(std::move(metadata)), Color(color), _displayName(Metadata->Name.ToString()) {}

ApertureInfo::ApertureInfo(std::string manufacturerId, const MultilingualStringContainer& name,
                           std::string identificationName, std::string cap)
    : ManufacturerId(std::move(manufacturerId)),
      Cap(std::move(cap)),
      _id(std::move(identificationName)),
      _displayName(name.ToString()) {}

SurfaceMaterialInfo::SurfaceMaterialInfo(Ref<const SurfaceMaterial> material) : Material(std::move(material)) {
  const SurfaceMaterial::MaterialMetadata& metadata = *Material->Metadata;
  _searchIndexString = metadata.Name.ToString() + " " + metadata.OrderNumber + " " + metadata.Description.ToString();
}

std::string SurfaceMaterialInfo::DisplayName() const { return Material->Metadata->Name.ToString(); }

StandardSidebrowserItem::StandardSidebrowserItem(Ref<ICatalogService> service, Ref<ICatalogItem> item,
                                                 std::function<void()> workAreaCallback,
                                                 ClickInteractionMode clickReaction, bool dropRaisesCallback,
                                                 std::function<void()> singleClickCallback)
    : SidebrowserItem(std::move(service), std::move(item), std::move(workAreaCallback)),
      ClickMode(clickReaction),
      IsDropableCallback(dropRaisesCallback),
      SingleClickCallback(std::move(singleClickCallback)) {
  if (ClickMode == ClickInteractionMode::OneClick && !SingleClickCallback)
    throw InvalidOperationError("Please provide a single click callback!");
}

}  // namespace tessor
