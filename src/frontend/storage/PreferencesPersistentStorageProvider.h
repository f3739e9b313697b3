#pragma once
#include "model/settings/PersistentConfiguration.h"

namespace tessor {

// The user's settings, as one text among the program's preferences.
class PreferencesPersistentStorageProvider final : public IniPersistantConfigurationProviderBase {
 public:
  PreferencesPersistentStorageProvider();

 protected:
  void Save(const std::string& text) override;
};

}  // namespace tessor
