/*
 * Turns the bytes of a project file into an archive of the current format. The first bytes tell a
 * compressed text from an archive. The format id, kept inside the text or in the entry
 * "package.data", selects a row of AvailableMigrators, and Migrate runs that row and all after it.
 * Both ways share OlderProject, which holds the document, rooms and attachments between reading
 * and writing. An archive that is current already is returned without any step.
 */
#include "files/migration/MigrationFactory.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "files/StringCompressor.h"
#include "files/migration/Migrators.h"
#include "model/settings/InputLimits.h"
#include "model/settings/Settings.h"
#include "utility/Errors.h"
#include "utility/Text.h"

namespace tessor {
namespace {

bool HasAt(const Bytes& file, size_t position, std::initializer_list<std::uint8_t> mark) {
  // The size is tested first, so a file too short for the mark is no match and nothing past its
  // end is read.
  return file.size() >= position + mark.size() && std::equal(mark.begin(), mark.end(), file.begin() + position);
}

bool IsArchive(const Bytes& file) { return HasAt(file, 0, {'P', 'K', 3, 4}); }
// The gzip mark, with deflate as its method, comes after four other bytes.
bool IsCompressedText(const Bytes& file) { return HasAt(file, 4, {0x1F, 0x8B, 8}); }

Guid ReadFormatId(const ProjectArchive& archive) {
  Guid::Binary binary;
  const Bytes id = archive.Entry("package.data", binary.size());
  // Both a shorter and a longer entry are refused, since the copy below needs exactly as many
  // bytes as `binary` holds.
  if (id.size() != binary.size()) throw FormatError("The format id of the project is damaged.");
  std::ranges::copy(id, binary.begin());
  return Guid::FromBinary(binary);
}

// One step of the migration: it converts the format whose id is Input to the format of the next row of
// AvailableMigrators. The last row yields the current format.
struct Migrator {
  const char* Input;
  // Either function is null where the step leaves that part alone, and Migrate then skips it.
  void (*MigrateRoom)(Json& room);
  void (*MigrateDocument)(Json& document, Json& attachments);
};

// The order is the logic: each row must yield the format that the next one reads. A new step goes
// at the end, with the id that was current until then as its Input, and Settings::DocumentFormatId
// changes along with it.
constexpr Migrator AvailableMigrators[] = {
    {"996A329A-1A17-4251-9037-C33B5390ABCF", Migrators::V100_V110, nullptr},
    {"A5748D3F-9CE0-42D6-8A77-7599271E3D17", Migrators::V110_V200, nullptr},
    {"AB29F78C-A8C5-4DCF-AEF7-BAEC5A7B32E8", Migrators::V200_V210, nullptr},
    {"9DA2A8AC-D3E5-43BB-8D88-BE880A742746", Migrators::V210_V220, nullptr},
    {"5402E4D8-D3F2-4F29-8E7E-F0DF74DA006C", Migrators::V220_V240, nullptr},
    {"7A2ABFF1-B383-4165-996F-0AA36766BC7F", Migrators::V240_V250, nullptr},
    {"313255E2-82D0-4FC0-AC23-DEE0306FA2BC", Migrators::V250_V260, Migrators::V250_V260},
    {"71C66122-C341-4077-A306-AAC81A35989D", Migrators::V290_V2100, nullptr},
    {"6BD4749B-0038-4DCE-A738-862992ACA965", nullptr, Migrators::V2110_V2120},
    {"A435BB85-7511-426B-A91C-E6A0B7D26F6B", Migrators::V2130_V2140, nullptr},
    {"0EB366D9-3DF7-4A1B-B1A2-8DC2492E14CC", Migrators::V2150_V2160, nullptr},
    {"0BEA0B50-7930-4F26-98ED-CB762BF52E6D", Migrators::V2160_V2170, Migrators::V2160_V2170},
};

struct OlderProject {
  Json Document, Rooms = Json::array(), Attachments = Json::array();
};

// Up to version 2.5 a project was one text, with the room in the document.
OlderProject TakeOutRoom(Json document) {
  OlderProject project;
  // Copied before the member is erased from the document. The "format_id" goes too, as an archive
  // keeps the id in "package.data".
  project.Rooms.push_back(document.at("room"));
  document.erase("room");
  document.erase("format_id");
  project.Document = std::move(document);
  return project;
}

OlderProject ReadProject(const ProjectArchive& archive) {
  // Archives without a document entry hold the older single text, with the room inside it.
  if (!archive.Has("document.data")) return TakeOutRoom(ReadJson(archive, "room.data"));
  OlderProject project;
  project.Document = ReadJson(archive, "document.data");
  std::vector<std::string> rooms;
  for (const Json& id : project.Document.at("Rooms")) rooms.push_back("rooms/" + id.get<std::string>() + ".data");
  // The sizes are checked for the whole list before the first room is parsed.
  archive.CheckSize(rooms, InputLimits::LargestJson);
  for (const std::string& room : rooms) project.Rooms.push_back(ReadJson(archive, room));
  const Bytes attachments = archive.Entry("attachments.data", InputLimits::LargestJson);
  const std::string_view text(reinterpret_cast<const char*>(attachments.data()), attachments.size());
  // A blank entry isn't valid JSON, so it isn't parsed and the list of attachments stays empty.
  if (!Trim(text).empty()) project.Attachments = ParseJson(text);
  return project;
}

const Migrator* FindFirst(const Guid& format) {
  // Compares parsed ids, because one container stores the id as text and the other as bytes.
  const auto reads = [&](const Migrator& migrator) { return Guid::Parse(migrator.Input) == format; };
  const auto first = std::ranges::find_if(AvailableMigrators, reads);
  if (first == std::end(AvailableMigrators)) throw UnknownFormatError();
  return first;
}

void Migrate(OlderProject& project, const Migrator* first) {
  // A file of the format that V2150_V2160 reads goes through the last two rows. In each row the
  // rooms are converted before the document.
  for (auto migrator = first; migrator != std::end(AvailableMigrators); ++migrator) {
    if (migrator->MigrateRoom)
      for (Json& room : project.Rooms) migrator->MigrateRoom(room);
    if (migrator->MigrateDocument) migrator->MigrateDocument(project.Document, project.Attachments);
  }
}

void WriteProject(const OlderProject& project, ProjectArchive& archive) {
  // The new id goes with the converted content, so MigrateArchive returns the file unchanged when
  // it is opened again.
  const Guid::Binary formatId = Settings::DocumentFormatId.ToBinary();
  archive.Set("package.data", Bytes(formatId.begin(), formatId.end()));
  SetJson(archive, "document.data", project.Document);
  SetJson(archive, "attachments.data", project.Attachments);
  for (size_t i = 0; i < project.Rooms.size(); i++)
    SetJson(archive, "rooms/" + std::to_string(i) + ".data", project.Rooms[i]);
}

ProjectArchive MigrateCompressedText(const Bytes& file) {
  const Json document = ParseJson(StringCompressor::Decompress(file));
  // Looked up before the conversion, so an unknown format is reported at once.
  const Migrator* first = FindFirst(Guid::Parse(JsonExtensions::ReadString(document, "format_id")));
  OlderProject project = TakeOutRoom(document);
  Migrate(project, first);
  ProjectArchive archive;
  WriteProject(project, archive);
  return archive;
}

ProjectArchive MigrateArchive(const Bytes& file) {
  ProjectArchive archive = ProjectArchive::Read(file);
  const Guid format = ReadFormatId(archive);
  // Must come before FindFirst, whose table lists just the older formats and which would report
  // this one as unknown.
  if (format == Settings::DocumentFormatId) return archive;
  const Migrator* first = FindFirst(format);
  OlderProject project = ReadProject(archive);
  Migrate(project, first);
  // Writes into the archive that was read, so its other entries stay with the project.
  WriteProject(project, archive);
  return archive;
}

}  // namespace

bool MigrationFactory::IsProjectFile(const Bytes& file) { return IsArchive(file) || IsCompressedText(file); }

ProjectArchive MigrationFactory::MigrateToCurrentFormat(const Bytes& file) {
  try {
    return IsCompressedText(file) ? MigrateCompressedText(file) : MigrateArchive(file);
  } catch (const Json::exception& error) {
    // The steps use at() and typed reads without checks of their own. What the JSON library throws
    // for a missing or mistyped member is turned into a FormatError here, so callers needn't know
    // that library.
    throw FormatError("The project of an older version is incomplete: " + std::string(error.what()));
  }
}

}  // namespace tessor
