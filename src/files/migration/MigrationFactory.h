#pragma once
#include "files/ProjectArchive.h"

namespace tessor {

// A project file names its format by an id. The oldest ones are compressed texts, all others are archives.
namespace MigrationFactory {

// Whether this can be a project file without its cipher.
bool IsProjectFile(const Bytes& file);

// The project in the current format, whatever version made it. Raises a FormatError for a format that is unknown.
ProjectArchive MigrateToCurrentFormat(const Bytes& file);

}  // namespace MigrationFactory
}  // namespace tessor
