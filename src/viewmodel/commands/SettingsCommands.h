#pragma once
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

namespace SettingsCommands {

// At start-up. Without a country, no units are chosen.
void Load(UiCommandContext& context, const std::string& countryCode, const std::string& defaultLanguage);
void Save(UiCommandContext& context, const ChangableSettings& settings);
void ResetHelpTips(UiCommandContext& context);

}  // namespace SettingsCommands

using ULoadSettings = Command<SettingsCommands::Load>;
using USaveSettingsButtonClick = Command<SettingsCommands::Save>;
using UResetInToolHelpTips = Command<SettingsCommands::ResetHelpTips>;

}  // namespace tessor
