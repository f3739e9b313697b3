/*
 * Stores texts and secrets under keys and reads them back, in a temporary data folder that the
 * fixture provides. Both kinds share one store. Get shows what SetSecret has written in its stored
 * form, and GetSecret takes what Set has written for such a form.
 */
#include "engine/services/Preferences.h"

#include "engine/services/ServiceFolders.h"

namespace tessor::engine {

using PreferencesTest = ServiceFolders;

TEST_F(PreferencesTest, KeepTextsUnderAnyKey) {
  // As a path, one of these keys would lead out of the folder, and another has a letter beyond
  // ASCII.
  for (const std::string key : {"STORED_PREFS", "../outside", "android.permission.CAMERA", "Schlüssel"}) {
    EXPECT_FALSE(Preferences::Has(key));
    EXPECT_EQ(Preferences::Get(key), "");
    Preferences::Set(key, "first");
    Preferences::Set(key, "[general]\nlanguage = " + key);
    EXPECT_EQ(Preferences::Get(key), "[general]\nlanguage = " + key);
  }
  EXPECT_EQ(Names(Root / "data").size(), 0u);  // nothing beside the folder of the preferences
  Preferences::Remove("STORED_PREFS");
  EXPECT_FALSE(Preferences::Has("STORED_PREFS"));
  EXPECT_TRUE(Preferences::Has("../outside"));
}

TEST_F(PreferencesTest, SecretsAreEncryptedOnDisk) {
  std::filesystem::create_directories(Root / "data/preferences");  // open to others, as a backup may have restored it
  Preferences::SetSecret("TOKEN", "hunter2");
  const std::string stored = Preferences::Get("TOKEN");
  EXPECT_EQ(stored.find("hunter2"), std::string::npos);
  EXPECT_EQ(Preferences::GetSecret("TOKEN"), "hunter2");
  EXPECT_EQ(std::filesystem::status(Root / "data/preferences").permissions(), std::filesystem::perms::owner_all);

  std::string damaged = stored;
  // Puts a different letter there, whichever it was.
  damaged[20] = damaged[20] == 'A' ? 'B' : 'A';
  // A value without "p1:" comes back as it is; one that has it but cannot be decrypted gives an
  // empty secret.
  const std::pair<std::string, std::string> cases[] = {
      {"plain token of an earlier version", "plain token of an earlier version"},
      {damaged, ""},
      {"p1:AAAA", ""},
      {"p1:*", ""},
  };
  for (const auto& [value, secret] : cases) {
    Preferences::Set("TOKEN", value);
    EXPECT_EQ(Preferences::GetSecret("TOKEN"), secret) << value;
  }
  EXPECT_EQ(Preferences::GetSecret("absent"), "");
}

}  // namespace tessor::engine
