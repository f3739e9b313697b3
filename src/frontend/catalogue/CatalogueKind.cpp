/*
 * Defines the four kinds of catalogue and the parsing of their item lists. One template,
 * ReadItems, serves them all: it parses the collection, skips incomplete entries through the
 * matching IsWhole overload and converts the others through a ToICatalogItem overload. The
 * constants at the end tie each kind's names to its instance of the template.
 */
#include "frontend/catalogue/CatalogueKind.h"

#include "catalogue/protocol/GroutProtocol.pb.h"
#include "catalogue/protocol/MaterialProtocol.pb.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/SaniProtocol.pb.h"
#include "catalogue/protocol/TileProtocol.pb.h"
#include "engine/services/Files.h"

namespace tessor {
namespace {

using ProtobufExtensions::ToICatalogItem;
// Joins the overloads that the using declaration brings in, so that ReadItems can call one name
// for every message type.
Ref<GroutInfo> ToICatalogItem(const webprotocol::GroutData& message) {
  const auto metadata = New<Grout::GroutMetadata>();
  metadata->ManufacturerId = message.metadata().brandid();
  metadata->ObjectID = std::to_string(message.metadata().id());
  metadata->Name = FromProtocolContainer(message.metadata().name());
  metadata->ManufacturerName = message.metadata().brand();
  metadata->OrderNumber = message.metadata().ordernumber();
  return New<GroutInfo>(metadata, ProtobufExtensions::ToColor(message.color()));
}

// Whether an item's message has the fields that it needs besides its metadata. A missing field would read as zero.
bool IsWhole(const webprotocol::TileObjectData& tile) {
  // hastilemodule() is a field of the message, while has_tilemodule() tells whether the module
  // itself was sent. A tile that claims a module but carries none is left out.
  return tile.has_dimensions() && (!tile.hastilemodule() || tile.has_tilemodule());
}
bool IsWhole(const webprotocol::SaniObjectData& object) { return object.has_dimensions(); }
bool IsWhole(const webprotocol::GroutData& grout) { return grout.has_color(); }
bool IsWhole(const webprotocol::MaterialData& material) { return material.has_texturesize(); }

// Incomplete entries are skipped without a report: of three objects, one lacking metadata, two
// items result, in the message's order.
template <class TCollection>
ICatalogService::Items ReadItems(std::span<const std::uint8_t> message) {
  ICatalogService::Items items;
  const auto collection = ParseMessage<TCollection>(message);
  for (const auto& object : collection.objects())
    if (object.has_metadata() && IsWhole(object)) items.push_back(ToICatalogItem(object));
  return items;
}

}  // namespace

std::function<ICatalogService::Items(CatalogueKind::Message)> CatalogueKind::ReadItemsSorted(SortingRule rule) const {
  // Captures copies of the parser and the rule, not `this`, so the function may outlive the
  // CatalogueKind.
  return [read = ReadItems, rule](Message message) { return CatalogItemSortingHelper::Sort(rule, read(message)); };
}

std::filesystem::path CatalogueKind::PathOf(const std::string& file) const {
  return engine::Folders::Current().Data / Folder / file;
}

// The values follow the order of the fields: folder, vendor list, web name, parser. The first
// three are all plain strings, so the compiler wouldn't notice if they were swapped.
const CatalogueKind CatalogueKinds::Tiles{"Tile", "tile_vendors.data", "tiles",
                                          ReadItems<webprotocol::TileObjectsCollection>};
const CatalogueKind CatalogueKinds::RoomObjects{"Sani", "sani_vendors.data", "roomobjects",
                                                ReadItems<webprotocol::SaniObjectsCollection>};
const CatalogueKind CatalogueKinds::Grouts{"Grout", "grout_vendors.data", "grouts",
                                           ReadItems<webprotocol::GroutCollection>};
const CatalogueKind CatalogueKinds::Materials{"Material", "material_vendors.data", "materials",
                                              ReadItems<webprotocol::MaterialObjectCollection>};

}  // namespace tessor
