#pragma once
#include <functional>

#include "utility/Ref.h"
#include "utility/Stream.h"

namespace tessor {

struct Document;
struct IStorageProvider;
class ProjectArchive;

namespace DocumentDeserializer {

enum class DeserializationResultCode {
  RESULT_GENERIC_UNDEFINED_ERROR = -1,  // for callers' own use: DeserializeDocument throws instead
  RESULT_OK = 0,
  RESULT_INCOMPATIBLE_SOFTWARE_ID = 2,  // read in full, but made by another edition of the planner
};

struct DeserializationResult {
  DeserializationResultCode ResultCode;
  Ref<tessor::Document> Document;
};

// Reads a project file from the start of `data`, without changing the stream. Photos become temporary files of the
// storage. If it throws, nothing was opened.
DeserializationResult DeserializeDocument(const Stream& data, IStorageProvider& storageProvider);

// The whole project file, decrypted. Raises a FormatError if it is too large.
Bytes ReadFile(const Stream& data);

// Not used by the planner:
// A one-shot callback that can read further entries of the next file that is opened. It is cleared afterwards.
inline std::function<void(const ProjectArchive&)> PreDeserializationComplete;

}  // namespace DocumentDeserializer
}  // namespace tessor
