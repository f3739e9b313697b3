/*
 * Opens a project file in stages. ReadFile limits the size and decrypts, MigrateToCurrentFormat
 * makes an archive in the current format of the bytes, and DeserializeDocument builds the document
 * from the archive's JSON entries. Failures leave as exceptions; the result code only tells
 * whether the file carries our software id.
 */
#include "files/DocumentDeserializer.h"

#include <nlohmann/json.hpp>

#include "files/Encryption.h"
#include "files/FaceJson.h"
#include "files/ProjectArchive.h"
#include "files/RoomJson.h"
#include "files/migration/MigrationFactory.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/project/Framework.h"
#include "model/room/Room.h"
#include "model/settings/InputLimits.h"
#include "model/settings/Settings.h"

namespace tessor {

using namespace JsonExtensions;

namespace {

// Old files aren't encrypted, and are returned as they are. Such a file may by chance decrypt without an error, so the
// result counts only if it looks like a project file.
Bytes Decipher(Bytes file) {
  // Only a FormatError means "not encrypted" here. Any other exception passes on to the caller.
  try {
    const SaveEncryption cipher(Settings::ProjectCipherKey, Settings::ProjectCipherVector);
    Bytes plain = cipher.Decrypt(file);
    // When this is false, control reaches the same return as after an error, and the decrypted
    // bytes are dropped.
    if (MigrationFactory::IsProjectFile(plain)) return plain;
  } catch (const FormatError&) {
    // The file isn't encrypted, and is returned unchanged below.
  }
  return file;
}

Ref<IAttachment> ReadAttachment(const ProjectArchive& archive, const Json& object, IStorageProvider& storageProvider) {
  const std::string type = ReadString(object, "type");
  const Guid id = Guid::Parse(ReadString(object, "id"));
  const Json& metadata = Member(object, "Metadata");
  if (type == ImageAttachment::SerializationType) {
    // Only images have a data entry in the archive. The other types are built from their id and
    // metadata alone.
    const Bytes image = archive.Entry(ReadString(object, "attachmentDataFile"));
    return New<ImageAttachment>(id, metadata, storageProvider.StoreTemporaryFile(image));
  }
  if (type == TextAttachment::SerializationType) return New<TextAttachment>(id, metadata);
  if (type == BooleanAttachment::SerializationType) return New<BooleanAttachment>(id, metadata);
  if (type == IntAttachment::SerializationType) return New<IntAttachment>(id, metadata);
  // One attachment of an unknown type stops the whole file from opening, rather than being left
  // out.
  throw NotImplementedError("Attachment type is not implemented");
}

// Each photo becomes a temporary file, so their total size is checked before the first one is written.
void CheckSizeOfPhotos(const ProjectArchive& archive, const Json& attachments) {
  std::vector<std::string> photos;
  for (const Json& attachment : attachments)
    if (ReadString(attachment, "type") == ImageAttachment::SerializationType)
      photos.push_back(ReadString(attachment, "attachmentDataFile"));
  // The limit is the same as for the file itself, but entries of an archive can be compressed, so
  // a small file could still unpack to far more.
  archive.CheckSize(photos, InputLimits::LargestProject);
}

}  // namespace

Bytes DocumentDeserializer::ReadFile(const Stream& data) {
  // Tested before ReadAll, so that an oversized file is never loaded into memory. A file of
  // exactly the limit passes.
  if (data.Length() > InputLimits::LargestProject) throw FormatError("The project file is too large.");
  return Decipher(ReadAll(data));
}

DocumentDeserializer::DeserializationResult DocumentDeserializer::DeserializeDocument(
    const Stream& data, IStorageProvider& storageProvider) {
  const ProjectArchive archive = MigrationFactory::MigrateToCurrentFormat(ReadFile(data));

  const Json object = ReadJson(archive, "document.data");
  const auto document = New<Document>(Guid::Parse(ReadString(object, "guid")));
  document->AuthorName = ReadString(object, "author");
  document->DocumentName = ReadString(object, "name");
  const Json attachments = ReadJson(archive, "attachments.data");
  // Must stay ahead of the loop, which writes the temporary files.
  CheckSizeOfPhotos(archive, attachments);
  for (const Json& attachment : attachments)
    document->AttachmentCollection.push_back(ReadAttachment(archive, attachment, storageProvider));
  document->Room = ParseMeasuredRoom(ReadJson(archive, "rooms/0.data"));
  // These are the ids listed in the document's own entry, separate from the AttachmentCollection
  // filled above.
  document->Attachments = ReadGuids(object, "Attachments");

  if (PreDeserializationComplete) PreDeserializationComplete(archive);
  // Reached only if nothing threw, so after a failed file the callback stays set for the next one.
  PreDeserializationComplete = nullptr;
  // A foreign id doesn't stop the reading: the document is returned in both cases, and callers
  // have to look at the code.
  const bool isOurs = ReadString(object, "softwareId") == Framework::SoftwareId;
  return {isOurs ? DeserializationResultCode::RESULT_OK : DeserializationResultCode::RESULT_INCOMPATIBLE_SOFTWARE_ID,
          document};
}

}  // namespace tessor
