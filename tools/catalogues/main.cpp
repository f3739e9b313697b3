#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "Container.h"
#include "Packers.h"

namespace {

// The containers' version is the time of packing, so that new ones replace those that a user already has. A
// reproducible build gives the time in SOURCE_DATE_EPOCH.
std::int64_t Now() {
  if (const char* time = std::getenv("SOURCE_DATE_EPOCH")) return std::stoll(time);
  const auto time = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::seconds>(time).count();
}

}  // namespace

int main(int argumentCount, char** arguments) {
  if (argumentCount != 3) {
    std::fprintf(stderr, "pack_catalogues SOURCES OUTPUT: packs the catalogues that these files describe.\n");
    return 2;
  }
  try {
    const tessor::Job job{arguments[1], arguments[2], Now()};
    const tessor::Looks looks = tessor::ReadLooks(job.Sources / "looks.json");
    tessor::PackTiles(job);
    tessor::PackObjects(job, looks);
    tessor::PackGrouts(job);
    tessor::PackMaterials(job);
    tessor::PackOpenings(job, looks);
    tessor::PackRooms(job, looks);
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
