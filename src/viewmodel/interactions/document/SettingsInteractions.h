#pragma once
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/interactions/Interaction.h"

namespace tessor {

namespace SettingsInteractions {

// Loads the stored settings at start-up. If no units are stored, `countryCode` chooses them, unless it is empty.
void Load(UiCommandContext& context, const std::string& countryCode, const std::string& defaultLanguage);
void Save(UiCommandContext& context, const ChangableSettings& settings);
void ResetHelpTips(UiCommandContext& context);

}  // namespace SettingsInteractions

using ULoadSettings = Interaction<SettingsInteractions::Load>;
using USaveSettingsButtonClick = Interaction<SettingsInteractions::Save>;
using UResetInToolHelpTips = Interaction<SettingsInteractions::ResetHelpTips>;

}  // namespace tessor
