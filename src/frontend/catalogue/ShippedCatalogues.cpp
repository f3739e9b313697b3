/*
 * Copies the catalogues from the program's resources to the data folder, with a subfolder for each
 * kind. `InstallInSteps` handles the kinds one after another, and `Install` drives that same
 * routine to its end in one go. For each kind the vendor list is written first, and then its
 * vendors are walked through to copy their containers. The version in a container's "package.data"
 * decides whether an installed one stays.
 */
#include "frontend/catalogue/ShippedCatalogues.h"

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <optional>

#include "catalogue/container/QPX.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/services/Files.h"
#include "engine/services/Resources.h"
#include "model/JsonValues.h"
#include "model/OrvLogger.h"

namespace tessor::ShippedCatalogues {
namespace {

// `Folder` names both the subfolder on disk and the prefix of the resources. `VendorList` names
// the list's resource and, with ".data" added, its file.
struct Kind {
  const char *Folder, *VendorList;
};
constexpr Kind Kinds[] = {
    {"Sani", "sani_vendors"}, {"Tile", "tile_vendors"}, {"Grout", "grout_vendors"}, {"Material", "material_vendors"}};

// Throws if the protocol differs or the version is 0. `InstalledVersion` turns that into "none",
// but for a shipped container the exception ends the installation.
std::int64_t VersionOf(const QPX::Reader& container) {
  const Json package = ParseJson(container.ReadFile("package.data"));
  const auto version = package.at("DatabaseVersion").get<std::int64_t>();
  if (package.at("ProtocolVersion") != ProtocolVersion || version == 0)
    throw FormatError("The catalogue is made for another version of the planner.");
  return version;
}

// Whether it had to be copied.
bool InstallContainer(const std::string& folder, const std::string& resource, const std::string& vendor) {
  const std::optional<Bytes> shipped = engine::Resource(resource);
  // A vendor may be on the list without a shipped container. That counts as nothing copied.
  if (!shipped) return false;
  const std::string file = folder + vendor + ".qpx";
  const std::optional<std::int64_t> installed = InstalledVersion(file);
  // An equal or newer container stays: installed 7 against shipped 7 is kept, 6 against 7 is
  // replaced. If none is installed, the shipped one is written without reading its version.
  if (installed && *installed >= VersionOf(QPX::Reader(New<MemoryStream>(*shipped)))) return false;
  engine::Files::Write(file, *shipped);
  return true;
}

std::string FolderOf(const Kind& kind) { return engine::Files::Data() + "/" + kind.Folder + "/"; }

Routine InstallKind(Kind kind, std::function<void(float)> advance) {
  const std::string folder = FolderOf(kind);
  const std::optional<Bytes> list = engine::Resource(kind.VendorList);
  if (!list) throw IoError(std::string("The program lacks its catalogue list \"") + kind.VendorList + "\".");
  const auto vendors = ParseMessage<webprotocol::VendorCollection>(*list);
  std::filesystem::create_directories(folder);
  engine::Files::Write(folder + kind.VendorList + ".data", *list);
  if (const auto categories = engine::Resource(std::string(kind.Folder) + "/categories"))
    engine::Files::Write(folder + "categories.data", *categories);

  // The extra 1 stands for the list itself and also rules out a division by zero. With four kinds
  // and four vendors a share is 1/4/5 = 0.05, and the five calls add up to this kind's quarter.
  const float share = 1 / float(std::size(Kinds)) / float(vendors.vendors_size() + 1);
  advance(share);
  for (const auto& vendor : vendors.vendors()) {
    const bool copied = InstallContainer(folder, std::string(kind.Folder) + "/" + vendor.id(), vendor.id());
    advance(share);
    if (copied) co_await Wait::NextFrame();
  }
}

}  // namespace

std::optional<std::int64_t> InstalledVersion(const std::string& file) {
  if (!std::filesystem::exists(file)) return std::nullopt;
  try {
    // The reader is a temporary, so it is gone before the caller overwrites the file.
    return VersionOf(QPX::Reader(file));
  } catch (const std::exception& error) {
    OrvLogger::Warn("\"" + file + "\" is replaced: " + error.what());
    return std::nullopt;
  }
}

Routine InstallInSteps(std::function<void(float)> advance) {
  for (const Kind& kind : Kinds) co_await InstallKind(kind, advance);
}

void Install() {
  Routine all = InstallInSteps([](float) {});
  while (all.Step()) {
  }
}

// Looks for the vendor lists alone, which `InstallKind` writes ahead of the containers.
bool Installed() {
  return std::ranges::all_of(
      Kinds, [](const Kind& kind) { return std::filesystem::exists(FolderOf(kind) + kind.VendorList + ".data"); });
}

}  // namespace tessor::ShippedCatalogues
