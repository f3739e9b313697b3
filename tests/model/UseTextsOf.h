#pragma once
#include "model/text/Localization.h"
#include "utility/Stream.h"

namespace tessor {

// The planner's own texts in one language.
inline void UseTextsOf(const std::string& language) {
  Localization::LoadCSV(ReadAll(FileStream("assets/Localization.csv", FileMode::Read)), false);
  Localization::SetLanguage(language);
}

}  // namespace tessor
