/*
 * Runs the file functions against a real folder, Root, which belongs to the test. Failures are
 * brought about by real means, such as a lowered size limit or a missing folder. Several tests
 * then list the names in the folder, so that a forgotten temporary file is noticed as well as
 * damaged content. Limits, signal handlers and environment variables belong to the whole process,
 * so they are changed just for the step that needs them.
 */
#include "engine/services/Files.h"

#include <sys/resource.h>

#include <csignal>
#include <thread>

#include "engine/services/Resources.h"
#include "engine/services/ServiceFolders.h"

namespace tessor::engine {

using FilesTest = ServiceFolders;
using ResourcesTest = ServiceFolders;

// Lets no file grow beyond a size, as a full device does.
class FullDevice {
 public:
  // By default, exceeding the limit ends the process with SIGXFSZ. With the signal ignored, the
  // write fails with an error instead, which is what a caller sees on a full device.
  explicit FullDevice(rlim_t bytes) : _signal(std::signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &_limit);
    // Only the soft limit is lowered. The hard one stays, so the destructor may raise the soft
    // limit again without special rights.
    const rlimit smaller = {bytes, _limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &smaller);
  }
  ~FullDevice() {
    // The limit goes first, so that no write can meet it once the signal has its old effect again.
    setrlimit(RLIMIT_FSIZE, &_limit);
    std::signal(SIGXFSZ, _signal);
  }

 private:
  rlimit _limit;
  void (*_signal)(int);
};

TEST_F(FilesTest, AFailedWriteKeepsTheOldFileAndLeavesNothingBehind) {
  Put(Root / "room.ozl", "the user's room");
  {
    // 5000 bytes against a limit of 1000 make the write fail after it has begun. The block ends
    // before the checks, so they run with the old limit.
    const FullDevice full(1000);
    EXPECT_THROW(Files::Write(Root / "room.ozl", std::vector<std::uint8_t>(5000)), std::exception);
  }
  EXPECT_EQ(Text(Root / "room.ozl"), "the user's room");
  EXPECT_EQ(Names(Root), std::vector<std::string>{"room.ozl"});
  EXPECT_THROW(Files::Write(Root / "missing/room.ozl", {}), std::exception);
  EXPECT_THROW(Files::Read(Root / "missing.ozl"), std::exception);
}

TEST_F(FilesTest, WritesFilesWithTheLongestNames) {
  // 249 letters, two bytes for ü and four for the ending make 255 bytes, the most that common
  // Linux file systems take. A temporary name made by adding to this one would be too long.
  const std::string name = std::string(249, 'a') + "ü.ozl";
  Put(Root / name, "old");
  Put(Root / name, "new");
  EXPECT_EQ(Text(Root / name), "new");
  EXPECT_EQ(Names(Root), std::vector{name});
}

TEST_F(FilesTest, TwoWritersOfOneFileDoNotMixTheirContents) {
  const auto write = [this](char letter) {
    for (int i = 0; i < 20; ++i) EXPECT_NO_THROW(Put(Root / "room.ozl", std::string(100'000, letter)));
  };
  std::thread other(write, 'b');
  write('a');
  other.join();
  const std::string content = Text(Root / "room.ozl");
  // Either writer may finish last, so the content is compared with its own first letter: all a or
  // all b is right, a mixture is not.
  EXPECT_EQ(content, std::string(100'000, content.front()));
  EXPECT_EQ(Names(Root), std::vector<std::string>{"room.ozl"});
}

TEST_F(FilesTest, ReplaceMovesAlsoToAnotherFileSystem) {
  // /dev/shm is usually a file system in memory, and a file can't simply be renamed from one file
  // system to another. mkdtemp writes the final name over the X letters, so the string must be
  // changeable.
  std::string elsewhere = "/dev/shm/tessor-XXXXXX";
  if (!mkdtemp(elsewhere.data())) GTEST_SKIP() << "There is no second file system.";
  const std::filesystem::path from = std::filesystem::path(elsewhere) / "download";
  const std::string content(3'000'000, 'x');
  Put(from, content);
  Put(Root / "catalogue", "old");
  Files::Replace(from, Root / "catalogue");
  EXPECT_EQ(Text(Root / "catalogue"), content);
  EXPECT_FALSE(std::filesystem::exists(from));
  std::filesystem::remove_all(elsewhere);
}

TEST_F(FilesTest, FoldersAndNames) {
  EXPECT_EQ(Files::Data(), Root / "data");
  Put(Root / "b.ozl", "");
  Put(Root / "a.ozl", "");
  Put(Root / "a.png", "");
  // A folder must not be listed even if its name has the ending. The files come back sorted,
  // although b was written before a.
  std::filesystem::create_directory(Root / "folder.ozl");
  EXPECT_EQ(Files::List(Root, ".ozl"), (std::vector{Root / "a.ozl", Root / "b.ozl"}));
  for (const std::string_view name : {"Küche 1", "...", "a..b"}) EXPECT_TRUE(Files::IsPlainName(name)) << name;
  // The length of 3 is given because the text would otherwise end at its zero byte and become the
  // plain name "a".
  for (const std::string& name : {std::string("a\0b", 3), std::string(), std::string("."), std::string(".."),
                                  std::string("a/b"), std::string("a\\b")}) {
    EXPECT_FALSE(Files::IsPlainName(name)) << name;
  }
}

TEST_F(FilesTest, TheUsersFoldersFollowTheDesktop) {
  Put(Root / "user-dirs.dirs", "# comment\nXDG_DOCUMENTS_DIR=\"$HOME/Dokumente\"\nXDG_PICTURES_DIR=\"/srv/Bilder\"\n");
  setenv("XDG_CONFIG_HOME", Root.c_str(), 1);
  const Folders folders = Folders::OfUser("Orvane", "Tessor");
  unsetenv("XDG_CONFIG_HOME");
  EXPECT_EQ(folders.Documents, std::filesystem::path(std::getenv("HOME")) / "Dokumente");
  EXPECT_EQ(folders.Pictures, "/srv/Bilder");
}

TEST_F(ResourcesTest, AreFoundByNameWithoutEndingAndOnlyInTheirFolder) {
  Put(Root / "secret", "not a resource");
  Put(Root / "resources/Localization.csv", "texts");
  Put(Root / "resources/Grout/orvane", "plain");
  Put(Root / "resources/Grout/orvane.json", "with ending");
  // The exact name wins over one with an ending: "Grout/orvane" gives "plain" although orvane.json
  // exists. A folder is no resource, and "../secret" finds nothing although that file exists
  // beside the resources folder.
  const std::pair<const char*, const char*> cases[] = {
      {"Localization", "texts"},
      {"Localization.csv", "texts"},
      {"Grout/orvane", "plain"},
      {"Grout/orvane.json", "with ending"},
      {"Localisation", nullptr},
      {"Missing/orvane", nullptr},
      {"Grout", nullptr},
      {"../secret", nullptr},
      {"Grout/../../secret", nullptr},
      {"/etc/passwd", nullptr},
      {"", nullptr},
  };
  for (const auto& [name, text] : cases) {
    const auto found = Resource(name);
    EXPECT_EQ(found, text ? std::optional(Bytes(text)) : std::nullopt) << name;
  }
}

}  // namespace tessor::engine
