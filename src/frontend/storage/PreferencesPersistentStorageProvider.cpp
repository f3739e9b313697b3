#include "frontend/storage/PreferencesPersistentStorageProvider.h"

#include "engine/Log.h"
#include "engine/services/Preferences.h"

namespace tessor {
namespace {

constexpr const char* Preference = "STORED_PREFS";

IniFile Load() {
  IniFile file;
  engine::Guard([&] { file.Load(engine::Preferences::Get(Preference)); });
  return file;
}

}  // namespace

PreferencesPersistentStorageProvider::PreferencesPersistentStorageProvider()
    : IniPersistantConfigurationProviderBase(Load()) {}

// A failure to write, such as a full disk, is only logged: the settings still hold for this run.
void PreferencesPersistentStorageProvider::Save(const std::string& text) {
  engine::Guard([&] { engine::Preferences::Set(Preference, text); });
}

}  // namespace tessor
