#pragma once
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "model/catalogue/CatalogItems.h"

class ProtocolFloat2;
class ProtocolFloat3;
class ProtocolFloat4;
class ProtocolMaterial;
class ProtocolStringContainer;

namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}

namespace webprotocol {
class MaterialData;
class SaniConnectionPin;
class SaniGeometryGroup;
class SaniMuralingData;
class SaniObjectData;
class SeriesData;
class TileModuleData;
class TileObjectData;
class VendorData;
}  // namespace webprotocol

// Turns the messages of catalogues into what the planner works with. Lengths are mm on both sides.
namespace tessor {

inline constexpr int ProtocolVersion = 9;  // of the messages; web services must report the same

// If a language occurs twice, the later text replaces the earlier one and keeps its position.
MultilingualStringContainer FromProtocolContainer(const ProtocolStringContainer& texts);

namespace ProtocolStringContainerBuilder {
// Not used by the planner:
ProtocolStringContainer CreateWithEnglish(const std::string& text);

}  // namespace ProtocolStringContainerBuilder

namespace ProtobufHelper {

using CreateDescriptor = std::function<Ref<const ITextureDescriptor>(const std::string& mapPath)>;

Ref<Material> ConvertToMaterial(const ProtocolMaterial& message);  // without its textures
void AddTextureDescriptors(const ProtocolMaterial& message, Material& material, const CreateDescriptor& create);

HandleGeometry ReadHandleGeometry(std::span<const std::uint8_t> message, float scale);
Ref<const TileModule> ConvertToTileModule(const webprotocol::TileModuleData& message);

}  // namespace ProtobufHelper

namespace ProtobufExtensions {

// The geometry is moved so that the centre of its bounding box is at the origin, and then scaled.
Ref<const IGeometry> ToGeometry(const webprotocol::SaniGeometryGroup& message, float scale);

// These read a number that isn't finite as 0.
Float2 ToFloat2(const ProtocolFloat2& message);
Float3 ToFloat3(const ProtocolFloat3& message);
Float4 ToFloat4(const ProtocolFloat4& message);
Float4 ToColor(const ProtocolFloat4& message);  // from components of 0 to 255
std::vector<Punkt> ToPunkts(const google::protobuf::RepeatedPtrField<webprotocol::SaniConnectionPin>& pins);

Ref<RoomObjectInfo> ToICatalogItem(const webprotocol::SaniObjectData& message);
Ref<TileInfo> ToICatalogItem(const webprotocol::TileObjectData& message);
Ref<SurfaceMaterialInfo> ToICatalogItem(const webprotocol::MaterialData& message);
SaniMuralingData ToMuralingData(const webprotocol::SaniMuralingData& message);

Ref<SidebrowserManufacturerItem> ToSidebrowserManufacturerItem(const webprotocol::VendorData& message);
Ref<SidebrowserSeriesItem> ToSidebrowserSeriesItem(const webprotocol::SeriesData& message);
Ref<SidebrowserCategoryItem> ToCategoryItem(const webprotocol::VendorData& message);
Ref<SidebrowserCategoryManufacturerItem> ToCategoryManufacturerItem(const webprotocol::VendorData& message);

// Not used by the planner:
std::vector<Float2> ToFloat2Array(const google::protobuf::RepeatedPtrField<ProtocolFloat2>& messages);
std::vector<Float3> ToFloat3Array(const google::protobuf::RepeatedPtrField<ProtocolFloat3>& messages);

}  // namespace ProtobufExtensions
}  // namespace tessor
