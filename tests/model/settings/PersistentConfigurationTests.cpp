/*
 * Checks the INI text format and the typed configuration on top of it. IniFile turns text into
 * sections and keys and back, while Store keeps what the configuration saves in a string. Opening
 * a second Store on that string shows what survives being written and read.
 */
#include "model/settings/PersistentConfiguration.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

IniFile Read(std::string_view text) {
  IniFile file;
  file.Load(text);
  return file;
}

struct Store : IniPersistantConfigurationProviderBase {
  explicit Store(std::string_view text = {}) : IniPersistantConfigurationProviderBase(Read(text)) {}
  // Text stays empty until something is saved, which lets a test see that a call wrote nothing.
  void Save(const std::string& text) override { Text = text; }
  std::string Text;
};

TEST(IniFile, ReadsSectionsKeysAndComments) {
  // Lines end at \r\n, \n or a lone \r. A line before the first section is lost, and so is a
  // comment. "[x]" opens no section here but is kept as a key without a value, like "bare", so A
  // belongs to Settings, where the later A=2 wins.
  const IniFile file = Read(
      "lost=1\r\n[ Settings ]\r\n # a=1\r\n Grid Step =  10 "
      "\r\nbare\r\n\r\n[x]\r\nA=1\rA=2\n[HELP]\nB=3\n[settings]\nC=4");
  EXPECT_EQ(file.GetKeyValue("SETTINGS", "grid step"), "  10 ");
  EXPECT_EQ(file.GetKeyValue("SETTINGS", "a"), "2");
  EXPECT_EQ(file.GetKeyValue("SETTINGS", "c"), "4");
  EXPECT_EQ(file.GetKeyValue("HELP", "c"), "");
  // Sections and keys are sorted without regard to case, under the spelling read first. Names are
  // trimmed, values keep their blanks.
  EXPECT_EQ(file.Save(), "[HELP]\nB=3\n[Settings]\n[x]\nA=2\nbare\nC=4\nGrid Step=  10 \n");
}

TEST(IniFile, RenamesOnlyToFreeNames) {
  IniFile file = Read("[One]\nA=1\nB=2\n[Two]\n");
  // "TWO" is taken by [Two], as case doesn't count, and a blank name is refused. A section may
  // still change the case of its own name, as "ONE" does below.
  EXPECT_FALSE(file.RenameSection("one", "TWO"));
  EXPECT_FALSE(file.RenameKey("one", "a", " "));
  EXPECT_TRUE(file.RenameSection("one", "ONE"));
  EXPECT_TRUE(file.RenameKey("one", "a", "C"));
  EXPECT_TRUE(file.RemoveKey("one", "b"));
  EXPECT_FALSE(file.RemoveSection("three"));
  EXPECT_EQ(file.Save(), "[ONE]\nC=1\n[Two]\n");
}

TEST(PersistentConfiguration, KeepsValuesOfEveryType) {
  Store store;
  store.SetBooleanValue("SETTINGS", "GRID", true);
  store.SetIntegerValue("SETTINGS", "QUALITY", -3);
  store.SetFloatValue("SETTINGS", "STEP", 0.1f);
  store.SetStringValue("SETTINGS", "LANGUAGE", " Old German ");
  const Store reopened(store.Text);
  EXPECT_EQ(reopened.TryGetValue<bool>("SETTINGS", "GRID"), true);
  EXPECT_EQ(reopened.TryGetValue<int>("SETTINGS", "QUALITY"), -3);
  EXPECT_EQ(reopened.TryGetValue<float>("SETTINGS", "STEP"), 0.1f);
  EXPECT_EQ(reopened.TryGetValue<std::string>("SETTINGS", "LANGUAGE"), " Old German ");
  EXPECT_THROW(reopened.GetIntegerValue("SETTINGS", "GRID"), FormatError);
  store.RemoveSection("SETTINGS");
  EXPECT_EQ(store.Text, "");
}

TEST(PersistentConfiguration, StoresDefaultsOfMissingValues) {
  Store store("[SETTINGS]\nGRID= false \nEMPTY=\n");
  // " false " is read despite its blanks, so the default isn't needed and nothing is saved.
  EXPECT_FALSE(store.GetValueOrSetDefault("SETTINGS", "GRID", true));
  EXPECT_EQ(store.Text, "");
  // An empty value counts as missing for TryGetValue and for defaults, but GetBooleanValue throws
  // on it.
  EXPECT_EQ(store.TryGetValue<int>("SETTINGS", "EMPTY"), std::nullopt);
  EXPECT_THROW(store.GetBooleanValue("SETTINGS", "EMPTY"), FormatError);
  EXPECT_EQ(store.GetValueOrSetDefault("SETTINGS", "EMPTY", 7), 7);
  EXPECT_EQ(store.GetIntegerValue("SETTINGS", "EMPTY"), 7);
}

TEST(IniFile, EndsAKeyAtTheFirstOfTwoEqualsSigns) {
  const IniFile file = Read("[One]\na=b=c\n=d");
  EXPECT_EQ(file.GetKeyValue("One", "a="), "c");
  // The key "a=" with the value "c" is written as "a==c", which must be read as the same pair
  // again.
  EXPECT_EQ(Read(file.Save()).Save(), "[One]\n=d\na==c\n");
}

}  // namespace
}  // namespace tessor
