#pragma once
#include "model/text/Localization.h"
#include "utility/Stream.h"

namespace tessor {

// Loads the planner's real localization table and selects `language`.
inline void UseTextsOf(const std::string& language) {
  Localization::LoadCSV(ReadAll(FileStream("assets/Localization.csv", FileMode::Read)), false);
  Localization::SetLanguage(language);
}

}  // namespace tessor
