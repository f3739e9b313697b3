#pragma once
#include <functional>
#include <string>

namespace tessor {

struct Document;
class ProjectArchive;
class Stream;

namespace DocumentSerializer {

// Replaces the content of `output` by the encrypted project file, with its room and its attachments, and rewinds the
// stream. If building the archive fails, the stream stays as it was.
void SerializeDocument(const Document& document, const std::string& backendUrl, Stream& output);

// Not used by the planner:
// A one-shot callback that can add entries to the next file that is written. It is cleared afterwards.
inline std::function<void(ProjectArchive&)> PreSerializationComplete;

}  // namespace DocumentSerializer
}  // namespace tessor
