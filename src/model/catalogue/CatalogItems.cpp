/*
 * Builds the texts by which catalogue entries are shown and searched, and gives the nodes of the
 * two list levels their typed casts and default choice. Most texts are put together once in the
 * constructor and stored, so later changes to the metadata do not reach them; room objects and
 * surface materials work out their display name on each call instead. The constructors read
 * through the metadata they are given, so it must not be null.
 */
#include "model/catalogue/CatalogItems.h"

namespace tessor {
namespace {

template <class TNode, class TBase>
Ref<TNode> NodeAs(const Ref<TBase>& node) {
  // A null node fails the cast as well, so callers of the four casts below need no null check on
  // the result.
  if (Ref<TNode> concrete = As<TNode>(node)) return concrete;
  throw InvalidCastError("The catalogue node is of another kind.");
}

// If several nodes are marked, the first in list order wins.
template <class TNode>
Ref<TNode> FindDefaultNode(const std::vector<Ref<TNode>>& nodes) {
  for (const Ref<TNode>& node : nodes)
    if (node->Default) return node;
  return nodes.empty() ? Ref<TNode>() : nodes.front();
}

}  // namespace

Ref<SidebrowserManufacturerItem> ToManufacturerItem(const Ref<RootSidebrowserCategoryNode>& node) {
  return NodeAs<SidebrowserManufacturerItem>(node);
}

Ref<SidebrowserCategoryItem> ToCategoryItem(const Ref<RootSidebrowserCategoryNode>& node) {
  return NodeAs<SidebrowserCategoryItem>(node);
}

Ref<SidebrowserSeriesItem> ToSeriesItem(const Ref<ChildSidebrowserCategoryNode>& node) {
  return NodeAs<SidebrowserSeriesItem>(node);
}

Ref<SidebrowserCategoryManufacturerItem> ToCategoryManufacturerItem(const Ref<ChildSidebrowserCategoryNode>& node) {
  return NodeAs<SidebrowserCategoryManufacturerItem>(node);
}

Ref<RootSidebrowserCategoryNode> GetDefaultRootItem(const std::vector<Ref<RootSidebrowserCategoryNode>>& nodes) {
  return FindDefaultNode(nodes);
}

Ref<ChildSidebrowserCategoryNode> GetDefaultChildItem(const std::vector<Ref<ChildSidebrowserCategoryNode>>& nodes) {
  return FindDefaultNode(nodes);
}

// The texts read the member Metadata, because the parameter has already been moved from. This
// relies on Metadata being declared before the two strings, since members are initialised in order
// of declaration. An order number A12 with the format 30x60 is shown as "A12 (30x60)". Material is
// not set here.
TileInfo::TileInfo(Ref<const Tile::TileMetadata> metadata, Distance3 tileSize, Distance insideOffset,
                   Distance outsideOffset, Ref<const tessor::TileModule> tileModule)
    : Metadata(std::move(metadata)),
      TileSize(tileSize),
      InsideOffset(insideOffset),
      OutsideOffset(outsideOffset),
      TileModule(std::move(tileModule)),
      _displayName(Metadata->OrderNumber + " (" + Metadata->FormatFull + ")"),
      _searchIndexString(Metadata->Name.ToLocalizedString() + " " + Metadata->Description.ToLocalizedString() + " " +
                         Metadata->FormatFull + " " + Metadata->OrderNumber) {}

// The search text is built in the body from the member Data, as the parameter is empty after the
// move.
RoomObjectInfo::RoomObjectInfo(Ref<RoomObjectData> data) : Data(std::move(data)) {
  const RoomObjectData::SaniMetadata& metadata = *Data->Metadata;
  _searchIndexString =
      metadata.Name.ToLocalizedString() + " " + metadata.Description.ToLocalizedString() + " " + metadata.OrderNumber;
}

std::string RoomObjectInfo::DisplayName() const {
  const RoomObjectData::SaniMetadata& metadata = *Data->Metadata;
  const std::string name = metadata.Name.ToLocalizedString();
  // Avoids empty brackets and repeated names: "Basin" described as "Basin" stays "Basin", while
  // the description "oval" gives "Basin (oval)". The comparison is between the multilingual
  // values, not between the localized strings shown.
  if (metadata.Description.IsEmpty() || metadata.Description == metadata.Name) return name;
  return name + " (" + metadata.Description.ToLocalizedString() + ")";
}

// The stored name also serves as the search text, so grout is found by its name alone.
GroutInfo::GroutInfo(Ref<const Grout::GroutMetadata> metadata, Float4 color)
    : Metadata(std::move(metadata)), Color(color), _displayName(Metadata->Name.ToLocalizedString()) {}

// The name is resolved to one string here and the multilingual container is not kept.
ApertureInfo::ApertureInfo(std::string manufacturerId, const MultilingualStringContainer& name,
                           std::string identificationName, std::string cap)
    : ManufacturerId(std::move(manufacturerId)),
      Cap(std::move(cap)),
      _id(std::move(identificationName)),
      _displayName(name.ToLocalizedString()) {}

// The search text covers the order number and description too, although DisplayName shows only the
// name.
SurfaceMaterialInfo::SurfaceMaterialInfo(Ref<const SurfaceMaterial> material) : Material(std::move(material)) {
  const SurfaceMaterial::MaterialMetadata& metadata = *Material->Metadata;
  _searchIndexString =
      metadata.Name.ToLocalizedString() + " " + metadata.OrderNumber + " " + metadata.Description.ToLocalizedString();
}

std::string SurfaceMaterialInfo::DisplayName() const { return Material->Metadata->Name.ToLocalizedString(); }

StandardSidebrowserItem::StandardSidebrowserItem(Ref<ICatalogService> service, Ref<ICatalogItem> item,
                                                 std::function<void()> workAreaCallback,
                                                 ClickInteractionMode clickReaction, bool dropRaisesCallback,
                                                 std::function<void()> singleClickCallback)
    : SidebrowserItem(std::move(service), std::move(item), std::move(workAreaCallback)),
      ClickMode(clickReaction),
      IsDropableCallback(dropRaisesCallback),
      SingleClickCallback(std::move(singleClickCallback)) {
  // Raises the error when the entry is built and not at the first click. The other click modes
  // accept an empty callback. The test reads the member, as the parameter has been moved from.
  if (ClickMode == ClickInteractionMode::OneClick && !SingleClickCallback)
    throw InvalidOperationError("Please provide a single click callback!");
}

}  // namespace tessor
