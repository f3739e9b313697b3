/*
 * Serves room templates and side browser pictures from the program's resources. The room service
 * reads the names of its archives once, in the constructor, and opens an archive anew for each
 * list, preview or template it is asked for. Pictures are found by a numeric id in a fixed table
 * and drawn from SVG. Results go to callbacks, and the previews of both services pass through
 * CatalogueRequest::Answer.
 */
#include "frontend/catalogue/BuiltInCatalogServices.h"

#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "engine/services/Resources.h"
#include "files/StringCompressor.h"
#include "files/ZipArchive.h"
#include "frontend/catalogue/CatalogueRequest.h"
#include "frontend/drawing/CoreTexture.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "model/text/JsonValues.h"
#include "model/text/Localization.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

Bytes LoadResource(const std::string& name) {
  std::optional<Bytes> file = engine::Resource(name);
  if (!file) throw IoError("The program lacks its file \"" + name + "\".");
  return std::move(*file);
}

Json ReadJson(const Bytes& text) { return ParseJson({reinterpret_cast<const char*>(text.data()), text.size()}); }

ZipArchive OpenTemplate(const std::string& file) { return ZipArchive(LoadResource("RoomTemplates/" + file)); }

// Resource names of the pictures, indexed by item id. An empty name marks an unused id.
constexpr std::array Pictures{"",
                              "",
                              "",
                              "Block",
                              "Divider",
                              "DrawWalls",
                              "Wall",
                              "RectangularRegion",
                              "RoundRegion",
                              "RoofSlope",
                              "RoofSlope",
                              "BrandMark",
                              "CornerMural"};

Ref<ITexture> DrawPicture(const std::string& id) {
  const std::optional<int> number = NumberText::ReadInt(id);
  // Valid ids run from 0 to 12, the last index of the table: "12" gives CornerMural, while "13",
  // "-1" and text that isn't a number throw.
  if (!number || *number < 0 || *number >= int(Pictures.size()))
    throw ArgumentOutOfRangeError("item", "There is no picture \"" + id + "\".");
  const std::string name = Pictures[*number];
  // An unused id is no error: it gets a texture of one pixel, and no resource is loaded.
  if (name.empty()) return New<CoreTexture>(New<engine::Texture>(1, 1), false);
  const int side = name == "BrandMark" ? 256 : 128;
  return New<CoreTexture>(engine::Texture::DrawSvg(LoadResource("pictures/" + name), side), false);
}

}  // namespace

BuiltInRoomTemplateCatalogService::BuiltInRoomTemplateCatalogService() {
  // A missing list or field throws, so the service can't be constructed without a readable list.
  const Json list = ReadJson(LoadResource("RoomTemplates/template_list"));
  for (const Json& entry : list.at("data")) _roomList.push_back(entry.at("fileName").get<std::string>());
}

void BuiltInRoomTemplateCatalogService::GetTemplateData(Ref<ICatalogItem> item, Done<std::string> onDone) {
  const char* entry = Settings::OutputUnits == Settings::Units::Imperial ? "room.imperial" : "room.metric";
  // There is no error callback, so a failure to open or read the archive reaches the caller as an
  // exception.
  onDone(StringCompressor::Decompress(OpenTemplate(item->Id()).Read(entry)));
}

void BuiltInRoomTemplateCatalogService::GetItemList(Ref<RootSidebrowserCategoryNode>, Ref<ChildSidebrowserCategoryNode>,
                                                    Done<Items> onDone, Failed) {
  std::vector<std::pair<int, Ref<ICatalogItem>>> rooms;
  for (const std::string& file : _roomList) {
    // One unreadable template is logged and left out; the others are still listed.
    try {
      const Json description = ReadJson(OpenTemplate(file).Read("room.data"));
      const std::string key = description.at("localizationKey").get<std::string>();
      // The id is the file name without its last extension: "a.b.zip" becomes "a.b". Without a
      // dot, rfind returns npos and the whole name is kept.
      rooms.emplace_back(description.at("order").get<int>(),
                         New<PredefinedCatalogItem>(file.substr(0, file.rfind('.')),
                                                    Localization::GetContainer(key).ToLocalizedString()));
    } catch (const std::exception& error) {
      OrvLogger::Warn("The room template \"" + file + "\" can't be read: " + error.what());
    }
  }
  // Compares only the order numbers; rooms with equal numbers keep their places from the template
  // list.
  std::ranges::stable_sort(rooms, {}, [](const auto& room) { return room.first; });
  Items items;
  for (const auto& [order, item] : rooms) items.push_back(item);
  onDone(std::move(items));
}

void BuiltInRoomTemplateCatalogService::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                                   Failed onError) {
  const std::string id = item->GetInfo().Id;
  // Captures `id` by reference, so `read` may run only until GetPreview returns.
  const auto read = [&] { return CatalogueRequest::DecodePicture(OpenTemplate(id).Read("preview.png")); };
  CatalogueRequest::Answer<Ref<ITexture>>({"BuiltInRoomTemplateCatalogService :: GetPreview", id}, read, onDone,
                                          onError);
}

// The requested side length isn't used: DrawPicture draws BrandMark at 256 pixels and the other
// named pictures at 128.
void ProjectFilesCatalogService::GetPreview(Ref<const IPrevievableItem> item, int, Done<Ref<ITexture>> onDone,
                                            Failed onError) {
  const std::string id = item->GetInfo().Id;
  CatalogueRequest::Answer<Ref<ITexture>>(
      {"ProjectFilesCatalogService :: GetPreview", id}, [&] { return DrawPicture(id); }, onDone, onError);
}

}  // namespace tessor
