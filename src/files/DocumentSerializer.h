#pragma once
#include <functional>
#include <string>

namespace tessor {

struct Document;
class ProjectArchive;
class Stream;

namespace DocumentSerializer {

// Writes the project with its room and its attachments as an enciphered file in place of what the stream holds, and
// leaves the stream at its start. If something fails before the file is complete, the stream stays as it was.
void SerializeDocument(const Document& document, const std::string& backendUrl, Stream& output);

// Adds entries to the next file that is written.
inline std::function<void(ProjectArchive&)> PreSerializationComplete;

}  // namespace DocumentSerializer
}  // namespace tessor
