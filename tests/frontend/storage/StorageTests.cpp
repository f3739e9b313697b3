/*
 * Tests local storage in a folder of its own: projects with their preview pictures, files stored
 * under a name, temporary files and settings. Project requests run at once, because the fixture's
 * starter steps each routine on the spot, so results can be checked right after a call. A project
 * is an .ozl file with an optional .png beside it, and several tests check that the two stay
 * together. Others check the limits: names that lead out of the folder, names already in use and
 * folders without write access.
 */
#include <unistd.h>

#include "engine/graphics/Texture.h"
#include "engine/services/ServiceFolders.h"
#include "frontend/storage/LocalFileStorageSaveProvider.h"
#include "frontend/storage/PreferencesPersistentStorageProvider.h"
#include "frontend/storage/StorageProvider.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

class StorageTest : public engine::ServiceFolders {
 protected:
  using Files = std::vector<std::string>;

  void Save(const std::string& name, std::string_view content, const Ref<engine::Texture>& preview = {}) {
    MemoryStream data(Bytes(content));
    // The stream is left away from its start on purpose: a project is saved whole wherever its
    // stream stands. StoreFile differs, as it starts from the position.
    data.Seek(3);
    Projects.SaveFile(name, data, preview, [this] { ++Answers; });
  }
  // Gives an empty text if the callback isn't called. The result can be returned directly only
  // because the callback runs within OpenFile.
  std::string Open(const std::string& name) {
    std::string content;
    Projects.OpenFile(name, [&](const Ref<Stream>& data) {
      const tessor::Bytes read = ReadAll(*data);
      content.assign(read.begin(), read.end());
    });
    return content;
  }
  // The listed projects, each with the width of its preview, or 0 if it has none.
  std::vector<std::pair<std::string, int>> List() {
    std::vector<std::pair<std::string, int>> listed;
    Projects.GetAvailableFiles([&](const std::vector<Ref<FileData>>& files) {
      for (const auto& each : files) listed.emplace_back(each->Name, each->Preview ? each->Preview->Width() : 0);
    });
    return listed;
  }

  // One step has to carry a routine to its end here, since nothing steps it again.
  LocalFileStorageSaveProvider Projects{Root / "Rooms", [](Routine routine) { routine.Step(); }};
  int Answers = 0;
};

TEST_F(StorageTest, KeepsProjectsWithTheirPictures) {
  EXPECT_TRUE(List().empty());
  Save("Küche", "first", New<engine::Texture>(12, 12));
  // The dot in the name must not be taken for the start of an extension, or "v1.2" would lose its
  // end.
  Save("Bath v1.2", "second");
  EXPECT_EQ(Answers, 2);
  EXPECT_EQ(List(), (std::vector<std::pair<std::string, int>>{{"Bath v1.2", 0}, {"Küche", 12}}));
  EXPECT_EQ(Open("Küche"), "first");

  Save("Küche", "third");
  EXPECT_EQ(List().back().second, 0) << "the picture showed the project that was replaced";
  EXPECT_EQ(Open("Küche"), "third");

  Put(Root / "Rooms" / "Bath v1.2.png", "no picture");
  // A picture that can't be decoded must not hide its project, nor count as a project itself.
  EXPECT_EQ(List().size(), 2u);
}

TEST_F(StorageTest, ListsProjectsAsPeopleLookForThem) {
  for (const char* name : {"Zwick", "meier", "Özdemir", "Meier 2", "Paul"}) Save(name, "");
  std::vector<std::string> names;
  for (const auto& [name, preview] : List()) names.push_back(name);
  // Sorting by bytes would give "Meier 2", "Paul", "Zwick", "meier", "Özdemir": capitals first and
  // Ö behind all plain letters. Here case is ignored and Ö stands with O.
  EXPECT_EQ(names, (std::vector<std::string>{"meier", "Meier 2", "Özdemir", "Paul", "Zwick"}));
}

TEST_F(StorageTest, KnowsWhenNothingCanBeChanged) {
  using std::filesystem::perms;
  std::filesystem::permissions(Root, perms::all);
  std::filesystem::create_directory(Root / "Rooms");
  // The rights are set in a step of their own, because the process's umask may take some away when
  // a folder is created.
  std::filesystem::permissions(Root / "Rooms", perms::all);
  const uid_t user = geteuid();
  const auto isReadOnly = [&] {
    const uid_t nobody = 65534;  // root may write everywhere
    // Only root changes its identity here; for other users the call sets what is already set. The
    // identity must be restored before the next change of rights, which nobody would not be
    // allowed to make.
    EXPECT_EQ(seteuid(user == 0 ? nobody : user), 0);
    const bool result = Projects.IsReadOnly();
    EXPECT_EQ(seteuid(user), 0);
    return result;
  };
  EXPECT_FALSE(isReadOnly());
  std::filesystem::permissions(Root / "Rooms", perms::owner_read | perms::owner_exec);
  EXPECT_TRUE(isReadOnly());
  std::filesystem::permissions(Root, perms::none);
  EXPECT_TRUE(isReadOnly()) << "nor can it be looked into";
  // Without rights on Root an ordinary user couldn't enter the folder any more, not even to clear
  // it away.
  std::filesystem::permissions(Root, perms::all);
}

TEST_F(StorageTest, RenamesAndDeletesBothFilesOfAProject) {
  const auto count = [this] { ++Answers; };
  Save("A", "a", New<engine::Texture>(12, 12));
  Save("B", "b");
  EXPECT_THROW(Projects.RenameFile("A", "B", count), IoError);
  EXPECT_EQ(Open("B"), "b");

  Projects.RenameFile("A", "C", count);
  Projects.RenameFile("B", "A", count);  // has no picture
  // The picture had to move along with A. Had A.png stayed, B would have taken it over together
  // with the name A.
  EXPECT_EQ(ServiceFolders::Names(Root / "Rooms"), (Files{"A.ozl", "C.ozl", "C.png"}));
  Projects.DeleteFile("C", count);
  EXPECT_EQ(ServiceFolders::Names(Root / "Rooms"), Files{"A.ozl"});
  // Two saves, two renames and one deletion answer; the rename that threw does not.
  EXPECT_EQ(Answers, 5);
}

TEST_F(StorageTest, StaysInItsFolder) {
  Put(Root / "outside.ozl", "not a project of ours");
  // The file does exist, so the answer shows that the name is refused, not that nothing was found.
  EXPECT_FALSE(Projects.FileExists("../outside"));
  EXPECT_THROW(Open("../outside"), ArgumentError);
  EXPECT_THROW(Save("../outside", "replaced"), ArgumentError);
  EXPECT_THROW(StorageProvider().StoreFile("../outside.ozl", {}), ArgumentError);
  EXPECT_FALSE(Projects.FileExists(std::string(300, 'a'))) << "too long for a file";
}

TEST_F(StorageTest, TemporaryFilesEndWithTheirUse) {
  const std::filesystem::path folder = Root / "cache" / "tmp";
  StorageProvider storage;
  {
    // The files last as long as these references, so the end of the block must remove both.
    const Ref<IStorageFile> photo = storage.StoreTemporaryFile(Bytes("photo")), other = storage.CreateTemporaryFile();
    EXPECT_EQ(ServiceFolders::Names(folder).size(), 2u);
    EXPECT_EQ(photo->GetBytes(), Bytes("photo"));
    EXPECT_EQ(photo->GetStream().Position(), 0u);
    other->GetStream().Write(Bytes("project"));
    EXPECT_EQ(other->Length(), 7u);
  }
  EXPECT_TRUE(ServiceFolders::Names(folder).empty());

  Put(folder / "left behind.tmp", "by a run that broke off");
  Put(folder / "folder" / "file", "of somebody else");
  StorageProvider::RemoveLeftovers();
  // Names lists files only, so the folder that is still there doesn't count. The next check shows
  // that its content was left alone.
  EXPECT_TRUE(ServiceFolders::Names(folder).empty());
  EXPECT_EQ(Text(folder / "folder" / "file"), "of somebody else");
}

TEST_F(StorageTest, StoresStreamsFromWhereTheyStand) {
  StorageProvider storage;
  MemoryStream stream(Bytes("a photo"));
  EXPECT_EQ(storage.StoreFile("photo", stream)->GetBytes(), Bytes("a photo"));
  stream.Seek(2);
  // The position 2 skips "a ", so "photo" is stored.
  EXPECT_EQ(storage.StoreTemporaryFile(stream)->GetBytes(), Bytes("photo"));
  stream.Seek(2);
  // The stream is set back first, so the error comes from the name, which is already in use, and
  // not from a stream at its end.
  EXPECT_THROW(storage.StoreFile("photo", stream), IoError);
}

TEST_F(StorageTest, SettingsOutlastTheProgram) {
  {
    PreferencesPersistentStorageProvider settings;
    EXPECT_FALSE(settings.ContainsValue("SETTINGS", "LANGUAGE"));
    settings.SetStringValue("SETTINGS", "LANGUAGE", "German");
    settings.SetBooleanValue("HELP_TOOLTIPS", "WALLS", true);
    settings.RemoveSection("HELP_TOOLTIPS");
  }
  // A second provider has to get the values from what the first one left behind, since that one
  // ended with the block.
  const PreferencesPersistentStorageProvider settings;
  EXPECT_EQ(settings.GetStringValue("SETTINGS", "LANGUAGE"), "German");
  EXPECT_FALSE(settings.ContainsValue("HELP_TOOLTIPS", "WALLS"));
}

}  // namespace
}  // namespace tessor
