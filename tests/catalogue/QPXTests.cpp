/*
 * Checks the QPX container from both ends: Writer must produce exact bytes, and Reader must give
 * them back or refuse them with the right error. Tests that need a real file use the QPXFile
 * fixture; the others read from memory through Open. Reads with a callback become routines that
 * Frames collects and steps, so a test decides when they advance and when they are dropped.
 */
#include "catalogue/container/QPX.h"
#include "files/ToBytes.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <deque>
#include <filesystem>
#include <thread>

namespace tessor::QPX {
namespace {

using namespace std::string_literals;

const std::string FormatId = "$53c5b05d-ed5d-41ff-93cc-3df99c9271cc";  // "$" is its length, 36

Reader Open(const Writer& writer, StartRoutine starter = {}) {
  return Reader(New<MemoryStream>(writer.Pack()), std::move(starter));
}

class QPXFile : public testing::Test {
 protected:
  ~QPXFile() override { std::filesystem::remove(Path); }
  void Put(std::string_view content) { FileStream(Path, FileMode::Create).Write(ToBytes(content)); }

  // The process id keeps test processes that run side by side from sharing a file.
  const std::string Path = testing::TempDir() + "/" + std::to_string(getpid()) + ".qpx";
};

TEST(QPX, PacksByteForByte) {
  EXPECT_EQ(Writer().Pack(), ToBytes(FormatId + "\0\0\0\0"s));

  Writer writer;
  writer.AddFile("vendor.bdata", ToBytes("abc"));
  writer.AddFile("series.bdata", ToBytes("defgh"));
  // The offsets count from the start of the container. The id takes 37 bytes and the number of
  // entries 4; each entry takes 1 + 12 + 8 + 4 = 25. The first content is thus at 37 + 4 + 2 * 25
  // = 91 = 0x5B, and the second 3 bytes later at 0x5E.
  EXPECT_EQ(writer.Pack(), ToBytes(FormatId + "\2\0\0\0"s +
                                   "\x0Cvendor.bdata"
                                   "\x5B\0\0\0\0\0\0\0"
                                   "\3\0\0\0"s +
                                   "\x0Cseries.bdata"
                                   "\x5E\0\0\0\0\0\0\0"
                                   "\5\0\0\0"s +
                                   "abcdefgh"));
}

TEST_F(QPXFile, GivesEveryEntryBack) {
  const std::string longPath(300, 'x');
  const Bytes large(100000, 7);
  Writer writer;
  writer.AddFile("empty", Bytes());
  // Paths are stored with "/" and without a leading separator. That makes "data\large" below the
  // same entry, which is refused as a duplicate.
  writer.AddFile("\\data\\large", large);
  // 300 characters are more than a single length byte can hold.
  writer.AddFile(longPath, "Straße"s);
  writer.AddFile("gone", Bytes(5));
  writer.RemoveFile("gone");
  EXPECT_THROW(writer.RemoveFile("gone"), InvalidOperationError);
  EXPECT_THROW(writer.AddFile("data\\large", Bytes()), InvalidOperationError);
  writer.Write(Path);

  EXPECT_TRUE(Reader::IsValid(Path));
  const Reader reader(Path);
  EXPECT_EQ(reader.GetFileList(), (std::vector<std::string>{"empty", "data/large", longPath}));
  EXPECT_EQ(reader.ReadBinaryFile("data/large"), large);
  EXPECT_EQ(reader.ReadBinaryFile("empty"), Bytes());
  EXPECT_EQ(reader.ReadFile(longPath), "Straße");
  EXPECT_FALSE(reader.FileExists("Empty"));
  EXPECT_THROW(reader.ReadBinaryFile("Empty"), InvalidOperationError);
}

TEST_F(QPXFile, KnowsWhatIsNoContainer) {
  const std::string other = "\3abc and more";
  // The right id alone isn't enough: what follows it here is an empty ZIP archive, a lone end
  // record of 22 bytes.
  const std::string archive = FormatId + "PK\5\6"s + std::string(18, '\0');
  for (const std::string& content : {""s, "$53c5"s, other, archive}) {
    Put(content);
    EXPECT_FALSE(Reader::IsValid(Path)) << content;
  }
  Put(other);
  // The braces matter: Reader(Path) as a statement would declare a variable named Path.
  EXPECT_THROW(Reader{Path}, UnsupportedFormatException);
  std::filesystem::remove(Path);
  EXPECT_THROW(Reader::IsValid(Path), IoError);
}

// A truncated or corrupted container may cause an error, but never a crash.
TEST(QPX, SurvivesDamage) {
  Writer writer;
  writer.AddFile("a", Bytes(3));
  writer.AddFile("b", Bytes(2));
  const Bytes whole = writer.Pack();
  // Even the loss of the last content byte must be noticed by the constructor, before anything is
  // read.
  for (std::size_t length = 0; length < whole.size(); ++length)
    EXPECT_THROW(Reader(New<MemoryStream>(Bytes(whole.begin(), whole.begin() + length))), CorruptQPXFileException);
  for (std::size_t i = 0; i < whole.size(); ++i) {
    for (int bit = 0; bit < 8; ++bit) {
      Bytes damaged = whole;
      damaged[i] ^= 1 << bit;
      try {
        const Reader reader(New<MemoryStream>(damaged));
        // A flipped bit may spoil only the content, which raises no error, or an offset, size or
        // name, which may. An exception that isn't an Error, such as std::bad_alloc, would escape
        // and fail the test.
        for (const std::string& file : reader.GetFileList()) reader.ReadBinaryFile(file);
      } catch (const Error&) {
      }
    }
  }
}

// Runs routines as the frame loop does: one step a frame each.
struct Frames {
  void RunUntil(const std::function<bool()>& done) {
    // The reads run in a thread, so no number of frames bounds them. The deadline only ends a test that has failed.
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!done()) {
      ASSERT_TRUE(std::chrono::steady_clock::now() < deadline) << "A read never answered.";
      // Steps by index, since a step may start another routine. The push_back would invalidate the
      // iterators of a deque, but it leaves the routine being stepped where it is.
      for (std::size_t i = 0; i < Running.size(); ++i) Running[i].Step();
      std::this_thread::yield();
    }
  }
  StartRoutine Starter() {
    return [this](Routine routine) { Running.push_back(std::move(routine)); };
  }

  std::deque<Routine> Running;
};

TEST(QPX, ReadsThatAnswerLaterTakeTurns) {
  Writer writer;
  writer.AddFile("large", Bytes(1 << 22, 1));
  writer.AddFile("text", "Hello"s);
  Frames frames;
  std::vector<std::string> answers;
  {
    const Reader reader = Open(writer, frames.Starter());
    reader.ReadBinaryFile("large", [&](const Bytes& data) { answers.push_back(std::to_string(data.size())); });
    // Though far smaller, this read has to wait for the first, so "Hello" comes last.
    reader.ReadFile("text", [&](const std::string& text) { answers.push_back(text); });
  }  // the reader is gone, but the pending reads keep the file open
  frames.RunUntil([&] { return answers.size() == 2; });
  EXPECT_EQ(answers, (std::vector<std::string>{"4194304", "Hello"}));
}

TEST(QPX, AStoppedReadLetsTheNextOneIn) {
  Writer writer;
  writer.AddFile("a", Bytes(1 << 22, 1));
  Frames frames;
  const Reader reader = Open(writer, frames.Starter());
  reader.ReadBinaryFile("a", [](const Bytes&) {});
  // One step gets the read under way, and clearing the list then destroys it halfway. If it kept
  // its turn, the read below would wait until the deadline.
  frames.Running.front().Step();
  frames.Running.clear();

  bool answered = false;
  reader.ReadBinaryFile("a", [&](const Bytes&) { answered = true; });
  frames.RunUntil([&] { return answered; });
}

TEST(QPX, ReadsThatAnswerLaterFailInTheirRoutine) {
  Frames frames;
  const Reader reader = Open(Writer(), frames.Starter());
  // With a starter, the call itself succeeds and the missing file shows in the first step. Without
  // one, as in the last check, the call throws.
  reader.ReadBinaryFile("a", [](const Bytes&) { FAIL(); });
  EXPECT_THROW(frames.Running.front().Step(), InvalidOperationError);
  EXPECT_THROW(Open(Writer()).ReadBinaryFile("a", [](const Bytes&) {}), InvalidOperationError);
}

}  // namespace
}  // namespace tessor::QPX
