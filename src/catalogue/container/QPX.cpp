#include "catalogue/container/QPX.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <limits>
#include <map>

#include "files/StringCompressor.h"

// The file, all numbers with their lowest byte first:
//   text   the format's id
//   int32  number of entries, then for each one
//          text   its path
//          int64  where in the file its data begins
//          int32  how many bytes it has
//   the data of all entries
// A text is its length in bytes, seven bits a byte and the lowest first, then its UTF-8 form.
namespace tessor::QPX {

struct Region {
  std::uint64_t Offset;
  std::uint32_t Length;
};

struct Container {
  Ref<const Stream> File;
  std::vector<std::string> Paths = {};  // in the order of the directory
  std::map<std::string, Region> Regions = {};
  bool IsReading = false;  // true while an asynchronous read is running
};

namespace {

constexpr std::string_view FormatVersion = "53c5b05d-ed5d-41ff-93cc-3df99c9271cc";

// Reads the head of a container from its start. A file that ends too early is damaged.
class HeadReader {
 public:
  explicit HeadReader(const Stream& file) : _file(file), _unread(file.Length()) {}

  template <class Number>
  Number ReadNumber() {
    Number number = 0;
    for (std::size_t i = 0; i < sizeof(Number); ++i) number |= Number(ReadByte()) << 8 * i;
    return number;
  }

  std::string ReadText() {
    std::string text(ReadLength(), '\0');
    for (char& letter : text) letter = char(ReadByte());
    return text;
  }

 private:
  std::uint64_t ReadLength() {
    std::uint64_t length = 0;
    for (int shift = 0; shift < 35; shift += 7) {
      const std::uint8_t byte = ReadByte();
      length |= std::uint64_t(byte & 0x7F) << shift;
      if (byte >= 0x80) continue;
      if (length > _unread) break;
      return length;
    }
    throw CorruptQPXFileException();
  }

  std::uint8_t ReadByte() {
    if (_next == _buffer.size()) {
      _buffer.resize(1 << 16);
      _buffer.resize(_file.ReadAt(_bufferEnd, _buffer));
      _bufferEnd += _buffer.size();
      _next = 0;
    }
    if (_next == _buffer.size()) throw CorruptQPXFileException();
    --_unread;
    return _buffer[_next++];
  }

  const Stream& _file;
  std::uint64_t _unread;
  Bytes _buffer;
  std::size_t _next = 0;
  std::uint64_t _bufferEnd = 0;
};

Region ReadRegion(HeadReader& head, std::uint64_t fileLength) {
  const auto offset = head.ReadNumber<std::uint64_t>();
  const auto length = head.ReadNumber<std::uint32_t>();
  if (offset > fileLength || length > fileLength - offset) throw CorruptQPXFileException();
  return {offset, length};
}

Ref<Container> Open(Ref<const Stream> file) {
  HeadReader head(*file);
  if (head.ReadText() != FormatVersion) throw UnsupportedFormatException();
  const auto container = New<Container>(file);
  for (auto count = head.ReadNumber<std::uint32_t>(); count > 0; --count) {
    const std::string& path = container->Paths.emplace_back(head.ReadText());
    const Region region = ReadRegion(head, file->Length());
    if (!container->Regions.emplace(path, region).second) throw CorruptQPXFileException();
  }
  return container;
}

Region Find(const Container& container, const std::string& file, const std::string& message) {
  const auto found = container.Regions.find(file);
  if (found == container.Regions.end()) throw InvalidOperationError(message);
  return found->second;
}

Bytes Read(const Stream& file, Region region) {
  Bytes data(region.Length);
  if (file.ReadAt(region.Offset, data) != data.size()) throw CorruptQPXFileException();
  return data;
}

// A lock on the container for one asynchronous read. Its destructor also runs when the coroutine is stopped, so the
// waiting reads can't be blocked for good.
class Turn {
 public:
  explicit Turn(Ref<Container> container) : _container(std::move(container)) { _container->IsReading = true; }
  ~Turn() { _container->IsReading = false; }
  Turn(const Turn&) = delete;

 private:
  Ref<Container> _container;
};

Routine ReadLater(Ref<Container> container, std::string file, std::function<void(Bytes)> onDone,
                  Reader::Failed onFailed) {
  Bytes data;
  try {
    const Region region = Find(*container, file, "File " + file + " does not exist in QPX!");
    while (container->IsReading) co_await Wait::NextFrame();
    const Turn turn(container);
    auto reading = std::async(std::launch::async, [=] { return Read(*container->File, region); });
    while (reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await Wait::NextFrame();
    data = reading.get();
  } catch (const std::exception& error) {
    if (!onFailed) throw;
    onFailed(error);
    co_return;
  }
  onDone(std::move(data));
}

// Whether the file ends like a ZIP archive: with the mark of its end record, and at most a comment behind it.
bool IsZipArchive(const Stream& file) {
  constexpr std::uint8_t EndMark[] = {'P', 'K', 5, 6};
  constexpr std::uint64_t RecordSize = 22, LongestComment = 65535;
  const std::uint64_t length = file.Length();
  if (length < RecordSize) return false;
  Bytes tail(std::min(length, RecordSize + LongestComment));
  file.ReadAt(length - tail.size(), tail);
  const auto end = tail.end() - RecordSize + std::size(EndMark);
  return std::search(tail.begin(), end, std::begin(EndMark), std::end(EndMark)) != end;
}

template <class Number>
void AppendNumber(Bytes& bytes, Number number) {
  for (std::size_t i = 0; i < sizeof(Number); ++i) bytes.push_back(std::uint8_t(number >> 8 * i));
}

void AppendText(Bytes& bytes, std::string_view text) {
  std::size_t length = text.size();
  for (; length >= 0x80; length >>= 7) bytes.push_back(std::uint8_t(length | 0x80));
  bytes.push_back(std::uint8_t(length));
  bytes.insert(bytes.end(), text.begin(), text.end());
}

// The format id and the directory, for data that begins at `offset`. The head's length doesn't depend on the offset, so
// Pack measures it with an offset of 0.
Bytes Head(const std::vector<std::pair<std::string, Bytes>>& files, std::uint64_t offset) {
  Bytes head;
  AppendText(head, FormatVersion);
  AppendNumber(head, std::uint32_t(files.size()));
  for (const auto& [path, data] : files) {
    AppendText(head, path);
    AppendNumber(head, offset);
    AppendNumber(head, std::uint32_t(data.size()));
    offset += data.size();
  }
  return head;
}

auto FindPath(auto& files, const std::string& path) {
  return std::find_if(files.begin(), files.end(), [&](const auto& file) { return file.first == path; });
}

}  // namespace

Reader::Reader(std::string filePath, StartRoutine starter)
    : Reader(New<FileStream>(std::move(filePath), FileMode::Read), std::move(starter)) {}

Reader::Reader(Ref<const Stream> container, StartRoutine starter)
    : _container(Open(std::move(container))), _starter(std::move(starter)) {}

bool Reader::IsValid(const std::string& filePath) {
  const FileStream file(filePath, FileMode::Read);
  if (IsZipArchive(file)) return false;
  try {
    return HeadReader(file).ReadText() == FormatVersion;
  } catch (const CorruptQPXFileException&) {
    return false;
  }
}

bool Reader::FileExists(const std::string& file) const { return _container->Regions.contains(file); }

std::vector<std::string> Reader::GetFileList() const { return _container->Paths; }

Bytes Reader::ReadBinaryFile(const std::string& file) const {
  return Read(*_container->File, Find(*_container, file, "File does not exist in QPX!"));
}

std::string Reader::ReadFile(const std::string& file) const {
  return StringCompressor::Decompress(ReadBinaryFile(file));
}

void Reader::ReadBinaryFile(std::string file, std::function<void(Bytes)> onDone, Failed onFailed) const {
  if (!_starter) throw InvalidOperationError("QPX created without async starter. Async operations will not work");
  _starter(ReadLater(_container, std::move(file), std::move(onDone), std::move(onFailed)));
}

void Reader::ReadFile(std::string file, std::function<void(std::string)> onDone) const {
  ReadBinaryFile(std::move(file),
                 [onDone = std::move(onDone)](const Bytes& data) { onDone(StringCompressor::Decompress(data)); });
}

void Writer::AddFile(std::string filePath, Bytes data) {
  if (data.size() > std::numeric_limits<std::int32_t>::max()) throw ArgumentOutOfRangeError("data");
  filePath.erase(0, filePath.find_first_not_of('\\'));
  std::replace(filePath.begin(), filePath.end(), '\\', '/');
  if (FindPath(_data, filePath) != _data.end()) throw InvalidOperationError("File already exists in QPX!");
  _data.emplace_back(std::move(filePath), std::move(data));
}

void Writer::AddFile(std::string filePath, std::string_view text) {
  AddFile(std::move(filePath), StringCompressor::Compress(text));
}

void Writer::RemoveFile(const std::string& filePath) {
  const auto found = FindPath(_data, filePath);
  if (found == _data.end()) throw InvalidOperationError("File does not exist in QPX!");
  _data.erase(found);
}

Bytes Writer::Pack() const {
  Bytes container = Head(_data, Head(_data, 0).size());
  for (const auto& [path, data] : _data) container.insert(container.end(), data.begin(), data.end());
  return container;
}

void Writer::Write(const std::string& file) const { FileStream(file, FileMode::Create).Write(Pack()); }

}  // namespace tessor::QPX
