#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <array>
#include <cstdio>
#include <filesystem>

#include "utility/Stream.h"

namespace tessor {

// Runs an external PDF tool, such as "pdftotext" or "pdfinfo", on `pdf` and returns what it prints.
inline std::string ReadPdf(const Bytes& pdf, const std::string& program, const std::string& options = "") {
  const auto path = std::filesystem::temp_directory_path() / ("tessor-" + std::to_string(getpid()) + ".pdf");
  FileStream(path, FileMode::Create).Write(pdf);
  const std::string command = program + " " + path.string() + " " + options;
  std::string output;
  FILE* const pipe = popen(command.c_str(), "r");
  for (std::array<char, 4096> block; const std::size_t count = std::fread(block.data(), 1, block.size(), pipe);)
    output.append(block.data(), count);
  EXPECT_EQ(pclose(pipe), 0) << command;
  std::filesystem::remove(path);
  return output;
}

// The text of each page.
inline std::vector<std::string> ReadPages(const Bytes& pdf) {
  std::vector<std::string> pages;
  std::string text = ReadPdf(pdf, "pdftotext -layout", "-");
  for (std::size_t end; (end = text.find('\f')) != text.npos; text.erase(0, end + 1))
    pages.push_back(text.substr(0, end));
  return pages;
}

}  // namespace tessor
