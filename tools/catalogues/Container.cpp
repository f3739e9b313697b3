/*
 * Supplies what the packers share: reading a folder of sources, writing output files, collecting
 * container entries and filling common protobuf messages. A Container keeps its entries as futures
 * in the order they were added. Messages and texts are encoded at once, while pictures are drawn
 * in the background. Write adds a version entry, waits for the entries in turn and hands the
 * packed bytes to the Job. Taking a future's result empties it, so a container can be written only
 * once.
 */
#include "Container.h"

#include "Source.h"
#include "catalogue/container/QPX.h"
#include "catalogue/protocol/Message.h"
#include "catalogue/protocol/ProtobufExtensions.h"
#include "catalogue/protocol/ProtocolFloat3.pb.h"
#include "catalogue/protocol/ProtocolFloat4.pb.h"
#include "catalogue/protocol/SeriesCollection.pb.h"
#include "catalogue/protocol/VendorCollection.pb.h"
#include "engine/services/Files.h"
#include "files/Encryption.h"
#include "files/StringCompressor.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// Wraps finished bytes in a future that is already fulfilled, so that they can stand in the same
// list as pictures still being drawn.
std::future<Bytes> Ready(Bytes bytes) {
  std::promise<Bytes> promise;
  promise.set_value(std::move(bytes));
  return promise.get_future();
}

}  // namespace

std::vector<Source> Job::ReadFolder(const std::string& name) const {
  std::vector<Source> files;
  for (const auto& file : engine::Files::List(Sources / name, ".json")) files.push_back(Source::Read(file));
  return files;
}

void Job::Write(const std::string& file, std::span<const std::uint8_t> content) const {
  // The file name may contain folders, as in "Grout/7.qpx", so these are created before the file
  // is written.
  std::filesystem::create_directories((Output / file).parent_path());
  engine::Files::Write(Output / file, content);
}

void Job::Write(const std::string& file, const google::protobuf::MessageLite& message) const {
  Write(file, EncodeMessage(message));
}

void Container::Add(std::string path, const google::protobuf::MessageLite& message) {
  _entries.emplace_back(std::move(path), Ready(EncodeMessage(message)));
}

void Container::Add(std::string path, std::string_view text) {
  _entries.emplace_back(std::move(path), Ready(StringCompressor::Compress(text)));
}

void Container::AddPicture(std::string path, Picture draw) {
  // The task may outlive the caller's scope, so `draw` must own what it uses or refer to something
  // that lives until Write. An exception thrown while drawing is kept in the future and comes out
  // of get() in Write.
  _entries.emplace_back(std::move(path),
                        std::async(std::launch::async, [draw = std::move(draw)] { return draw()->EncodePng(); }));
}

void Container::AddTexture(std::string path, Picture draw) {
  const auto scramble = [draw = std::move(draw)] {
    Bytes picture = draw()->EncodePng(false);
    ImageEncryption::Encrypt(picture, Settings::ImageExchangeTable);
    return picture;
  };
  _entries.emplace_back(std::move(path), std::async(std::launch::async, scramble));
}

void Container::Write(const Job& job, const std::string& file) {
  Add("package.data", "{\"ProtocolVersion\":" + std::to_string(ProtocolVersion) +
                          ",\"DatabaseVersion\":" + std::to_string(job.DatabaseVersion) + "}");
  QPX::Writer writer;
  // get() blocks until the entry is ready, so the files keep the order of the Add calls, whichever
  // picture is finished first.
  for (auto& [path, bytes] : _entries) writer.AddFile(path, bytes.get());
  job.Write(file, writer.Pack());
}

void AddVendor(webprotocol::VendorCollection& vendors, const Source& maker) {
  auto& vendor = *vendors.add_vendors();
  vendor.set_id(maker.Text("id"));
  Set(vendor.mutable_name(), maker.Names("name"));
  vendor.set_default_(maker.Flag("default"));
}

void AddSeriesList(Container& container, const Source& maker, const std::string& folder) {
  webprotocol::SeriesCollection collection;
  for (const Source& series : maker.List("series")) {
    auto& entry = *collection.add_series();
    entry.set_id(series.Text("id"));
    Set(entry.mutable_name(), series.Names("name"));
    // The entry has just been added, so the size is 1 for the first series only, and that one
    // becomes the default.
    entry.set_default_(collection.series_size() == 1);
  }
  container.Add(folder + "series.bdata", collection);
}

void Set(ProtocolStringContainer* message, const MultilingualStringContainer& texts) {
  for (const auto& [language, text] : texts.Data) {
    auto& entry = *message->add_strings();
    entry.set_key(language);
    entry.set_value(text);
  }
}

void Set(ProtocolFloat3* message, const Float3& value) {
  message->set_x(value.X);
  message->set_y(value.Y);
  message->set_z(value.Z);
}

void Set(ProtocolFloat4* message, const Float3& colour) {
  // The message counts from 0 to 255: a component of 0.2 becomes 51.
  message->set_x(colour.X * 255);
  message->set_y(colour.Y * 255);
  message->set_z(colour.Z * 255);
  message->set_w(255);
}

MultilingualStringContainer Join(const MultilingualStringContainer& first, const MultilingualStringContainer& second) {
  MultilingualStringContainer joined;
  // A language that `second` lacks is dropped, so no text is joined from two languages or left
  // half complete.
  for (const auto& [language, text] : first.Data)
    if (const std::string* more = second.GetValue(language)) joined.Add(language, text + " " + *more);
  return joined;
}

}  // namespace tessor
