#pragma once
#include <functional>

#include "utility/Ref.h"

namespace tessor {

struct Document;
struct IStorageProvider;
class ProjectArchive;
class Stream;

namespace DocumentDeserializer {

enum class DeserializationResultCode {
  RESULT_GENERIC_UNDEFINED_ERROR = -1,  // for callers: DeserializeDocument raises an error instead
  RESULT_OK = 0,
  RESULT_INCOMPATIBLE_SOFTWARE_ID = 2,  // read in full, but made by another edition of the planner
};

struct DeserializationResult {
  DeserializationResultCode ResultCode;
  Ref<tessor::Document> Document;
};

// Reads a project file from its start and leaves it as it is. Photos become temporary files of the storage. Any error
// means that nothing was opened.
DeserializationResult DeserializeDocument(const Stream& data, IStorageProvider& storageProvider);

// Reads further entries of the next file that is opened.
inline std::function<void(const ProjectArchive&)> PreDeserializationComplete;

}  // namespace DocumentDeserializer
}  // namespace tessor
