/*
 * Checks how project archives are read, changed and written, and what happens to damaged ones. A
 * small ZIP file made by another program serves as the common input: one entry is stored and the
 * other deflated. The tests read it, replace and add entries, or flip and cut off bytes. Contents
 * are unpacked only when they are needed, so damage to one entry shows when that entry is read or
 * the archive is written.
 */
#include "files/ProjectArchive.h"
#include "files/ToBytes.h"

#include <gtest/gtest.h>

#include "utility/Base64.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

std::string Repeat(std::string_view text, int times) {
  std::string all;
  for (int i = 0; i < times; ++i) all += text;
  return all;
}

// The text has 12 characters, which makes 240 bytes. The size limits below are set around this
// number.
const Bytes RoomData = ToBytes(Repeat(R"({"walls":[]})", 20));

// Made with Python's zipfile: "package.data" stored, "rooms/0.data" deflated.
const Bytes ForeignArchive = ToBytes(BytesFromBase64String(
    "UEsDBBQAAAAAAIMYIlAz8MRoEAAAABAAAAAMAAAAcGFja2FnZS5kYXRhMDEyMzQ1Njc4OWFiY2RlZlBLAwQUAAAACACDGCJQfBI88BEAAADw"
    "AAAADAAAAHJvb21zLzAuZGF0YatWKk/MySlWsoqOra0eAWwAUEsBAhQDFAAAAAAAgxgiUDPwxGgQAAAAEAAAAAwAAAAAAAAAAAAAAIABAAAA"
    "AHBhY2thZ2UuZGF0YVBLAQIUAxQAAAAIAIMYIlB8EjzwEQAAAPAAAAAMAAAAAAAAAAAAAACAAToAAAByb29tcy8wLmRhdGFQSwUGAAAAAAIA"
    "AgB0AAAAdQAAAAAA"));

TEST(ProjectArchive, ReadsWhatOthersWrote) {
  const ProjectArchive project = ProjectArchive::Read(ForeignArchive);
  EXPECT_EQ(project.Entry("package.data"), ToBytes("0123456789abcdef"));
  EXPECT_EQ(project.Entry("rooms/0.data"), RoomData);
  // Names of entries are compared with regard to case.
  EXPECT_FALSE(project.Has("Rooms/0.data"));
  EXPECT_THROW(project.Entry("document.data"), FormatError);
}

TEST(ProjectArchive, KeepsTheEntriesThatNobodyChanged) {
  ProjectArchive project = ProjectArchive::Read(ForeignArchive);
  project.Set("package.data", ToBytes("new"));
  // An entry may be empty, and its name may hold letters outside ASCII.
  project.Set("attachments/\u00FC.data", {}, ZipArchive::Packing::Stored);
  const Bytes written = project.Write();

  const ZipArchive zip(written);
  // A replaced entry keeps its place, and a new one goes to the end.
  EXPECT_EQ(zip.Names(), (std::vector<std::string>{"package.data", "rooms/0.data", "attachments/\u00FC.data"}));
  EXPECT_EQ(zip.Read("package.data"), ToBytes("new"));
  EXPECT_EQ(zip.Read("rooms/0.data"), RoomData);
  EXPECT_EQ(zip.Read("attachments/\u00FC.data"), Bytes());
  EXPECT_LT(written.size(), RoomData.size() + 400);  // the room is compressed
}

TEST(ProjectArchive, UnpacksOnlyWhatIsAskedForAndFits) {
  Bytes file = ForeignArchive;
  // A local header has 30 bytes and is followed by the name, here of 12, so this is the first byte
  // of the content.
  file[30 + 12] ^= 1;  // damages "package.data"
  const ProjectArchive project = ProjectArchive::Read(file);
  EXPECT_EQ(project.Entry("rooms/0.data", RoomData.size()), RoomData);
  // The second argument is the largest size allowed once unpacked: 240 fits, 239 does not.
  EXPECT_THROW(project.Entry("rooms/0.data", RoomData.size() - 1), FormatError);
  // The sizes are added up, and a name given twice counts twice: 480 is over the limit of 479.
  EXPECT_THROW(project.CheckSize({"rooms/0.data", "rooms/0.data"}, 2 * RoomData.size() - 1), FormatError);
}

TEST(ProjectArchive, DamagedOnesOpenOrRaiseAnError) {
  // Writing is part of the check, since reading alone does not notice a damaged content, as the
  // test above shows. An exception of another type is not caught and fails the test.
  const auto read = [](const Bytes& archive) {
    try {
      ProjectArchive::Read(archive).Write();
      return true;
    } catch (const FormatError&) {
      return false;
    }
  };
  // A ZIP file has its directory at the end, so each shortened file, even an empty one, must be
  // refused.
  for (std::size_t length = 0; length < ForeignArchive.size(); ++length)
    EXPECT_FALSE(read(Bytes(ForeignArchive.begin(), ForeignArchive.begin() + length))) << length;
  for (std::size_t i = 0; i < ForeignArchive.size(); ++i) {
    for (const int change : {0x01, 0x80, 0xFF}) {
      Bytes damaged = ForeignArchive;
      damaged[i] ^= change;
      // The result is not checked, because some bytes, such as those of a time, can change without
      // harm. The archive must only open or raise a FormatError.
      read(damaged);
    }
  }
  Bytes otherContent = ForeignArchive;
  otherContent[30 + 12] ^= 1;  // the first byte of the stored entry
  EXPECT_FALSE(read(otherContent));
}

}  // namespace
}  // namespace tessor
