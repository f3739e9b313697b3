// Times saving a project with ten photos, compared with encrypting alone, and serializing and compressing a large room.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <random>

#include "files/DocumentSerializer.h"
#include "files/Encryption.h"
#include "files/MemoryStorage.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/Grout.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// SaveWithPhotos and EncipherPhotos both write to this path, so they must not run at the same
// time.
const std::string File = std::filesystem::temp_directory_path() / "ProjectBench.ozl";
// Both benchmarks derive their load from these two numbers, 10 × 5,000,000 = 50,000,000 bytes,
// which keeps their times comparable.
constexpr size_t Photos = 10, PhotoSize = 5'000'000;

// The generator starts from its default seed on each call, so every photo holds the same bytes in
// every run. Random bytes leave a compressor almost nothing to gain.
Bytes MakePhoto() {
  std::mt19937 random;
  Bytes photo(PhotoSize);
  for (std::uint8_t& byte : photo) byte = std::uint8_t(random());
  return photo;
}

void SaveWithPhotos(benchmark::State& state) {
  Document document;
  document.Room = New<Room>(Settings::DefaultWallHeight);
  for (size_t i = 0; i < Photos; i++)
    document.AttachmentCollection.push_back(New<ImageAttachment>("photo", New<MemoryFile>(MakePhoto())));
  for (auto _ : state) {
    // Opening the stream and destroying it at the end of the iteration both count towards the
    // measured time.
    FileStream file(File, FileMode::Create);
    DocumentSerializer::SerializeDocument(document, "", file);
  }
}

void EncipherPhotos(benchmark::State& state) {
  const SaveEncryption cipher(Settings::ProjectCipherKey, Settings::ProjectCipherVector);
  // One zero-filled buffer stands for all photos together, so building JSON or walking attachments
  // plays no part here.
  const Bytes photos(Photos * PhotoSize);
  for (auto _ : state) {
    FileStream file(File, FileMode::Create);
    cipher.Encrypt(photos, file);
  }
}

// A closed outline of 100 walls with three tiled regions each.
void KeepLargeRoom(benchmark::State& state) {
  const Ref<Room> room = New<Room>(Settings::DefaultWallHeight);
  std::vector<Float2> corners;
  // The corners are 3.6 degrees apart, and the last lies at 356.4, so the first is not repeated;
  // Outline::Closed joins the two. Neighbouring corners are about 2 × 20000 × sin(1.8°) = 1256
  // apart, which leaves room for three regions of 300 side by side.
  for (int i = 0; i < 100; i++) corners.push_back(Float2::FromPolarCoordinates(Angle::FromDegrees(3.6f * i), 20000));
  AddWalls(*room, corners, Outline::Closed);
  const auto grout = New<Grout>(Grout{New<Grout::GroutMetadata>(), {}});
  for (const Ref<Wall>& wall : room->Walls)
    for (int i = 0; i < 3; i++)
      wall->FrontFace->AddRegion(New<TiledSurfaceRegion>(Area(i * 300, 0, 300, 2000), AffineTransform(),
                                                         MakeSchema(300, 300, 2, 2, 4), grout));
  for (auto _ : state) benchmark::DoNotOptimize(StringCompressor::Compress(WriteJson(SerializeRoom(*room))));
}

BENCHMARK(SaveWithPhotos)->Unit(benchmark::kMillisecond);
BENCHMARK(EncipherPhotos)->Unit(benchmark::kMillisecond);
BENCHMARK(KeepLargeRoom)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tessor
