/*
 * Compares a file stream with a memory stream by driving both through the same random steps, then
 * checks how file streams open, fail and sync. After each step position and length must match, and
 * at the end the whole content. The tests create their files in the temporary directory and remove
 * them at the end.
 */
#include "utility/Stream.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "utility/Errors.h"

namespace tessor {
namespace {

// The process id in the name keeps test processes that run at the same time from sharing a file.
std::string TemporaryFile(const char* name) {
  return std::filesystem::path(testing::TempDir()) / (std::to_string(getpid()) + name);
}

// Both kinds of stream must do the same, whatever is asked of them.
TEST(Stream, FileAndMemoryAgree) {
  const std::string path = TemporaryFile("agree");
  // The seed is fixed, so a failing step comes up again in the next run.
  std::mt19937 random(1);
  const auto below = [&](int limit) { return std::uniform_int_distribution<int>(0, limit - 1)(random); };
  {
    FileStream file(path, FileMode::Create);
    MemoryStream memory;
    for (int step = 0; step < 2000; ++step) {
      switch (below(4)) {
        case 0: {
          const Bytes data(below(50), static_cast<std::uint8_t>(below(256)));
          file.Write(data);
          memory.Write(data);
          break;
        }
        case 1: {
          // The buffer may be longer than what is left, so counts and the untouched rest must
          // agree too.
          Bytes fromFile(below(80)), fromMemory(fromFile.size());
          ASSERT_EQ(file.Read(fromFile), memory.Read(fromMemory));
          ASSERT_EQ(fromFile, fromMemory);
          break;
        }
        case 2: {
          const int position = below(600);
          file.Seek(position);
          memory.Seek(position);
          break;
        }
        case 3: {
          // Only about one step in 32 sets the length, which leaves the content time to grow
          // between cuts.
          if (below(8) != 0) break;
          const int length = below(500);
          file.SetLength(length);
          memory.SetLength(length);
          break;
        }
      }
      ASSERT_EQ(file.Position(), memory.Position());
      ASSERT_EQ(file.Length(), memory.Length());
    }
    // The position is wherever the last step left it, yet the whole content is expected.
    ASSERT_EQ(ReadAll(file), memory.Content);
    EXPECT_EQ(ReadAll(FileStream(path, FileMode::ReadWrite)), memory.Content);
  }
  EXPECT_EQ(FileStream(path, FileMode::Create).Length(), 0u);
  std::filesystem::remove(path);
}

TEST(Stream, FailuresNameTheFile) {
  const std::string missing = TemporaryFile("missing");
  try {
    FileStream(missing, FileMode::Read);
    FAIL();
  } catch (const IoError& error) {
    EXPECT_NE(std::string(error.what()).find(missing), std::string::npos);
  }
  // Opening for reading and writing creates the file, without which the next line would throw.
  FileStream(missing, FileMode::ReadWrite);
  FileStream readOnly(missing, FileMode::Read);
  EXPECT_THROW(readOnly.Write(Bytes{1}), IoError);
  std::filesystem::remove(missing);
}

TEST(Stream, NeedsNoFileSystemThatCanSync) { FileStream("/dev/null", FileMode::ReadWrite).Sync(); }

}  // namespace
}  // namespace tessor
