/*
 * Brings the shipped catalogues into the data folder, comparing before it writes. For each kind,
 * the vendor list names the containers to check. A container is replaced by version, while the
 * lists and the material categories are replaced when their bytes differ. The work is a routine
 * that can be spread over frames or stepped to its end in one call.
 */
#include "frontend/catalogue/BuildInDatabaseProcessor.h"

#include <algorithm>
#include <filesystem>

#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/services/Files.h"
#include "engine/services/Resources.h"
#include "frontend/catalogue/CatalogueKind.h"
#include "frontend/catalogue/DatabaseVersion.h"

namespace tessor::BuildInDatabaseProcessor {
namespace fs = std::filesystem;

namespace {

bool Holds(const fs::path& file, const Bytes& content) {
  try {
    return engine::Files::Read(file) == content;
  } catch (const IoError&) {
    // A file that can't be read counts as different, so Unpack writes it anew.
    return false;
  }
}

void Unpack(const Bytes& content, const fs::path& file) {
  if (Holds(file, content)) return;
  fs::create_directories(file.parent_path());
  engine::Files::Write(file, content);
}

void UnpackMaterialCategories() {
  if (const auto categories = engine::Resource("Material/categories"))
    Unpack(*categories, CatalogueKinds::Materials.PathOf("categories.data"));
}

// Copies the vendor's shipped container unless the installed one is at least as new. Returns whether it copied.
bool UpdateContainer(const CatalogueKind& kind, const std::string& vendor) {
  const std::optional<Bytes> shipped = engine::Resource(kind.ResourceOf(vendor));
  // A listed vendor without a shipped container is skipped, whereas a missing vendor list makes
  // UpdateKind throw.
  if (!shipped) return false;
  const fs::path file = kind.ContainerOf(vendor);
  // Equal versions count as up to date: an installed 5 stays against a shipped 5, a 4 is replaced.
  if (DatabaseVersion::Of(file) >= DatabaseVersion::Of(*shipped, kind.ResourceOf(vendor))) return false;
  Unpack(*shipped, file);
  return true;
}

// The vendor list is written last, because Installed() takes it as the sign that this kind is complete.
Routine UpdateKind(const CatalogueKind& kind, std::function<void(float)> advance) {
  const std::optional<Bytes> list = engine::Resource(kind.VendorList);
  if (!list) throw IoError(std::string("The program lacks its catalogue list \"") + kind.VendorList + "\".");
  const auto vendors = ParseMessage<webprotocol::VendorCollection>(*list);
  // The extra 1 stands for the vendor list. With 4 kinds and 9 vendors, each step would be 1 / 4 /
  // 10 = 0.025.
  const float share = 1 / float(CatalogueKinds::All.size()) / float(vendors.vendors_size() + 1);
  for (const auto& vendor : vendors.vendors()) {
    const bool copied = UpdateContainer(kind, vendor.id());
    advance(share);
    if (copied) co_await Wait::NextFrame();
  }
  Unpack(*list, kind.PathOf(kind.VendorList));
  advance(share);
}

}  // namespace

Routine CheckDatabases(std::function<void(float)> advance) {
  UnpackMaterialCategories();
  for (const CatalogueKind* kind : CatalogueKinds::All) co_await UpdateKind(*kind, advance);
}

void CheckDatabasesAtOnce() {
  // Waits for the next frame don't delay anything here, since the loop resumes the routine right
  // away.
  Routine all = CheckDatabases([](float) {});
  while (all.Step()) {
  }
}

bool Installed() {
  return std::ranges::all_of(CatalogueKinds::All,
                             [](const CatalogueKind* kind) { return fs::exists(kind->PathOf(kind->VendorList)); });
}

void UnpackDefaults() {
  const std::string vendor = "orvane";
  const CatalogueKind& grouts = CatalogueKinds::Grouts;
  const std::optional<Bytes> shipped = engine::Resource(grouts.ResourceOf(vendor));
  // An older but usable container stays, unlike in UpdateContainer.
  if (shipped && !DatabaseVersion::Of(grouts.ContainerOf(vendor))) Unpack(*shipped, grouts.ContainerOf(vendor));
  UnpackMaterialCategories();
}

}  // namespace tessor::BuildInDatabaseProcessor
