#pragma once
#include "files/ProjectArchive.h"

namespace tessor {

// Upgrades older project files. Each names its format by an id; the oldest are compressed texts, all others archives.
namespace MigrationFactory {

// Whether the bytes start like an unencrypted project file.
bool IsProjectFile(const Bytes& file);

// The project in the current format, whatever version made it. Raises a FormatError for a format that is unknown.
ProjectArchive MigrateToCurrentFormat(const Bytes& file);

}  // namespace MigrationFactory
}  // namespace tessor
