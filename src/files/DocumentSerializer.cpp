/*
 * Saves a document as an encrypted archive. SerializeDocument gathers the format id, the
 * document's data, the room and the attachments as entries of a ProjectArchive, lets an optional
 * callback change them, then packs and encrypts the result. The output stream is touched only once
 * the archive is packed, so an error before that leaves its old content alone.
 */
#include "files/DocumentSerializer.h"

#include <nlohmann/json.hpp>

#include "files/Encryption.h"
#include "files/FaceJson.h"
#include "files/ProjectArchive.h"
#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

Json WriteDocument(const Document& document, const std::string& backendUrl) {
  Json object;
  object["author"] = document.AuthorName;
  object["guid"] = document.DocumentGuid.ToString();
  object["name"] = document.DocumentName;
  object["softwareId"] = Framework::SoftwareId;
  object["backendUrl"] = backendUrl;
  // Corresponds to the entry "rooms/0.data", the one room that is written.
  object["Rooms"] = {"0"};
  WriteGuids(object, "Attachments", document.Attachments);
  return object;
}

void AddAttachments(ProjectArchive& archive, const Document& document) {
  Json list = Json::array();
  for (const Ref<IAttachment>& attachment : document.AttachmentCollection) {
    Json& object = list.emplace_back();
    object["id"] = attachment->AttachmentId.ToString();
    object["type"] = attachment->GetSerializationType();
    if (!attachment->IsMetaAttachment()) {
      // A new Guid for each entry keeps names distinct, and the JSON records the name so that the
      // data can be found again.
      const std::string name = "attachments/" + Guid::New().ToString() + ".data";
      object["attachmentDataFile"] = name;
      archive.Set(name, attachment->GetSerializationData(), ZipArchive::Packing::Stored);
    }
    object["Metadata"] = attachment->GetAttachmentMetadata();
  }
  SetJson(archive, "attachments.data", list);
}

}  // namespace

void DocumentSerializer::SerializeDocument(const Document& document, const std::string& backendUrl, Stream& output) {
  ProjectArchive archive;
  const Guid::Binary formatId = Settings::DocumentFormatId.ToBinary();
  archive.Set("package.data", Bytes(formatId.begin(), formatId.end()));
  SetJson(archive, "document.data", WriteDocument(document, backendUrl));
  SetJson(archive, "rooms/0.data", SerializeRoom(*document.Room));
  AddAttachments(archive, document);
  // Runs before Write, so that entries added by the callback get into the file.
  if (PreSerializationComplete) PreSerializationComplete(archive);

  const SaveEncryption cipher(Settings::ProjectCipherKey, Settings::ProjectCipherVector);
  const Bytes file = archive.Write();
  // Emptying the stream first keeps the tail of a longer old file from remaining behind the new
  // one.
  output.SetLength(0);
  output.Seek(0);
  cipher.Encrypt(file, output);
  // Leaves the stream at its start, ready for the caller to read.
  output.Seek(0);
  PreSerializationComplete = nullptr;
}

}  // namespace tessor
