/*
 * Checks the table of texts that is loaded from CSV and asked by key in the current language.
 * Table and language are shared by the whole program, so each test loads its own table and sets
 * its language before it asks. Keys or languages that are missing fall back in a fixed way.
 */
#include "model/text/Localization.h"

#include <gtest/gtest.h>

#include "model/services/OrvLogger.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

void Load(std::string_view csv, bool merge = false) {
  ASSERT_TRUE(Localization::LoadCSV({reinterpret_cast<const std::uint8_t*>(csv.data()), csv.size()}, merge));
}

TEST(Localization, ReadsCellsAsSpreadsheetsWriteThem) {
  // A doubled quote in a quoted cell stands for one, \r\n within quotes becomes \n, and a typed
  // backslash with n becomes a line break. The last row is dropped, as its quote is never closed.
  Load(
      "KEY,English\r\n\r\nQUOTED,\"Tiles, \"\"raw\"\"\"\r\nLINES,\"two\r\nlines\"\r\nBREAK,two\\nlines\r\nCUT,\"never "
      "ends");
  Localization::SetLanguage("English");
  EXPECT_EQ(Localization::Get("QUOTED"), "Tiles, \"raw\"");
  EXPECT_EQ(Localization::Get("LINES"), "two\nlines");
  EXPECT_EQ(Localization::Get("BREAK"), "two\nlines");
  EXPECT_FALSE(Localization::Exists("CUT"));
}

TEST(Localization, GivesTextsInTheCurrentLanguage) {
  Load("KEY,English,German\nWALL,Wall,Wand\nROOF,Roof,\nSIZE,{1} by {0},{0} mal {1}\n");
  Localization::SetLanguage("German");
  EXPECT_EQ(Localization::Get("WALL"), "Wand");
  // The German cell is empty, so the first language steps in. An unknown key is returned as its
  // own text.
  EXPECT_EQ(Localization::Get("ROOF"), "Roof");
  EXPECT_EQ(Localization::Get("DOOR"), "DOOR");
  // Inserted texts aren't searched for placeholders again: the "{1}" that replaces {0} stays as it
  // is.
  EXPECT_EQ(Localization::Format("SIZE", {"{1}", "b"}), "{1} mal b");
  EXPECT_THROW(Localization::Format("SIZE", {"a"}), FormatError);
  using Texts = std::vector<std::string>;
  EXPECT_EQ(Localization::GetAllValues("WALL"), (Texts{"Wall", "Wand"}));
  EXPECT_EQ(Localization::GetAllValues("DOOR"), Texts{"DOOR"});
  const auto roof = Localization::GetContainer("ROOF");
  EXPECT_EQ(*roof.GetValue("English"), "Roof");
  EXPECT_EQ(*roof.GetValue("German"), "Roof");
}

TEST(Localization, FallsBackToTheFirstLanguageForAnUnknownOne) {
  Load("KEY,English,German\nWALL,Wall,Wand\n");
  Localization::SetLanguage("German");
  EXPECT_THROW(Localization::SetLanguage("Greek"), InvalidOperationError);
  // The failed call still changed the language, from German to the first one.
  EXPECT_EQ(Localization::Get("WALL"), "Wall");
  EXPECT_EQ(Localization::language(), "English");
}

TEST(Localization, MergesFurtherLanguagesAndTexts) {
  Load("KEY,English,German\nWALL,Wall,Wand\nROOF,Roof,Dach\n");
  // Columns are matched by their heading and not by position. The English text is replaced, and
  // Italian is added behind the languages already there, so it comes last in GetAllValues. ROOF
  // has no Italian text and stays English.
  Load("KEY,Italian,English\nWALL,Muro,The wall\n", true);
  Localization::SetLanguage("Italian");
  EXPECT_EQ(Localization::Get("WALL"), "Muro");
  EXPECT_EQ(Localization::Get("ROOF"), "Roof");
  EXPECT_EQ(Localization::GetAllValues("WALL"), (std::vector<std::string>{"The wall", "Wand", "Muro"}));
}

TEST(Localization, TellsOfAnotherLanguage) {
  Load("KEY,English,German\nWALL,Wall,Wand\n");
  Localization::SetLanguage("English");
  WeakEventHandle handle;
  std::string heard;
  Localization::OnLocalizationChanged.Subscribe(handle, [&] { heard += Localization::Get("WALL"); });
  Localization::SetLanguage("German");
  // Setting the same language again tells nobody, so "Wand" is heard once. The new language
  // already applies when the listener runs.
  Localization::SetLanguage("German");
  EXPECT_EQ(heard, "Wand");
}

}  // namespace
}  // namespace tessor
