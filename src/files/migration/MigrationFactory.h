#pragma once
#include "utility/Stream.h"

namespace tessor {

// A project file names its format by an id. The oldest ones are compressed texts, all others are archives.
namespace MigrationFactory {

// Whether this can be a project file without its cipher.
bool IsProjectFile(const Bytes& file);

// The project in the current format. Raises a FormatError for a file of another one.
Bytes MigrateToCurrentFormat(Bytes file);

}  // namespace MigrationFactory
}  // namespace tessor
