#pragma once
#include "model/settings/PersistentConfiguration.h"

namespace tessor {

// Stores the user's settings as one INI text in engine::Preferences.
class PreferencesPersistentStorageProvider final : public IniPersistantConfigurationProviderBase {
 public:
  PreferencesPersistentStorageProvider();

 protected:
  void Save(const std::string& text) override;
};

}  // namespace tessor
