#pragma once
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/commands/Command.h"

namespace tessor {

namespace SettingsCommands {

// Loads the stored settings at start-up. If no units are stored, `countryCode` chooses them, unless it is empty.
void Load(UiCommandContext& context, const std::string& countryCode, const std::string& defaultLanguage);
void Save(UiCommandContext& context, const ChangableSettings& settings);
void ResetHelpTips(UiCommandContext& context);

}  // namespace SettingsCommands

using ULoadSettings = Command<SettingsCommands::Load>;
using USaveSettingsButtonClick = Command<SettingsCommands::Save>;
using UResetInToolHelpTips = Command<SettingsCommands::ResetHelpTips>;

}  // namespace tessor
