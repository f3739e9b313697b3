#pragma once
#include "files/ProjectArchive.h"
#include "utility/Errors.h"

namespace tessor {

// The project has a format that this version doesn't know, so a newer one has made it.
struct UnknownFormatError : FormatError {
  UnknownFormatError() : FormatError("The project was made by a newer version of the planner.") {}
};

// Upgrades older project files. Each names its format by an id; the oldest are compressed texts, all others archives.
namespace MigrationFactory {

// Whether the bytes start like an unencrypted project file.
bool IsProjectFile(const Bytes& file);

// The project in the current format, whatever version made it. Raises an UnknownFormatError for any other.
ProjectArchive MigrateToCurrentFormat(const Bytes& file);

}  // namespace MigrationFactory
}  // namespace tessor
