/*
 * Reads values from a JSON file and keeps track of which keys were asked for. Read parses the file
 * into a File, shared by all Sources opened from it, each of which points at one object in its
 * tree. At notes each value it hands out. RequireAllRead compares these notes with the keys of the
 * opened objects, so it belongs after all other reading.
 */
#include "Source.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "utility/Errors.h"

namespace tessor {

struct Source::File {
  std::string Name;
  // Owns the tree. Objects and Read hold addresses of its values, so it mustn't change once a
  // Source exists.
  nlohmann::ordered_json Root;
  std::vector<const nlohmann::ordered_json*> Objects;  // the objects that were opened as a Source
  std::set<const nlohmann::ordered_json*> Read;
};

Source::Source(std::shared_ptr<File> file, const nlohmann::ordered_json& object)
    : _file(std::move(file)), _object(&object) {
  _file->Objects.push_back(_object);
}

Source Source::Read(const std::filesystem::path& file) {
  std::ifstream stream(file);
  if (!stream) throw IoError("\"" + file.string() + "\" can't be read.");
  const auto source = std::make_shared<File>();
  source->Name = file.filename();
  source->Root = nlohmann::ordered_json::parse(stream);
  return Source(source, source->Root);
}

const nlohmann::ordered_json& Source::At(const std::string& key) const {
  const auto found = _object->find(key);
  if (found == _object->end()) throw FormatError(_file->Name + ": \"" + key + "\" is missing in " + _object->dump());
  _file->Read.insert(&*found);
  return *found;
}

// Asking doesn't count as reading: a key that is only tested still fails RequireAllRead.
bool Source::Has(const std::string& key) const { return _object->contains(key); }
bool Source::Flag(const std::string& key) const { return Has(key) && At(key).get<bool>(); }
float Source::Number(const std::string& key) const { return At(key).get<float>(); }
float Source::Number(const std::string& key, float otherwise) const { return Has(key) ? Number(key) : otherwise; }
std::string Source::Text(const std::string& key) const {
  const auto& value = At(key);
  return value.is_number() ? value.dump() : value.get<std::string>();
}
std::string Source::Text(const std::string& key, const std::string& otherwise) const {
  return Has(key) ? Text(key) : otherwise;
}

MultilingualStringContainer Source::Names(const std::string& key) const {
  // A plain text serves all languages. Makers have one, because their items carry the name as a single text.
  if (At(key).is_string()) return MultilingualStringContainer(Text(key));
  MultilingualStringContainer names;
  // The languages aren't opened as a Source, so RequireAllRead doesn't check them.
  for (const auto& [language, name] : At(key).items()) names.Add(language, name.get<std::string>());
  return names;
}

std::vector<std::string> Source::Texts(const std::string& key) const { return At(key).get<std::vector<std::string>>(); }
std::vector<float> Source::Numbers(const std::string& key) const { return At(key).get<std::vector<float>>(); }
Float3 Source::Point(const std::string& key) const { return Float3::Make(Numbers(key)); }

std::vector<std::vector<float>> Source::Rows(const std::string& key) const {
  return Has(key) ? At(key).get<std::vector<std::vector<float>>>() : std::vector<std::vector<float>>();
}

std::vector<Source> Source::List(const std::string& key) const {
  std::vector<Source> list;
  if (!Has(key)) return list;
  // Built here because the constructor is private. It also registers the object, so that the keys
  // of each item are checked.
  for (const auto& object : At(key)) list.push_back(Source(_file, object));
  return list;
}

Source Source::Child(const std::string& key) const { return Source(_file, At(key)); }

void Source::RequireAllRead() const {
  for (const auto* object : _file->Objects) {
    for (const auto& [key, value] : object->items()) {
      // Compared by address, so reading a key in one object doesn't excuse the same key in
      // another.
      if (!_file->Read.contains(&value)) throw FormatError(_file->Name + ": nobody knows the key \"" + key + "\".");
    }
  }
}

}  // namespace tessor
