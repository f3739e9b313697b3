#pragma once
#include <filesystem>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "math/vectors/Float3.h"
#include "model/text/Multilingual.h"

namespace tessor {

// An object of one of the JSON files that describe the catalogues. A missing key raises an error, unless the accessor
// has a default for it.
class Source {
 public:
  static Source Read(const std::filesystem::path& file);

  bool Has(const std::string& key) const;
  bool Flag(const std::string& key) const;  // false if it is missing
  float Number(const std::string& key) const;
  float Number(const std::string& key, float otherwise) const;
  std::string Text(const std::string& key) const;  // a number is converted to text
  std::string Text(const std::string& key, const std::string& otherwise) const;
  MultilingualStringContainer Names(const std::string& key) const;  // {"English": "Bath", "German": "Bad"}
  std::vector<std::string> Texts(const std::string& key) const;
  std::vector<float> Numbers(const std::string& key) const;
  Float3 Point(const std::string& key) const;
  std::vector<std::vector<float>> Rows(const std::string& key) const;  // [[0, 0], [10, 20]]; none if it is missing
  std::vector<Source> List(const std::string& key) const;              // empty if the key is missing
  Source Child(const std::string& key) const;

  // Raises FormatError if the file has a key that was never read, which is most likely misspelt.
  void RequireAllRead() const;

 private:
  struct File;
  Source(std::shared_ptr<File> file, const nlohmann::ordered_json& object);
  const nlohmann::ordered_json& At(const std::string& key) const;

  std::shared_ptr<File> _file;
  const nlohmann::ordered_json* _object;
};

}  // namespace tessor
