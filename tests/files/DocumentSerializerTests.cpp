/*
 * Saves a furnished project to memory, opens it again and checks what survives, what is refused
 * and what a failure leaves behind. Save yields an enciphered archive; decrypting it gives the
 * plain one, which opens too, so tests can alter entries or bytes beneath the cipher. The hooks
 * and the software id are global and shared by all tests, so their order of use matters.
 */
#include "files/DocumentSerializer.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "files/DocumentDeserializer.h"
#include "files/Encryption.h"
#include "files/FurnishedRoom.h"
#include "files/MemoryStorage.h"
#include "files/ProjectArchive.h"
#include "files/RoomJson.h"
#include "model/project/Attachments.h"
#include "model/project/Document.h"
#include "model/project/Framework.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using DocumentDeserializer::DeserializationResultCode;
using DocumentDeserializer::DeserializeDocument;
using DocumentSerializer::SerializeDocument;

// Holds one attachment of each of four kinds, and refers to the second by its id, so both the
// collection and the references to it are tried. The name has a letter outside ASCII.
Ref<Document> MakeDocument() {
  const auto document = New<Document>();
  document->DocumentName = "Müller, 2nd floor";
  document->AuthorName = "Ada";
  document->Room = MakeFurnishedRoom();
  document->AttachmentCollection = {New<ImageAttachment>("Corner", New<MemoryFile>(Bytes{1, 2, 3})),
                                    New<TextAttachment>("NOTE", "damp"), New<BooleanAttachment>("DONE", true),
                                    New<IntAttachment>("FLOOR", -2)};
  document->Attachments = {document->AttachmentCollection[1]->AttachmentId};
  return document;
}

// Returns the whole content, so any rest of the former million bytes would go on to the reader.
// The stream must also come back rewound to its start.
Bytes Save(const Document& document) {
  MemoryStream stream(Bytes(1'000'000));  // as if overwriting an older, longer file
  SerializeDocument(document, "https://example.com/", stream);
  EXPECT_EQ(stream.Position(), 0u);
  return stream.Content;
}

// The storage lives only as long as this call, while callers read attachments from the result
// afterwards.
DocumentDeserializer::DeserializationResult Open(const Bytes& file) {
  MemoryStorage storage;
  return DeserializeDocument(MemoryStream(file), storage);
}

// Made on first use, so it does not depend on the order in which static objects of different
// source files are set up.
const SaveEncryption& ProjectCipher() {
  static const SaveEncryption cipher(Settings::ProjectCipherKey, Settings::ProjectCipherVector);
  return cipher;
}

TEST(DocumentSerializer, KeepsAProject) {
  const Ref<Document> document = MakeDocument();
  const auto [code, read] = Open(Save(*document));
  EXPECT_EQ(code, DeserializationResultCode::RESULT_OK);
  EXPECT_EQ(read->DocumentGuid, document->DocumentGuid);
  EXPECT_EQ(read->DocumentName, document->DocumentName);
  EXPECT_EQ(read->AuthorName, document->AuthorName);
  EXPECT_EQ(read->Attachments, document->Attachments);
  // Rooms are compared by what SerializeRoom makes of them, which covers the nested elements
  // without a comparison for each type.
  EXPECT_EQ(SerializeRoom(*read->Room), SerializeRoom(*document->Room));
  // Must stop the test on failure, since the loop below indexes four entries.
  ASSERT_EQ(read->AttachmentCollection.size(), 4u);
  for (size_t i = 0; i < 4; i++) {
    const IAttachment &kept = *read->AttachmentCollection[i], &original = *document->AttachmentCollection[i];
    EXPECT_EQ(kept.AttachmentId, original.AttachmentId);
    EXPECT_EQ(kept.GetSerializationData(), original.GetSerializationData());
    EXPECT_EQ(kept.GetAttachmentMetadata(), original.GetAttachmentMetadata());
  }
}

TEST(DocumentSerializer, OpensFilesWithoutCipherAndOfOtherEditions) {
  const Bytes file = Save(*MakeDocument());
  // Changed after saving, so the file carries another id than the running program. It is set back
  // below for the tests that follow. The result is a code and not an exception, as the file itself
  // can be read.
  Framework::SoftwareId = "other";
  EXPECT_EQ(Open(ProjectCipher().Decrypt(file)).ResultCode, DeserializationResultCode::RESULT_INCOMPATIBLE_SOFTWARE_ID);
  Framework::SoftwareId = "";
}

TEST(DocumentSerializer, RefusesOtherFormats) {
  // The altered archive is written without the cipher, which Open accepts, so the refusal comes
  // from the id and not from deciphering.
  ProjectArchive archive = ProjectArchive::Read(ProjectCipher().Decrypt(Save(*MakeDocument())));
  for (const Bytes& id : {Bytes(16), Bytes(3), Bytes()}) {
    archive.Set("package.data", id);
    EXPECT_THROW(Open(archive.Write()), FormatError);
  }
  for (const Bytes& file : {Bytes(), Bytes(100), Bytes{'P', 'K', 3, 4}, Bytes{0, 0, 0, 0, 0x1F, 0x8B, 8}})
    EXPECT_THROW(Open(file), FormatError);
}

TEST(DocumentSerializer, LetsOthersAddEntriesToOneFile) {
  const Ref<Document> document = MakeDocument();
  DocumentSerializer::PreSerializationComplete = [](ProjectArchive& archive) { archive.Set("extra", {7}); };
  const Bytes file = Save(*document);
  Bytes extra;
  // Refers to a local variable, so the hook has to be used up by the Open below before the test
  // ends.
  DocumentDeserializer::PreDeserializationComplete = [&](const ProjectArchive& archive) {
    extra = archive.Entry("extra");
  };
  Open(file);
  EXPECT_EQ(extra, Bytes{7});
  // A second save without setting the hook again: it serves one file and is then dropped.
  EXPECT_FALSE(ProjectArchive::Read(ProjectCipher().Decrypt(Save(*document))).Has("extra"));
}

TEST(DocumentSerializer, LeavesTheFileAloneWhenSavingFails) {
  const Ref<Document> document = MakeDocument();
  // A floor without a face makes saving fail partway. The stream may be touched only once the
  // whole file has been built, or the old content would be lost.
  document->Room->Floor->Face = nullptr;
  MemoryStream stream({1, 2, 3});
  EXPECT_THROW(SerializeDocument(*document, "", stream), Error);
  EXPECT_EQ(stream.Content, (Bytes{1, 2, 3}));
}

// Asserts nothing: the test fails by an exception that is no Error, by a crash, or by a report of the sanitizers.
TEST(DocumentSerializer, OpensDamagedFilesOrRaisesAnError) {
  // Deciphered first, so that the damage reaches the archive and its entries instead of ending at
  // the cipher's own checks.
  const Bytes file = ProjectCipher().Decrypt(Save(*MakeDocument()));
  const auto tryToOpen = [](const Bytes& damaged) {
    try {
      Open(damaged);
    } catch (const Error&) {
    }
  };
  // At every 23rd byte the file is once cut off, beginning with an empty one, and once altered
  // there. The exclusive or flips two bits, so the byte is sure to differ.
  for (size_t i = 0; i < file.size(); i += 23) {
    tryToOpen(Bytes(file.begin(), file.begin() + i));
    Bytes changed = file;
    changed[i] ^= 0x41;
    tryToOpen(changed);
  }
}

}  // namespace
}  // namespace tessor
