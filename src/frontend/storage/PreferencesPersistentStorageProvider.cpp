#include "frontend/storage/PreferencesPersistentStorageProvider.h"

#include "engine/services/Preferences.h"

namespace tessor {
namespace {

constexpr const char* Preference = "STORED_PREFS";

IniFile Load() {
  IniFile file;
  file.Load(engine::Preferences::Get(Preference));
  return file;
}

}  // namespace

PreferencesPersistentStorageProvider::PreferencesPersistentStorageProvider()
    : IniPersistantConfigurationProviderBase(Load()) {}

void PreferencesPersistentStorageProvider::Save(const std::string& text) { engine::Preferences::Set(Preference, text); }

}  // namespace tessor
