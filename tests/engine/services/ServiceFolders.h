/*
 * Lets tests of the services work on real files without touching those of the user. The
 * constructor makes a new folder and points Folders at paths below it, and the destructor deletes
 * it with all its content. The helpers write, read and list files there through Files.
 */
#pragma once
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/services/Files.h"

namespace tessor::engine {

// Gives the services a folder of their own for one test.
class ServiceFolders : public testing::Test {
 protected:
  ServiceFolders() {
    std::string path = std::filesystem::temp_directory_path() / "tessor-XXXXXX";
    // mkdtemp replaces the X's in place, so the path must be a string that can be written to. It
    // creates just this folder; Put creates those that its files need.
    Root = mkdtemp(path.data());
    Folders::Use({.Data = Root / "data/",
                  .Cache = Root / "cache",
                  .Documents = Root / "documents",
                  .Pictures = Root / "pictures",
                  .Resources = Root / "resources"});
  }
  ~ServiceFolders() override { std::filesystem::remove_all(Root); }

  static std::vector<std::uint8_t> Bytes(std::string_view text) { return {text.begin(), text.end()}; }
  static std::string Text(const std::filesystem::path& file) {
    const std::vector<std::uint8_t> content = Files::Read(file);
    return {content.begin(), content.end()};
  }
  static void Put(const std::filesystem::path& file, std::string_view text) {
    std::filesystem::create_directories(file.parent_path());
    Files::Write(file, Bytes(text));
  }
  static std::vector<std::string> Names(const std::filesystem::path& folder) {
    std::vector<std::string> names;
    for (const auto& file : Files::List(folder, "")) names.push_back(file.filename());
    return names;
  }

  std::filesystem::path Root;
};

}  // namespace tessor::engine
